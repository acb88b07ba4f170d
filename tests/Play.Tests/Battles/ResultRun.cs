using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>Helpers that play from the end of a battle through its result screens.</summary>
internal static class ResultRun
{
    /// <summary>The result screen that is shown now.</summary>
    public static UiResultScreen Results => Finder.OfType<UiResultScreen>()!;

    private static bool CanLeaveVictory => IsSeen<UiResultScreenWin>() && Results._WinUi._OkBtn.pInteractableInHierarchy && UI._GlobalExclusiveUI == Results;

    public static bool IsSeen<T>() where T : UIBase
    {
        T? element = Finder.OfType<T>();
        return element != null && element.pVisibleInHierarchy;
    }

    /// <summary>Ends the battle and taps to leave it.</summary>
    public static void End(this GameRun run, bool isWon)
    {
        if (!isWon)
        {
            Manager._UserCharacters.ForEach(static member => SetHealth(member, 0f));
        }
        Manager.GameOver(isWon);
        run.WaitUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible);
        run.Hand.Tap(Manager._UiBattle!._EndTapWidget!);
    }

    /// <summary>Plays through the results of a victory until their buttons can be used.</summary>
    public static UiResultScreenWin WaitForVictory(this GameRun run)
    {
        run.WaitAndOpenChestsUntil(static () => CanLeaveVictory);
        return Results._WinUi;
    }

    /// <summary>Leaves the results of a won or lost battle for the hub.</summary>
    public static void LeaveResults(this GameRun run)
    {
        run.WaitAndOpenChestsUntil(static () => CanLeaveVictory || (IsSeen<UiResultScreenLose>() && Results._LoseUi._GiveUpBtn.pInteractable));
        run.WaitUntil(
            () =>
            {
                if (IsSeen<UILimitedTimeSalePopup>())
                {
                    run.Hand.Tap(Finder.OfType<UILimitedTimeSalePopup>()!._CloseBtn);
                }
                return UI._GlobalExclusiveUI == Results;
            });
        run.Hand.Tap(Results._WinUi.pVisible ? Results._WinUi._OkBtn : Results._LoseUi._GiveUpBtn);
        run.WaitUntil(() => HubStage.Hub.pState is HubState.MAIN or HubState.LEVEL_SELECTION && run.IsSceneReady("Hub"));
    }
}
