using Veltrix.Ui;

namespace Brindlemoor.Battles;

// The pause hears a tap at any time. While fighters act, the settings wait until the screen takes input again.
public partial class UiBattle
{
    public UIWidget? _SettingWidget;

    /// <summary>Tells that the pause was heard and comes.</summary>
    public UIWidget? _PauseComesWidget;

    private Routine? mPause;

    /// <summary>From the tap until the settings are closed.</summary>
    public bool pIsPaused => mPause is { IsDone: false };

    /// <summary>The lower edge of the buttons, in the world.</summary>
    private float pButtonLine => _SettingWidget == null ? pRectTransform.WorldRect.Top : _SettingWidget.pRectTransform.WorldRect.Y;

    protected override void UpdateStateInHierarchy()
    {
        base.UpdateStateInHierarchy();
        // In the player's own turn something else is open then, which also has the way back.
        if (_SettingWidget != null && !ScrabbleManager.pIsPlayerTurn)
        {
            _SettingWidget.OnParentSetState(WidgetState.INTERACTIVE);
        }
    }

    private void AskForPause()
    {
        if (!pIsPaused && BattleManager.pInstance!.pBattle.Guard.Phase != BattlePhase.ENDED)
        {
            mPause = StartRoutine(Pause());
        }
    }

    private IEnumerator Pause()
    {
        SetVisible(_PauseComesWidget, !pInteractableInHierarchy);
        yield return Wait.Until(() => pInteractableInHierarchy);
        SetVisible(_PauseComesWidget, false);
        GameSettings.DisplaySettings(isInBattle: true);
        // First the gear is modal that turns until they have come, and a frame later they are.
        for (int free = 0; free < 2; free = _GlobalExclusiveUI == null ? free + 1 : 0)
        {
            yield return null;
        }
    }

    private void ForgetPause()
    {
        StopRoutine(mPause);
        SetVisible(_PauseComesWidget, false);
    }
}
