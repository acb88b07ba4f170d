using System.IO;
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Accounts;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests.Battles;

/// <summary>A victory is neither lost nor paid twice, whatever happens between its last word and the services.</summary>
public sealed class ResultTroubleTests : IDisposable
{
    private const int Chest = 17302;
    private const string Payment = "ApplyRewards", Finding = "/SetCommonInventory", Progress = "SetKeyValuePair";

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
        CommonInventoryData.pInstance!.GetQuantity(Chest),
        PlayerProgress.GetPlayerProgress()!.GetLandProgress(0)!._CurrentLevelIndex);

    public void Dispose()
    {
        run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>The player asks again, or goes on and finds the rewards with the next scene. Of a lost connection the player is told twice.</summary>
    [Theory]
    [InlineData(FaultKind.Error, "Yes")]
    [InlineData(FaultKind.Garbage, "Yes")]
    [InlineData(FaultKind.CutOff, "OKBtn")]
    [InlineData(FaultKind.Error, "No")]
    [InlineData(FaultKind.HangUp, "OKBtn", "OKBtn")]
    [InlineData(FaultKind.CutOff, "OKBtn", "OKBtn")]
    public void Counts_once_when_the_services_fail(FaultKind kind, params string[] answers)
    {
        var expected = Win();
        run.Game.Backend.Faults.Add(new Fault(kind, Payment));
        run.Game.End(isWon: true);
        for (int i = 0; i < answers.Length; i++)
        {
            string answer = answers[i];
            run.PlayUntil(() => Finder.ByName(answer) != null, "the question");
            run.Game.Show("Result trouble " + kind);
            if (i == answers.Length - 1)
            {
                run.Game.Backend.Faults.Clear();
            }
            run.Game.Tap(answer);
            run.Hand.Wait(0.2f);
        }
        if (answers is ["Yes"] or ["OKBtn"])
        {
            run.PlayUntil(static () => IsSeen<UiResultScreenWin>(), "the victory");
            run.PlayUntil(() => Owned with { Levels = 1 } == expected, "the rewards");
            run.Game.LeaveResults();
        }
        else
        {
            run.PlayUntil(() => HubStage.Hub.pState == HubState.MAIN && run.IsSceneReady("Hub"), "the hub");
            run.PlayUntil(() => Owned == expected, "the rewards");
        }
        Assert.Equal(1, Owned.Levels);
    }

    [Theory]
    [InlineData(FaultKind.CutOff, "OKBtn")]
    [InlineData(FaultKind.NoAnswer, "OK")]
    public void Chests_that_could_not_be_given_come_with_the_next_scene_and_are_opened_after_the_next_victory(FaultKind kind, string button)
    {
        var expected = Win();
        run.Game.Backend.Faults.Add(new Fault(kind, Finding));
        run.Game.End(isWon: true);
        run.PlayUntil(static () => UI._GlobalExclusiveUI is UIErrorHandler or UIGenericDB, "the message", 20f);
        run.Hand.Wait(0.2f);
        run.Game.Backend.Faults.Clear();
        run.Hand.Tap(UI._GlobalExclusiveUI!.FindWidget(button)!);
        run.Game.LeaveResults();
        run.PlayUntil(() => Owned == expected, "the chest");
        run.Enter();
        run.Game.End(isWon: true);
        run.Game.LeaveResults();
        Assert.Equal(0, Owned.Chests);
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
        if (call.Length > 0)
        {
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
        if (call == Progress)
        {
            // What was in the chest is the player's already.
            Assert.Equal((0, 1), (Owned.Chests, Owned.Levels));
            return;
        }
        run.PlayUntil(() => Owned == expected, $"{expected}, not {Owned}", 20f);
        Assert.Equal("2", run.WaitFor<UITopHud>()._PlayerLevel!.pText);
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
        run.PlayUntil(() => Owned == before with { Coins = before.Coins + 10, Experience = before.Experience + 5 }, "the comfort", 20f);
    }

    /// <summary>The gems are gone, but the party was not revived: the next time it costs nothing.</summary>
    [Fact]
    public void A_revival_that_was_paid_for_in_vain_is_kept()
    {
        Fall();
        run.Game.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        run.Tap(Results._LoseUi._ReviveBtn);
        run.PlayUntil(static () => IsSeen<UIErrorHandler>(), "the message");
        run.Game.Backend.Faults.Clear();
        run.Game.Tap("OKBtn");
        Assert.True(IsSeen<UiResultScreenLose>() && !Results._LoseUi._ReviveBtn.pInteractable);
        Restart();
        int gems = Money.pCashCurrency;
        Fall();
        Assert.Contains("0", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
        Assert.DoesNotContain("10", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
        run.Tap(Results._LoseUi._ReviveBtn);
        run.PlayUntil(static () => Manager.pBattle.Guard.IsPlayerTurn, "the battle");
        Assert.Equal((gems, 0), (Money.pCashCurrency, CommonInventoryData.pInstance!.GetQuantity(17421)));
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
        return (before.Coins + 120, before.Gems + 2, before.Experience + 40, before.Chests + 1, 1);
    }

    /// <summary>Goes on with what a kill at this moment leaves.</summary>
    private void Restart()
    {
        FileInfo[] files = played.GetFiles();
        played = folder.CreateSubdirectory(Guid.NewGuid().ToString());
        foreach (FileInfo file in files.Where(static file => !file.Name.EndsWith("-shm", StringComparison.Ordinal)))
        {
            file.CopyTo(Path.Combine(played.FullName, file.Name));
        }
        run.Dispose();
        run = new BattleRun(played.FullName) { IsTroubled = true };
    }
}
