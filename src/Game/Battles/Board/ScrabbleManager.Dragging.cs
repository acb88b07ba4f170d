using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Dragging of tiles.
public partial class ScrabbleManager
{
    /// <summary>Tile that is being dragged, or null.</summary>
    public Tile? pCurrentActiveDragTile { get; private set; }

    /// <summary>Whether the player can drag the widget to another cell.</summary>
    public static bool IsMovable(UIWidget widget) =>
        widget is LetterTile tile && pInstance != null && pInstance.mTilesDraggable && pInstance.mTrayTiles.Contains(tile);

    /// <summary>Starts to drag a tile. Returns false if it cannot be moved.</summary>
    public bool SetActiveDragTile(Tile tile)
    {
        CancelDrag();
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
        TweenControllerBrm.StopAnimations(tile);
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

    /// <summary>Disables the controls that cannot be used during a drag, or enables them again.</summary>
    public void IsDraggingTile(bool inStatus)
    {
        WidgetState state = inStatus ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        if (_UiScrabble != null)
        {
            _UiScrabble.SetShuffleTrayState(state);
            UiScrabble.SetState(_UiScrabble._ResetTilesToTrayButton, pIsFirstBattleTutorial ? WidgetState.DISABLED : state);
        }
        UiScrabble.SetPowerUpState(state);
    }

    /// <summary>Ends the drag on a cell, or outside all cells if <paramref name="cell"/> is null.</summary>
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
        CancelDrag();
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

    /// <summary>
    /// Places a letter on a cell of the board, or next to it if the cell is taken. Without a free cell there, the letter returns to
    /// the tray.
    /// </summary>
    public void SetTileToBoard(LetterTile tile, Cell cell)
    {
        Cell? freeCell = cell._CurrentTile == null ? cell : cell._Neighbors.Find(static neighbor => neighbor._CurrentTile == null);
        if (freeCell == null)
        {
            SetTileToTray(tile, null);
            return;
        }
        Detach(tile);
        tile.SetGridCell(freeCell, false);
        if (!pTentativeTiles.Contains(tile))
        {
            pTentativeTiles.Add(tile);
        }
        LetterTilePlacedOnBoard?.Invoke(tile);
    }

    /// <summary>Puts a letter into a cell of the tray and moves the tile in it to a free one. Without a cell, the first free one is used.</summary>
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

    /// <summary>
    /// Ends a drag that <see cref="OnGridDrop"/> has not ended: a tile or another object covers the cell, or the pointer is outside the grids.
    /// </summary>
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

    /// <summary>Ends the drag without a cell; a letter returns to the tray.</summary>
    private void CancelDrag()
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
