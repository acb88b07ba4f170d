/*
 * Checks that weekly challenges keep their progress, payment and deadlines right when a week ends,
 * the clock moves back, the game is killed, table rows vanish or a server call fails. Tests start
 * the game through Enter, which returns once the event manager reports a started event, and then
 * act through the shared manager and the simulated hand. The temporary folder holds the saved
 * game, so a test that starts two stages one after the other can carry state between them. Results
 * are read both from the client objects and from the backend's state.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;

namespace Play.Tests;

/// <summary>Weekly challenges when the clock, the server or the player behaves unexpectedly.</summary>
public sealed class ChallengeFailureTests : IDisposable
{
    /// <summary>
    /// Leaves 0.05 of a day, or 72 minutes, before day 14, so a skip of three hours crosses into
    /// the next week.
    /// </summary>
    private const double Sunday = 13.95;

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so tests don't share saved games.
    /// Dispose deletes the folder.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-challenge-");

    private static CrossOverEventManager Manager => CrossOverEventManager.pInstance!;

    /// <summary>
    /// Looks the list up again on each use, because the manager can replace its missions. Code that
    /// needs an earlier challenge must keep the object itself, as the tests do.
    /// </summary>
    private static List<DailyMissionTask> Challenges => Manager.pActiveMissions!._ActiveMissions;

    [Fact]
    public void When_a_new_week_begins_unfinished_challenges_restart_and_finished_ones_still_pay()
    {
        using HubStage stage = Enter(folder.FullName, CrossOverWeekTests.FindDay(Sunday));
        DailyMissionTask unfinished = Challenges[4];
        DailyMissionTask finished = Challenges[5];
        AddSteps(stage.Run, unfinished, 1);
        // Reaches exactly the target, so this challenge is finished but unclaimed when the week
        // ends, while the other has a single step.
        AddSteps(stage.Run, finished, finished._AchievementInfo!.pTargetValue);
        Assert.Equal(1, CountSteps(stage.Run, unfinished));
        stage.Run.SkipTime(TimeSpan.FromHours(3));
        // The client's list has to change first; the next wait then checks that the backend has
        // dropped the unfinished challenge's step as well.
        stage.Run.WaitUntil(() => !Challenges.Contains(finished));
        stage.Run.WaitUntil(() => CountSteps(stage.Run, unfinished) == 0);
        RedeemableAchievements.GetAchievements();
        stage.Run.Hand.Wait(2f);
        // Swaps the last slot repeatedly, since a single swap could miss the finished challenge by
        // luck. Its code must not come back while its reward is still waiting.
        for (int swap = 0; swap < 6; swap++)
        {
            Manager.GetNewMissionForSwapping(Challenges[5]);
            Assert.NotEqual(finished._TaskCode, Challenges[5]._TaskCode);
        }

        NoticeRun.WinLevels();
        NoticeRun.ReenterHub();
        stage.Run.PassNoticesTo<UICrossOverRewards>();
        stage.Run.Hand.Wait(0.5f);
        stage.Run.SaveScreenshot("last-week");
        // Read before the tap, so that the wait below can only end through a payment made after
        // it.
        int coins = Money.pGameCurrency;
        stage.Run.Hand.Tap(Finder.OfType<UICrossOverRewards>()!._BtnClaim.Owner);
        stage.Run.WaitUntil(() => Money.pGameCurrency > coins);
        // Claiming last week's reward must not mark a challenge of the new week as claimed.
        Assert.All(Challenges, static challenge => Assert.False(challenge.pClaimed));
    }

    /// <summary>The confirmation dialog was still open at midnight, or when the new week began.</summary>
    [Theory]
    [InlineData(7.95, 3, "swap")]
    [InlineData(8.9, 7 * 24, "gems")]
    public void Confirming_a_dialog_about_an_outdated_challenge_changes_nothing(double day, int hours, string question)
    {
        using HubStage stage = Enter(folder.FullName, CrossOverWeekTests.FindDay(day));
        // The day picks the boundary: 7.95 plus 3 hours is 8.075, the next day of the same week,
        // while 8.9 plus 7 days is 15.9, in the following week.
        Manager.OnClickCrossOverEvent();
        UIQuellaraCrossOver screen = stage.WaitFor<UIQuellaraCrossOver>();
        stage.Run.Hand.Tap(screen._IntroPopUp._BackButton!.Owner);
        stage.Run.Hand.Wait(0.3f);
        UICrossOverChallenge row = screen.pCrossOverChallengeList[0];
        stage.Run.Hand.Tap((question == "swap" ? row._SwapBtn : row._ExpiredButton).Owner);
        stage.Run.Hand.Wait(0.3f);
        // Time passes while the dialog is open, so its question now refers to a challenge from
        // before the skip.
        stage.Run.SkipTime(TimeSpan.FromHours(hours));
        // Lets the game react to the new time before the first challenge and the gems are
        // recorded. Otherwise the refresh itself would look like a change caused by the dialog.
        stage.Run.Hand.Wait(1.5f);
        (DailyMissionTask first, int gems) = (Challenges[0], Money.pCashCurrency);
        stage.Run.Tap("Yes");
        stage.Run.Hand.Wait(2f);
        // Compares object identity, so even a replacement with equal contents would fail the test.
        Assert.Same(first, Challenges[0]);
        Assert.Equal(gems, Money.pCashCurrency);
    }

    [Fact]
    public void Challenges_match_the_current_week_after_the_clock_is_set_back()
    {
        TimeSpan first = CrossOverWeekTests.FindDay(10.5);
        // Plays three weeks ahead and claims the fourth challenge there. The block closes this
        // stage before the clock is set back and the same folder is opened again.
        using (Enter(folder.FullName, first + TimeSpan.FromDays(21)))
        {
            Manager.SetClaimedStatus(Challenges[3]._TaskCode!);
        }
        FolderClocks.SetBack(folder.FullName);
        using (HubStage stage = Enter(folder.FullName, first))
        {
            Assert.False(Challenges[3].pClaimed);
            // Index 3 belongs to day 10 of the cycle (7 + 3), so at 10.5 its time must lie within
            // one day, with no trace of the 21 days.
            Assert.InRange(Manager.GetRemainingTimeForEvent(3), 0, 24 * 3600);
        }
    }

    [Fact]
    public void A_reward_that_was_paid_before_the_game_was_killed_is_not_paid_twice()
    {
        string copiedFolder = Path.Combine(folder.FullName, "left");
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        TimeSpan day = CrossOverWeekTests.FindDay(7.5);
        int coins;
        using (HubStage stage = Enter(playedFolder, day))
        {
            DailyMissionTask today = Challenges[0];
            AddSteps(stage.Run, today, today._AchievementInfo!.pTargetValue);
            RedeemableAchievements.GetAchievements();
            stage.Run.WaitUntil(() => MissionRows.IsClaimable(today));
            int before = stage.Run.ReadCoins();
            // Added only now, so that the setup above runs undisturbed. The server still pays, but
            // the client doesn't get the answer.
            stage.Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RedeemUserAchievementTaskReward"));
            RewardClaims.Claim(today);
            // The copy must be taken after the payment; copied earlier, it would hold a game that
            // was never paid.
            stage.Run.WaitUntil(() => stage.Run.ReadCoins() > before);
            coins = stage.Run.ReadCoins();
            // Copies while the stage is still running, so nothing that is written on an orderly
            // exit gets into the copy.
            KillTests.CopyAsKilled(playedFolder, copiedFolder);
        }
        using (HubStage stage = Enter(copiedFolder, day + TimeSpan.FromMinutes(5)))
        {
            stage.Run.Hand.Wait(2f);
            // The saved game never saw the answer, so the claim has to be recognised after the
            // restart, without a second payment.
            Assert.True(Challenges[0].pClaimed);
            Assert.Equal(coins, stage.Run.ReadCoins());
        }
    }

    [Fact]
    public void A_challenge_missing_from_the_tables_is_replaced_for_the_same_day()
    {
        using HubStage stage = Enter(folder.FullName, CrossOverWeekTests.FindDay(8.5));
        // Copies the codes into an array, as the list they come from is rebuilt below and the
        // comparison needs the old values.
        string[] codes = [.. Challenges.Select(static challenge => challenge._TaskCode!)];
        Manager.SetClaimedStatus(codes[0]);
        DateTime[] ends = [.. Challenges.Select(static challenge => challenge.mDailyTaskCooldownTimer)];
        DataManager.pInstance.GetCrossOverEventData()!.dataArray =
            [.. DataManager.pInstance.GetCrossOverEventData()!.dataArray.Where(row => row._TaskCode != codes[0] && row._TaskCode != codes[3])];
        // Without missions in memory, the next call has to build the list again, now from tables
        // that lack the first and fourth codes.
        Manager.pActiveMissions = null;
        Manager.GetEasterMissions();
        // Only positions 0 and 3 may get another code. The checks below require that the
        // replacements keep the difficulty, the end time and, for position 0, the claimed status.
        Assert.Equal([true, false, false, true, false, false], Challenges.Zip(codes, static (challenge, code) => challenge._TaskCode != code));
        Assert.Equal(
            [TaskDifficulty.EASY, TaskDifficulty.EASY, TaskDifficulty.EASY, TaskDifficulty.MEDIUM, TaskDifficulty.MEDIUM, TaskDifficulty.HARD],
            Challenges.Select(static challenge => challenge._TaskData!._TaskDifficulty));
        Assert.Equal(ends, Challenges.Select(static challenge => challenge.mDailyTaskCooldownTimer));
        Assert.True(Challenges[0].pClaimed);
    }

    [Theory]
    [InlineData("PurchaseItems", FaultKind.CutOff)]
    [InlineData("PurchaseItems", FaultKind.Error)]
    [InlineData("SetUserAchievementTask", FaultKind.CutOff)]
    [InlineData("SetUserAchievementTask", FaultKind.Error)]
    [InlineData("GetUserAchievementTask", FaultKind.Error)]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.CutOff)]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.Error)]
    public void An_expired_challenge_is_paid_and_rewarded_once_whatever_fails(string method, FaultKind kind)
    {
        using HubStage stage = Enter(folder.FullName, CrossOverWeekTests.FindDay(8.5));
        Manager.OnClickCrossOverEvent();
        UIQuellaraCrossOver screen = stage.WaitFor<UIQuellaraCrossOver>();
        stage.Run.Hand.Tap(screen._IntroPopUp._BackButton!.Owner);
        DailyMissionTask challenge = Challenges[0];
        ItemData item = Manager.GetCompletionItem(challenge)!;
        (int coins, int gems) = (stage.Run.ReadCoins(), Money.pCashCurrency);

        // Added after the screen is open and the balances are read, so the fault hits the
        // purchase, the progress update or the reward, depending on the row.
        stage.Run.Backend.Faults.Add(new Fault(kind, method));
        stage.Run.Hand.Tap(screen.pCrossOverChallengeList[0]._ExpiredButton.Owner);
        stage.Run.Hand.Wait(0.3f);
        stage.Run.Tap("Yes");
        // Reach has to return null here; the assertion fails with whatever else it returns.
        Assert.Null(new Newcomer(stage.Run).Reach(() => challenge.pClaimed));
        stage.Run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        stage.Run.Hand.Wait(2f);
        // Exact equality catches a repeated payment: a second reward would give 400 more coins
        // instead of 200.
        Assert.Equal(coins + 200, stage.Run.ReadCoins());
        Assert.Equal((gems - item.FinalCashCost, coins + 200), (Money.pCashCurrency, Money.pGameCurrency));
        // The bought item must be used up on the server too. One left over would mean that the
        // player paid for it without its being spent.
        Assert.Equal(0, stage.Run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {item.ItemID}"));
        Assert.Equal(QUEST_STATUS.CLAIMED, screen.pCrossOverChallengeList[0].pCurrentStatus);
    }

    [Fact]
    public void In_a_reward_week_an_expired_challenge_pays_at_once_too()
    {
        using HubStage stage = Enter(folder.FullName, CrossOverWeekTests.FindDay(1.5));
        // At day 1.5 the first challenge, which belongs to day 0, has already expired.
        DailyMissionTask challenge = Challenges[0];
        Manager.OnClickCrossOverEvent();
        UIQuellaraCrossOver screen = stage.WaitFor<UIQuellaraCrossOver>();
        stage.Run.Hand.Tap(screen._IntroPopUp._BackButton!.Owner);
        stage.Run.Hand.Tap(screen.pCrossOverChallengeList[0]._ExpiredButton.Owner);
        stage.Run.Hand.Wait(0.3f);
        stage.Run.Tap("Yes");
        stage.Run.WaitUntil(() => challenge.pClaimed);
        stage.Run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
    }

    public void Dispose() => folder.Delete(recursive: true);

    private static HubStage Enter(string folder, TimeSpan later)
    {
        var stage = new HubStage(folder, later);
        // Without this wait, the manager could still be null or have no missions when the test
        // first uses them.
        stage.Run.WaitUntil(static () => CrossOverEventManager.pInstance != null && Manager.IsEventStarted());
        return stage;
    }

    /// <summary>
    /// Returns only when the counter has risen by exactly the given steps, so callers can rely on
    /// the progress. A counter that overshoots would let the wait run out.
    /// </summary>
    private static void AddSteps(GameRun run, DailyMissionTask challenge, int steps)
    {
        int before = challenge.pTotalCounter;
        MissionSteps.Add(challenge, points: steps);
        run.WaitUntil(() => challenge.pTotalCounter == before + steps);
    }

    /// <summary>
    /// Asks the backend's table instead of the client's counter. It sums the rows of the
    /// challenge's task group without filtering by player.
    /// </summary>
    private static int CountSteps(GameRun run, DailyMissionTask challenge) =>
        run.Backend.State.QueryValue<int>($"SELECT sum(steps) FROM taskCount WHERE taskGroup = {challenge._TaskData!._AchievementTaskGroupId}");
}
