using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// What a lesson shows on the board: letters that hint at their places, and a ghost that flies there.
public partial class ScrabbleManager
{
    private const float GHOST_ALPHA = 0.4f;
    private const float GHOST_TEXT_ALPHA = 0.7f;

    /// <summary>The time from one flight to the next, in flights.</summary>
    private const float GHOST_ROUND = 1.3f;

    private readonly List<LetterTile> mGuideTiles = [];

    /// <summary>Whether a move counts only where it matches the hints.</summary>
    private bool mMatchGuideTiles;

    /// <summary>The number of the latest flight; those before have ended.</summary>
    private int mTrail;

    /// <summary>The ghost of a letter that flies to its place, while there is one.</summary>
    public LetterTile? pTrailTile { get; private set; }

    /// <summary>Hints at the places of letters that the hand holds. The next move has to match them.</summary>
    public void SpawnGuideTiles(char[] guideLetters, GridPosition[] gridPositions)
    {
        ClearGuideTiles();
        for (int i = 0; i < guideLetters.Length; i++)
        {
            Cell? cell = _WordGrid!.GetCellByPosition(gridPositions[i].x, gridPositions[i].y);
            LetterTile? held = mTrayTiles.Find(tile => tile.pLetter == guideLetters[i]);
            if (held != null && cell != null)
            {
                LetterTile guide = CreateTile(held._TileData!._LetterData._Name + "Guide");
                guide.InitializeAsGuide(cell, held._TileData);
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

    /// <summary>Sets the state of the tiles that lie in the tray.</summary>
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

    /// <summary>Lets the ghost of a letter fly to its place again and again, until the player drags or it is stopped.</summary>
    public IEnumerator PlayTrailAnimation(char targetLetter, GridPosition targetGridPosition, float animationDuration)
    {
        int trail = ++mTrail;
        LetterTile? source = ChooseOnly(targetLetter);
        // The letter before is still in the player's fingers when it is dropped at its place.
        do
        {
            yield return null;
        }
        while (trail == mTrail && (pTrailTile != null || pCurrentActiveDragTile != null));
        if (source == null || trail != mTrail)
        {
            yield break;
        }
        Cell cell = _WordGrid!.GetCellByPosition(targetGridPosition.x, targetGridPosition.y)!;
        LetterTile ghost = pTrailTile = CopyAsGhost(source);
        for (float flown = 0f; trail == mTrail && pCurrentActiveDragTile == null; flown += Runtime.Current.Time.Delta / animationDuration)
        {
            // The view and the tray may still be moving. At its goal the ghost rests for a moment.
            var target = new Vector3(_WordGrid.pCanvas.WorldToScreen(cell.pPosition), 0f);
            ghost.Transform.Position = Vector3.Lerp(source.Transform.Position, target, EaseCurve.EaseInOutQuad(0f, 1f, flown % GHOST_ROUND));
            yield return null;
        }
        Destroy(ghost.Owner);
        pTrailTile = null;
    }

    public void StopTrailAnimation() => mTrail++;

    /// <summary>Leaves only the first tile of a letter usable.</summary>
    private LetterTile? ChooseOnly(char letter)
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
        ghost.Fade(GHOST_ALPHA, GHOST_TEXT_ALPHA);
        return ghost;
    }

    private bool IsGuideMatched(LetterTile guide) =>
        pTentativeTiles.Exists(tile => tile._Cell != null && tile._Cell == guide._Cell && tile.pLetter == guide.pLetter);
}
