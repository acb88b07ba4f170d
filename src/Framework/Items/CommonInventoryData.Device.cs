namespace Veltrix.Items;

/// <summary>Told how a saving ended, with the server's answer.</summary>
public delegate void InventorySaveEventHandler(bool success, object? inUserData, CommonInventoryResponse? commonInventoryResponse);

/// <summary>Gets the entry that holds an added item.</summary>
public delegate void InventoryItemDataEventHandler(UserItemData dataItem, object? inUserData);

/// <summary>What the signed-in user owns. As long as nobody is signed in with the services, it lasts as long as the game runs.</summary>
public partial class CommonInventoryData
{
    private readonly List<UserItemData> mEntries = [];

    /// <summary>The user's inventory; none until it has been loaded.</summary>
    public static CommonInventoryData? pInstance { get; private set; } = new();

    public static bool pIsReady => pInstance is not null;

    public static void Init() => pInstance ??= new CommonInventoryData();

    public static void Reset() => pInstance = new CommonInventoryData();

    /// <summary>Forgets the changes that wait to be sent.</summary>
    public void ClearSaveCache()
    {
    }

    public UserItemData[]? GetItems(int category) => mEntries.FindAll(entry => entry.Item.HasCategory(category)) is { Count: > 0 } found ? [.. found] : null;

    public UserItemData? FindItem(int itemID) => mEntries.Find(entry => entry.Item.ItemID == itemID);

    public int GetQuantity(int itemID) => FindItem(itemID)?.Quantity ?? 0;

    public int AddItem(int itemID, bool updateServer = false, InventoryItemDataEventHandler? inCallback = null, object? inUserData = null, int inQuantity = 1)
    {
        UserItemData? entry = FindItem(itemID);
        if (entry is null)
        {
            entry = new UserItemData { Item = new ItemData { ItemID = itemID } };
            mEntries.Add(entry);
        }
        entry.Quantity += inQuantity;
        inCallback?.Invoke(entry, inUserData);
        return 0;
    }

    public int AddItem(int itemID, int inQuantity) => AddItem(itemID, updateServer: false, inQuantity: inQuantity);

    /// <summary>Takes units away; gives how many remain, or -1 when the user has no such entry.</summary>
    public int RemoveItem(int itemID, bool updateServer, int inQuantity = 1, int userInventoryID = -1)
    {
        UserItemData? entry = FindItem(itemID);
        if (entry is null || entry.Quantity < inQuantity)
        {
            return -1;
        }
        entry.Quantity -= inQuantity;
        if (entry.Quantity == 0)
        {
            mEntries.Remove(entry);
        }
        return entry.Quantity;
    }

    public void Save(InventorySaveEventHandler? callback = null, object? userData = null) => callback?.Invoke(success: true, userData, null);

    /// <summary>The entries with items of these numbers, in the order in which the user got them.</summary>
    public List<UserItemData> FindItems(IReadOnlySet<int> itemIds) => mEntries.FindAll(entry => itemIds.Contains(entry.Item.ItemID));
}
