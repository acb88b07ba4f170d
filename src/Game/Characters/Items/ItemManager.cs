namespace Brindlemoor.Characters;

public delegate void OnUpdateItemAttributes(bool success);

/// <summary>Receives the new entry, or null if its item is unknown.</summary>
public delegate void OnUserItemDataConstructed(UserItemData? userItemData);

/// <summary>Creates and changes entries of the inventory, and loads item pictures. A character's progress is stored in the attributes of its entry.</summary>
public static partial class ItemManager
{
    /// <summary>Changes one attribute.</summary>
    public static void UpdateItemPairData(
        UserItemData? userItemData, string key, string? value, bool syncWithServer, OnUpdateItemAttributes? callback = null, DateTime inDateTime = default) =>
        UpdateItemPairData(userItemData, new Dictionary<string, string> { [key] = value ?? "" }, syncWithServer, callback, inDateTime);

    /// <summary>
    /// Changes attributes. If they are not sent to the server, the callback is not called, and a new key is lost at the next change
    /// unless the caller calls <see cref="PairData.PrepareArray"/>.
    /// </summary>
    public static void UpdateItemPairData(
        UserItemData? userItemData,
        Dictionary<string, string> attributes,
        bool syncWithServer,
        OnUpdateItemAttributes? callback = null,
        DateTime inDateTime = default)
    {
        if (userItemData is null)
        {
            return;
        }
        PairData pairs = userItemData.UserItemAttributes ??= new PairData();
        pairs.Init();
        foreach ((string key, string value) in attributes)
        {
            pairs.SetValue(key, value, inDateTime);
        }
        if (syncWithServer)
        {
            SyncAttributes(userItemData, callback);
        }
    }

    /// <summary>Sends an entry's attributes to the server. The callback receives false if the entry is not in the inventory.</summary>
    public static void SyncAttributes(UserItemData? userItemData, OnUpdateItemAttributes? callback)
    {
        if (userItemData?.UserItemAttributes is not { } pairs)
        {
            return;
        }
        pairs.PrepareArray();
        if (CommonInventoryData.pInstance.UpdateItemAttributes(userItemData.UserInventoryID, pairs, success => callback?.Invoke(success)) != true)
        {
            callback?.Invoke(success: false);
        }
    }

    /// <summary>
    /// Chooses and saves the initial attributes of an entry that the server has just granted. The entry is in the inventory already; the
    /// callback receives a copy of it.
    /// </summary>
    public static void ConstructLocalUserItemData(int inventoryId, int itemId, OnUserItemDataConstructed? callback, string dropId) =>
        ItemData.Load(itemId, (_, item, _) => callback?.Invoke(item is null ? null : ConstructLocalUserItemData(inventoryId, item, dropId)));

    public static UserItemData ConstructLocalUserItemData(int inventoryId, ItemData itemData, string dropId)
    {
        var entry = new UserItemData { Item = itemData, UserInventoryID = inventoryId, Quantity = 1, Uses = 1 };
        SetDroppedCharacterStats(entry, dropId, syncWithServer: true);
        return entry;
    }
}
