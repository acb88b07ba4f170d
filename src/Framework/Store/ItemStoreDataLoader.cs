using System.Linq;

namespace Veltrix.Store;

/// <summary>
/// Loads stores, several in one request, and caches them until the game ends, because they are the same for all players. A store that
/// is already loading is not requested again.
/// </summary>
public class ItemStoreDataLoader
{
    /// <summary>As maximum age: accepts a cached store of any age.</summary>
    public const float ANY_AGE = -1f;

    private static readonly List<StoreData> mStores = [];

    private readonly List<StoreData> mStoreData = [];
    private readonly object? mUserData;
    private OnStoreListLoaded? mCallback;

    private ItemStoreDataLoader(OnStoreListLoaded? callback, object? userData) => (mCallback, mUserData) = (callback, userData);

    /// <summary>Receives the stores in the requested order, or null if one of them could not be loaded.</summary>
    public delegate void OnStoreListLoaded(List<StoreData>? storeData, object? userData);

    /// <param name="forceTimeLoad">Maximum age in seconds; older stores are loaded again.</param>
    public static void Load(int[]? storeIDs, OnStoreListLoaded? callback, object? userData, float forceTimeLoad)
    {
        if (storeIDs is null or [])
        {
            callback?.Invoke(null, userData);
            return;
        }
        new ItemStoreDataLoader(callback, userData).Load(storeIDs, forceTimeLoad);
    }

    public static void Load(int storeID, StoreData.OnStoreDataLoaded? callback, float timeToForceStoreLoad) =>
        Load([storeID], (stores, _) => callback?.Invoke(stores?.FirstOrDefault()), null, timeToForceStoreLoad);

    public static ItemData? GetItem(int itemID) => mStores.Select(store => store.FindItem(itemID)).FirstOrDefault(static item => item is not null);

    public static ItemData? GetItem(int itemID, int storeID) => Find(storeID)?.FindItem(itemID);

    public static ItemData[]? GetItems(int storeID) => Find(storeID)?._Items;

    public static List<StoreData> GetAllStores() => mStores;

    public static void RemoveAllStoreData()
    {
        VlxDebug.Log($"STORE DATA COUNT: {mStores.Count}, REMOVING ALL STORE DATA!!");
        mStores.Clear();
    }

    private static StoreData? Find(int storeID) => mStores.Find(store => store._ID == storeID);

    /// <summary>
    /// Handles the response. Stores that it does not contain have failed (all, if the request failed) and are removed, so that the
    /// next load requests them again.
    /// </summary>
    private static void OnResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        var requested = (StoreData[])inUserData!;
        foreach (ItemsInStoreData loadedStore in (inObject as GetStoreResponse)?.Stores ?? [])
        {
            Array.Find(requested, store => store._ID == loadedStore.ID)?.SetStoreData(loadedStore);
        }
        foreach (StoreData failed in requested.Where(static store => store._IsLoading))
        {
            failed._IsLoading = false;
            failed.pHasFailed = true;
            mStores.Remove(failed);
        }
        // Callbacks are called only after all stores of the response have been updated.
        foreach (StoreData store in requested)
        {
            StoreData.OnStoreDataLoaded? callback = store._StoreDataLoadedCallback;
            store._StoreDataLoadedCallback = null;
            callback?.Invoke(store);
        }
    }

    private void Load(int[] storeIDs, float forceTimeLoad)
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        List<StoreData> missing = [];
        foreach (int id in storeIDs)
        {
            StoreData? store = Find(id);
            if (store is { _IsLoading: false } && forceTimeLoad >= 0f && now - store._LastLoadedTime > forceTimeLoad)
            {
                mStores.Remove(store);
                store = null;
            }
            if (store is null)
            {
                store = new StoreData { _ID = id, _IsLoading = true, _LastLoadedTime = now };
                mStores.Add(store);
                missing.Add(store);
            }
            if (store._IsLoading)
            {
                store._StoreDataLoadedCallback += CheckCompleteness;
            }
            mStoreData.Add(store);
        }
        if (missing.Count > 0)
        {
            StoreService.GetStore([.. missing.Select(static store => store._ID)], OnResponse, missing.ToArray());
        }
        CheckCompleteness(null);
    }

    private void CheckCompleteness(StoreData? loaded)
    {
        bool hasFailed = mStoreData.Exists(static store => store.pHasFailed);
        if (hasFailed || !mStoreData.Exists(static store => store._IsLoading))
        {
            OnStoreListLoaded? callback = mCallback;
            mCallback = null;
            callback?.Invoke(hasFailed ? null : mStoreData, mUserData);
        }
    }
}
