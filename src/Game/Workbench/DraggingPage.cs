/*
 * Handles two kinds of dragging, told apart by the tag of the widget. Tiles are moved by the
 * controller, whose events bring them to the front and place them, while the page's own drag
 * handlers move the fruit. The start positions are stored once, and the map from tiles to cells
 * decides which cells are free and which word is shown.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Tiles that can be dragged into cells, and fruit that can be dragged into a basket.</summary>
public class DraggingPage : UI
{
    public UIWidgetDragDropController _Controller;
    public SceneObject _Cells;
    public UIWidget _Word;
    public UIWidget _Basket;

    private readonly Dictionary<UIWidget, Vector3> mStartPositions = [];
    /// <summary>
    /// Holds the cell of each placed tile; a tile on the rack has no entry.
    /// </summary>
    private readonly Dictionary<UIWidget, UIWidget> mCells = [];
    private int mCaughtCount;

    protected override void OnStarted()
    {
        base.OnStarted();
        _Controller.pWidgetSelectedEvent += BringToFront;
        _Controller.pWidgetDroppedEvent += PlaceTile;
        foreach (UIWidget tile in pChildWidgets.Where(IsTile))
        {
            mStartPositions[tile] = tile.pLocalPosition;
        }
    }

    protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        if (!IsTile(widget))
        {
            // The dragged widget must not hide the basket from the pointer.
            BringToFront(widget);
            widget.pCanReceiveInput = false;
        }
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        if (!IsTile(widget))
        {
            widget.pRectTransform.AnchoredPosition += eventData.Delta;
        }
    }

    protected override void OnEndDrag(UIWidget widget, PointerEvent eventData)
    {
        if (!IsTile(widget))
        {
            // This also runs after a drag that missed the basket, so the fruit can be grasped
            // again.
            widget.pCanReceiveInput = true;
        }
    }

    protected override void OnDrop(UIWidget widget, PointerEvent eventData)
    {
        UIWidget? dropped = eventData.Dragged == null ? null : eventData.Dragged.Get<UIWidget>();
        // Tiles and objects without a widget are ignored, so only fruit is counted.
        if (widget == _Basket && dropped != null && !IsTile(dropped))
        {
            dropped.pVisible = false;
            mCaughtCount++;
            _Basket.pText = $"{mCaughtCount} in the basket";
        }
    }

    private bool IsTile(UIWidget widget) => widget.Owner.Tag == _Controller._DragableObjectTag;

    /// <summary>
    /// Siblings are drawn in order, so the last one lies above the others.
    /// </summary>
    private static void BringToFront(UIWidget widget) => widget.Transform.SiblingIndex = widget.Transform.Parent!.ChildCount - 1;

    /// <summary>Places a tile in a free cell; anywhere else it returns to the rack.</summary>
    private void PlaceTile(UIWidget? tile, UIWidget? target)
    {
        if (tile == null)
        {
            return;
        }
        // The tile gives up its old cell before the check, so dropping it on the same cell again
        // finds that cell free.
        mCells.Remove(tile);
        if (target != null && target.Transform.Parent == _Cells.Transform && !mCells.ContainsValue(target))
        {
            mCells[tile] = target;
            tile.pPosition = target.pPosition;
        }
        else
        {
            tile.pLocalPosition = mStartPositions[tile];
        }
        // The letters are read by the position of their cells, not in the order of placing. T at
        // 220, C at 100 and A at 160 give "CAT", and empty cells between them leave no gap.
        _Word.pText = string.Concat(mCells.OrderBy(entry => entry.Value.pPosition.X).Select(entry => entry.Key.pText));
    }
}
