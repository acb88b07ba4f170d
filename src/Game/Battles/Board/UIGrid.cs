using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Cells in rows and columns, the first at the lower left.</summary>
public partial class UIGrid : UI
{
    public GridPosition _GridSize;

    /// <summary>The gaps between columns and between rows.</summary>
    public GridPosition _Spacing;

    public Sprite? _CellSprite1;

    /// <summary>Together with the first it makes a chequered grid.</summary>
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

    /// <summary>Puts the cells into the grid's rectangle, which shrinks around them where they are centred.</summary>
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
        Vector2 spare = area.Size - (pCellSize * new Vector2(_GridSize.x, _GridSize.y)) - gaps;
        var margin = new Vector2(_CenterWithinRectHorizontally ? spare.X / 2f : 0f, _CenterWithinRectVertically ? spare.Y / 2f : 0f);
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

    /// <summary>The cell at a place; none outside the grid.</summary>
    public Cell? GetCellByPosition(int xPosition, int yPosition) =>
        (uint)xPosition < (uint)_CurrentGrid.GetLength(0) && (uint)yPosition < (uint)_CurrentGrid.GetLength(1) ? _CurrentGrid[xPosition, yPosition] : null;

    /// <summary>The cell that is seen at a point of the screen, whatever lies on it; a gap belongs to the cells beside it.</summary>
    public virtual Cell? GetCellAtScreenPoint(Vector2 screenPoint)
    {
        Vector2 place = ScreenPlaces.ToLocal(pRectTransform, screenPoint) - pRectTransform.LocalRect.Min + (new Vector2(_Spacing.x, _Spacing.y) / 2f);
        return GetCellByPosition((int)MathF.Floor(place.X / (mCellWidth + _Spacing.x)), (int)MathF.Floor(place.Y / (mCellHeight + _Spacing.y)));
    }

    /// <summary>The cells beside a cell: left, below, above, right.</summary>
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

    /// <summary>The first cell without a tile, column by column.</summary>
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
