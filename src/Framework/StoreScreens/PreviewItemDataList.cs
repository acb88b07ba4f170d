namespace Veltrix.Store;

/// <summary>Gets the list with the item whose preview it belongs to, so that answers for an earlier preview can be told.</summary>
public delegate void PreviewItemDataListEventHandler(PreviewItemDataList list, int parentItemID, bool success);

/// <summary>The items of one preview.</summary>
public class PreviewItemDataList(int parentItemID)
{
    public int mParentItemID { get; } = parentItemID;

    public List<PreviewItemData> pList { get; } = [];

    /// <summary>How far the members have come together; NONE when one of them has not begun.</summary>
    public ResourceLoadEvent pStatus =>
        pList.Count == 0 ? ResourceLoadEvent.NONE
        : pList.Exists(static item => item.pLoadStatus == ResourceLoadEvent.ERROR) ? ResourceLoadEvent.ERROR
        : pList.Exists(static item => item.pLoadStatus == ResourceLoadEvent.PROGRESS) ? ResourceLoadEvent.PROGRESS
        : pList.Exists(static item => item.pLoadStatus == ResourceLoadEvent.NONE) ? ResourceLoadEvent.NONE
        : ResourceLoadEvent.COMPLETE;

    public void AddItem(int itemID) => pList.Add(new PreviewItemData(itemID));

    public bool HasItem(int itemID) => pList.Exists(item => item.pItemData?.ItemID == itemID);

    /// <summary>Loads the definitions; a member whose definition can't be had is left without one.</summary>
    public void LoadItemDataList(PreviewItemDataListEventHandler callback) =>
        LoadAll(static (item, done) => item.LoadItemData((_, _) => done()), () => callback(this, mParentItemID, success: true));

    /// <summary>Loads all there is of the members.</summary>
    public void LoadResList(PreviewItemDataListEventHandler callback) =>
        LoadAll(static (item, done) => item.Load((_, _) => done()), () => callback(this, mParentItemID, pStatus == ResourceLoadEvent.COMPLETE));

    private void LoadAll(Action<PreviewItemData, Action> load, Action whenDone)
    {
        if (pList.Count == 0)
        {
            whenDone();
        }
        var awaited = new HashSet<PreviewItemData>(pList);
        foreach (PreviewItemData item in pList)
        {
            load(item, () =>
            {
                // A member tells its end again whenever others ask for it.
                if (awaited.Remove(item) && awaited.Count == 0)
                {
                    whenDone();
                }
            });
        }
    }
}
