using System.Linq;

namespace Veltrix.Store;

/// <summary>Loads stores together with the items that their packs contain.</summary>
public class StoreBundledItemLoader
{
    private ItemStoreDataLoader.OnStoreListLoaded? mCallback;
    private List<StoreData>? mStoreData;
    private object? mUserData;
    private int mPendingLoads;

    /// <summary>Like <see cref="ItemStoreDataLoader.Load(int[], ItemStoreDataLoader.OnStoreListLoaded, object, float)"/>.</summary>
    public void Load(int[]? storeIDs, ItemStoreDataLoader.OnStoreListLoaded? callback, object? userData, float forceTimeLoad)
    {
        mCallback = callback;
        ItemStoreDataLoader.Load(storeIDs, OnStoresLoaded, userData, forceTimeLoad);
    }

    private void OnStoresLoaded(List<StoreData>? storeData, object? userData)
    {
        (mStoreData, mUserData) = (storeData, userData);
        ItemData[] items = [.. storeData?.SelectMany(static store => store._Items ?? []) ?? []];
        // One more than there are items, so that items in the cache cannot end the load before all have been requested.
        mPendingLoads = items.Length + 1;
        foreach (ItemData item in items)
        {
            item.LoadBundledItems((_, _) => CountDown());
        }
        CountDown();
    }

    private void CountDown()
    {
        if (--mPendingLoads == 0)
        {
            mCallback?.Invoke(mStoreData, mUserData);
        }
    }
}
