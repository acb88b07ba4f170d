using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// What a lesson shows on the board: letters that hint at their places, and a ghost that flies there.
public partial class ScrabbleManager
{
    private const float GHOST_ALPHA = 0.4f;
    private const float GHOST_TEXT_ALPHA = 0.7f;

    private readonly List<LetterTile> mGuideTiles = [];

    /// <summary>Whether a move counts only where it matches the hints.</summary>
    private bool mMatchGuideTiles;
    private LetterTile? mTrailAnimTile;
    private bool mPlayTrailAnimation;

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
        while (mTrailAnimTile != null)
        {
            yield return null;
        }
        mPlayTrailAnimation = true;
        Cell cell = _WordGrid!.GetCellByPosition(targetGridPosition.x, targetGridPosition.y)!;
        var target = new Vector3(_WordGrid.pCanvas.WorldToScreen(cell.pPosition), 0f);
        LetterTile? source = ChooseOnly(targetLetter);
        if (source == null)
        {
            yield break;
        }
        mTrailAnimTile = CopyAsGhost(source);
        Vector3 start = mTrailAnimTile.Transform.Position;
        while (mPlayTrailAnimation && pCurrentActiveDragTile == null)
        {
            mTrailAnimTile.Transform.Position = start;
            Tween.MoveFromHere(mTrailAnimTile.Owner, target, animationDuration);
            for (float flown = 0f; flown < animationDuration && mPlayTrailAnimation; flown += Runtime.Current.Time.Delta)
            {
                yield return null;
            }
        }
        Destroy(mTrailAnimTile.Owner);
        mTrailAnimTile = null;
    }

    public void StopTrailAnimation()
    {
        mPlayTrailAnimation = false;
        if (mTrailAnimTile != null)
        {
            Tween.Complete(mTrailAnimTile.Owner);
        }
    }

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
