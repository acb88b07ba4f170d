/*
 * Sells limited-time offers to a new player and checks prices, contents and expiry, also when the
 * backend fails, is late or loses an answer. A test calls StartGame and StartAllOffers, then opens
 * the list or a pop-up and waits for it with WaitForList or WaitForPopup; BuyFirst combines these
 * steps for a purchase. The exits of both screens are counted in closedCount, which shows whether
 * each one reported its end exactly once. Time is moved with the static ServerTime, which Dispose
 * sets back.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;
using Trigger = Brindlemoor.Events.PromoPackageTriggerType;

namespace Play.Tests;

/// <summary>Limited-time offers: shown in the hub, sold at the price shown, and paid once.</summary>
public sealed class OfferTests : IDisposable
{
    /// <summary>
    /// The numbers after GEMS and PRICE are what the player starts with and pays: one purchase
    /// leaves 91 gems, and a second charge would leave 82.
    /// </summary>
    private const int KNAPSACK = 17761, TRUNK = 17762, BERRIES = 17401, GEMS = 100, PRICE = 9;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-offers-");
    /// <summary>
    /// Counts exits of the list and of the pop-up together, over the whole test.
    /// </summary>
    private int closedCount;

    /// <summary>
    /// Looked up again on each use, so it is null whenever the list is not open. The pop-up below
    /// works the same way.
    /// </summary>
    private static UILimitedTimeSales? List => Finder.OfType<UILimitedTimeSales>();

    private static UILimitedTimeSalePopup? Popup => Finder.OfType<UILimitedTimeSalePopup>();

    private static int Berries => CommonInventoryData.pInstance.GetQuantity(BERRIES);

    public void Dispose()
    {
        // The offset is static and would otherwise reach the tests that run later.
        ServerTime.ResetOffsetTime();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void An_offer_can_be_viewed_and_bought_from_the_list()
    {
        using GameRun run = StartGame();
        StartAllOffers();
        run.Hand.Wait(1.2f);
        run.SaveScreenshot("offers-hub");
        UIWumbleMainHud hub = Finder.OfType<UIWumbleMainHud>()!;
        Assert.Equal(TRUNK, ((PromoPackage)hub._NextOffer!.pData!).ItemID);
        ServerTime.AddOffsetTime(TimeSpan.FromHours(2).TotalSeconds);
        run.Hand.Wait(1.2f);
        // With two hours skipped, 21 full hours are left, so there were between 23 and 24 before.
        Assert.StartsWith("21h", hub._NextOffer._Timer!.pText);
        ServerTime.ResetOffsetTime();
        run.Hand.Tap(hub._NextOffer);
        WaitForPopup(run);
        run.Hand.Tap(Popup!._CloseBtn);
        run.Hand.Tap(hub._OffersButton!);
        UILimitedTimeSale[] entries = WaitForList(run);
        Assert.Equal([KNAPSACK, TRUNK], entries.Select(static entry => entry.pCurrentItem!.ItemID));
        run.SaveScreenshot("offers-list");

        run.Hand.Tap(entries[0]._InfoBtn);
        WaitForPopup(run);
        run.SaveScreenshot("offers-popup");
        run.Hand.Tap(Popup!._CloseBtn);
        run.WaitUntil(static () => List!.pVisible);
        // The pop-up was closed twice. The list was only hidden behind it and came back, so it
        // adds nothing.
        Assert.Equal(2, closedCount);

        run.Hand.Tap(entries[0]._InfoBtn);
        WaitForPopup(run);
        run.Hand.Tap(Popup!._BuyBtn);
        run.SaveScreenshot("offers-question");
        run.Tap("Yes");
        run.WaitAndOpenChestsUntil(static () => List!.pVisible);
        // One purchase at 9 gems leaves 91, one of the two offers remains, and the pop-up's exit
        // is the third.
        Assert.Equal((GEMS - PRICE, 1, 3), (Money.pCashCurrency, WaitForList(run).Length, closedCount));

        // Five gems are less than the price. The balance is changed in the backend, so the game
        // has to fetch it.
        run.Backend.State.Execute($"UPDATE wallet SET gems = 5");
        Money.UpdateMoneyFromServer();
        run.WaitUntil(static () => Money.pCashCurrency == 5);
        run.Hand.Tap(WaitForList(run)[0]._BuyBtn);
        run.SaveScreenshot("offers-poor");
        // An offer doesn't expire while the player is about to buy it.
        ServerTime.AddOffsetTime(TimeSpan.FromHours(25).TotalSeconds);
        run.Hand.Wait(1f);
        Assert.True(List!.pVisible);
        run.Hand.Tap(Finder.OfType<UIBuyClosestItem>()!._CloseButton);
        // Once the question is closed, the overdue offer ends. It was the last one, so the list
        // closes by itself, which is the fourth exit.
        run.WaitUntil(static () => List == null);
        Assert.Equal(4, closedCount);
        Assert.Null(UI._GlobalExclusiveUI);
        run.Hand.Wait(1.2f);
        Assert.False(hub._OffersButton!.pVisible);

        // The last offer may end while the list is loading.
        UILimitedTimeSales.Show();
        run.WaitUntil(static () => List != null);
        // With no offer left, the list opens all the same and says that there is nothing.
        Assert.True(List!._NothingWidget!.pVisible);
    }

    /// <summary>The server sells the offer, but the response is lost, and the game may be closed then.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_purchase_is_paid_once_although_its_response_is_lost(bool isGameClosed)
    {
        // Not a using declaration, because the variable gets a second run when the game is closed;
        // the finally block disposes the current one.
        GameRun run = StartGame();
        try
        {
            int berriesBefore = Berries;
            StartAllOffers();
            run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
            BuyFirst(run);
            // More than one such pop-up may exist, but only one is visible.
            UIStoreSyncPopUp sync = Finder.AllOfType<UIStoreSyncPopUp>().Single(static popup => popup.pVisibleInHierarchy);
            run.WaitUntil(() => sync._BtnContinue!.pVisible);
            run.SaveScreenshot("offers-unanswered");
            if (isGameClosed)
            {
                run.Dispose();
                // The same folder brings back the same player, five minutes later.
                run = StartGame(TimeSpan.FromMinutes(5));
                // The sale went through although its answer was lost: the gems are already gone
                // and the five berries are there.
                Assert.Equal((GEMS - PRICE, berriesBefore + 5), (Money.pCashCurrency, Berries));
                // Buys the same offer again but leaves the question open for the picture.
                BuyFirst(run, confirmation: null);
                run.SaveScreenshot("offers-ask-again");
                run.Tap("Yes");
            }
            else
            {
                // The result of the purchase is shown after this tap.
                run.Hand.Tap(sync._BtnContinue!);
                run.Backend.Faults.Clear();
            }
            run.WaitAndOpenChestsUntil(static () => List != null && List.pVisible && List._LimitedTimeSalesmenu.pChildWidgets.Count == 1);
            run.Hand.Wait(3f);
            // The second attempt has cost nothing and added nothing. The wait before gives a late
            // second charge time to show.
            Assert.Equal((GEMS - PRICE, berriesBefore + 5), (Money.pCashCurrency, Berries));
        }
        finally
        {
            run.Dispose();
        }
    }

    [Fact]
    public void A_failed_offer_can_be_closed_and_an_expiring_one_still_be_bought()
    {
        using GameRun run = StartGame();
        StartAllOffers();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetStore"));
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(DailyBonusAndPromo.pInstance!.PromoPackages[0]);
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        run.Hand.Wait(0.3f);
        run.Tap("No");
        run.Hand.Wait(0.3f);
        // The pop-up never became visible, yet giving up must report its exit once and leave no
        // screen in front.
        Assert.Equal((1, true), (closedCount, UI._GlobalExclusiveUI == null));
        run.Backend.Faults.Clear();

        BuyFirst(run, confirmation: null);
        // Both offers are overdue now, but the open question keeps them in the list until the
        // purchase is done.
        ServerTime.AddOffsetTime(TimeSpan.FromHours(49).TotalSeconds);
        run.Hand.Wait(1f);
        Assert.Equal(2, List!._LimitedTimeSalesmenu.pChildWidgets.Count);
        run.Tap("Yes");
        run.WaitAndOpenChestsUntil(static () => List == null);
        // The purchase was accepted at the usual price. After it the list closed, which is the
        // second exit.
        Assert.Equal((GEMS - PRICE, 2), (Money.pCashCurrency, closedCount));
        ServerTime.ResetOffsetTime();

        PromoPackage package = DailyBonusAndPromo.pInstance.PromoPackages[1];
        package.StoreID = 150;
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(package);
        // With this store the pop-up closes without a tap or a question, and still reports its
        // exit.
        run.WaitUntil(() => closedCount == 3);
        run.Hand.Wait(0.1f);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    /// <summary>The pop-up counts as the front screen before it is visible, so the gear must be shown for it separately.</summary>
    [Fact]
    public void The_loading_gear_is_shown_while_an_offer_is_loaded_again()
    {
        using GameRun run = StartGame();
        StartAllOffers();
        // The first request fails and uses up this fault, so the repeated one meets the second
        // fault and is late.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetStore", Times: 1));
        run.Backend.Faults.Add(new Fault(FaultKind.Late, "GetStore"));
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(DailyBonusAndPromo.pInstance!.PromoPackages[0]);
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        run.Hand.Wait(0.3f);
        run.Tap("Yes");
        run.Hand.Wait(0.3f);
        Assert.NotNull(Finder.ByName("PfUILoadingGears"));
        WaitForPopup(run);
        Assert.Null(Finder.ByName("PfUILoadingGears"));
    }

    [Fact]
    public void An_offer_appears_before_its_contents_are_loaded()
    {
        using GameRun run = StartGame();
        StartAllOffers();
        run.Backend.Faults.Add(new Fault(FaultKind.Late, "/GetItem"));
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(DailyBonusAndPromo.pInstance!.PromoPackages[0]);
        // The short limit is part of the check: the pop-up must not wait for the items, whose
        // answers are held back.
        run.WaitUntil(static () => Popup != null && Popup.pVisible, seconds: 4f);
    }

    /// <summary>
    /// The triggers of both calls together start two offers, the knapsack and the trunk, in this
    /// order in the list.
    /// </summary>
    private static void StartAllOffers()
    {
        DailyBonusAndPromo.pInstance!.StartOffers((Trigger.Level, 10));
        DailyBonusAndPromo.pInstance.StartOffers((Trigger.Land, 1), (Trigger.Difficulty, 1), (Trigger.Level, 5));
    }

    private static void WaitForPopup(GameRun run)
    {
        run.WaitUntil(static () => Popup != null && Popup.pVisible);
        run.Hand.Wait(0.3f);
    }

    /// <summary>
    /// Entries appear before their items are known, so this waits until each one has its item. It
    /// needs at least one offer; an empty list never ends the wait.
    /// </summary>
    private static UILimitedTimeSale[] WaitForList(GameRun run)
    {
        UILimitedTimeSale[] entries = [];
        run.WaitUntil(() =>
        {
            entries = List == null ? [] : [.. List._LimitedTimeSalesmenu.pChildWidgets.Cast<UILimitedTimeSale>()];
            return entries.Length > 0 && Array.TrueForAll(entries, static entry => entry.pCurrentItem is not null);
        });
        run.Hand.Wait(0.3f);
        return entries;
    }

    /// <summary>
    /// Opens the list only if it isn't open yet. With null as confirmation, the question stays on
    /// the screen for the caller to answer.
    /// </summary>
    private static void BuyFirst(GameRun run, string? confirmation = "Yes")
    {
        if (List == null)
        {
            UILimitedTimeSales.Show();
        }
        run.Hand.Tap(WaitForList(run)[0]._BuyBtn);
        run.Hand.Wait(0.3f);
        if (confirmation is not null)
        {
            run.Tap(confirmation);
        }
    }

    private GameRun StartGame(TimeSpan later = default)
    {
        var run = new GameRun(userFolder: folder.FullName, later: later);
        // Returns only when the player is in the game, so that a test can start offers at once.
        Assert.Null(new Newcomer(run).Start());
        UILimitedTimeSales.OnExit += CountClosed;
        UILimitedTimeSalePopup.OnExit += CountClosed;
        return run;
    }

    private void CountClosed() => closedCount++;
}
