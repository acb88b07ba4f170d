/*
 * Checks that a box from the daily chest reaches the player exactly once, even if the response is
 * lost, the game ends or the player logs out midway. Faults injected into the backend hit the
 * request that stores the inventory or the bundle of the reward display. BoxClaims.ClaimStep
 * reports through its callback whether the box was granted, and the tests compare that with the
 * client's data and the backend's database. Start has to run first where a test creates its own
 * GameRun, since it waits for the missions.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The game is closed while a box of the daily chest is being claimed.</summary>
public sealed class BoxClaimTests
{
    [Theory]
    [InlineData(null)]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void A_claimed_box_is_granted_once_whenever_the_game_ends(FaultKind? fault)
    {
        // The runs share this user folder, so each later run goes on with the player and the data
        // that the first one left.
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-box-");
        int box;
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Start(run);
            box = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
            bool isRequested = false;
            // Once set, the flag stays set, whatever is requested later.
            run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith("SetCommonInventory", StringComparison.Ordinal);
            if (fault is { } kind)
            {
                run.Backend.Faults.Add(new Fault(kind, "SetCommonInventory"));
            }
            bool isGranted = false;
            BoxClaims.ClaimStep(0, box, given => isGranted = given);
            // Without a fault, the grant must also have been reported. With one, the test can't
            // count on that report, so it is enough that the request has arrived.
            run.WaitUntil(() => isRequested && (isGranted || fault is not null));
            run.Hand.Wait(0.5f);
            // The game ends here, before it has saved its progress.
            Assert.Equal(0, RewardManager.GetDailyRewardIndex());
        }
        // The first start has to finish the open claim, and the second one shows that it isn't
        // finished again: the index must be 1 both times.
        for (int start = 0; start < 2; start++)
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Start(run);
            run.WaitUntil(static () => RewardManager.GetDailyRewardIndex() == 1);
            run.Hand.Wait(1f);
            Assert.Equal(5, RewardManager.GetParentLootBoxDetails().Progress);
            if (start == 1)
            {
                // The box is opened only in the second run, so the first restart leaves it
                // untouched. Opening it removes its row from the inventory, and exactly one prize
                // may come of it.
                run.WaitAndOpenChestsUntil(() => run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {box}") == 0);
                Assert.Single(LostChestTests.ReadPrizes(run));
            }
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void A_box_is_granted_once_after_a_lost_response_and_an_error()
    {
        using var stage = new HubStage();
        // A new scene first finishes the claims that were left open, which must not happen between those below.
        stage.Run.Hand.Wait(1f);
        int box = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        // The same box is claimed three times: the lost response and the error must both report
        // false, and the last attempt without a fault must report true.
        foreach (FaultKind? fault in (FaultKind?[])[FaultKind.CutOff, FaultKind.Error, null])
        {
            stage.Run.Backend.Faults.Clear();
            if (fault is { } kind)
            {
                stage.Run.Backend.Faults.Add(new Fault(kind, "SetCommonInventory"));
            }
            // Null means that no report has come yet, which has to be told apart from a refused
            // claim.
            bool? isGranted = null;
            BoxClaims.ClaimStep(0, box, given => isGranted = given);
            stage.Run.WaitUntil(() => isGranted is not null);
            Assert.Equal(fault is null, isGranted);
            if (fault is not null)
            {
                // The inventory then has the box already when the claim is repeated.
                stage.Run.Backend.Faults.Clear();
                // The client's copy is loaded again, so that the next claim meets the box which
                // the server has already stored.
                CommonInventoryData.pInstance.Reload();
                stage.Run.WaitUntil(static () => !CommonInventoryData.pInstance.pIsReloadPending);
            }
        }
        Assert.Equal(1, CommonInventoryData.pInstance.FindItem(box)?.Quantity);
        // Summing the quantities reveals a second grant in either form, as another row or as a
        // higher quantity in the same row.
        Assert.Equal(1, stage.Run.Backend.State.QueryValue<int>($"SELECT sum(quantity) FROM inventory WHERE item = {box}"));
    }

    /// <summary>After an error, the player is asked whether to load the rewards again, and a lost session closes that question.</summary>
    [Theory]
    [InlineData(FaultKind.Late)]
    [InlineData(FaultKind.Error)]
    public void A_box_opens_after_the_next_login_if_the_player_logs_out_before_it_appears(FaultKind fault)
    {
        using var run = new GameRun();
        Start(run);
        var player = new Newcomer(run);
        player.Register("Hazel", keepsProgress: true);
        int box = DataManager.pInstance._DailyRewardLootBoxDetails[0]._Id;
        bool isGranted = false;
        BoxClaims.ClaimStep(0, box, given => isGranted = given);
        run.WaitUntil(() => isGranted);
        // With an empty cache, the display's bundle must come from the server, where the fault can
        // affect it.
        run.Game.BundleCache.Clear();
        run.Backend.Faults.Add(new Fault(fault, "pfuirewarddisplay"));
        bool isShown = false;
        UiRewardDisplay.DisplayRewardDrop(_ => isShown = true, container: null, allowSell: true);
        if (fault == FaultKind.Error)
        {
            // The question stays open without an answer. The fault is removed now, so the display
            // can load after the next login.
            run.WaitFor<UIGenericDB>();
            run.Backend.Faults.Clear();
        }
        player.LogIn("Hazel");
        // The box left from the earlier session must still open, which empties its row on the
        // server.
        run.WaitAndOpenChestsUntil(() => run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {box}") == 0);
        Assert.False(isShown, "The display appeared although its player has logged out.");
    }

    private static void Start(GameRun run)
    {
        Assert.Null(new Newcomer(run).Start());
        // The instance exists before its missions have been loaded, so both are awaited.
        run.WaitUntil(static () => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null);
    }
}
