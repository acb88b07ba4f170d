namespace Veltrix.Items;

public delegate void InventorySetAttributeEventHandler(bool success);

public partial class CommonInventoryData
{
    /// <summary>Entries whose attributes the server may lack, because a call has failed.</summary>
    private readonly HashSet<int> mUnsentAttributes = [];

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
        SendAttributes(inventoryID, pairData, callback);
        return true;
    }

    /// <summary>Gives attributes that could not be sent another chance, as they are now. Those that are saved next also take them along.</summary>
    public void SendUnsentAttributes()
    {
        if (PaidChange.pIsRunning)
        {
            // It may still take back what an entry bears now.
            return;
        }
        int[] entries = [.. mUnsentAttributes];
        mUnsentAttributes.Clear();
        foreach (int id in entries)
        {
            if (FindItemByUserInventoryID(id)?.UserItemAttributes is { } pairs)
            {
                SendAttributes(id, pairs, null);
            }
        }
    }

    private void SendAttributes(int inventoryID, PairData pairs, InventorySetAttributeEventHandler? callback)
    {
        mUnsentAttributes.Remove(inventoryID);
        CommonInventoryService.SetCommonInventoryAttribute(inventoryID, pairs, WhenDone(CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE, result =>
        {
            if (result is true)
            {
                SendUnsentAttributes();
            }
            else
            {
                mUnsentAttributes.Add(inventoryID);
            }
            callback?.Invoke(result is true);
        }), null);
    }
}
