using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

public sealed class LostBonusTests
{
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
            run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "SetUserAchievementAndGetReward"));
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
            Assert.Equal((coins + 200, 0), (Money.pGameCurrency, DailyBonusAndPromo.pInstance!.pDayCount));
        }
        finally
        {
            run.Dispose();
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Whether the server has given the bonus or not, the player gets it once, and the next day brings the second one.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff, 1, 2)]
    [InlineData(FaultKind.NoAnswer, 1, 2)]
    [InlineData(FaultKind.NoAnswer, 2, 1)]
    public void A_claim_is_finished_on_a_later_day(FaultKind kind, int daysLater, int expectedDay)
    {
        using var stage = new HubStage(canRestart: true);
        int coins = Money.pGameCurrency;
        stage.Run.Backend.Faults.Add(new Fault(kind, "SetUserAchievementAndGetReward"));
        Claim(stage.Run);
        stage.Restart(TimeSpan.FromDays(daysLater));
        stage.Run.WaitUntil(() => (Money.pGameCurrency, DailyBonusAndPromo.pInstance!.pDayCount) == (coins + 200, expectedDay));
    }

    private static void Claim(GameRun run)
    {
        UIDailyBonus.Show(inCloseBtnStatus: true);
        run.WaitUntil(static () => Finder.OfType<UIDailyBonus>() != null);
        run.Hand.Wait(0.5f);
        run.Hand.Tap(((UIDailyBonusItem)Finder.OfType<UIDailyBonus>()!._UIMenu.pChildWidgets[0])._ClaimButton);
    }
}
