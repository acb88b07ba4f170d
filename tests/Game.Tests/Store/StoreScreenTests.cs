/*
 * Plays the shop with simulated taps and checks what the player sees, what is sent to the services
 * and what money remains. StoreStage opens the shop with the XML of the test and answers service
 * calls from its table of responses. That table has no entry for PurchaseItems, so a purchase
 * fails until the test adds one. Tests that let a sale run out move the shared ServerTime forward
 * and reset it at the end.
 */
using Brindlemoor.Items;
using Veltrix.Store;
using Veltrix.Ui;

namespace Game.Tests.Store;

/// <summary>Tests browsing and buying with simulated taps.</summary>
public sealed class StoreScreenTests
{
    /// <summary>
    /// The placeholders take the item's ID and the coins left after the purchase. The gems stay at
    /// the initial 20, so the text suits only purchases paid with coins.
    /// </summary>
    private const string PURCHASE_RESPONSE =
        "<CIRS><s>true</s><cids><iid>{0}</iid><cid>77</cid></cids><ugc><uid>" + StoreStage.User + "</uid><gc>{1}</gc><cc>20</cc></ugc></CIRS>";

    [Fact]
    public void The_shelves_show_only_items_that_the_player_can_buy()
    {
        // The player already owns one well and its limit is 1, so the well is missing from the
        // shelf. The locked hat and the moon, which costs more than the player has, are still
        // shown.
        using var stage = new StoreStage(inventory: "<i><uiid>50</uiid><q>1</q><i><id>4</id><im>1</im></i></i>");
        Assert.Equal("Berries Cake Hat Moon", stage.Shelf);
        IEnumerable<StoreMenuItemData> enabledEntries = stage.Screen._StoreDataConfig._StoreData[0]._MenuData.Where(static entry => entry._IsEnabled);
        Assert.Equal(["All"], enabledEntries.Select(static entry => entry._Name));
        stage.Tap(stage.Screen._UIStoreMainMenu!.FindWidget("PowerUps")!);
        stage.Tap(stage.Screen._UIStoreCategoryMenu!.FindWidget("Food")!);
        Assert.Equal("Berries Cake", stage.Shelf);
        // This category has no items in the market, so a text takes the place of the cards.
        stage.Tap(stage.Screen._UIStoreMainMenu!.FindWidget("Clothing")!);
        stage.Tap(stage.Screen._UIStoreCategoryMenu!.FindWidget("Runes")!);
        Assert.Equal("", stage.Shelf);
        Assert.True(stage.Screen._UIStoreCategoryItemsMenu._ItemComingSoonText!.IsActive);
    }

    [Fact]
    public void The_price_that_is_shown_is_charged()
    {
        // Berries cost 400 coins with 25% off, so 300 is shown. The response leaves 500 - 300 =
        // 200 coins.
        using var stage = new StoreStage();
        stage.Services.Responses["PurchaseItems"] = static _ => string.Format(null, PURCHASE_RESPONSE, 2, 200);
        UIWidget card = stage.Screen._UIStoreCategoryItemsMenu.FindWidget("Berries")!;
        Assert.Equal(("300", "25% Off"), (card.FindWidget("TxtPrice")!.pText, card.FindWidget("Sale")!.pText));
        // The first text is for a category, the second for a single item. Berries are item 2 in
        // category 590, so the category's text appears and the one for item 1 doesn't.
        stage.Screen._SyncPopup._PurchaseConfirmationData =
            [new() { _CategoryID = 590, _Text = new LocaleString("Sweet!") }, new() { _ItemID = 1, _Text = new LocaleString("Cake!") }];
        stage.Buy("Berries");
        Assert.Equal("Sweet!", stage.Screen._SyncPopup._TxtSyncStatus!.pText);
        // The last recorded call must be the purchase. It names the store that holds the item, and
        // currency type 1 goes with a price in coins.
        Assert.Equal(("154", "1"), (stage.Services.Calls[^1]["storeId"], stage.Services.Calls[^1]["currencyType"]));
        Assert.Equal(200, Money.pGameCurrency);
        Assert.Equal("Berries", stage.Screen._SyncPopup._Received!.pChildWidgets.Single().pText);
        Assert.Equal(2, stage.Screen.pBoughtItemID);
        stage.Tap(stage.Screen._SyncPopup._BtnContinue!);
        Assert.False(stage.Screen._SyncPopup.pVisible);
    }

    [Fact]
    public void A_sale_that_ends_while_the_shop_is_open_updates_all_prices()
    {
        // The "s" format writes no time zone. The Z in the XML below marks the time as UTC.
        string end = DateTime.UtcNow.AddHours(1).ToString("s", null);
        using var stage = new StoreStage(stores: $"""
            <Stores>
              <i>154</i><is><id>2</id><itn>Berries</itn><ct>400</ct></is><ss><pcid>1</pcid><m>0.25</m><iids>2</iids><ed>{end}Z</ed></ss>
            </Stores>
            """);
        UIWidget card = stage.Screen._UIStoreCategoryItemsMenu.FindWidget("Berries")!;
        // The preview must be open before the sale ends, because the test checks that it is
        // refreshed along with the card.
        stage.Tap(card);
        Assert.Equal("300", stage.Screen._UIStorePreview._BtnBuy!.pText);
        // Two hours pass on the server's clock, one more than the sale lasts. No tap follows, so
        // the prices have to change by themselves within the simulated 1.1 seconds.
        ServerTime.AddOffsetTime(7200);
        stage.Hand.Wait(1.1f);
        Assert.Equal(
            ("400", "400", false), (stage.Screen._UIStorePreview._BtnBuy.pText, card.FindWidget("TxtPrice")!.pText, card.FindWidget("Sale")!.pVisible));
        ServerTime.ResetOffsetTime();
    }

    [Fact]
    public void A_purchase_must_be_confirmed_again_if_the_sale_has_ended()
    {
        string end = DateTime.UtcNow.AddHours(1).ToString("s", null);
        using var stage = new StoreStage(stores: $"""
            <Stores><i>150</i><is><id>6</id><ct2>10</ct2></is><ss><pcid>1</pcid><m>0.5</m><iids>6</iids><ed>{end}Z</ed></ss></Stores>
            <Stores><i>154</i></Stores>
            """);
        // One ticket for 10 gems at half price costs 5, which is the amount in the first question.
        UiBuyPopup popup = UiBuyPopup.Show(6, 1, 150, "Tickets", null)!;
        stage.WaitForResponses();
        stage.Tap(popup._BuyWidget);
        Assert.Contains("for 5 gems", Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
        ServerTime.AddOffsetTime(7200);
        // The sale ends while the question is open. Accepting the old price must only lead to a
        // new question with 10 gems, and nothing may be bought before that is answered, too.
        stage.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        Assert.Contains("for 10 gems", Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
        Assert.DoesNotContain("PurchaseItems", stage.Services.CalledMethods);
        stage.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        Assert.Contains("PurchaseItems", stage.Services.CalledMethods);
        ServerTime.ResetOffsetTime();
    }

    [Fact]
    public void Each_item_has_its_own_icon_and_one_without_a_picture_the_default()
    {
        using var stage = new StoreStage(stores: """
            <Stores><i>154</i>
              <is><id>1</id><itn>Berries</itn><icn>IconBerries</icn><ct>40</ct><c><cid>647</cid></c></is>
              <is><id>2</id><itn>Cake</itn><icn>NoSuchPicture</icn><ct>1200</ct><c><cid>590</cid></c></is>
            </Stores>
            """);
        stage.Tap(stage.Screen._UIStoreMainMenu!.FindWidget("PowerUps")!);
        Assert.Equal(("Berries", "IconBerries"), (stage.Shelf, ReadIcon("Berries")));
        stage.Tap(stage.Screen._UIStoreCategoryMenu!.FindWidget("Food")!);
        // The picture named in the data doesn't exist, so the default icon is used, here on the
        // card and below in the preview.
        Assert.Equal("IconPackage", ReadIcon("Cake"));
        stage.Tap(stage.Screen._UIStoreCategoryItemsMenu.FindWidget("Cake")!);
        Assert.Equal(("IconPackage", "1,200"), (stage.Screen._UIStorePreview._ChosenIcon!.pSprite!.Name, stage.Screen._UIStorePreview._BtnBuy!.pText));

        // Finds only cards on the current shelf, so the right category must be open before the
        // call.
        string ReadIcon(string item) => ((UIButton)stage.Screen._UIStoreCategoryItemsMenu.FindWidget(item)!).pIconSprite!.Name;
    }

    [Fact]
    public void After_a_failed_purchase_the_next_one_counts_once()
    {
        using var stage = new StoreStage();
        // This purchase fails because the service has no response for it. The next one fails
        // because the response reports no success. Both must show the same text and leave the 500
        // coins untouched.
        stage.Buy("Cake");
        Assert.Equal(StoreText.GetTextByID("Purchase Failed"), stage.Screen._SyncPopup._TxtSyncStatus!.pText);
        stage.Tap(stage.Screen._SyncPopup._BtnContinue!);
        stage.Services.Responses["PurchaseItems"] = static _ => "<CIRS><s>false</s></CIRS>";
        stage.Buy("Cake");
        Assert.Equal(StoreText.GetTextByID("Purchase Failed"), stage.Screen._SyncPopup._TxtSyncStatus!.pText);
        stage.Tap(stage.Screen._SyncPopup._BtnContinue!);
        Assert.Equal(500, Money.pGameCurrency);

        // A handler left over from the failed attempts would report the purchase again, so the
        // count must be exactly 1. The cake costs 200, hence the 300 coins in the response.
        int purchaseCount = 0;
        stage.Screen._SyncPopup.OnPurchaseDone += _ => purchaseCount++;
        stage.Services.Responses["PurchaseItems"] = static _ => string.Format(null, PURCHASE_RESPONSE, 1, 300);
        stage.Buy("Cake");
        stage.Tap(stage.Screen._SyncPopup._BtnContinue!);
        Assert.Equal((1, 1), (purchaseCount, stage.Screen.pBoughtItemID));
        Assert.Equal(1, CommonInventoryData.pInstance.GetQuantity(1));
    }

    [Fact]
    public void A_locked_item_shows_its_level_and_is_not_sold()
    {
        using var stage = new StoreStage();
        // The hat needs level 9 and the player is on level 3. Tapping the price opens a message
        // instead of sending a purchase.
        Assert.Equal("9", stage.Screen._UIStoreCategoryItemsMenu.FindWidget("Hat")!.FindWidget("Lock")!.pText);
        stage.Buy("Hat");
        Assert.Contains("level 9", Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
        Assert.DoesNotContain("PurchaseItems", stage.Services.CalledMethods);
    }

    /// <summary>
    /// The missing amounts are 1100 - 500 = 600 coins and 900 - 20 = 880 gems.
    /// </summary>
    [Theory]
    [InlineData(false, "Dear", "Not enough coins", "600")]
    [InlineData(true, "Moon", "Not enough gems", "880")]
    public void Too_little_money_opens_an_offer_for_more(bool isGems, string item, string title, string missingAmount)
    {
        const string DEAR = "<Stores><i>154</i><is><id>8</id><itn>Dear</itn><ct>1100</ct></is><is><id>5</id><itn>Moon</itn><ct2>900</ct2></is></Stores>";
        // The pack with 100 coins doesn't cover the missing 600, and the one with 9000 is larger
        // than needed. The offer must therefore be the pack with 1000 coins for 10 gems.
        using var stage = new StoreStage(stores: DEAR + "<Stores><i>153</i>" + Pack(11, 9000, 80) + Pack(12, 1000, 10) + Pack(13, 100, 1) + "</Stores>");
        stage.Buy(item);
        UIBuyClosestItem offer = Finder.OfType<UIBuyClosestItem>()!;
        Assert.Equal(title, offer._TitleWidget!.pText);
        Assert.Contains(missingAmount, offer._DescriptionWidget.pText);
        Assert.Equal((!isGems, !isGems, isGems), (offer._BuyButton.pVisible, offer._ViewShopBtn.pVisible, offer._PlayButton!.pVisible));
        // An offer for missing gems has no pack to buy, only the button to play, so the rest
        // applies to coins.
        if (isGems)
        {
            return;
        }
        Assert.Equal("10", offer._BuyButton.pText);
        // The pack turns 500 coins and 20 gems into 1500 coins and 10 gems.
        stage.Services.Responses["PurchaseItems"] = static _ => $"<CIRS><s>true</s><ugc><uid>{StoreStage.User}</uid><gc>1500</gc><cc>10</cc></ugc></CIRS>";
        stage.Tap(offer._BuyButton);
        Assert.Equal((1500, 10), (Money.pGameCurrency, Money.pCashCurrency));
        stage.Tap(offer._SyncPopup._BtnContinue!);
        Assert.Null(Finder.OfType<UIBuyClosestItem>());

        // With 1500 coins the item for 1100 is affordable, so the same tap now reaches the
        // purchase.
        stage.Buy(item);
        Assert.True(stage.Screen._SyncPopup.pVisible);
    }

    [Fact]
    public void The_button_for_all_coin_packs_opens_them_in_the_same_shop()
    {
        using var stage = new StoreStage(
            stores: "<Stores><i>154</i><is><id>8</id><itn>Dear</itn><ct>1100</ct></is></Stores><Stores><i>153</i>" + Pack(12, 1000, 10) + "</Stores>");
        stage.Buy("Dear");
        stage.Tap(Finder.OfType<UIBuyClosestItem>()!._ViewShopBtn);
        Assert.Null(Finder.OfType<UIBuyClosestItem>());
        // Shelf reads the screen that the stage opened, so this also proves that no second shop
        // was created.
        Assert.Equal("Pack 12", stage.Shelf);
    }

    [Fact]
    public void A_shop_that_cannot_be_loaded_shows_a_message()
    {
        using var stage = new StoreStage(stores: "");
        Assert.Equal(StoreText.GetTextByID("Store Unavailable"), Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
    }

    [Fact]
    public void The_buy_popup_asks_for_confirmation_and_shows_the_price()
    {
        using var stage = new StoreStage(stores: """
            <Stores>
              <i>150</i><is><id>6</id><ct2>10</ct2><r><t>Bundle</t><id>7</id><q>5</q></r></is><ss><pcid>1</pcid><m>0.5</m><iids>6</iids></ss>
            </Stores>
            <Stores><i>154</i></Stores>
            """);
        // Stays null until the popup reports a result, so the check below fails if the callback is
        // never run.
        bool? bought = null;
        UiBuyPopup popup = UiBuyPopup.Show(6, 3, 150, "Tickets", (success, _) => bought = success)!;
        stage.WaitForResponses();
        // Three tickets for 10 gems at half price cost 15. The "x5" comes from the quantity in the
        // bundle.
        Assert.Equal(("15", "x5"), (popup._CostWidget!.pText, popup._CustomWidget!.pText));
        stage.Tap(popup._BuyWidget);
        UIGenericDB question = Finder.OfType<UIGenericDB>()!;
        Assert.Contains("15", question._TxtDialog!.pText);
        stage.Tap(question._BtnNo!);
        // Declining must make the popup usable again, since the test goes on with the same one.
        Assert.Equal(WidgetState.INTERACTIVE, popup.pState);
        stage.Tap(popup._BuyWidget);
        stage.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        // There is no response to the purchase, so the popup reports failure, closes and leaves a
        // message.
        Assert.False(bought);
        Assert.Null(Finder.OfType<UiBuyPopup>());
        Assert.Contains("hasn't answered", Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
    }

    /// <summary>
    /// Builds a coin pack that is paid with gems. The coins it yields are in an attribute, not in
    /// the price.
    /// </summary>
    private static string Pack(int id, int coins, int gems) =>
        $"<is><id>{id}</id><itn>Pack {id}</itn><ct2>{gems}</ct2><c><cid>694</cid></c><at><k>CoinRedemptionValue</k><v>{coins}</v></at></is>";
}
