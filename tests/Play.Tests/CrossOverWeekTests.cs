/*
 * Plays the weekly challenge event at chosen days of its four-week period, which FindDay converts
 * into a start offset for GameRun. Runs that share a user folder continue the same player's
 * progress, so later runs can check what earlier ones claimed or missed. Open starts the player
 * and shows the event screen, CompleteChallenge fulfils the first task and opens its reward
 * dialog, and CloseReward finishes the display after a claim. Challenges reads the active missions
 * from the event manager, so a screen's rows and the data behind them can be compared by index.
 */
using System.IO;
using Brindlemoor.Events;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The weekly challenges, their rewards and the change to a new week.</summary>
public sealed class CrossOverWeekTests
{
    [Fact]
    public void Each_week_has_new_challenges()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-week-");
        // Day 7.5 is the middle of the eighth day, the first day of the period's second week,
        // which has the normal rewards.
        TimeSpan first = FindDay(7.5);
        string[] codes;
        using (var run = new GameRun(userFolder: folder.FullName, later: first))
        {
            UIQuellaraCrossOver screen = Open(run);
            run.SaveScreenshot("challenges-intro");
            run.Hand.Tap(screen._IntroPopUp._BackButton!.Owner);
            run.SaveScreenshot("challenges");
            // The code identifies the task: answering "No" must keep it, "Yes" must replace it,
            // and afterwards the swap button is disabled.
            string before = Challenges[0]._TaskCode!;
            run.Hand.Tap(screen.pCrossOverChallengeList[0]._SwapBtn.Owner);
            run.SaveScreenshot("challenges-swap");
            run.Tap("No");
            run.Hand.Wait(0.3f);
            Assert.Equal(before, Challenges[0]._TaskCode);
            run.Hand.Tap(screen.pCrossOverChallengeList[0]._SwapBtn.Owner);
            run.Hand.Wait(0.3f);
            run.Tap("Yes");
            run.Hand.Wait(0.3f);
            Assert.NotEqual(before, Challenges[0]._TaskCode);
            Assert.Equal(WidgetState.DISABLED, screen.pCrossOverChallengeList[0]._SwapBtn.pState);
            // Fetched after the swap, because the list holds a different task at index 0 from then
            // on.
            DailyMissionTask today = Challenges[0];
            run.Hand.Tap(CompleteChallenge(run, screen)._BtnClaim.Owner);
            CloseReward(run);
            Assert.True(today.pClaimed);
            UICrossOverEventNotification.ShowNotification();
            UICrossOverEventNotification notice = run.WaitFor<UICrossOverEventNotification>();
            run.SaveScreenshot("challenges-notice");
            Assert.Equal((true, false), (notice._NormalRewardWidget.pVisible, notice._SiteRewardWidget.pVisible));
            codes = [.. Challenges.Select(static challenge => challenge._TaskCode!)];
        }
        // Two days later is the third day of the same week. The first task was claimed, the second
        // was missed, the third is today's and the fourth is still to come.
        using (var run = new GameRun(userFolder: folder.FullName, later: first + TimeSpan.FromDays(2)))
        {
            UIQuellaraCrossOver screen = Open(run);
            Assert.Equal(codes, Challenges.Select(static challenge => challenge._TaskCode!));
            Assert.Equal(
                [QUEST_STATUS.CLAIMED, QUEST_STATUS.EXPIRED, QUEST_STATUS.IN_PROGRESS, QUEST_STATUS.LOCKED],
                screen.pCrossOverChallengeList.Take(4).Select(static row => row.pCurrentStatus));
            Assert.True(screen.pCrossOverChallengeList[^1]._GrandQuestLockedWidget.pVisible);
            run.SaveScreenshot("challenges-expired");
            UICrossOverChallenge missed = screen.pCrossOverChallengeList[1];
            Assert.Equal((true, Challenges[1].GetDescription()), (missed._ExpiredTask.pVisibleInHierarchy, missed._ExpiredTask.pText));
            // Remembered so that the check below can show that opening the question costs nothing
            // before the player agrees.
            int gems = Money.pCashCurrency;
            run.Hand.Tap(missed._ExpiredButton.Owner);
            run.SaveScreenshot("challenges-gems");
            Assert.Equal(gems, Money.pCashCurrency);
            run.Tap("Yes");
            CloseReward(run);
            Assert.True(Challenges[1].pClaimed);

            // The clock was a day ahead and is corrected.
            ServerTime.AddOffsetTime(-TimeSpan.FromDays(1).TotalSeconds);
            // One day back from the third day is the second, which has index 1. The game has to
            // notice the change while it is running.
            run.WaitUntil(static () => Challenges.FindIndex(static challenge => challenge.pTaskActive) == 1);
            ServerTime.ResetOffsetTime();
        }
        // Day 14.5 lies in the following week, so the claims of the last two runs must not carry
        // over.
        using (var run = new GameRun(userFolder: folder.FullName, later: first + TimeSpan.FromDays(7)))
        {
            Open(run);
            Assert.All(Challenges, static challenge => Assert.False(challenge.pClaimed));
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void In_a_reward_week_a_guest_can_register_before_claiming()
    {
        // Day 0.5 is in the first week of a period, so the notice at the end shows the site reward
        // instead of the normal one.
        using var run = new GameRun(later: FindDay(0.5));
        UIQuellaraCrossOver screen = Open(run);
        run.Hand.Tap(screen._IntroPopUp._BackButton!.Owner);
        run.SaveScreenshot("reward-week");
        DailyMissionTask today = Challenges[0];
        UICrossOverRewards dialog = CompleteChallenge(run, screen);
        // The question about linking has to be assigned before the claim button is tapped, because
        // the next steps use it.
        dialog._AccountLinkingPopUp = run.Game.Assets.LoadBuiltIn<SceneObject>("PfAccountLinking");
        run.Hand.Tap(dialog._BtnClaim.Owner);
        run.SaveScreenshot("reward-week-linking");
        run.Hand.Tap(dialog._BtnLink.Owner);
        run.WaitUntil(() => LoginPopup.pInstance != null);
        // The dialog is hidden and not destroyed while the player registers. The same reference is
        // tapped again after returning.
        Assert.False(dialog.pVisible);
        run.SaveScreenshot("reward-week-register");
        UILoginRegisterCommon screens = LoginPopup.pInstance!._Screens;
        run.Hand.Tap(screens._BackButton!.Owner);
        run.WaitUntil(() => LoginPopup.pInstance == null);
        run.SaveScreenshot("reward-week-back");

        // Registered players can link another account in the same dialog.
        LoginManager.pLoginAsGuest = false;
        // With the guest flag switched off, the button that led to the login popup has to open the
        // account linking instead.
        run.Hand.Tap(dialog._BtnLink.Owner);
        UIAccountLinking linking = run.WaitFor<UIAccountLinking>();
        run.SaveScreenshot("reward-week-other-account");
        run.Hand.Tap(linking._BackButton!);
        run.Hand.Wait(0.5f);
        // Declining to link must not cost the reward: the claim goes on from here.
        run.Hand.Tap(dialog._BtnDontLink.Owner);
        CloseReward(run);
        Assert.True(today.pClaimed);
        UICrossOverEventNotification.ShowNotification();
        UICrossOverEventNotification notice = run.WaitFor<UICrossOverEventNotification>();
        Assert.Equal((false, true), (notice._NormalRewardWidget.pVisible, notice._SiteRewardWidget.pVisible));
    }

    /// <summary>Returns the time from the run's beginning to a day of the next four-week period. The first week of a period has its own rewards.</summary>
    internal static TimeSpan FindDay(double day)
    {
        // If 30.25 days have passed since the start date, the next period begins on day 56, so day
        // 7.5 gives 56 + 7.5 - 30.25 = 33.25 days. An elapsed time that is an exact multiple of 28
        // counts as the beginning of the next period.
        double elapsedDays = (GameRun.DefaultStart.UtcDateTime - new DateTime(2025, 1, 6)).TotalDays;
        return TimeSpan.FromDays((Math.Ceiling(elapsedDays / 28) * 28) + day - elapsedDays);
    }

    /// <summary>
    /// Looked up again at each use, so that it shows a swapped task or a new week. It needs a
    /// running event with active missions.
    /// </summary>
    private static List<DailyMissionTask> Challenges => CrossOverEventManager.pInstance!.pActiveMissions!._ActiveMissions;

    private static UIQuellaraCrossOver Open(GameRun run)
    {
        Assert.Null(new Newcomer(run).Start());
        // The manager and the event may come later than the player's arrival, and the click needs
        // both.
        run.WaitUntil(() => CrossOverEventManager.pInstance != null && CrossOverEventManager.pInstance.IsEventStarted());
        CrossOverEventManager.pInstance!.OnClickCrossOverEvent();
        return run.WaitFor<UIQuellaraCrossOver>();
    }

    /// <summary>Completes the first day's challenge and opens its reward.</summary>
    private static UICrossOverRewards CompleteChallenge(GameRun run, UIQuellaraCrossOver screen)
    {
        DailyMissionTask today = Challenges[0];
        // Adds the full target value at once, so a single step completes the task whichever one
        // the week has drawn.
        MissionSteps.Add(today, points: today._AchievementInfo!.pTargetValue);
        run.WaitUntil(() => today.pTotalCounter >= today._AchievementInfo.pTargetValue);
        // The counter has to reach its target before the achievements are fetched, since the row
        // turns to COMPLETED on their account.
        RedeemableAchievements.GetAchievements();
        run.WaitUntil(() => screen.pCrossOverChallengeList[0].pCurrentStatus == QUEST_STATUS.COMPLETED);
        run.SaveScreenshot("challenges-done");
        run.Hand.Tap(screen.pCrossOverChallengeList[0]._CompletedWidget.Owner);
        UICrossOverRewards rewards = run.WaitFor<UICrossOverRewards>();
        run.SaveScreenshot("challenges-reward");
        return rewards;
    }

    private static void CloseReward(GameRun run)
    {
        // The display must have appeared before its absence means anything. Without this wait the
        // next one could end at once.
        run.WaitUntil(() => Finder.OfType<UiRewardDisplay>() != null);
        run.WaitAndOpenChestsUntil(() => Finder.OfType<UiRewardDisplay>() == null);
    }
}
