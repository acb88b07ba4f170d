namespace Brindlemoor.Characters;

public partial class CharacterData
{
    public static CharacterData? GetDataForInventoryItem(UserItemData? item)
    {
        if (item is null)
        {
            return null;
        }
        CharacterData? data = GetDataForItemId(item.Item.ItemID, DataManager.GetLevel(item), DataManager.GetStarLevel(item));
        if (data is not null)
        {
            data.pCharacterItemData = item;
            data.pInventoryId = item.UserInventoryID;
        }
        return data;
    }
}
