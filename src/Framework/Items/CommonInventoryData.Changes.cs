namespace Veltrix.Items;

/// <summary>Receives the result of saving the inventory, with the server's response.</summary>
public delegate void InventorySaveEventHandler(bool success, object? inUserData, CommonInventoryResponse? commonInventoryResponse);

/// <summary>Receives the entry that holds an added item.</summary>
public delegate void InventoryItemDataEventHandler(UserItemData dataItem, object? inUserData);

// Changes made by the game. They count at once and are sent later. Most items have a single entry with any number of units; items
// that can be used up, including characters, have an entry for each unit.
public partial class CommonInventoryData
{
    private readonly List<CommonInventoryRequest> mUpdateList = [];

    /// <summary>Adds units of an item. Returns -1 if that creates a new entry; the callback then receives it, perhaps after its definition is loaded.</summary>
    public int AddItem(
        int itemID, bool updateServer = false, InventoryItemDataEventHandler? inCallback = null, object? inUserData = null, int inQuantity = 1) =>
        AddItemAt(itemID, 0, NO_CATEGORY, updateServer, inCallback, inUserData, inQuantity);

    public int AddItem(int itemID, int inQuantity) => AddItemAt(itemID, 0, quantity: inQuantity);

    /// <summary>Adds units of an item. An entry that exists already is moved to an index in its category's list.</summary>
    public int AddItemAt(
        int itemID,
        int idx,
        int categoryID = NO_CATEGORY,
        bool updateServer = false,
        InventoryItemDataEventHandler? callback = null,
        object? userData = null,
        int quantity = 1)
    {
        UserItemData? entry = HasEntryPerUnit(itemID) ? null : FindItem(itemID) ?? ReuseEntry(itemID);
        QueueChange(itemID, quantity, entry);
        if (entry is null)
        {
            AddWhenLoaded(itemID, NO_ID, quantity, added => callback?.Invoke(added, userData));
        }
        else
        {
            entry.Quantity += quantity;
            Move(itemID, idx, categoryID);
        }
        if (updateServer)
        {
            Save();
        }
        if (entry is null)
        {
            return -1;
        }
        callback?.Invoke(entry, userData);
        return idx;
    }

    /// <summary>Adds units of the item in an entry that was created elsewhere.</summary>
    public void AddItem(UserItemData? inItem, bool updateServer, int quantity)
    {
        if (inItem is null || inItem.Item.ItemID == 0)
        {
            return;
        }
        ItemData item = inItem.Item;
        ItemData.AddToCache(item);
        UserItemData? entry = !HasEntryPerUnit(item.ItemID) ? FindItem(item.ItemID)
            : inItem.UserInventoryID != NO_ID ? FindItemByUserInventoryID(inItem.UserInventoryID)
            : null;
        QueueChange(item.ItemID, quantity, HasEntryPerUnit(item.ItemID) ? null : entry);
        if (entry is null)
        {
            AddToCategories(new UserItemData { Item = item, UserInventoryID = inItem.UserInventoryID, Quantity = quantity, Uses = item.Uses });
        }
        else
        {
            entry.Quantity += quantity;
        }
        if (updateServer)
        {
            Save();
        }
    }

    /// <summary>Adds units that the server has already granted to the entry that it named; no change is sent.</summary>
    public void AddGrantedItem(int itemID, int userInventoryID, int quantity, InventoryItemDataEventHandler? callback = null, object? userData = null)
    {
        int id = userInventoryID > 0 ? userInventoryID : NO_ID;
        if (mReloadedEntries.Contains(id))
        {
            // The reload may have counted these units already. They must not be added twice even for a moment, because the rewards
            // screen opens all boxes at once, and the server refuses them all if it has fewer.
            AddMissingUnits([id], isLoaded =>
            {
                if (isLoaded && FindItemByUserInventoryID(id) is null)
                {
                    // The player has already used them up.
                    callback?.Invoke(new UserItemData { Item = new ItemData { ItemID = itemID }, UserInventoryID = id }, userData);
                    return;
                }
                Add(0);
            });
        }
        else
        {
            Add(quantity);
        }

        void Add(int units) => AddToEntry(itemID, id, units, entry => callback?.Invoke(entry, userData));
    }

    /// <summary>
    /// Adds the granted units of a response that has a line for each unit; no change is sent. If they may be counted here already, as
    /// after a restart, use <see cref="AddMissingUnits(CommonInventoryResponse?, Action{bool}?)"/>.
    /// </summary>
    public void AddGranted(CommonInventoryResponse? response) =>
        Array.ForEach(response?.CommonInventoryIDs ?? [], line => AddGrantedItem(line.ItemID, line.CommonInventoryID, 1));

    /// <summary>Removes units from an entry on this device only, and returns how many are left.</summary>
    public int RemoveItem(UserItemData item, int inQuantity)
    {
        item.Quantity -= inQuantity;
        mRemovedCount++;
        if (item.Quantity < 1)
        {
            RemoveFromCategories(item);
        }
        return item.Quantity;
    }

    /// <summary>Removes units of an item, from a certain entry if its id is given. Returns how many are left, or -1 if there is no such entry.</summary>
    public int RemoveItem(int itemID, bool updateServer, int inQuantity = 1, int userInventoryID = NO_ID)
    {
        // Without an id, the caller may mean a new entry, which has no id yet. So new entries are removed first.
        UserItemData? entry = userInventoryID != NO_ID ? FindItemByUserInventoryID(userInventoryID) : FindUnconfirmed(itemID) ?? FindItem(itemID);
        if (entry is null)
        {
            VlxDebug.LogError("Removing item from inventory failed!! Item ID = " + itemID);
            return -1;
        }
        QueueChange(entry.Item.ItemID, -inQuantity, entry);
        int remaining = RemoveItem(entry, inQuantity);
        if (updateServer)
        {
            Save();
        }
        return remaining;
    }

    /// <summary>
    /// Sends the unsent changes. The callback receives the result, immediately if there is nothing to send. Without a callback, the
    /// changes are sent again until the server responds.
    /// </summary>
    public void Save(InventorySaveEventHandler? callback = null, object? userData = null)
    {
        SendUnsent();
        if (mUpdateList.Count == 0)
        {
            callback?.Invoke(success: true, userData, null);
            return;
        }
        foreach (CommonInventoryRequest addition in mUpdateList.FindAll(static change => change.Quantity > 0))
        {
            addition.CommonInventoryID = null;
        }
        CommonInventoryRequest[] changes = [.. mUpdateList];
        mUpdateList.Clear();
        if (callback is null)
        {
            StoreAndSend(changes);
            return;
        }
        CommonInventoryService.SetCommonInventoryData(changes, mContainerId, CreateHandler("SET_INVENTORY", result =>
        {
            if (result is CommonInventoryResponse { Success: true } response)
            {
                Apply(response, unitsPerLine: 0, () => callback(success: true, userData, response));
            }
            else
            {
                callback(success: false, userData, null);
            }
        }), null);
    }

    /// <summary>Retries the changes and attributes that failed to reach the server.</summary>
    public void SendUnsent()
    {
        SendUnsentAttributes();
        SendUnansweredSaves();
    }

    /// <summary>Discards the unsent changes.</summary>
    public void ClearSaveCache() => mUpdateList.Clear();

    /// <summary>Creates a handler that passes on a call's result, or null if it failed, unless another player has logged in meanwhile.</summary>
    private ServiceEventHandler CreateHandler(string call, Action<object?> then)
    {
        string? user = UserInfo.pInstance?.UserID;
        mCallsBegun++;
        return (_, serviceEvent, _, result, _) =>
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            mCallsEnded++;
            if (user is not null && user != UserInfo.pInstance?.UserID)
            {
                return;
            }
            if (serviceEvent == ServiceEvent.ERROR)
            {
                VlxDebug.LogError($"WEB SERVICE CALL {call} FAILED!!!");
            }
            if (this != mInstance)
            {
                // The inventory was reloaded meanwhile, perhaps without this change.
                mInstance?.Reload();
            }
            then(result);
        };
    }

    /// <summary>Whether each unit of an item has its own entry.</summary>
    private static bool HasEntryPerUnit(int itemID) => ItemData.FindCached(itemID)?.Uses >= 1;

    /// <summary>
    /// Adds a change for the next save; changes of the same item are added up. For items with an entry per unit this only happens
    /// within one entry and among new ones, so that a new unit doesn't cancel out the removal of another one.
    /// </summary>
    private void QueueChange(int itemID, int quantity, UserItemData? entry)
    {
        int? id = entry is null || entry.UserInventoryID == NO_ID ? null : entry.UserInventoryID;
        bool hasEntryPerUnit = HasEntryPerUnit(itemID);
        CommonInventoryRequest? change = mUpdateList.Find(change => change.ItemID == itemID && (!hasEntryPerUnit || change.CommonInventoryID == id));
        if (change is null)
        {
            if (quantity == 0 || (quantity < 0 && hasEntryPerUnit && id is null))
            {
                // Without an id the server would remove another unit.
                return;
            }
            change = new CommonInventoryRequest { ItemID = itemID };
            mUpdateList.Add(change);
        }
        change.Quantity += quantity;
        change.CommonInventoryID = id;
        if (change.Quantity == 0)
        {
            mUpdateList.Remove(change);
        }
    }

    /// <summary>Reuses the entry of an item whose units were all removed.</summary>
    private UserItemData? ReuseEntry(int itemID)
    {
        UserItemData? entry = Array.Find(Item, entry => entry.Item.ItemID == itemID);
        if (entry is not null)
        {
            entry.Quantity = 0;
            AddToCategories(entry);
        }
        return entry;
    }

    private void Move(int itemID, int idx, int categoryID)
    {
        int oldIndex = FindItem(itemID, categoryID, out List<UserItemData>? list);
        if (list is not null && idx != oldIndex && idx >= 0 && idx < list.Count)
        {
            UserItemData entry = list[oldIndex];
            list.RemoveAt(oldIndex);
            list.Insert(idx, entry);
        }
    }
}
