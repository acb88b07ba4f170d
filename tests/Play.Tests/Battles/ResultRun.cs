using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>The way from the end of a battle through its results.</summary>
internal static class ResultRun
{
    /// <summary>The results that are on the screen.</summary>
    public static UiResultScreen Results => Finder.OfType<UiResultScreen>()!;

    private static bool IsWayOpen => IsSeen<UiResultScreenWin>() && Results._WinUi._OkBtn.pInteractableInHierarchy && UI._GlobalExclusiveUI == Results;

    public static bool IsSeen<T>() where T : UIBase
    {
        T? element = Finder.OfType<T>();
        return element != null && element.pVisibleInHierarchy;
    }

    /// <summary>Ends the battle and taps its end away.</summary>
    public static void End(this GameRun run, bool isWon)
    {
        if (!isWon)
        {
            Manager._UserCharacters.ForEach(static member => LeaveHealth(member, 0f));
        }
        Manager.GameOver(isWon);
        run.PlayUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible, "the way out");
        run.Hand.Tap(Manager._UiBattle!._EndTapWidget!);
    }

    /// <summary>Goes through a victory's results up to their buttons.</summary>
    public static UiResultScreenWin SeeVictory(this GameRun run)
    {
        run.PlayPastChests(static () => IsWayOpen, "the buttons");
        return Results._WinUi;
    }

    /// <summary>Leaves the results of a battle, whatever its end was, for the hub.</summary>
    public static void LeaveResults(this GameRun run)
    {
        run.PlayPastChests(static () => IsWayOpen || IsSeen<UiResultScreenLose>(), "the results");
        run.PlayUntil(
            () =>
            {
                if (IsSeen<UILimitedTimeSalePopup>())
                {
                    run.Hand.Tap(Finder.OfType<UILimitedTimeSalePopup>()!._CloseBtn);
                }
                return UI._GlobalExclusiveUI == Results;
            },
            "the end of an offer");
        run.Hand.Tap(Results._WinUi.pVisible ? Results._WinUi._OkBtn : Results._LoseUi._GiveUpBtn);
        run.PlayUntil(() => HubStage.Hub.pState is HubState.MAIN or HubState.LEVEL_SELECTION && run.IsSceneReady("Hub"), "the hub");
    }
}
