/*
 * Follows one player through four starts of the game, at 0, 5, 18 and 43 hours, and checks which
 * steps, missions and points each start finds. The runs share a folder, which carries the progress
 * over, and each is closed before the next begins. Open brings a run to the rewards screen,
 * TakeStep and Finish earn something there, and CloseDisplay takes the player past the box that a
 * reward opens. The expected points are built up along the way, so the order of the runs is fixed.
 */
using System.IO;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>What a day gives: the chest with its steps, missions, and the large box that fills from both.</summary>
public sealed class RewardDayTests
{
    [Fact]
    public void Each_day_has_its_chest_and_missions_and_nothing_is_given_twice()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-days-");
        string mission;
        int points;
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            UIRewards screen = Open(run);
            run.Show("rewards-day");
            TakeStep(run, screen, 0);
            run.Show("rewards-step");
            Assert.Equal(5, RewardManager.GetParentLootBoxDetails().Progress);

            DailyMissionTask task = RewardManager.pInstance!.pActiveMissions!._ActiveMissions[0];
            mission = task._TaskCode!;
            // Finishing gives no points yet. They come with the claim below, which is why the
            // total is worked out only after that.
            Finish(run, task);
            UITaskPreview row = FindRow(screen, task);
            run.Show("rewards-finished");
            int coins = Money.pGameCurrency;
            run.Hand.Tap(row._ClaimBtn!.Owner);
            CloseDisplay(run);
            Assert.True(Money.pGameCurrency > coins);
            // The 5 points of the first step, checked above, plus those of the mission.
            points = 5 + task._TaskData!._AchievementPoints;
            run.PlayUntil(() => RewardManager.GetParentLootBoxDetails().Progress == points, "the points");
            Assert.True(task.pIsOnCooldown);
            run.Show("rewards-rests", after: 4f);

            run.Hand.Tap(screen._AchievementTab.Owner);
            run.Show("achievements");
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(5)))
        {
            UIRewards screen = Open(run);
            // Five hours later one step is still taken and the points are kept, so the day has not
            // started anew.
            Assert.Equal((1, points), (RewardManager.GetDailyRewardIndex(), RewardManager.GetParentLootBoxDetails().Progress));
            Assert.True(RewardManager.pInstance!.pActiveMissions!._ActiveMissions.Single(task => task._TaskCode == mission).pIsOnCooldown);
            TakeStep(run, screen, 1);
            Assert.True(RewardManager.pInstance.pIsOnCooldown);
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(18)))
        {
            UIRewards screen = Open(run);
            // Passes both if the mission is listed and open again and if it has given way to
            // another.
            Assert.DoesNotContain(RewardManager.pInstance!.pActiveMissions!._ActiveMissions, task => task._TaskCode == mission && task.pIsOnCooldown);
            TakeStep(run, screen, 2);
            run.Show("rewards-all");
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(43)))
        {
            Open(run);
            // The three steps are used up by now, so an index of 0 without a cooldown means that a
            // new chest has begun.
            Assert.Equal((0, false), (RewardManager.GetDailyRewardIndex(), RewardManager.pInstance!.pIsOnCooldown));
        }
        folder.Delete(recursive: true);
    }

    private static UIRewards Open(GameRun run)
    {
        Assert.Null(new Newcomer(run).Start());
        run.PlayUntil(() => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null, "the missions");
        StateManager.pInstance!.SetState(HubState.REWARDS);
        run.PlayUntil(() => Finder.OfType<UIRewards>() != null && UI._GlobalExclusiveUI == null, "the rewards");
        run.Hand.Wait(0.5f);
        return Finder.OfType<UIRewards>()!;
    }

    /// <summary>
    /// Steps count from 0 and the index is that of the next one, so taking step 0 must leave the
    /// index at 1. The steps have to be taken in order.
    /// </summary>
    private static void TakeStep(GameRun run, UIRewards screen, int step)
    {
        run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[step]._IconBox.Owner);
        CloseDisplay(run);
        Assert.Equal(step + 1, RewardManager.GetDailyRewardIndex());
        run.Hand.Wait(4f);
    }

    private static void Finish(GameRun run, DailyMissionTask task)
    {
        for (int i = 0; i < task._AchievementInfo!.pTargetValue; i++)
        {
            MissionSteps.Add(task);
        }
        run.PlayUntil(() => task.pTotalCounter == task._AchievementInfo.pTargetValue, "the steps");
        // Asks for the rewards only after all steps are counted, since an earlier answer could not
        // contain the finished mission yet.
        RedeemableAchievements.GetAchievements();
        run.PlayUntil(() => MissionRows.IsClaimable(task), "the reward");
        run.Hand.Wait(0.2f);
    }

    private static UITaskPreview FindRow(UIRewards screen, DailyMissionTask task) =>
        (UITaskPreview)screen._DailyRewardsUI._UIMenu.pChildWidgets.Single(row => row.pData == task);

    private static void CloseDisplay(GameRun run)
    {
        // Waits for the box to appear before waiting for it to go. Otherwise the second wait would
        // end at once, before the box had opened.
        run.PlayUntil(() => Finder.OfType<UiRewardDisplay>() != null, "the box");
        run.PlayPastChests(() => Finder.OfType<UiRewardDisplay>() == null, "the end of the box");
    }
}
