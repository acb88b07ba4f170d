using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

public sealed class LostBonusTests
{
    private const string METHOD = "SetUserAchievementAndGetReward";

    /// <summary>The server gives the bonus, but the response is lost, and the game may be closed then.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_bonus_is_given_once_although_its_response_is_lost(bool isGameClosed)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-bonus-");
        var run = new GameRun(userFolder: folder.FullName);
        try
        {
            Assert.Null(new Newcomer(run).Start());
            int coins = Money.pGameCurrency;
            run.Backend.Faults.Add(new Fault(FaultKind.CutOff, METHOD));
            Claim(run);
            run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
            if (isGameClosed)
            {
                run.Dispose();
                run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromMinutes(5));
                Assert.Null(new Newcomer(run).Start());
                Claim(run);
            }
            Assert.Null(new Newcomer(run).Reach(static () => Finder.OfType<UiRewardDisplay>() != null));
            run.WaitAndOpenChestsUntil(static () => Finder.OfType<UIDailyBonus>() == null);
            Assert.Equal((coins + 500, 0), (Money.pGameCurrency, DailyBonusAndPromo.pInstance!.pDayCount));
        }
        finally
        {
            run.Dispose();
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Whether the server has given the bonus or not, the player gets it once, and the next day brings the second one.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff, true)]
    [InlineData(FaultKind.NoAnswer, true)]
    [InlineData(FaultKind.CutOff, false)]
    [InlineData(FaultKind.NoAnswer, false)]
    public void A_claim_is_finished_on_the_next_day(FaultKind kind, bool isGameClosed)
    {
        using var stage = new HubStage(canRestart: true);
        int coins = Money.pGameCurrency;
        stage.Run.Backend.Faults.Add(new Fault(kind, METHOD));
        Claim(stage.Run);
        if (isGameClosed)
        {
            stage.Restart(TimeSpan.FromDays(1));
        }
        else
        {
            GiveUp(stage.Run);
            stage.Run.SkipTime(TimeSpan.FromDays(1));
            stage.Run.Backend.Faults.Clear();
            UIDailyBonus.Show(inCloseBtnStatus: true);
        }
        stage.Run.WaitUntil(() => (Money.pGameCurrency, DailyBonusAndPromo.pInstance!.pDayCount) == (coins + 500, 2));
    }

    /// <summary>The server gives each bonus once a day, so the late claim must not use up the one that the player sees on the new first day.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff, 1000)]
    [InlineData(FaultKind.NoAnswer, 500)]
    public void After_a_missed_day_the_first_bonus_is_given_when_it_is_claimed(FaultKind kind, int expectedCoins)
    {
        using var stage = new HubStage(canRestart: true);
        int coins = Money.pGameCurrency;
        stage.Run.Backend.Faults.Add(new Fault(kind, METHOD));
        Claim(stage.Run);
        // On a busy machine, the game would otherwise be closed before the request has reached the server.
        stage.Run.WaitUntil(() => stage.Run.ReadCoins() == coins + expectedCoins - 500);
        stage.Restart(TimeSpan.FromDays(2));
        stage.Run.Hand.Wait(3f);
        Claim(stage.Run);
        stage.Run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
        Assert.Equal((coins + expectedCoins, 0), (Money.pGameCurrency, DailyBonusAndPromo.pInstance!.pDayCount));
    }

    /// <summary>The calendar may have the same bonus on several days, and the player may claim the next one before the earlier response arrives.</summary>
    [Fact]
    public void A_late_claim_counts_for_its_own_day_and_leaves_the_next_claim_alone()
    {
        using var stage = new HubStage();
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        bonus.BonusData[3].AchID = bonus.BonusData[0].AchID;
        bonus.UpdateLastPlayedData(DailyBonusAndPromo.pToday.AddDays(-1), 3);
        int coins = Money.pGameCurrency;
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, METHOD));
        Claim(stage.Run, day: 4);
        GiveUp(stage.Run);
        stage.Run.SkipTime(TimeSpan.FromDays(1));

        stage.Run.Backend.Faults.Clear();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, METHOD, Times: 1, Seconds: 5));
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, METHOD));
        DataLifecycles.Table.First(static lifecycle => lifecycle.Name == "DailyBonusClaim").Resume!(true);
        Assert.Equal(5, bonus.pDayCount);
        Claim(stage.Run, day: 5);
        stage.Run.WaitUntil(() => Money.pGameCurrency == coins + 500);
        stage.Run.Hand.Wait(1f);
        Assert.StartsWith($"{bonus.BonusData[4].AchID} ", OneTimeCall.Find("dailyBonus")?.pOccasion, StringComparison.Ordinal);
    }

    /// <summary>Waits until a claim has failed, and doesn't try again.</summary>
    private static void GiveUp(GameRun run)
    {
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        run.Hand.Tap(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnNo!);
        run.WaitUntil(static () => Finder.OfType<UIDailyBonus>() == null);
    }

    private static void Claim(GameRun run, int day = 1)
    {
        UIDailyBonus.Show(inCloseBtnStatus: true);
        run.WaitUntil(static () => Finder.OfType<UIDailyBonus>() != null);
        run.Hand.Wait(0.5f);
        run.Hand.Tap(((UIDailyBonusItem)Finder.OfType<UIDailyBonus>()!._UIMenu.pChildWidgets[day - 1])._ClaimButton);
    }
}
