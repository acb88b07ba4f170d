using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// The initial stars, level and ability level of a new character. They depend on where it came from.
public static partial class ItemManager
{
    /// <summary>Chooses the initial values of a new character at random, adds it to the codex and counts it for missions.</summary>
    /// <param name="dropID">Item that the character came from. Material for ascending has its own values instead.</param>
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
        else if (GetRanges(ranges, row._RarityType) is var (stars, abilities, levels))
        {
            int star = Math.Min(stars.GetRandomInt(), row._MaxStarLevel);
            SetStats(attributes, star, abilities.GetRandomInt(), levels.GetRandomInt());
            if (item.HasCategory(ItemCategory.WUMBLE_LEADER))
            {
                // New leaders start with full energy.
                attributes[DataManager.CURRENT_ENERGY] = Text(EnergyManager.GetMaxEnergy((StarLevel)star));
            }
        }
        if (CharacterInventoryManager.pInstance != null && DataManager.pInstance.GetCharacterStats(item.ItemID) is not null)
        {
            CharacterInventoryManager.pInstance.UpdateCharacterCodex(CharacterData.GetDataForInventoryItem(character)!);
            RewardManager.CountNewCharacter(character);
        }
        UpdateItemPairData(character, attributes, syncWithServer);
    }

    /// <summary>Sets the best values that a character from this source can have, to show it before the player owns it.</summary>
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
        else if (GetRanges(ranges, row._RarityType) is var (stars, abilities, levels))
        {
            SetStats(attributes, Math.Min((int)stars.Max, row._MaxStarLevel), abilities.Max, levels.Max);
        }
        UpdateItemPairData(character, attributes, syncWithServer: false);
    }

    /// <summary>Chooses at random how many stars a reward has, and returns the highest level that it can start with.</summary>
    /// <param name="parentItemData">Box that contains the reward, or null.</param>
    public static void GetStarLevelStat(ref int starLevel, ref float maxLevel, ItemData ascendItemData, ItemData? parentItemData)
    {
        if (!ItemCategory.IsCharacter(ascendItemData) || FindDrop(ascendItemData, Text((parentItemData ?? ascendItemData).ItemID)) is not var (row, ranges))
        {
            return;
        }
        if (GetRanges(ranges, row._RarityType) is var (stars, _, levels))
        {
            (starLevel, maxLevel) = (stars.GetRandomInt(), levels.Max);
        }
        starLevel = Math.Min(starLevel, row._MaxStarLevel);
    }

    private static (CharacterStatsImportData Row, DropsConfigImportData Ranges)? FindDrop(ItemData item, string dropID) =>
        DataManager.pInstance.GetCharacterStats(item.ItemID) is { } row
        && DataManager.pInstance.GetDropConfigData(ItemCategory.IsAscendMaterial(item) ? Text(item.ItemID) : dropID) is { } ranges ? (row, ranges) : null;

    private static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Sets the initial values. Stars and level are chosen independently, so the level is limited to the maximum for the stars.</summary>
    private static void SetStats(Dictionary<string, string> attributes, int star, float ability, float level)
    {
        int? maxLevel = DataManager.pInstance.GetStarLevelUpData((StarLevel)star)?._MaxLevels;
        attributes[DataManager.STAR_LEVEL] = Text(star);
        attributes[DataManager.ABILITY_LEVEL] = Text(ability);
        attributes[DataManager.LEVEL] = Text(Math.Min(level, maxLevel ?? level));
    }

    private static (MinMax Stars, MinMax Abilities, MinMax Levels)? GetRanges(DropsConfigImportData drop, RarityType rarity) => rarity switch
    {
        RarityType.COMMON => (drop._StarRangeCommon, drop._AbilityRangeCommon, drop._LevelRangeCommon),
        RarityType.RARE => (drop._StarRangeRare, drop._AbilityRangeRare, drop._LevelRangeRare),
        RarityType.EPIC => (drop._StarRangeEpic, drop._AbilityRangeEpic, drop._LevelRangeEpic),
        RarityType.LEGENDARY => (drop._StarRangeLegendary, drop._AbilityRangeLegendary, drop._LevelRangeLegendary),
        _ => null,
    };
}
