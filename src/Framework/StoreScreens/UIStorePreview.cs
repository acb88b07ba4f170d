using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>
/// Shows what the player has selected in a store: as a model that can be turned, as a picture, or on a figure. Packs and
/// boxes are shown page by page.
/// </summary>
public partial class UIStorePreview : UI
{
    public UIButton? _BtnRotateLeft;
    public UIButton? _BtnRotateRight;
    public UIButton? _BtnPreviewMoveLeft;
    public UIButton? _BtnPreviewMoveRight;
    public UIButton? _BtnBuy;

    /// <summary>For items that have a film.</summary>
    public UIButton? _BtnPreviewMovie;

    public UIWidget? _TxtPageItemCount;
    public UIWidget? _2DViewer;

    /// <summary>Shows the picture that the item has in the store's list.</summary>
    public UIWidget? _ChosenIcon;

    public UIWidget? _PreviewLoading;

    /// <summary>Where models stand.</summary>
    public Transform? _3DMarker;

    /// <summary>Models are made as large as <see cref="_ScreenDisplayArea"/>, in pixels of the screen.</summary>
    public bool _AllowScaling;

    public Vector2 _ScreenDisplayArea;

    /// <summary>Without one, the main camera.</summary>
    public Camera? _Camera;

    /// <summary>In degrees a second.</summary>
    public float _RotationSpeed = 90f;

    /// <summary>Is shown again also when it is shown already.</summary>
    private const int CHANGING_CATEGORY = 491;

    protected StoreItemData? mSelectedItemData;
    protected StorePreviewCategory mCurPreviewCategory;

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
        FigurePreview? figure = Array.Find(mFigures, figure => figure.CanShow(item));
        return figure == null ? StorePreviewCategory.Normal3D : figure.pCategory;
    }

    public virtual void PreviewSelectedItem(StoreWidgetUserData? selectedItem, StoreMenuItemData? selectedCategory)
    {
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
            StoreItemData.ShowPicture(_ChosenIcon, mSelectedItemData.pPicture);
            SetVisible(_ChosenIcon, visible: true);
        }
        mStorePreview.ShowPreview(item.ItemID, [.. item.GetPrizesSorted() ?? item.GetBundledItems() ?? [item.ItemID]]);
        pVisible = true;
        UpdatePageButtons();
        SetVisible(_BtnPreviewMovie, item.HasAttribute("Movie"));
    }

    /// <summary>What was bought is put on the figures that wear it.</summary>
    public virtual void PurchaseSuccessful(ItemData bought)
    {
        if (mFigures.Length == 0)
        {
            return;
        }
        var items = new PreviewItemDataList(0);
        (bought.GetBundledItems() ?? [bought.ItemID]).ForEach(items.AddItem);
        items.LoadItemDataList((list, _, _) =>
        {
            ClearPreview();
            foreach (PreviewItemData member in list.pList)
            {
                if (member.pItemData is { } item)
                {
                    Array.ForEach(FiguresFor(GetPreviewCategory(item)), figure => figure.OnPurchaseItem(item));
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

    /// <summary>A page of the preview is there.</summary>
    internal void PreviewItemReady(StorePreviewPage page)
    {
        if (page.pCurrentItemData is { } item)
        {
            SetVisible(_BtnBuy, visible: true);
            ShowRotateButtons((page.pCurrent3DObject != null || Array.Exists(mFigures, figure => figure.CanShow(item))) && !item.GetAttribute("2D", defaultValue: false));
            if (mCurStorePreviewPage?.pCurrentItemData?.ItemID == item.ItemID && !item.HasCategory(CHANGING_CATEGORY))
            {
                return;
            }
            mCurPreviewCategory = GetPreviewCategory(item);
        }
        mCurStorePreviewPage = page;
        ResetPreviewUI(visible: true, mCurPreviewCategory);
        Array.ForEach(FiguresFor(mCurPreviewCategory), figure => figure.ShowPreview(page));
        if (_TxtPageItemCount != null)
        {
            _TxtPageItemCount.pText = page.pCount.ToString(CultureInfo.InvariantCulture);
            _TxtPageItemCount.pVisible = page.pCount > 1;
        }
    }

    internal void UpdatePageButtons()
    {
        SetPageButton(_BtnPreviewMoveLeft, mStorePreview.pEnableLeftButton);
        SetPageButton(_BtnPreviewMoveRight, mStorePreview.pEnableRightButton);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mStorePreview = new StorePreview(_PreviewLoading, this);
        mFigures = [.. Owner.GetAll<FigurePreview>()];
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnBuy)
        {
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
            ClearPreview();
        }
    }

    protected virtual void RotatePreview(float dir)
    {
        var turn = new Vector3(0f, _RotationSpeed * dir * Runtime.Current.Time.Delta, 0f);
        if (pPreviewInstance != null)
        {
            pPreviewInstance.Transform.Rotate(turn, inWorld: true);
        }
        foreach (FigurePreview figure in FiguresFor(mCurPreviewCategory))
        {
            if (figure.pFigure != null)
            {
                figure.pFigure.Rotate(turn);
            }
        }
    }

    /// <summary>Makes the place ready for a kind of preview: figures of another kind go.</summary>
    protected virtual void ResetPreviewUI(bool visible, StorePreviewCategory category)
    {
        foreach (FigurePreview figure in mFigures)
        {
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

    private void ClearPreview()
    {
        foreach (UIWidget? widget in (ReadOnlySpan<UIWidget?>)[_BtnBuy, _BtnPreviewMoveLeft, _BtnPreviewMoveRight, _ChosenIcon, _2DViewer, _BtnPreviewMovie, _TxtPageItemCount])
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
            button.pVisible = mStorePreview.pShowPreviewButtons;
            button.pState = enabled ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    private FigurePreview[] FiguresFor(StorePreviewCategory category) => Array.FindAll(mFigures, figure => figure.pCategory == category);
}
