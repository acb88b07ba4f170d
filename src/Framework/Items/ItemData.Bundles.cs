using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>Receives the definitions of the items in a bundle; null if the bundle is empty or one of them could not be loaded.</summary>
public delegate void ItemDataListEventHandler(List<ItemData>? dataItem, int inItemID);

public partial class ItemData
{
    private ItemDataListEventHandler? mLoadBundleItemCallback;
    private int mBundleResponses;

    /// <summary>The progress of <see cref="LoadBundledItems"/>.</summary>
    [XmlIgnore]
    public ResourceLoadEvent pLoadBundleItemsState { get; private set; }

    /// <summary>The definitions of the bundle's items that are loaded so far, in the order in which they arrived.</summary>
    [XmlIgnore]
    public List<ItemData>? pBundledItems { get; private set; }

    /// <summary>Loads the definitions of the items in the bundle. The state becomes ERROR if one of them can't be loaded.</summary>
    public void LoadBundledItems(ItemDataListEventHandler? callback)
    {
        mLoadBundleItemCallback += callback;
        if (pLoadBundleItemsState != ResourceLoadEvent.NONE)
        {
            NotifyIfBundleLoaded();
            return;
        }
        pLoadBundleItemsState = ResourceLoadEvent.PROGRESS;
        List<int> ids = GetBundledItems() ?? [];
        if (ids.Count == 0)
        {
            pLoadBundleItemsState = ResourceLoadEvent.COMPLETE;
            NotifyIfBundleLoaded();
        }
        ids.ForEach(id => Load(id, (_, item, _) => OnBundledItem(item, ids.Count)));
    }

    private void OnBundledItem(ItemData? item, int expected)
    {
        if (item is not null)
        {
            pBundledItems ??= [];
            pBundledItems.Add(item);
        }
        if (++mBundleResponses == expected)
        {
            pLoadBundleItemsState = pBundledItems?.Count == expected ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR;
            NotifyIfBundleLoaded();
        }
    }

    private void NotifyIfBundleLoaded()
    {
        if (pLoadBundleItemsState.IsFinal())
        {
            ItemDataListEventHandler? callbacks = mLoadBundleItemCallback;
            mLoadBundleItemCallback = null;
            callbacks?.Invoke(pLoadBundleItemsState == ResourceLoadEvent.COMPLETE ? pBundledItems : null, ItemID);
        }
    }
}
