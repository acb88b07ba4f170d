using System.Linq;

namespace Veltrix.Store;

/// <summary>Loads stores together with what their packs hold.</summary>
public class StoreBundledItemLoader
{
    private ItemStoreDataLoader.OnStoreListLoaded? mCallback;
    private List<StoreData>? mStoreData;
    private object? mUserData;
    private int mAwaited;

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
        // One more, so that what is known already doesn't end the load before all have been asked for.
        mAwaited = items.Length + 1;
        foreach (ItemData item in items)
        {
            item.LoadBundledItems((_, _) => CountDown());
        }
        CountDown();
    }

    private void CountDown()
    {
        if (--mAwaited == 0)
        {
            mCallback?.Invoke(mStoreData, mUserData);
        }
    }
}
