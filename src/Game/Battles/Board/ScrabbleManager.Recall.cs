using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Removal of tiles from the board: those of the current turn, or all.
public partial class ScrabbleManager
{
    /// <summary>Number of cells that stay visible around a placed tile, so that the player can continue the word.</summary>
    private const float VISIBLE_CELLS_AROUND_TILE = 2.6f;

    public bool BoardContainsTiles => mPlayedTiles.Count > 0;

    /// <summary>Moves the tiles of this turn back to the hand, one after another.</summary>
    public void SetActiveTilesToTray()
    {
        CancelDrag();
        NotifyTilesTakenBack();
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

    /// <summary>Removes the played tiles with an animation. The next word must cover the start cell again.</summary>
    public void ClearBoardTiles()
    {
        if (mTweenController != null)
        {
            mTweenController.StartRoutine(mTweenController.ClearBoard(mPlayedTiles));
        }
    }

    /// <summary>Zooms in on a cell with some space around it, or out to the whole board.</summary>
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
                _GridCamera.Follow(cell.pPosition, VISIBLE_CELLS_AROUND_TILE * _WordGrid!.pCellSize.X);
            }
        }
    }

    /// <summary>Zooms out to the whole board and then calls back.</summary>
    public void ResetBoardFocus(Action? callback)
    {
        if (_GridCamera == null)
        {
            callback?.Invoke();
            return;
        }
        _GridCamera.Reset(callback);
    }

    /// <summary>Returns the tiles of this turn to the hand at once, without an animation.</summary>
    private void TakeBackTentativeTiles()
    {
        CancelDrag();
        NotifyTilesTakenBack();
        foreach (LetterTile tile in pTentativeTiles.ToArray())
        {
            SetTileToTray(tile, null);
        }
    }

    private void NotifyTilesTakenBack()
    {
        SetScoringLook(pTentativeTiles, false);
        SetScoringLook(mPlayedTiles, false);
        pTentativeTiles.ForEach(static tile => LetterTileRemovedFromBoard?.Invoke(tile));
    }
}
