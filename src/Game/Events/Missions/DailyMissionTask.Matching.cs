using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

// Decides whether what happened in the game is what the mission asks for.
public partial class DailyMissionTask
{
    private const string ANY = "ANY";
    private const string VOWELS = "aeiou";

    /// <param name="count">Never decides.</param>
    public bool UpdateCount(int count, string attribute)
    {
        if (_TaskData is not { } row)
        {
            return false;
        }
        string wanted = row._Attribute;
        bool areGiven = wanted.Length > 0 && attribute.Length > 0;
        switch (row._TaskSubType)
        {
            case TaskSubType.DEFEAT:
            case TaskSubType.DEFEAT_WAVE_WITHOUT_FRIENDLY_LOSS:
            case TaskSubType.DEFEAT_BOSSLEVEL_WITHOUT_FRIENDLY_LOSS:
            case TaskSubType.USE_WUMBLES:
            case TaskSubType.USE_ONLY_LEADER:
            case TaskSubType.COLLECTION:
            case TaskSubType.OPEN_LOOTBOX:
            case TaskSubType.LEVEL_DIFFICULTY:
                return areGiven && (IsAny(wanted) || wanted.Equals(attribute, StringComparison.OrdinalIgnoreCase));
            case TaskSubType.MAKE_LETTER_COUNT:
                return areGiven && wanted == attribute.Length.ToString(CultureInfo.InvariantCulture);
            case TaskSubType.MAKE_WORDS_WITH_LETTER:
                return areGiven && attribute.Contains(wanted, StringComparison.Ordinal);
            case TaskSubType.MAKE_COMBO_WORDS:
                return areGiven && wanted == attribute;
            case TaskSubType.MAKE_WORDS_WITH_CONSONANTS:
                return areGiven && attribute.Length - CountVowels(attribute) >= StringUtil.Parse(wanted, int.MaxValue);
            case TaskSubType.MAKE_WORDS_WITH_VOWELS:
                return areGiven && CountVowels(attribute) >= StringUtil.Parse(wanted, int.MaxValue);
            case TaskSubType.FEED_FOOD:
                return areGiven && (IsAny(wanted) || HasTriedAll(attribute));
            case TaskSubType.ABILITY_STUNNER:
            case TaskSubType.ABILITY_ENCHANTRESS:
                return false;
            default:
                return Enum.IsDefined(row._TaskSubType);
        }
    }

    private static bool IsAny(string wanted) => wanted.Equals(ANY, StringComparison.OrdinalIgnoreCase);

    private static int CountVowels(string word) => word.Count(static letter => VOWELS.Contains(char.ToLowerInvariant(letter)));

    private bool HasTriedAll(string food)
    {
        _Attributes ??= [];
        if (!_Attributes.Contains(food))
        {
            _Attributes.Add(food);
        }
        return DataManager.pInstance._EnergyFeedData.TrueForAll(data => _Attributes.Contains(data._ItemID.ToString(CultureInfo.InvariantCulture)));
    }
}
