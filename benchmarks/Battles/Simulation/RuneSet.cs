/*
 * Describes the runes of a party member and adds their bonuses to that member's stats. A default
 * value has level 0, so callers that pass no runes leave the stats untouched.
 */
using System.Globalization;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Accounts;
using Veltrix.Items;

namespace Benchmarks.Battles.Simulation;

/// <summary>One rune each for attack, health and armour, all of the same level; level 0 means no runes.</summary>
internal readonly record struct RuneSet(int Level, bool IsGilded)
{
    private static readonly int[] Plain = [17501, 17502, 17503], Gilded = [17511, 17512, 17513];

    /// <summary>
    /// Adds to the bonuses already there, so calling it twice on the same stats counts the runes
    /// twice.
    /// </summary>
    public void Strengthen(CharacterStats stats)
    {
        if (Level < 1)
        {
            return;
        }
        foreach (int item in IsGilded ? Gilded : Plain)
        {
            var attributes = new PairData { Pairs = [] };
            attributes.Init();
            attributes.SetValue(DataManager.LEVEL, Level.ToString(CultureInfo.InvariantCulture));
            var rune = RuneStats.Get(new UserItemData { Item = new ItemData { ItemID = item }, UserItemAttributes = attributes });
            stats._Attack.pItemBonus += rune._Attack.pCurrentValue;
            stats._Armor.pItemBonus += rune._Armor.pCurrentValue;
            stats._Health.pItemBonus += rune._Health.pCurrentValue;
        }
        // Comes after the loop so that all three bonuses are in place first.
        stats.SetCurrentStatsToBaseValues();
    }
}
