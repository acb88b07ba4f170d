using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>Gets the definitions of what a bundle holds; none when the bundle holds nothing, or not all of them could be had.</summary>
public delegate void ItemDataListEventHandler(List<ItemData>? dataItem, int inItemID);

public partial class ItemData
{
    private ItemDataListEventHandler? mLoadBundleItemCallback;
    private int mBundleAnswers;

    /// <summary>How far <see cref="LoadBundledItems"/> has come.</summary>
    [XmlIgnore]
    public ResourceLoadEvent pLoadBundleItemsState { get; private set; }

    /// <summary>The definitions of the bundle's items that have come so far, in the order in which they came.</summary>
    [XmlIgnore]
    public List<ItemData>? pBundledItems { get; private set; }

    /// <summary>Loads the definitions of what the bundle holds. It ends as ERROR when one of them can't be had.</summary>
    public void LoadBundledItems(ItemDataListEventHandler? callback)
    {
        mLoadBundleItemCallback += callback;
        if (pLoadBundleItemsState != ResourceLoadEvent.NONE)
        {
            TellWhenBundleIsDone();
            return;
        }
        pLoadBundleItemsState = ResourceLoadEvent.PROGRESS;
        List<int> ids = GetBundledItems() ?? [];
        if (ids.Count == 0)
        {
            pLoadBundleItemsState = ResourceLoadEvent.COMPLETE;
            TellWhenBundleIsDone();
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
        if (++mBundleAnswers == expected)
        {
            pLoadBundleItemsState = pBundledItems?.Count == expected ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR;
            TellWhenBundleIsDone();
        }
    }

    private void TellWhenBundleIsDone()
    {
        if (pLoadBundleItemsState.IsFinal())
        {
            ItemDataListEventHandler? waiting = mLoadBundleItemCallback;
            mLoadBundleItemCallback = null;
            waiting?.Invoke(pLoadBundleItemsState == ResourceLoadEvent.COMPLETE ? pBundledItems : null, ItemID);
        }
    }
}
