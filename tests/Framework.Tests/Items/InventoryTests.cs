using static Framework.Tests.Items.InventoryStage;

namespace Framework.Tests.Items;

/// <summary>Loading, changing and saving.</summary>
public sealed class InventoryTests
{
    [Fact]
    public void The_inventory_is_loaded_once_and_listed_by_category()
    {
        using var stage = new InventoryStage(load: false);
        Assert.Throws<InvalidOperationException>(static () => CommonInventoryData.pInstance);
        WebService.SetToken("child");
        Assert.Throws<InvalidOperationException>(static () => CommonInventoryData.pInstance);
        Assert.Throws<InvalidOperationException>(static () => CommonInventoryData.pInstance);
        stage.Settle();
        Assert.Equal("GetCommonInventory", stage.Services.Methods);
        Assert.Equal("child", stage.Services.Calls[0]["apiToken"]);
        Assert.Equal("5:3#50 6:1#60 7:2#70", Owned);
        Assert.Equal(2, Inventory.GetItems([10, 20])!.Length);
        Assert.Null(Inventory.GetItems(99));
        Assert.Equal(4, Inventory.FindItem(Fox)!.UserItemAttributes!.GetIntValue("Level", 1));
        Assert.True(ItemData.IsCached(Fox));
        Inventory.RemoveItem(Inventory.FindItem(Chest)!, 2);
        Assert.Null(Inventory.FindItem(Chest));
        Assert.Equal([], Inventory.GetItems(CommonInventoryData.NO_CATEGORY));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("<html>Welcome to our hotel!</html>")]
    public void After_a_failed_load_the_inventory_is_empty_until_the_next_start(string? failure)
    {
        using var stage = new InventoryStage(load: false);
        Func<FakeCall, string> answer = stage.Services.Answers["GetCommonInventory"];
        stage.Services.Answers.Remove("GetCommonInventory");
        if (failure is not null)
        {
            stage.Services.Answers["GetCommonInventory"] = _ => failure;
        }
        CommonInventoryData.Init();
        stage.Settle();
        Assert.Equal((true, true, ""), (CommonInventoryData.pIsReady, CommonInventoryData.pHasFailed, Owned));
        stage.Services.Answers["GetCommonInventory"] = answer;
        CommonInventoryData.Init();
        Assert.False(CommonInventoryData.pIsReady);
        stage.Settle();
        Assert.Equal((false, 3), (CommonInventoryData.pHasFailed, Inventory.GetQuantity(Berry)));
    }

    [Fact]
    public void What_was_loaded_for_one_user_never_reaches_the_next()
    {
        using var stage = new InventoryStage(load: false);
        CommonInventoryData.Init();
        CommonInventoryData.Reset();
        stage.Settle();
        Assert.False(CommonInventoryData.pIsReady);

        CommonInventoryData.Init(new CommonInventoryData());
        bool isTold = false;
        Inventory.AddPurchaseItem(Berry, 1);
        Inventory.DoPurchase(ItemPurchaseType.GameCurrency, 150, _ => isTold = true);
        stage.Services.Answers["PurchaseItems"] = static _ => Answer("<ugc><gc>9999</gc><cc>9999</cc></ugc>");
        UserInfo.Init(new UserInfo { UserID = "00000000-0000-0000-0000-000000000002" });
        int coins = Money.pGameCurrency;
        stage.Settle();
        Assert.Equal((false, coins), (isTold, Money.pGameCurrency));
    }

    [Fact]
    public void A_new_load_comes_after_what_was_still_to_be_saved()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("");
        Inventory.RemoveItem(Berry, updateServer: false);
        CommonInventoryData.ReInit();
        Assert.False(CommonInventoryData.pIsReady);
        stage.Settle();
        Assert.Equal("GetCommonInventory SetCommonInventory GetCommonInventory", stage.Services.Methods);
        Assert.True(CommonInventoryData.pIsReady);
    }

    [Fact]
    public void Changes_count_at_once_and_are_sent_together()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("", (Berry, 50), (9, 91));
        var told = new List<string>();
        Inventory.Save((success, _, answer) => told.Add($"{success} {answer is null}"));
        Inventory.AddItem(Berry, 2);
        Assert.Equal(1, Inventory.RemoveItem(Chest, updateServer: false, 1, 70));
        Inventory.AddItem(9, inCallback: (entry, _) => told.Add(entry.Item.ItemName));
        Inventory.AddItem(Fox, 1);
        Inventory.RemoveItem(Fox, updateServer: false);
        Assert.Equal(-1, Inventory.RemoveItem(404, updateServer: false));
        Inventory.Save((success, _, answer) => told.Add($"{success} {answer is null}"));
        stage.Settle();
        Assert.Equal("5:2# 7:-1#70 9:1#", stage.LastSaved);
        Assert.Equal(["True True", "Item 9", "True False"], told);
        Assert.Equal("5:5#50 9:1#91 6:1#60 7:1#70", Owned);
        Inventory.Save();
        stage.Settle();
        Assert.Single(stage.Services.Calls, static call => call.Method == "SetCommonInventory");
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<CIRS><s>false</s></CIRS>")]
    public void A_saving_that_fails_says_so_once(string? answer)
    {
        using var stage = new InventoryStage();
        if (answer is not null)
        {
            stage.Services.Answers["SetCommonInventory"] = _ => answer;
        }
        var told = new List<bool>();
        Inventory.RemoveItem(Berry, updateServer: false);
        Inventory.Save((success, _, _) => told.Add(success));
        stage.Settle();
        Assert.Equal([false], told);
        Assert.Equal(2, Inventory.GetQuantity(Berry));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("<html>Welcome to our hotel!</html>")]
    public void What_was_used_up_without_the_services_is_told_to_them_as_it_was_before_anything_else(string? answer)
    {
        using var stage = new InventoryStage();
        if (answer is not null)
        {
            stage.Services.Answers["SetCommonInventory"] = _ => answer;
        }
        Inventory.RemoveItem(Berry, updateServer: true);
        Inventory.RemoveItem(Chest, updateServer: true);
        stage.Settle();
        CommonInventoryData.Reset();
        // The next start reads the inventory while it still asks who the player is.
        UserInfo.Reset();
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("");
        CommonInventoryData.Init();
        stage.Settle();
        CommonInventoryData.ReInit();
        stage.Settle();
        Assert.Equal("GetCommonInventory SetCommonInventory SetCommonInventory SetCommonInventory SetCommonInventory GetCommonInventory GetCommonInventory", stage.Services.Methods);
        string[] signatures = [.. stage.Services.Calls.Where(static call => call.Method == "SetCommonInventory").Select(static call => call["signature"])];
        Assert.Equal(signatures[..2].Order(), signatures[2..].Order());
    }

    [Fact]
    public void What_was_used_up_comes_back_under_its_new_entry()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("");
        Inventory.RemoveItem(Berry, updateServer: true, 3);
        stage.Settle();
        Assert.Equal("5:-3#50", stage.LastSaved);
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("", (Berry, 51));
        Inventory.AddItem(Berry, updateServer: true, inQuantity: 2);
        stage.Settle();
        Assert.Equal("5:2#51 6:1#60 7:2#70", Owned);
    }

    [Fact]
    public void Each_new_card_is_an_entry_of_its_own()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("", (Fox, 61), (Fox, 62), (Owl, 63));
        Inventory.AddItem(Fox, 2);
        UserItemData? owl = null;
        Inventory.AddItem(Owl, inCallback: (entry, _) => owl = entry);
        // The old card is fed: a new one of its kind must not make up for it.
        Inventory.RemoveItem(Fox, updateServer: false, 1, 60);
        Assert.Equal([-1, -1], Inventory.GetItems(603)!.Select(static entry => entry.UserInventoryID));
        Inventory.Save();
        stage.Settle();
        Assert.Equal("6:2# 8:1# 6:-1#60", stage.LastSaved);
        Assert.Equal("5:3#50 6:1#61 6:1#62 8:1#63 7:2#70", Owned);
        Assert.Same(owl, Inventory.FindItemByUserInventoryID(63));
        // One that the server has refused is taken away without touching the others.
        stage.Services.Answers["SetCommonInventory"] = static _ => "<CIRS><s>false</s></CIRS>";
        Inventory.AddItem(Owl, updateServer: true);
        stage.Settle();
        int saved = stage.Services.Calls.Count;
        Inventory.RemoveItem(Owl, updateServer: true, 1, -1);
        stage.Settle();
        Assert.Equal(saved, stage.Services.Calls.Count);
        Assert.Equal("5:3#50 6:1#61 6:1#62 8:1#63 7:2#70", Owned);
    }

    [Fact]
    public void What_the_server_has_granted_takes_its_entry_and_leaves_other_changes_alone()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["SetCommonInventory"] = static _ => Answer("");
        Inventory.RemoveItem(Chest, updateServer: false);
        Inventory.AddGrantedItem(Owl, 88, 1);
        Inventory.AddGrantedItem(Berry, 50, 4);
        Inventory.Save();
        stage.Settle();
        Assert.Equal("7:-1#70", stage.LastSaved);
        Assert.Equal("5:7#50 6:1#60 8:1#88 7:1#70", Owned);
    }

    [Theory]
    [InlineData("<boolean>true</boolean>", true)]
    [InlineData("<boolean>false</boolean>", false)]
    [InlineData(null, false)]
    public void Attributes_are_replaced_at_once(string? answer, bool expected)
    {
        using var stage = new InventoryStage();
        if (answer is not null)
        {
            stage.Services.Answers["SetCommonInventoryAttribute"] = _ => answer;
        }
        PairData attributes = Inventory.FindItem(Fox)!.UserItemAttributes!;
        attributes.SetValue("Level", "5");
        var told = new List<bool>();
        Inventory.UpdateItemAttributes(404, attributes, told.Add);
        Inventory.UpdateItemAttributes(60, attributes, told.Add);
        stage.Settle();
        Assert.Equal([expected], told);
        FakeCall call = stage.Services.Calls[^1];
        Assert.Equal("60", call["commonInventoryID"]);
        Assert.Contains("<PairValue>5</PairValue>", call["pairxml"]);
    }

    [Fact]
    public void Attributes_that_were_not_saved_go_out_again_as_they_are_by_then()
    {
        using var stage = new InventoryStage();
        PairData attributes = Inventory.FindItem(Fox)!.UserItemAttributes!;
        attributes.SetValue("Level", "5");
        Inventory.UpdateItemAttributes(60, attributes, null);
        stage.Settle();
        attributes.SetValue("Level", "6");
        attributes.PrepareArray();
        stage.Services.Answers["SetCommonInventoryAttribute"] = static _ => "<boolean>true</boolean>";
        Inventory.UpdateItemAttributes(50, new PairData { Pairs = [] }, null);
        stage.Settle();
        Assert.Equal("60", stage.Services.Calls[^1]["commonInventoryID"]);
        Assert.Contains("<PairValue>6</PairValue>", stage.Services.Calls[^1]["pairxml"]);
        int calls = stage.Services.Calls.Count;
        Inventory.Save();
        stage.Settle();
        Assert.Equal(calls, stage.Services.Calls.Count);
    }

    [Fact]
    public void Attributes_reach_a_granted_card_before_its_definition_and_never_another_new_one()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["SetCommonInventoryAttribute"] = static _ => "<boolean>true</boolean>";
        var told = new List<bool>();
        Inventory.AddItem(Fox);
        Inventory.UpdateItemAttributes(-1, Level("9"), told.Add);
        Inventory.AddGrantedItem(Owl, 88, 1);
        Inventory.UpdateItemAttributes(88, Level("3"), told.Add);
        stage.Settle();
        Assert.Equal([false, true], told);
        Assert.Equal("3", Inventory.FindItemByUserInventoryID(88)!.UserItemAttributes!.GetValue("Level"));
        Assert.Null(Inventory.FindItemByUserInventoryID(-1)!.UserItemAttributes);
        Assert.Equal("88", Assert.Single(stage.Services.Calls, static call => call.Method == "SetCommonInventoryAttribute")["commonInventoryID"]);

        static PairData Level(string level)
        {
            var attributes = new PairData { Pairs = [new Pair { PairKey = "Level", PairValue = level }] };
            attributes.Init();
            return attributes;
        }
    }

    [Fact]
    public void Other_users_have_inventories_too()
    {
        using var stage = new InventoryStage();
        stage.Services.Answers["PurchaseItems"] = static _ => Answer("", (9, 91));
        CommonInventoryDataInstance own = CommonInventoryDataInstance.LoadByUserID(UserInfo.pInstance!.UserID);
        CommonInventoryDataInstance parent = CommonInventoryDataInstance.LoadByToken("parent-token");
        Assert.Same(Inventory, own.pData);
        Assert.Equal((false, 0), (parent.pIsReady, parent.GetQuantity(Berry)));
        parent.AddPurchaseItem(9, 1);
        parent.DoPurchase(1, 150, null);
        stage.Settle();
        Assert.Equal((true, 3), (parent.pIsReady, parent.GetQuantity(Berry)));
        parent.AddPurchaseItem(9, 1);
        parent.DoPurchase(1, 150, null);
        stage.Settle();
        Assert.Equal((1, 0), (parent.GetQuantity(9), Inventory.GetQuantity(9)));
        Assert.Equal(["parent-token", "parent-token"], stage.Services.Calls.Where(static call => call.Method is "GetCommonInventory" or "PurchaseItems").Skip(1).Select(static call => call["apiToken"]));
    }
}
