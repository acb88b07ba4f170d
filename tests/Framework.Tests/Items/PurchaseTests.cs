/*
 * Runs the static Inventory against faked server responses and checks what the player owns, what
 * was sent and which callbacks ran. Each test creates its own InventoryStage, replaces the
 * responses it needs, starts calls and waits for them before it compares. Owned lists the
 * inventory as item:quantity#user item id; the stage starts with "5:3#50 6:1#60 7:2#70", that is
 * three berries, one fox and two chests. Many tests let responses fail or arrive late, when
 * Inventory has to repeat calls or reload without losing or doubling items.
 */
using static Framework.Tests.Items.InventoryStage;

namespace Framework.Tests.Items;

/// <summary>Tests buying, opening, selling and using items.</summary>
public sealed class PurchaseTests
{
    [Fact]
    public void A_purchase_is_signed_and_lists_each_unit()
    {
        using var stage = new InventoryStage();
        // Nothing has been added yet, so no call is sent and the callback must not run.
        Inventory.DoPurchase(1, 150, _ => Assert.Fail("There was nothing to buy."));
        Inventory.AddPurchaseItem(7, 2);
        Inventory.AddPurchaseItem(9, 1);
        Inventory.AddPurchaseItem(7, 1);
        Inventory.DoPurchase(2, 150, null);
        // The purchase above has already taken the added items, so this one sends nothing;
        // Assert.Single below would otherwise find two calls.
        Inventory.DoPurchase(2, 150, null);
        stage.WaitForResponses();
        FakeCall call = Assert.Single(stage.Services.Calls, static call => call.Method == "PurchaseItems");
        // Quantities are sent as repeated ids, and the two entries for item 7 are put together: 2
        // + 1 units of item 7 and one of item 9 give 7, 7, 7, 9.
        Assert.Equal([7, 7, 7, 9], Utilities.DeserializeFromXml<int[]>(call["itemIDArrayXml"])!);
        Assert.Equal(["apiToken", "apiKey", "itemIDArrayXml", "currencyType", "storeId", "ContainerId", "ticks", "signature"], call.Fields.Keys);
        // The hash depends on the order in which the values are joined: ticks come first, the
        // store 150 stands before the id list, and the first argument of DoPurchase, 2, comes
        // last.
        Assert.Equal(
            Utilities.GetMd5Hash(call["ticks"] + WebService.pSecret + WebService.pUserToken + "150" + call["itemIDArrayXml"] + "1" + "2"), call["signature"]);
    }

    /// <summary>
    /// Coins are taken over only from the wallet of the first payer. With the second one they stay
    /// at 40, while the cash currency becomes 7 in both cases.
    /// </summary>
    [Theory]
    [InlineData("00000000-0000-0000-0000-000000000001", 700)]
    [InlineData("00000000-0000-0000-0000-00000000000a", 40)]
    public void A_purchase_adds_the_items_and_updates_the_wallet(string payer, int coins)
    {
        using var stage = new InventoryStage();
        Money.InitDefault();
        Money.SetMoney(new UserGameCurrency(40, 4));
        stage.Services.Responses["PurchaseItems"] = _ => CreateResponse(
            $"<ugc><uid>{payer}</uid><gc>700</gc><cc>7</cc></ugc>", (Berry, 50), (Berry, 50), (Fox, 61));
        CommonInventoryResponse? response = null;
        Inventory.AddPurchaseItem(Berry, 2);
        Inventory.DoPurchase(1, 150, result => response = result);
        stage.WaitForResponses();
        Assert.True(response!.Success);
        // Id 50 is already owned and occurs twice in the response, so its stack grows from 3 to 5.
        // Fox 61 has a new id and gets an entry of its own beside fox 60.
        Assert.Equal("5:5#50 6:1#60 6:1#61 7:2#70", Owned);
        Assert.Equal((coins, 7), (Money.pGameCurrency, Money.pCashCurrency));
    }

    /// <summary>
    /// Without a response the callback gets null; after a refusal it gets a response that isn't a
    /// success. It has to run in both cases, or the caller would wait forever.
    /// </summary>
    [Theory]
    [InlineData(null, true)]
    [InlineData("<CIRS><s>false</s></CIRS>", false)]
    public void A_failed_purchase_or_opening_changes_nothing(string? response, bool isNull)
    {
        using var stage = new InventoryStage();
        if (response is not null)
        {
            stage.Services.Responses["PurchaseItems"] = stage.Services.Responses["RedeemItems"] = _ => response;
        }
        var results = new List<CommonInventoryResponse?>();
        Inventory.AddPurchaseItem(Berry, 2);
        Inventory.DoPurchase(1, 150, results.Add);
        stage.WaitForResponses();
        Inventory.RedeemItem(Inventory.FindItem(Chest)!, 1, results.Add);
        stage.WaitForResponses();
        Assert.Equal([isNull, isNull], results.Select(static result => result is null));
        Assert.Equal("5:3#50 6:1#60 7:2#70", Owned);
    }

    /// <summary>A shop continues a purchase that began elsewhere. After the inventory is reloaded, it must not buy the same item again.</summary>
    [Fact]
    public void An_unanswered_purchase_is_remembered_even_if_it_began_elsewhere()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["PurchaseItems"] = static _ => "";
        Money.Init();
        Money.InitDefault();
        // The first pass begins the purchase with the short retry window, and the second continues
        // the same one with the long window.
        foreach (bool hasLongRetryWindow in (bool[])[false, true])
        {
            bool isFinished = false;
            Inventory.AddPurchaseItem(Berry, 1);
            Inventory.DoPurchase(1, 150, _ => isFinished = true, hasLongRetryWindow: hasLongRetryWindow);
            stage.WaitUntil(() => isFinished);
        }
        stage.WaitUntil(() => !Inventory.pIsReloadPending);
        // The purchase must still be remembered once the reload is done, since the reloaded
        // inventory alone doesn't tell whether it went through.
        Assert.True(Inventory.IsPurchaseUnanswered(Berry, 1, 150));
    }

    [Fact]
    public void The_result_of_an_unanswered_purchase_does_not_apply_to_a_later_one()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["PurchaseItems"] = static _ => "";
        Money.Init();
        Money.InitDefault();
        Buy();
        // The callback runs as soon as the attempts are used up, while the reload that follows is
        // still pending. The next purchase therefore falls into that reload.
        Assert.True(Inventory.pIsReloadPending);
        Buy();
        stage.WaitUntil(() => !Inventory.pIsReloadPending);
        // The player hasn't seen the result yet, so buying again still counts as a retry.
        Buy();
        // Only when the purchase is no longer remembered does buying the same item count as a new
        // purchase. Without this wait, the last call would be one more repeat of the first.
        stage.WaitUntil(() => !Inventory.IsPurchaseUnanswered(Berry, 1, 150));
        Inventory.Reload();
        Buy();
        // The first purchase was sent five times, and twice more unchanged; the last one is a new call.
        Assert.Equal([7, 5], CountRepeats(stage));

        void Buy()
        {
            bool isFinished = false;
            Inventory.AddPurchaseItem(Berry, 1);
            Inventory.DoPurchase(1, 150, _ => isFinished = true);
            stage.WaitUntil(() => isFinished);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("Spring")]
    public void A_purchase_without_a_response_is_sent_again_and_counted_once(string occasion)
    {
        using var stage = new InventoryStage();
        Money.Init();
        Money.InitDefault();
        // The current call is already in the list when this runs, so the first two calls count as
        // 1 and 2 and get no usable answer, and the third gets the purchase.
        stage.Services.Responses["PurchaseItems"] = _ => stage.Services.Calls.Count(static call => call.Method == "PurchaseItems") < 3
            ? ""
            : CreateResponse("<ugc><gc>700</gc></ugc>", (Berry, 50));
        stage.Services.Responses["GetUserGameCurrency"] = static _ => "<UserGameCurrency><gc>650</gc></UserGameCurrency>";
        var results = new List<bool?>();
        Inventory.AddPurchaseItem(Berry, 1);
        Inventory.DoPurchase(1, 150, response => results.Add(response?.Success), occasion);
        // The purchase response says 700 coins, so 650 can only come from the wallet that is
        // loaded afterwards. Waiting for it shows that a repeated purchase ends with the server's
        // own balance.
        stage.WaitUntil(() => Money.pGameCurrency == 650);
        Assert.Equal([true], results);
        // The signature includes the ticks, so a single group of three means that the same call
        // was sent again, not three separate purchases. That is why only one berry is added, from
        // 3 to 4.
        Assert.Equal([3], CountRepeats(stage));
        Assert.Equal("5:4#50 6:1#60 7:2#70", Owned);
    }

    [Fact]
    public void Two_parallel_purchases_both_end_even_if_the_inventory_is_reloaded()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["PurchaseItems"] = static _ => "";
        Money.Init();
        Money.InitDefault();
        Inventory.Reload();
        int finishedCount = 0;
        for (int i = 0; i < 2; i++)
        {
            // The first purchase is still being repeated here and hasn't ended, so the second is a
            // purchase of its own with its own signature, although it has the same content.
            Inventory.AddPurchaseItem(Berry, 1);
            Inventory.DoPurchase(1, 150, _ => finishedCount++);
            stage.WaitForResponses();
        }
        // Replacing the inventory data in the middle of the attempts must not drop them: both
        // purchases still make their five attempts and run their callbacks.
        CommonInventoryData.ReInit();
        stage.WaitUntil(() => finishedCount == 2);
        Assert.Equal([5, 5], CountRepeats(stage));
    }

    [Fact]
    public void Opened_chests_are_replaced_by_their_prizes()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["RedeemItems"] = static _ => CreateResponse(
            "<pir><i>7</i><pi>8</pi><pis><id>8</id><c><cid>603</cid></c><u>1</u></pis></pir>", (Owl, 80), (Berry, 50));
        UserItemData chest = Inventory.FindItem(Chest)!;
        int prize = 0;
        // The same entry is passed twice to open two units of its stack, so both chests of id 70
        // disappear.
        Inventory.RedeemItems([chest, chest], 1, response => prize = response!.PrizeItems[0].PrizeItemID);
        stage.WaitForResponses();
        Assert.Equal("5:4#50 6:1#60 8:1#80", Owned);
        Assert.Equal(Owl, prize);
        // The response brings the data of the prize along, so the owl needs no request of its own.
        // The names are split so that only the exact method name matches.
        Assert.DoesNotContain("GetItem", stage.Services.CalledMethods.Split(' '));
        Assert.Contains("<i>7</i>", stage.Services.Calls[^1]["request"]);
    }

    /// <summary>
    /// The sale succeeds even if the wallet can't be loaded; the coins then keep their old value of
    /// 40.
    /// </summary>
    [Theory]
    [InlineData("<UserGameCurrency><gc>900</gc><cc>9</cc></UserGameCurrency>", 900)]
    [InlineData(null, 40)]
    public void A_sale_ends_after_the_wallet_was_reloaded(string? wallet, int coins)
    {
        using var stage = new InventoryStage();
        Money.InitDefault();
        Money.SetMoney(new UserGameCurrency(40, 4));
        stage.Services.Responses["SellItems"] = static _ => "<boolean>true</boolean>";
        if (wallet is not null)
        {
            stage.Services.Responses["GetUserGameCurrency"] = _ => wallet;
        }
        var results = new List<bool>();
        // Selling takes the id of the owned entry, 60 for the fox and 50 for the berries, while
        // AddPurchaseItem takes the id of the item itself.
        Inventory.AddSellItem(60, 1);
        Inventory.AddSellItem(50, 2);
        Inventory.DoSell(results.Add);
        stage.WaitForResponses();
        Assert.Equal([true], results);
        Assert.Equal(("5:1#50 7:2#70", coins), (Owned, Money.pGameCurrency));
    }

    /// <summary>
    /// The fox has a single use left, so a successful use removes it and a refused one must leave
    /// it in place.
    /// </summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void A_unit_is_removed_after_its_last_use(bool success, int remaining)
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["UseInventory"] = _ => $"<boolean>{(success ? "true" : "false")}</boolean>";
        var results = new List<bool>();
        Inventory.UseItem(Inventory.FindItem(Fox)!, 1, (result, _, _) => results.Add(result), null);
        stage.WaitForResponses();
        Assert.Equal([success], results);
        Assert.Equal(remaining, Inventory.GetQuantity(Fox));
    }

    /// <summary>A refusal shows that the server has other units, which would also block all later openings.</summary>
    [Theory]
    [InlineData("SellItems", "")]
    [InlineData("SellItems", "<boolean>false</boolean>")]
    [InlineData("UseInventory", "")]
    [InlineData("UseInventory", "<boolean>false</boolean>")]
    [InlineData("RedeemItems", "<CIRS><s>false</s></CIRS>")]
    [InlineData("SetCommonInventory", "<CIRS><s>false</s></CIRS>")]
    public void After_a_refusal_or_without_a_response_the_inventory_is_reloaded(string call, string response)
    {
        using var stage = new InventoryStage();
        Money.Init();
        Money.InitDefault();
        stage.Services.Responses[call] = _ => response;
        // The server now reports an empty inventory, so an empty Owned at the end proves that a
        // reload took place; without one, the old items would still be listed.
        stage.Services.Responses["GetCommonInventory"] = static _ => "<CI/>";
        bool? result = null;
        if (call == "SellItems")
        {
            Inventory.AddSellItem(60, 1);
            Inventory.DoSell(success => result = success);
        }
        else if (call == "UseInventory")
        {
            Inventory.UseItem(Inventory.FindItem(Fox)!, 1, (success, _, _) => result = success, null);
        }
        else if (call == "SetCommonInventory")
        {
            Inventory.RemoveItem(Berry, updateServer: true);
            stage.WaitForResponses();
            // RemoveItem is called without a callback here, so the result is set by hand to
            // satisfy the common wait and comparison below.
            result = false;
        }
        else
        {
            Inventory.RedeemItem(Inventory.FindItem(Chest)!, 1, opened => result = opened!.Success);
        }
        // Both conditions are needed: the result may arrive before the reload has replaced the
        // items.
        stage.WaitUntil(() => result is not null && !Inventory.pIsReloadPending);
        Assert.Equal((false, ""), (result, Owned));
    }

    [Fact]
    public void What_is_sold_or_granted_during_a_reload_counts_once()
    {
        using var stage = new InventoryStage();
        Money.Init();
        Money.InitDefault();
        // The old response is kept so that the first reload can still return it after the entry
        // has been replaced.
        Func<FakeCall, string> loadOld = stage.Services.Responses["GetCommonInventory"];
        // The function replaces itself on its first call: that reload gets the old inventory with
        // the fox and two chests, and later ones get the new state with three chests.
        stage.Services.Responses["GetCommonInventory"] = call =>
        {
            // The fox is sold and a chest is granted while the old inventory is on its way.
            stage.Services.Responses["GetCommonInventory"] = static _ => $"<CI><i><uiid>70</uiid><q>3</q><i><id>{Chest}</id></i></i></CI>";
            Inventory.RemoveItem(Inventory.FindItem(Fox)!, 1);
            return loadOld(call);
        };
        Inventory.Reload();
        stage.WaitUntil(() => !Inventory.pIsReloadPending);
        // The response that grants the chest arrives last.
        Inventory.AddGrantedItem(Chest, 70, 1);
        // The old answer was overtaken by the sale, so it must not bring the fox back. Stack 70
        // already holds the granted chest in the newer answer, so the late grant must not raise it
        // from 3 to 4.
        Assert.Equal("7:3#70", Owned);
        stage.WaitForResponses();
        Assert.Equal("7:3#70", Owned);

        // What the reload can't have counted is added at once, so that its attributes can be set.
        Inventory.AddGrantedItem(Owl, 88, 1);
        Assert.True(Inventory.UpdateItemAttributes(88, new PairData { Pairs = [] }, null));
    }

    /// <summary>The response that grants a card and a chest arrives only after the player has seen, sold and opened them.</summary>
    [Fact]
    public void Granted_items_do_not_return_after_they_were_used_up()
    {
        using var stage = new InventoryStage();
        Money.Init();
        Money.InitDefault();
        // Here the reload brings the fox and the chest before the response that grants them, so
        // the player can use them up first.
        stage.Services.Responses["GetCommonInventory"] = static _ =>
            $"<CI><i><uiid>61</uiid><q>1</q><i><id>{Fox}</id><u>1</u></i></i><i><uiid>71</uiid><q>1</q><i><id>{Chest}</id></i></i></CI>";
        Inventory.Reload();
        stage.WaitUntil(() => !Inventory.pIsReloadPending);
        Assert.Equal("6:1#61 7:1#71", Owned);
        Inventory.RemoveItem(Inventory.FindItem(Fox)!, 1);
        Inventory.RemoveItem(Inventory.FindItem(Chest)!, 1);
        // Meanwhile the player has got another chest.
        stage.Services.Responses["GetCommonInventory"] = static _ => $"<CI><i><uiid>72</uiid><q>1</q><i><id>{Chest}</id></i></i></CI>";
        // Chest 72 is the same kind of item as the used-up chest 71, so the two can be told apart
        // only by their user item ids.
        Inventory.AddGrantedItem(Chest, 72, 1);
        int arrivedCount = 0;
        Inventory.AddGrantedItem(Fox, 61, 1, (_, _) => arrivedCount++);
        Inventory.AddGrantedItem(Chest, 71, 1, (_, _) => arrivedCount++);
        stage.WaitForResponses();
        // Neither 61 nor 71 comes back, but both callbacks run, so a caller that waits for its
        // granted item isn't left waiting.
        Assert.Equal(("7:1#72", 2), (Owned, arrivedCount));
    }

    /// <summary>A berry is eaten while saves fail, and one is granted by a response that a reload may have overtaken.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Granted_units_are_right_although_the_server_lacks_a_change(bool isRepeated)
    {
        using var stage = new InventoryStage();
        Money.Init();
        Money.InitDefault();
        // This is the server's count. The player eats one of 5 berries, but the save fails, so the
        // server still has 5 and counts 6 after the grant. The right result is 5 - 1 + 1 = 5:
        // taking over the server's count would give 6, and ignoring the grant would give 4.
        int berries = 5;
        stage.Services.Responses["GetCommonInventory"] = _ =>
            $"<CI><i><uiid>50</uiid><q>{berries}</q><i><id>{Berry}</id><c><cid>10</cid></c></i></i></CI>";
        Inventory.Reload();
        stage.WaitUntil(() => !Inventory.pIsReloadPending);
        stage.Services.Responses["SetCommonInventory"] = static _ => "";
        Inventory.RemoveItem(Berry, updateServer: true);
        stage.WaitForResponses();
        berries = 6;
        // A repeated response can't tell whether its units were already counted, so only the id is
        // passed; otherwise the granted amount of 1 is given. Both ways must lead to the same
        // count.
        if (isRepeated)
        {
            Inventory.AddMissingUnits([50]);
        }
        else
        {
            Inventory.AddGrantedItem(Berry, 50, 1);
        }
        stage.WaitForResponses();
        // From here on saves succeed. The server's count drops to 5 only when the eaten berry is
        // finally sent, so a later reload agrees with the local count.
        stage.Services.Responses["SetCommonInventory"] = _ =>
        {
            berries = 5;
            return CreateResponse("", (Berry, 50));
        };
        // The reload stays pending while the change can't be saved, so this wait ends only after
        // the save was repeated successfully.
        stage.WaitUntil(() => !Inventory.pIsReloadPending);
        Assert.Equal("5:5#50", Owned);
    }

    /// <summary>Returns how often each purchase was sent.</summary>
    private static IEnumerable<int> CountRepeats(InventoryStage stage) =>
        stage.Services.Calls.Where(static call => call.Method == "PurchaseItems")
            .GroupBy(static call => call["signature"])
            .Select(static group => group.Count());
}
