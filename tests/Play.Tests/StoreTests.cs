/*
 * Buys items in the shop of a running game and compares the wallet and the inventory before and
 * after. The constructor plays from the title into the open shop, and the tests then go through
 * OpenCategory, Buy, GoHome and OpenShop, which wait for the screens they lead to. Many tests
 * inject backend faults around the purchase request. In these, CutOff loses the response to a
 * purchase that was paid, while HangUp leaves the purchase unpaid, so the expected amounts differ
 * between the two. Faults without a Times limit stay until they are cleared.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Store;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A new player's first purchases, beginning at the title.</summary>
public sealed class StoreTests : IDisposable
{
    /// <summary>
    /// An item ID, for GetQuantity and FindItem, unlike the category ID below.
    /// </summary>
    private const int BERRIES = 17401;
    /// <summary>
    /// A category ID for GetItems, which returns the owned characters as separate entries. A
    /// summons therefore makes the array longer by one.
    /// </summary>
    private const int CHARACTERS = 603;

    /// <summary>The chest in the Storyteller's Trunk.</summary>
    private const int TRUNK_CHEST = 17323;

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no wallet, inventory or
    /// fault carries over from another case.
    /// </summary>
    private readonly GameRun run = new();

    /// <summary>
    /// Leaves the shop open with a category selected, which is the state that the tests start from.
    /// A test that needs the hub calls GoHome first.
    /// </summary>
    public StoreTests()
    {
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Tap("TapToStart");
        // The bottom bar is needed as well as the hub screen, because the shop button tapped below
        // belongs to it.
        run.WaitUntil(() => run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null && Finder.OfType<UiMainBottomHUD>() != null);
        run.Hand.Wait(0.5f);
        run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        run.WaitUntil(() => Shop != null && Shop.pSelectedCategory is not null);
        run.SaveScreenshot("shop");
    }

    /// <summary>
    /// Looks the shop up at each use, so it also finds the new object after the shop was closed and
    /// opened again. The result can be null while no shop is open, which is why the waits compare
    /// it with null before they read its category.
    /// </summary>
    private static UIStoreBrm Shop => UIStoreBrm.Find()!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Coins_buy_berries_and_heroes_and_gems_buy_coins()
    {
        // Amounts are read before the purchase and compared as differences, so the tests don't
        // depend on what a new player starts with.
        int coins = Money.pGameCurrency;
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        Buy("Berries");
        // One purchase takes 40 coins and adds one item. Comparing both as a tuple shows both
        // values if either is wrong.
        Assert.Equal((coins - 40, berries + 1), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));

        int heroes = CommonInventoryData.pInstance.GetItems(CHARACTERS)!.Length;
        OpenCategory("Summons");
        // The seals are on sale until midnight.
        Assert.Equal("12h:59m", Shop._UIStoreSummonsItemsMenu!.FindWidget("Leaf Seal")!.FindWidget("ExtraChanceTimer")!.pText);
        run.Tap("DropRateText");
        run.WaitUntil(static () => Finder.AllOfType<UIDropRateInfoDB>().Any(static rates => rates.pVisible));
        run.SaveScreenshot("odds");
        UIDropRateInfoDB odds = Finder.OfType<UIDropRateInfoDB>()!;
        Assert.Equal(["EPIC: 2%", "RARE: 18%", "COMMON: 80%"], odds._DropInfoList.Where(static row => row.Owner.IsActive).Select(static row => row._Text.Text));
        // The position is read before and after the drag. Upward movement of the card proves that
        // the drag reached the list and wasn't swallowed by the card.
        UIWidget card = odds._DropInfoList[1]._Menu.pChildWidgets[0];
        float height = card.pPosition.Y;
        run.Hand.Drag(card.GetScreenPosition(), card.GetScreenPosition() + new Vector2(0f, 100f));
        Assert.True(card.pPosition.Y > height, "Dragging a card must scroll the list.");
        run.Hand.Tap(odds._BackButton!);

        Buy("Leaf Seal");
        Assert.Equal(heroes + 1, CommonInventoryData.pInstance.GetItems(CHARACTERS)!.Length);
        // The new hero is taken to be the entry with the highest inventory ID.
        UserItemData hero = CommonInventoryData.pInstance.GetItems(CHARACTERS)!.MaxBy(static entry => entry.UserInventoryID)!;
        // The attributes are read before and after the reveal, which must not change the hero that
        // was already received. An empty text would make that comparison meaningless, so it is
        // ruled out first.
        string stats = DescribeStats();
        Assert.NotEqual("", stats);
        Assert.Equal(hero.Item.ItemName, run.ViewSummonedHero());
        Assert.Equal(stats, DescribeStats());
        run.WaitUntil(() => Shop != null && Shop.pSelectedCategory is not null);
        Assert.Equal("Regular", Shop.pSelectedCategory!._Name);

        // The seal was paid with coins, so the balance is read again before coins are bought.
        coins = Money.pGameCurrency;
        run.Tap("AddCoins");
        run.Hand.Wait(0.3f);
        Buy("Squirrel's Savings");
        Assert.True(Money.pGameCurrency > coins);
        GoHome();

        // Reads the attributes of the captured entry anew at each call. Missing attributes give an
        // empty text.
        string DescribeStats() =>
            hero.UserItemAttributes?.GetStringValue(DataManager.STAR_LEVEL, "") + hero.UserItemAttributes?.GetStringValue(DataManager.DROP_TIME, "");
    }

    [Fact]
    public void A_bought_pack_shows_its_contents_and_opens_its_chest_at_once()
    {
        Money.SetMoney(new UserGameCurrency(Money.pGameCurrency, 100));
        // The player must see the contents even if it takes long to open the trunk.
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "RedeemItems", Times: 2));
        OpenCategory("Sundries");
        run.Hand.Tap(Shop._UIStoreCategoryItemsMenu.FindWidget("Storyteller's Trunk")!);
        run.Hand.Wait(0.2f);
        run.Hand.Tap(Shop._UIStorePreview._BtnBuy!);
        UIStoreSyncPopUp window = Shop._SyncPopup;
        run.WaitUntil(() => window._BtnContinue!.pVisibleInHierarchy);
        run.Hand.Wait(0.5f);
        run.SaveScreenshot("bought trunk");
        // The coins in the pack are recognised by a text that begins with a plus sign together
        // with the coin picture.
        Assert.Contains(window._Received!.pChildWidgets, card => card.pText.StartsWith('+') && card.pSprite == window._CoinPicture);
        // The chest must be checked before the button is tapped, because opening it takes it out
        // of the inventory.
        Assert.NotNull(CommonInventoryData.pInstance.FindItem(TRUNK_CHEST));
        run.Hand.Tap(window._BtnContinue!);
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!.pVisible);
        run.SaveScreenshot("bought chest", 3f);
        run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        Assert.Null(CommonInventoryData.pInstance.FindItem(TRUNK_CHEST));
        // After the chest display has closed, the shop must accept input again.
        Assert.Equal(WidgetState.INTERACTIVE, Shop.pStateInHierarchy);
        run.SaveScreenshot("shop after chest");
    }

    [Fact]
    public void A_locked_item_is_grey_and_says_when_it_unlocks()
    {
        OpenCategory("Clothing");
        UIWidget card = Shop._UIStoreCategoryItemsMenu.FindWidget("Gilded Fang Rune")!;
        Assert.True(card.FindWidget("GreyPlate")!.pVisible);
        Shop._UIStoreCategoryItemsMenu.pScrollRect!.VerticalPosition = 0f;
        run.Hand.Wait(0.3f);
        run.SaveScreenshot("shop locked");
        run.Hand.Tap(card);
        run.Hand.Wait(0.3f);
        run.SaveScreenshot("locked");
        Assert.Equal("ButtonGrey", Shop._UIStorePreview._BtnBuy!.pSprite!.Name);
        // The grey button still reacts: a tap opens a dialog with the reason.
        run.Hand.Tap(Shop._UIStorePreview._BtnBuy);
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Assert.Contains("8", AccountForms.Message);
    }

    [Fact]
    public void The_shop_returns_after_a_summons_even_if_the_details_fail_to_load()
    {
        OpenCategory("Summons");
        Buy("Leaf Seal");
        // The character is tapped only when the reveal has reached its character animation, since
        // the tap is meant to ask for the details.
        run.WaitUntil(static () =>
            Finder.AllOfType<SummonCharacterEffect>().Any(static reveal =>
                reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation));
        // With a filled cache the details could come without a request, and the fault below would
        // never be met.
        run.Game.BundleCache.Clear();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuicharacterdetails"));
        run.Hand.Tap(Finder.OfType<SummonCharacterEffect>()!);
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null, seconds: 200f);
        // Declining another attempt must lead back to a loaded shop and remove the reveal. The
        // fault is still active, so the details can't have loaded in the meantime.
        run.Tap("No");
        run.WaitUntil(static () => Shop != null && Shop.pSelectedCategory is not null);
        Assert.Null(Finder.OfType<SummonCharacterEffect>());
    }

    [Fact]
    public void A_connection_that_is_cut_after_the_payment_neither_loses_nor_doubles_it()
    {
        int coins = Money.pGameCurrency;
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        // Only the first purchase request loses its response. The game's repeated request must be
        // recognised as the same purchase: 40 coins and one item, not 80 and two.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems", Times: 1));
        Buy("Berries");
        Assert.Equal((coins - 40, berries + 1), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    public void An_unanswered_purchase_arrives_when_the_services_are_back(FaultKind faultKind)
    {
        int coins = Money.pGameCurrency;
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        UserItemData[] heroes = CommonInventoryData.pInstance.GetItems(CHARACTERS)!;
        // The first request is paid but its response is lost. The second fault names no path and
        // so covers the requests that follow, which keeps the game from learning about the
        // payment.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems", Times: 1));
        run.Backend.Faults.Add(new Fault(faultKind));
        Buy("Berries");
        Assert.Contains("hasn't answered", Shop._SyncPopup._TxtSyncStatus!.pText);
        // The displayed wallet and inventory must not change on a guess while the outcome is
        // unknown.
        Assert.Equal((coins, berries), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
        run.Hand.Wait(10f);
        run.Backend.Faults.Clear();
        // Nothing is tapped here. The pending purchase has to complete by itself once requests
        // succeed.
        run.WaitUntil(() => Money.pGameCurrency == coins - 40);
        Assert.Equal(berries + 1, CommonInventoryData.pInstance.GetQuantity(BERRIES));
        // Screens keep references to inventory entries, so loading the inventory again must keep these objects.
        Assert.Equal(heroes, CommonInventoryData.pInstance.GetItems(CHARACTERS)!);
    }

    /// <summary>A player who stays sees the result in the open window. For a player who has gone on in the shop, the window opens again.</summary>
    [Theory]
    [InlineData("Berries", true)]
    [InlineData("Berries", false)]
    [InlineData("Leaf Seal", true)]
    [InlineData("Leaf Seal", false)]
    public void The_result_of_an_unanswered_purchase_is_shown_when_it_arrives(string item, bool isStaying)
    {
        // The shop opens on the category with the berries, so only the seal needs a change of
        // category.
        if (item != "Berries")
        {
            OpenCategory("Summons");
        }
        int coins = Money.pGameCurrency;
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        int heroes = CommonInventoryData.pInstance.GetItems(CHARACTERS)!.Length;
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems", Times: 1));
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "PurchaseItems"));
        // The inventory request fails too, otherwise the item could become known through it before
        // the faults are cleared.
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetCommonInventory"));
        // Staying means that the continue button isn't tapped, so the window remains open.
        Buy(item, isContinued: !isStaying);
        run.Hand.Wait(5f);
        run.SaveScreenshot("still unanswered");
        run.Backend.Faults.Clear();
        UIStoreSyncPopUp window = Shop._SyncPopup;
        // The shine marks a completed purchase. Waiting for visibility as well covers the player
        // who had closed the window, for whom it must open again.
        run.WaitUntil(() => window.pVisible && window._Shine!.pVisible);
        run.SaveScreenshot("bought after all " + item);
        // The price is taken from the selected item, so the same check holds for the berries and
        // for the seal at its sale price.
        int price = ((StoreItemData)Shop.pSelectedItem!)._ItemData.GetFinalCost();
        run.Hand.Tap(window._BtnContinue!);
        if (item == "Berries")
        {
            // The pause gives a second payment or delivery time to show before the amounts are
            // compared.
            run.Hand.Wait(5f);
            Assert.Equal((coins - price, berries + 1), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
            Buy(item);
            // Once the result has been shown, buying the item again is a new purchase and is paid:
            // twice the price and two items in total.
            Assert.Equal((coins - (2 * price), berries + 2), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
            return;
        }
        // The summoned hero has to be viewed before the amounts are compared.
        run.ViewSummonedHero();
        Assert.Equal((coins - price, heroes + 1), (Money.pGameCurrency, CommonInventoryData.pInstance.GetItems(CHARACTERS)!.Length));
    }

    /// <summary>The purchase is repeated when the seal costs the full price again.</summary>
    [Theory]
    [InlineData(FaultKind.HangUp, true, 0, "sale is over")]
    [InlineData(FaultKind.HangUp, false, 0, "sale is over")]
    [InlineData(FaultKind.CutOff, true, 188, "paid only once")]
    [InlineData(FaultKind.CutOff, false, 188, "paid only once")]
    public void An_unanswered_purchase_never_costs_more_than_the_sale_price(FaultKind faultKind, bool isStaying, int paid, string message)
    {
        OpenCategory("Summons");
        int coins = Money.pGameCurrency;
        // The sale ends at midnight, before the shop stops waiting for the response.
        run.SkipTime(TimeSpan.FromDays(1) - ServerTime.pCurrentTime.TimeOfDay - TimeSpan.FromSeconds(5));
        run.Backend.Faults.Add(new Fault(faultKind));
        Buy("Leaf Seal", isContinued: !isStaying);
        // The wait passes midnight while the faults are active, so later attempts fall after the
        // sale.
        run.Hand.Wait(90f);
        run.Backend.Faults.Clear();
        UIStoreSyncPopUp window = Shop._SyncPopup;
        run.WaitUntil(() => window.pVisible && window._TxtSyncStatus!.pText.Contains(message, StringComparison.Ordinal));
        run.SaveScreenshot("after the sale " + faultKind);
        // With HangUp nothing was paid during the sale, and the full price must not be charged
        // unasked, so 0 coins are gone. With CutOff the first request was paid at 188, and it
        // stays at that.
        Assert.Equal(coins - paid, Money.pGameCurrency);
    }

    [Theory]
    [InlineData(FaultKind.HangUp, 250)]
    [InlineData(FaultKind.CutOff, 188)]
    public void Buying_an_item_again_after_its_sale_costs_the_new_price_unless_it_is_paid(FaultKind faultKind, int paid)
    {
        OpenCategory("Summons");
        int coins = Money.pGameCurrency;
        // Leaves five seconds of the sale, enough for the first request to be made at the sale
        // price.
        run.SkipTime(TimeSpan.FromDays(1) - ServerTime.pCurrentTime.TimeOfDay - TimeSpan.FromSeconds(5));
        run.Backend.Faults.Add(new Fault(faultKind, "PurchaseItems"));
        Buy("Leaf Seal");
        GoHome();
        // The shop is closed while midnight passes, so the second purchase begins in a newly
        // opened shop after the sale.
        run.Hand.Wait(90f);
        run.Backend.Faults.Clear();
        OpenShop();
        OpenCategory("Summons");
        Buy("Leaf Seal", isContinued: false);
        // After a retry, the wallet is loaded separately.
        run.Hand.Wait(1f);
        // With HangUp the first attempt was never paid, so the second one costs the full 250. With
        // CutOff the first one was paid at 188, and the second tap only collects it.
        Assert.Equal(coins - paid, Money.pGameCurrency);
    }

    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.CutOff, 310f, 2)]
    public void Buying_an_item_again_soon_after_an_unanswered_purchase_pays_once(FaultKind faultKind, float secondsAway = 0f, int purchaseCount = 1)
    {
        // In the third case the player returns after 310 seconds, and the second purchase counts
        // as a new one: 80 coins and two items. Without that pause both taps count as one
        // purchase: 40 coins and one item.
        int coins = Money.pGameCurrency;
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        run.Backend.Faults.Add(new Fault(faultKind, "PurchaseItems"));
        Buy("Berries");
        GoHome();
        // The quantity is only meaningful when the inventory has been loaded again after the lost
        // response.
        run.WaitUntil(static () => !CommonInventoryData.pInstance.pIsReloadPending);
        // The loaded inventory already contains the berries that were paid with CutOff. With
        // HangUp there is nothing to find yet.
        Assert.Equal(faultKind == FaultKind.CutOff ? berries + 1 : berries, CommonInventoryData.pInstance.GetQuantity(BERRIES));
        run.Backend.Faults.Clear();
        run.Hand.Wait(secondsAway);
        OpenShop();
        Buy("Berries");
        run.Hand.Wait(5f);
        Assert.Equal((coins - (40 * purchaseCount), berries + purchaseCount), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
    }

    [Fact]
    public void A_purchase_paid_on_a_retry_arrives_even_if_the_connection_is_lost_again()
    {
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "PurchaseItems"));
        Buy("Berries", isContinued: false);
        run.Backend.Faults.Clear();
        bool isPaid = false;
        // The handler is added after the first attempt has failed, so it reacts to the retry. It
        // breaks the next three inventory requests, which would otherwise deliver the item.
        run.Backend.Faults.RequestReceived += path =>
        {
            // The flag keeps further purchase requests from adding more faults, which could hold
            // the item back for longer. It is also asserted below, to prove that a retry took
            // place.
            if (!isPaid && path.EndsWith("PurchaseItems", StringComparison.Ordinal))
            {
                isPaid = true;
                run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetCommonInventory", Times: 3));
            }
        };
        // The shine must appear although the inventory requests fail at first, so the game has to
        // keep asking.
        run.WaitUntil(static () => Shop._SyncPopup._Shine!.pVisible);
        Assert.Equal((true, berries + 1), (isPaid, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
    }

    [Fact]
    public void A_purchase_pending_at_logout_arrives_after_the_next_login()
    {
        int coins = Money.pGameCurrency;
        int berries = CommonInventoryData.pInstance.GetQuantity(BERRIES);
        run.Backend.Faults.Add(new Fault(FaultKind.Late, "PurchaseItems", Times: 1));
        // The taps are made directly because Buy would wait for the window's continue button,
        // while this test must log out with the request still open.
        run.Hand.Tap(Shop._UIStoreCategoryItemsMenu.FindWidget("Berries")!);
        run.Hand.Wait(0.2f);
        run.Hand.Tap(Shop._UIStorePreview._BtnBuy!);
        // The request must have reached the backend before the logout, or there would be no
        // pending purchase.
        run.WaitUntil(() => run.Backend.Faults.DelayedRequestCount == 1);
        GameUtilities.LogOutAndReload();
        var player = new Newcomer(run);
        Assert.Null(player.Reach(() => player.IsHome));
        // Right after the login the old amounts still apply. The purchase arrives during the wait
        // below.
        Assert.Equal((coins, berries), (Money.pGameCurrency, CommonInventoryData.pInstance.GetQuantity(BERRIES)));
        run.WaitUntil(() => CommonInventoryData.pInstance.GetQuantity(BERRIES) == berries + 1);
        Assert.Equal(coins - 40, Money.pGameCurrency);
    }

    [Fact]
    public void A_chest_from_an_unanswered_purchase_opens_in_the_hub()
    {
        // The backend and the running game each hold the wallet, so both are set to the same
        // amount.
        run.Backend.State.Execute($"UPDATE wallet SET gems = 500");
        Money.SetMoney(new UserGameCurrency(Money.pGameCurrency, 500));
        OpenCategory("Sundries");
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        Buy("Storyteller's Trunk");
        GoHome();
        // The chest must first arrive in the hub, otherwise the next wait could end before there
        // was anything to open.
        run.WaitUntil(static () => CommonInventoryData.pInstance.FindItem(TRUNK_CHEST) is not null);
        run.WaitAndOpenChestsUntil(static () => CommonInventoryData.pInstance.FindItem(TRUNK_CHEST) is null && UI._GlobalExclusiveUI == null);
        run.Backend.Faults.Clear();
        // Read after the first payment. The second purchase below must leave this amount
        // unchanged, because it only settles the one already paid, and its chest must not come
        // back.
        int gems = Money.pCashCurrency;
        OpenShop();
        OpenCategory("Sundries");
        Buy("Storyteller's Trunk");
        run.Hand.Wait(5f);
        Assert.Equal((gems, true), (Money.pCashCurrency, CommonInventoryData.pInstance.FindItem(TRUNK_CHEST) is null && UI._GlobalExclusiveUI == null));
    }

    [Fact]
    public void Repeating_an_unanswered_purchase_pays_once_even_after_buying_another_item()
    {
        // Exactly enough for one portion of berries at 40 and one honey cake at 180. Paying for
        // the berries twice would take 260, which the wallet of 220 doesn't hold.
        const int Coins = 40 + 180;
        run.Backend.State.Execute($"UPDATE wallet SET coins = {Coins}");
        Money.SetMoney(new UserGameCurrency(Coins, 0));
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetCommonInventory"));
        // The berries are bought again after another item, so the unanswered purchase must be
        // remembered for each item and not just for the last one.
        Array.ForEach(["Berries", "Honey Cake", "Berries"], item => Buy(item));
        run.Backend.Faults.Clear();
        // A balance of zero means that both items were paid: 220 - 40 - 180.
        run.WaitUntil(static () => Money.pGameCurrency == 0);
    }

    [Fact]
    public void Tickets_that_arrive_late_have_a_cooldown_even_after_a_look_at_another_item()
    {
        run.Backend.State.Execute($"UPDATE wallet SET gems = 10");
        Money.SetMoney(new UserGameCurrency(0, 10));
        Show("Sundries", "Tickets");
        // The purchase is paid without a response, and the failing inventory request keeps the
        // tickets from being noticed until the faults are cleared.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetCommonInventory"));
        Buy("Book of Skip Tickets");
        Show("PowerUps", "Food");
        // Looking at the berries changes the selected item, so the cooldown can't be derived from
        // the current selection when the tickets arrive.
        run.Hand.Tap(Shop._UIStoreCategoryItemsMenu.FindWidget("Berries")!);
        run.Hand.Wait(0.2f);
        run.Hand.Tap(Shop._UIStorePreview._BackButton!);
        run.Backend.Faults.Clear();
        run.WaitUntil(static () => Shop._SyncPopup._Shine!.pVisibleInHierarchy);
        Assert.True(GamePairData.pPairData!.KeyExists(DataManager.SKIP_TICKET_CDKEY));

        // Loads a category directly and waits until it is both selected and ready for taps.
        void Show(string store, string category)
        {
            Shop.LoadStore(store, category);
            run.WaitUntil(() => Shop.pSelectedCategory?._Name == category && Shop.pStateInHierarchy == WidgetState.INTERACTIVE, category);
            run.Hand.Wait(0.2f);
        }
    }

    [Fact]
    public void The_shop_also_opens_in_a_scene_of_its_own_and_leads_back()
    {
        GoHome();
        // The shop replaces the hub scene here, so its back button has to load the hub again.
        StoreLoader.Load("store", "Sundries", "Tickets", UILoadOptions.NEW_SCENE);
        run.WaitUntil(() => run.IsSceneReady("Store") && Shop != null && Shop.pSelectedCategory is not null);
        run.SaveScreenshot("shop scene");
        Assert.Equal("Tickets", Shop.pSelectedCategory!._Name);
        run.Hand.Tap(Shop._BackButton!);
        run.WaitUntil(() => run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null);
    }

    [Fact]
    public void The_offer_for_missing_coins_stays_open_until_enough_are_bought()
    {
        GoHome();
        UIBuyClosestItem offer = UIBuyClosestItem.ShowByItemData(new ItemData { Cost = 8000 }, 1, 150)!;
        run.Hand.Wait(0.2f);
        BuyPack("Squirrel's Savings");
        // The first pack leaves 4,000 of the 8,000 coins uncovered, so the offer stays open and
        // names the rest.
        Assert.Contains("4,000 more", offer._DescriptionWidget.pText);
        BuyPack("Wishing Well's Best");
        // The variable is never assigned again, so this holds because the comparison treats a
        // destroyed object as null. Assert.Null would look at the reference itself.
        Assert.True(offer == null);

        // Opens the small shop from the offer, buys one pack and returns to the offer, which needs
        // to be open still.
        void BuyPack(string pack)
        {
            run.Hand.Tap(offer._ViewShopBtn);
            run.WaitUntil(() => Finder.OfType<UIStore>() != null && Finder.OfType<UIStore>()!.pSelectedCategory is not null);
            UIStore small = Finder.OfType<UIStore>()!;
            run.Hand.Wait(0.2f);
            Buy(small, small._UIStoreCategoryItemsMenu, pack);
            run.Hand.Tap(small._BackButton!);
            run.Hand.Wait(0.2f);
        }
    }

    private void GoHome()
    {
        run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Main);
        // Waiting until the shop is gone keeps a following OpenShop from mistaking the old shop
        // for the new one.
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null && Shop == null);
    }

    /// <summary>
    /// Expects the bottom bar to be on screen, and returns only when a category is selected.
    /// </summary>
    private void OpenShop()
    {
        run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        run.WaitUntil(() => Shop != null && Shop.pSelectedCategory is not null);
        run.Hand.Wait(0.5f);
    }

    /// <summary>
    /// The name must be that of a widget in the main menu. The wait covers the time in which the
    /// shop ignores taps while it loads the category.
    /// </summary>
    private void OpenCategory(string name)
    {
        run.Hand.Tap(Shop._UIStoreMainMenu!.FindWidget(name)!);
        run.WaitUntil(() => Shop.pStateInHierarchy == WidgetState.INTERACTIVE, name);
        run.Hand.Wait(0.2f);
        run.SaveScreenshot("shop " + name);
    }

    private void Buy(string item, bool isContinued = true)
    {
        // Summons have a menu of their own, so the active one decides where the item is looked up.
        // The item must belong to the open category.
        bool isSummons = Shop._UIStoreSummonsItemsMenu!.Owner.IsActive;
        Buy(Shop, isSummons ? Shop._UIStoreSummonsItemsMenu : Shop._UIStoreCategoryItemsMenu, item, isContinued);
    }

    private void Buy(UIStore store, UIMenu menu, string item, bool isContinued = true) => Buy(run, store, menu, item, isContinued);

    /// <summary>
    /// Takes the run as a parameter, so it can be called without an instance of this class, whose
    /// constructor would start another game.
    /// </summary>
    internal static void Buy(GameRun run, UIStore store, UIMenu menu, string item, bool isContinued = true)
    {
        run.Hand.Tap(menu.FindWidget(item)!);
        run.Hand.Wait(0.2f);
        run.Hand.Tap(store._UIStorePreview._BtnBuy!);
        // The button also appears when the purchase is still unanswered, so returning from here
        // doesn't prove that the item was bought. Callers check the wallet, the inventory or the
        // status text.
        run.WaitUntil(() => store._SyncPopup._BtnContinue!.pVisibleInHierarchy);
        run.SaveScreenshot("bought " + item);
        if (item.EndsWith("Seal", StringComparison.Ordinal))
        {
            // Only the seal is shown, because the summoned character is a surprise.
            Assert.Equal([item], store._SyncPopup._Received!.pChildWidgets.Select(static card => card.pText));
        }
        // Without this step the result window stays open, which the tests use for a player who
        // waits for the answer.
        if (isContinued)
        {
            // The button appears where the other one was, and the second tap of a double tap doesn't press it.
            run.Hand.Wait(0.3f);
            run.Hand.Tap(store._SyncPopup._BtnContinue!);
            run.Hand.Wait(0.2f);
        }
    }
}
