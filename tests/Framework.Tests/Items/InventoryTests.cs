/*
 * Checks the user's inventory from loading through local changes to saving, with InventoryStage as
 * the logged-in user and server. Changes apply to the local inventory at once; those not sent
 * immediately wait for Save, or for a reload, which sends them first. Answers arrive only during
 * WaitForResponses, so assertions before it see the state in between. Owned shows the local
 * entries and LastSaved the last changes sent, both as "item:number#entry". An entry that the
 * server hasn't confirmed yet has the ID -1.
 */
using static Framework.Tests.Items.InventoryStage;

namespace Framework.Tests.Items;

/// <summary>Tests loading, changing and saving the inventory.</summary>
public sealed class InventoryTests
{
    [Fact]
    public void The_inventory_is_loaded_once_and_listed_by_category()
    {
        using var stage = new InventoryStage(load: false);
        // Reading the inventory before it has loaded throws. However often it is read, a single
        // request goes out.
        Assert.Throws<InvalidOperationException>(static () => CommonInventoryData.pInstance);
        WebService.SetToken("child");
        Assert.Throws<InvalidOperationException>(static () => CommonInventoryData.pInstance);
        Assert.Throws<InvalidOperationException>(static () => CommonInventoryData.pInstance);
        stage.WaitForResponses();
        Assert.Equal("GetCommonInventory", stage.Services.CalledMethods);
        Assert.Equal("child", stage.Services.Calls[0]["apiToken"]);
        Assert.Equal("5:3#50 6:1#60 7:2#70", Owned);
        // The berries belong to both categories, which gives one element for each.
        Assert.Equal(2, Inventory.GetItems([10, 20])!.Length);
        Assert.Null(Inventory.GetItems(99));
        Assert.Equal(4, Inventory.FindItem(Fox)!.UserItemAttributes!.GetIntValue("Level", 1));
        Assert.True(ItemData.IsCached(Fox));
        Inventory.RemoveItem(Inventory.FindItem(Chest)!, 2);
        Assert.Null(Inventory.FindItem(Chest));
        // Once its last entry is gone, a category is empty, whereas one that never had an entry
        // gives null.
        Assert.Equal([], Inventory.GetItems(CommonInventoryData.NO_CATEGORY));
    }

    /// <summary>
    /// With null the request itself fails. The page of HTML stands for an answer that arrives but
    /// doesn't come from the game's server, as in a network with a login page.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("<html>Welcome to our hotel!</html>")]
    public void After_a_failed_load_the_inventory_is_empty_until_the_next_start(string? failure)
    {
        using var stage = new InventoryStage(load: false);
        Func<FakeCall, string> response = stage.Services.Responses["GetCommonInventory"];
        stage.Services.Responses.Remove("GetCommonInventory");
        if (failure is not null)
        {
            stage.Services.Responses["GetCommonInventory"] = _ => failure;
        }
        CommonInventoryData.Init();
        stage.WaitForResponses();
        // A failed load still counts as ready, so that callers don't wait forever. Only pHasFailed
        // tells it from a user who owns nothing.
        Assert.Equal((true, true, ""), (CommonInventoryData.pIsReady, CommonInventoryData.pHasFailed, Owned));
        stage.Services.Responses["GetCommonInventory"] = response;
        // Because the last load failed, Init requests the inventory again instead of keeping the
        // empty one.
        CommonInventoryData.Init();
        Assert.False(CommonInventoryData.pIsReady);
        stage.WaitForResponses();
        Assert.Equal((false, 3), (CommonInventoryData.pHasFailed, Inventory.GetQuantity(Berry)));
    }

    [Fact]
    public void Responses_for_one_user_are_ignored_after_the_next_signs_in()
    {
        using var stage = new InventoryStage(load: false);
        CommonInventoryData.Init();
        // The request is still under way here, and its answer must not fill the inventory after
        // the reset.
        CommonInventoryData.Reset();
        stage.WaitForResponses();
        Assert.False(CommonInventoryData.pIsReady);

        // Passing the data makes the inventory usable without a request.
        CommonInventoryData.Init(new CommonInventoryData());
        bool isCalledBack = false;
        Inventory.AddPurchaseItem(Berry, 1);
        Inventory.DoPurchase(ItemPurchaseType.GameCurrency, 150, _ => isCalledBack = true);
        stage.Services.Responses["PurchaseItems"] = static _ => CreateResponse("<ugc><gc>9999</gc><cc>9999</cc></ugc>");
        // The user changes between the purchase and its answer. The 9999 coins in the answer
        // belong to the first user, so neither the balance nor the callback may see them.
        UserInfo.Init(new UserInfo { UserID = "00000000-0000-0000-0000-000000000002" });
        int coins = Money.pGameCurrency;
        stage.WaitForResponses();
        Assert.Equal((false, coins), (isCalledBack, Money.pGameCurrency));
    }

    [Fact]
    public void Unsaved_changes_are_sent_before_a_reload()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("");
        Inventory.RemoveItem(Berry, updateServer: false);
        // The server still counts three berries. Loading before the removal is sent would bring
        // the removed one back.
        CommonInventoryData.ReInit();
        Assert.False(CommonInventoryData.pIsReady);
        stage.WaitForResponses();
        Assert.Equal("GetCommonInventory SetCommonInventory GetCommonInventory", stage.Services.CalledMethods);
        Assert.True(CommonInventoryData.pIsReady);
    }

    [Fact]
    public void Changes_apply_at_once_and_are_sent_together()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("", (Berry, 50), (9, 91));
        var results = new List<string>();
        // With nothing to save, the callback reports success without a response, and no request is
        // made.
        Inventory.Save((success, _, response) => results.Add($"{success} {response is null}"));
        Inventory.AddItem(Berry, 2);
        Assert.Equal(1, Inventory.RemoveItem(Chest, updateServer: false, 1, 70));
        // The callback waits for the item's definition, which isn't loaded yet. That is why its
        // name comes after the result of the empty save.
        Inventory.AddItem(9, inCallback: (entry, _) => results.Add(entry.Item.ItemName));
        Inventory.AddItem(Fox, 1);
        // Adding and removing one fox card cancel each other out, so item 6 is missing from the
        // request.
        Inventory.RemoveItem(Fox, updateServer: false);
        Assert.Equal(-1, Inventory.RemoveItem(404, updateServer: false));
        Inventory.Save((success, _, response) => results.Add($"{success} {response is null}"));
        stage.WaitForResponses();
        // Additions carry no entry ID because the server decides on it. The removal from the chest
        // names entry 70.
        Assert.Equal("5:2# 7:-1#70 9:1#", stage.LastSaved);
        Assert.Equal(["True True", "Item 9", "True False"], results);
        // The berries go into their old entry, 3 + 2 = 5, while item 9 takes the entry 91 from the
        // response.
        Assert.Equal("5:5#50 9:1#91 6:1#60 7:1#70", Owned);
        // The changes were used up by the save before, so this one makes no request.
        Inventory.Save();
        stage.WaitForResponses();
        Assert.Single(stage.Services.Calls, static call => call.Method == "SetCommonInventory");
    }

    /// <summary>
    /// The cases are a request that fails, an empty answer and a refusal by the server.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<CIRS><s>false</s></CIRS>")]
    public void A_failed_save_is_reported_once(string? response)
    {
        using var stage = new InventoryStage();
        if (response is not null)
        {
            stage.Services.Responses["SetCommonInventory"] = _ => response;
        }
        var results = new List<bool>();
        Inventory.RemoveItem(Berry, updateServer: false);
        Inventory.Save((success, _, _) => results.Add(success));
        stage.WaitForResponses();
        Assert.Equal([false], results);
        // The removal isn't undone when saving fails: 3 - 1 = 2 berries remain.
        Assert.Equal(2, Inventory.GetQuantity(Berry));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("<html>Welcome to our hotel!</html>")]
    public void Failed_removals_are_sent_again_unchanged_before_the_next_load(string? response)
    {
        using var stage = new InventoryStage();
        if (response is not null)
        {
            stage.Services.Responses["SetCommonInventory"] = _ => response;
        }
        // Each removal with updateServer is a request of its own, so two of them fail here.
        Inventory.RemoveItem(Berry, updateServer: true);
        Inventory.RemoveItem(Chest, updateServer: true);
        stage.WaitForResponses();
        CommonInventoryData.Reset();
        // On the next start the inventory loads while the user's info is still being requested.
        UserInfo.Reset();
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("");
        // The failed requests have outlived the reset. They go out before the inventory is
        // requested, so that the loaded numbers already include them.
        CommonInventoryData.Init();
        stage.WaitForResponses();
        // Only a load follows this time, which shows that the two removals aren't sent a third
        // time.
        CommonInventoryData.ReInit();
        stage.WaitForResponses();
        Assert.Equal(
            "GetCommonInventory SetCommonInventory SetCommonInventory SetCommonInventory SetCommonInventory GetCommonInventory GetCommonInventory",
            stage.Services.CalledMethods);
        // A signature changes with the ticks and content it covers. Equal signatures therefore
        // mean that the requests were repeated as they were, not built anew. They are sorted
        // because the order of the two doesn't matter.
        string[] signatures = [.. stage.Services.Calls.Where(static call => call.Method == "SetCommonInventory").Select(static call => call["signature"])];
        Assert.Equal(signatures[..2].Order(), signatures[2..].Order());
    }

    [Fact]
    public void An_item_that_is_added_after_being_used_up_gets_its_new_entry()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("");
        // Taking all three units removes the berries' entry, so its ID 50 is no longer valid.
        Inventory.RemoveItem(Berry, updateServer: true, 3);
        stage.WaitForResponses();
        Assert.Equal("5:-3#50", stage.LastSaved);
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("", (Berry, 51));
        Inventory.AddItem(Berry, updateServer: true, inQuantity: 2);
        stage.WaitForResponses();
        // The new berries must have entry 51 from the response. Keeping 50 would make later
        // changes name an entry that is gone.
        Assert.Equal("5:2#51 6:1#60 7:2#70", Owned);
    }

    [Fact]
    public void Each_new_card_is_an_entry_of_its_own()
    {
        using var stage = new InventoryStage();
        // Two fox cards are answered by two lines with one entry each, though they were requested
        // as a single change of 2.
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("", (Fox, 61), (Fox, 62), (Owl, 63));
        Inventory.AddItem(Fox, 2);
        UserItemData? owl = null;
        Inventory.AddItem(Owl, inCallback: (entry, _) => owl = entry);
        // The old card is used up: it must not be offset against a new one of its kind.
        Inventory.RemoveItem(Fox, updateServer: false, 1, 60);
        // These are the two new foxes. The owl isn't listed yet, as its category is known only
        // after its definition has loaded.
        Assert.Equal([-1, -1], Inventory.GetItems(603)!.Select(static entry => entry.UserInventoryID));
        Inventory.Save();
        stage.WaitForResponses();
        Assert.Equal("6:2# 8:1# 6:-1#60", stage.LastSaved);
        Assert.Equal("5:3#50 6:1#61 6:1#62 8:1#63 7:2#70", Owned);
        // The entry handed to the callback stays the same object and receives its ID later, so
        // callers may hold on to it.
        Assert.Same(owl, Inventory.FindItemByUserInventoryID(63));
        // Removing a card that the server has refused doesn't affect the others.
        stage.Services.Responses["SetCommonInventory"] = static _ => "<CIRS><s>false</s></CIRS>";
        Inventory.AddItem(Owl, updateServer: true);
        stage.WaitForResponses();
        int callsBefore = stage.Services.Calls.Count;
        // The server has no entry for this card, so it is removed locally and nothing is sent.
        Inventory.RemoveItem(Owl, updateServer: true, 1, -1);
        stage.WaitForResponses();
        Assert.Equal(callsBefore, stage.Services.Calls.Count);
        Assert.Equal("5:3#50 6:1#61 6:1#62 8:1#63 7:2#70", Owned);
    }

    [Fact]
    public void A_granted_item_has_its_entry_and_leaves_other_changes_alone()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["SetCommonInventory"] = static _ => CreateResponse("");
        Inventory.RemoveItem(Chest, updateServer: false);
        // The server has already booked a granted item, so adding it creates no change to save.
        Inventory.AddGrantedItem(Owl, 88, 1);
        // Entry 50 exists, so its units are added up: 3 + 4 = 7.
        Inventory.AddGrantedItem(Berry, 50, 4);
        Inventory.Save();
        stage.WaitForResponses();
        // The earlier removal from the chest is still sent, and neither granted item is.
        Assert.Equal("7:-1#70", stage.LastSaved);
        Assert.Equal("5:7#50 6:1#60 8:1#88 7:1#70", Owned);
    }

    [Theory]
    [InlineData("<boolean>true</boolean>", true)]
    [InlineData("<boolean>false</boolean>", false)]
    [InlineData(null, false)]
    public void Changed_attributes_are_sent_at_once(string? response, bool expected)
    {
        using var stage = new InventoryStage();
        if (response is not null)
        {
            stage.Services.Responses["SetCommonInventoryAttribute"] = _ => response;
        }
        PairData attributes = Inventory.FindItem(Fox)!.UserItemAttributes!;
        attributes.SetValue("Level", "5");
        var results = new List<bool>();
        // There is no entry 404, so nothing is sent and the callback isn't called. That leaves one
        // result in the list.
        Inventory.UpdateItemAttributes(404, attributes, results.Add);
        Inventory.UpdateItemAttributes(60, attributes, results.Add);
        stage.WaitForResponses();
        Assert.Equal([expected], results);
        FakeCall call = stage.Services.Calls[^1];
        Assert.Equal("60", call["commonInventoryID"]);
        Assert.Contains("<PairValue>5</PairValue>", call["pairxml"]);
    }

    [Fact]
    public void Unsaved_attributes_are_sent_again_with_their_current_values()
    {
        using var stage = new InventoryStage();
        PairData attributes = Inventory.FindItem(Fox)!.UserItemAttributes!;
        attributes.SetValue("Level", "5");
        // No answer is set up for this method, so the update fails and stays pending.
        Inventory.UpdateItemAttributes(60, attributes, null);
        stage.WaitForResponses();
        attributes.SetValue("Level", "6");
        attributes.PrepareArray();
        stage.Services.Responses["SetCommonInventoryAttribute"] = static _ => "<boolean>true</boolean>";
        // Updating another entry also sends the pending attributes of entry 60, and with the value
        // they have now, 6, not the 5 of the failed attempt.
        Inventory.UpdateItemAttributes(50, new PairData { Pairs = [] }, null);
        stage.WaitForResponses();
        Assert.Equal("60", stage.Services.Calls[^1]["commonInventoryID"]);
        Assert.Contains("<PairValue>6</PairValue>", stage.Services.Calls[^1]["pairxml"]);
        int calls = stage.Services.Calls.Count;
        // Nothing is pending any more, so the number of calls must not grow.
        Inventory.Save();
        stage.WaitForResponses();
        Assert.Equal(calls, stage.Services.Calls.Count);
    }

    [Fact]
    public void Attributes_can_be_set_before_the_definition_of_a_granted_card_is_loaded()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["SetCommonInventoryAttribute"] = static _ => "<boolean>true</boolean>";
        var results = new List<bool>();
        Inventory.AddItem(Fox);
        // The new fox card has no entry at the server yet. The update is refused at once, and the
        // card stays without attributes.
        Inventory.UpdateItemAttributes(-1, Level("9"), results.Add);
        Inventory.AddGrantedItem(Owl, 88, 1);
        // The owl has its entry ID from the start, which is enough to set attributes even though
        // its definition is still on the way.
        Inventory.UpdateItemAttributes(88, Level("3"), results.Add);
        stage.WaitForResponses();
        Assert.Equal([false, true], results);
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
    public void Each_user_has_a_separate_inventory()
    {
        using var stage = new InventoryStage();
        stage.Services.Responses["PurchaseItems"] = static _ => CreateResponse("", (9, 91));
        CommonInventoryDataInstance own = CommonInventoryDataInstance.LoadByUserID(UserInfo.pInstance!.UserID);
        CommonInventoryDataInstance parent = CommonInventoryDataInstance.LoadByToken("parent-token");
        // For the logged-in user no second copy is made, so changes made through either show in
        // both.
        Assert.Same(Inventory, own.pData);
        Assert.Equal((false, 0), (parent.pIsReady, parent.GetQuantity(Berry)));
        parent.AddPurchaseItem(9, 1);
        // This purchase comes before the parent's inventory has loaded, and it sends nothing: the
        // calls checked at the end hold one purchase only.
        parent.DoPurchase(1, 150, null);
        stage.WaitForResponses();
        Assert.Equal((true, 3), (parent.pIsReady, parent.GetQuantity(Berry)));
        parent.AddPurchaseItem(9, 1);
        parent.DoPurchase(1, 150, null);
        stage.WaitForResponses();
        // Item 9 goes to the parent, whose token was used, and not to the logged-in user.
        Assert.Equal((1, 0), (parent.GetQuantity(9), Inventory.GetQuantity(9)));
        Assert.Equal(
            ["parent-token", "parent-token"],
            stage.Services.Calls.Where(static call => call.Method is "GetCommonInventory" or "PurchaseItems").Skip(1).Select(static call => call["apiToken"]));
    }
}
