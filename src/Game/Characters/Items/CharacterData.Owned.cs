namespace Brindlemoor.Characters;

public partial class CharacterData
{
    /// <summary>Returns the data of an owned character, including the bonuses of its runes.</summary>
    public static CharacterData? GetDataForInventoryItem(UserItemData? item)
    {
        if (item is null)
        {
            return null;
        }
        CharacterData? data = GetDataForItemId(item.Item.ItemID, DataManager.GetLevel(item), DataManager.GetStarLevel(item));
        if (data is not null)
        {
            data.pStats = CharacterStats.Get(item) ?? data.pStats;
            data.pCharacterItemData = item;
            data.pInventoryId = item.UserInventoryID;
        }
        return data;
    }
}
