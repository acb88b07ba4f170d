/*
 * Plays the rewards screen of a running game by taps and direct calls, then checks the managers,
 * the stored wallet and inventory, and the texts on the screen. The usual path is Open, which
 * starts the player and shows the screen, then CompleteMission or TakeStep, a tap on a claim
 * button, and CloseDisplay. Tests about elapsed time or a killed game start several runs one after
 * another, and what one run saved in its user folder is what the next one finds. Task objects
 * belong to a single run, so only codes and numbers are carried over.
 */
using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The rewards of a day: the daily chest with its steps, the missions, and the large box that fills from both.</summary>
public sealed class DailyRewardTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no two cases share saved
    /// progress.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-days-");

    /// <summary>
    /// Reads the list anew on each access, so it follows a replaced pActiveMissions and a new run.
    /// It throws while the manager or its missions are null, which is why Open waits for both.
    /// </summary>
    private static List<DailyMissionTask> Missions => RewardManager.pInstance!.pActiveMissions!._ActiveMissions;

    /// <summary>
    /// The runs are disposed inside the test methods, before xUnit calls this, so the folder is no
    /// longer in use by a game when it is deleted.
    /// </summary>
    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void Each_day_has_its_chest_and_missions_and_nothing_is_given_twice()
    {
        // Declared outside the runs because they are compared after a restart, when the task
        // object of the first run is no longer in the list.
        string mission;
        int points;
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            UIRewards screen = Open(run);
            run.SaveScreenshot("rewards-day");
            TakeStep(run, screen, 0);
            run.SaveScreenshot("rewards-step");
            // The first chest step alone brings 5 points. The expected total further down starts
            // from this number.
            Assert.Equal(5, RewardManager.GetParentLootBoxDetails().Progress);

            DailyMissionTask task = RewardManager.pInstance!.pActiveMissions!._ActiveMissions[0];
            mission = task._TaskCode!;
            CompleteMission(run, task);
            UITaskPreview row = FindRow(screen, task);
            run.SaveScreenshot("rewards-finished");
            // Read before the tap. Only an increase is required here, since the exact amounts are
            // checked for each row of the table in the next test.
            int coins = Money.pGameCurrency;
            run.Hand.Tap(row._ClaimBtn!.Owner);
            CloseDisplay(run);
            Assert.True(Money.pGameCurrency > coins);
            // The chest step and the mission fill the same box: a mission worth 10 points would
            // bring it to 15.
            points = 5 + task._TaskData!._AchievementPoints;
            run.WaitUntil(() => RewardManager.GetParentLootBoxDetails().Progress == points);
            Assert.True(task.pIsOnCooldown);
            // The row is searched again at each poll, so a row rebuilt after the claim is found
            // too. A digit in the text shows that the timer has begun to count.
            run.WaitUntil(() => FindRow(screen, task)._RefreshTimer!.pText.Any(char.IsDigit));
            Assert.False(FindRow(screen, task)._RewardsPreview!.pVisible);
            run.SaveScreenshot("rewards-rests", after: 4f);

            run.Hand.Tap(screen._AchievementTab.Owner);
            run.SaveScreenshot("achievements");
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(5)))
        {
            UIRewards screen = Open(run);
            Assert.Equal((1, points), (RewardManager.GetDailyRewardIndex(), RewardManager.GetParentLootBoxDetails().Progress));
            // Single also fails if the mission is missing or listed twice, so this checks that the
            // claimed mission survived the restart and still rests.
            Assert.True(RewardManager.pInstance!.pActiveMissions!._ActiveMissions.Single(task => task._TaskCode == mission).pIsOnCooldown);
            // This works only if the chest can be opened again in this run, although the mission
            // claimed in the first run is still on its cooldown.
            TakeStep(run, screen, 1);
            Assert.True(RewardManager.pInstance.pIsOnCooldown);
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(18)))
        {
            UIRewards screen = Open(run);
            // Passes in both valid cases: the mission was replaced by another, or it is listed
            // again with its cooldown over.
            Assert.DoesNotContain(RewardManager.pInstance!.pActiveMissions!._ActiveMissions, task => task._TaskCode == mission && task.pIsOnCooldown);
            TakeStep(run, screen, 2);
            run.SaveScreenshot("rewards-all");
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(43)))
        {
            Open(run);
            // The index stood at 3 after the last step, so 0 means that the chest has started
            // again from its first step.
            Assert.Equal((0, false), (RewardManager.GetDailyRewardIndex(), RewardManager.pInstance!.pIsOnCooldown));
        }
    }

    /// <summary>Completes every mission of the table, three at a time, and then every challenge.</summary>
    [Fact]
    public void Every_mission_pays_what_it_promises_when_its_last_step_is_done()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = Open(run);
        DataManager tables = DataManager.pInstance!;
        // Chunk keeps the remainder: 7 rows would give groups of 3, 3 and 1, so the last rows are
        // tested as well.
        foreach (DailyRewardsStatsImportData[] rows in DataManager.GetRows(tables.GetDailyRewardsData()).Chunk(3))
        {
            // The list is set by hand so that each row of the table gets its turn, whichever
            // missions the game had picked for this player.
            RewardManager.pInstance!.pActiveMissions = new ActiveDailyMissionTasks
            {
                _ActiveMissions = [.. rows.Select(static row => new DailyMissionTask(row))],
            };
            FinishAll(Missions);
            // Leaving the screen and coming back shows rows for the new list. FindRow matches a
            // row by its task object, and these tasks were created after the screen was opened.
            StateManager.pInstance!.SetState(HubState.MAIN);
            run.Hand.Wait(0.5f);
            screen = GoToRewards(run);
            // The loop runs over a copy, so a claim may change the list of missions without
            // breaking the enumeration.
            foreach (DailyMissionTask mission in Missions.ToArray())
            {
                AssertReward(mission, () =>
                {
                    run.Hand.Tap(FindRow(screen, mission)._ClaimBtn!.Owner);
                    CloseDisplay(run);
                });
            }
        }
        DateTime cooldownEnd = ServerTime.pCurrentTime.AddDays(1);
        List<DailyMissionTask> challenges =
            [.. DataManager.GetRows(tables.GetCrossOverEventData()).Select(row => new DailyMissionTask(row) { mDailyTaskCooldownTimer = cooldownEnd })];
        CrossOverEventManager.pInstance!.pActiveMissions = new ActiveDailyMissionTasks { _ActiveMissions = challenges };
        FinishAll(challenges);
        challenges.ForEach(challenge => AssertReward(challenge, () =>
        {
            // Challenges are redeemed by a direct call instead of a tap on a row. The argument of
            // the callback is ignored, so it is the comparison of the wallet that tells whether
            // the reward was right.
            bool isGiven = false;
            RedeemableAchievements.RedeemReward(RedeemableAchievements.FindAchievementTask(challenge._TaskData!._AchievementTaskGroupId)!, _ => isGiven = true);
            run.WaitUntil(() => isGiven);
        }));

        // Stops one step before the end, checks that nothing can be claimed yet, then adds the
        // last step and checks that everything can. With a _Count of 5 that is 4 points, then 1.
        void FinishAll(List<DailyMissionTask> missions)
        {
            // The table and the achievement must agree on the target, because the steps below are
            // counted from the table.
            missions.ForEach(static mission => Assert.Equal(mission._TaskData!._Count, mission._AchievementInfo!.pTargetValue));
            // A mission with a _Count of 1 has nothing to add before its last step, so it is left
            // out here and its counter must still be 0.
            missions.FindAll(static mission => mission._TaskData!._Count > 1).ForEach(static mission =>
                MissionSteps.Add(mission, points: mission._TaskData!._Count - 1));
            LoadProgress(missions, stepsLeft: 1);
            Assert.DoesNotContain(missions, MissionRows.IsClaimable);
            missions.ForEach(static mission => MissionSteps.Add(mission));
            LoadProgress(missions, stepsLeft: 0);
            Assert.All(missions, static mission => Assert.True(MissionRows.IsClaimable(mission), mission._TaskCode));
        }

        // Waits for the counters first and fetches the achievements afterwards, so the fetch can't
        // return a state from before the steps. UpdateProgress comes last, when the fetched values
        // are there.
        void LoadProgress(List<DailyMissionTask> missions, int stepsLeft)
        {
            // With a _Count of 5 and stepsLeft at 1 the counter must be exactly 4. A counter that
            // overshoots never matches, and the wait fails.
            run.WaitUntil(() => missions.TrueForAll(mission => mission.pTotalCounter == mission._TaskData!._Count - stepsLeft));
            bool isFetched = false;
            // Attached before the request, so that even an immediate answer is noticed.
            RedeemableAchievements.OnGetAchievmentStatus += () => isFetched = true;
            RedeemableAchievements.GetAchievements();
            run.WaitUntil(() => isFetched);
            missions.ForEach(static mission => mission.UpdateProgress());
        }

        static void AssertReward(DailyMissionTask mission, Action claim)
        {
            DailyRewardsStatsImportData row = mission._TaskData!;
            // Pairs kinds and amounts by position and adds up repeated kinds: COINS, GEMS, COINS
            // with 50, 2, 10 gives 60 coins and 2 gems. A kind that is not in the row gives 0, so
            // the wallet must then stay unchanged.
            int PromisedAmount(string kind) =>
                row._TaskRewardType.Zip(row._RewardAmount).Where(reward => reward.First == kind).Sum(static reward => reward.Second);
            (int coins, int gems) = (Money.pGameCurrency, Money.pCashCurrency);
            claim();
            // The task code is the same on both sides. It is there so that a failure names the
            // mission.
            Assert.Equal(
                (row._TaskCode, coins + PromisedAmount("COINS"), gems + PromisedAmount("GEMS")), (row._TaskCode, Money.pGameCurrency, Money.pCashCurrency));
        }
    }

    [Fact]
    public void A_reward_whose_response_was_lost_can_be_claimed_once()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = Open(run);
        string mission = Missions[0]._TaskCode!;
        CompleteMission(run, Missions[0]);
        // The first fault is limited to one call, while the second has no count and stays until
        // Clear. The claim therefore ends in the error dialog instead of being settled by a
        // repeated request.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RedeemUserAchievementTaskReward", Times: 1));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "RedeemUserAchievementTaskReward"));
        run.Hand.Tap(FindRow(screen, Missions[0])._ClaimBtn!.Owner);
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, seconds: 200f);
        // Cleared only once the dialog is up, so that the claim has visibly failed, and before it
        // is answered, so that the next requests reach a working backend.
        run.Backend.Faults.Clear();
        run.Tap("No");
        StateManager.pInstance!.SetState(HubState.MAIN);
        run.Hand.Wait(1f);

        screen = GoToRewards(run);
        // Searched by its code, because the list may hold another object for the same mission by
        // now, and FindRow needs the current one.
        DailyMissionTask task = Missions.Find(task => task._TaskCode == mission)!;
        run.Hand.Tap(FindRow(screen, task)._ClaimBtn!.Owner);
        CloseDisplay(run);
        run.Hand.Wait(1f);
        Assert.True(task.pIsOnCooldown);
        // Compares the single stored wallet with the coins in the game. A reward that was counted
        // twice on only one side would show up as a difference.
        Assert.Equal(Assert.Single(run.Backend.State.Query($"SELECT coins FROM wallet", static row => row.GetInt32(0))), Money.pGameCurrency);
    }

    [Fact]
    public void The_large_box_opens_its_chest_but_none_of_the_players_seals()
    {
        using var stage = new HubStage();
        // The first id of the box is a chest that is opened at once, the second a seal that the
        // player keeps.
        RewardLootBoxDetails box = DataManager.pInstance._RewardsLootBoxDetails[0];
        (int chest, int seal) = (box._Id[0], box._Id[1]);
        // The player must already own seals, otherwise it would not show if the box opened those
        // too.
        stage.Run.GiveGifts(0, new ItemAmount(seal, 4));
        // Counted after the gifts, so only the seals from the box can raise the number.
        int seals = Count(seal);
        RewardManager.pInstance!.UpdateParentLootBoxPoints(box._MaxAchievementPoints);
        RewardManager.pInstance.OnHandleClaimReward(0);
        stage.Run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
        stage.Run.SaveScreenshot("large-box", after: 4f);
        CloseDisplay(stage.Run);
        // The chest is opened while CloseDisplay runs, so none is left, whereas the seals have
        // grown in number.
        Assert.Equal(0, Count(chest));
        Assert.True(Count(seal) > seals);

        // Sums over the rows of the item, so the result doesn't depend on how its quantity is
        // split among them.
        int Count(int item) => stage.Run.Backend.State.QueryValue<int>($"SELECT sum(quantity) FROM inventory WHERE item = {item}");
    }

    [Fact]
    public void Closing_the_game_while_a_reward_is_shown_keeps_its_points()
    {
        string killedFolder = Path.Combine(folder.FullName, "left");
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        int points;
        using (var run = new GameRun(userFolder: playedFolder))
        {
            UIRewards screen = Open(run);
            DailyMissionTask task = Missions[0];
            points = task._TaskData!._AchievementPoints;
            CompleteMission(run, task);
            run.Hand.Tap(FindRow(screen, task)._ClaimBtn!.Owner);
            run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
            // The copy is made while the reward is still displayed, before the player has closed
            // it.
            run.Hand.Wait(1f);
            // Copies the folder of a run that is still alive, so the copy lacks whatever the game
            // would write later or on a normal exit.
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        using (var run = new GameRun(userFolder: killedFolder))
        {
            Open(run);
            // No chest step was taken in this test, so the points of the mission are the whole
            // progress.
            Assert.Equal(points, RewardManager.GetParentLootBoxDetails().Progress);
            Assert.Single(Missions, static task => task.pIsOnCooldown);
        }
    }

    [Fact]
    public void Cooldowns_end_although_the_clock_was_set_back()
    {
        // The cooldowns begin on a clock that is 400 days ahead. If their ends were compared as
        // plain dates after the clock is set back, they would last for more than a year.
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromDays(400)))
        {
            UIRewards screen = Open(run);
            CompleteMission(run, Missions[0]);
            run.Hand.Tap(FindRow(screen, Missions[0])._ClaimBtn!.Owner);
            CloseDisplay(run);
            run.Hand.Wait(4f);
            // The claimed mission rests, so the swap uses one that doesn't. Afterwards exactly one
            // mission may be on cooldown, which the next run checks.
            run.Hand.Tap(FindRow(screen, Missions.First(static task => !task.pIsOnCooldown))._SwapBtn!.Owner);
            TakeStep(run, screen, 0);
        }
        FolderClocks.SetBack(folder.FullName);
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Open(run);
            // Mind the two values: IsSwapTaskOnCooldown is expected to be false soon after a swap
            // and true 13 hours later, the reverse of pIsOnCooldown beside it.
            Assert.Equal((false, true), (RewardManager.IsSwapTaskOnCooldown(), RewardManager.pInstance!.pIsOnCooldown));
            Assert.Single(Missions, static task => task.pIsOnCooldown);
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromHours(13)))
        {
            Open(run);
            Assert.Equal((true, false), (RewardManager.IsSwapTaskOnCooldown(), RewardManager.pInstance!.pIsOnCooldown));
            Assert.DoesNotContain(Missions, static task => task.pIsOnCooldown);
        }
    }

    /// <summary>The computer slept while the missions were shown, so two cooldowns end at the same time.</summary>
    [Fact]
    public void Missions_are_replaced_after_their_cooldown()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        Open(run);
        // Copied to an array, so the comparison at the end still has the old tasks after the list
        // has changed.
        DailyMissionTask[] finishedMissions = [.. Missions.Take(2)];
        // Calls the handler directly, so both cooldowns begin together without a claim on the
        // screen.
        Array.ForEach(finishedMissions, RewardManager.pInstance!.OnMissionRedeemed);
        run.SkipTime(TimeSpan.FromHours(13));
        run.Hand.Wait(1f);
        Assert.Empty(Missions.Intersect(finishedMissions));
    }

    [Fact]
    public void Each_level_of_an_achievement_shows_its_own_text()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        Assert.Null(new Newcomer(run).Start());
        // Twelve heroes are enough for the levels of 1 and 10 but not for the one of 30, so two
        // rewards can be claimed and the third can't.
        for (int hero = 0; hero < 12; hero++)
        {
            AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
        }
        run.Hand.Wait(2f);
        UITaskPreview row = FindRareHeroes(run);
        foreach (string expectedText in (string[])["Find a rare hero in the chests.", "Find 10 rare heroes in the chests."])
        {
            Assert.Equal(expectedText, row._DescriptionWidget!.pText);
            // Claiming moves the same row on to its next level, whose text the next pass reads
            // from the same object.
            run.Hand.Tap(row._ClaimBtn!.Owner);
            CloseDisplay(run);
            run.Hand.Wait(1f);
        }
        Assert.False(row._ClaimBtn!.pVisible);
        StateManager.pInstance!.SetState(HubState.MAIN);
        run.Hand.Wait(1f);
        Assert.Equal("Find 30 rare heroes in the chests.", FindRareHeroes(run)._DescriptionWidget!.pText);
    }

    /// <summary>
    /// The second call comes at once, early in the animation or well into it. If a restart took the
    /// current position as its start, the points would end up away from where they began.
    /// </summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.2f)]
    [InlineData(1f)]
    public void The_points_return_to_their_start_when_their_animation_is_restarted(float delay)
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIWidget points = Open(run)._BadgePoints!;
        Vector3 start = points.pPosition;
        RewardManager.pInstance!.UpdateParentLootBoxPoints(5);
        run.Hand.Wait(delay);
        RewardManager.pInstance.UpdateParentLootBoxPoints(5);
        run.Hand.Wait(6f);
        Assert.Equal((start, false), (points.pPosition, points.pVisible));
    }

    /// <summary>Claims a second reward while the large box still counts the points of the first.</summary>
    [Fact]
    public void The_large_box_counts_the_points_of_each_reward_once_they_have_arrived()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIWidget bar = Open(run)._ParentLootBoxWidget._ProgressBar!;
        RewardManager.pInstance!.UpdateParentLootBoxPoints(5);
        // Adds the points but leaves showing them to the returned action, so the bar stays at 5
        // until that action has run and its animation has arrived.
        Action showSecond = RewardManager.pInstance.AddParentLootBoxPoints(10);
        run.Hand.Wait(6f);
        Assert.Equal("5/50", bar.pText);
        showSecond();
        run.Hand.Wait(1f);
        // One second after the start the points are still on their way, so the bar must not count
        // them yet.
        Assert.Equal("5/50", bar.pText);
        run.Hand.Wait(6f);
        Assert.Equal("15/50", bar.pText);

        // The full box can be opened, and the next one takes its place.
        RewardManager.pInstance.UpdateParentLootBoxPoints(35);
        run.Hand.Wait(6f);
        // The 35 points on top of 15 make exactly 50, the limit of this box, so its claim button
        // can be used now.
        UIWidget button = Finder.OfType<UIRewards>()!._ParentLootBoxWidget._ClaimBtn!;
        run.Hand.Tap(button);
        CloseDisplay(run);
        Assert.Equal(("0/100", false), (bar.pText, button.pVisible));
    }

    [Fact]
    public void Achievements_are_listed_once_loaded_and_keep_their_order()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = Open(run);
        AchievementManager.pInstance!.SetAchievement(AchievementType.FIRSTTIME_FEEDER);
        AchievementManager.pInstance.SetAchievement(AchievementType.COLLECT_RARE);
        run.Hand.Wait(1f);
        // Empties the loaded list, so the tab opens as it would before the first answer has come.
        RedeemableAchievements.pAchievementTaskInfo.Clear();
        run.Hand.Tap(screen._AchievementTab.Owner);
        Assert.Empty(screen._AchiementsUI._Menu.pChildWidgets);
        // The second fetch repeats the first with the list already filled, and must neither change
        // the order nor add rows twice among the first three.
        for (int fetch = 0; fetch < 2; fetch++)
        {
            RedeemableAchievements.GetAchievements();
            run.Hand.Wait(1f);
            // Players who have completed the tutorials also have the achievement for the first chapter.
            Assert.Equal(
                ["6301", "6304", "6305"],
                screen._AchiementsUI._Menu.pChildWidgets.OrderBy(static row => row.Transform.SiblingIndex).Take(3).Select(static row => row.Name));
        }
    }

    /// <summary>
    /// Opens the achievements afresh and returns the row named 6305. Single throws if there is no
    /// such row or more than one.
    /// </summary>
    private static UITaskPreview FindRareHeroes(GameRun run)
    {
        UIRewards screen = GoToRewards(run);
        run.Hand.Tap(screen._AchievementTab.Owner);
        run.Hand.Wait(0.3f);
        return (UITaskPreview)screen._AchiementsUI._Menu.pChildWidgets.Single(static row => row.Name == "6305");
    }

    /// <summary>
    /// Works for a new folder as well as for one that an earlier run has used. The missions must be
    /// there before the screen is shown, since callers read them straight away.
    /// </summary>
    private static UIRewards Open(GameRun run)
    {
        Assert.Null(new Newcomer(run).Start());
        run.WaitUntil(() => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null);
        return GoToRewards(run);
    }

    private static UIRewards GoToRewards(GameRun run)
    {
        StateManager.pInstance!.SetState(HubState.REWARDS);
        // An exclusive dialog may still be open when the screen exists, so the wait lasts until
        // there is none and taps can reach the screen.
        run.WaitUntil(() => Finder.OfType<UIRewards>() != null && UI._GlobalExclusiveUI == null);
        run.Hand.Wait(0.5f);
        return Finder.OfType<UIRewards>()!;
    }

    /// <summary>
    /// Steps count from 0 and have to be taken in order, because the index must be one higher
    /// afterwards: step 1 leaves it at 2.
    /// </summary>
    private static void TakeStep(GameRun run, UIRewards screen, int step)
    {
        run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[step]._IconBox.Owner);
        CloseDisplay(run);
        Assert.Equal(step + 1, RewardManager.GetDailyRewardIndex());
        run.Hand.Wait(4f);
    }

    /// <summary>
    /// Adds one step at a time up to the target, then fetches the achievements until the mission
    /// can be claimed. It doesn't claim. The counter has to start at 0, since the wait asks for an
    /// exact match.
    /// </summary>
    private static void CompleteMission(GameRun run, DailyMissionTask task)
    {
        for (int i = 0; i < task._AchievementInfo!.pTargetValue; i++)
        {
            MissionSteps.Add(task);
        }
        run.WaitUntil(() => task.pTotalCounter == task._AchievementInfo.pTargetValue);
        RedeemableAchievements.GetAchievements();
        run.WaitUntil(() => MissionRows.IsClaimable(task));
        run.Hand.Wait(0.2f);
    }

    /// <summary>
    /// Throws if the task has no row or several, so callers must pass an object from the current
    /// list.
    /// </summary>
    private static UITaskPreview FindRow(UIRewards screen, DailyMissionTask task) =>
        (UITaskPreview)screen._DailyRewardsUI._UIMenu.pChildWidgets.Single(row => row.pData == task);

    private static void CloseDisplay(GameRun run)
    {
        // Without this first wait the second one could end at once, before the display has even
        // appeared.
        run.WaitUntil(() => Finder.OfType<UiRewardDisplay>() != null);
        run.WaitAndOpenChestsUntil(() => Finder.OfType<UiRewardDisplay>() == null);
    }
}
