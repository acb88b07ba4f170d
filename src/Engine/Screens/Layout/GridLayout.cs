namespace Engine;

/// <summary>Arranges its children in cells of one size, beginning at the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 cellSize = new(100f, 100f);
    private Vector2 spacing;
    private int count;
    private bool countsRows;
    private bool fillsColumns;
    private bool gathersFew;

    [Authored]
    public Vector2 CellSize
    {
        get => cellSize;
        set => Set(ref cellSize, value);
    }

    [Authored]
    public Vector2 Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>How many columns there are; 0 for as many as fit.</summary>
    [Authored]
    public int Count
    {
        get => count;
        set => Set(ref count, value);
    }

    /// <summary>Makes <see cref="Count"/> the number of rows, so that the grid grows to the right.</summary>
    [Authored]
    public bool CountsRows
    {
        get => countsRows;
        set => Set(ref countsRows, value);
    }

    /// <summary>Fills column after column, and not row after row.</summary>
    [Authored]
    public bool FillsColumns
    {
        get => fillsColumns;
        set => Set(ref fillsColumns, value);
    }

    /// <summary>Aligns items that don't fill a line as they are, without the places that stay empty beside them.</summary>
    [Authored]
    public bool GathersFew
    {
        get => gathersFew;
        set => Set(ref gathersFew, value);
    }

    internal override LayoutSize MeasureItems(int axis)
    {
        if (count == 0 && axis == 0 && !fillsColumns)
        {
            // Any width will do; about as many columns as rows look best.
            int square = (int)MathF.Ceiling(MathF.Sqrt(Items.Length));
            return new LayoutSize(LengthOf(1, 0), LengthOf(square, 0), 0f);
        }
        float length = LengthOf(axis == 0 ? Shape.Columns : Shape.Rows, axis);
        return new LayoutSize(length, length, 0f);
    }

    internal override void Arrange(int axis)
    {
        (int columns, int rows) = Shape;
        int cells = axis == 0 ? columns : rows;
        float spare = Room(axis) + Padding.Size[axis] - LengthOf(gathersFew ? Math.Min(Items.Length, cells) : cells, axis);
        float start = Before(axis) + (spare * Align.Share(axis));
        for (int i = 0; i < Items.Length; i++)
        {
            int column = fillsColumns ? i / rows : i % columns;
            int row = fillsColumns ? i % rows : i / columns;
            Place(Items[i], axis, start + ((axis == 0 ? column : row) * (cellSize[axis] + spacing[axis])), cellSize[axis]);
        }
    }

    private (int Columns, int Rows) Shape
    {
        get
        {
            int items = Math.Max(1, Items.Length);
            bool fixesRows = count > 0 ? countsRows : fillsColumns;
            int axis = fixesRows ? 1 : 0;
            int across = count > 0 ? count : Math.Max(1, (int)((Room(axis) + spacing[axis] + 0.01f) / Math.Max(1f, cellSize[axis] + spacing[axis])));
            int along = (items + across - 1) / across;
            return fixesRows ? (along, across) : (across, along);
        }
    }

    private float LengthOf(int cells, int axis) => Padding.Size[axis] + (cells * cellSize[axis]) + (Math.Max(0, cells - 1) * spacing[axis]);
}
