/*
 * Loses the fifth level of the first land and follows the sale popup from its single active offer,
 * through its close button and the lose screen, until the results are left.
 */
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests.Battles;

/// <summary>Tests that an offer triggered by a defeat is shown at once, and that the player then goes on as usual.</summary>
public sealed class DefeatOfferTests : IDisposable
{
    private readonly BattleRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_defeat_late_in_the_first_land_brings_an_offer_once()
    {
        DifficultyLevel easy = FirstLand._DifficultyLevels[0];
        run.Enter(FirstLand, easy, easy._Levels[4]);
        run.Game.End(isWon: false);
        run.WaitUntil(IsSeen<UILimitedTimeSalePopup>);
        run.Game.SaveScreenshot("offers-defeat");
        Assert.Single(DailyBonusAndPromo.pInstance!.GetActivePromoPackageOffers());
        // The offer from the defeat is still active here, so asking again for the same land,
        // difficulty and level must return nothing.
        Assert.Empty(DailyBonusAndPromo.pInstance.StartOffers(new SelectedLevelInfo { _Land = FirstLand, _Difficulty = easy, _Level = easy._Levels[4] }));
        run.Game.Hand.Tap(Finder.OfType<UILimitedTimeSalePopup>()!._CloseBtn);
        run.WaitUntil(static () => UI._GlobalExclusiveUI == Results && IsSeen<UiResultScreenLose>());
        run.Game.LeaveResults();
    }
}
