using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Moves letter tiles. Where they belong is settled at once; what is seen follows, and tiles that were taken or are gone are left out.</summary>
public partial class TweenControllerBrm : VlxBehaviour
{
    /// <summary>New tiles rise from so far below their cells.</summary>
    public float _InitialHeightPosition = -120f;
    public float _MoveInTimer = 0.5f;
    public float _MoveInDelay = 0.1f;
    public float _MoveInScaleDelay = 0.15f;

    /// <summary>How strongly, long and often tiles swing in size as they arrive, and how far they swing back.</summary>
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

    /// <summary>Time for the view to go back before the first tile flies.</summary>
    public float _RecallStartDelay = 0.5f;

    private const float SHUFFLE_END_DELAY = 0.1f;

    /// <summary>All recalled tiles are in the hand again.</summary>
    public event Action? OnRecallEnded;

    private ScrabbleManager mManager = null!;

    /// <summary>Ends what moves a tile, so that it can be moved otherwise.</summary>
    public static void Rest(Tile tile)
    {
        Tween.Stop(tile.Owner);
        tile.Transform.LocalScale = Vector3.One;
    }

    /// <summary>Tiles that were just dealt rise into the tray.</summary>
    public IEnumerator DoMoveInTiles(List<LetterTile> inTiles)
    {
        List<Placed> tiles = inTiles.ConvertAll(static tile => new Placed(tile));
        foreach (Placed placed in tiles)
        {
            placed.Tile.pLocalPosition = placed.Tile.pLocalPosition with { Y = _InitialHeightPosition };
        }
        foreach (Placed placed in tiles)
        {
            if (placed.IsThere)
            {
                Tween.MoveLocalFromHere(placed.Tile.Owner, placed.Tile.pLocalPosition with { Y = 0f }, _MoveInTimer);
                Punch(placed.Tile, _MoveInScaleDelay);
            }
            yield return Wait.Seconds(_MoveInDelay);
        }
    }

    /// <summary>The tiles of this turn go back into free cells of the tray.</summary>
    public IEnumerator Recall(List<LetterTile> inRecallTiles, List<LetterTile> inTiles)
    {
        List<BoardPlace> places = inTiles.Count == 0 ? [] : inRecallTiles.ConvertAll(static tile => new BoardPlace(tile));
        List<Placed> tiles = Settle(places);
        inRecallTiles.Clear();
        mManager.ZoomBoard(false);
        for (float waited = 0f; waited < _RecallStartDelay; waited += Runtime.Current.Time.Delta)
        {
            for (int i = 0; i < tiles.Count; i++)
            {
                if (tiles[i].IsThere)
                {
                    places[i].Show();
                }
            }
            yield return null;
        }
        foreach (Placed placed in tiles)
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

    /// <summary>The tiles in the tray change places.</summary>
    public IEnumerator DoShuffleTiles(List<LetterTile> inTiles)
    {
        inTiles.Shuffle();
        UIGrid tray = mManager._TrayGrid!;
        List<LetterTile> inTray = inTiles.FindAll(tile => tile._Cell != null && tile._Cell.pUiGrid == tray);
        List<Vector3> from = inTray.ConvertAll(static tile => tile.pPosition);
        foreach (LetterTile tile in inTray)
        {
            Rest(tile);
            tile.SetGridCell(null, false);
        }
        for (int i = 0; i < inTray.Count; i++)
        {
            inTray[i].SetGridCell(tray.GetCellByPosition(i, 0), false);
            inTray[i].pPosition = from[i];
        }
        List<Placed> tiles = inTray.ConvertAll(static tile => new Placed(tile));
        yield return Wait.EndOfFrame;
        foreach (Placed placed in tiles)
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

    /// <summary>Gives tiles of the board free cells of the tray, drawn at random.</summary>
    private List<Placed> Settle(List<BoardPlace> places)
    {
        List<Cell> free = [];
        foreach (Cell cell in mManager._TrayGrid!._CurrentGrid)
        {
            if (cell._CurrentTile == null)
            {
                free.Add(cell);
            }
        }
        free.Shuffle();
        return places.ConvertAll(place =>
        {
            Cell? cell = free.Count == 0 ? null : free[^1];
            free.Remove(cell!);
            place.Tile.SetGridCell(cell, false);
            place.Show();
            return new Placed(place.Tile);
        });
    }

    /// <summary>A tile with the cell that it was given, as long as it keeps it.</summary>
    private readonly record struct Placed(LetterTile Tile, Cell? Cell)
    {
        public Placed(LetterTile tile)
            : this(tile, tile._Cell)
        {
        }

        public bool IsThere => Tile != null && Cell != null && Tile._Cell == Cell;
    }

    /// <summary>A tile with the place where it lay on the board. It can be shown there though it has left.</summary>
    private readonly record struct BoardPlace(LetterTile Tile, Canvas Board, Vector3 World, float Width)
    {
        public BoardPlace(LetterTile tile)
            : this(tile, tile.pParentUI!.pCanvas, tile.pPosition, tile.pRectTransform.Size.X)
        {
        }

        /// <summary>Puts the tile where the board's camera sees the place, in the size in which it is seen.</summary>
        public void Show()
        {
            Vector2 place = Board.WorldToScreen(World);
            float width = Board.WorldToScreen(World + new Vector3(Width, 0f, 0f)).X - place.X;
            Tile.pPosition = new Vector3(place, 0f);
            Tile.Transform.LocalScale = new Vector3(new Vector2(width / Tile.pRectTransform.Size.X), 1f);
        }
    }
}
