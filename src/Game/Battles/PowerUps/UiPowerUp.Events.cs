/*
 * Keeps the power-up bar in step with the battle and with the power-up in use. Static events of
 * PowerUp and BattleManager drive it: battle events enable or disable the bar, while Initiated
 * swaps the tray for the details of the started power-up and Used or Cancelled swaps it back. The
 * confirm button depends on two shared flags, mIsReady and mIsConfirmDelayed, and is updated when
 * either may free it. Subscribe runs on initialization and must be matched by Unsubscribe on
 * destruction.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Reactions to events of power-ups and of the battle.
public partial class UiPowerUp
{
    private void Subscribe()
    {
        PowerUp.Invalid += OnInvalid;
        PowerUp.Initiated += ShowActivePowerUp;
        PowerUp.Used += OnEnded;
        PowerUp.Cancelled += OnEnded;
        PowerUp.UpdateReady += OnUpdateReady;
        BattleManager.WaveStarted += OnWaveStarted;
        BattleManager.WaveEnded += Disable;
        BattleManager.AttackStarted += Disable;
        BattleManager.UserTurnStarted += EnableUnlessAutoplayLoop;
        BattleManager.SpecialInitiated += OnSpecialInitiated;
        BattleManager.SpecialEnded += EnableUnlessAutoplay;
        BattleManager.BattleRevived += EnableUnlessAutoplay;
    }

    /// <summary>
    /// Must mirror Subscribe line by line: the events are static and would otherwise keep calling
    /// this bar after its destruction.
    /// </summary>
    private void Unsubscribe()
    {
        PowerUp.Invalid -= OnInvalid;
        PowerUp.Initiated -= ShowActivePowerUp;
        PowerUp.Used -= OnEnded;
        PowerUp.Cancelled -= OnEnded;
        PowerUp.UpdateReady -= OnUpdateReady;
        BattleManager.WaveStarted -= OnWaveStarted;
        BattleManager.WaveEnded -= Disable;
        BattleManager.AttackStarted -= Disable;
        BattleManager.UserTurnStarted -= EnableUnlessAutoplayLoop;
        BattleManager.SpecialInitiated -= OnSpecialInitiated;
        BattleManager.SpecialEnded -= EnableUnlessAutoplay;
        BattleManager.BattleRevived -= EnableUnlessAutoplay;
    }

    /// <summary>Disables the bar, cancels a started power-up and closes the tray.</summary>
    private void Disable()
    {
        pState = WidgetState.DISABLED;
        // Reaches a power-up only while it listens to the buttons. Use removes its handlers before
        // raising Used, so a turn that ends at that point can't cancel the power-up being used.
        SimulateCancel();
        CloseTray();
    }

    private void OnSpecialInitiated(Character caster) => Disable();

    private void OnWaveStarted(bool enemiesBegin)
    {
        if (enemiesBegin)
        {
            Disable();
        }
        else
        {
            EnableUnlessAutoplayLoop();
        }
    }

    /// <summary>
    /// Leaves the state as it is during the autoplay loop, so a disabled bar stays disabled.
    /// </summary>
    private void EnableUnlessAutoplayLoop()
    {
        if (!BattleManager.pInstance!.pAutoplayLoop)
        {
            pState = WidgetState.INTERACTIVE;
        }
    }

    private void EnableUnlessAutoplay()
    {
        if (!BattleManager.pInstance!.pAutoplayActive)
        {
            pState = WidgetState.INTERACTIVE;
        }
    }

    private void OnUpdateReady(bool isReady)
    {
        // Remembered because the delay may still hold the button back; DelayConfirmButton applies
        // the value when it ends.
        mIsReady = isReady;
        UpdateConfirmButton();
    }

    private void UpdateConfirmButton()
    {
        if (_ConfirmButton != null)
        {
            // With a delay of 0.5 seconds, a power-up that is ready at once can be confirmed after
            // 0.5; one whose target is chosen after 0.8 can be confirmed immediately.
            _ConfirmButton.pState = mIsReady && !mIsConfirmDelayed ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    /// <summary>Disables the confirm button for a moment: it appears where the player tapped the power-up, and a double tap must not press it.</summary>
    private IEnumerator DelayConfirmButton()
    {
        mIsConfirmDelayed = true;
        yield return Wait.UnscaledSeconds(_ConfirmDelay);
        mIsConfirmDelayed = false;
        UpdateConfirmButton();
    }

    /// <summary>Shows the started power-up in place of the tray, or the normal bar if <paramref name="powerUp"/> is null.</summary>
    private void ShowActivePowerUp(PowerUp? powerUp)
    {
        bool isStarted = powerUp != null;
        SetVisible(_ConfirmButton, isStarted);
        SetVisible(_BackButton, isStarted);
        SetVisible(_PowerupDataPanelWidget, isStarted);
        SetVisible(_UpperMask, isStarted && powerUp!._TipLocation == PowerUp.TipLocation.UPPER);
        SetVisible(_LowerMask, isStarted && powerUp!._TipLocation == PowerUp.TipLocation.LOWER);
        // The button that opens the tray isn't restored here; callers follow up with
        // ShowTray(false).
        if (powerUp == null)
        {
            return;
        }
        // An older delay would end the new one early: with starts at 0 and 0.3 seconds, the button
        // would be enabled at 0.5 instead of 0.8.
        StopRoutine(mConfirmDelay);
        mConfirmDelay = StartRoutine(DelayConfirmButton());
        HideInvalidTip();
        ShowTray(false);
        // Must come after ShowTray(false), which makes this button visible.
        SetVisible(_ButtonPowerupTray, false);
        if (_PowerupIcon != null)
        {
            _PowerupIcon.pSprite = powerUp._Icon;
        }
        if (_TextPowerupTitle != null)
        {
            _TextPowerupTitle.Text = powerUp._Name;
        }
        if (_TextPowerupDescription != null)
        {
            _TextPowerupDescription.Text = powerUp._DescriptionText.GetLocalizedString();
        }
        if (_TextPowerupTip != null)
        {
            _TextPowerupTip.Text = powerUp._ValidTipTxt.GetLocalizedString();
        }
    }

    private void OnEnded(PowerUp powerUp)
    {
        ShowActivePowerUp(null);
        ShowTray(false);
        // Rebuilds the list for the new quantity, which Use has already lowered when it raises
        // Used; an item with none left becomes disabled.
        SetSelectedPowerups();
    }

    private void OnInvalid(PowerUp powerUp)
    {
        // Stops the timer of an earlier tip, which would otherwise hide the new one too soon.
        HideInvalidTip();
        if (_InvalidTip != null)
        {
            _InvalidTip.pText = powerUp._InvalidTipTxt.GetLocalizedString();
            mInvalidTip = StartRoutine(ShowInvalidTip());
        }
    }

    private IEnumerator ShowInvalidTip()
    {
        SetVisible(_InvalidTip, true);
        yield return Wait.Seconds(_InvalidTipDuration);
        SetVisible(_InvalidTip, false);
    }

    private void HideInvalidTip()
    {
        StopRoutine(mInvalidTip);
        // Needed because a stopped routine no longer reaches its own line that hides the tip.
        SetVisible(_InvalidTip, false);
    }
}
