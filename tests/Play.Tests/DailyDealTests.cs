/*
 * Buys the shop's daily deal on different days, with failing requests and after a killed game, and
 * compares deal, money and inventory. Open goes to the store, waits for the sign there and returns
 * the full screen that its info button brings up; Buy confirms a purchase on that screen and
 * checks the price. A shared user folder carries purchases into later runs, which is how the tests
 * look at repeated days and restarts. Describe condenses the server's records and the displayed
 * money into one text, so two histories can be compared as a whole.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The shop's deal of the day.</summary>
public sealed class DailyDealTests
{
    [Fact]
    public void Each_day_has_its_deal_and_the_same_one_is_not_sold_twice_in_a_row()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-deals-");
        var deals = new List<string>();
        // The next day has another deal; after a week the first one comes back.
        for (int day = 0; day <= 7; day += day == 0 ? 1 : 6)
        {
            // The days are 0, 1 and 7: the step is 1 from day 0 and 6 afterwards, and 13 ends the
            // loop. The shared folder keeps the purchase of day 0 for the others.
            using var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromDays(day));
            Assert.Null(new Newcomer(run).Start());
            UIStoreDailyDeals screen = Open(run, $"deal-{day}");
            deals.Add(screen._DescriptionWidget!.pText);
            // Day 7 offers the deal that was bought on day 0, so it is the one day without a sale.
            Assert.Equal(day != 7, screen.CanBuyDailyDeal());
            if (day == 0)
            {
                // Two objects of this type exist while the screen is open. The other one is the
                // sign in the shop, which must show the sale as well.
                UIStoreDailyDeals sign = Finder.AllOfType<UIStoreDailyDeals>().Single(other => other != screen);
                Assert.False(sign._SoldWidget!.pVisible);
                Buy(run, screen);
                Assert.True(sign._SoldWidget.pVisible);
                Assert.False(Open(run, "deal-again").CanBuyDailyDeal());
            }
            else if (day == 7)
            {
                run.Hand.Tap(screen._BuyBtn!);
                run.SaveScreenshot("deal-refused");
                Assert.NotNull(Finder.OfType<UIGenericDB>());
                run.Tap("OK");

                // A day later another deal is due, and the open screen has to allow it without
                // being opened again.
                ServerTime.AddOffsetTime(TimeSpan.FromDays(1).TotalSeconds);
                run.WaitUntil(() => screen.CanBuyDailyDeal());
                ServerTime.ResetOffsetTime();
            }
        }
        Assert.NotEqual(deals[0], deals[1]);
        // Index 2 belongs to day 7, as the list has one entry per run.
        Assert.Equal(deals[0], deals[2]);
        folder.Delete(recursive: true);
    }

    /// <summary>The server announces the sales only some days ahead, so the game has to load them again.</summary>
    [Fact]
    public void A_game_that_stays_open_for_weeks_has_the_deal_of_the_day()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        Open(run, "deal-early").Exit();
        // Leaving the store matters, because Open enters it again only if the state is a different
        // one.
        StateManager.pInstance!.SetState(HubState.MAIN);
        run.Hand.Wait(1f);
        // Fifteen days pass in a single step, so the game cannot rely on having seen the days
        // between.
        run.Hand.StepGame!((float)TimeSpan.FromDays(15).TotalSeconds);
        run.Hand.Wait(1f);
        Assert.True(Open(run, "deal-late").CanBuyDailyDeal());
    }

    [Fact]
    public void A_failed_purchase_keeps_the_deal_and_an_owned_one_is_not_sold_again()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        UIStoreDailyDeals screen = Open(run, "deal-poor");
        (int coins, int gems) = (Money.pGameCurrency, Money.pCashCurrency);
        // Without money the buy button has to lead to the offer for the missing currency. The old
        // amounts are put back so that the next attempt fails because of the server alone.
        Money.SetMoney(new UserGameCurrency(0, 0));
        run.TapAndWait(screen._BuyBtn!);
        run.TapAndWait(Finder.OfType<UIBuyClosestItem>()!._CloseButton);
        Money.SetMoney(new UserGameCurrency(coins, gems));

        run.Backend.Faults.Add(new Fault(FaultKind.Error, "PurchaseItems"));
        run.TapAndWait(screen._BuyBtn!);
        run.Tap("Yes");
        // The failing call gets up to 200 seconds before the continue button has to appear.
        run.WaitUntil(() => screen._SyncPopup!._BtnContinue!.pVisible, seconds: 200f);
        run.TapAndWait(screen._SyncPopup!._BtnContinue!);
        run.Backend.Faults.Clear();
        // After the failure the deal is still for sale and neither currency has changed.
        Assert.Equal((true, coins, gems), (screen != null && screen.CanBuyDailyDeal(), Money.pGameCurrency, Money.pCashCurrency));
        Assert.False(GamePairData.pPairData!.KeyExists(DataManager.DAILYDEALS_PURCHASED_ITEM));

        // The item in the inventory that proves the purchase is kept for good.
        DataManager.pInstance._DealConfigs.AddRange(
            Enumerable.Range(17771, 7).Select(static deal => new DealConfig { DealItemID = deal, PuchaseReceiptItemID = 17001 }));
        // The configurations cover the deals 17771 to 17777 and name item 17001 as the receipt, so
        // the purchase is refused although this test has bought nothing.
        Assert.False(screen!.CanBuyDailyDeal());
    }

    /// <summary>
    /// The game is killed during the purchase. If the player taps the button again after the restart, the deal is neither paid nor
    /// given twice.
    /// </summary>
    [Theory]
    [InlineData("PurchaseItems", FaultKind.NoAnswer)]
    [InlineData("PurchaseItems", FaultKind.CutOff)]
    [InlineData("SetKeyValuePair", FaultKind.NoAnswer)]
    public void A_deal_is_sold_once_although_the_game_is_killed(string call, FaultKind kind)
    {
        // The healthy folder yields the expected result, the played one is interrupted, and the
        // third receives the copy that the restarts use.
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-deal-");
        (string healthyFolder, string playedFolder, string killedFolder) =
            (folder.CreateSubdirectory("healthy").FullName, folder.CreateSubdirectory("played").FullName, Path.Combine(folder.FullName, "left"));
        string expected;
        using (var run = new GameRun(userFolder: healthyFolder))
        {
            Assert.Null(new Newcomer(run).Start());
            Buy(run, Open(run, "deal-healthy"));
            run.Hand.Wait(3f);
            expected = Describe(run);
        }
        using (var run = new GameRun(userFolder: playedFolder))
        {
            Assert.Null(new Newcomer(run).Start());
            UIStoreDailyDeals screen = Open(run, "deal-killed");
            run.TapAndWait(screen._BuyBtn!);
            bool isRequested = false;
            // The handler is added before the purchase is confirmed, so that the request cannot be
            // missed. Once true, the flag stays true whatever other paths follow.
            run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith(call, StringComparison.Ordinal);
            run.Backend.Faults.Add(new Fault(kind, call));
            run.Tap("Yes");
            run.WaitUntil(() => isRequested);
            run.Hand.Wait(0.3f);
            // Copied while the run is still open, so that nothing done on disposal can reach the
            // folder that stands for the killed game.
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        // The first start may have to repeat the purchase, depending on how far the interrupted
        // one got. The second must find it done, and both must end with the result of the healthy
        // run.
        for (int start = 0; start < 2; start++)
        {
            using var run = new GameRun(userFolder: killedFolder);
            Assert.Null(new Newcomer(run).Start());
            UIStoreDailyDeals screen = Open(run, "deal-after-kill");
            if (screen.CanBuyDailyDeal())
            {
                Assert.Equal(0, start);
                run.TapAndWait(screen._BuyBtn!);
                run.Tap("Yes");
                run.WaitUntil(() => screen._SyncPopup!._BtnContinue!.pVisible);
                run.TapAndWait(screen._SyncPopup!._BtnContinue!);
            }
            // Leaves time for work that follows the purchase or the start, as in the healthy run,
            // before the records are compared.
            run.Hand.Wait(3f);
            Assert.Equal(expected, Describe(run));
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Returns what the server has stored for the player, and the money that the game shows.</summary>
    private static string Describe(GameRun run) => string.Join(
        ", ",
        [
            .. run.Backend.State.Query(
                $"SELECT coins || ' coins, ' || gems || ' gems' FROM wallet WHERE user = {UserInfo.pInstance!.UserID}", static row => row.GetString(0)),
            $"{Money.pGameCurrency} and {Money.pCashCurrency} shown",
            .. run.Backend.State.Query($"SELECT sum(quantity) || ' of ' || item FROM inventory GROUP BY item ORDER BY item", static row => row.GetString(0)),
        ]);

    private static UIStoreDailyDeals Open(GameRun run, string picture)
    {
        if (StateManager.pInstance!.pState != HubState.STORE)
        {
            StateManager.pInstance.SetState(HubState.STORE);
        }
        // Anything that covers the shop has to be gone first. After that, the search below meets
        // the sign and not an open deal screen.
        run.WaitUntil(static () =>
            UI._GlobalExclusiveUI == null && Finder.AllOfType<UIStoreDailyDeals>().Any(static sign => sign.pState == WidgetState.INTERACTIVE));
        run.SaveScreenshot(picture + "-shop");
        run.Hand.Tap(Finder.OfType<UIStoreDailyDeals>()!._InfoBtn!);
        // The pattern also fails on null, so the wait covers the time before the screen exists as
        // well as its opening.
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIStoreDailyDeals { pState: WidgetState.INTERACTIVE });
        run.SaveScreenshot(picture);
        run.Hand.Wait(0.3f);
        return (UIStoreDailyDeals)UI._GlobalExclusiveUI!;
    }

    private static void Buy(GameRun run, UIStoreDailyDeals screen)
    {
        (int coins, int gems) = (Money.pGameCurrency, Money.pCashCurrency);
        // The price is read before the tap, as the button's text may differ once the deal is sold.
        int price = int.Parse(screen._BuyBtn!.pText, System.Globalization.CultureInfo.InvariantCulture);
        run.Hand.Tap(screen._BuyBtn);
        run.Hand.Wait(0.3f);
        run.Tap("Yes");
        run.WaitUntil(() => screen._SyncPopup!._BtnContinue!.pVisible);
        run.SaveScreenshot("deal-bought");
        run.Hand.Tap(screen._SyncPopup!._BtnContinue!);
        run.WaitUntil(static () => UI._GlobalExclusiveUI == null);
        // The deal may cost coins or gems, so both decreases are added. For a price of 20 gems the
        // coins contribute 0 and the gems 20. Paying in both currencies, or twice, would break the
        // equation.
        Assert.Equal(price, coins - Money.pGameCurrency + gems - Money.pCashCurrency);
    }
}
