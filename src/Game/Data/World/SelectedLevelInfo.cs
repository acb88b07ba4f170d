using System.Linq;
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>The level that the player chose, with its difficulty and land.</summary>
public class SelectedLevelInfo
{
    public LandData? _Land;
    public DifficultyLevel? _Difficulty;
    public LevelData? _Level;

    public int pLandIndex => GameData.pInstance == null ? -1 : Array.IndexOf(GameData.pInstance._LandData, _Land);

    public int pDifficultyIndex => _Land == null ? -1 : Array.IndexOf(_Land._DifficultyLevels, _Difficulty);

    public int pLevelIndex => _Difficulty is null ? -1 : Array.IndexOf(_Difficulty._Levels, _Level);

    public void Reset()
    {
        _Difficulty = null;
        _Level = null;
        _Land = null;
    }

    /// <summary>Chooses a random loot box: first the rarity, then one of its items. Returns null if the level has none.</summary>
    public LootRarity? GetLootBox()
    {
        RarityData[] rows = _Level?._RarityData ?? [];
        int index = PickRandomIndex(rows, row => row._AppearanceChance);
        if (index < 0)
        {
            return null;
        }
        // If a rarity has no items, the next one is tried.
        foreach (RarityData row in rows[index..])
        {
            VlxDebug.Log("Rarity level of the box Dropped is: " + row._Rarity);
            int item = PickRandomIndex(row._ItemRarityData, candidate => candidate._AppearanceChance);
            if (item >= 0)
            {
                int itemID = row._ItemRarityData[item]._ItemID;
                VlxDebug.Log("ItemID dropped is: " + itemID);
                return new LootRarity { _Rarity = row._Rarity, _ItemID = itemID };
            }
        }
        return null;
    }

    /// <summary>Returns the index of an entry chosen at random by weight, or -1 if there are none.</summary>
    private static int PickRandomIndex<T>(T[] entries, Func<T, float> weight)
    {
        float remaining = Runtime.Current.Random.Range(0f, entries.Sum(weight));
        for (int i = 0; i < entries.Length; i++)
        {
            if (remaining <= weight(entries[i]))
            {
                return i;
            }
            remaining -= weight(entries[i]);
        }
        return entries.Length - 1;
    }
}
