using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A grid of cells; the first is at the lower left.</summary>
public partial class UIGrid : UI
{
    public GridPosition _GridSize;

    /// <summary>Gaps between columns and between rows.</summary>
    public GridPosition _Spacing;

    public Sprite? _CellSprite1;

    /// <summary>Alternates with the first sprite to form a chequered grid.</summary>
    public Sprite? _CellSprite2;

    public bool _EnforceSquaredCells;
    public bool _CenterWithinRectHorizontally;
    public bool _CenterWithinRectVertically;
    public bool _CreateOnStartup;
    public Cell? _CellPrefab;

    [RunTime]
    public Cell[,] _CurrentGrid = new Cell[0, 0];

    private float mCellWidth;
    private float mCellHeight;

    public Vector2 pCellSize => new(mCellWidth, mCellHeight);

    /// <summary>Creates the cells within the grid's rectangle. If they are centred, the rectangle shrinks to their size.</summary>
    public void CreateGrid()
    {
        _CurrentGrid = new Cell[_GridSize.x, _GridSize.y];
        ElementRect area = pRectTransform;
        var gaps = new Vector2(_Spacing.x * (_GridSize.x - 1), _Spacing.y * (_GridSize.y - 1));
        mCellWidth = (area.Size.X - gaps.X) / _GridSize.x;
        mCellHeight = (area.Size.Y - gaps.Y) / _GridSize.y;
        if (_EnforceSquaredCells)
        {
            mCellWidth = mCellHeight = Math.Min(mCellWidth, mCellHeight);
        }
        Vector2 unusedSpace = area.Size - (pCellSize * new Vector2(_GridSize.x, _GridSize.y)) - gaps;
        var margin = new Vector2(_CenterWithinRectHorizontally ? unusedSpace.X / 2f : 0f, _CenterWithinRectVertically ? unusedSpace.Y / 2f : 0f);
        area.OffsetMin += margin;
        area.OffsetMax -= margin;
        for (int y = 0; y < _GridSize.y; y++)
        {
            for (int x = 0; x < _GridSize.x; x++)
            {
                _CurrentGrid[x, y] = CreateCell(new GridPosition(x, y));
            }
        }
        SetCellsNeighbors();
    }

    /// <summary>Returns the cell at a grid position, or null outside the grid.</summary>
    public Cell? GetCellByPosition(int xPosition, int yPosition) =>
        (uint)xPosition < (uint)_CurrentGrid.GetLength(0) && (uint)yPosition < (uint)_CurrentGrid.GetLength(1) ? _CurrentGrid[xPosition, yPosition] : null;

    /// <summary>Returns the cell at a point of the screen, even if another object covers it. A gap belongs to the cells beside it.</summary>
    public virtual Cell? GetCellAtScreenPoint(Vector2 screenPoint)
    {
        Vector2 position = ScreenCoordinates.ToLocal(pRectTransform, screenPoint) - pRectTransform.LocalRect.Min + (new Vector2(_Spacing.x, _Spacing.y) / 2f);
        return GetCellByPosition((int)MathF.Floor(position.X / (mCellWidth + _Spacing.x)), (int)MathF.Floor(position.Y / (mCellHeight + _Spacing.y)));
    }

    /// <summary>Returns the adjacent cells in the order left, below, above, right.</summary>
    public List<Cell> GetCellNeighbors(Cell cell)
    {
        List<Cell> neighbors = [];
        (int x, int y) = cell._GridPosition;
        foreach ((int column, int row) in new[] { (x - 1, y), (x, y - 1), (x, y + 1), (x + 1, y) })
        {
            Cell? neighbor = GetCellByPosition(column, row);
            if (neighbor != null)
            {
                neighbors.Add(neighbor);
            }
        }
        return neighbors;
    }

    public void SetCellsNeighbors()
    {
        foreach (Cell cell in _CurrentGrid)
        {
            cell.SetNeighbors(GetCellNeighbors(cell));
        }
    }

    /// <summary>Returns the first cell without a tile, column by column, or null.</summary>
    public Cell? FindEmptyCell()
    {
        foreach (Cell cell in _CurrentGrid)
        {
            if (cell._CurrentTile == null)
            {
                return cell;
            }
        }
        return null;
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (_CreateOnStartup)
        {
            CreateGrid();
        }
    }

    private Cell CreateCell(GridPosition position)
    {
        Cell cell = Instantiate(_CellPrefab!);
        AddWidget(cell);
        cell.Transform.LocalScale = Vector3.One;
        cell.Name = $"Node_{position.x}, {position.y}";
        Vector2 step = pCellSize + new Vector2(_Spacing.x, _Spacing.y);
        Sprite? sprite = _CellSprite1 != null && _CellSprite2 != null && (position.x + position.y) % 2 == 1 ? _CellSprite2 : _CellSprite1;
        cell.Initialize(position, (pCellSize / 2f) + (step * new Vector2(position.x, position.y)), pCellSize, this, sprite);
        return cell;
    }
}
