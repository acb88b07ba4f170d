/*
 * Turns an item or the contents of a pack into pages and keeps track of which one is on display. A
 * preview runs in two stages: the item data of the whole list is loaded and sorted into pages,
 * then the current page loads its own resources and reports back, and the owner is told to present
 * it. Reset must come before a new preview, because new pages are added to those already in the
 * list.
 */
namespace Veltrix.Store;

/// <summary>Shows an item, or the contents of a pack, page by page. An item that a pack contains several times has one page with a count.</summary>
public class StorePreview(Ui.UIWidget? loading, UIStorePreview owner)
{
    private const int NONE = -1;

    private readonly List<StorePreviewPage> mPages = [];
    private int mIndex = NONE;
    private int mCurrentParentID;
    private bool mLoading;

    public bool pEnableLeftButton => mIndex > 0;

    /// <summary>
    /// False without pages too, as -1 &lt; -1 does not hold; with three pages it is true at index 0
    /// and 1.
    /// </summary>
    public bool pEnableRightButton => mIndex < mPages.Count - 1;

    public bool pShowPreviewButtons => mPages.Count > 1;

    public SceneObject? pCur3DInstance => pPage?.pCurrent3DObject;

    public ItemData? pCurItemData => pCur3DInstance == null ? null : pPage!.pCurrentItemData;

    private StorePreviewPage? pPage => mIndex == NONE ? null : mPages[mIndex];

    /// <summary>Starts a preview; an earlier one that is still loading is dropped.</summary>
    public void ShowPreview(int parentItemID, params int[] itemIDs)
    {
        ShowLoading(true);
        mCurrentParentID = parentItemID;
        mLoading = true;
        var items = new PreviewItemDataList(parentItemID);
        Array.ForEach(itemIDs, items.AddItem);
        items.LoadItemDataList(OnItemsLoaded);
    }

    /// <summary>Shows a page, or the last one if the index is too high. With <paramref name="force"/>, the current page is shown again.</summary>
    public void ShowPreview(int newPageIndex, bool force)
    {
        if (mPages.Count == 0 || newPageIndex < 0 || (newPageIndex == mIndex && !force))
        {
            return;
        }
        // Must run before the index changes, since pPage is looked up through it; otherwise the
        // old page would keep its model.
        pPage?.StopLoading();
        mIndex = Math.Min(newPageIndex, mPages.Count - 1);
        ShowLoading(true);
        pPage!.ShowItem();
    }

    public void ShowFirstItemPreview() => ShowPreview(0, force: false);

    public void GotoNextPage() => TurnPage(1);

    public void GotoPrevPage() => TurnPage(-1);

    public void Reset()
    {
        // Stopping comes before clearing: it removes the model and makes a page ignore a load that
        // ends later.
        mPages.ForEach(static page => page.StopLoading());
        mPages.Clear();
        mIndex = NONE;
        mLoading = false;
        mCurrentParentID = 0;
        ShowLoading(false);
    }

    private void TurnPage(int step)
    {
        // Blocks paging only while the item list loads; a page that is still loading its model can
        // be left.
        if (!mLoading)
        {
            ShowPreview(mIndex + step, force: false);
        }
    }

    private void OnItemsLoaded(PreviewItemDataList list, int parentItemID, bool success)
    {
        // Drops a result that arrives after Reset or after another item was chosen.
        if (parentItemID != mCurrentParentID || !mLoading)
        {
            return;
        }
        mLoading = false;
        // Items that the avatar wears share one page, which comes last.
        StorePreviewPage? avatarPage = null;
        foreach (PreviewItemData member in list.pList)
        {
            if (member.pItemData is not { ItemID: > 0 and var id } item)
            {
                continue;
            }
            StorePreviewCategory category = owner.GetPreviewCategory(item);
            if (category == StorePreviewCategory.Avatar && avatarPage is not null)
            {
                avatarPage.AddItem(id);
            }
            else if (category == StorePreviewCategory.Avatar)
            {
                avatarPage = new StorePreviewPage(owner, parentItemID, id, OnPageLoaded);
            }
            else if (category != StorePreviewCategory.None)
            {
                AddPage(new StorePreviewPage(owner, parentItemID, id, OnPageLoaded));
            }
        }
        if (avatarPage is not null)
        {
            AddPage(avatarPage);
        }
        // Hidden before the first page is shown, which switches it on again. If no item gave a
        // page, it stays hidden.
        ShowLoading(false);
        ShowPreview(0, force: false);
        owner.UpdatePageButtons();
    }

    private void AddPage(StorePreviewPage page)
    {
        // A page whose item is already known only raises the count there: items 5, 7, 5 give page
        // 5 with count 2 and page 7 with count 1.
        bool isDuplicate = false;
        foreach (PreviewItemData member in page.pPreviewItemList.pList)
        {
            foreach (StorePreviewPage same in mPages.FindAll(known => known.HasItem(member.pItemData!.ItemID)))
            {
                same.IncrementCount();
                isDuplicate = true;
            }
        }
        if (!isDuplicate)
        {
            mPages.Add(page);
        }
    }

    private void OnPageLoaded(StorePreviewPage page, bool success)
    {
        ShowLoading(false);
        if (success && page == pPage)
        {
            owner.PreviewItemReady(page);
        }
    }

    private void ShowLoading(bool show)
    {
        if (loading != null)
        {
            loading.pVisible = show;
        }
    }
}
