using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player who accepts or closes the notices shown in the hub.</summary>
internal static class NoticeRun
{
    /// <summary>Sets the player's progress as if the first levels of a land, and all earlier lands, were won. Beginners get only letters.</summary>
    public static void WinLevels(int levels = 5, int land = 0)
    {
        var progress = new PlayerProgress();
        progress.UpdateLandProgress(levels, land);
        progress.SavePlayerProgress(syncToServer: true);
    }

    /// <summary>Leaves the hub and returns to it, so that the notices start again.</summary>
    public static void ReenterHub()
    {
        HubStage.Hub.SetState(HubState.REWARDS);
        HubStage.Hub.SetState(HubState.MAIN);
    }

    /// <summary>Goes through all notices until the hub can be used. Returns the types of their screens.</summary>
    public static List<Type> PassNotices(this GameRun run)
    {
        List<Type> seenScreens = [];
        run.WaitUntil(() =>
        {
            Type? screen = UI._GlobalExclusiveUI == null ? null : UI._GlobalExclusiveUI.GetType();
            if (run.CloseNotice())
            {
                seenScreens.Add(screen!);
                return false;
            }
            return Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted && UI._GlobalExclusiveUI == null;
        });
        return seenScreens;
    }

    /// <summary>Goes through the notices until one of the given type is shown.</summary>
    public static void PassNoticesTo<T>(this GameRun run)
        where T : UI
        => run.WaitUntil(() => Finder.OfType<T>() != null || (run.CloseNotice() && Finder.OfType<T>() != null), typeof(T).Name);

    /// <summary>Accepts or closes the current notice. Returns false if there is none.</summary>
    public static bool CloseNotice(this GameRun run)
    {
        UI? screen = UI._GlobalExclusiveUI;
        CommonLevelBrm? level = Finder.OfType<CommonLevelBrm>();
        if (screen == null || level == null || level.pWaitListCompleted || HubStage.Hub.pState != HubState.MAIN)
        {
            return false;
        }
        if (screen is UIDailyBonus calendar)
        {
            run.Hand.Wait(0.5f);
            run.Hand.Tap(calendar._UIMenu.pChildWidgets.OfType<UIDailyBonusItem>().First(static day => day._ClaimButton.pVisible)._ClaimButton.Owner);
            run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
            run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
            return true;
        }
        if (screen._BackButton == null || !screen._BackButton.pVisible)
        {
            return false;
        }
        run.Hand.Tap(screen._BackButton);
        return true;
    }
}
