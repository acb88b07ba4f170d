using System.Linq;

namespace Veltrix.Items;

/// <summary>Receives an item's definition, or null if there is none.</summary>
public delegate void ItemDataEventHandler(int itemID, ItemData? dataItem, object? inUserData);

/// <summary>A pending request for an item's definition.</summary>
public sealed record ItemDataUserData(int mID, ItemDataEventHandler? mCallback, object? mUserData);

// Definitions are the same for all players, so they stay cached until the game ends.
public partial class ItemData
{
    private static readonly Dictionary<int, ItemData?> mItemDataCache = [];
    private static readonly List<ItemDataUserData> mLoadingList = [];

    /// <summary>Items whose request failed; the next request for one is sent again.</summary>
    private static readonly HashSet<int> mFailedItems = [];

    public static IReadOnlyList<ItemDataUserData> pLoadingList => mLoadingList;

    /// <summary>Whether the item's definition is cached, or the item is known not to exist.</summary>
    public static bool IsCached(int iId) => mItemDataCache.ContainsKey(iId);

    /// <summary>Caches a definition, unless the item has one already. A null that marks the item as missing is replaced.</summary>
    public static void AddToCache(ItemData? idata)
    {
        if (idata is not null && FindCached(idata.ItemID) is null)
        {
            mItemDataCache[idata.ItemID] = idata;
        }
    }

    /// <summary>
    /// Passes an item's definition to the callback, at once if it is cached. Several requests for an item at the same time cause only
    /// one call.
    /// </summary>
    public static void Load(int itemID, ItemDataEventHandler? callback, object? userData = null)
    {
        if (mFailedItems.Remove(itemID) && FindCached(itemID) is null)
        {
            mItemDataCache.Remove(itemID);
        }
        if (mItemDataCache.TryGetValue(itemID, out ItemData? cached))
        {
            callback?.Invoke(itemID, cached, userData);
            return;
        }
        bool isLoading = mLoadingList.Exists(request => request.mID == itemID);
        mLoadingList.Add(new ItemDataUserData(itemID, callback, userData));
        if (!isLoading)
        {
            ItemService.Get(itemID, OnItem, itemID);
        }
    }

    /// <summary>Returns the cached definition, or null.</summary>
    public static ItemData? FindCached(int itemID) => mItemDataCache.GetValueOrDefault(itemID);

    private static void OnItem(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        int itemID = (int)inUserData!;
        var item = inObject as ItemData;
        string problem = "ItemData not found for ID:" + itemID;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogWarning(problem);
        }
        else if (item is null)
        {
            VlxDebug.LogError(problem);
        }
        // Cached first, so that a callback that requests the item again gets it from there.
        mItemDataCache.TryAdd(itemID, item);
        List<ItemDataUserData> requests = mLoadingList.FindAll(request => request.mID == itemID);
        mLoadingList.RemoveAll(requests.Contains);
        // The latest request is answered first.
        foreach (ItemDataUserData request in Enumerable.Reverse(requests))
        {
            request.mCallback?.Invoke(itemID, item, request.mUserData);
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            mFailedItems.Add(itemID);
        }
    }
}
