/*
 * Checks that mission steps survive lost requests, lost responses, a killed game, a new sign-in
 * and a swap, and are still counted exactly once. ReportUnconfirmedSteps sets up a fault and adds
 * steps, and the tests then clear the fault or start the game again from its saved folder. The
 * result is read both from the mission in the game and from the server's taskCount table. After
 * the expected count is reached, most tests wait a few seconds more, so that a step sent twice has
 * time to appear.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Mission steps that the server doesn't receive or doesn't confirm. Each must count once, and for its own mission.</summary>
public sealed class UnconfirmedStepTests : IDisposable
{
    /// <summary>
    /// End of the path of the request that reports steps. It selects both the requests to disturb
    /// and the ones to wait for.
    /// </summary>
    private const string REPORT_METHOD = "SetUserAchievementTask";

    /// <summary>
    /// Holds what the game saves, so that a later start can continue from it. The games must be
    /// disposed before it is deleted.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-steps-");

    /// <summary>
    /// Read anew on each use, because a new start or a reload replaces the missions. For the same
    /// reason, tests remember a mission's code and look it up again.
    /// </summary>
    private static List<DailyMissionTask> Missions => RewardManager.pInstance!.pActiveMissions!._ActiveMissions;

    /// <summary>A mission that needs more than three steps.</summary>
    private static DailyMissionTask LongMission => Missions.First(static mission => mission._TaskData!._Count > 3);

    private static CrossOverEventManager Challenges => CrossOverEventManager.pInstance!;

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>
    /// With a cut-off response the server has already counted the step, so reporting it again must
    /// not add to it. After the other failures, the new report is the only one that counts.
    /// </summary>
    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.CutOff)]
    public void Steps_count_once_after_the_services_were_down(FaultKind kind)
    {
        using HubStage stage = Enter(folder.FullName);
        DailyMissionTask mission = LongMission;
        ReportUnconfirmedSteps(stage.Run, kind, mission, steps: 3);
        stage.Run.Backend.Faults.Clear();

        // Loading the achievements gives the game the occasion to deliver what is still
        // unconfirmed.
        RedeemableAchievements.GetAchievements();
        stage.Run.WaitUntil(() => CountStepsOnServer(stage.Run, mission) == 3);
        stage.Run.WaitUntil(() => mission.pTotalCounter == 3);
        // The wait above ends as soon as 3 is reached. A duplicate that arrives later would raise
        // the count during these five seconds.
        stage.Run.Hand.Wait(5f);
        Assert.Equal((3, 3), (CountStepsOnServer(stage.Run, mission), mission.pTotalCounter));
    }

    [Fact]
    public void Unconfirmed_steps_show_no_error_message()
    {
        using HubStage stage = Enter(folder.FullName);
        ReportUnconfirmedSteps(stage.Run, FaultKind.NoAnswer, Missions[0], steps: 1);
        // The request is left without an answer for 100 seconds, and the player must not be told
        // about it.
        stage.Run.Hand.Wait(100f);
        Assert.Null(UIErrorHandler.pInstance);
    }

    [Theory]
    [InlineData(FaultKind.Error, false)]
    [InlineData(FaultKind.CutOff, false)]
    [InlineData(FaultKind.NoAnswer, false)]
    [InlineData(FaultKind.NoAnswer, true)]
    public void Steps_count_once_after_the_game_was_killed(FaultKind kind, bool isInBattle)
    {
        // The game plays in one folder, and its state is copied to the other while it is still
        // running. Whatever an orderly end of the first game saves is therefore missing from the
        // copy, as it would be after a kill.
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        string killedFolder = Path.Combine(folder.FullName, "left");
        string code;
        using (HubStage stage = Enter(playedFolder))
        {
            code = LongMission._TaskCode!;
            if (isInBattle)
            {
                // In a battle the steps are reported from another scene than the hub.
                _ = new PlayedBattle(stage, static () => PlayedBattle.Enter([1]));
            }
            ReportUnconfirmedSteps(stage.Run, kind, Missions.Find(mission => mission._TaskCode == code)!, steps: 3);
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        // The first start has to deliver the saved steps. The second shows that they were then
        // forgotten and aren't delivered again.
        for (int start = 0; start < 2; start++)
        {
            using HubStage stage = Enter(killedFolder);
            DailyMissionTask mission = Missions.Find(mission => mission._TaskCode == code)!;
            stage.Run.WaitUntil(() => mission.pTotalCounter == 3);
            stage.Run.Hand.Wait(2f);
            Assert.Equal((3, 3), (CountStepsOnServer(stage.Run, mission), mission.pTotalCounter));
        }
    }

    /// <summary>The game is killed while the leader eats: before the server has taken the food, after that, or just after the meal.</summary>
    [Theory]
    [InlineData(FaultKind.NoAnswer)]
    [InlineData(FaultKind.CutOff)]
    [InlineData(null)]
    public void A_meal_counts_once_after_the_game_was_killed(FaultKind? fault)
    {
        // The meal counts in two places: for the daily mission and for this task group, whose
        // steps are read directly from the table.
        const int Berries = 17401, FirstMeal = 6304;
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        string killedFolder = Path.Combine(folder.FullName, "left");
        string code;
        using (HubStage stage = Enter(playedFolder))
        {
            code = DataManager.GetRows(DataManager.pInstance.GetDailyRewardsData()).First(static row => row._TaskSubType == TaskSubType.FEED_FOOD)._TaskCode!;
            // Puts a feeding mission in the first place, as the day's own missions may not include
            // one.
            Assert.True(RewardManager.pInstance!.SetMissionAt(0, code));
            stage.Run.Hand.Wait(2f);
            bool isRequested = false, hasEaten = false;
            stage.Run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith("/SetCommonInventory", StringComparison.Ordinal);
            if (fault is { } kind)
            {
                stage.Run.Backend.Faults.Add(new Fault(kind, "/SetCommonInventory", Times: 1));
            }
            EnergyManager.pInstance!.Feed(CommonInventoryData.pInstance.FindItem(Berries)!, success => hasEaten = success);
            // With a fault, success may never be reported, so the arrival of the request is
            // enough. Without one, the copy is made only after the meal has succeeded.
            stage.Run.WaitUntil(() => isRequested && (hasEaten || fault is not null));
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        for (int start = 0; start < 2; start++)
        {
            using HubStage stage = Enter(killedFolder);
            DailyMissionTask mission = Missions.Find(mission => mission._TaskCode == code)!;
            stage.Run.WaitUntil(() => CountStepsOnServer(stage.Run, mission) > 0);
            stage.Run.Hand.Wait(5f);
            int firstMeals = stage.Run.Backend.State.QueryValue<int>($"SELECT sum(steps) FROM taskCount WHERE taskGroup = {FirstMeal}");
            Assert.Equal((1, 1), (CountStepsOnServer(stage.Run, mission), firstMeals));
        }
    }

    /// <summary>The response may arrive between two scenes, when nothing counts meals.</summary>
    [Fact]
    public void A_meal_that_ends_between_two_scenes_counts_in_the_next_one()
    {
        const int Berries = 17401;
        using HubStage stage = Enter(folder.FullName);
        string code = DataManager.GetRows(DataManager.pInstance.GetDailyRewardsData()).First(static row => row._TaskSubType == TaskSubType.FEED_FOOD)._TaskCode!;
        Assert.True(RewardManager.pInstance!.SetMissionAt(0, code));
        bool hasEaten = false;
        EnergyManager.pInstance!.Feed(CommonInventoryData.pInstance.FindItem(Berries)!, success => hasEaten = success);
        // Removes the manager while the response is still on its way. The meal then ends with
        // nobody to count it, and the manager of the newly loaded hub has to make up for it.
        EngineObject.Destroy(EnergyManager.pInstance);
        stage.Run.WaitUntil(() => hasEaten);
        ResourceManager.LoadLevel("Hub");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub"));
        stage.Run.WaitUntil(() => CountStepsOnServer(stage.Run, Missions.Find(mission => mission._TaskCode == code)!) == 1);
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.CutOff)]
    public void Steps_count_once_after_signing_out(FaultKind kind)
    {
        // Uses the run directly instead of the hub's stage, because this test goes through the
        // login screen twice.
        using var run = new GameRun(userFolder: folder.FullName);
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        run.WaitUntil(static () => RewardManager.pInstance!.pActiveMissions is not null);
        string code = LongMission._TaskCode!;
        ReportUnconfirmedSteps(run, kind, LongMission, steps: 3);
        run.Backend.Faults.Clear();
        // Keeps the credential, so that the next sign-in reaches the same player, whose steps are
        // still waiting.
        GameUtilities.LogOutAndReload(deleteCredential: false);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(player.Reach(() => player.IsHome));
        run.WaitUntil(() => Missions.Find(mission => mission._TaskCode == code)!.pTotalCounter == 3);
        run.Hand.Wait(2f);
        Assert.Equal(3, CountStepsOnServer(run, Missions.Find(mission => mission._TaskCode == code)!));
    }

    [Fact]
    public void Steps_do_not_count_for_another_mission_after_a_swap()
    {
        using HubStage stage = Enter(folder.FullName);
        DailyMissionTask oldMission = Missions[0];
        // Leaves two steps waiting for a mission that is about to disappear.
        ReportUnconfirmedSteps(stage.Run, FaultKind.Error, oldMission, steps: 2);
        RewardManager.pInstance!.OnSwapDailyTask(oldMission);
        Assert.DoesNotContain(oldMission, Missions);
        stage.Run.Backend.Faults.Clear();
        DailyMissionTask nextMission = Missions[1];
        // A step for another mission starts a new report, in which the two old steps could slip
        // through under the wrong mission.
        MissionSteps.Add(nextMission);
        stage.Run.WaitUntil(() => CountStepsOnServer(stage.Run, nextMission) == 1);
        stage.Run.Hand.Wait(2f);
        (int oldGroup, int nextGroup) = (oldMission._TaskData!._AchievementTaskGroupId, nextMission._TaskData!._AchievementTaskGroupId);
        // Adds up both missions: only the new step may count. If the two old ones were sent as
        // well, the sum would be 3.
        Assert.Equal(1, stage.Run.Backend.State.QueryValue<int>($"SELECT sum(steps) FROM taskCount WHERE taskGroup IN ({oldGroup}, {nextGroup})"));
    }

    [Fact]
    public void Steps_count_only_for_the_challenge_of_their_day()
    {
        TimeSpan evening = CrossOverWeekTests.FindDay(7.98);
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        string killedFolder = Path.Combine(folder.FullName, "left");
        int group;
        using (HubStage stage = Enter(playedFolder, evening))
        {
            DailyMissionTask todaysMission = Challenges.pActiveMissions!._ActiveMissions[0];
            group = todaysMission._TaskData!._AchievementTaskGroupId;
            ReportUnconfirmedSteps(stage.Run, FaultKind.Error, todaysMission, steps: 1);
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        // The second copy must be made before the first one is played, because that start delivers
        // the saved step and uses it up.
        KillTests.CopyAsKilled(killedFolder, killedFolder + "2");
        using (HubStage stage = Enter(killedFolder, evening + TimeSpan.FromHours(2)))
        {
            // Two hours later the step must still arrive, and only once in its own group.
            stage.Run.WaitUntil(() => CountStepsOnServer(stage.Run, Challenges.pActiveMissions!._ActiveMissions[0]) == 1);
            Assert.Equal(1, stage.Run.Backend.State.QueryValue<int>($"SELECT sum(steps) FROM taskCount WHERE taskGroup = {group}"));
        }
        using (HubStage stage = Enter(killedFolder + "2", evening + TimeSpan.FromDays(7)))
        {
            stage.Run.Hand.Wait(3f);
            // Counts rows instead of adding up steps, because a sum over no rows is null in SQL. A
            // week later, the old challenge must not get any entry.
            Assert.Equal(0, stage.Run.Backend.State.QueryValue<int>($"SELECT count(*) FROM taskCount WHERE taskGroup = {group}"));
        }
    }

    [Fact]
    public void Steps_count_although_the_missions_failed_to_load_at_the_start()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "UserAchievementTask"));
        // Starts the game by hand, since the fault has to be in place before the missions are
        // first requested.
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Tap("TapToStart");
        run.WaitUntil(() => run.IsSceneReady("Hub") && RewardManager.pInstance!.pActiveMissions is not null);
        DailyMissionTask mission = Missions[0];
        // Gives the mission a known kind, so that the update below is sure to find it whatever the
        // day's missions are.
        mission._TaskData!._TaskSubType = TaskSubType.EXTEND_WORDS;
        Assert.True(RewardManager.pInstance!.UpdateMissionTask(TaskSubType.EXTEND_WORDS, 1, ""));
        run.Hand.Wait(10f);
        run.Backend.Faults.Clear();
        // With the fault gone, the achievements are loaded again, and the step made in the
        // meantime must reach the server.
        RedeemableAchievements.GetAchievements();
        run.WaitUntil(() => CountStepsOnServer(run, mission) == 1);
    }

    [Fact]
    public void Steps_of_achievements_count_once()
    {
        using HubStage stage = Enter(folder.FullName);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, REPORT_METHOD));
        AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
        stage.Run.Hand.Wait(20f);
        stage.Run.Backend.Faults.Clear();
        // The first achievement failed to arrive and is still waiting. Together with this one the
        // group must hold 2: a sum of 1 would mean a lost step, and more than 2 a repeated one.
        AchievementManager.pInstance.SetAchievement(AchievementType.COLLECT_RARE);
        stage.Run.Hand.Wait(5f);
        Assert.Equal(2, stage.Run.Backend.State.QueryValue<int>($"SELECT sum(steps) FROM taskCount WHERE taskGroup = 6305"));
    }

    /// <summary>Reports steps that the server doesn't confirm.</summary>
    private static void ReportUnconfirmedSteps(GameRun run, FaultKind kind, DailyMissionTask mission, int steps)
    {
        // The listener and the fault are set up before the first step, so no report can pass
        // unnoticed or undisturbed. The fault remains active on return, and callers clear it when
        // the server should work again.
        bool isRequested = false;
        run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith(REPORT_METHOD, StringComparison.Ordinal);
        run.Backend.Faults.Add(new Fault(kind, REPORT_METHOD));
        for (int i = 0; i < steps; i++)
        {
            MissionSteps.Add(mission);
        }
        run.WaitUntil(() => isRequested);
        // An unanswered request simply stays open, so one second is enough. After the other
        // failures, 25 seconds leave time for repeated attempts to fail too.
        run.Hand.Wait(kind == FaultKind.NoAnswer ? 1f : 25f);
    }

    private static int CountStepsOnServer(GameRun run, DailyMissionTask mission) =>
        run.Backend.State.QueryValue<int>($"SELECT sum(steps) FROM taskCount WHERE taskGroup = {mission._TaskData!._AchievementTaskGroupId}");

    /// <summary>
    /// Returns only when the missions and the week's event are ready, as the tests read both at
    /// once. The caller has to dispose the stage.
    /// </summary>
    private static HubStage Enter(string folder, TimeSpan later = default)
    {
        var stage = new HubStage(folder, later);
        stage.Run.WaitUntil(static () => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null && Challenges.IsEventStarted());
        return stage;
    }
}
