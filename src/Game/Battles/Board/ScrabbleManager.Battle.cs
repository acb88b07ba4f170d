using Veltrix.Ui;

namespace Brindlemoor.Battles;

// What the board hears of power-ups and of the battle, and whether it may play.
public partial class ScrabbleManager
{
    /// <summary>The rules' side of the battle; none where the board is played by itself.</summary>
    private static Battle? CurrentBattle => BattleManager.pInstance == null ? null : BattleManager.pInstance.pBattle;

    /// <summary>Whether the player may act; always, where the board is played by itself.</summary>
    public static bool pIsPlayerTurn => CurrentBattle is not { } battle || battle.Guard.IsPlayerTurn;

    /// <summary>Takes the player's turn, so that nothing else is played in it.</summary>
    private static bool TryTakeTurn() => CurrentBattle is not { } battle || battle.Guard.TryResolve();

    private void Subscribe()
    {
        PowerUp.Initiated += OnPowerUpInitiated;
        PowerUp.Used += OnPowerUpUsed;
        PowerUp.Cancelled += OnPowerUpCancelled;
        BattleManager.BattleEnded += OnBattleEnded;
        BattleManager.BattleRevived += OnBattleRevived;
    }

    private void Unsubscribe()
    {
        PowerUp.Initiated -= OnPowerUpInitiated;
        PowerUp.Used -= OnPowerUpUsed;
        PowerUp.Cancelled -= OnPowerUpCancelled;
        BattleManager.BattleEnded -= OnBattleEnded;
        BattleManager.BattleRevived -= OnBattleRevived;
    }

    private void OnPowerUpInitiated(PowerUp powerUp) => mTilesDraggable = false;

    private void OnPowerUpCancelled(PowerUp powerUp) => mTilesDraggable = true;

    /// <summary>A power-up that costs nothing costs the turn: what lies unchecked on the board goes back to the hand.</summary>
    private void OnPowerUpUsed(PowerUp powerUp)
    {
        mTilesDraggable = true;
        pPowerUpUsed = true;
        if (!powerUp._Free || !TryTakeTurn())
        {
            return;
        }
        TakeBackTentativeTiles();
        mCurrentTurnWords.Clear();
        if (BattleManager.pInstance != null)
        {
            BattleManager.pInstance.pNormalPlayActive = true;
        }
        SubmitTurn();
    }

    private void OnBattleEnded(bool won)
    {
        UiScrabble.SetState(_UiScrabble, WidgetState.DISABLED);
        SetGridStates(WidgetState.NOT_INTERACTIVE);
    }

    private void OnBattleRevived() => SetGridStates(WidgetState.INTERACTIVE);

    private void SetGridStates(WidgetState state)
    {
        UiScrabble.SetState(_WordGrid, state);
        UiScrabble.SetState(_TrayGrid, state);
    }
}
