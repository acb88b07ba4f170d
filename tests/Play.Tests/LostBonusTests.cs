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

    private static void Claim(GameRun run)
    {
        UIDailyBonus.Show(inCloseBtnStatus: true);
        run.WaitUntil(static () => Finder.OfType<UIDailyBonus>() != null);
        run.Hand.Wait(0.5f);
        run.Hand.Tap(((UIDailyBonusItem)Finder.OfType<UIDailyBonus>()!._UIMenu.pChildWidgets[0])._ClaimButton);
    }
}
