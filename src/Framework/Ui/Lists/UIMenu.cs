namespace Veltrix.Ui;

/// <summary>A screen that lists items made from a template, with a selected one and a pool of spare ones.</summary>
public partial class UIMenu : UI
{
    public UIWidget? _Template;
    public ElementRect? _ViewPortRectTransform;

    private bool mInitialized;
    private UIWidget? mSelectedWidget;
    private PageFlip? mPageFlip;
    private CenterOnWidget? mCenterOnWidget;

    /// <summary>The scroll view beside the menu, if any.</summary>
    public ScrollView? pScrollRect { get; private set; }

    public LayoutGroup? pLayoutGroup { get; private set; }

    public bool pIsPageFlipEnabled => mPageFlip != null;

    public virtual UIWidget? pSelectedWidget
    {
        get => mSelectedWidget;
        set
        {
            mSelectedWidget = value;
            MoveHighlight(_SelectionHighlight, value, true);
            pEventTarget?.TriggerOnSelected(value, this);
        }
    }

    public override void Initialize(UI? parentUI)
    {
        base.Initialize(parentUI);
        if (mInitialized)
        {
            return;
        }
        mInitialized = true;
        pScrollRect = Get<ScrollView>();
        if (pScrollRect is ScrollableRect scrollableRect)
        {
            scrollableRect.Initialize();
        }
        pLayoutGroup = _ProxyTransform!.Get<LayoutGroup>();
        ListenToItems();
        HideHighlights();
        CreateWidgetPool();
        mPageFlip = Get<PageFlip>();
        if (mPageFlip != null)
        {
            mPageFlip.Initialize(pScrollRect!);
        }
        mCenterOnWidget = Get<CenterOnWidget>();
    }

    /// <summary>Adds an item of the pool, or a new copy of the template; none when there is neither.</summary>
    public UIWidget? AddWidget(string itemName)
    {
        UIWidget? widget = TakeFromPool();
        if (widget == null)
        {
            if (_Template == null)
            {
                VlxDebug.LogError("Template item is missing in menu " + Name, 0);
                return null;
            }
            widget = _Template.Duplicate();
        }
        widget.Owner.IsActive = true;
        widget.Name = itemName;
        AddWidget(widget);
        widget.pVisible = true;
        widget.pLocalScale = _Template == null ? Vector3.One : _Template.Transform.LocalScale;
        OnAddingWidget(widget);
        return widget;
    }

    /// <summary>Takes an item off the list; a menu that keeps spare items keeps it, whatever the flags say.</summary>
    public override void RemoveWidget(UIWidget widget, bool destroy = true, bool removeReferences = true)
    {
        if (!pChildWidgets.Contains(widget))
        {
            return;
        }
        TakeHighlightsOff(widget);
        if (pIsWidgetPoolingEnabled)
        {
            base.RemoveWidget(widget, destroy: false, removeReferences: true);
            PutIntoPool(widget);
        }
        else
        {
            base.RemoveWidget(widget, destroy, removeReferences);
        }
        AfterRemoval(widget);
    }

    public override void ClearChildren()
    {
        for (int i = pChildWidgets.Count - 1; pIsWidgetPoolingEnabled && i >= 0; i--)
        {
            RemoveWidget(pChildWidgets[i], false, false);
        }
        pChildWidgets.ForEach(TakeHighlightsOff);
        base.ClearChildren();
        pSelectedWidget = null;
    }

    /// <summary>How many cells of the menu's grid fit into the view port; 0 without a grid.</summary>
    public int GetNumItemsPerPage()
    {
        if (pLayoutGroup is not GridLayout grid || _ViewPortRectTransform == null)
        {
            return 0;
        }
        Vector2 space = _ViewPortRectTransform.Size - grid.Padding.Size;
        Vector2 cell = grid.CellSize + grid.Spacing;
        return (int)MathF.Ceiling(space.X * space.Y / (cell.X * cell.Y));
    }

    internal override void HandOver(UIWidget widget)
    {
        TakeHighlightsOff(widget);
        base.HandOver(widget);
        AfterRemoval(widget);
    }

    protected virtual void OnAddingWidget(UIWidget widget) => OnItemsChanged();

    protected virtual void OnRemovingWidget() => OnItemsChanged();

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        base.OnVisibleInHierarchyChanged(newVisible);
        if (mPageFlip != null)
        {
            mPageFlip.OnMenuVisibleChanged(newVisible);
        }
        if (newVisible && _UpdateOnlyOnVisible)
        {
            UpdateVisibleWidgets();
        }
    }

    protected override void OnStateInHierarchyChanged(WidgetState previousState, WidgetState newState)
    {
        base.OnStateInHierarchyChanged(previousState, newState);
        if (mPageFlip != null)
        {
            mPageFlip.OnMenuStateChanged(newState);
        }
    }

    /// <summary>Lets another item bear the selection, or none for now. Nobody is told: what is selected stays the same.</summary>
    protected void MoveSelection(UIWidget? widget)
    {
        MoveHighlight(_SelectionHighlight, mSelectedWidget, false);
        mSelectedWidget = widget;
        MoveHighlight(_SelectionHighlight, widget, true);
    }

    private void AfterRemoval(UIWidget widget)
    {
        if (mClickedWidget != null && mClickedWidget.Transform.IsBelow(widget.Transform))
        {
            mClickedWidget = null;
        }
        // It may be destroyed by now, and then equals none.
        if (ReferenceEquals(widget, mSelectedWidget))
        {
            pSelectedWidget = null;
        }
        OnRemovingWidget();
    }

    private void OnItemsChanged()
    {
        if (mPageFlip != null)
        {
            mPageFlip.UpdatePageCount();
        }
        if (_UpdateOnlyOnVisible && IsActiveAndEnabled && mVisibleUpdate is not { IsDone: false })
        {
            mVisibleUpdate = StartRoutine(UpdateVisibleWidgetsAtEndOfFrame());
        }
        if (mCenterOnWidget != null)
        {
            mCenterOnWidget.UpdateCache();
        }
    }
}
