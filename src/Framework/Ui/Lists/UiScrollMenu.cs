/*
 * Computes from the scroll position where each row widget goes and which record it shows.
 * Assigning pSource, or the end of the first frame, runs Initialize to measure and create the
 * widgets, then Setup to work out the scroll range and fill them. Later changes of the vertical
 * scrollbar go straight to LayOutVertically. The selection is remembered as a record, since a
 * widget shows different records over time. pChildWidgets must hold just the created widgets in
 * order, because the index of a widget gives its row and column.
 */
namespace Veltrix.Ui;

/// <summary>
/// Shows a list of any length with a few widgets: enough rows to fill the viewport, and one more. A row that leaves at one end is
/// reused at the other end for the next record.
/// </summary>
public partial class UiScrollMenu : UIMenu
{
    public ScrollBar? _HorizontalScrollbar;
    public ScrollBar? _VerticalScrollbar;
    public int _NoofColumns = 1;

    /// <summary>Distance that one notch of the mouse wheel scrolls.</summary>
    public float _ScrollStep = 150f;

    public float _HorizontalSpace;
    public float _VeritcalSpace;

    /// <summary>
    /// Height of the rows beyond the viewport, by which bar values are scaled; 0 if they all fit.
    /// It is measured only in Setup, so pSource must be assigned again after records are added or
    /// removed.
    /// </summary>
    private float mScrollContentHeight;
    private float mScrollContentWidth;
    private float mTemplateHeight;
    private float mTemplateWidth;
    private float mContentWidth;
    private float mViewportHeight;
    private float mPivotXOffset;
    private float mPivotYOffset;
    private int mNoofViewableRows;
    /// <summary>
    /// Separate from the private field of the same name in UIMenu; this one tells whether the rows
    /// have been created.
    /// </summary>
    private bool mInitialized;
    private IReadOnlyList<object>? mSource;
    private object? mSelectedRecord;

    /// <summary>Raised with a row's widget whenever another record has been assigned to its <see cref="UIWidget.pData"/>.</summary>
    public InitializeEvent pInitializeEvent { get; } = new();

    /// <summary>Whether records are being assigned to the rows at the moment.</summary>
    public bool pSkipEvents { get; private set; }

    /// <summary>The row that shows the selected record; null while it is out of view.</summary>
    public override UIWidget? pSelectedWidget
    {
        get => base.pSelectedWidget;
        set
        {
            mSelectedRecord = value == null ? null : value.pData;
            base.pSelectedWidget = value;
        }
    }

    /// <summary>The records to show. The list is used directly, not copied.</summary>
    public IReadOnlyList<object>? pSource
    {
        get => mSource;
        set
        {
            mSource = value;
            StopFling();
            if (!mInitialized)
            {
                Initialize();
            }
            if (value is not null)
            {
                Setup();
            }
        }
    }

    /// <summary>Measures the viewport and creates the rows.</summary>
    public void Initialize()
    {
        mInitialized = true;
        _NoofColumns = Math.Max(1, _NoofColumns);
        var templateRect = (ElementRect)_Template!.Transform;
        Vector2 template = templateRect.Size;
        Vector2 pivot = templateRect.Pivot;
        mTemplateHeight = template.Y + _VeritcalSpace;
        mTemplateWidth = template.X + _HorizontalSpace;
        mViewportHeight = _ViewPortRectTransform!.Size.Y;
        mContentWidth = mTemplateWidth * _NoofColumns;
        mScrollContentWidth = mContentWidth - _ViewPortRectTransform.Size.X;
        // The extra row is needed when the top and bottom rows are both cut off: a viewport of 500
        // with rows of 120 gets 5 + 1 = 6.
        mNoofViewableRows = (int)MathF.Ceiling(mViewportHeight / mTemplateHeight) + 1;
        Vector2 proxy = _ProxyTransform!.Size;
        mPivotXOffset = (proxy.X - mTemplateWidth) * pivot.X;
        mPivotYOffset = (proxy.Y - mTemplateHeight) * (1f - pivot.Y);
        // Removes the rows of an earlier run. It also forgets the selected record, because the
        // base class sets pSelectedWidget to null.
        ClearChildren();
        for (int i = 0; i < mNoofViewableRows * _NoofColumns; i++)
        {
            UIWidget row = AddWidget($"Item ({i})")!;
            row.pRectTransform.AnchoredPosition = templateRect.AnchoredPosition;
            HideRow(row);
        }
        SetUpBars();
    }

    /// <summary>Removes the records and hides every row.</summary>
    public void Clear()
    {
        // Without a source LayOutVertically returns at once, so a later change of the bar cannot
        // show records again.
        mSource = null;
        StopFling();
        foreach (UIWidget widget in pChildWidgets)
        {
            HideRow(widget);
            if (widget is UIToggleButton toggle)
            {
                toggle.pChecked = false;
            }
        }
        if (_VerticalScrollbar != null)
        {
            _VerticalScrollbar.Owner.IsActive = false;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        StartRoutine(InitializeAtEndOfFrame());
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleaseBars();
    }

    /// <summary>Waits, because the sizes of a new screen are final only at the end of its first frame.</summary>
    private IEnumerator InitializeAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        // Runs even if the pSource setter has already done so, which replaces rows that were
        // measured before the sizes were final.
        Initialize();
        if (mSource is not null)
        {
            Setup();
        }
    }

    private void Setup()
    {
        // Rounds up: 10 records in 3 columns give (10 + 2) / 3 = 4 rows.
        int rows = (mSource!.Count + _NoofColumns - 1) / _NoofColumns;
        float contentHeight = mTemplateHeight * rows;
        mScrollContentHeight = Math.Max(0f, contentHeight - mViewportHeight);
        float position = 0f;
        if (_VerticalScrollbar != null)
        {
            bool isScrollable = contentHeight > mViewportHeight;
            _VerticalScrollbar.Size = isScrollable ? mViewportHeight / contentHeight : 1f;
            _VerticalScrollbar.Owner.IsActive = isScrollable;
            // The bar keeps its value, so a new source opens at the same fraction of its height.
            position = isScrollable ? _VerticalScrollbar.Value : 0f;
        }
        LayOutVertically(position);
        if (_HorizontalScrollbar != null)
        {
            LayOutHorizontally(_HorizontalScrollbar.Value);
        }
    }

    private void LayOutVertically(float scrollPosition)
    {
        if (mSource is null)
        {
            return;
        }
        pSkipEvents = true;
        float scrolled = mScrollContentHeight * scrollPosition;
        int firstRow = (int)MathF.Floor(scrolled / mTemplateHeight);
        float remainder = scrolled % mTemplateHeight;
        int rows = mNoofViewableRows;
        // Place of the first widget row, counted from the top. With 6 widget rows of height 100
        // scrolled by 730, firstRow is 7, remainder 30 and slot 5: the first widget row shows
        // record row 12, and the second, at slot 0, shows record row 7. One row further, slot is 4
        // and the first still shows 12, so only the widget row that left the top gets new records.
        int slot = (rows - (firstRow % rows)) % rows;
        float shift = mPivotXOffset;
        if (_HorizontalScrollbar != null)
        {
            shift += _HorizontalScrollbar.Value * mScrollContentWidth % mContentWidth;
        }
        int column = 0;
        foreach (UIWidget widget in pChildWidgets)
        {
            if (column == _NoofColumns)
            {
                slot = (slot + 1) % rows;
                column = 0;
            }
            Vector2 position = widget.pRectTransform.AnchoredPosition;
            widget.pRectTransform.AnchoredPosition = new Vector2(
                _NoofColumns > 1 ? (mTemplateWidth * column) - shift : position.X,
                mPivotYOffset + remainder - (mTemplateHeight * slot));
            int index = (_NoofColumns * (firstRow + slot)) + column;
            if (index < mSource.Count)
            {
                ShowRecord(widget, mSource[index]);
            }
            else
            {
                HideRow(widget);
            }
            column++;
        }
        UpdateSelectedRow();
        pSkipEvents = false;
    }

    private void LayOutHorizontally(float scrollPosition)
    {
        mScrollContentWidth = mContentWidth - _ViewPortRectTransform!.Size.X;
        // Four columns of 100 in a viewport of 300 hide 100, so a bar at 0.5 shifts them by 50
        // plus the pivot offset.
        float shift = mPivotXOffset + (mScrollContentWidth * scrollPosition % mContentWidth);
        for (int i = 0; i < pChildWidgets.Count; i++)
        {
            ElementRect rect = pChildWidgets[i].pRectTransform;
            rect.AnchoredPosition = new Vector2((mTemplateWidth * (i % _NoofColumns)) - shift, rect.AnchoredPosition.Y);
        }
    }

    /// <summary>Moves the selection to the row that shows the selected record now.</summary>
    private void UpdateSelectedRow()
    {
        if (!IsNullOrDestroyed(mSelectedRecord) && (pSelectedWidget == null || !mSelectedRecord.Equals(pSelectedWidget.pData)))
        {
            // The pSelectedWidget setter would forget the record when Find returns null.
            // MoveSelection leaves it alone, so a record that is scrolled out of view is marked
            // again when it returns.
            MoveSelection(pChildWidgets.Find(row => mSelectedRecord.Equals(row.pData)));
        }
    }

    private void ShowRecord(UIWidget widget, object record)
    {
        // An equal record is skipped, so a row that only moves keeps its content and raises no
        // event.
        if (!Equals(record, widget.pData))
        {
            widget.pData = record;
            widget.Owner.IsActive = true;
            pInitializeEvent.Raise(widget);
        }
    }

    private static void HideRow(UIWidget widget)
    {
        widget.Owner.IsActive = false;
        // Must be cleared along with the row, or ShowRecord could find the same record here later
        // and leave the widget inactive.
        widget.pData = null;
    }
}
