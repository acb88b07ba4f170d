using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Clearing the board: of the tiles of this turn, and of all.
public partial class ScrabbleManager
{
    /// <summary>So many cells around a laid tile can be seen, so that a word can go on.</summary>
    private const float ROOM = 2.6f;

    public bool BoardContainsTiles => mPlayedTiles.Count > 0;

    /// <summary>Takes the tiles of this turn back to the hand, one after another.</summary>
    public void SetActiveTilesToTray()
    {
        LetGoOfTile();
        NoteTakenBack();
        UpdateWordTip(TipType.REMAININGTILES, []);
        if (_UiScrabble != null)
        {
            _UiScrabble.SetPlayWordButtonInteractableState(false);
            _UiScrabble.SetRecallState(WidgetState.DISABLED);
        }
        if (mTweenController != null)
        {
            mTweenController.StartRoutine(mTweenController.Recall(pTentativeTiles, mTrayTiles));
        }
    }

    /// <summary>Lets the played tiles fly away; the next word covers the start cell again.</summary>
    public void ClearBoardTiles()
    {
        if (mTweenController != null)
        {
            mTweenController.StartRoutine(mTweenController.ClearBoard(mPlayedTiles));
        }
    }

    /// <summary>Shows the board from close by, with the cell and some room around it, or whole.</summary>
    public void ZoomBoard(bool zoom, Cell? cell = null)
    {
        if (!zoom)
        {
            ResetBoardFocus(null);
        }
        else if (_GridCamera != null && pBoardControlsEnabled)
        {
            if (!_GridCamera.pZoomedIn)
            {
                _GridCamera.Focus(cell == null ? null : cell.pPosition);
            }
            else if (cell != null)
            {
                _GridCamera.Follow(cell.pPosition, ROOM * _WordGrid!.pCellSize.X);
            }
        }
    }

    /// <summary>Shows the whole board and then calls back.</summary>
    public void ResetBoardFocus(Action? callback)
    {
        if (_GridCamera == null)
        {
            callback?.Invoke();
            return;
        }
        _GridCamera.Reset(callback);
    }

    /// <summary>Takes the tiles of this turn back to the hand at once.</summary>
    private void TakeBackTentativeTiles()
    {
        LetGoOfTile();
        NoteTakenBack();
        foreach (LetterTile tile in pTentativeTiles.ToArray())
        {
            SetTileToTray(tile, null);
        }
    }

    private void NoteTakenBack()
    {
        SetScoringLook(pTentativeTiles, false);
        SetScoringLook(mPlayedTiles, false);
        pTentativeTiles.ForEach(static tile => LetterTileRemovedFromBoard?.Invoke(tile));
    }
}
