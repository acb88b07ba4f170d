namespace Veltrix.Items;

/// <summary>Told how a saving ended, with the server's answer.</summary>
public delegate void InventorySaveEventHandler(bool success, object? inUserData, CommonInventoryResponse? commonInventoryResponse);

/// <summary>Gets the entry that holds an added item.</summary>
public delegate void InventoryItemDataEventHandler(UserItemData dataItem, object? inUserData);

// What the game gives and takes. It counts at once and waits to be sent. Of most items a user has one entry with any number of
// units; what can be used up, characters among it, has an entry for each unit.
public partial class CommonInventoryData
{
    private readonly List<CommonInventoryRequest> mUpdateList = [];

    /// <summary>Adds units of an item. The result is -1 where the callback gets a new entry, which may be when its definition has come.</summary>
    public int AddItem(int itemID, bool updateServer = false, InventoryItemDataEventHandler? inCallback = null, object? inUserData = null, int inQuantity = 1) =>
        AddItemAt(itemID, 0, NO_CATEGORY, updateServer, inCallback, inUserData, inQuantity);

    public int AddItem(int itemID, int inQuantity) => AddItemAt(itemID, 0, quantity: inQuantity);

    /// <summary>Adds units of an item, and moves an entry that is there already to a place in its category's list.</summary>
    public int AddItemAt(int itemID, int idx, int categoryID = NO_CATEGORY, bool updateServer = false, InventoryItemDataEventHandler? callback = null, object? userData = null, int quantity = 1)
    {
        UserItemData? entry = IsSingle(itemID) ? null : FindItem(itemID) ?? TakeBack(itemID);
        Queue(itemID, quantity, entry);
        if (entry is null)
        {
            Expect(itemID, NO_ID, quantity, added => callback?.Invoke(added, userData));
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

    /// <summary>Adds units of the item of an entry that came in another way.</summary>
    public void AddItem(UserItemData? inItem, bool updateServer, int quantity)
    {
        if (inItem is null || inItem.Item.ItemID == 0)
        {
            return;
        }
        ItemData item = inItem.Item;
        ItemData.AddToCache(item);
        UserItemData? entry = !IsSingle(item.ItemID) ? FindItem(item.ItemID)
            : inItem.UserInventoryID != NO_ID ? FindItemByUserInventoryID(inItem.UserInventoryID)
            : null;
        Queue(item.ItemID, quantity, IsSingle(item.ItemID) ? null : entry);
        if (entry is null)
        {
            File(new UserItemData { Item = item, UserInventoryID = inItem.UserInventoryID, Quantity = quantity, Uses = item.Uses });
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

    /// <summary>Counts here what the server has given already, into the entry that it named; nothing waits to be sent.</summary>
    public void AddGrantedItem(int itemID, int userInventoryID, int quantity, InventoryItemDataEventHandler? callback = null, object? userData = null) =>
        Confirm(itemID, userInventoryID > 0 ? userInventoryID : NO_ID, quantity, entry => callback?.Invoke(entry, userData));

    /// <summary>The same for the answer to a sending of changes with a line for each unit.</summary>
    public void AddGranted(CommonInventoryResponse? answer) =>
        Array.ForEach(answer?.CommonInventoryIDs ?? [], line => AddGrantedItem(line.ItemID, line.CommonInventoryID, 1));

    /// <summary>Takes units out of an entry here only, and gives how many are left.</summary>
    public int RemoveItem(UserItemData item, int inQuantity)
    {
        item.Quantity -= inQuantity;
        if (item.Quantity < 1)
        {
            Unfile(item);
        }
        return item.Quantity;
    }

    /// <summary>Takes units of an item away, out of a certain entry where its id is given. Gives how many are left, or -1 without such an entry.</summary>
    public int RemoveItem(int itemID, bool updateServer, int inQuantity = 1, int userInventoryID = NO_ID)
    {
        // Of single ones a new one goes first: an id that is missing may be that of a new one.
        UserItemData? entry = userInventoryID != NO_ID ? FindItemByUserInventoryID(userInventoryID) : FindNew(itemID) ?? FindItem(itemID);
        if (entry is null)
        {
            VlxDebug.LogError("Removing item from inventory failed!! Item ID = " + itemID);
            return -1;
        }
        Queue(entry.Item.ItemID, -inQuantity, entry);
        int left = RemoveItem(entry, inQuantity);
        if (updateServer)
        {
            Save();
        }
        return left;
    }

    /// <summary>
    /// Sends the changes that wait. The callback hears once how it ended, at once when there is nothing to send; without one they
    /// are sent until the server answers.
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
            Keep(changes);
            return;
        }
        CommonInventoryService.SetCommonInventoryData(changes, mContainerId, WhenDone("SET_INVENTORY", result =>
        {
            if (result is CommonInventoryResponse { Success: true } answer)
            {
                Apply(answer, unitsPerLine: 0, () => callback(success: true, userData, answer));
            }
            else
            {
                callback(success: false, userData, null);
            }
        }), null);
    }

    /// <summary>Gives what went out in vain another chance.</summary>
    public void SendUnsent()
    {
        SendUnsentAttributes();
        SendUnanswered();
    }

    /// <summary>Forgets the changes that wait to be sent.</summary>
    public void ClearSaveCache() => mUpdateList.Clear();

    /// <summary>Hears how a call ended, with its answer or none, unless somebody else has signed in meanwhile.</summary>
    private ServiceEventHandler WhenDone(string call, Action<object?> then)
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
                // The player has left and come back meanwhile: what this has changed may be missing from what was read then.
                mInstance?.ReadAgain();
            }
            then(result);
        };
    }

    /// <summary>Whether each unit of an item has an entry of its own.</summary>
    private static bool IsSingle(int itemID) => ItemData.FindCached(itemID)?.Uses >= 1;

    /// <summary>
    /// Notes a change for the next saving; changes of an item are added up. For single units this holds only within one entry
    /// and among new ones: a new one must not make up for another that goes.
    /// </summary>
    private void Queue(int itemID, int quantity, UserItemData? entry)
    {
        int? id = entry is null || entry.UserInventoryID == NO_ID ? null : entry.UserInventoryID;
        bool isSingle = IsSingle(itemID);
        CommonInventoryRequest? change = mUpdateList.Find(change => change.ItemID == itemID && (!isSingle || change.CommonInventoryID == id));
        if (change is null)
        {
            if (quantity == 0 || (quantity < 0 && isSingle && id is null))
            {
                // Without an id the server would take another one.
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

    /// <summary>The entry of an item whose units had all gone is used again.</summary>
    private UserItemData? TakeBack(int itemID)
    {
        UserItemData? entry = Array.Find(Item, entry => entry.Item.ItemID == itemID);
        if (entry is not null)
        {
            entry.Quantity = 0;
            File(entry);
        }
        return entry;
    }

    private void Move(int itemID, int idx, int categoryID)
    {
        int at = FindItem(itemID, categoryID, out List<UserItemData>? list);
        if (list is not null && idx != at && idx >= 0 && idx < list.Count)
        {
            UserItemData entry = list[at];
            list.RemoveAt(at);
            list.Insert(idx, entry);
        }
    }
}
