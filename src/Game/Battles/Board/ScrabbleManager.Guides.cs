using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Hints of the tutorial on the board: transparent letters on their cells, and a copy of a letter that moves to its cell.
public partial class ScrabbleManager
{
    /// <summary>Time from the start of one flight to the next, as a multiple of the flight's duration.</summary>
    private const float GHOST_INTERVAL_FACTOR = 1.3f;

    private readonly List<LetterTile> mGuideTiles = [];

    /// <summary>Whether a move is valid only if it matches the hints.</summary>
    private bool mMatchGuideTiles;

    /// <summary>Number of the current animation; earlier ones stop.</summary>
    private int mTrailNumber;

    /// <summary>Copy of a letter that moves to its cell to show the drag, or null.</summary>
    public LetterTile? pTrailTile { get; private set; }

    /// <summary>Shows where letters from the player's hand belong. The next move must match these hints.</summary>
    public void SpawnGuideTiles(char[] guideLetters, GridPosition[] gridPositions)
    {
        ClearGuideTiles();
        for (int i = 0; i < guideLetters.Length; i++)
        {
            Cell? cell = _WordGrid!.GetCellByPosition(gridPositions[i].x, gridPositions[i].y);
            LetterTile? trayTile = mTrayTiles.Find(tile => tile.pLetter == guideLetters[i]);
            if (trayTile != null && cell != null)
            {
                LetterTile guide = CreateTile(trayTile._TileData!._LetterData._Name + "Guide");
                guide.InitializeAsGuide(cell, trayTile._TileData);
                mGuideTiles.Add(guide);
            }
        }
        mMatchGuideTiles = true;
    }

    public void ClearGuideTiles()
    {
        foreach (LetterTile guide in mGuideTiles)
        {
            guide.SetGridCell(null, true);
            Destroy(guide.Owner);
        }
        mGuideTiles.Clear();
    }

    /// <summary>Sets the state of the tiles in the tray, but not of those on the board or being dragged.</summary>
    public void SetTrayTilesState(WidgetState state)
    {
        foreach (LetterTile tile in mTrayTiles)
        {
            if (tile != pCurrentActiveDragTile && !pTentativeTiles.Contains(tile))
            {
                tile.pState = state;
            }
        }
    }

    /// <summary>Repeatedly moves a transparent copy of a letter to its cell, until the player starts to drag or the animation is stopped.</summary>
    public IEnumerator PlayTrailAnimation(char targetLetter, GridPosition targetGridPosition, float animationDuration)
    {
        int trailNumber = ++mTrailNumber;
        LetterTile? source = EnableOnly(targetLetter);
        // The player may still hold the previous letter when the next animation starts.
        do
        {
            yield return null;
        }
        while (trailNumber == mTrailNumber && (pTrailTile != null || pCurrentActiveDragTile != null));
        if (source == null || trailNumber != mTrailNumber)
        {
            yield break;
        }
        Cell cell = _WordGrid!.GetCellByPosition(targetGridPosition.x, targetGridPosition.y)!;
        LetterTile ghost = pTrailTile = CopyAsGhost(source);
        for (float progress = 0f; trailNumber == mTrailNumber && pCurrentActiveDragTile == null; progress += Runtime.Current.Time.Delta / animationDuration)
        {
            // The camera and the tray may still be moving. The copy pauses at the target before it starts again.
            var target = new Vector3(_WordGrid.pCanvas.WorldToScreen(cell.pPosition), 0f);
            ghost.Transform.Position = Vector3.Lerp(
                source.Transform.Position, target, EaseCurve.EaseInOutQuad(0f, 1f, Math.Min(1f, progress % GHOST_INTERVAL_FACTOR)));
            yield return null;
        }
        Destroy(ghost.Owner);
        pTrailTile = null;
    }

    public void StopTrailAnimation() => mTrailNumber++;

    /// <summary>Disables all usable tiles in the hand except the first one with the letter, and returns that one.</summary>
    private LetterTile? EnableOnly(char letter)
    {
        LetterTile? chosen = mTrayTiles.Find(tile => tile.pLetter == letter);
        foreach (LetterTile tile in mTrayTiles)
        {
            if (tile == chosen)
            {
                tile.pState = WidgetState.INTERACTIVE;
            }
            else if (tile.pState == WidgetState.INTERACTIVE)
            {
                tile.pState = WidgetState.DISABLED;
            }
        }
        return chosen;
    }

    private LetterTile CopyAsGhost(LetterTile source)
    {
        LetterTile ghost = Instantiate(source, _UiScrabble!._CurrentTilePanel);
        ghost.Transform.Position = source.Transform.Position;
        ghost.Transform.LocalScale = Vector3.One;
        ghost.Initialize(_UiScrabble, null);
        ghost.pCanReceiveInput = false;
        ghost.FadeToHint();
        return ghost;
    }

    private bool IsGuideMatched(LetterTile guide) =>
        pTentativeTiles.Exists(tile => tile._Cell != null && tile._Cell == guide._Cell && tile.pLetter == guide.pLetter);
}
