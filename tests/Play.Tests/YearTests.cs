/*
 * Plays through 365 simulated days against one running game and compares the boxes on the server
 * with the test's own counts. On each day played, TakeBonus takes the daily bonus, TryClaim
 * completes the missions and a challenge, and TakeChest opens the steps of the chest. SkipTime
 * moves the clock, and the time that the chest has used up is subtracted from the day so that the
 * days do not drift. Streak, played days, large boxes and challenges are counted independently of
 * the game and checked on the way or at the end.
 */
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Veltrix.Achievement;

namespace Play.Tests;

/// <summary>A year in which the player plays nearly every day. Each day must give its rewards exactly once.</summary>
public sealed class YearTests
{
    private const int Days = 365;

    /// <summary>The player stays away on one of this many days.</summary>
    private const int AbsenceInterval = 11;

    private static RewardManager Rewards => RewardManager.pInstance!;

    private static CrossOverEventManager Challenges => CrossOverEventManager.pInstance!;

    [Fact]
    public void Each_day_of_a_year_gives_its_rewards_once()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        run.WaitUntil(static () => RewardManager.pInstance != null && Rewards.pActiveMissions is not null && Challenges.IsEventStarted());
        int streak = 0;
        int playedDays = 0;
        int largeBoxes = 0;
        HashSet<(int Week, int Day)> availableChallenges = [];
        int claimedChallenges = 0;
        // The player never completes this mission.
        DailyMissionTask ignoredMission = Rewards.pActiveMissions!._ActiveMissions[0];
        for (int day = 0; day < Days; day++)
        {
            // With an interval of 11, the player is away on days 10, 21, 32 and so on up to 362.
            // These are 33 days, which leaves 332 played.
            if (day % AbsenceInterval == AbsenceInterval - 1)
            {
                // A missed day breaks the streak, so the next bonus must be that of day 1.
                streak = 0;
                run.SkipTime(TimeSpan.FromDays(1));
                continue;
            }
            playedDays++;
            // Counts from 1 to MaxDayCount and starts over: with a maximum of 5, a streak of 4
            // becomes 5, and 5 becomes 1.
            streak = (streak % DailyBonusAndPromo.pInstance!.MaxDayCount) + 1;
            TakeBonus(run, streak);
            List<DailyMissionTask> missions = Rewards.pActiveMissions!._ActiveMissions;
            Assert.Equal(DataManager.pInstance.GetMaxMissionsCount(), missions.Count);
            // Counting also does the claiming, because TryClaim runs for each mission except the
            // ignored one. The number claimed must then be one less than the number of missions.
            int claimed = missions.Count(mission => mission._TaskCode != ignoredMission._TaskCode && TryClaim(run, mission, Rewards.OnMissionRedeemed));
            Assert.Equal(missions.Count - 1, claimed);

            // The last two days of a week share the grand challenge.
            availableChallenges.Add((Challenges.GetCurrentWeek(), Math.Min(Challenges.GetCurrentDay(), 5)));
            // A challenge may be missing, already claimed or past its time, as on the second of
            // the days that share one. The set above holds such a pair of days once, so its size
            // is the number of claims expected at the end.
            DailyMissionTask? challenge = Challenges.pActiveMissions!._ActiveMissions.Find(static mission =>
                mission is { pTaskActive: true, pClaimed: false } && mission.mDailyTaskCooldownTimer > ServerTime.pCurrentTime);
            if (challenge is not null && TryClaim(run, challenge, static done => Challenges.SetClaimedStatus(done._TaskCode!)))
            {
                claimedChallenges++;
            }
            // TakeChest runs first and returns the time it has skipped, and the rest of the 24
            // hours follows. A chest that took 3 hours leaves 21.
            run.SkipTime(TimeSpan.FromDays(1) - TakeChest(run, ref largeBoxes));
            run.Hand.Wait(2f);
            // The coins on the screen must match the game's balance after all rewards of the day.
            Assert.Equal(Money.pGameCurrency, run.ReadCoins());
        }
        Assert.Equal(availableChallenges.Count, claimedChallenges);
        // Each step gives one box per played day, and none is opened, so the stored quantity must
        // equal the days played.
        foreach (DailyRewardLootBoxDetails step in DataManager.pInstance._DailyRewardLootBoxDetails)
        {
            Assert.Equal(playedDays, CountBoxes(run, step._Id));
        }
        Assert.Equal(largeBoxes, DataManager.pInstance._RewardsLootBoxDetails.Sum(box => CountBoxes(run, box._Id[0])));
        // The integer division gives 52, so at least 53 large boxes are needed. This keeps the
        // comparison above from passing with hardly any.
        Assert.True(largeBoxes > Days / 7, $"{largeBoxes}");
    }

    /// <summary>Returns how many boxes of a kind the server has stored for the player, who never opens one.</summary>
    private static int CountBoxes(GameRun run, int item) => run.Backend.State.QueryValue<int>($"SELECT sum(quantity) FROM inventory WHERE item = {item}");

    private static void TakeBonus(GameRun run, int day)
    {
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        bonus.GetDayCount();
        Assert.Equal(day, bonus.pDayCount);
        int achievement = bonus.GetBonusInfoForToday()!.AchID;
        // Asks for the same achievement twice. The first answer must contain one reward and the
        // second none, which shows that the server does not give the bonus again.
        for (int ask = 0; ask < 2; ask++)
        {
            AchievementReward[]? bonusRewards = null;
            // An answer that is not final leaves the variable null, so the wait below goes on
            // until the final one arrives.
            AchievementService.SetUserAchievementAndGetReward(
                achievement, (_, end, _, answer, _) => bonusRewards = end.IsFinal() ? answer as AchievementReward[] : null, null);
            run.WaitUntil(() => bonusRewards is not null);
            Assert.Equal(ask == 0 ? 1 : 0, bonusRewards!.Length);
            GameUtilities.AddRewards(bonusRewards, inUseRewardManager: false, inImmediateShow: true, "DailyBonus", "");
        }
        bonus.UpdateLastPlayedData();
        // Once the bonus is recorded, the day count is 0 until GetDayCount works it out again on
        // the next day played.
        Assert.Equal(0, bonus.pDayCount);
    }

    /// <summary>Completes a mission or challenge and claims its reward. Returns false while it is on cooldown.</summary>
    private static bool TryClaim(GameRun run, DailyMissionTask mission, Action<DailyMissionTask> onClaimed)
    {
        if (mission.pIsOnCooldown)
        {
            return false;
        }
        int target = mission._AchievementInfo!.pTargetValue;
        // Adds just the points still missing: with a target of 5 and 2 already counted, these are
        // 3.
        MissionSteps.Add(mission, points: target - mission.pTotalCounter);
        run.WaitUntil(() => mission.pTotalCounter >= target, mission._TaskCode!);
        // The list of redeemable achievements must be loaded again after the target is reached,
        // because the task to redeem is looked up in it.
        RedeemableAchievements.GetAchievements();
        run.WaitUntil(() => MissionRows.IsClaimable(mission), mission._TaskCode!);
        AchievementReward[]? rewards = null;
        UserAchievementTask task = RedeemableAchievements.FindAchievementTask(mission._TaskData!._AchievementTaskGroupId)!;
        RedeemableAchievements.RedeemReward(task, answer => rewards = answer);
        run.WaitUntil(() => rewards is not null);
        Assert.NotEmpty(rewards!);
        // The server's answer alone must end the claimable state, before the game is told about
        // the claim below.
        Assert.False(MissionRows.IsClaimable(mission));
        Rewards.OnClaimDailyTask(mission);
        // Missions and challenges record a claim in different places, so the caller supplies this
        // last step.
        onClaimed(mission);
        return true;
    }

    /// <summary>Claims each step of the daily chest when it unlocks, and the large box when it is full. Returns how long that took.</summary>
    private static TimeSpan TakeChest(GameRun run, ref int largeBoxes)
    {
        TimeSpan elapsed = TimeSpan.Zero;
        List<DailyRewardLootBoxDetails> steps = DataManager.pInstance._DailyRewardLootBoxDetails;
        for (int step = 0; step < steps.Count; step++)
        {
            // Two seconds more than the unlock time, so that the step is surely open when it is
            // checked.
            var wait = TimeSpan.FromSeconds(steps[step]._RewarUnlockTimer + 2);
            run.SkipTime(wait);
            elapsed += wait;
            run.Hand.Wait(1.2f);
            // The step that the game offers must be the one the loop has reached, and its cooldown
            // must be over.
            Assert.Equal((step, false), (RewardManager.GetDailyRewardIndex(), Rewards.pIsOnCooldown));
            bool isGranted = false;
            BoxClaims.ClaimStep(step, steps[step]._Id, given => isGranted = given);
            run.WaitUntil(() => isGranted);
            // Moves on to the next step only after the server has granted the box, or the index
            // checked in the next round would be wrong.
            Rewards.AdvanceStep(step);
        }
        if (RewardManager.IsParentLootBoxFull())
        {
            int index = RewardManager.GetParentLootBoxDetails().Index;
            bool isGranted = false;
            BoxClaims.ClaimLargeBox(index, RewardManager.GetParentLootBox(index)!._Id, given => isGranted = given);
            run.WaitUntil(() => isGranted);
            Rewards.AdvanceLargeBox(index);
            largeBoxes++;
            // Claiming must empty the large box, so that it fills from zero again on the following
            // days.
            Assert.Equal(0, RewardManager.GetParentLootBoxDetails().Progress);
        }
        return elapsed;
    }
}
