using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests.Battles;

/// <summary>What the player does about a message.</summary>
public enum Answer
{
    TryAgain,
    GoBack,

    /// <summary>Ends the game as soon as something fails.</summary>
    Kill,
}

/// <summary>
/// A player who ends a level and wants back into the hub, past everything that is shown or asked. The letters of the plan: L
/// loses, R has the party revived, W wins, S takes a skip ticket.
/// </summary>
internal sealed class LevelEndPlayer(GameRun run, string plan, Fault? fault, Answer answer)
{
    private const float Patience = 120f, OfferPatience = 10f;
    private const int MostMessages = 8, MessagesUntilCured = 3;

    private int step;

    /// <summary>The seconds since something has last led on.</summary>
    private float waited;
    private int messages;
    private bool isHit;
    private string messageScene = "";

    public int Defeats { get; private set; }

    public int Victories { get; private set; }

    public int Revivals { get; private set; }

    /// <summary>The game is over or at the title: another one has to begin.</summary>
    public bool HasLeft { get; private set; }

    public static bool IsSkipping(string plan) => plan[0] == 'S';

    /// <summary>Tells what is in the way, if anything.</summary>
    public string? Play()
    {
        run.Backend.Faults.Asked += Hear;
        try
        {
            EndLevel();
            for (waited = 0f; waited < Patience && !HasLeft; waited += 0.5f)
            {
                run.Hand.Wait(0.5f);
                if (answer == Answer.Kill && isHit)
                {
                    Revivals += Manager != null && Manager.pBattle.Guard.IsFighting ? 1 : 0;
                    HasLeft = true;
                }
                else if (run.IsSceneReady("Login"))
                {
                    HasLeft = true;
                    // A message in the hub may lead here.
                    return messageScene == "Gameplay" ? "thrown out of the battle" : null;
                }
                else if (Finder.ByName("PfUILoadingGears") == null && GoOn())
                {
                    waited = 0f;
                }
                else if (IsBack() && waited > 5f)
                {
                    return null;
                }
            }
            UI? front = UI._GlobalExclusiveUI;
            return HasLeft ? null : $"nothing moves in {run.Game.Scenes.Active.Name}, behind {(front == null ? "nothing" : front.Name)}";
        }
        finally
        {
            run.Backend.Faults.Asked -= Hear;
        }
    }

    private bool IsBack() => run.IsSceneReady("Hub") && HubStage.Hub.pState is HubState.MAIN or HubState.LEVEL_SELECTION && UI._GlobalExclusiveUI == null && Finder.ByName("PfUILoadingGears") == null;

    private void Hear(string path) => isHit |= fault is not null && path.Contains(fault.Path, StringComparison.OrdinalIgnoreCase);

    private void EndLevel()
    {
        char what = plan[step++];
        Defeats += what == 'L' ? 1 : 0;
        Victories += what == 'L' ? 0 : 1;
        if (what == 'S')
        {
            run.Hand.Tap(Finder.AllOfType<UiLevelDetailWidget>().First(static row => row._ButtonSkip.pVisibleInHierarchy)._ButtonSkip);
            return;
        }
        if (what == 'L')
        {
            Manager._UserCharacters.ForEach(static member => LeaveHealth(member, 0f));
        }
        Manager.GameOver(what == 'W');
    }

    /// <summary>Presses what leads on; false when there is nothing.</summary>
    private bool GoOn()
    {
        UI? front = UI._GlobalExclusiveUI;
        if (front is UIErrorHandler or UIGenericDB)
        {
            Reply(front);
            return messages <= MostMessages;
        }
        if (run.CloseNotice() || run.OpenChest())
        {
            return true;
        }
        UIWidget? button = front is UILimitedTimeSalePopup offer ? offer._CloseBtn
            : front != null && front == Results ? FindWayOut()
            : front == null && Manager != null && Manager._UiBattle != null ? Manager._UiBattle._EndTapWidget
            : null;
        if (button != null && button.pInteractableInHierarchy && button.pVisibleInHierarchy)
        {
            run.Hand.Tap(button);
            return true;
        }
        if (front == null && step < plan.Length && Manager != null && Manager.pBattle.Guard.IsPlayerTurn)
        {
            Revivals++;
            step++;
            EndLevel();
            return true;
        }
        return false;
    }

    private UIWidget? FindWayOut() => !IsSeen<UiResultScreenLose>() ? Results._WinUi._OkBtn
        : step < plan.Length && (Results._LoseUi._ReviveBtn.pVisible || waited < OfferPatience) ? Results._LoseUi._ReviveBtn
        : Results._LoseUi._GiveUpBtn;

    /// <summary>The services are well again when the player asks anew, or has gone back often enough.</summary>
    private void Reply(UI message)
    {
        messageScene = run.Game.Scenes.Active.Name;
        if (answer == Answer.TryAgain || ++messages > MessagesUntilCured)
        {
            run.Backend.Faults.Clear();
        }
        string[] buttons = [answer == Answer.GoBack ? "No" : "Yes", "OKBtn", "OK"];
        run.Hand.Tap(buttons.Select(name => message.FindWidget(name)).First(static button => button != null && button.pVisible)!);
    }
}
