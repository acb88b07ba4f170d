using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>So many seconds victory or defeat may be shown before the player can go on without their end.</summary>
    private const float LONGEST_END = 10f;

    public UIWidget? _VictoryWidget;
    public UIWidget? _DefeatWidget;

    /// <summary>Takes the tap that leads on from the victory or defeat.</summary>
    public UIWidget? _EndTapWidget;
    public string _VictoryAnimParam = "victory";
    public string _DefeatAnimParam = "defeat";

    /// <summary>The player has seen enough of the victory or defeat.</summary>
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
        if (!IsSeen(_VictoryWidget) && !IsSeen(_DefeatWidget))
        {
            // The team was revived meanwhile.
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

    /// <summary>Lets the heroes rejoice who still stand.</summary>
    public void Cheer()
    {
        foreach (UiCharacterBattle figure in mUiCharactersBattle)
        {
            if (figure._Doll != null && figure.pCharacter!.pTeam == Team.PLAYER && !figure.pCharacter.pIsDead)
            {
                figure._Doll.Act("tCheer");
            }
        }
    }

    private static bool IsSeen(UIWidget? widget) => widget != null && widget.pVisible;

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
            CallLater(nameof(TriggerEndTapUI), LONGEST_END);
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
