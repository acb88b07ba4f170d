namespace Brindlemoor.Events;

/// <summary>Receives whether a package can't be sold to the player.</summary>
public delegate void PackageCallback(int itemID, bool isInvalid);

// The contents of the package, and whether the player can buy it.
public partial class PromoPackage
{
    private PackageCallback? mCallback;
    private ResourceLoadEvent mLoadEvent;
    private bool isInvalid;

    /// <summary>Loads the contents and calls each callback once. If loading fails, the package counts as not for sale, and the next call tries again.</summary>
    public void LoadPackageContent(PackageCallback callback)
    {
        mCallback += callback;
        if (mLoadEvent == ResourceLoadEvent.COMPLETE)
        {
            FinishLoading(mLoadEvent, isInvalid);
        }
        else if (mLoadEvent == ResourceLoadEvent.NONE)
        {
            mLoadEvent = ResourceLoadEvent.PROGRESS;
            ItemData.Load(ItemID, (_, item, _) => OnItemLoaded(item));
        }
    }

    private static bool CanBeSold(ItemData item) =>
        !item.IsOutdated() && (item.InventoryMax <= 0 || (CommonInventoryData.pInstance.FindItem(item.ItemID)?.Quantity ?? 0) < item.InventoryMax);

    private void OnItemLoaded(ItemData? item)
    {
        if (item is null)
        {
            VlxDebug.LogError("@@@@ Item data does not exist");
            FinishLoading(ResourceLoadEvent.NONE, invalid: true);
        }
        else if (item.IsBundleItem())
        {
            item.LoadBundledItems((items, _) => FinishLoading(
                items is null ? ResourceLoadEvent.NONE : ResourceLoadEvent.COMPLETE,
                invalid: items?.Exists(static content => !CanBeSold(content)) ?? false));
        }
        else
        {
            FinishLoading(ResourceLoadEvent.COMPLETE, !CanBeSold(item));
        }
    }

    private void FinishLoading(ResourceLoadEvent state, bool invalid)
    {
        mLoadEvent = state;
        isInvalid = invalid;
        PackageCallback? callback = mCallback;
        mCallback = null;
        callback?.Invoke(ItemID, invalid);
    }
}
