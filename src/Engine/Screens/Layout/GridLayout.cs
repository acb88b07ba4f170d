namespace Engine;

/// <summary>Arranges its children in cells of equal size, starting at the upper left.</summary>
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

    /// <summary>Number of columns; 0 for as many as fit.</summary>
    [Authored]
    public int Count
    {
        get => count;
        set => Set(ref count, value);
    }

    /// <summary>Whether <see cref="Count"/> is the number of rows, so that the grid grows to the right.</summary>
    [Authored]
    public bool CountsRows
    {
        get => countsRows;
        set => Set(ref countsRows, value);
    }

    /// <summary>Whether the children fill column after column instead of row after row.</summary>
    [Authored]
    public bool FillsColumns
    {
        get => fillsColumns;
        set => Set(ref fillsColumns, value);
    }

    /// <summary>Whether children that don't fill a line are aligned by the space that they need, without the empty cells beside them.</summary>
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
            // Any width is possible; about as many columns as rows look best.
            int squareColumns = (int)MathF.Ceiling(MathF.Sqrt(Items.Length));
            return new LayoutSize(GetLength(1, 0), GetLength(squareColumns, 0), 0f);
        }
        float length = GetLength(axis == 0 ? GridSize.Columns : GridSize.Rows, axis);
        return new LayoutSize(length, length, 0f);
    }

    internal override void Arrange(int axis)
    {
        (int columns, int rows) = GridSize;
        int cells = axis == 0 ? columns : rows;
        float freeSpace = AvailableLength(axis) + Padding.Size[axis] - GetLength(gathersFew ? Math.Min(Items.Length, cells) : cells, axis);
        float start = LeadingPadding(axis) + (freeSpace * Align.GetFraction(axis));
        for (int i = 0; i < Items.Length; i++)
        {
            int column = fillsColumns ? i / rows : i % columns;
            int row = fillsColumns ? i % rows : i / columns;
            Place(Items[i], axis, start + ((axis == 0 ? column : row) * (cellSize[axis] + spacing[axis])), cellSize[axis]);
        }
    }

    private (int Columns, int Rows) GridSize
    {
        get
        {
            int items = Math.Max(1, Items.Length);
            bool hasFixedRows = count > 0 ? countsRows : fillsColumns;
            int axis = hasFixedRows ? 1 : 0;
            int fixedCount = count > 0
                ? count
                : Math.Max(1, (int)((AvailableLength(axis) + spacing[axis] + 0.01f) / Math.Max(1f, cellSize[axis] + spacing[axis])));
            int growingCount = (items + fixedCount - 1) / fixedCount;
            return hasFixedRows ? (growingCount, fixedCount) : (fixedCount, growingCount);
        }
    }

    private float GetLength(int cells, int axis) => Padding.Size[axis] + (cells * cellSize[axis]) + (Math.Max(0, cells - 1) * spacing[axis]);
}
