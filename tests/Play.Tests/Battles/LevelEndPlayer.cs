using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests.Battles;

/// <summary>How the player responds to a message.</summary>
public enum Answer
{
    TryAgain,
    GoBack,

    /// <summary>Ends the game as soon as something fails.</summary>
    Kill,
}

/// <summary>
/// A player who ends a level and returns to the hub, closing every screen and message on the way. The letters of the plan: L loses
/// the battle, R revives the party, W wins, S uses a skip ticket instead of playing.
/// </summary>
internal sealed class LevelEndPlayer(GameRun run, string plan, Fault? fault, Answer answer)
{
    private const float MaxIdleSeconds = 120f, MaxOfferSeconds = 10f;
    private const int MaxMessages = 8, MessagesUntilRepaired = 3;

    private int step;

    /// <summary>Seconds since the player last got further.</summary>
    private float idleSeconds;
    private int messages;
    private bool hasFailed;
    private string messageScene = "";

    public int Defeats { get; private set; }

    public int Victories { get; private set; }

    public int Revivals { get; private set; }

    /// <summary>Whether the game was closed or is back at the title, so that it has to be started again.</summary>
    public bool HasLeft { get; private set; }

    public static bool IsSkipping(string plan) => plan[0] == 'S';

    /// <summary>Plays until the hub is reached. Returns null, or what blocks the way.</summary>
    public string? Play()
    {
        run.Backend.Faults.RequestReceived += OnRequest;
        try
        {
            EndLevel();
            for (idleSeconds = 0f; idleSeconds < MaxIdleSeconds && !HasLeft; idleSeconds += 0.5f)
            {
                run.Hand.Wait(0.5f);
                if (answer == Answer.Kill && hasFailed)
                {
                    Revivals += Manager != null && Manager.pBattle.Guard.IsFighting ? 1 : 0;
                    HasLeft = true;
                }
                else if (run.IsSceneReady("Login"))
                {
                    HasLeft = true;
                    // A message in the hub may lead to the title, but one in the battle must not.
                    return messageScene == "Gameplay" ? "the battle was left for the title" : null;
                }
                else if (Finder.ByName("PfUILoadingGears") == null && TakeNextStep())
                {
                    idleSeconds = 0f;
                }
                else if (IsInHub() && idleSeconds > 5f)
                {
                    return null;
                }
            }
            UI? topScreen = UI._GlobalExclusiveUI;
            return HasLeft ? null : $"nothing moves in {run.Game.Scenes.Active.Name}, behind {(topScreen == null ? "nothing" : topScreen.Name)}";
        }
        finally
        {
            run.Backend.Faults.RequestReceived -= OnRequest;
        }
    }

    private bool IsInHub() => run.IsSceneReady("Hub")
        && HubStage.Hub.pState is HubState.MAIN or HubState.LEVEL_SELECTION
        && UI._GlobalExclusiveUI == null
        && Finder.ByName("PfUILoadingGears") == null;

    private void OnRequest(string path) => hasFailed |= fault is not null && path.Contains(fault.Path, StringComparison.OrdinalIgnoreCase);

    private void EndLevel()
    {
        char action = plan[step++];
        Defeats += action == 'L' ? 1 : 0;
        Victories += action == 'L' ? 0 : 1;
        if (action == 'S')
        {
            run.Hand.Tap(Finder.AllOfType<UiLevelDetailWidget>().First(static row => row._ButtonSkip.pVisibleInHierarchy)._ButtonSkip);
            return;
        }
        if (action == 'L')
        {
            Manager._UserCharacters.ForEach(static member => SetHealth(member, 0f));
        }
        Manager.GameOver(action == 'W');
    }

    /// <summary>Closes the current screen or message, or ends the revived battle. Returns false if there is nothing to do.</summary>
    private bool TakeNextStep()
    {
        UI? topScreen = UI._GlobalExclusiveUI;
        if (topScreen is UIErrorHandler or UIGenericDB)
        {
            Reply(topScreen);
            return messages <= MaxMessages;
        }
        if (run.CloseNotice() || run.OpenChest())
        {
            return true;
        }
        UIWidget? button = topScreen is UILimitedTimeSalePopup offer ? offer._CloseBtn
            : topScreen != null && topScreen == Results ? FindExitButton()
            : topScreen == null && Manager != null && Manager._UiBattle != null ? Manager._UiBattle._EndTapWidget
            : null;
        if (button != null && button.pInteractableInHierarchy && button.pVisibleInHierarchy)
        {
            run.Hand.Tap(button);
            return true;
        }
        if (topScreen == null && step < plan.Length && Manager != null && Manager.pBattle.Guard.IsPlayerTurn)
        {
            Revivals++;
            step++;
            EndLevel();
            return true;
        }
        return false;
    }

    private UIWidget? FindExitButton() => !IsSeen<UiResultScreenLose>() ? Results._WinUi._OkBtn
        : step < plan.Length && (Results._LoseUi._ReviveBtn.pInteractable || idleSeconds < MaxOfferSeconds) ? Results._LoseUi._ReviveBtn
        : Results._LoseUi._GiveUpBtn;

    /// <summary>Responds to a message. The services work again when the player retries, or has gone back often enough.</summary>
    private void Reply(UI message)
    {
        messageScene = run.Game.Scenes.Active.Name;
        if (answer == Answer.TryAgain || ++messages > MessagesUntilRepaired)
        {
            run.Backend.Faults.Clear();
        }
        string[] buttons = [answer == Answer.GoBack ? "No" : "Yes", "OKBtn", "OK"];
        run.Hand.Tap(buttons.Select(name => message.FindWidget(name)).First(static button => button != null && button.pVisible)!);
    }
}
