using System.Linq;

namespace Veltrix.Store;

/// <summary>
/// Loads stores, several in one call, and keeps them as long as the game runs: what is sold doesn't depend on the player.
/// Who wants a store that is on its way waits for it with the others.
/// </summary>
public class ItemStoreDataLoader
{
    /// <summary>Accepts a store of any age.</summary>
    public const float ANY_AGE = -1f;

    private static readonly List<StoreData> mStores = [];

    private readonly List<StoreData> mStoreData = [];
    private readonly object? mUserData;
    private OnStoreListLoaded? mCallback;

    private ItemStoreDataLoader(OnStoreListLoaded? callback, object? userData) => (mCallback, mUserData) = (callback, userData);

    /// <summary>Gets the stores in the order asked for; none when one of them could not be had.</summary>
    public delegate void OnStoreListLoaded(List<StoreData>? storeData, object? userData);

    /// <param name="forceTimeLoad">Stores loaded longer ago than so many seconds are loaded anew.</param>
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

    /// <summary>What is missing in an answer has failed, like everything when the call fails; the next load asks for it again.</summary>
    private static void OnAnswer(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        var requested = (StoreData[])inUserData!;
        foreach (ItemsInStoreData answer in (inObject as GetStoreResponse)?.Stores ?? [])
        {
            Array.Find(requested, store => store._ID == answer.ID)?.SetStoreData(answer);
        }
        foreach (StoreData failed in requested.Where(static store => store._IsLoading))
        {
            failed._IsLoading = false;
            failed.pHasFailed = true;
            mStores.Remove(failed);
        }
        // Nobody is told before all of the answer is in its place.
        foreach (StoreData store in requested)
        {
            StoreData.OnStoreDataLoaded? waiting = store._StoreDataLoadedCallback;
            store._StoreDataLoadedCallback = null;
            waiting?.Invoke(store);
        }
    }

    private void Load(int[] storeIDs, float forceTimeLoad)
    {
        float now = Runtime.Current.Time.SinceStart;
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
            StoreService.GetStore([.. missing.Select(static store => store._ID)], OnAnswer, missing.ToArray());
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
