using Veltrix.Ui;

namespace Brindlemoor.Battles;

// The pause button can be tapped at any time. During an attack, the settings open only when the player's next turn has begun.
public partial class UiBattle
{
    public UIWidget? _SettingWidget;

    /// <summary>Shows that the game will pause as soon as possible.</summary>
    public UIWidget? _PauseComesWidget;

    private Routine? mPause;

    /// <summary>Whether the game is paused: from the tap on the pause button until the settings are closed.</summary>
    public bool pIsPaused => mPause is { IsDone: false };

    /// <summary>World position of the buttons' lower edge.</summary>
    private float pButtonBottom => _SettingWidget == null ? pRectTransform.WorldRect.Top : _SettingWidget.pRectTransform.WorldRect.Y;

    protected override void UpdateStateInHierarchy()
    {
        base.UpdateStateInHierarchy();
        // The pause button stays enabled when the screen is disabled, except in the player's turn: then something else is open that
        // the player can close first.
        if (_SettingWidget != null && !ScrabbleManager.pIsPlayerTurn)
        {
            _SettingWidget.OnParentSetState(WidgetState.INTERACTIVE);
        }
    }

    private void RequestPause()
    {
        if (!pIsPaused && BattleManager.pInstance!.pBattle.Guard.Phase != BattlePhase.ENDED)
        {
            mPause = StartRoutine(Pause());
        }
    }

    private IEnumerator Pause()
    {
        // After a special in the middle of an attack the screen accepts input, too, but the battle goes on.
        bool CanOpenSettings() => pInteractableInHierarchy && ScrabbleManager.pIsPlayerTurn && !BattleManager.pInstance!.pIsTurnAnnounced;
        SetVisible(_PauseComesWidget, !CanOpenSettings());
        yield return Wait.Until(CanOpenSettings);
        SetVisible(_PauseComesWidget, false);
        GameSettings.DisplaySettings(isInBattle: true);
        // At first the loading gear is the exclusive screen, and one frame later the settings are. So wait until there is none for
        // two frames.
        for (int framesWithoutScreen = 0; framesWithoutScreen < 2; framesWithoutScreen = _GlobalExclusiveUI == null ? framesWithoutScreen + 1 : 0)
        {
            yield return null;
        }
    }

    private void CancelPause()
    {
        StopRoutine(mPause);
        SetVisible(_PauseComesWidget, false);
    }
}
