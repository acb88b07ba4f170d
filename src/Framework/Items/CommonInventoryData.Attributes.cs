namespace Veltrix.Items;

public delegate void InventorySetAttributeEventHandler(bool success);

public partial class CommonInventoryData
{
    /// <summary>Entries whose attributes the server may lack, because a call has failed.</summary>
    private readonly HashSet<int> mUnsentAttributes = [];

    /// <summary>The entries of which a call is under way, and what waits for its answer.</summary>
    private readonly Dictionary<int, Queue<Action>> mTurns = [];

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
    private void SendUnsentAttributes()
    {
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

    /// <summary>Sends a call that replaces an entry's attributes when none of them is under way: an older one must not overtake it.</summary>
    internal void TakeTurn(int inventoryID, Action send)
    {
        if (mTurns.TryGetValue(inventoryID, out Queue<Action>? waiting))
        {
            waiting.Enqueue(send);
        }
        else
        {
            mTurns.Add(inventoryID, new Queue<Action>());
            send();
        }
    }

    internal void EndTurn(int inventoryID)
    {
        if (mTurns[inventoryID].TryDequeue(out Action? next))
        {
            next();
        }
        else
        {
            mTurns.Remove(inventoryID);
        }
    }

    private void SendAttributes(int inventoryID, PairData pairs, InventorySetAttributeEventHandler? callback)
    {
        mUnsentAttributes.Remove(inventoryID);
        TakeTurn(inventoryID, () => CommonInventoryService.SetCommonInventoryAttribute(inventoryID, pairs, WhenDone(CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE, result =>
        {
            EndTurn(inventoryID);
            if (result is true)
            {
                SendUnsentAttributes();
            }
            else
            {
                mUnsentAttributes.Add(inventoryID);
            }
            callback?.Invoke(result is true);
        }), null));
    }
}
