using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;
using Trigger = Brindlemoor.Events.PromoPackageTriggerType;

namespace Play.Tests;

/// <summary>What is offered for a time: seen in the hub, bought at the price shown, and paid once.</summary>
public sealed class OfferTests : IDisposable
{
    private const int KNAPSACK = 17761, TRUNK = 17762, BERRIES = 17401, GEMS = 100, PRICE = 9;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-offers-");
    private int closed;

    private static UILimitedTimeSales? List => Finder.OfType<UILimitedTimeSales>();

    private static UILimitedTimeSalePopup? Popup => Finder.OfType<UILimitedTimeSalePopup>();

    private static int Berries => CommonInventoryData.pInstance.GetQuantity(BERRIES);

    public void Dispose()
    {
        ServerTime.ResetOffsetTime();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void An_offer_is_looked_at_and_bought_and_the_list_goes_on()
    {
        using GameRun run = Begin();
        StartAll();
        run.Hand.Wait(1.2f);
        run.Show("offers-hub");
        UIWumbleMainHud hub = Finder.OfType<UIWumbleMainHud>()!;
        Assert.Equal(TRUNK, ((PromoPackage)hub._NextOffer!.pData!).ItemID);
        ServerTime.AddOffsetTime(TimeSpan.FromHours(2).TotalSeconds);
        run.Hand.Wait(1.2f);
        Assert.StartsWith("21h", hub._NextOffer._Timer!.pText);
        ServerTime.ResetOffsetTime();
        run.Hand.Tap(hub._NextOffer);
        SeePopup(run);
        run.Hand.Tap(Popup!._CloseBtn);
        run.Hand.Tap(hub._OffersButton!);
        UILimitedTimeSale[] entries = SeeList(run);
        Assert.Equal([KNAPSACK, TRUNK], entries.Select(static entry => entry.pCurrentItem!.ItemID));
        run.Show("offers-list");

        run.Hand.Tap(entries[0]._InfoBtn);
        SeePopup(run);
        run.Show("offers-popup");
        run.Hand.Tap(Popup!._CloseBtn);
        run.PlayUntil(static () => List!.pVisible, "the list");
        Assert.Equal(2, closed);

        run.Hand.Tap(entries[0]._InfoBtn);
        SeePopup(run);
        run.Hand.Tap(Popup!._BuyBtn);
        run.Show("offers-question");
        run.Tap("Yes");
        run.PlayPastChests(static () => List!.pVisible, "the list again");
        Assert.Equal((GEMS - PRICE, 1, 3), (Money.pCashCurrency, SeeList(run).Length, closed));

        run.Backend.State.Execute($"UPDATE wallet SET gems = 5");
        Money.UpdateMoneyFromServer();
        run.PlayUntil(static () => Money.pCashCurrency == 5, "an empty purse");
        run.Hand.Tap(SeeList(run)[0]._BuyBtn);
        run.Show("offers-poor");
        // The offer waits for a player who is about to buy it.
        ServerTime.AddOffsetTime(TimeSpan.FromHours(25).TotalSeconds);
        run.Hand.Wait(1f);
        Assert.True(List!.pVisible);
        run.Hand.Tap(Finder.OfType<UIBuyClosestItem>()!._CloseButton);
        run.PlayUntil(static () => List == null, "the end of the last offer");
        Assert.Equal(4, closed);
        Assert.Null(UI._GlobalExclusiveUI);
        run.Hand.Wait(1.2f);
        Assert.False(hub._OffersButton!.pVisible);
    }

    /// <summary>The services sell it, but the game doesn't hear of it, and is closed perhaps.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_purchase_whose_answer_is_lost_is_paid_once(bool isGameClosed)
    {
        GameRun run = Begin();
        try
        {
            int berries = Berries;
            StartAll();
            run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
            BuyFirst(run);
            UIStoreSyncPopUp sync = Finder.AllOfType<UIStoreSyncPopUp>().Single(static popup => popup.pVisibleInHierarchy);
            run.PlayUntil(() => sync._BtnContinue!.pVisible, "the end of the patience");
            run.Show("offers-unanswered");
            if (isGameClosed)
            {
                run.Dispose();
                run = Begin(TimeSpan.FromMinutes(5));
                Assert.Equal((GEMS - PRICE, berries + 5), (Money.pCashCurrency, Berries));
                BuyFirst(run, answer: null);
                run.Show("offers-ask-again");
                run.Tap("Yes");
            }
            else
            {
                // Whoever goes on is shown what came of it.
                run.Hand.Tap(sync._BtnContinue!);
                run.Backend.Faults.Clear();
            }
            run.PlayPastChests(static () => List != null && List.pVisible && List._LimitedTimeSalesmenu.pChildWidgets.Count == 1, "the other offer");
            run.Hand.Wait(3f);
            Assert.Equal((GEMS - PRICE, berries + 5), (Money.pCashCurrency, Berries));
        }
        finally
        {
            run.Dispose();
        }
    }

    [Fact]
    public void An_offer_that_does_not_come_is_left_and_one_that_ends_during_its_purchase_is_bought()
    {
        using GameRun run = Begin();
        StartAll();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetStore"));
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(DailyBonusAndPromo.pInstance!.PromoPackages[0]);
        run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the question");
        run.Hand.Wait(0.3f);
        run.Tap("No");
        run.Hand.Wait(0.3f);
        Assert.Equal((1, true), (closed, UI._GlobalExclusiveUI == null));
        run.Backend.Faults.Clear();

        BuyFirst(run, answer: null);
        ServerTime.AddOffsetTime(TimeSpan.FromHours(49).TotalSeconds);
        run.Hand.Wait(1f);
        Assert.Equal(2, List!._LimitedTimeSalesmenu.pChildWidgets.Count);
        run.Tap("Yes");
        run.PlayPastChests(static () => List == null, "the end of the list");
        Assert.Equal((GEMS - PRICE, 2), (Money.pCashCurrency, closed));
        ServerTime.ResetOffsetTime();

        PromoPackage package = DailyBonusAndPromo.pInstance.PromoPackages[1];
        package.StoreID = 150;
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(package);
        run.PlayUntil(() => closed == 3, "the end of a pop-up whose store doesn't sell it");
        run.Hand.Wait(0.1f);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    /// <summary>The pop-up is in front before it is seen.</summary>
    [Fact]
    public void Who_waits_for_an_offer_again_sees_the_gear()
    {
        using GameRun run = Begin();
        StartAll();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetStore", Times: 1));
        run.Backend.Faults.Add(new Fault(FaultKind.Late, "GetStore"));
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(DailyBonusAndPromo.pInstance!.PromoPackages[0]);
        run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the question");
        run.Hand.Wait(0.3f);
        run.Tap("Yes");
        run.Hand.Wait(0.3f);
        Assert.NotNull(Finder.ByName("PfUILoadingGears"));
        SeePopup(run);
        Assert.Null(Finder.ByName("PfUILoadingGears"));
    }

    private static void StartAll()
    {
        DailyBonusAndPromo.pInstance!.StartOffers((Trigger.Level, 5));
        DailyBonusAndPromo.pInstance.StartOffers((Trigger.Land, 1), (Trigger.Difficulty, 1), (Trigger.Level, 5));
    }

    private static void SeePopup(GameRun run)
    {
        run.PlayUntil(static () => Popup != null && Popup.pVisible, "the pop-up");
        run.Hand.Wait(0.3f);
    }

    private static UILimitedTimeSale[] SeeList(GameRun run)
    {
        UILimitedTimeSale[] entries = [];
        run.PlayUntil(
            () =>
            {
                entries = List == null ? [] : [.. List._LimitedTimeSalesmenu.pChildWidgets.Cast<UILimitedTimeSale>()];
                return entries.Length > 0 && Array.TrueForAll(entries, static entry => entry.pCurrentItem is not null);
            },
            "the offers");
        run.Hand.Wait(0.3f);
        return entries;
    }

    private static void BuyFirst(GameRun run, string? answer = "Yes")
    {
        if (List == null)
        {
            UILimitedTimeSales.Show();
        }
        run.Hand.Tap(SeeList(run)[0]._BuyBtn);
        run.Hand.Wait(0.3f);
        if (answer is not null)
        {
            run.Tap(answer);
        }
    }

    private GameRun Begin(TimeSpan later = default)
    {
        var run = new GameRun(userFolder: folder.FullName, later: later);
        Assert.Null(new Newcomer(run).Start());
        UILimitedTimeSales.OnExit += Count;
        UILimitedTimeSalePopup.OnExit += Count;
        return run;
    }

    private void Count() => closed++;
}
