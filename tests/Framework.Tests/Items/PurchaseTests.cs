using static Framework.Tests.Items.InventoryStage;

namespace Framework.Tests.Items;

/// <summary>Buying, opening, selling and using.</summary>
public sealed class PurchaseTests
{
    [Fact]
    public void A_purchase_is_signed_and_lists_each_unit()
    {
        using var stage = new InventoryStage();
        Inventory.DoPurchase(1, 150, _ => Assert.Fail("There was nothing to buy."));
        Inventory.AddPurchaseItem(7, 2);
        Inventory.AddPurchaseItem(9, 1);
        Inventory.AddPurchaseItem(7, 1);
        Inventory.DoPurchase(2, 150, null);
        Inventory.DoPurchase(2, 150, null);
        stage.Settle();
        FakeCall call = Assert.Single(stage.Services.Calls, static call => call.Method == "PurchaseItems");
        Assert.Equal([7, 7, 7, 9], Utilities.DeserializeFromXml<int[]>(call["itemIDArrayXml"])!);
        Assert.Equal(["apiToken", "apiKey", "itemIDArrayXml", "currencyType", "storeId", "ContainerId", "ticks", "signature"], call.Fields.Keys);
        Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + WebService.pSecret + WebService.pUserToken + "150" + call["itemIDArrayXml"] + "1" + "2"), call["signature"]);
    }

    [Theory]
    [InlineData("00000000-0000-0000-0000-000000000001", 700)]
    [InlineData("00000000-0000-0000-0000-00000000000a", 40)]
    public void What_was_bought_is_there_and_paid_for(string payer, int coins)
    {
        using var stage = new InventoryStage();
        Money.InitDefault();
        Money.SetMoney(new UserGameCurrency(40, 4));
        stage.Services.Answers["PurchaseItems"] = _ => Answer($"<ugc><uid>{payer}</uid><gc>700</gc><cc>7</cc></ugc>", (Berry, 50), (Berry, 50), (Fox, 61));
        CommonInventoryResponse? answer = null;
        Inventory.AddPurchaseItem(Berry, 2);
        Inventory.DoPurchase(1, 150, result => answer = result);
        stage.Settle();
        Assert.True(answer!.Success);
        Assert.Equal("5:5#50 6:1#60 6:1#61 7:2#70", Owned);
        Assert.Equal((coins, 7), (Money.pGameCurrency, Money.pCashCurrency));
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData("<CIRS><s>false</s></CIRS>", false)]
    public void A_failed_purchase_or_opening_changes_nothing(string? answer, bool isNone)
    {
        using var stage = new InventoryStage();
        if (answer is not null)
        {
            stage.Services.Answers["PurchaseItems"] = stage.Services.Answers["RedeemItems"] = _ => answer;
        }
        var told = new List<CommonInventoryResponse?>();
        Inventory.AddPurchaseItem(Berry, 2);
        Inventory.DoPurchase(1, 150, told.Add);
        stage.Settle();
        Inventory.RedeemItem(Inventory.FindItem(Chest)!, 1, told.Add);
        stage.Settle();
        Assert.Equal([isNone, isNone], told.Select(static result => result is null));
        Assert.Equal("5:3#50 6:1#60 7:2#70", Owned);
    }

    /// <summary>A shop takes up what was begun elsewhere. After the reading it must not buy the same anew.</summary>
    [Fact]
    public void A_purchase_that_is_told_later_is_remembered_also_when_it_began_elsewhere()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["PurchaseItems"] = static _ => "";
        Money.Init();
        Money.InitDefault();
        foreach (bool isToldLater in (bool[])[false, true])
        {
            bool isOver = false;
            Inventory.AddPurchaseItem(Berry, 1);
            Inventory.DoPurchase(1, 150, _ => isOver = true, isToldLater: isToldLater);
            Wait(stage, () => isOver);
        }
        Wait(stage, () => !Inventory.pIsInDoubt);
        Assert.True(Inventory.IsUnanswered(Berry, 1, 150));
    }

    [Fact]
    public void What_came_of_an_unanswered_purchase_is_not_taken_for_a_later_one()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["PurchaseItems"] = static _ => "";
        Money.Init();
        Money.InitDefault();
        Buy();
        Assert.True(Inventory.pIsInDoubt);
        Buy();
        Wait(stage, () => !Inventory.pIsInDoubt);
        // The player has yet to see it.
        Buy();
        Wait(stage, () => !Inventory.IsUnanswered(Berry, 1, 150));
        Inventory.ReadAgain();
        Buy();
        // Five times and twice more, as it was; the last one is another call.
        Assert.Equal([7, 5], CountSame(stage));

        void Buy()
        {
            bool isOver = false;
            Inventory.AddPurchaseItem(Berry, 1);
            Inventory.DoPurchase(1, 150, _ => isOver = true);
            Wait(stage, () => isOver);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("Spring")]
    public void A_purchase_whose_answer_is_lost_is_sent_again_and_counts_once(string occasion)
    {
        using var stage = new InventoryStage();
        Money.Init();
        Money.InitDefault();
        stage.Services.Answers["PurchaseItems"] = _ => stage.Services.Calls.Count(static call => call.Method == "PurchaseItems") < 3 ? "" : Answer("<ugc><gc>700</gc></ugc>", (Berry, 50));
        stage.Services.Answers["GetUserGameCurrency"] = static _ => "<UserGameCurrency><gc>650</gc></UserGameCurrency>";
        var told = new List<bool?>();
        Inventory.AddPurchaseItem(Berry, 1);
        Inventory.DoPurchase(1, 150, answer => told.Add(answer?.Success), occasion);
        Wait(stage, () => Money.pGameCurrency == 650);
        Assert.Equal([true], told);
        Assert.Equal([3], CountSame(stage));
        Assert.Equal("5:4#50 6:1#60 7:2#70", Owned);
    }

    [Fact]
    public void Two_purchases_at_a_time_are_two_and_both_end_though_the_inventory_is_loaded_anew()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["PurchaseItems"] = static _ => "";
        Money.Init();
        Money.InitDefault();
        Inventory.ReadAgain();
        int ended = 0;
        for (int i = 0; i < 2; i++)
        {
            Inventory.AddPurchaseItem(Berry, 1);
            Inventory.DoPurchase(1, 150, _ => ended++);
            stage.Settle();
        }
        CommonInventoryData.ReInit();
        Wait(stage, () => ended == 2);
        Assert.Equal([5, 5], CountSame(stage));
    }

    [Fact]
    public void Opened_boxes_go_and_their_prizes_come()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["RedeemItems"] = static _ => Answer("<pir><i>7</i><pi>8</pi><pis><id>8</id><c><cid>603</cid></c><u>1</u></pis></pir>", (Owl, 80), (Berry, 50));
        UserItemData chest = Inventory.FindItem(Chest)!;
        int prize = 0;
        Inventory.RedeemItems([chest, chest], 1, answer => prize = answer!.PrizeItems[0].PrizeItemID);
        stage.Settle();
        Assert.Equal("5:4#50 6:1#60 8:1#80", Owned);
        Assert.Equal(Owl, prize);
        Assert.DoesNotContain("GetItem", stage.Services.Methods.Split(' '));
        Assert.Contains("<i>7</i>", stage.Services.Calls[^1]["request"]);
    }

    [Theory]
    [InlineData("<UserGameCurrency><gc>900</gc><cc>9</cc></UserGameCurrency>", 900)]
    [InlineData(null, 40)]
    public void A_sale_ends_when_the_wallet_was_read(string? wallet, int coins)
    {
        using var stage = new InventoryStage();
        Money.InitDefault();
        Money.SetMoney(new UserGameCurrency(40, 4));
        stage.Services.Answers["SellItems"] = static _ => "<boolean>true</boolean>";
        if (wallet is not null)
        {
            stage.Services.Answers["GetUserGameCurrency"] = _ => wallet;
        }
        var told = new List<bool>();
        Inventory.AddSellItem(60, 1);
        Inventory.AddSellItem(50, 2);
        Inventory.DoSell(told.Add);
        stage.Settle();
        Assert.Equal([true], told);
        Assert.Equal(("5:1#50 7:2#70", coins), (Owned, Money.pGameCurrency));
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void With_its_last_use_a_unit_goes(bool success, int left)
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["UseInventory"] = _ => $"<boolean>{(success ? "true" : "false")}</boolean>";
        var told = new List<bool>();
        Inventory.UseItem(Inventory.FindItem(Fox)!, 1, (result, _, _) => told.Add(result), null);
        stage.Settle();
        Assert.Equal([success], told);
        Assert.Equal(left, Inventory.GetQuantity(Fox));
    }

    /// <summary>How often each purchase was sent.</summary>
    private static IEnumerable<int> CountSame(InventoryStage stage) =>
        stage.Services.Calls.Where(static call => call.Method == "PurchaseItems").GroupBy(static call => call["signature"]).Select(static same => same.Count());

    private static void Wait(InventoryStage stage, Func<bool> isSo)
    {
        for (int i = 0; i < 200 && !isSo(); i++)
        {
            stage.Settle();
        }
        Assert.True(isSo());
    }
}
