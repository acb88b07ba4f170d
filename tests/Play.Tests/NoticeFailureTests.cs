/*
 * Makes notices of the hub load late, fail to load or throw, and checks that the player is neither
 * stuck nor interrupted in the wrong place. Each test has its own HubStage, wins levels so that
 * more than letters is due, and uses NoticeRun.ReenterHub to start the notices again.
 */
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Notices that fail to load, or load too late.</summary>
public sealed class NoticeFailureTests
{
    [Fact]
    public void A_notice_that_loads_late_does_not_open_outside_the_hub()
    {
        using var stage = new HubStage();
        NoticeRun.WinLevels();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "pfuimonthlybonus"));
        NoticeRun.ReenterHub();
        stage.Run.WaitUntil(() => stage.Run.Backend.Faults.DelayedRequestCount > 0);
        // The player leaves the hub while the notice is still loading, so its arrival falls into
        // another state.
        HubStage.Hub.SetState(HubState.REWARDS);
        stage.Run.WaitUntil(() => stage.Run.Backend.Faults.DelayedRequestCount == 0);
        stage.Run.Hand.Wait(5f);
        Assert.Null(Finder.OfType<UIDailyBonus>());
        Assert.Null(Finder.ByName("PfUILoadingGears"));
        stage.Run.Backend.Faults.Clear();
        HubStage.Hub.SetState(HubState.MAIN);
        // The notice was only put off: it opens on the next return to the hub.
        stage.WaitFor<UIDailyBonus>();
    }

    [Fact]
    public void Notices_that_fail_to_load_are_skipped()
    {
        using var stage = new HubStage();
        NoticeRun.WinLevels();
        // The hub itself has loaded already; only its notices fail.
        NoticeRun.ReenterHub();
        UIDailyBonus firstNotice = stage.WaitFor<UIDailyBonus>();
        // Set only when the first notice is open, so that this one is shown and those after it
        // fail.
        foreach (string screen in (string[])["pfuicrossover", "pfuilimitedtimesale", "pfuinews", "pfuisolotitan"])
        {
            stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, screen));
        }
        firstNotice.Exit();
        stage.Run.WaitUntil(static () => Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted);
        Assert.Null(UI._GlobalExclusiveUI);
        Assert.Null(Finder.ByName("PfUILoadingGears"));
    }

    [Fact]
    public void A_notice_that_fails_does_not_stop_the_next_ones()
    {
        using var stage = new HubStage();
        NoticeRun.WinLevels();
        // Placed first, so that the daily bonus can appear only if the exception doesn't end the
        // whole list.
        Finder.OfType<CommonLevelBrm>()!._WaitList.Insert(0, new SceneObject("Broken").Add<BrokenNotice>().Owner);
        NoticeRun.ReenterHub();
        stage.WaitFor<UIDailyBonus>();
    }

    public sealed class BrokenNotice : UserNotifyBrm
    {
        protected override void OnWaitBeginImpl() => throw new InvalidOperationException("Nothing can be read.");
    }
}
