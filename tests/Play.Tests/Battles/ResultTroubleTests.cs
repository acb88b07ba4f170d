/*
 * Breaks calls between the game and its services at chosen moments and checks what the player owns
 * afterwards. A typical test takes the expected totals from Win, adds a Fault for one call, ends
 * the battle, and then clears the faults or kills the game with Restart. Owned reads the totals
 * from the running game, so an exact comparison catches a lost payment as well as a doubled one.
 * Restart replaces both played and run, so the code after it works with a new game on a copy of
 * the old files.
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

/// <summary>A victory is neither lost nor paid twice, whatever happens between its last word and the services.</summary>
public sealed class ResultTroubleTests : IDisposable
{
    private const int Chest = 17302;
    /// <summary>
    /// Parts of call paths, used to choose the call that fails and to recognise it in Asked.
    /// Finding begins with a slash, so that EndsWith matches the whole last segment of a path.
    /// </summary>
    private const string Payment = "ApplyRewards", Finding = "/SetCommonInventory", Progress = "SetKeyValuePair";

    /// <summary>
    /// Holds one subfolder for each game of a test: "first", then a new one for each Restart.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-result-");
    private DirectoryInfo played;
    private BattleRun run;

    public ResultTroubleTests()
    {
        played = folder.CreateSubdirectory("first");
        run = new BattleRun(played.FullName) { IsTroubled = true };
    }

    private static DifficultyLevel Easy => FirstLand._DifficultyLevels[0];

    /// <summary>Coins, gems, experience, chests and won levels, as the game sees them.</summary>
    private static (int Coins, int Gems, int Experience, int Chests, int Levels) Owned =>
    (
        Money.pGameCurrency,
        Money.pCashCurrency,
        UserRankData.pInstance?.AchievementPointTotal ?? 0,
        CommonInventoryData.pInstance.GetQuantity(Chest),
        PlayerProgress.GetPlayerProgress()!.GetLandProgress(0)!._CurrentLevelIndex);

    public void Dispose()
    {
        // The game goes first, because it works on files in the folder that is deleted next.
        run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>The player asks again, or goes back and finds the rewards a little later.</summary>
    [Theory]
    [InlineData(FaultKind.Error, "Yes")]
    [InlineData(FaultKind.Garbage, "Yes")]
    [InlineData(FaultKind.CutOff, "Yes")]
    [InlineData(FaultKind.Error, "No")]
    [InlineData(FaultKind.HangUp, "No")]
    [InlineData(FaultKind.CutOff, "No")]
    public void Counts_once_when_the_services_fail(FaultKind kind, string answer)
    {
        var expected = Win();
        run.Game.Backend.Faults.Add(new Fault(kind, Payment));
        run.Game.End(isWon: true);
        run.PlayUntil(() => Finder.ByName(answer) != null, "the question");
        run.Game.Show("Result trouble " + kind);
        // The services recover before the answer, so Yes can succeed at once, while No leaves the
        // rewards to a later attempt.
        run.Game.Backend.Faults.Clear();
        run.Game.Tap(answer);
        if (answer == "Yes")
        {
            run.PlayUntil(static () => IsSeen<UiResultScreenWin>(), "the victory");
            // The level is stored when the player leaves by Ok, so it is masked with 1 here and
            // checked at the end. This has to come before LeaveResults, which opens the chest and
            // so lowers the count.
            run.PlayUntil(() => Owned with { Levels = 1 } == expected, "the rewards");
            run.Game.LeaveResults();
        }
        else
        {
            run.PlayUntil(() => HubStage.Hub.pState == HubState.MAIN && run.IsSceneReady("Hub"), "the hub");
            // Without the result screens the chest stays closed, so the full totals with one chest
            // more have to match.
            run.PlayUntil(() => Owned == expected, "the rewards");
        }
        Assert.Equal(1, Owned.Levels);
    }

    /// <summary>The connection comes back when the player has been at home for a while.</summary>
    [Fact]
    public void A_chest_that_comes_late_is_opened_at_home()
    {
        Win();
        run.Game.Backend.Faults.Add(new Fault(FaultKind.HangUp, Payment));
        run.Game.Backend.Faults.Add(new Fault(FaultKind.HangUp, Finding));
        run.Game.End(isWon: true);
        run.PlayUntil(static () => Finder.ByName("No") != null, "the question");
        run.Game.Tap("No");
        // CloseNotice is reached once the hub is ready, because the parts before it fail first.
        // The wait goes on as long as it returns true.
        run.PlayUntil(() => HubStage.Hub.pState == HubState.MAIN && run.IsSceneReady("Hub") && !run.Game.CloseNotice() && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted, "the forest");
        // Lets time pass at home with both calls still failing. After that, the chest has to
        // appear without a tap.
        run.Hand.Wait(5f);
        run.Game.Backend.Faults.Clear();
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null, "the chest");
    }

    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void Chests_that_could_not_be_given_come_later_and_are_opened_after_the_next_victory(FaultKind kind)
    {
        var expected = Win();
        // The fault is for the chest alone, so the payment goes through.
        run.Game.Backend.Faults.Add(new Fault(kind, Finding));
        run.Game.End(isWon: true);
        run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the message", 20f);
        run.Hand.Wait(0.2f);
        run.Game.Backend.Faults.Clear();
        run.Hand.Tap(UI._GlobalExclusiveUI!.FindWidget("OK")!);
        run.Game.LeaveResults();
        // The chest arrives after the player has left the results, so it is counted but still
        // closed. The second victory has to open it, which brings the count to 0.
        run.PlayUntil(() => Owned == expected, "the chest");
        run.Enter();
        run.Game.End(isWon: true);
        run.Game.LeaveResults();
        Assert.Equal(0, Owned.Chests);
    }

    /// <summary>The services know better what lies in a level.</summary>
    [Fact]
    public void A_box_that_is_refused_is_not_asked_for_again()
    {
        run.Enter();
        GameManager.pInstance!._CollectedLootBoxList.Add(new LootRarity { _Rarity = RarityType.RARE, _ItemID = 17421 });
        int calls = 0;
        // Counts the requests for boxes from here on. The victory makes one, and a retry would
        // make it 2.
        run.Game.Backend.Faults.Asked += path => calls += path.EndsWith(Finding, StringComparison.Ordinal) ? 1 : 0;
        run.Game.End(isWon: true);
        run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the message");
        run.Hand.Tap(UI._GlobalExclusiveUI!.FindWidget("OK")!);
        run.Game.LeaveResults();
        // Leaves 30 seconds in which a repeated request would show up in the count.
        run.Hand.Wait(30f);
        Assert.Equal((1, 0), (calls, CommonInventoryData.pInstance.GetQuantity(17421)));
    }

    /// <summary>Whatever the game asks of the services beside a battle, the player is not disturbed.</summary>
    [Theory]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.Error)]
    public void A_battle_goes_on_while_the_services_are_away(FaultKind kind)
    {
        run.Enter();
        TokenMonitor.pCheckToken = true;
        // Names no call, so the fault is not tied to one. The next two lines provoke requests that
        // run into it.
        run.Game.Backend.Faults.Add(new Fault(kind));
        UserMessage.pInstance!.ForceUserMessageUpdate();
        CommonInventoryData.pInstance.AddItem(Chest, updateServer: true);
        // Longer frames shorten the work: 300 seconds at 0.1 seconds a frame are 3000 frames.
        run.Hand.FrameSeconds = 0.1f;
        run.Hand.Wait(300f);
        Assert.True(UI._GlobalExclusiveUI == null && Manager.pBattle.Guard.IsPlayerTurn);
        run.Game.Backend.Faults.Clear();
        run.Game.End(isWon: true);
        run.Game.LeaveResults();
        Assert.True(UIErrorHandler.pHandleErrors);
    }

    [Theory]
    [InlineData("")]
    [InlineData(Payment)]
    [InlineData(Finding)]
    [InlineData(Progress)]
    public void Is_made_up_for_when_the_game_is_killed(string call)
    {
        var expected = Win();
        bool isAsked = false;
        // An empty call stands for a kill right after GameOver, before the end is tapped away.
        // Otherwise the kill comes once the named call has been asked for.
        if (call.Length > 0)
        {
            // This call is awaited when the player leaves by Ok, so the victory is first played
            // through with working services. The listener is added after that, or an earlier call
            // of the same name could set isAsked too soon.
            if (call == Progress)
            {
                run.Game.End(isWon: true);
                run.Game.SeeVictory();
            }
            run.Game.Backend.Faults.Add(new Fault(FaultKind.CutOff, call));
            run.Game.Backend.Faults.Asked += path => isAsked |= path.Contains(call, StringComparison.Ordinal);
            if (call == Progress)
            {
                run.Hand.Tap(Results._WinUi._OkBtn);
            }
            else
            {
                run.Game.End(isWon: true);
            }
            run.PlayUntil(() => isAsked, call);
            run.Hand.Wait(0.1f);
        }
        else
        {
            Manager.GameOver(true);
        }
        Restart();
        // The chest was opened on the result screens, so the totals from Win no longer apply, but
        // the level has to count nonetheless.
        if (call == Progress)
        {
            // What was in the chest is the player's already.
            Assert.Equal((0, 1), (Owned.Chests, Owned.Levels));
            return;
        }
        run.PlayUntil(() => Owned == expected, $"{expected}, not {Owned}", 20f);
        Assert.Equal("2", run.WaitFor<UITopHud>()._PlayerLevel!.pText);
        // The second restart finds the rewards already paid. Equal totals show that they are not
        // paid again.
        Restart();
        Assert.Equal(expected, Owned);
    }

    [Fact]
    public void A_defeat_pays_its_comfort_when_the_game_is_killed()
    {
        var before = Owned;
        run.Enter();
        Manager.GameOver(false);
        Restart();
        // A defeat gives 10 coins and 5 experience. Gems, chests and levels have to stay as they
        // were.
        run.PlayUntil(() => Owned == before with { Coins = before.Coins + 10, Experience = before.Experience + 5 }, "the comfort", 20f);
    }

    /// <summary>The gems are gone, but nobody has told the game: the player asks again, or starts anew and has the party revived for nothing.</summary>
    [Theory]
    [InlineData("Yes")]
    [InlineData("No")]
    public void A_revival_is_paid_once(string answer)
    {
        Fall();
        int gems = Money.pCashCurrency;
        run.Game.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        run.Tap(Results._LoseUi._ReviveBtn);
        run.PlayUntil(static () => IsSeen<UIGenericDB>(), "the question");
        run.Game.Show("Result revival trouble");
        run.Game.Backend.Faults.Clear();
        run.Game.Tap(answer);
        if (answer == "No")
        {
            run.Hand.Wait(0.2f);
            Assert.True(Results._LoseUi._ReviveBtn.pInteractable);
            // Nothing is tapped here: the game has to find out by itself that the revival is paid,
            // and lower the price to 0.
            run.PlayUntil(static () => Results._LoseUi._ReviveBtn.pText == "Revive all: 0 gems", "the price of what is paid");
            run.Game.Show("Result revival paid");
            Restart();
            Fall();
            // This check alone would accept the old price, as 10 contains a 0. The next one rules
            // that out.
            Assert.Contains("0", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
            Assert.DoesNotContain("10", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
            run.Tap(Results._LoseUi._ReviveBtn);
        }
        run.PlayUntil(static () => Manager.pBattle.Guard.IsPlayerTurn, "the battle");
        // Both answers have to end at 10 gems less, although the answer No goes through two
        // defeats and a restart.
        run.PlayUntil(() => (gems - 10, 0) == (Money.pCashCurrency, CommonInventoryData.pInstance.GetQuantity(17421)), "the price");
    }

    [Fact]
    public void A_revival_is_offered_although_its_price_did_not_arrive_at_first()
    {
        // The first two requests fail. The wait inside Fall is the check, as it ends when the
        // revive button is visible.
        run.Game.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItem", Times: 2));
        Fall();
    }

    private void Fall()
    {
        run.Enter();
        run.Game.End(isWon: false);
        run.PlayUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pVisible, "the revival");
    }

    /// <summary>Enters the first battle with a chest found, and tells what the player has to own when it is won.</summary>
    private (int Coins, int Gems, int Experience, int Chests, int Levels) Win()
    {
        var before = Owned;
        run.Enter(FirstLand, Easy, Easy._Levels[0]);
        GameManager.pInstance!._CollectedLootBoxList.Add(new LootRarity { _Rarity = RarityType.RARE, _ItemID = Chest });
        // The first level pays 120 coins, 2 gems and 40 experience, and the chest adds one. The
        // level count is 1 outright, because this is the first level won.
        return (before.Coins + 120, before.Gems + 2, before.Experience + 40, before.Chests + 1, 1);
    }

    /// <summary>Goes on with what a kill at this moment leaves.</summary>
    private void Restart()
    {
        FileInfo[] files = played.GetFiles();
        played = folder.CreateSubdirectory(Guid.NewGuid().ToString());
        // Files ending in -shm are SQLite's shared memory index, which is rebuilt from the
        // write-ahead log. The log itself is copied, as it can hold changes that are not in the
        // database file yet.
        foreach (FileInfo file in files.Where(static file => !file.Name.EndsWith("-shm", StringComparison.Ordinal)))
        {
            file.CopyTo(Path.Combine(played.FullName, file.Name));
        }
        // The old game is closed after the copy, so nothing that it writes on its way out reaches
        // the new folder.
        run.Dispose();
        run = new BattleRun(played.FullName) { IsTroubled = true };
    }
}
