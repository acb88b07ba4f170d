/*
 * Drives the preview area of a store and its buttons. A selection is handed to StorePreview, which
 * builds the pages and calls back through PreviewItemReady once one is loaded; only then do the
 * buy button, the rotate buttons and the figures follow. The figures found at initialization
 * decide the category of an item, and that category decides which of them are opened, fed and
 * rotated. Selecting a category, hiding the screen or leaving the store clears the preview, but
 * the selected item is kept for the purchase that may follow.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>
/// Shows the item that the player has selected in a store: as a model that can be rotated, as a picture, or on a figure. Packs and
/// boxes are shown page by page.
/// </summary>
public partial class UIStorePreview : UI
{
    public UIButton? _BtnRotateLeft;
    public UIButton? _BtnRotateRight;
    public UIButton? _BtnPreviewMoveLeft;
    public UIButton? _BtnPreviewMoveRight;
    public UIButton? _BtnBuy;

    /// <summary>Shown for items that have a film.</summary>
    public UIButton? _BtnPreviewMovie;

    public UIWidget? _TxtPageItemCount;
    public UIWidget? _2DViewer;

    /// <summary>Shows the icon that the item has in the store's list.</summary>
    public UIWidget? _ChosenIcon;

    public UIWidget? _PreviewLoading;

    /// <summary>Parent of the models, which stand at its position.</summary>
    public Transform? _3DMarker;

    /// <summary>Whether models are scaled to <see cref="_ScreenDisplayArea"/>, which is in screen pixels.</summary>
    public bool _AllowScaling;

    public Vector2 _ScreenDisplayArea;

    /// <summary>Camera that shows the models; null for the main camera.</summary>
    public Camera? _Camera;

    /// <summary>Degrees per second.</summary>
    public float _RotationSpeed = 90f;

    /// <summary>Category of items for the avatar's back. These are shown again even if the same item is already on display.</summary>
    private const int AVATAR_BACK_CATEGORY = 491;

    /// <summary>
    /// Outlives ClearPreview, because PurchaseSuccessful still needs it after a click on the buy
    /// button has hidden the screen.
    /// </summary>
    protected StoreItemData? mSelectedItemData;
    /// <summary>
    /// Taken from the selected item first, then from the item of each newly presented page, so
    /// within a pack it can change from page to page.
    /// </summary>
    protected StorePreviewCategory mCurPreviewCategory;

    /// <summary>
    /// The page presented last. PreviewItemReady compares with it to avoid opening the figures
    /// again for the same item, so it must be null when a new selection starts.
    /// </summary>
    private StorePreviewPage? mCurStorePreviewPage;
    private FigurePreview[] mFigures = [];

    public event Action? OnBuyButtonClicked;

    /// <summary>The model that is shown.</summary>
    public SceneObject? pPreviewInstance => mStorePreview.pCur3DInstance;

    protected StorePreview mStorePreview { get; private set; }

    public void OnStoreSelected(StoreInfo? store, StoreMenuItemData? category) => OnCategorySelected(category);

    public virtual void OnCategorySelected(StoreMenuItemData? category)
    {
        ClearPreview();
        mCurStorePreviewPage = null;
        ResetPreviewUI(visible: true, category?._PreviewMode ?? StorePreviewCategory.None);
    }

    public virtual StorePreviewCategory GetPreviewCategory(ItemData item)
    {
        // The first figure that accepts the item wins, so the order of mFigures matters. An item
        // that no figure accepts is shown as a model or picture.
        FigurePreview? figure = Array.Find(mFigures, figure => figure.CanShow(item));
        return figure == null ? StorePreviewCategory.Normal3D : figure.pCategory;
    }

    public virtual void PreviewSelectedItem(StoreWidgetUserData? selectedItem, StoreMenuItemData? selectedCategory)
    {
        // Any other kind of entry becomes null, which leaves the preview empty.
        mSelectedItemData = selectedItem as StoreItemData;
        mStorePreview.Reset();
        mCurStorePreviewPage = null;
        if (mSelectedItemData is null)
        {
            return;
        }
        ItemData item = mSelectedItemData._ItemData;
        mCurPreviewCategory = GetPreviewCategory(item);
        if (mCurPreviewCategory == StorePreviewCategory.Normal3D)
        {
            SetVisible(_2DViewer, visible: false);
            // The list icon stands in while the model or picture loads; Show2D, FitToDisplayArea
            // or an opened figure hides it.
            StoreItemData.ShowPicture(_ChosenIcon, mSelectedItemData.pPicture);
            SetVisible(_ChosenIcon, visible: true);
        }
        // Prizes take precedence over bundled items, and an item with neither is previewed alone.
        // Only null falls through to the next choice: an empty list is used as it is and gives no
        // pages.
        mStorePreview.ShowPreview(item.ItemID, [.. item.GetPrizesSorted() ?? item.GetBundledItems() ?? [item.ItemID]]);
        pVisible = true;
        // While the item data is still loading there are no pages, so this hides both arrows.
        // StorePreview calls it again when the pages exist.
        UpdatePageButtons();
        SetVisible(_BtnPreviewMovie, item.HasAttribute("Movie"));
    }

    /// <summary>Selects an item whose purchase ended later, without showing its preview again.</summary>
    public void SelectWithoutPreview(StoreWidgetUserData? item) => mSelectedItemData = item as StoreItemData;

    /// <summary>Called when the selected item was bought; lets the figures wear it.</summary>
    public virtual void PurchaseSuccessful(List<CommonInventoryResponseItem> responseItems)
    {
        if (mSelectedItemData is null || mFigures.Length == 0)
        {
            return;
        }
        // Taken now, so that a selection made while the data loads does not change which items the
        // figures receive.
        ItemData boughtItem = mSelectedItemData._ItemData;
        var items = new PreviewItemDataList(0);
        (boughtItem.GetBundledItems() ?? [boughtItem.ItemID]).ForEach(items.AddItem);
        items.LoadItemDataList((list, _, _) =>
        {
            // The preview is cleared only when the item data has arrived, and before the figures
            // react to the purchase.
            ClearPreview();
            foreach (PreviewItemData member in list.pList)
            {
                if (member.pItemData is { } item)
                {
                    // Goes to all figures of the item's category, not just to the one that
                    // accepted it. An item without a figure finds an empty array and is passed
                    // over.
                    Array.ForEach(GetFigures(GetPreviewCategory(item)), figure => figure.OnPurchaseItem(item));
                }
            }
        });
    }

    public virtual void OnPopUpSyncUIClosed(bool success, List<CommonInventoryResponseItem> responseItems)
    {
    }

    public void ExitStore()
    {
        ClearPreview();
        Array.ForEach(mFigures, static figure => figure.ProcessStoreExit());
    }

    public void MovePreviewPageLeft()
    {
        mStorePreview.GotoPrevPage();
        UpdatePageButtons();
    }

    public void MovePreviewPageRight()
    {
        mStorePreview.GotoNextPage();
        UpdatePageButtons();
    }

    /// <summary>Called when a page of the preview has been loaded.</summary>
    internal void PreviewItemReady(StorePreviewPage page)
    {
        // Null when the page's first item is not fully loaded. The buttons then stay as they are,
        // and the category found earlier is used below.
        if (page.pCurrentItemData is { } item)
        {
            SetVisible(_BtnBuy, visible: true);
            // Needs something that can turn, a model or a figure; an item marked as 2D gets no
            // rotate buttons even if a figure accepts it.
            ShowRotateButtons((page.pCurrent3DObject != null || Array.Exists(mFigures, figure => figure.CanShow(item)))
                && !item.GetAttribute("2D", defaultValue: false));
            // The same item is already presented, so its figures are not opened again and the
            // count stays. With no earlier page the left side is null, which equals no ID.
            if (mCurStorePreviewPage?.pCurrentItemData?.ItemID == item.ItemID && !item.HasCategory(AVATAR_BACK_CATEGORY))
            {
                return;
            }
            mCurPreviewCategory = GetPreviewCategory(item);
        }
        mCurStorePreviewPage = page;
        // Opens the figures of this category and closes the rest, so it has to come before they
        // are given the page.
        ResetPreviewUI(visible: true, mCurPreviewCategory);
        Array.ForEach(GetFigures(mCurPreviewCategory), figure => figure.ShowPreview(page));
        if (_TxtPageItemCount != null)
        {
            _TxtPageItemCount.pText = page.pCount.ToString(CultureInfo.InvariantCulture);
            // A single copy needs no number; the text appears from a count of 2.
            _TxtPageItemCount.pVisible = page.pCount > 1;
        }
    }

    internal void UpdatePageButtons()
    {
        // With three pages and the first on display, both arrows are visible and the left one is
        // disabled. With one page or none, both are hidden.
        SetPageButton(_BtnPreviewMoveLeft, mStorePreview.pEnableLeftButton);
        SetPageButton(_BtnPreviewMoveRight, mStorePreview.pEnableRightButton);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Selecting, paging and clearing all go through this object, so none of them may run
        // before initialization.
        mStorePreview = new StorePreview(_PreviewLoading, this);
        mFigures = [.. Owner.GetAll<FigurePreview>()];
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnBuy)
        {
            // The screen is hidden before the event is raised, so a handler that shows it again
            // has the last word.
            pVisible = false;
            OnBuyButtonClicked?.Invoke();
        }
        else if (widget == _BtnPreviewMoveLeft)
        {
            MovePreviewPageLeft();
        }
        else if (widget == _BtnPreviewMoveRight)
        {
            MovePreviewPageRight();
        }
    }

    protected override void OnPressRepeated(UIWidget widget)
    {
        base.OnPressRepeated(widget);
        if (widget == _BtnRotateLeft || widget == _BtnRotateRight)
        {
            RotatePreview(widget == _BtnRotateLeft ? 1f : -1f);
        }
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (!newVisible)
        {
            // The pages are dropped along with the widgets, so making the screen visible again
            // does not bring the preview back; an item has to be selected anew.
            ClearPreview();
        }
    }

    protected virtual void RotatePreview(float dir)
    {
        // Scaled by the frame time to keep the speed independent of the frame rate: 90 degrees per
        // second, direction 1 and a frame of 0.02 s give 1.8 degrees.
        var rotation = new Vector3(0f, _RotationSpeed * dir * Runtime.Current.Time.Delta, 0f);
        if (pPreviewInstance != null)
        {
            // Turning about the world's vertical axis keeps a tilted model from wobbling around
            // its own.
            pPreviewInstance.Transform.Rotate(rotation, inWorld: true);
        }
        foreach (FigurePreview figure in GetFigures(mCurPreviewCategory))
        {
            if (figure.pFigure != null)
            {
                figure.pFigure.Rotate(rotation);
            }
        }
    }

    /// <summary>Shows the figures for a kind of preview and hides all others.</summary>
    protected virtual void ResetPreviewUI(bool visible, StorePreviewCategory category)
    {
        foreach (FigurePreview figure in mFigures)
        {
            // Several figures can share a category and are then all opened. With visible set to
            // false, all are closed.
            bool isShown = visible && figure.pCategory == category;
            figure.Enabled = isShown;
            if (isShown)
            {
                SetVisible(_ChosenIcon, visible: false);
                figure.Open(mSelectedItemData);
            }
            else
            {
                figure.Close();
            }
        }
    }

    /// <summary>
    /// Hides the widgets and drops the pages, including the model and the loading sign. It leaves
    /// the figures, the selected item and mCurStorePreviewPage alone; callers that need those
    /// changed do so themselves.
    /// </summary>
    private void ClearPreview()
    {
        foreach (UIWidget? widget in (ReadOnlySpan<UIWidget?>)[
            _BtnBuy, _BtnPreviewMoveLeft, _BtnPreviewMoveRight, _ChosenIcon, _2DViewer, _BtnPreviewMovie, _TxtPageItemCount])
        {
            SetVisible(widget, visible: false);
        }
        ShowRotateButtons(false);
        mStorePreview.Reset();
    }

    private void ShowRotateButtons(bool show)
    {
        SetVisible(_BtnRotateLeft, show);
        SetVisible(_BtnRotateRight, show);
    }

    private void SetPageButton(UIButton? button, bool enabled)
    {
        if (button != null)
        {
            // Visibility depends on the number of pages, the state on the position, so an arrow at
            // either end stays in place but is disabled.
            button.pVisible = mStorePreview.pShowPreviewButtons;
            button.pState = enabled ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    private FigurePreview[] GetFigures(StorePreviewCategory category) => Array.FindAll(mFigures, figure => figure.pCategory == category);
}
