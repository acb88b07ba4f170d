using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Removal of tiles from the board: those of the current turn, or all.
public partial class ScrabbleManager
{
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

    /// <summary>Zooms in on a cell, unless the board is zoomed in already, or out to the whole board.</summary>
    public void ZoomBoard(bool zoom, Cell? cell = null)
    {
        if (!zoom)
        {
            ResetBoardFocus(null);
        }
        else if (_GridCamera != null && !_GridCamera.pZoomedIn && pBoardControlsEnabled)
        {
            _GridCamera.Focus(cell == null ? null : cell.pPosition);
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
