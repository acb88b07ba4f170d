using Veltrix.Ui;

namespace Brindlemoor.Battles;

// What the bar hears of power-ups and of the battle.
public partial class UiPowerUp
{
    private void Subscribe()
    {
        PowerUp.Invalid += OnInvalid;
        PowerUp.Initiated += ShowStarted;
        PowerUp.Used += OnEnded;
        PowerUp.Cancelled += OnEnded;
        PowerUp.UpdateReady += OnUpdateReady;
        BattleManager.WaveStarted += OnWaveStarted;
        BattleManager.WaveEnded += Disable;
        BattleManager.AttackStarted += Disable;
        BattleManager.UserTurnStarted += EnableUnlessLoop;
        BattleManager.SpecialInitiated += OnSpecialInitiated;
        BattleManager.SpecialEnded += EnableUnlessAutoplay;
        BattleManager.BattleRevived += EnableUnlessAutoplay;
    }

    private void Unsubscribe()
    {
        PowerUp.Invalid -= OnInvalid;
        PowerUp.Initiated -= ShowStarted;
        PowerUp.Used -= OnEnded;
        PowerUp.Cancelled -= OnEnded;
        PowerUp.UpdateReady -= OnUpdateReady;
        BattleManager.WaveStarted -= OnWaveStarted;
        BattleManager.WaveEnded -= Disable;
        BattleManager.AttackStarted -= Disable;
        BattleManager.UserTurnStarted -= EnableUnlessLoop;
        BattleManager.SpecialInitiated -= OnSpecialInitiated;
        BattleManager.SpecialEnded -= EnableUnlessAutoplay;
        BattleManager.BattleRevived -= EnableUnlessAutoplay;
    }

    /// <summary>Nothing can be chosen now: a started power-up is given up, and an open tray makes room for the board.</summary>
    private void Disable()
    {
        pState = WidgetState.DISABLED;
        SimulateCancel();
        if (_PowerUpTrayPanel != null && _PowerUpTrayPanel.IsActive)
        {
            ShowTray(false);
        }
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
            EnableUnlessLoop();
        }
    }

    private void EnableUnlessLoop()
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
        mIsReady = isReady;
        ShowReady();
    }

    private void ShowReady()
    {
        if (_ConfirmButton != null)
        {
            _ConfirmButton.pState = mIsReady && !mIsResting ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    /// <summary>The button appears where the power-up was tapped, and a double tap must not press it.</summary>
    private IEnumerator Rest()
    {
        mIsResting = true;
        yield return Wait.UnscaledSeconds(_ConfirmRest);
        mIsResting = false;
        ShowReady();
    }

    /// <summary>Tells of a started power-up, in place of the tray; with none the bar is as it was before.</summary>
    private void ShowStarted(PowerUp? powerUp)
    {
        bool isStarted = powerUp != null;
        SetVisible(_ConfirmButton, isStarted);
        SetVisible(_BackButton, isStarted);
        SetVisible(_PowerupDataPanelWidget, isStarted);
        SetVisible(_UpperMask, isStarted && powerUp!._TipLocation == PowerUp.TipLocation.UPPER);
        SetVisible(_LowerMask, isStarted && powerUp!._TipLocation == PowerUp.TipLocation.LOWER);
        if (powerUp == null)
        {
            return;
        }
        StopRoutine(mRest);
        mRest = StartRoutine(Rest());
        HideInvalidTip();
        ShowTray(false);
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
        ShowStarted(null);
        ShowTray(false);
        SetSelectedPowerups();
    }

    private void OnInvalid(PowerUp powerUp)
    {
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
        SetVisible(_InvalidTip, false);
    }
}
