namespace Brindlemoor.Events;

/// <summary>Told whether a package can't be sold to the player.</summary>
public delegate void PackageCallback(int itemID, bool isInvalid);

// What the package holds, and whether the player can have it.
public partial class PromoPackage
{
    private PackageCallback? mCallback;
    private ResourceLoadEvent mLoadEvent;
    private bool isInvalid;

    /// <summary>Loads what the package holds. Each caller gets one answer; what can't be loaded can't be sold, and is loaded again for the next.</summary>
    public void LoadPackageContent(PackageCallback callback)
    {
        mCallback += callback;
        if (mLoadEvent == ResourceLoadEvent.COMPLETE)
        {
            Answer(mLoadEvent, isInvalid);
        }
        else if (mLoadEvent == ResourceLoadEvent.NONE)
        {
            mLoadEvent = ResourceLoadEvent.PROGRESS;
            ItemData.Load(ItemID, (_, item, _) => OnItem(item));
        }
    }

    private static bool CanBeSold(ItemData item) =>
        !item.IsOutdated() && (item.InventoryMax <= 0 || (CommonInventoryData.pInstance.FindItem(item.ItemID)?.Quantity ?? 0) < item.InventoryMax);

    private void OnItem(ItemData? item)
    {
        if (item is null)
        {
            VlxDebug.LogError("@@@@ Item data does not exist");
            Answer(ResourceLoadEvent.NONE, invalid: true);
        }
        else if (item.IsBundleItem())
        {
            item.LoadBundledItems((items, _) => Answer(items is null ? ResourceLoadEvent.NONE : ResourceLoadEvent.COMPLETE, items?.Exists(static held => !CanBeSold(held)) ?? false));
        }
        else
        {
            Answer(ResourceLoadEvent.COMPLETE, !CanBeSold(item));
        }
    }

    private void Answer(ResourceLoadEvent state, bool invalid)
    {
        mLoadEvent = state;
        isInvalid = invalid;
        PackageCallback? waiting = mCallback;
        mCallback = null;
        waiting?.Invoke(ItemID, invalid);
    }
}
