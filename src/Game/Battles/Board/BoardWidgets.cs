using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Cells in rows and columns.</summary>
public partial class UIGrid : UI
{
    public GridPosition _GridSize;

    public Cell? GetCellByPosition(int xPosition, int yPosition) => null;
}

public partial class Cell : UIWidget
{
    public GridPosition _GridPosition;
    public Tile? _CurrentTile;
    public Tile? _GuideTile;
}

/// <summary>A widget that lies on a cell.</summary>
public partial class Tile : UIWidget
{
    public Cell? _Cell;
}

public partial class LetterTile : Tile
{
    [RunTime]
    public TileData? _TileData;
}

/// <summary>The board's own camera.</summary>
public partial class GridCamera : VlxBehaviour
{
}

/// <summary>The controls beneath the board.</summary>
public partial class UiScrabble : UI
{
    /// <summary>Holds what flies between board and fighters.</summary>
    public Transform? _CurrentTilePanel;
}
