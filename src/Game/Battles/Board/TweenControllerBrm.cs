using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>
/// Animates letter tiles. A tile gets its new cell at once, and the animation follows. Tiles that have been moved elsewhere or
/// destroyed meanwhile are skipped.
/// </summary>
public partial class TweenControllerBrm : VlxBehaviour
{
    /// <summary>Height at which new tiles start, relative to their cells.</summary>
    public float _InitialHeightPosition = -120f;
    public float _MoveInTimer = 0.5f;
    public float _MoveInDelay = 0.1f;
    public float _MoveInScaleDelay = 0.15f;

    /// <summary>Bounce of arriving tiles: strength, duration in seconds, number of swings and elasticity.</summary>
    public Vector3 _Scale = Vector3.One;
    public float _ScaleTimer = 0.1f;
    public int _PunchVibrato = 10;
    public float _ScaleElasticity = 1f;

    public float _JumpPower = 1f;
    public int _NumberOfJumps = 1;
    public float _JumpTimer = 0.5f;
    public float _JumpDelay = 0.1f;
    public float _JumpScaleDelay = 0.1f;

    public float _RecallMoveInTimer = 0.5f;
    public float _RecallMoveInDelay = 0.1f;
    public float _RecallScaleDelay = 0.15f;

    /// <summary>Seconds for the camera to zoom out before the first tile moves.</summary>
    public float _RecallStartDelay = 0.5f;

    private const float SHUFFLE_END_DELAY = 0.1f;

    /// <summary>Raised when all recalled tiles are back in the hand.</summary>
    public event Action? OnRecallEnded;

    private ScrabbleManager mManager = null!;

    /// <summary>Stops a tile's animations and resets its scale.</summary>
    public static void StopAnimations(Tile tile)
    {
        Tween.Stop(tile.Owner);
        tile.Transform.LocalScale = Vector3.One;
    }

    /// <summary>Moves new tiles up into the tray.</summary>
    public IEnumerator DoMoveInTiles(List<LetterTile> inTiles)
    {
        List<PlacedTile> tiles = inTiles.ConvertAll(static tile => new PlacedTile(tile));
        foreach (PlacedTile placed in tiles)
        {
            placed.Tile.pLocalPosition = placed.Tile.pLocalPosition with { Y = _InitialHeightPosition };
        }
        foreach (PlacedTile placed in tiles)
        {
            if (placed.IsThere)
            {
                Tween.MoveLocalFromHere(placed.Tile.Owner, placed.Tile.pLocalPosition with { Y = 0f }, _MoveInTimer);
                Punch(placed.Tile, _MoveInScaleDelay);
            }
            yield return Wait.Seconds(_MoveInDelay);
        }
    }

    /// <summary>Moves the tiles of this turn back to free cells of the tray.</summary>
    public IEnumerator Recall(List<LetterTile> inRecallTiles, List<LetterTile> inTiles)
    {
        List<BoardPosition> boardPositions = inTiles.Count == 0 ? [] : inRecallTiles.ConvertAll(static tile => new BoardPosition(tile));
        List<PlacedTile> tiles = AssignTrayCells(boardPositions);
        inRecallTiles.Clear();
        mManager.ZoomBoard(false);
        for (float waited = 0f; waited < _RecallStartDelay; waited += Runtime.Current.Time.Delta)
        {
            for (int i = 0; i < tiles.Count; i++)
            {
                if (tiles[i].IsThere)
                {
                    boardPositions[i].Show();
                }
            }
            yield return null;
        }
        foreach (PlacedTile placed in tiles)
        {
            if (placed.IsThere)
            {
                LetterTile tile = placed.Tile;
                Tween.MoveLocalFromHere(tile.Owner, Vector3.Zero, _RecallMoveInTimer);
                Tween.ScaleFromHere(tile.Owner, Vector3.One, _RecallScaleDelay, onComplete: _ => Punch(tile, 0f));
                yield return Wait.Seconds(_RecallMoveInDelay);
            }
        }
        if (mManager._UiScrabble != null)
        {
            mManager._UiScrabble.SetTileTrayButton();
            mManager._UiScrabble.SetRecallState(WidgetState.INTERACTIVE);
        }
        OnRecallEnded?.Invoke();
    }

    /// <summary>Shuffles the tiles in the tray.</summary>
    public IEnumerator DoShuffleTiles(List<LetterTile> inTiles)
    {
        inTiles.Shuffle();
        UIGrid tray = mManager._TrayGrid!;
        List<LetterTile> trayTiles = inTiles.FindAll(tile => tile._Cell != null && tile._Cell.pUiGrid == tray);
        List<Vector3> startPositions = trayTiles.ConvertAll(static tile => tile.pPosition);
        foreach (LetterTile tile in trayTiles)
        {
            StopAnimations(tile);
            tile.SetGridCell(null, false);
        }
        for (int i = 0; i < trayTiles.Count; i++)
        {
            trayTiles[i].SetGridCell(tray.GetCellByPosition(i, 0), false);
            trayTiles[i].pPosition = startPositions[i];
        }
        List<PlacedTile> tiles = trayTiles.ConvertAll(static tile => new PlacedTile(tile));
        yield return Wait.EndOfFrame;
        foreach (PlacedTile placed in tiles)
        {
            if (placed.IsThere)
            {
                Punch(placed.Tile, 0f);
                Tween.JumpLocalFromHere(placed.Tile.Owner, Vector3.Zero, _JumpPower, _NumberOfJumps, _JumpTimer);
                Punch(placed.Tile, _JumpScaleDelay);
            }
            yield return Wait.Seconds(_JumpDelay);
        }
        yield return Wait.Seconds(SHUFFLE_END_DELAY);
        if (mManager._UiScrabble != null)
        {
            mManager._UiScrabble.SetShuffleTrayState(WidgetState.INTERACTIVE);
        }
    }

    protected override void OnCreated() => mManager = Get<ScrabbleManager>()!;

    private void Punch(LetterTile tile, float delay) => Tween.PunchScale(tile.Owner, _Scale, _ScaleTimer, _PunchVibrato, _ScaleElasticity, delay);

    /// <summary>Gives the tiles random free cells of the tray, but still shows them on the board.</summary>
    private List<PlacedTile> AssignTrayCells(List<BoardPosition> boardPositions)
    {
        List<Cell> freeCells = [];
        foreach (Cell cell in mManager._TrayGrid!._CurrentGrid)
        {
            if (cell._CurrentTile == null)
            {
                freeCells.Add(cell);
            }
        }
        freeCells.Shuffle();
        return boardPositions.ConvertAll(position =>
        {
            Cell? cell = freeCells.Count == 0 ? null : freeCells[^1];
            freeCells.Remove(cell!);
            position.Tile.SetGridCell(cell, false);
            position.Show();
            return new PlacedTile(position.Tile);
        });
    }

    /// <summary>A tile and the cell that it was given. The tile can leave the cell before its animation starts.</summary>
    private readonly record struct PlacedTile(LetterTile Tile, Cell? Cell)
    {
        public PlacedTile(LetterTile tile)
            : this(tile, tile._Cell)
        {
        }

        public bool IsThere => Tile != null && Cell != null && Tile._Cell == Cell;
    }

    /// <summary>A tile and its former position on the board, where it can still be shown after it has left its cell.</summary>
    private readonly record struct BoardPosition(LetterTile Tile, Canvas Board, Vector3 WorldPosition, float Width)
    {
        public BoardPosition(LetterTile tile)
            : this(tile, tile.pParentUI!.pCanvas, tile.pPosition, tile.pRectTransform.Size.X)
        {
        }

        /// <summary>Shows the tile where the board's camera sees the position, and in the size that it has there.</summary>
        public void Show()
        {
            Vector2 position = Board.WorldToScreen(WorldPosition);
            float width = Board.WorldToScreen(WorldPosition + new Vector3(Width, 0f, 0f)).X - position.X;
            Tile.pPosition = new Vector3(position, 0f);
            Tile.Transform.LocalScale = new Vector3(new Vector2(width / Tile.pRectTransform.Size.X), 1f);
        }
    }
}
