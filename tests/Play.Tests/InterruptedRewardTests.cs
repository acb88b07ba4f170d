/*
 * Checks that a mission, an achievement or a chest is given once when an answer is lost, the game
 * is killed or a request fails. The kill tests play in one folder, lose an answer through
 * TapAndLoseResponse, copy the folder while the game still runs, and start the copy twice to
 * compare points and coins. The chest tests stay within one run: they add faults, tap the chest,
 * clear the faults and wait for the chest to come back. StartAndOpenRewards brings a fresh run to
 * the rewards screen, and GoToRewards does the same for a run that has already started.
 */
using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// The game is closed or loses the connection while a reward is being claimed. The reward must be given once, with everything that
/// belongs to it.
/// </summary>
public sealed class InterruptedRewardTests : IDisposable
{
    /// <summary>
    /// Id of the achievement that the test completes. Its row in the list has the same number as
    /// its name.
    /// </summary>
    private const int RareHeroes = 6305;

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case plays in its own
    /// folder and Dispose removes it.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-rewards-");

    /// <summary>
    /// Valid once the missions have loaded, which StartAndOpenRewards waits for.
    /// </summary>
    private static List<DailyMissionTask> Missions => RewardManager.pInstance!.pActiveMissions!._ActiveMissions;

    private static int Points => RewardManager.GetParentLootBoxDetails().Progress;

    public void Dispose() => folder.Delete(recursive: true);

    /// <param name="method">The request that gets no response any more before the game is killed.</param>
    /// <param name="kind">Whether the server has carried out the request: yes for CutOff, no for NoAnswer.</param>
    [Theory]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.CutOff)]
    [InlineData("SetKeyValuePair", FaultKind.NoAnswer)]
    [InlineData("SetKeyValuePair", FaultKind.CutOff)]
    public void A_mission_is_paid_once_although_the_game_is_killed(string method, FaultKind kind)
    {
        // Just the path is built here; the folder that is played in is created on the next line.
        string killedFolder = Path.Combine(folder.FullName, "left");
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        (string code, int points, int coins) = ("", 0, 0);
        DateTime claimTime;
        using (var run = new GameRun(userFolder: playedFolder))
        {
            UIRewards screen = StartAndOpenRewards(run);
            DailyMissionTask mission = Missions[0];
            (code, points) = (mission._TaskCode!, mission._TaskData!._AchievementPoints);
            // Adds the whole target value in one step, which makes the mission claimable without
            // playing for it.
            MissionSteps.Add(mission, points: mission._AchievementInfo!.pTargetValue);
            run.WaitUntil(() => MissionRows.IsClaimable(mission));
            run.Hand.Wait(0.5f);
            // Taken before the tap, so the cooldown is measured from a moment just before the
            // claim. This is why the check further down allows a little more than the refresh
            // time.
            claimTime = ServerTime.pCurrentTime;
            TapAndLoseResponse(run, method, kind, ((UITaskPreview)screen._DailyRewardsUI._UIMenu.pChildWidgets.Single(row => row.pData == mission))._ClaimBtn!);
            // Coins are read after the payment and serve as the expected amount for both later
            // starts.
            coins = run.ReadCoins();
            // The copy is made inside the using block, before the run is disposed of, so nothing
            // that an orderly end would still write gets into it.
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        // The first start has to finish the interrupted claim. The second uses what the first left
        // behind and would show a claim that is paid again.
        for (int start = 0; start < 2; start++)
        {
            using var run = new GameRun(userFolder: killedFolder, later: TimeSpan.FromHours(2));
            StartAndOpenRewards(run);
            // The points are made up for after the start, so they are awaited. The two seconds
            // that follow give a surplus payment time to show.
            run.WaitUntil(() => Points == points);
            run.Hand.Wait(2f);
            DailyMissionTask mission = Missions.Find(mission => mission._TaskCode == code)!;
            Assert.True(mission.pIsOnCooldown);
            // The cooldown must count from the claim and not from the restart. Counted from a
            // start two hours later, the difference would be the refresh time plus about 7200
            // seconds, far beyond the 60 that are allowed.
            Assert.InRange((mission.mDailyTaskCooldownTimer - claimTime).TotalSeconds, 0, GameData.pInstance!.DailyAchievementTaskRefreshTime + 60);
            // Compares the server's coins and the game's own count with the same amount, so
            // neither may have been paid twice or lag behind.
            Assert.Equal((points, coins, coins), (Points, run.ReadCoins(), Money.pGameCurrency));
        }
    }

    [Theory]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.CutOff)]
    [InlineData("SetKeyValuePair", FaultKind.NoAnswer)]
    [InlineData("SetKeyValuePair", FaultKind.CutOff)]
    public void An_achievement_is_paid_once_although_the_game_is_killed(string method, FaultKind kind)
    {
        string killedFolder = Path.Combine(folder.FullName, "left");
        string playedFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        int points, coins;
        using (var run = new GameRun(userFolder: playedFolder))
        {
            // Starts without opening the rewards, because the achievement has to be reached before
            // the screen is shown.
            Assert.Null(new Newcomer(run).Start());
            AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
            points = AchievementManager.pInstance.FindAchievementInfo(RareHeroes)!._LootBoxXp;
            run.Hand.Wait(1f);
            UIRewards screen = GoToRewards(run);
            run.Hand.Tap(screen._AchievementTab.Owner);
            run.Hand.Wait(0.3f);
            TapAndLoseResponse(
                run, method, kind, ((UITaskPreview)screen._AchiementsUI._Menu.pChildWidgets.Single(static row => row.Name == "6305"))._ClaimBtn!);
            coins = run.ReadCoins();
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        // With zero points the wait for Points == points would be met at once and the loop would
        // prove nothing.
        Assert.True(points > 0);
        for (int start = 0; start < 2; start++)
        {
            using var run = new GameRun(userFolder: killedFolder);
            StartAndOpenRewards(run);
            run.WaitUntil(() => Points == points);
            run.Hand.Wait(2f);
            Assert.Equal((points, coins, coins), (Points, run.ReadCoins(), Money.pGameCurrency));
        }
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    public void A_chest_whose_item_fails_to_load_is_shown_later(FaultKind kind)
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = StartAndOpenRewards(run);
        int chestItem = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // Both requests have to fail, so that the game can learn about the chest neither from the
        // item nor from the inventory.
        run.Backend.Faults.Add(new Fault(kind, "GetItem"));
        run.Backend.Faults.Add(new Fault(kind, "GetCommonInventory"));
        run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[0]._IconBox.Owner);
        // The daily step counts as taken although the chest can't be shown.
        run.WaitUntil(static () => RewardManager.GetDailyRewardIndex() == 1);
        run.Hand.Wait(40f);
        run.SaveScreenshot("unknown-chest");
        run.Backend.Faults.Clear();
        // If the connection was lost completely, the game has restarted from the title.
        var player = new Newcomer(run);
        // Reach returns null on success. It also accepts a reward display that is already open,
        // since the chest may come up before the player counts as home.
        Assert.Null(player.Reach(() => player.IsHome || Finder.OfType<UiRewardDisplay>() != null));
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!._ClaimAllButton.pInteractableInHierarchy);
        run.SaveScreenshot("late-chest");
        run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        // No row left for the item means the chest has been opened and used up on the server. An
        // index that is still 1 shows that the step was not taken a second time.
        Assert.Equal(0, run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {chestItem}"));
        Assert.Equal((1, 5), (RewardManager.GetDailyRewardIndex(), Points));
    }

    [Fact]
    public void Two_chests_whose_items_fail_to_load_are_both_shown_later()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = StartAndOpenRewards(run);
        List<DailyRewardLootBoxDetails> steps = DataManager.pInstance._DailyRewardLootBoxDetails;
        // The test needs two different items; with equal ids the two chests could not be told
        // apart.
        Assert.NotEqual(steps[0]._Id, steps[1]._Id);
        // Removes the waiting time of the second step, so that it can be tapped right after the
        // first.
        steps[1]._RewarUnlockTimer = 0;
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItem"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetCommonInventory"));
        for (int step = 0; step < 2; step++)
        {
            run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[step]._IconBox.Owner);
            run.WaitUntil(() => RewardManager.GetDailyRewardIndex() == step + 1);
            run.Hand.Wait(40f);
            // The message about the failed chest has to be closed before the next chest can be
            // tapped.
            run.Hand.Tap(Newcomer.FindMessageButton()!);
            run.Hand.Wait(1f);
        }
        run.Backend.Faults.Clear();
        run.WaitAndOpenChestsUntil(() =>
            run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item IN ({steps[0]._Id}, {steps[1]._Id})") == 0);
    }

    /// <summary>The device may still have a saved entry for a chest that was already opened or that no longer exists.</summary>
    [Fact]
    public void An_outdated_saved_entry_does_not_block_a_chest()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        StartAndOpenRewards(run);
        int chestItem = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // The entry is stored under the user's id, so it can be written only after the sign-in.
        // Item 99999 stands for something the game doesn't have.
        EncryptedStorage.Write("lateRewards" + UserInfo.pInstance!.UserID, new { Items = new Dictionary<int, int> { [99999] = 1 } });
        run.GiveGifts(0, new ItemAmount(chestItem, 1));
        // Has to get past the outdated entry and still show the chest that was given just before.
        UiRewardDisplay.ShowDelayedRewards();
        run.WaitAndOpenChestsUntil(() => run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {chestItem}") == 0);
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    public void A_chest_that_fails_to_open_is_opened_later(FaultKind kind)
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = StartAndOpenRewards(run);
        int chestItem = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // The chest is received normally and its opening fails, so the display appears and closes
        // again without a reward.
        run.Backend.Faults.Add(new Fault(kind, "RedeemItems"));
        run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[0]._IconBox.Owner);
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        // The player must get a message now, not later in the middle of a battle.
        run.Hand.Tap(Assert.IsType<UIGenericDB>(UI._GlobalExclusiveUI)._BtnOK!);
        run.Backend.Faults.Clear();
        // The chest has to return without another tap on it. An existing display is not enough; it
        // must also be visible.
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!.pVisible);
        run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        Assert.Equal(0, run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {chestItem}"));
    }

    /// <summary>Taps a button and waits until the server has paid the coins, while the response to <paramref name="method"/> is lost.</summary>
    private static void TapAndLoseResponse(GameRun run, string method, FaultKind kind, UIWidget button)
    {
        // Read before the tap, as the amount that the payment has to exceed.
        int coins = run.ReadCoins();
        bool isRequested = false;
        // Subscribed before the tap so that the request can't be missed. Once set, the flag stays
        // set whatever is requested next.
        run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith(method, StringComparison.Ordinal);
        run.Backend.Faults.Add(new Fault(kind, method));
        run.Hand.Tap(button.Owner);
        // Both conditions are needed: the coins may be paid before the request named by method is
        // sent, and the request alone doesn't prove a payment.
        run.WaitUntil(() => isRequested && run.ReadCoins() > coins);
        run.Hand.Wait(0.3f);
    }

    private static UIRewards StartAndOpenRewards(GameRun run)
    {
        Assert.Null(new Newcomer(run).Start());
        // The missions arrive after the start, and Missions can't be read before they are there.
        run.WaitUntil(static () => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null);
        return GoToRewards(run);
    }

    private static UIRewards GoToRewards(GameRun run)
    {
        StateManager.pInstance!.SetState(HubState.REWARDS);
        // An open modal dialog would catch the taps that follow, so the screen counts as reached
        // when none is left.
        run.WaitUntil(static () => Finder.OfType<UIRewards>() != null && UI._GlobalExclusiveUI == null);
        run.Hand.Wait(0.5f);
        return Finder.OfType<UIRewards>()!;
    }
}
