using System.Linq;

namespace Veltrix.Items;

/// <summary>Gets an item's definition; none when there is none to be had.</summary>
public delegate void ItemDataEventHandler(int itemID, ItemData? dataItem, object? inUserData);

/// <summary>Who waits for the definition of an item.</summary>
public sealed record ItemDataUserData(int mID, ItemDataEventHandler? mCallback, object? mUserData);

// Definitions belong to the game, not to a player: what was loaded once stays as long as the game runs.
public partial class ItemData
{
    private static readonly Dictionary<int, ItemData?> mItemDataCache = [];
    private static readonly List<ItemDataUserData> mLoadingList = [];

    /// <summary>Items whose answer was lost: whoever wants one next asks again.</summary>
    private static readonly HashSet<int> mUnanswered = [];

    public static IReadOnlyList<ItemDataUserData> pLoadingList => mLoadingList;

    /// <summary>Whether it is known what the item is, or that there is no such item.</summary>
    public static bool IsCached(int iId) => mItemDataCache.ContainsKey(iId);

    /// <summary>Keeps a definition; the first one of an item stays. It also ends the belief that there is no such item.</summary>
    public static void AddToCache(ItemData? idata)
    {
        if (idata is not null && FindCached(idata.ItemID) is null)
        {
            mItemDataCache[idata.ItemID] = idata;
        }
    }

    /// <summary>Hands over an item's definition, at once where it is known. However many ask, the server is asked once.</summary>
    public static void Load(int itemID, ItemDataEventHandler? callback, object? userData = null)
    {
        if (mUnanswered.Remove(itemID) && FindCached(itemID) is null)
        {
            mItemDataCache.Remove(itemID);
        }
        if (mItemDataCache.TryGetValue(itemID, out ItemData? known))
        {
            callback?.Invoke(itemID, known, userData);
            return;
        }
        bool isAsked = mLoadingList.Exists(waiting => waiting.mID == itemID);
        mLoadingList.Add(new ItemDataUserData(itemID, callback, userData));
        if (!isAsked)
        {
            ItemService.Get(itemID, OnItem, itemID);
        }
    }

    /// <summary>The definition, as far as it is known.</summary>
    public static ItemData? FindCached(int itemID) => mItemDataCache.GetValueOrDefault(itemID);

    private static void OnItem(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        int itemID = (int)inUserData!;
        var found = inObject as ItemData;
        string problem = "ItemData not found for ID:" + itemID;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogWarning(problem);
        }
        else if (found is null)
        {
            VlxDebug.LogError(problem);
        }
        // First of all the cache: who asks again while the waiting are served is answered from there.
        mItemDataCache.TryAdd(itemID, found);
        List<ItemDataUserData> served = mLoadingList.FindAll(waiting => waiting.mID == itemID);
        mLoadingList.RemoveAll(served.Contains);
        // Who asked last is served first.
        foreach (ItemDataUserData waiting in Enumerable.Reverse(served))
        {
            waiting.mCallback?.Invoke(itemID, found, waiting.mUserData);
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            mUnanswered.Add(itemID);
        }
    }
}
