using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// The player's hand: drawing tiles from the bag, and placing them in the tray.
public partial class ScrabbleManager
{
    private readonly TileBag mTileBag = new(new GameRandom());

    /// <summary>Every tile that the player holds, in the tray or placed this turn.</summary>
    private readonly List<LetterTile> mTrayTiles = [];

    /// <summary>Tiles that were played in earlier turns.</summary>
    private readonly List<LetterTile> mPlayedTiles = [];

    /// <summary>Number of tiles that the tutorial has dealt without taking them from the bag.</summary>
    private int mTutorialTileCount;

    /// <summary>The tiles that were placed this turn, in the order of placing.</summary>
    public List<LetterTile> pTentativeTiles { get; } = [];

    /// <summary>Tiles in the player's hand, including those placed this turn.</summary>
    public IReadOnlyList<LetterTile> pHand => mTrayTiles;

    public bool BagContainsTiles => mTileBag.GetNumberOfTilesRemaining() > 0;

    /// <summary>Deals tiles until the hand is full or the bag is empty.</summary>
    public void FillTrayTiles()
    {
        if (_TrayGrid == null || mTrayTiles.Count >= _MaxActiveTiles || mTileBag.GetNumberOfTilesRemaining() == 0)
        {
            return;
        }
        var tilesToDeal = new Queue<TileData>(DrawTiles());
        if (mTrayTiles.Count == 0)
        {
            ClearAllTrayTiles();
        }
        List<LetterTile> newTiles = [];
        foreach (Cell cell in _TrayGrid._CurrentGrid)
        {
            if (cell._CurrentTile == null && tilesToDeal.TryDequeue(out TileData? data))
            {
                LetterTile tile = CreateTile(data._LetterData._Name);
                tile.Initialize(cell, data);
                newTiles.Add(tile);
            }
        }
        mTrayTiles.AddRange(newTiles);
        if (mTweenController != null)
        {
            mTweenController.StartRoutine(mTweenController.DoMoveInTiles(newTiles));
        }
    }

    public void ClearAllTrayTiles()
    {
        if (_TrayGrid != null)
        {
            foreach (Cell cell in _TrayGrid._CurrentGrid)
            {
                cell.SetTile(null);
            }
        }
        mTrayTiles.ForEach(static tile => Destroy(tile.Owner));
        mTrayTiles.Clear();
    }

    public void ShuffleTrayTiles()
    {
        if (mTweenController != null)
        {
            mTweenController.StartRoutine(mTweenController.DoShuffleTiles(mTrayTiles));
        }
        ShowRemainingTiles();
        ZoomBoard(false);
    }

    /// <summary>Puts chosen tiles back into the bag and deals others.</summary>
    public void SwapTiles(List<LetterTile> tilesToSwap)
    {
        foreach (LetterTile tile in tilesToSwap)
        {
            if (mTrayTiles.Remove(tile))
            {
                mTileBag.AddTile(tile._TileData!);
                pTentativeTiles.Remove(tile);
                tile.SetGridCell(null, false);
                Destroy(tile.Owner);
            }
        }
        if (tilesToSwap.Count > 0)
        {
            FillTrayTiles();
        }
        EndTileSwap();
    }

    /// <summary>Puts the whole hand back into the bag and deals another.</summary>
    public void SwapAllTiles()
    {
        TakeBackTentativeTiles();
        mCurrentTurnWords.Clear();
        SetScoringLook(mPlayedTiles, false);
        mTrayTiles.ForEach(tile => mTileBag.AddTile(tile._TileData!));
        ClearAllTrayTiles();
        FillTrayTiles();
        ShowRemainingTiles();
    }

    public void BeginTileSwap() => SetActiveTilesToTray();

    public void EndTileSwap()
    {
        mTrayTiles.ForEach(static tile => tile.pSprite = tile._ActiveTileSprite);
        if (!mGameStarted)
        {
            BeginGame();
        }
        if (BattleManager.pInstance != null && BattleManager.pInstance._UiBattle != null)
        {
            BattleManager.pInstance._UiBattle.ShowMask(false);
        }
    }

    /// <summary>Moves the tiles between a cell and the nearest empty one, so that the cell becomes empty.</summary>
    public void ShiftTrayTiles(Cell hoverCell)
    {
        int hoveredColumn = hoverCell._GridPosition.x;
        Cell? emptyCell = GetClosestEmptyTrayCell(hoverCell);
        if (emptyCell == null)
        {
            return;
        }
        int emptyColumn = emptyCell._GridPosition.x;
        int step = hoveredColumn < emptyColumn ? -1 : 1;
        for (int column = emptyColumn; column != hoveredColumn; column += step)
        {
            _TrayGrid!.GetCellByPosition(column + step, 0)!._CurrentTile!.SetGridCell(_TrayGrid.GetCellByPosition(column, 0), false);
        }
    }

    /// <summary>Returns the nearest other tray cell without a tile, the left one of two, or null if the tray is full.</summary>
    public Cell? GetClosestEmptyTrayCell(Cell cell)
    {
        int column = cell._GridPosition.x;
        for (int distance = 1; distance < _TrayGrid!._GridSize.x; distance++)
        {
            foreach (int otherColumn in (ReadOnlySpan<int>)[column - distance, column + distance])
            {
                Cell? otherCell = _TrayGrid.GetCellByPosition(otherColumn, 0);
                if (otherCell != null && otherCell._CurrentTile == null)
                {
                    return otherCell;
                }
            }
        }
        return null;
    }

    /// <summary>Number of tiles that are not played yet. The bag still holds one for each tile dealt by the tutorial, so those are subtracted.</summary>
    private int CountRemainingTiles() => mTrayTiles.Count + mTileBag.GetNumberOfTilesRemaining() - mTutorialTileCount;

    private void FillBag() => mTileBag.FillBag(_Rules._TileDistribution, _Rules.GetLetterDataByName);

    private IEnumerable<TileData> DrawTiles()
    {
        if (pIsFirstBattleTutorial)
        {
            TileData[] letters = [.. LevelFUEManager.pInstance!
                .GetLetters()
                .Take(_MaxActiveTiles - mTrayTiles.Count)
                .Select(static letter => new TileData(letter))];
            mTutorialTileCount += letters.Length;
            return letters;
        }
        return mTileBag.GetRefill([.. mTrayTiles.Select(static tile => tile._TileData!)], _MaxActiveTiles - mTrayTiles.Count);
    }

    private LetterTile CreateTile(string name)
    {
        LetterTile tile = Instantiate(_TilePrefab, Transform);
        tile.Name = name;
        return tile;
    }

    private void OnActiveTilesGridClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget is LetterTile tile)
        {
            TrayTileClicked?.Invoke(tile);
        }
    }

    /// <summary>Makes room in the tray for a letter that is dragged over it.</summary>
    private void OnTrayGridHover(UIWidget widget, bool hover, PointerEvent eventData)
    {
        if (hover && pCurrentActiveDragTile is LetterTile && widget is LetterTile tile && tile._Cell != null)
        {
            ShiftTrayTiles(tile._Cell);
        }
    }
}
