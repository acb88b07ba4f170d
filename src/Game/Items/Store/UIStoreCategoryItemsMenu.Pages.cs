/*
 * Shows a category's items a page at a time when _SinglePageStore is set. SetPages keeps the full
 * list and starts at page 1, and UpdateSinglePageStoreIndex moves within it when one of the two
 * buttons is clicked. Both end in ShowPage, which replaces the widgets with those of the current
 * page.
 */
using Veltrix.Ui;

namespace Brindlemoor.Items;

// With pages, there are widgets only for the items of the current page.
public partial class UIStoreCategoryItemsMenu
{
    public UIButton? _NextButton;
    public UIButton? _PrevButton;

    /// <summary>Whether the items are shown in pages instead of one list.</summary>
    public bool _SinglePageStore;

    private List<ItemDataStoreIDPair> mCachedItemData = [];
    private int mCurrentPage = 1;

    private int pItemsPerPage => Math.Max(1, GetNumItemsPerPage());

    /// <summary>
    /// Rounds up: 13 items at 6 per page give (13 + 5) / 6 = 3. An empty list still has one page,
    /// so the upper bound used for clamping can't fall below 1.
    /// </summary>
    private int mMaxPageCount => Math.Max(1, (mCachedItemData.Count + pItemsPerPage - 1) / pItemsPerPage);

    /// <summary>Moves forward by this number of pages; negative numbers move back.</summary>
    public void UpdateSinglePageStoreIndex(int val)
    {
        mCurrentPage = Math.Clamp(mCurrentPage + val, 1, mMaxPageCount);
        ShowPage();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (!_SinglePageStore)
        {
            return;
        }
        foreach (UIButton? button in (ReadOnlySpan<UIButton?>)[_NextButton, _PrevButton])
        {
            if (button != null)
            {
                button.pEventTarget = pEventReceiver;
            }
        }
        Destroy(pScrollRect);
    }

    private void SetPages(List<ItemDataStoreIDPair> items)
    {
        mCachedItemData = items;
        mCurrentPage = 1;
        ShowPage();
    }

    private void ShowPage()
    {
        ClearChildren();
        int first = (mCurrentPage - 1) * pItemsPerPage;
        // The last page may be short: page 3 of 13 items at 6 per page starts at index 12 and ends
        // before 13.
        for (int i = first; i < Math.Min(first + pItemsPerPage, mCachedItemData.Count); i++)
        {
            AddItemToStoreMenu(mCachedItemData[i]._ItemData, mCachedItemData[i]._StoreID);
        }
        SetEnabled(_PrevButton, mCurrentPage > 1);
        SetEnabled(_NextButton, mCurrentPage < mMaxPageCount);
    }

    private static void SetEnabled(UIButton? button, bool isEnabled)
    {
        if (button != null)
        {
            button.pState = isEnabled ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }
}
