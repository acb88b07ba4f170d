using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Tiles in the player's fingers.
public partial class ScrabbleManager
{
    /// <summary>The tile that follows the pointer.</summary>
    public Tile? pCurrentActiveDragTile { get; private set; }

    /// <summary>Whether a drag of the widget picks it up.</summary>
    public static bool IsMovable(UIWidget widget) => widget is LetterTile tile && pInstance != null && pInstance.mTilesDraggable && pInstance.mTrayTiles.Contains(tile);

    /// <summary>Picks a tile up; false where it has to stay.</summary>
    public bool SetActiveDragTile(Tile tile)
    {
        LetGoOfTile();
        var letter = tile as LetterTile;
        if (letter != null && !mTrayTiles.Contains(letter))
        {
            return false;
        }
        PlaySound(_TileDragSFX);
        pCurrentActiveDragTile = tile;
        if (letter != null && letter._Cell != null && letter._Cell.pUiGrid == _WordGrid)
        {
            LetterTileRemovedFromBoard?.Invoke(letter);
        }
        TweenControllerBrm.Rest(tile);
        tile.SetGridCell(null, false);
        tile.SetRectSize(tile.pOriginalTileSize * _ActiveTileSizeFactor);
        tile.SetParentUI(_UiScrabble);
        tile.AttachToPointer();
        tile.Transform.SetParent(_UiScrabble!._CurrentTilePanel);
        tile.Transform.LocalScale = Vector3.One;
        _UiScrabble.SetPlayWordButtonInteractableState(false);
        SetGameplayControls(false);
        if (letter != null)
        {
            letter.SetTileScoringActive(false, false);
            if (pTentativeTiles.Contains(letter))
            {
                CheckIfValidMove();
            }
        }
        _UiScrabble.SetTileTrayButton();
        return true;
    }

    /// <summary>Keeps the player from what doesn't go together with a tile in the hand.</summary>
    public void IsDraggingTile(bool inStatus)
    {
        WidgetState state = inStatus ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        if (_UiScrabble != null)
        {
            _UiScrabble.SetShuffleTrayState(state);
            UiScrabble.SetState(_UiScrabble._ResetTilesToTrayButton, pIsTaught ? WidgetState.DISABLED : state);
        }
        UiScrabble.SetPowerUpState(state);
    }

    /// <summary>Ends a drag on a cell, or anywhere else on none.</summary>
    public void HandleTileDrop(Cell? cell)
    {
        bool isDragging = pCurrentActiveDragTile != null;
        bool isLetter = pCurrentActiveDragTile is LetterTile;
        OnTileDrop?.Invoke(cell);
        if (!isDragging)
        {
            return;
        }
        IsDraggingTile(false);
        if (cell != null && cell.pUiGrid != null)
        {
            PlaceTileToGrid(cell.pUiGrid, cell);
        }
        LetGoOfTile();
        PlaySound(_TileDropSFX);
        SetGameplayControls(true);
        if (isLetter)
        {
            _UiScrabble!.SetPlayWordButtonInteractableState(CheckIfValidMove());
        }
        _UiScrabble!.SetTileTrayButton();
    }

    public void PlaceTileToGrid(UIGrid grid, Cell cell)
    {
        if (pCurrentActiveDragTile is not LetterTile letter)
        {
            return;
        }
        if (grid == _WordGrid)
        {
            ZoomBoard(true, cell);
            SetTileToBoard(letter, cell);
        }
        else if (grid == _TrayGrid)
        {
            SetTileToTray(letter, cell);
        }
    }

    /// <summary>Puts a letter on a cell of the board, or beside it where it is taken; with no room there it goes back to the tray.</summary>
    public void SetTileToBoard(LetterTile tile, Cell cell)
    {
        Cell? free = cell._CurrentTile == null ? cell : cell._Neighbors.Find(static neighbor => neighbor._CurrentTile == null);
        if (free == null)
        {
            SetTileToTray(tile, null);
            return;
        }
        Detach(tile);
        tile.SetGridCell(free, false);
        if (!pTentativeTiles.Contains(tile))
        {
            pTentativeTiles.Add(tile);
        }
        LetterTilePlacedOnBoard?.Invoke(tile);
    }

    /// <summary>Puts a letter on a cell of the tray, whose tile makes way; without a cell on the first free one.</summary>
    public void SetTileToTray(LetterTile tile, Cell? inCell)
    {
        Detach(tile);
        Tile? displaced = inCell == null ? null : inCell._CurrentTile;
        if (displaced != null && displaced != tile)
        {
            displaced.SetGridCell(null, false);
        }
        tile.SetGridCell(inCell == null ? _TrayGrid!.FindEmptyCell() : inCell, false);
        if (displaced != null && displaced != tile)
        {
            displaced.SetGridCell(_TrayGrid!.FindEmptyCell(), false);
        }
        pTentativeTiles.Remove(tile);
        tile.SetTileScoringActive(false, false);
    }

    /// <summary>A drag ends where the pointer is released, whatever lies there.</summary>
    protected override void OnLateFrame()
    {
        if (pCurrentActiveDragTile != null && !VlxInput.GetMouseButton(0))
        {
            var pointer = new Vector2(VlxInput.mousePosition.X, VlxInput.mousePosition.Y);
            Cell? cell = _TrayGrid == null ? null : _TrayGrid.GetCellAtScreenPoint(pointer);
            HandleTileDrop(cell != null || _WordGrid == null ? cell : _WordGrid.GetCellAtScreenPoint(pointer));
        }
    }

    private void OnGridBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        if (mTilesDraggable && widget is Tile tile && pCurrentActiveDragTile == null && SetActiveDragTile(tile))
        {
            StopTrailAnimation();
            IsDraggingTile(true);
        }
    }

    private void OnGridDrop(UIWidget widget, PointerEvent eventData)
    {
        if (widget is Cell cell)
        {
            HandleTileDrop(cell);
        }
    }

    private void Detach(Tile tile)
    {
        tile.DetachFromPointer();
        if (tile == pCurrentActiveDragTile)
        {
            pCurrentActiveDragTile = null;
        }
    }

    /// <summary>Takes the dragged tile from the pointer; a letter returns to the tray.</summary>
    private void LetGoOfTile()
    {
        if (pCurrentActiveDragTile is LetterTile letter)
        {
            SetTileToTray(letter, null);
        }
        else if (pCurrentActiveDragTile != null)
        {
            Detach(pCurrentActiveDragTile);
        }
    }

    private void SetGameplayControls(bool active)
    {
        if (_UIGameplayControls != null)
        {
            _UIGameplayControls.SetGameplayControls(active);
        }
    }
}
