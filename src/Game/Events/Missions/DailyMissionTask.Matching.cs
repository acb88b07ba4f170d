/*
 * Compares an event's attribute with the one that the mission's table row expects, by a rule that
 * depends on the kind of task. UpdateCount only answers whether the event counts and leaves the
 * progress to its caller. Feeding is the exception that keeps state: RecordFood collects the foods
 * used in _Attributes and agrees once the set is complete.
 */
using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

// Decides whether an event in the game counts for the mission.
public partial class DailyMissionTask
{
    private const string ANY = "ANY";
    private const string VOWELS = "aeiou";

    /// <summary>Returns whether an event counts for the mission. The caller adds it to the progress.</summary>
    /// <param name="count">Has no effect.</param>
    public bool UpdateCount(int count, string attribute)
    {
        // An undefined kind has to be caught here, because the switch below has no arm for it and
        // would throw.
        if (_TaskData is not { } row || !Enum.IsDefined(row._TaskSubType))
        {
            return false;
        }
        string expected = row._Attribute;
        // Kinds that compare attributes fail if either side is empty; those that end in plain true
        // or false ignore this.
        bool hasAttribute = expected.Length > 0 && attribute.Length > 0;
#pragma warning disable CS8524 // Without a last arm for all others, a kind that isn't named here doesn't compile.
        // The letter count is exact, while vowels and consonants are minimums. For "apple", an
        // expected letter count of 5 matches and 4 doesn't; 2 vowels or 3 consonants match, and so
        // would fewer. The int.MaxValue passed to Parse is a minimum that no word reaches.
        return row._TaskSubType switch
        {
            TaskSubType.DEFEAT or TaskSubType.DEFEAT_WAVE_WITHOUT_FRIENDLY_LOSS or TaskSubType.DEFEAT_BOSSLEVEL_WITHOUT_FRIENDLY_LOSS
                or TaskSubType.USE_WUMBLES or TaskSubType.USE_ONLY_LEADER or TaskSubType.COLLECTION or TaskSubType.OPEN_LOOTBOX
                or TaskSubType.LEVEL_DIFFICULTY =>
                hasAttribute && (IsAny(expected) || expected.Equals(attribute, StringComparison.OrdinalIgnoreCase)),
            TaskSubType.MAKE_LETTER_COUNT => hasAttribute && expected == attribute.Length.ToString(CultureInfo.InvariantCulture),
            TaskSubType.MAKE_WORDS_WITH_LETTER => hasAttribute && attribute.Contains(expected, StringComparison.Ordinal),
            TaskSubType.MAKE_COMBO_WORDS => hasAttribute && expected == attribute,
            TaskSubType.MAKE_WORDS_WITH_CONSONANTS => hasAttribute && attribute.Length - CountVowels(attribute) >= StringUtil.Parse(expected, int.MaxValue),
            TaskSubType.MAKE_WORDS_WITH_VOWELS => hasAttribute && CountVowels(attribute) >= StringUtil.Parse(expected, int.MaxValue),
            TaskSubType.FEED_FOOD => hasAttribute && (IsAny(expected) || RecordFood(attribute)),
            TaskSubType.ABILITY_STUNNER or TaskSubType.ABILITY_ENCHANTRESS => false,
            TaskSubType.DEFEAT_WITHOUT_MODIFIER or TaskSubType.DEFEAT_WITHOUT_ANY_POWERUP
                or TaskSubType.DEFEAT_MONSTER or TaskSubType.DEFEAT_MONSTER_WITH_FULL_PARTY or TaskSubType.DEFEAT_MONSTER_WITH_FRIEND
                or TaskSubType.DEAL_DAMAGE_BOSS or TaskSubType.DEAL_DAMAGE_ENEMIES or TaskSubType.DAMAGE_WITH_BOMB_MODIFIER or TaskSubType.EXTEND_WORDS
                or TaskSubType.ABILITY_TOXIC or TaskSubType.ABILITY_HEALER or TaskSubType.ABILITY_BOOSTER or TaskSubType.ABILITY_BOARD_MODIFIER
                or TaskSubType.ABILITY_DAMAGE or TaskSubType.ABILITY_SELF_HEAL or TaskSubType.ABILITY_AOE_HEAL or TaskSubType.ABILITY_AOE_DAMAGE
                or TaskSubType.ONE_TURN_KILL or TaskSubType.CONSUME_ENERGY_INSESSION or TaskSubType.CUSTOMIZATION => true,
        };
#pragma warning restore CS8524
    }

    private static bool IsAny(string expected) => expected.Equals(ANY, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Upper case counts too. The letter y is no vowel, so "sky" has 0 vowels and 3 consonants, as
    /// UpdateCount takes all other characters for consonants.
    /// </summary>
    private static int CountVowels(string word) => word.Count(static letter => VOWELS.Contains(char.ToLowerInvariant(letter)));

    /// <summary>Records a food that the player has used. Returns true once every kind was used.</summary>
    private bool RecordFood(string food)
    {
        // The list belongs to the mission, so foods add up over several calls.
        _Attributes ??= [];
        if (!_Attributes.Contains(food))
        {
            _Attributes.Add(food);
        }
        // With foods 11 and 12, using 11 gives false and then 12 gives true, as does any food
        // after that. The IDs are compared as invariant text, so the attribute must have that
        // form.
        return DataManager.pInstance._EnergyFeedData.TrueForAll(data => _Attributes.Contains(data._ItemID.ToString(CultureInfo.InvariantCulture)));
    }
}
