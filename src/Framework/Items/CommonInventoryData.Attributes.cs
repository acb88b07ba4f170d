namespace Veltrix.Items;

public delegate void InventorySetAttributeEventHandler(bool success);

public partial class CommonInventoryData
{
    private InventorySetAttributeEventHandler? mSetAttributeCallback;

    /// <summary>Replaces an entry's attributes, here at once. A second change before the answer takes the first one's place with the callback.</summary>
    public void UpdateItemAttributes(int inventoryID, PairData? pairData, InventorySetAttributeEventHandler? callback)
    {
        if (inventoryID == NO_ID)
        {
            // The server doesn't know the entry yet, and here the id stands for any new one.
            callback?.Invoke(success: false);
            return;
        }
        UserItemData? entry = FindItemByUserInventoryID(inventoryID) ?? mExpected.Find(expected => expected.UserInventoryID == inventoryID);
        if (pairData is null || entry is null)
        {
            return;
        }
        mSetAttributeCallback = callback;
        entry.UserItemAttributes = pairData;
        CommonInventoryService.SetCommonInventoryAttribute(inventoryID, pairData, WhenDone(CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE, result =>
        {
            InventorySetAttributeEventHandler? waiting = mSetAttributeCallback;
            mSetAttributeCallback = null;
            waiting?.Invoke(result is true);
        }), null);
    }
}
