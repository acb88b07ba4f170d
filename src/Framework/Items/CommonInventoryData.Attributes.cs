namespace Veltrix.Items;

public delegate void InventorySetAttributeEventHandler(bool success);

public partial class CommonInventoryData
{
    /// <summary>Replaces an entry's attributes, here at once. Gives false without such an entry, and then nobody calls back.</summary>
    public bool UpdateItemAttributes(int inventoryID, PairData? pairData, InventorySetAttributeEventHandler? callback)
    {
        if (inventoryID == NO_ID)
        {
            // The server doesn't know the entry yet, and here the id stands for any new one.
            callback?.Invoke(success: false);
            return true;
        }
        UserItemData? entry = FindItemByUserInventoryID(inventoryID) ?? mExpected.Find(expected => expected.UserInventoryID == inventoryID);
        if (pairData is null || entry is null)
        {
            return false;
        }
        entry.UserItemAttributes = pairData;
        CommonInventoryService.SetCommonInventoryAttribute(inventoryID, pairData, WhenDone(CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE, result => callback?.Invoke(result is true)), null);
        return true;
    }
}
