/*
 * Interrupts the fetching of mission, achievement and chest rewards and checks that each one still
 * arrives complete, and once. For missions and achievements, Kill loses an answer after the coins
 * are paid, the user folder is copied from the running game, and two further games start from that
 * copy. For chests, the services fail while a chest is fetched or opened, and the same run has to
 * show it after the faults are cleared. Open starts a newcomer and leads to the rewards screen
 * through GoToRewards, which can also be called alone once the game has started.
 */
using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The game ends, or loses the connection, while a reward is being fetched. It is given once, with all that it brings.</summary>
public sealed class KeptRewardTests : IDisposable
{
    /// <summary>
    /// The achievement's id, which is also the name of its row on the screen.
    /// </summary>
    private const int RareFriends = 6305;

    /// <summary>
    /// Each test case gets its own instance from xUnit, and with it a folder that no other case
    /// writes to.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-rewards-");

    private static List<DailyMissionTask> Missions => RewardManager.pInstance!.pActiveMissions!._ActiveMissions;

    /// <summary>
    /// Progress of the parent loot box, to which claimed missions and achievements add their
    /// points.
    /// </summary>
    private static int Points => RewardManager.GetParentLootBoxDetails().Progress;

    public void Dispose() => folder.Delete(recursive: true);

    /// <param name="method">The call that nobody answers any more when the game is killed.</param>
    /// <param name="kind">Whether the services have carried it out.</param>
    [Theory]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.CutOff)]
    [InlineData("SetKeyValuePair", FaultKind.NoAnswer)]
    [InlineData("SetKeyValuePair", FaultKind.CutOff)]
    public void A_mission_is_paid_once_gives_its_points_and_rests(string method, FaultKind kind)
    {
        string left = Path.Combine(folder.FullName, "left");
        // The game plays in this folder, while "left" receives the copy that the later games start
        // from.
        string played = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        (string code, int points, int coins) = ("", 0, 0);
        using (var run = new GameRun(userFolder: played))
        {
            UIRewards screen = Open(run);
            DailyMissionTask mission = Missions[0];
            (code, points) = (mission._TaskCode!, mission._TaskData!._AchievementPoints);
            // Gives all the steps that the mission asks for at once, so that its reward can be
            // claimed.
            MissionSteps.Add(mission, points: mission._AchievementInfo!.pTargetValue);
            run.PlayUntil(() => MissionRows.IsClaimable(mission), "the reward");
            run.Hand.Wait(0.5f);
            // The row is found by the mission it holds, not by its place in the list.
            Kill(run, method, kind, ((UITaskPreview)screen._DailyRewardsUI._UIMenu.pChildWidgets.Single(row => row.pData == mission))._ClaimBtn!);
            coins = run.ReadCoins();
            // Copied while the run still exists, so the copy lacks whatever the game would write
            // when it ends properly.
            KillTests.Copy(played, left);
        }
        // Two starts, because a claim that is finished by the first could be repeated by the
        // second if its note were not removed.
        for (int start = 0; start < 2; start++)
        {
            using var run = new GameRun(userFolder: left);
            Open(run);
            // Points that were not credited before the kill have to be made up for after the
            // start, which takes a while. The wait after it leaves time for a payment too many.
            run.PlayUntil(() => Points == points, "the points");
            run.Hand.Wait(2f);
            // The mission must not be claimable again, so its rest has to survive the kill
            // together with the coins and points.
            Assert.True(Missions.Find(mission => mission._TaskCode == code)!.pIsOnCooldown);
            // The coins must be the same on the server and in the game, and equal to those read
            // right after the payment.
            Assert.Equal((points, coins, coins), (Points, run.ReadCoins(), Money.pGameCurrency));
        }
    }

    [Theory]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.CutOff)]
    [InlineData("SetKeyValuePair", FaultKind.NoAnswer)]
    [InlineData("SetKeyValuePair", FaultKind.CutOff)]
    public void An_achievement_is_paid_once_and_gives_its_points(string method, FaultKind kind)
    {
        string left = Path.Combine(folder.FullName, "left");
        string played = Directory.CreateDirectory(Path.Combine(folder.FullName, "played")).FullName;
        int points, coins;
        using (var run = new GameRun(userFolder: played))
        {
            Assert.Null(new Newcomer(run).Start());
            // Reaches the achievement before the rewards are opened, so that its row can already
            // be claimed there.
            AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
            points = AchievementManager.pInstance.FindAchievementInfo(RareFriends)!._LootBoxXp;
            run.Hand.Wait(1f);
            UIRewards screen = GoToRewards(run);
            run.Hand.Tap(screen._AchievementTab.Owner);
            run.Hand.Wait(0.3f);
            Kill(run, method, kind, ((UITaskPreview)screen._AchiementsUI._Menu.pChildWidgets.Single(static row => row.Name == "6305"))._ClaimBtn!);
            coins = run.ReadCoins();
            KillTests.Copy(played, left);
        }
        // Guards the loop below: if the achievement gave no points, waiting for them would succeed
        // without anything having been credited.
        Assert.True(points > 0);
        for (int start = 0; start < 2; start++)
        {
            using var run = new GameRun(userFolder: left);
            Open(run);
            run.PlayUntil(() => Points == points, "the points");
            run.Hand.Wait(2f);
            Assert.Equal((points, coins, coins), (Points, run.ReadCoins(), Money.pGameCurrency));
        }
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    public void A_chest_that_nobody_knows_is_seen_when_the_services_answer_again(FaultKind kind)
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = Open(run);
        int box = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // The item and the inventory are both withheld, so the game has no source left that tells
        // what the chest is.
        run.Backend.Faults.Add(new Fault(kind, "GetItem"));
        run.Backend.Faults.Add(new Fault(kind, "GetCommonInventory"));
        run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[0]._IconBox.Owner);
        // The step is taken even though the chest remains unknown, so from here on the chest is
        // owed to the player.
        run.PlayUntil(static () => RewardManager.GetDailyRewardIndex() == 1, "the step");
        // A long wait, so that the game is done with its tries before the services come back.
        run.Hand.Wait(40f);
        run.Show("unknown-chest");
        run.Backend.Faults.Clear();
        // Without any connection the game begins anew.
        var player = new Newcomer(run);
        // Either end is accepted: the player is home, or the chest is already on display. Reach
        // returns null when it gets there.
        Assert.Null(player.Reach(() => player.IsHome || Finder.OfType<UiRewardDisplay>() != null));
        // The display can exist before it takes input, so its button has to be usable as well.
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!._ClaimAllButton.pInteractableInHierarchy, "the chest");
        run.Show("late-chest");
        run.PlayPastChests(static () => Finder.OfType<UiRewardDisplay>() == null, "the end of the chest");
        // The chest is an item in the inventory until it is opened, so no row may be left of it.
        Assert.Equal(0, run.Backend.State.Value<int>($"SELECT count(*) FROM inventory WHERE item = {box}"));
        // The step is still 1, so fetching the chest late has not counted as another day's reward.
        Assert.Equal((1, 5), (RewardManager.GetDailyRewardIndex(), Points));
    }

    [Fact]
    public void Two_chests_that_nobody_knows_are_both_seen_later()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = Open(run);
        List<DailyRewardLootBoxDetails> steps = DataManager.pInstance._DailyRewardLootBoxDetails;
        // Two different chests are needed to show that one waiting chest doesn't replace the
        // other.
        Assert.NotEqual(steps[0]._Id, steps[1]._Id);
        // Without this the second chest could not be fetched until its waiting time is over.
        steps[1]._RewarUnlockTimer = 0;
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItem"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetCommonInventory"));
        for (int step = 0; step < 2; step++)
        {
            run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[step]._IconBox.Owner);
            // The index counts the steps taken: 1 after the first chest, 2 after the second.
            run.PlayUntil(() => RewardManager.GetDailyRewardIndex() == step + 1, "the step");
            run.Hand.Wait(40f);
            // Closes the message about the chest, which would otherwise be in the way of the next
            // tap.
            run.Hand.Tap(Newcomer.FindButton()!);
            run.Hand.Wait(1f);
        }
        run.Backend.Faults.Clear();
        // Both ids are counted together, so the wait ends when neither chest is left.
        run.PlayPastChests(() => run.Backend.State.Value<int>($"SELECT count(*) FROM inventory WHERE item IN ({steps[0]._Id}, {steps[1]._Id})") == 0, "both chests");
    }

    /// <summary>The device may still have a note of something that is used up, or that the game no longer has.</summary>
    [Fact]
    public void An_old_note_keeps_no_chest_shut()
    {
        using var run = new GameRun(userFolder: folder.FullName);
        Open(run);
        int box = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // Written under the user's id, as a note for an item the game does not know. The real
        // chest is given on the next line, so both are pending when the late rewards are shown.
        KeptNote.Write("lateRewards" + UserInfo.pInstance!.UserID, new { Items = new Dictionary<int, int> { [99999] = 1 } });
        run.Present(0, new ItemAmount(box, 1));
        UiRewardDisplay.ShowLate();
        run.PlayPastChests(() => run.Backend.State.Value<int>($"SELECT count(*) FROM inventory WHERE item = {box}") == 0, "the chest");
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    public void A_chest_that_does_not_open_is_opened_when_the_services_answer_again(FaultKind kind)
    {
        using var run = new GameRun(userFolder: folder.FullName);
        UIRewards screen = Open(run);
        int box = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // The fault hits the opening and not the fetching, so the chest is already in the
        // inventory when it fails.
        run.Backend.Faults.Add(new Fault(kind, "RedeemItems"));
        run.Hand.Tap(screen._DailyRewardsUI._DailyRewardsLootBoxs[0]._IconBox.Owner);
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null, "the display");
        // The display has to close by itself after the failure, and a message must be open when it
        // does.
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() == null, "its end");
        // Nobody goes on without a word, and is interrupted by it in a battle.
        run.Hand.Tap(Assert.IsType<UIGenericDB>(UI._GlobalExclusiveUI)._BtnOK!);
        run.Backend.Faults.Clear();
        // No tap leads here: once the services answer, the game itself has to bring the chest
        // back.
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!.pVisible, "the chest");
        run.PlayPastChests(static () => Finder.OfType<UiRewardDisplay>() == null, "the end of the chest");
        Assert.Equal(0, run.Backend.State.Value<int>($"SELECT count(*) FROM inventory WHERE item = {box}"));
    }

    /// <summary>Presses a button, and goes on until the services have done what was asked, though nobody hears of it.</summary>
    private static void Kill(GameRun run, string method, FaultKind kind, UIWidget button)
    {
        // The baseline for the payment, read before the button is pressed.
        int coins = run.ReadCoins();
        bool isAsked = false;
        // Listens before the tap, and keeps the flag once the call has been seen, whatever calls
        // follow.
        run.Backend.Faults.Asked += path => isAsked |= path.EndsWith(method, StringComparison.Ordinal);
        run.Backend.Faults.Add(new Fault(kind, method));
        run.Hand.Tap(button.Owner);
        // Waits for the call and the coins, because the call whose answer is lost need not be the
        // one that pays.
        run.PlayUntil(() => isAsked && run.ReadCoins() > coins, "the payment");
        run.Hand.Wait(0.3f);
    }

    private static UIRewards Open(GameRun run)
    {
        Assert.Null(new Newcomer(run).Start());
        // Missions reads this list without a null check, so the screen is not opened before the
        // list is there.
        run.PlayUntil(static () => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null, "the missions");
        return GoToRewards(run);
    }

    private static UIRewards GoToRewards(GameRun run)
    {
        StateManager.pInstance!.SetState(HubState.REWARDS);
        // A dialog that is still open would take the next tap, so the wait also covers its end.
        run.PlayUntil(static () => Finder.OfType<UIRewards>() != null && UI._GlobalExclusiveUI == null, "the rewards");
        run.Hand.Wait(0.5f);
        return Finder.OfType<UIRewards>()!;
    }
}
