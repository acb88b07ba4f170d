namespace Brindlemoor.Characters;

public partial class CharacterData
{
    /// <summary>An owned character as it fights and is shown: with what its runes add.</summary>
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
