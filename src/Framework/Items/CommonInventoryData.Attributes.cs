namespace Veltrix.Items;

public delegate void InventorySetAttributeEventHandler(bool success);

public partial class CommonInventoryData
{
    /// <summary>Entries whose attributes may be missing on the server because a call failed.</summary>
    private readonly HashSet<int> mUnsentAttributes = [];

    /// <summary>Entries for which a call is running, each with the calls that wait for its response.</summary>
    private readonly Dictionary<int, Queue<Action>> mWaitingCalls = [];

    /// <summary>Replaces an entry's attributes, locally at once. Returns false if there is no such entry; the callback is not called then.</summary>
    public bool UpdateItemAttributes(int inventoryID, PairData? pairData, InventorySetAttributeEventHandler? callback)
    {
        if (inventoryID == NO_ID)
        {
            // The server doesn't know the entry yet, and here this id could mean any new entry.
            callback?.Invoke(success: false);
            return true;
        }
        UserItemData? entry = FindItemByUserInventoryID(inventoryID) ?? mPendingEntries.Find(expected => expected.UserInventoryID == inventoryID);
        if (pairData is null || entry is null)
        {
            return false;
        }
        entry.UserItemAttributes = pairData;
        SendAttributes(inventoryID, pairData, callback);
        return true;
    }

    /// <summary>Sends attributes again that could not be saved, with their current values. Each successful save also does this.</summary>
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

    /// <summary>
    /// Sends a call that replaces an entry's attributes, but only after earlier ones for the same entry, so that an older call can't
    /// overwrite a newer one.
    /// </summary>
    internal void SendInOrder(int inventoryID, Action send)
    {
        if (mWaitingCalls.TryGetValue(inventoryID, out Queue<Action>? waitingCalls))
        {
            waitingCalls.Enqueue(send);
        }
        else
        {
            mWaitingCalls.Add(inventoryID, new Queue<Action>());
            send();
        }
    }

    /// <summary>Sends the next waiting call for an entry. Has to be called when a call of <see cref="SendInOrder"/> has ended.</summary>
    internal void SendNextInOrder(int inventoryID)
    {
        if (mWaitingCalls[inventoryID].TryDequeue(out Action? nextCall))
        {
            nextCall();
        }
        else
        {
            mWaitingCalls.Remove(inventoryID);
        }
    }

    private void SendAttributes(int inventoryID, PairData pairs, InventorySetAttributeEventHandler? callback)
    {
        mUnsentAttributes.Remove(inventoryID);
        SendInOrder(inventoryID, () => CommonInventoryService.SetCommonInventoryAttribute(
            inventoryID, pairs, CreateHandler(CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE, OnResult), null));

        void OnResult(object? result)
        {
            SendNextInOrder(inventoryID);
            if (result is true)
            {
                SendUnsentAttributes();
            }
            else
            {
                mUnsentAttributes.Add(inventoryID);
            }
            callback?.Invoke(result is true);
        }
    }
}
