using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// The hand: what is drawn from the bag, and how it lies in the tray.
public partial class ScrabbleManager
{
    private readonly TileBag mTileBag = new(new GameRandom());

    /// <summary>Every tile that the player holds, in the tray or placed this turn.</summary>
    private readonly List<LetterTile> mTrayTiles = [];

    /// <summary>The tiles of earlier turns.</summary>
    private readonly List<LetterTile> mPlayedTiles = [];

    /// <summary>How many letters the lesson has dealt beside the bag.</summary>
    private int mLessonTiles;

    /// <summary>The tiles that were placed this turn, in the order of placing.</summary>
    public List<LetterTile> pTentativeTiles { get; } = [];

    /// <summary>The tiles of the hand, wherever they lie.</summary>
    public IReadOnlyList<LetterTile> pHand => mTrayTiles;

    /// <summary>Deals tiles until the hand is full or the bag is empty.</summary>
    public void FillTrayTiles()
    {
        if (_TrayGrid == null || mTrayTiles.Count >= _MaxActiveTiles || mTileBag.GetNumberOfTilesRemaining() == 0)
        {
            return;
        }
        var deal = new Queue<TileData>(DrawTiles());
        if (mTrayTiles.Count == 0)
        {
            ClearAllTrayTiles();
        }
        List<LetterTile> dealt = [];
        foreach (Cell cell in _TrayGrid._CurrentGrid)
        {
            if (cell._CurrentTile == null && deal.TryDequeue(out TileData? data))
            {
                LetterTile tile = CreateTile(data._LetterData._Name);
                tile.Initialize(cell, data);
                dealt.Add(tile);
            }
        }
        mTrayTiles.AddRange(dealt);
        if (mTweenController != null)
        {
            mTweenController.StartRoutine(mTweenController.DoMoveInTiles(dealt));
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
        int hovered = hoverCell._GridPosition.x;
        Cell? emptyCell = GetClosestEmptyTrayCell(hoverCell);
        if (emptyCell == null)
        {
            return;
        }
        int empty = emptyCell._GridPosition.x;
        int step = hovered < empty ? -1 : 1;
        for (int column = empty; column != hovered; column += step)
        {
            _TrayGrid!.GetCellByPosition(column + step, 0)!._CurrentTile!.SetGridCell(_TrayGrid.GetCellByPosition(column, 0), false);
        }
    }

    /// <summary>The nearest other cell of the tray without a tile, the left one of two; none in a full tray.</summary>
    public Cell? GetClosestEmptyTrayCell(Cell cell)
    {
        int column = cell._GridPosition.x;
        for (int distance = 1; distance < _TrayGrid!._GridSize.x; distance++)
        {
            foreach (int at in (ReadOnlySpan<int>)[column - distance, column + distance])
            {
                Cell? other = _TrayGrid.GetCellByPosition(at, 0);
                if (other != null && other._CurrentTile == null)
                {
                    return other;
                }
            }
        }
        return null;
    }

    /// <summary>All tiles of the battle but those that were played. The lesson's letters stand for as many in the bag, which it leaves as it is.</summary>
    private int CountRemainingTiles() => mTrayTiles.Count + mTileBag.GetNumberOfTilesRemaining() - mLessonTiles;

    private void FillBag() => mTileBag.FillBag(_Rules._TileDistribution, _Rules.GetLetterDataByName);

    private IEnumerable<TileData> DrawTiles()
    {
        if (pIsTaught)
        {
            TileData[] letters = [.. LevelFUEManager.pInstance!.GetLetters().Take(_MaxActiveTiles - mTrayTiles.Count).Select(static letter => new TileData(letter))];
            mLessonTiles += letters.Length;
            return letters;
        }
        if (mTrayTiles.Count == 0)
        {
            return mTileBag.GetFullSet(_MaxActiveTiles);
        }
        List<TileData> drawn = [];
        while (drawn.Count < _MaxActiveTiles - mTrayTiles.Count && mTileBag.GetRandomTile() is { } tile)
        {
            drawn.Add(tile);
        }
        return drawn;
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

    /// <summary>The tray makes room for a letter that is held over it.</summary>
    private void OnTrayGridHover(UIWidget widget, bool hover, PointerEvent eventData)
    {
        if (hover && pCurrentActiveDragTile is LetterTile && widget is LetterTile tile && tile._Cell != null)
        {
            ShiftTrayTiles(tile._Cell);
        }
    }
}
