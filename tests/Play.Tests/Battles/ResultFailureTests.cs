/*
 * Ends battles while chosen requests to the backend fail, and checks that the player finally owns
 * the right amounts. Most victory tests take the expected totals from EnterWithChest, add a Fault
 * for a call before the game sends it, end the battle, clear the faults and wait until Owned
 * matches. Restart imitates a killed game by continuing from a copy of its files. It replaces the
 * run, so nothing obtained from the earlier run may be used after it.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Message;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests.Battles;

/// <summary>A victory is neither lost nor rewarded twice, whatever fails between the last word and the server.</summary>
public sealed class ResultFailureTests : IDisposable
{
    private const int CHEST = 17302;
    /// <summary>
    /// Parts of request paths by which faults and handlers pick a call. The slash makes EndsWith
    /// match the whole last segment, not a longer name with the same ending.
    /// </summary>
    private const string REWARD_CALL = "ApplyRewards", CHEST_CALL = "/SetCommonInventory", PROGRESS_CALL = "SetKeyValuePair";

    /// <summary>
    /// Holds one subfolder for each start of the game, so that Dispose can delete them all
    /// together.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-result-");
    private DirectoryInfo playedFolder;
    private BattleRun run;

    public ResultFailureTests()
    {
        playedFolder = folder.CreateSubdirectory("first");
        // The faults make the game log errors, which are expected here and must not fail the test.
        run = new BattleRun(playedFolder.FullName) { MayLogErrors = true };
    }

    private static DifficultyLevel Easy => FirstLand._DifficultyLevels[0];

    /// <summary>Coins, gems, experience, chests and won levels as the game shows them.</summary>
    private static (int Coins, int Gems, int Experience, int Chests, int Levels) Owned =>
    (
        Money.pGameCurrency,
        Money.pCashCurrency,
        UserRankData.pInstance?.AchievementPointTotal ?? 0,
        CommonInventoryData.pInstance.GetQuantity(CHEST),
        PlayerProgress.GetPlayerProgress()!.GetLandProgress(0)!._CurrentLevelIndex);

    public void Dispose()
    {
        // The run ends first, because it works with files in the folder that is deleted next.
        run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>The player either retries, or returns to the hub and gets the rewards a little later.</summary>
    [Theory]
    [InlineData(FaultKind.Error, "Yes")]
    [InlineData(FaultKind.Garbage, "Yes")]
    [InlineData(FaultKind.CutOff, "Yes")]
    [InlineData(FaultKind.Error, "No")]
    [InlineData(FaultKind.HangUp, "No")]
    [InlineData(FaultKind.CutOff, "No")]
    public void A_victory_counts_once_when_the_services_fail(FaultKind kind, string button)
    {
        var expected = EnterWithChest();
        run.Game.Backend.Faults.Add(new Fault(kind, REWARD_CALL));
        run.Game.End(isWon: true);
        run.WaitUntil(() => Finder.ByName(button) != null);
        run.Game.SaveScreenshot("Result trouble " + kind);
        // Cleared before the tap, so that the retry or the later delivery reaches a working
        // server.
        run.Game.Backend.Faults.Clear();
        run.Game.Tap(button);
        if (button == "Yes")
        {
            run.WaitUntil(static () => IsSeen<UiResultScreenWin>());
            // The won level is recorded only when the results are left, so it is replaced by the
            // expected 1 here and checked at the end.
            run.WaitUntil(() => Owned with { Levels = 1 } == expected);
            run.Game.LeaveResults();
        }
        else
        {
            run.WaitUntil(() => HubStage.Hub.pState == HubState.MAIN && run.IsSceneReady("Hub"));
            run.WaitUntil(() => Owned == expected);
        }
        Assert.Equal(1, Owned.Levels);
    }

    /// <summary>The connection comes back only after the player has been in the hub for a while.</summary>
    [Fact]
    public void A_chest_that_is_granted_late_is_opened_in_the_hub()
    {
        EnterWithChest();
        run.Game.Backend.Faults.Add(new Fault(FaultKind.HangUp, REWARD_CALL));
        run.Game.Backend.Faults.Add(new Fault(FaultKind.HangUp, CHEST_CALL));
        run.Game.End(isWon: true);
        run.WaitUntil(static () => Finder.ByName("No") != null);
        run.Game.Tap("No");
        // Notices are closed while polling, once the hub is ready, and the wait ends only when
        // none is left.
        run.WaitUntil(() =>
            HubStage.Hub.pState == HubState.MAIN && run.IsSceneReady("Hub") && !run.Game.CloseNotice() && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted);
        run.Hand.Wait(5f);
        run.Game.Backend.Faults.Clear();
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
    }

    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void Chests_that_are_granted_late_are_opened_after_the_next_victory(FaultKind kind)
    {
        var expected = EnterWithChest();
        run.Game.Backend.Faults.Add(new Fault(kind, CHEST_CALL));
        run.Game.End(isWon: true);
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, seconds: 20f);
        run.Hand.Wait(0.2f);
        run.Game.Backend.Faults.Clear();
        run.Hand.Tap(UI._GlobalExclusiveUI!.FindWidget("OK")!);
        run.Game.LeaveResults();
        // The chest has arrived but is still closed, as expected contains it. The next victory
        // must open it as well, leaving 0.
        run.WaitUntil(() => Owned == expected);
        run.Enter();
        run.Game.End(isWon: true);
        run.Game.LeaveResults();
        Assert.Equal(0, Owned.Chests);
    }

    /// <summary>The server decides which chests a level can drop, so a refused chest must not be requested again.</summary>
    [Fact]
    public void A_refused_chest_is_not_requested_again()
    {
        run.Enter();
        GameManager.pInstance!._CollectedLootBoxList.Add(new LootRarity { _Rarity = RarityType.RARE, _ItemID = 17421 });
        int calls = 0;
        // Subscribed before the battle ends, so that the first request is counted, too.
        run.Game.Backend.Faults.RequestReceived += path => calls += path.EndsWith(CHEST_CALL, StringComparison.Ordinal) ? 1 : 0;
        run.Game.End(isWon: true);
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        run.Hand.Tap(UI._GlobalExclusiveUI!.FindWidget("OK")!);
        run.Game.LeaveResults();
        // Leaves time for a repeated request, which would raise the count above 1.
        run.Hand.Wait(30f);
        Assert.Equal((1, 0), (calls, CommonInventoryData.pInstance.GetQuantity(17421)));
    }

    /// <summary>Background requests that fail during a battle must not interrupt the player.</summary>
    [Theory]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.Error)]
    public void A_battle_continues_while_the_services_are_unavailable(FaultKind kind)
    {
        run.Enter();
        TokenMonitor.pCheckToken = true;
        // Without a call name the fault isn't limited to one kind of request.
        run.Game.Backend.Faults.Add(new Fault(kind));
        UserMessage.pInstance!.ForceUserMessageUpdate();
        CommonInventoryData.pInstance.AddItem(CHEST, updateServer: true);
        new SceneObject("Monitor").Add<ConnectivityMonitor>()._InternetOn = false;
        // Longer frames keep the wait affordable: 300 seconds take 3000 frames of 0.1 seconds.
        run.Hand.FrameSeconds = 0.1f;
        run.Hand.Wait(300f);
        Assert.True(UI._GlobalExclusiveUI == null && Manager.pBattle.Guard.IsPlayerTurn);
        ConnectivityMonitor.pInstance!._InternetOn = true;
        run.Game.Backend.Faults.Clear();
        run.Game.End(isWon: true);
        run.Game.LeaveResults();
        Assert.True(UIErrorHandler.pHandleErrors);
    }

    [Theory]
    [InlineData("")]
    [InlineData(REWARD_CALL)]
    [InlineData(CHEST_CALL)]
    [InlineData(PROGRESS_CALL)]
    public void A_victory_counts_even_if_the_game_is_killed(string call)
    {
        var expected = EnterWithChest();
        bool isRequested = false;
        if (call.Length > 0)
        {
            // Progress is sent only after the OK button of the victory screen, so this case first
            // wins undisturbed and adds its fault afterwards.
            if (call == PROGRESS_CALL)
            {
                run.Game.End(isWon: true);
                run.Game.WaitForVictory();
            }
            run.Game.Backend.Faults.Add(new Fault(FaultKind.CutOff, call));
            // The |= keeps the value true when other requests follow the one that was awaited.
            run.Game.Backend.Faults.RequestReceived += path => isRequested |= path.Contains(call, StringComparison.Ordinal);
            if (call == PROGRESS_CALL)
            {
                run.Hand.Tap(Results._WinUi._OkBtn);
            }
            else
            {
                run.Game.End(isWon: true);
            }
            run.WaitUntil(() => isRequested, call);
            run.Hand.Wait(0.1f);
        }
        else
        {
            // The game is killed directly after the victory, without waiting for any request.
            Manager.GameOver(true);
        }
        Restart();
        if (call == PROGRESS_CALL)
        {
            // The chest was already opened, and its contents given, before the game was killed.
            Assert.Equal((0, 1), (Owned.Chests, Owned.Levels));
            return;
        }
        run.WaitUntil(() => Owned == expected, $"{expected}", 20f);
        Assert.Equal("2", run.WaitFor<UITopHud>()._PlayerLevel!.pText);
        // A second start must not pay again what the first one delivered, so the totals are
        // compared without waiting for a change.
        Restart();
        Assert.Equal(expected, Owned);
    }

    [Fact]
    public void A_defeat_pays_its_reward_even_if_the_game_is_killed()
    {
        var before = Owned;
        run.Enter();
        Manager.GameOver(false);
        Restart();
        // The with expression changes only coins and experience, so the comparison also demands
        // that gems, chests and levels stay the same.
        run.WaitUntil(() => Owned == before with { Coins = before.Coins + 10, Experience = before.Experience + 5 }, seconds: 20f);
    }

    /// <summary>
    /// The server has taken the gems, but its response was lost. The player retries, or restarts the game and is then offered the
    /// revival for 0 gems.
    /// </summary>
    [Theory]
    [InlineData("Yes")]
    [InlineData("No")]
    public void A_revival_is_paid_once(string button)
    {
        LoseBattle();
        int gems = Money.pCashCurrency;
        run.Game.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        run.Tap(Results._LoseUi._ReviveBtn);
        run.WaitUntil(static () => IsSeen<UIGenericDB>());
        run.Game.SaveScreenshot("Result revival trouble");
        run.Game.Backend.Faults.Clear();
        run.Game.Tap(button);
        if (button == "No")
        {
            run.Hand.Wait(0.2f);
            Assert.True(Results._LoseUi._ReviveBtn.pInteractable);
            // The price falls to 0 once the game has learned that the gems were already taken.
            run.WaitUntil(static () => Results._LoseUi._ReviveBtn.pText == "Revive all: 0 gems");
            run.Game.SaveScreenshot("Result revival paid");
            Restart();
            LoseBattle();
            Assert.Contains("0", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
            // Needed besides the check above, because "10" contains a "0", too.
            Assert.DoesNotContain("10", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
            run.Tap(Results._LoseUi._ReviveBtn);
        }
        run.WaitUntil(static () => Manager.pBattle.Guard.IsPlayerTurn);
        // A player with 50 gems must end with 40. A second payment would leave 30, and the
        // purchased item must be used up as well.
        run.WaitUntil(() => (gems - 10, 0) == (Money.pCashCurrency, CommonInventoryData.pInstance.GetQuantity(17421)));
    }

    [Fact]
    public void A_revival_is_offered_even_if_its_price_is_loaded_late()
    {
        // The first two requests for the price fail and the third succeeds. LoseBattle is the
        // check, as it waits until the revival can be chosen.
        run.Game.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItem", Times: 2));
        LoseBattle();
    }

    private void LoseBattle()
    {
        run.Enter();
        run.Game.End(isWon: false);
        run.WaitUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pInteractable);
    }

    /// <summary>Enters the first battle with a chest found, and returns what the player must own after winning it.</summary>
    private (int Coins, int Gems, int Experience, int Chests, int Levels) EnterWithChest()
    {
        var before = Owned;
        run.Enter(FirstLand, Easy, Easy._Levels[0]);
        GameManager.pInstance!._CollectedLootBoxList.Add(new LootRarity { _Rarity = RarityType.RARE, _ItemID = CHEST });
        // The first four values are added to what the player had, but the level is absolute: after
        // this victory it is 1.
        return (before.Coins + 120, before.Gems + 2, before.Experience + 40, before.Chests + 1, 1);
    }

    /// <summary>Restarts the game with the files that a kill at this moment would leave.</summary>
    private void Restart()
    {
        string oldFolder = playedFolder.FullName;
        playedFolder = folder.CreateSubdirectory(Guid.NewGuid().ToString());
        // Copied before the old run is disposed, since an orderly end could still write files that
        // a killed game would never have written.
        KillTests.CopyAsKilled(oldFolder, playedFolder.FullName);
        run.Dispose();
        run = new BattleRun(playedFolder.FullName) { MayLogErrors = true };
    }
}
