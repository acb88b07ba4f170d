/*
 * Translates battle and power-up events into widget states. The state of the whole panel follows
 * the turn, while the play button is also set by itself, because it depends on the tiles on the
 * board. Specials take a separate path through SetAiming, which changes only the tray, the buttons
 * panel and the mask. Initialize must have set mManager before a player's turn starts.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Enables the controls only during the player's turn.
public partial class UiScrabble
{
    protected override void OnInitialize()
    {
        base.OnInitialize();
        // These events are static and would keep a destroyed panel reachable, so each subscription
        // needs its counterpart in OnDestroyed.
        PowerUp.Initiated += OnPowerUpInitiated;
        PowerUp.Used += OnPowerUpEnded;
        PowerUp.Cancelled += OnPowerUpEnded;
        BattleManager.WaveStarted += OnWaveStarted;
        BattleManager.WaveEnded += Disable;
        BattleManager.AttackStarted += OnAttackStarted;
        BattleManager.UserTurnStarted += OnUserTurnStarted;
        BattleManager.SpecialInitiated += OnSpecialInitiated;
        BattleManager.SpecialEnded += OnSpecialEnded;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PowerUp.Initiated -= OnPowerUpInitiated;
        PowerUp.Used -= OnPowerUpEnded;
        PowerUp.Cancelled -= OnPowerUpEnded;
        BattleManager.WaveStarted -= OnWaveStarted;
        BattleManager.WaveEnded -= Disable;
        BattleManager.AttackStarted -= OnAttackStarted;
        BattleManager.UserTurnStarted -= OnUserTurnStarted;
        BattleManager.SpecialInitiated -= OnSpecialInitiated;
        BattleManager.SpecialEnded -= OnSpecialEnded;
    }

    private void OnPowerUpInitiated(PowerUp powerUp)
    {
        // Other power-ups need no target on the way, so the controls stay as they are.
        if (powerUp is TargetedPowerUp)
        {
            Disable();
        }
    }

    /// <summary>Enables the controls again, unless the power-up was cancelled because the turn is over.</summary>
    private void OnPowerUpEnded(PowerUp powerUp)
    {
        if (ScrabbleManager.pIsPlayerTurn)
        {
            pState = WidgetState.INTERACTIVE;
        }
    }

    private void OnWaveStarted(bool enemiesBegin)
    {
        // Must come before OnUserTurnStarted, which may enable the button again for tiles that
        // already lie on the board.
        SetPlayWordButtonInteractableState(false);
        if (enemiesBegin)
        {
            Disable();
        }
        else
        {
            OnUserTurnStarted();
        }
    }

    private void OnAttackStarted()
    {
        Disable();
        SetPlayWordButtonInteractableState(false);
    }

    private void OnUserTurnStarted()
    {
        // During autoplay the controls keep their previous state; without a battle instance,
        // autoplay counts as off.
        if (BattleManager.pInstance == null || !BattleManager.pInstance.pAutoplayLoop)
        {
            pState = WidgetState.INTERACTIVE;
            SetTileTrayButton();
            // Without tiles the button is left alone; the start of the wave or of the attack has
            // already disabled it.
            if (mManager.pTentativeTiles.Count > 0)
            {
                // These tiles were placed before the wave began.
                SetPlayWordButtonInteractableState(mManager.CheckIfValidMove());
            }
        }
    }

    private void OnSpecialInitiated(Character character) => SetAiming(true);

    private void OnSpecialEnded() => SetAiming(false);

    /// <summary>Disables the tray and the buttons while a special waits for its target.</summary>
    private void SetAiming(bool isAiming)
    {
        // The end of a special sets both parts to INTERACTIVE; their earlier states are not
        // remembered.
        WidgetState state = isAiming ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        SetState(_TrayGrid, state);
        SetState(_ButtonsPanel, state);
        if (_WordAreaMask != null)
        {
            _WordAreaMask.pVisible = isAiming;
        }
    }

    private void Disable() => pState = WidgetState.DISABLED;
}
