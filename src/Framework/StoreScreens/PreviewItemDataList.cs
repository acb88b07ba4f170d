namespace Veltrix.Store;

/// <summary>Receives the list and the ID of the item whose preview it belongs to, so that results of an earlier preview can be ignored.</summary>
public delegate void PreviewItemDataListEventHandler(PreviewItemDataList list, int parentItemID, bool success);

/// <summary>The items of one preview.</summary>
public class PreviewItemDataList(int parentItemID)
{
    public int mParentItemID { get; } = parentItemID;

    public List<PreviewItemData> pList { get; } = [];

    /// <summary>Combined load status of the items; NONE if one of them has not started to load.</summary>
    public ResourceLoadEvent pStatus =>
        pList.Count == 0 ? ResourceLoadEvent.NONE
        : pList.Exists(static item => item.pLoadStatus == ResourceLoadEvent.ERROR) ? ResourceLoadEvent.ERROR
        : pList.Exists(static item => item.pLoadStatus == ResourceLoadEvent.PROGRESS) ? ResourceLoadEvent.PROGRESS
        : pList.Exists(static item => item.pLoadStatus == ResourceLoadEvent.NONE) ? ResourceLoadEvent.NONE
        : ResourceLoadEvent.COMPLETE;

    public void AddItem(int itemID) => pList.Add(new PreviewItemData(itemID));

    public bool HasItem(int itemID) => pList.Exists(item => item.pItemData?.ItemID == itemID);

    /// <summary>Loads the definitions of all items. An item whose definition cannot be loaded is left without one.</summary>
    public void LoadItemDataList(PreviewItemDataListEventHandler callback) =>
        LoadAll(static (item, done) => item.LoadItemData((_, _) => done()), () => callback(this, mParentItemID, success: true));

    /// <summary>Loads definition, model and texture of all items.</summary>
    public void LoadResList(PreviewItemDataListEventHandler callback) =>
        LoadAll(static (item, done) => item.Load((_, _) => done()), () => callback(this, mParentItemID, pStatus == ResourceLoadEvent.COMPLETE));

    private void LoadAll(Action<PreviewItemData, Action> load, Action onDone)
    {
        if (pList.Count == 0)
        {
            onDone();
        }
        var pendingItems = new HashSet<PreviewItemData>(pList);
        foreach (PreviewItemData item in pList)
        {
            load(item, () =>
            {
                // An item calls back again whenever another caller requests it, so only its first call counts.
                if (pendingItems.Remove(item) && pendingItems.Count == 0)
                {
                    onDone();
                }
            });
        }
    }
}
