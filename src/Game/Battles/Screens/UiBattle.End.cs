using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>Maximum seconds for the victory or defeat animation. After that the player can continue even if it has not ended.</summary>
    private const float MAX_END_SECONDS = 10f;

    public UIWidget? _VictoryWidget;
    public UIWidget? _DefeatWidget;

    /// <summary>Receives the tap that closes the victory or defeat message.</summary>
    public UIWidget? _EndTapWidget;
    public string _VictoryAnimParam = "victory";
    public string _DefeatAnimParam = "defeat";

    /// <summary>Raised when the player has dismissed the victory or defeat message.</summary>
    public event Action? OnGameEndTriggered;

    /// <summary>Called by the animations of victory and defeat at their end.</summary>
    public void TriggerEndTapUI()
    {
        CancelCalls(nameof(TriggerEndTapUI));
        if (_EndTapWidget == null)
        {
            TriggerGameEnd();
            return;
        }
        if (!IsVisible(_VictoryWidget) && !IsVisible(_DefeatWidget))
        {
            // The team has been revived meanwhile.
            return;
        }
        _EndTapWidget.pVisible = true;
        pState = WidgetState.INTERACTIVE;
    }

    public void ShowVictoryDisplay(bool show)
    {
        if (_VictoryWidget == null)
        {
            return;
        }
        _VictoryWidget.pVisible = show;
        if (show)
        {
            TriggerEndAnimation(_VictoryAnimParam);
            ScrabbleManager? board = ScrabbleManager.pInstance;
            GameManager? game = GameManager.pInstance;
            Disable(board == null ? null : board._UiScrabble);
            Disable(game == null ? null : game._UiPowerUp);
        }
    }

    public void ShowDefeatDisplay(bool show)
    {
        if (_DefeatWidget != null)
        {
            _DefeatWidget.pVisible = show;
            if (show)
            {
                TriggerEndAnimation(_DefeatAnimParam);
            }
        }
    }

    /// <summary>Lets all living team members cheer.</summary>
    public void Cheer()
    {
        foreach (UiCharacterBattle figure in mUiCharactersBattle)
        {
            if (figure._Doll != null && figure.pCharacter!.pTeam == Team.PLAYER && !figure.pCharacter.pIsDead)
            {
                figure._Doll.SetAnimationTrigger("tCheer");
            }
        }
    }

    private static bool IsVisible(UIWidget? widget) => widget != null && widget.pVisible;

    private static void Disable(UI? screen)
    {
        if (screen != null)
        {
            screen.pState = WidgetState.DISABLED;
        }
    }

    private void TriggerEndAnimation(string trigger)
    {
        if (TryGet(out GraphPlayer? animator))
        {
            animator.SetTrigger(trigger);
            CallLater(nameof(TriggerEndTapUI), MAX_END_SECONDS);
        }
        else
        {
            TriggerGameEnd();
        }
    }

    private void TriggerGameEnd()
    {
        CancelCalls(nameof(TriggerEndTapUI));
        SetVisible(_EndTapWidget, false);
        OnGameEndTriggered?.Invoke();
    }
}
