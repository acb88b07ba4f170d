/*
 * Builds an owned character's stats from its data row, level and star level, then adds the current
 * attack, armor and health of its linked runes as item bonuses.
 */
using System.Linq;

namespace Brindlemoor.Characters;

public partial class CharacterStats
{
    /// <summary>Returns the stats of an owned character, including the bonuses of its runes.</summary>
    public static CharacterStats? Get(UserItemData character)
    {
        if (DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is not { } row)
        {
            // Without a stats row for the item ID there is no result, so callers must handle null.
            return null;
        }
        CharacterStats stats = Get(row._Index, DataManager.GetLevel(character), DataManager.GetStarLevel(character));
        foreach (RuneStats rune in RuneLinks.GetRunes(character).Select(RuneStats.Get))
        {
            stats._Attack.pItemBonus += rune._Attack.pCurrentValue;
            stats._Armor.pItemBonus += rune._Armor.pCurrentValue;
            stats._Health.pItemBonus += rune._Health.pCurrentValue;
        }
        stats.SetCurrentStatsToBaseValues();
        return stats;
    }
}
