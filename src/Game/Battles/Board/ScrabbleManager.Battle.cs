using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Reactions to power-ups and to the battle, and whether the player may act.
public partial class ScrabbleManager
{
    /// <summary>The battle that the rules run, or null if the board is used without one.</summary>
    private static Battle? CurrentBattle => BattleManager.pInstance == null ? null : BattleManager.pInstance.pBattle;

    /// <summary>Whether the player may act; always true without a battle.</summary>
    public static bool pIsPlayerTurn => CurrentBattle is not { } battle || battle.Guard.IsPlayerTurn;

    /// <summary>Starts to resolve the player's turn, so that nothing else can be played in it. Returns false if it is not the player's turn.</summary>
    private static bool TryResolveTurn() => CurrentBattle is not { } battle || battle.Guard.TryUsePlayerTurn();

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

    /// <summary>Ends the turn after a free power-up. Tiles that were placed but not played return to the hand.</summary>
    private void OnPowerUpUsed(PowerUp powerUp)
    {
        mTilesDraggable = true;
        pPowerUpUsed = true;
        if (!powerUp._Free || !TryResolveTurn())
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
