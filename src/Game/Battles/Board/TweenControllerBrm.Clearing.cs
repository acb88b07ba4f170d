using Veltrix.Tweening;

namespace Brindlemoor.Battles;

public partial class TweenControllerBrm
{
    /// <summary>Where cleared tiles fly to, each place once before any is used again.</summary>
    public List<ClearPositionData> _ClearPosition = [];
    public float _ClearTileTimer = 1f;
    public float _ClearTileDelay = 0.1f;
    public float _ClearScaleDelay = 0.15f;

    /// <summary>How fast they turn in degrees a second: at least, and below.</summary>
    public int _ClearMinRotaion = 200;
    public int _ClearMaxRotaion = 300;

    /// <summary>Tiles fly off the board and are gone. It is empty at once.</summary>
    public IEnumerator ClearBoard(List<LetterTile> inTiles)
    {
        List<BoardPlace> places = inTiles.ConvertAll(static tile => new BoardPlace(tile));
        inTiles.Clear();
        Vector2 size = mManager._TrayGrid!.pCellSize;
        foreach (BoardPlace place in places)
        {
            place.Tile.SetGridCell(null, false);
            place.Tile.Transform.SetParent(mManager._UiScrabble!._CurrentTilePanel);
            place.Tile.SetRectSize(size);
            place.Show();
        }
        foreach (LetterTile tile in places.ConvertAll(static place => place.Tile))
        {
            Tween.MoveFromHere(tile.Owner, ChooseClearTarget(), _ClearTileTimer);
            Tween.ScaleFromHere(tile.Owner, Vector3.One, _ClearScaleDelay, onComplete: _ => Punch(tile, 0f));
            RandomSource random = Runtime.Current.Random;
            int speed = random.Range(_ClearMinRotaion, _ClearMaxRotaion);
            tile._RotationPerSecond = new Vector3(0f, 0f, random.Range(0, 2) == 1 ? -speed : speed);
            yield return Wait.Seconds(_ClearTileDelay);
        }
        yield return Wait.Seconds(_ClearTileTimer - _ClearTileDelay);
        places.ForEach(static place => Destroy(place.Tile.Owner));
    }

    private Vector3 ChooseClearTarget()
    {
        if (_ClearPosition.Count == 0)
        {
            return Vector3.Zero;
        }
        if (_ClearPosition.TrueForAll(static place => place._Used))
        {
            _ClearPosition.ForEach(static place => place._Used = false);
        }
        _ClearPosition.Shuffle();
        ClearPositionData chosen = _ClearPosition.Find(static place => !place._Used)!;
        chosen._Used = true;
        return chosen._ClearPositionsTransform.Position;
    }
}

public class ClearPositionData
{
    public Transform _ClearPositionsTransform;
    public bool _Used;
}
