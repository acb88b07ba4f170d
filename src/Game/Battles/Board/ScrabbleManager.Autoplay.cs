using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Autoplay: the game plays the player's turns, with a hidden tile in place of a word.
public partial class ScrabbleManager
{
    private static readonly LetterData AutoLetter = new() { _Name = "Autoplay", _Letter = '^', _Tier = 3 };

    private LetterTile? mAutoAttackTile;

    /// <summary>Switches autoplay on or off. A turn that is being played is finished first.</summary>
    public void SetAutoplay(bool active)
    {
        BattleManager? battle = BattleManager.pInstance;
        if (battle == null)
        {
            return;
        }
        if (!active)
        {
            battle.pAutoplayLoop = false;
            if (battle.pAutoplayActive && _UIGameplayControls != null)
            {
                _UIGameplayControls._AutoplayToggle.pState = WidgetState.DISABLED;
            }
            return;
        }
        if (GameData.pInstance!._AutoAttackWordMultiplier <= 0f)
        {
            return;
        }
        battle.pAutoplayLoop = true;
        if (!battle.pAutoplayActive)
        {
            // A console command may have set other values for an earlier turn.
            (battle.pAutoplayWordMultiplier, battle.pAutoplayAIDifficulty) = (null, null);
        }
        if (battle.pAutoplayActive || battle.pNormalPlayActive || !TryResolveTurn())
        {
            // Autoplay starts with the next turn.
            return;
        }
        battle.pAutoplayActive = true;
        UiScrabble.SetState(_UiScrabble, WidgetState.DISABLED);
        if (mTweenController == null)
        {
            PlayAutoTurn();
            return;
        }
        mTweenController.OnRecallEnded += PlayAfterRecall;
        SetActiveTilesToTray();
    }

    /// <summary>Plays one turn without a word from the player.</summary>
    public void AutoPlay()
    {
        if (!TryResolveTurn())
        {
            if (BattleManager.pInstance != null)
            {
                BattleManager.pInstance.pAutoplayActive = false;
            }
            return;
        }
        PlayAutoTurn();
    }

    private void PlayAutoTurn()
    {
        TakeBackTentativeTiles();
        LetterTile tile = CreateTile(AutoLetter._Name);
        tile.SetTileData(new TileData(AutoLetter));
        tile.pVisible = false;
        mAutoAttackTile = tile;
        mCurrentTurnWords.Clear();
        mCurrentTurnWords.Add(new WordData { _Tiles = [tile], _Word = "^", _IsValidWord = true });
        PlaceAutoTile(tile);
        SubmitTurn();
    }

    /// <summary>Removes the hidden tile after its attack.</summary>
    public void ClearAutoAttackTile()
    {
        if (mAutoAttackTile == null)
        {
            return;
        }
        mPlayedTiles.Remove(mAutoAttackTile);
        mAutoAttackTile.SetGridCell(null, false);
        _WordGrid!.RemoveWidget(mAutoAttackTile, destroy: false);
        Destroy(mAutoAttackTile.Owner);
        mAutoAttackTile = null;
    }

    private void PlayAfterRecall()
    {
        mTweenController!.OnRecallEnded -= PlayAfterRecall;
        // The battle may have ended during the recall.
        if (CurrentBattle is { Guard.Phase: BattlePhase.RESOLVING })
        {
            PlayAutoTurn();
        }
    }

    /// <summary>Places the hidden tile in the upper left cell or next to it. If these cells are taken, it is only positioned there.</summary>
    private void PlaceAutoTile(LetterTile tile)
    {
        Cell corner = _WordGrid!.GetCellByPosition(0, _WordGrid._GridSize.y - 1)!;
        if (corner._CurrentTile == null || corner._Neighbors.Exists(static neighbor => neighbor._CurrentTile == null))
        {
            SetTileToBoard(tile, corner);
        }
        else
        {
            _WordGrid.AddWidget(tile);
            tile.pPosition = corner.pPosition;
            pTentativeTiles.Add(tile);
        }
    }
}
