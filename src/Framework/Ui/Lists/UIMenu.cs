namespace Veltrix.Ui;

/// <summary>A screen with a list of items that are created from a template. One of them can be selected, and removed items can be kept for reuse.</summary>
public partial class UIMenu : UI
{
    public UIWidget? _Template;
    public ElementRect? _ViewPortRectTransform;

    private bool mInitialized;
    private UIWidget? mSelectedWidget;
    private PageFlip? mPageFlip;
    private CenterOnWidget? mCenterOnWidget;

    /// <summary>The scroll view on the same object, or null.</summary>
    public ScrollView? pScrollRect { get; private set; }

    public LayoutGroup? pLayoutGroup { get; private set; }

    public bool pIsPageFlipEnabled => mPageFlip != null;

    public virtual UIWidget? pSelectedWidget
    {
        get => mSelectedWidget;
        set
        {
            mSelectedWidget = value;
            SetHighlight(_SelectionHighlight, value, true);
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

    /// <summary>Adds an item from the pool, or a new copy of the template. Returns null if there is neither.</summary>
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

    /// <summary>Removes an item. A menu with a pool keeps the item for reuse, whatever the parameters say.</summary>
    public override void RemoveWidget(UIWidget widget, bool destroy = true, bool removeReferences = true)
    {
        if (!pChildWidgets.Contains(widget))
        {
            return;
        }
        DetachHighlights(widget);
        if (pIsWidgetPoolingEnabled)
        {
            base.RemoveWidget(widget, destroy: false, removeReferences: true);
            ReturnToPool(widget);
        }
        else
        {
            base.RemoveWidget(widget, destroy, removeReferences);
        }
        OnWidgetRemoved(widget);
    }

    public override void ClearChildren()
    {
        for (int i = pChildWidgets.Count - 1; pIsWidgetPoolingEnabled && i >= 0; i--)
        {
            RemoveWidget(pChildWidgets[i], false, false);
        }
        pChildWidgets.ForEach(DetachHighlights);
        base.ClearChildren();
        pSelectedWidget = null;
    }

    /// <summary>Returns how many cells of the menu's grid fit into the viewport, calculated from their areas and rounded up; 0 without a grid.</summary>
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

    internal override void UnregisterWidget(UIWidget widget)
    {
        DetachHighlights(widget);
        base.UnregisterWidget(widget);
        OnWidgetRemoved(widget);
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

    /// <summary>Marks another widget as selected, or no widget if null. Raises no event, because the selected record stays the same.</summary>
    protected void MoveSelection(UIWidget? widget)
    {
        SetHighlight(_SelectionHighlight, mSelectedWidget, false);
        mSelectedWidget = widget;
        SetHighlight(_SelectionHighlight, widget, true);
    }

    private void OnWidgetRemoved(UIWidget widget)
    {
        if (mClickedWidget != null && mClickedWidget.Transform.IsSameOrBelow(widget.Transform))
        {
            mClickedWidget = null;
        }
        // Compared by reference: the widget may be destroyed by now, and would then be equal to null.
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
