/*
 * Gives a new character its first attributes and writes attributes into inventory entries.
 * SetDroppedCharacterStats looks up the ranges of the drop, draws values for the character's
 * rarity and collects them as text in a dictionary. UpdateItemPairData copies such a dictionary
 * into the entry and, on request, sends it to the server; CharacterTrainingManager also uses it
 * for entries that exist only locally.
 */
using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// Receives the result that the inventory reports for a sent update.
/// </summary>
public delegate void OnUpdateItemAttributes(bool success);

public static partial class ItemManager
{
    /// <summary>Draws the first stars, level and ability level of a new character, by the box from which it came.</summary>
    public static void SetDroppedCharacterStats(UserItemData character, string dropID, bool syncWithServer)
    {
        ItemData item = character.Item;
        if (!ItemCategory.IsCharacter(item))
        {
            return;
        }
        // Material for ascending has ranges under its own item ID, whatever box it came from: item
        // 812 is looked up as "812".
        string drop = ItemCategory.IsAscendMaterial(item) ? item.ItemID.ToString(CultureInfo.InvariantCulture) : dropID;
        // Written in the English form whatever the device's language, as all that is stored.
        Dictionary<string, string> attributes = new() { [DataManager.DROP_TIME] = ServerTime.pCurrentTime.ToString(Utilities.pEnglish) };
        DropsConfigImportData? ranges = DataManager.pInstance == null ? null : DataManager.pInstance.GetDropConfigData(drop);
        CharacterStatsImportData? row = DataManager.pInstance == null ? null : DataManager.pInstance.GetCharacterStats(item.ItemID);
        if (ranges is null || row is null)
        {
            // Without ranges or a stats row the character still gets valid attributes, the lowest
            // of each.
            Set(1, 1, 1);
        }
        else if (RangesFor(ranges, row._RarityType) is var (stars, abilities, levels))
        {
            // The range belongs to the rarity, not to the character, so the stars are limited to
            // what this one can reach: a draw of 5 with a maximum of 3 stores 3.
            Set(Math.Min(stars.GetRandomInt(), row._MaxStarLevel), abilities.GetRandomInt(), levels.GetRandomInt());
        }
        UpdateItemPairData(character, attributes, syncWithServer, callback: null);

        void Set(int star, int ability, int level)
        {
            attributes[DataManager.STAR_LEVEL] = star.ToString(CultureInfo.InvariantCulture);
            attributes[DataManager.ABILITY_LEVEL] = ability.ToString(CultureInfo.InvariantCulture);
            attributes[DataManager.LEVEL] = level.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Changes attributes of an entry; without sending, nobody calls back.</summary>
    public static void UpdateItemPairData(UserItemData? userItemData, Dictionary<string, string> attributes, bool syncWithServer, OnUpdateItemAttributes? callback, DateTime inDateTime = default)
    {
        if (userItemData is null)
        {
            return;
        }
        // An entry without attributes gets a new set, which stays attached to it.
        PairData pairs = userItemData.UserItemAttributes ??= new PairData();
        pairs.Init();
        foreach ((string key, string value) in attributes)
        {
            pairs.SetValue(key, value, inDateTime);
        }
        if (syncWithServer)
        {
            // Only done here when sending. A caller that changes an entry locally calls it itself
            // if needed, as OpenCard does.
            pairs.PrepareArray();
            CommonInventoryData.pInstance?.UpdateItemAttributes(userItemData.UserInventoryID, pairs, success => callback?.Invoke(success));
        }
    }

    /// <summary>
    /// Returns null for a rarity other than these four. SetDroppedCharacterStats then stores only
    /// the drop time, and GetCurrentStarLevel reads the missing stars as 1.
    /// </summary>
    private static (MinMax Stars, MinMax Abilities, MinMax Levels)? RangesFor(DropsConfigImportData drop, RarityType rarity) => rarity switch
    {
        RarityType.COMMON => (drop._StarRangeCommon, drop._AbilityRangeCommon, drop._LevelRangeCommon),
        RarityType.RARE => (drop._StarRangeRare, drop._AbilityRangeRare, drop._LevelRangeRare),
        RarityType.EPIC => (drop._StarRangeEpic, drop._AbilityRangeEpic, drop._LevelRangeEpic),
        RarityType.LEGENDARY => (drop._StarRangeLegendary, drop._AbilityRangeLegendary, drop._LevelRangeLegendary),
        _ => null,
    };
}
