/*
 * Clears tiles off the board in a coroutine: one pass takes them all out of their cells and onto a
 * UI panel, then they fly off one after another and are destroyed together at the end.
 * ChooseClearTarget picks each destination, and its used marks carry over from one clearing to the
 * next.
 */
using Veltrix.Tweening;

namespace Brindlemoor.Battles;

public partial class TweenControllerBrm
{
    /// <summary>Positions to which cleared tiles fly. All are used once before any is used again.</summary>
    public List<ClearPositionData> _ClearPosition = [];
    public float _ClearTileTimer = 1f;
    public float _ClearTileDelay = 0.1f;
    public float _ClearScaleDelay = 0.15f;

    /// <summary>Rotation speed of cleared tiles in degrees per second: the minimum, and the exclusive maximum.</summary>
    public int _ClearMinRotaion = 200;
    public int _ClearMaxRotaion = 300;

    /// <summary>Moves the tiles off the board and destroys them. Their cells are free at once.</summary>
    public IEnumerator ClearBoard(List<LetterTile> inTiles)
    {
        // Canvas, position and width are recorded first because the loop below changes each tile's
        // parent and size.
        List<BoardPosition> positions = inTiles.ConvertAll(static tile => new BoardPosition(tile));
        inTiles.Clear();
        Vector2 size = mManager._TrayGrid!.pCellSize;
        foreach (BoardPosition position in positions)
        {
            position.Tile.SetGridCell(null, false);
            position.Tile.Transform.SetParent(mManager._UiScrabble!._CurrentTilePanel);
            position.Tile.SetRectSize(size);
            // Show divides by the tile's current width, so it has to follow SetRectSize.
            position.Show();
        }
        foreach (LetterTile tile in positions.ConvertAll(static position => position.Tile))
        {
            Tween.MoveFromHere(tile.Owner, ChooseClearTarget(), _ClearTileTimer);
            Tween.ScaleFromHere(tile.Owner, Vector3.One, _ClearScaleDelay, onComplete: _ => Punch(tile, 0f));
            RandomSource random = Runtime.Current.Random;
            int speed = random.Range(_ClearMinRotaion, _ClearMaxRotaion);
            tile._RotationPerSecond = new Vector3(0f, 0f, random.Range(0, 2) == 1 ? -speed : speed);
            yield return Wait.Seconds(_ClearTileDelay);
        }
        // The last tile has already flown for one delay, so with the defaults 0.9 seconds of its 1
        // second flight remain.
        yield return Wait.Seconds(_ClearTileTimer - _ClearTileDelay);
        positions.ForEach(static position => Destroy(position.Tile.Owner));
    }

    private Vector3 ChooseClearTarget()
    {
        if (_ClearPosition.Count == 0)
        {
            return Vector3.Zero;
        }
        if (_ClearPosition.TrueForAll(static position => position._Used))
        {
            _ClearPosition.ForEach(static position => position._Used = false);
        }
        // Shuffling makes the first unused entry a random one. With three unused entries, the
        // fourth tile starts a new round.
        _ClearPosition.Shuffle();
        ClearPositionData chosen = _ClearPosition.Find(static position => !position._Used)!;
        chosen._Used = true;
        return chosen._ClearPositionsTransform.Position;
    }
}

public class ClearPositionData
{
    public Transform _ClearPositionsTransform;
    public bool _Used;
}
