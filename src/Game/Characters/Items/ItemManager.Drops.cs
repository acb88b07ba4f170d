using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// The first stars, level and ability level of a new character, by where it came from.
public static partial class ItemManager
{
    /// <summary>Draws what a new character can do, enters it in the codex, and counts it for the missions.</summary>
    /// <param name="dropID">The item that brought it; material for evolving has drops of its own.</param>
    public static void SetDroppedCharacterStats(UserItemData character, string dropID, bool syncWithServer)
    {
        ItemData item = character.Item;
        if (!ItemCategory.IsCharacter(item))
        {
            return;
        }
        Dictionary<string, string> attributes = new() { [DataManager.DROP_TIME] = ServerTime.pCurrentTime.ToString(Utilities.pEnglish) };
        if (FindDrop(item, dropID) is not var (row, ranges))
        {
            SetStats(attributes, 1, 1f, 1f);
        }
        else if (RangesFor(ranges, row._RarityType) is var (stars, abilities, levels))
        {
            int star = Math.Min(stars.GetRandomInt(), row._MaxStarLevel);
            SetStats(attributes, star, abilities.GetRandomInt(), levels.GetRandomInt());
            if (item.HasCategory(ItemCategory.WUMBLE_LEADER))
            {
                // Whoever comes has slept well.
                attributes[DataManager.CURRENT_ENERGY] = Text(EnergyManager.GetMaxEnergy((StarLevel)star));
            }
        }
        if (CharacterInventoryManager.pInstance != null && DataManager.pInstance.GetCharacterStats(item.ItemID) is not null)
        {
            CharacterInventoryManager.pInstance.UpdateCharacterCodex(CharacterData.GetDataForInventoryItem(character)!);
            RewardManager.CountFriend(character);
        }
        UpdateItemPairData(character, attributes, syncWithServer);
    }

    /// <summary>Gives an entry the best that its character can bring along from somewhere, to be shown before it is owned.</summary>
    public static void SetMaxDroppedCharacterStats(UserItemData character, string dropID)
    {
        ItemData item = character.Item;
        if (!ItemCategory.IsCharacter(item))
        {
            return;
        }
        Dictionary<string, string> attributes = [];
        if (FindDrop(item, dropID) is not var (row, ranges))
        {
            SetStats(attributes, 1, 1f, 1f);
        }
        else if (RangesFor(ranges, row._RarityType) is var (stars, abilities, levels))
        {
            SetStats(attributes, Math.Min((int)stars.Max, row._MaxStarLevel), abilities.Max, levels.Max);
        }
        UpdateItemPairData(character, attributes, syncWithServer: false);
    }

    /// <summary>Draws the stars that a reward might have, and gives the highest level that it can come with.</summary>
    /// <param name="parentItemData">The box that holds it, if there is one.</param>
    public static void GetStarLevelStat(ref int starLevel, ref float maxLevel, ItemData ascendItemData, ItemData? parentItemData)
    {
        if (!ItemCategory.IsCharacter(ascendItemData) || FindDrop(ascendItemData, Text((parentItemData ?? ascendItemData).ItemID)) is not var (row, ranges))
        {
            return;
        }
        if (RangesFor(ranges, row._RarityType) is var (stars, _, levels))
        {
            (starLevel, maxLevel) = (stars.GetRandomInt(), levels.Max);
        }
        starLevel = Math.Min(starLevel, row._MaxStarLevel);
    }

    private static (CharacterStatsImportData Row, DropsConfigImportData Ranges)? FindDrop(ItemData item, string dropID) =>
        DataManager.pInstance.GetCharacterStats(item.ItemID) is { } row
        && DataManager.pInstance.GetDropConfigData(ItemCategory.IsAscendMaterial(item) ? Text(item.ItemID) : dropID) is { } ranges ? (row, ranges) : null;

    private static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Stars and level are drawn on their own, but nobody is above the last level of its stars.</summary>
    private static void SetStats(Dictionary<string, string> attributes, int star, float ability, float level)
    {
        int? last = DataManager.pInstance.GetStarLevelUpData((StarLevel)star)?._MaxLevels;
        attributes[DataManager.STAR_LEVEL] = Text(star);
        attributes[DataManager.ABILITY_LEVEL] = Text(ability);
        attributes[DataManager.LEVEL] = Text(Math.Min(level, last ?? level));
    }

    private static (MinMax Stars, MinMax Abilities, MinMax Levels)? RangesFor(DropsConfigImportData drop, RarityType rarity) => rarity switch
    {
        RarityType.COMMON => (drop._StarRangeCommon, drop._AbilityRangeCommon, drop._LevelRangeCommon),
        RarityType.RARE => (drop._StarRangeRare, drop._AbilityRangeRare, drop._LevelRangeRare),
        RarityType.EPIC => (drop._StarRangeEpic, drop._AbilityRangeEpic, drop._LevelRangeEpic),
        RarityType.LEGENDARY => (drop._StarRangeLegendary, drop._AbilityRangeLegendary, drop._LevelRangeLegendary),
        _ => null,
    };
}
