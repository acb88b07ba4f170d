/*
 * Interrupts the claim of a reward and checks that points and coins are counted once, whoever
 * plays next and wherever. A folder stands for a device: it holds the game's own files and also
 * the server's database, so MoveAccounts carries the database along when the player changes
 * devices. Most tests complete a mission, add a fault, claim, and then start again or log in anew
 * to compare three values: the points, the coins on the server and the coins that the game shows.
 * Enter, or a wait of the test's own, must come before Missions is read.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The game is closed while a reward is being claimed. Then the player continues on another device, or another player logs in on this one.</summary>
public sealed class RewardAcrossDevicesTests : IDisposable
{
    /// <summary>
    /// Serves both as the path of the faults and as the ending by which the request is recognised.
    /// </summary>
    private const string REDEEM = "RedeemUserAchievementTaskReward";
    private const int RareHeroes = 6305;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-elsewhere-");

    /// <summary>
    /// Read from the manager at each use, so it gives the list of the game that runs now. It fails
    /// until the missions are loaded.
    /// </summary>
    private static List<DailyMissionTask> Missions => RewardManager.pInstance!.pActiveMissions!._ActiveMissions;

    private static int Points => RewardManager.GetParentLootBoxDetails().Progress;

    public void Dispose() => folder.Delete(recursive: true);

    /// <param name="kind">Whether the server has given the reward: yes for CutOff. If not, the other device claims it.</param>
    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void Two_devices_count_a_reward_once(FaultKind kind)
    {
        (string firstFolder, string killedFolder, string secondFolder) = (CreateFolder("first"), Path.Combine(folder.FullName, "left"), CreateFolder("second"));
        (string code, int points, int coins) = ("", 0, 0);
        using (HubStage stage = Enter(firstFolder))
        {
            DailyMissionTask mission = CompleteMission(stage.Run);
            (code, points) = (mission._TaskCode!, mission._TaskData!._AchievementPoints);
            coins = stage.Run.ReadCoins();
            bool isRequested = false;
            // Once set, the flag stays set, whatever other requests follow.
            stage.Run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith(REDEEM, StringComparison.Ordinal);
            stage.Run.Backend.Faults.Add(new Fault(kind, REDEEM));
            ClaimReward(stage.Run, mission);
            // The game must have sent the claim before its folder is copied. Otherwise the copy
            // would show a game that was closed before it asked for anything.
            stage.Run.WaitUntil(() => isRequested);
            stage.Run.Hand.Wait(1f);
            KillTests.CopyAsKilled(firstFolder, killedFolder);
        }
        // The second device gets the server's state but none of the first one's own files, so it
        // knows nothing of the claim that was interrupted.
        MoveAccounts(killedFolder, secondFolder);
        using (HubStage stage = Enter(secondFolder))
        {
            DailyMissionTask mission = Missions.Find(mission => mission._TaskCode == code)!;
            // After CutOff the server has given the reward already, so there is nothing left to
            // claim here. After NoAnswer the mission must still be open to a claim.
            Assert.Equal(kind == FaultKind.NoAnswer, MissionRows.IsClaimable(mission));
            if (kind == FaultKind.NoAnswer)
            {
                ClaimReward(stage.Run, mission);
                stage.Run.WaitAndOpenChestsUntil(() => Points == points && Finder.OfType<UiRewardDisplay>() == null);

                // The player claims another reward before the first device is used again.
                ClaimReward(stage.Run, CompleteMission(stage.Run));
                stage.Run.WaitAndOpenChestsUntil(() => Points > points && Finder.OfType<UiRewardDisplay>() == null);
                // From here on the expected total includes both missions, and the first device
                // must arrive at it as well.
                points = Points;
            }
            stage.Run.Hand.Wait(2f);
            Assert.True(stage.Run.ReadCoins() > coins);
            coins = stage.Run.ReadCoins();
        }
        // The first device now meets a server that is ahead of it, while its own files still date
        // from the middle of the claim.
        MoveAccounts(secondFolder, killedFolder);
        // The first start may settle the interrupted claim. The second shows that this was not
        // done again and that the result was stored.
        for (int start = 0; start < 2; start++)
        {
            using HubStage stage = Enter(killedFolder);
            stage.Run.Hand.Wait(3f);
            Assert.Equal((points, coins, coins), (Points, stage.Run.ReadCoins(), Money.pGameCurrency));
            Assert.True(Missions.Find(mission => mission._TaskCode == code)!.pIsOnCooldown);
        }
    }

    /// <param name="method">The request that is under way when the player logs out.</param>
    [Theory]
    [InlineData(REDEEM, FaultKind.Late)]
    [InlineData("SetKeyValuePair", FaultKind.Error)]
    public void The_next_player_on_the_device_does_not_get_the_reward(string method, FaultKind kind)
    {
        // One run and one folder for both players, because what the first leaves on the device is
        // what the second could wrongly receive.
        using var run = new GameRun(userFolder: folder.FullName);
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: true);
        player.Register("Bob", keepsProgress: false);
        player.LogIn("Ada");
        run.WaitUntil(static () => RewardManager.pInstance!.pActiveMissions is not null);
        DailyMissionTask mission = CompleteMission(run);
        (string code, int points) = (mission._TaskCode!, mission._TaskData!._AchievementPoints);
        run.Backend.Faults.Add(new Fault(kind, method));
        ClaimReward(run, mission);
        // With the late response the player logs out at once, while the claim is under way. With
        // the error the reward itself gets through and is shown first, and only the other request
        // fails.
        if (kind == FaultKind.Error)
        {
            run.WaitAndOpenChestsUntil(() => Points == points && Finder.OfType<UiRewardDisplay>() == null && UI._GlobalExclusiveUI == null);
        }

        GameUtilities.Logout();
        run.Backend.Faults.Clear();
        player.LogIn("Bob");
        run.Hand.Wait(10f);
        // The second player must have neither the points nor a mission that counts as claimed.
        Assert.Equal((0, false), (Points, Missions.Exists(static mission => mission.pIsOnCooldown)));
        player.LogIn("Ada");
        run.WaitUntil(() => Points == points);
        // The points are already right here. The pause gives a second count the chance to show up
        // before the comparison.
        run.Hand.Wait(3f);
        Assert.Equal((points, run.ReadCoins()), (Points, Money.pGameCurrency));
        Assert.True(Missions.Find(mission => mission._TaskCode == code)!.pIsOnCooldown);
    }

    /// <summary>The game still lists a reward that the server no longer has.</summary>
    [Fact]
    public void A_refused_reward_gives_no_points()
    {
        // The second start checks that the refused claim was not kept and counted later.
        for (int start = 0; start < 2; start++)
        {
            using HubStage stage = Enter(folder.FullName);
            if (start == 0)
            {
                DailyMissionTask mission = CompleteMission(stage.Run);
                // Removes the rewards behind the game's back: its own list still has the mission,
                // so it sends a claim that the server must refuse.
                stage.Run.Backend.State.Execute($"DELETE FROM taskReward");
                RewardClaims.Claim(mission);
                stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
            }
            stage.Run.Hand.Wait(2f);
            Assert.Equal(0, Points);
        }
    }

    /// <summary>The response to the first claim is lost. The player claims an achievement and the daily chest, and then the mission again.</summary>
    [Fact]
    public void A_lost_response_does_not_affect_the_next_rewards()
    {
        int points, coins;
        using (HubStage stage = Enter(folder.FullName))
        {
            GameRun run = stage.Run;
            DailyMissionTask mission = CompleteMission(run);
            AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
            AchievementTitleInfo achievement = AchievementManager.pInstance.FindAchievementInfo(RareHeroes)!;
            // The expected total of all three rewards: the mission, the achievement and the first
            // step of the daily chest. The mission counts once although it is claimed twice.
            points = mission._TaskData!._AchievementPoints + achievement._LootBoxXp + DataManager.pInstance._DailyRewardLootBoxDetails[0]._ParentLootBoxPoints;
            run.Hand.Wait(1f);
            HubStage.Hub.SetState(HubState.REWARDS);
            run.WaitUntil(static () =>
                Finder.OfType<UIRewards>() != null && UI._GlobalExclusiveUI == null && RedeemableAchievements.FindClaimableReward(RareHeroes) is not null);

            run.Backend.Faults.Add(new Fault(FaultKind.CutOff, REDEEM));
            RewardClaims.Claim(mission);
            run.WaitUntil(static () => Newcomer.FindMessageButton() != null, seconds: 200f);
            run.SaveScreenshot("reward-lost");
            // The fault has no limit, so without this the claims of the achievement and the chest
            // would lose their responses too.
            run.Backend.Faults.Clear();
            UIWidget? noButton = UI._GlobalExclusiveUI!.FindWidget("No");
            // Takes the No button if the message shows one, and otherwise the button that it does
            // have.
            run.Hand.Tap(noButton != null && noButton.pVisible ? noButton.Owner : Newcomer.FindMessageButton()!);
            run.Hand.Wait(1f);
            RewardClaims.Claim(achievement, static () => { });
            run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
            run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
            run.Hand.Tap(Finder.OfType<UIRewards>()!._DailyRewardsUI._DailyRewardsLootBoxs[0]._IconBox.Owner);
            run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
            run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
            // The server carried out the first claim and only the response was lost, so this one
            // must bring the mission's points without giving them twice.
            ClaimReward(run, mission);
            run.WaitAndOpenChestsUntil(() => Points == points && Finder.OfType<UiRewardDisplay>() == null);
            run.Hand.Wait(3f);
            Assert.True(mission.pIsOnCooldown);
            coins = run.ReadCoins();
            Assert.Equal((points, coins), (Points, Money.pGameCurrency));
        }
        using (HubStage stage = Enter(folder.FullName))
        {
            stage.Run.Hand.Wait(3f);
            Assert.Equal((points, coins, coins), (Points, stage.Run.ReadCoins(), Money.pGameCurrency));
        }
    }

    /// <summary>Completes a mission that is still open, and returns it.</summary>
    private static DailyMissionTask CompleteMission(GameRun run)
    {
        // Leaves out missions that are finished or claimed, so a second call in the same game
        // returns another one. It throws if none is left.
        DailyMissionTask mission = Missions.First(static mission => !mission.pIsOnCooldown && !MissionRows.IsClaimable(mission));
        MissionSteps.Add(mission, points: mission._AchievementInfo!.pTargetValue);
        run.WaitUntil(() => MissionRows.IsClaimable(mission));
        run.Hand.Wait(0.5f);
        return mission;
    }

    private static void ClaimReward(GameRun run, DailyMissionTask mission)
    {
        RewardClaims.Claim(mission);
        run.Hand.Wait(0.2f);
    }

    private static HubStage Enter(string folder)
    {
        // The caller owns the stage and must dispose it before another one uses or copies the
        // folder in an orderly state.
        var stage = new HubStage(folder);
        stage.Run.WaitUntil(static () =>
            RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null && RedeemableAchievements.pRedeemableRewards is not null);
        return stage;
    }

    /// <summary>Moves the server's state to the folder of another device.</summary>
    private static void MoveAccounts(string sourceFolder, string targetFolder)
    {
        // The old files must go first: File.Copy does not overwrite, and a leftover log would not
        // belong to the new database.
        foreach (string file in Directory.GetFiles(targetFolder, "backend.db*"))
        {
            File.Delete(file);
        }
        // The log beside the SQLite database is copied too, since it can hold changes that the
        // main file lacks. The -shm file is only an index of that log, which SQLite builds again.
        // The source keeps its files.
        foreach (string file in Directory.GetFiles(sourceFolder, "backend.db*").Where(static file => !file.EndsWith("-shm", StringComparison.Ordinal)))
        {
            File.Copy(file, Path.Combine(targetFolder, Path.GetFileName(file)));
        }
        FolderClocks.Copy(sourceFolder, targetFolder);
    }

    private string CreateFolder(string name) => Directory.CreateDirectory(Path.Combine(folder.FullName, name)).FullName;
}
