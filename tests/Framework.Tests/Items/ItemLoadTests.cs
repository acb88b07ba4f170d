namespace Framework.Tests.Items;

public sealed class ItemLoadTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ItemData).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void However_many_ask_the_server_is_asked_once()
    {
        services.Answers["GetItem"] = static call => $"<I><id>{call["itemId"]}</id><itn>Berry</itn></I>";
        var served = new List<string>();
        for (int i = 1; i <= 3; i++)
        {
            ItemData.Load(5, (_, item, user) => served.Add($"{user} {item?.ItemName}"), i);
        }
        // Who asks again while the answer is handed out gets one, too.
        ItemData.Load(5, (id, _, _) => ItemData.Load(id, (_, item, _) => served.Add("again " + item?.ItemName)));
        FakeServices.Settle(process);
        Assert.Equal(["again Berry", "3 Berry", "2 Berry", "1 Berry"], served);
        Assert.Equal("GetItem", services.Methods);
        Assert.Empty(ItemData.pLoadingList);
    }

    /// <summary>A lost answer says nothing about the item.</summary>
    [Theory]
    [InlineData(null, "GetItem GetItem")]
    [InlineData("", "GetItem")]
    [InlineData("<I><id>5", "GetItem")]
    public void An_item_that_can_not_be_had_is_asked_for_once_unless_the_answer_was_lost(string? answer, string calls)
    {
        if (answer is not null)
        {
            services.Answers["GetItem"] = _ => answer;
        }
        var served = new List<ItemData?>();
        ItemData.Load(5, (_, item, _) => served.Add(item));
        FakeServices.Settle(process);
        ItemData.Load(5, (_, item, _) => served.Add(item));
        FakeServices.Settle(process);
        Assert.Equal([null, null], served);
        Assert.Equal(calls, services.Methods);

        // What comes in another way, as with a purchase, is known from then on.
        var bought = new ItemData { ItemID = 5 };
        ItemData.AddToCache(bought);
        ItemData.AddToCache(new ItemData { ItemID = 5 });
        ItemData.Load(5, (_, item, _) => served.Add(item));
        Assert.Same(bought, served[^1]);
    }

    [Theory]
    [InlineData(ResourceLoadEvent.COMPLETE, "2 3", 2, 3)]
    [InlineData(ResourceLoadEvent.COMPLETE, "2 2", 2, 2)]
    [InlineData(ResourceLoadEvent.ERROR, null, 2, 404, 3)]
    [InlineData(ResourceLoadEvent.COMPLETE, null)]
    public void The_load_of_a_bundle_ends_also_when_an_item_is_missing(ResourceLoadEvent end, string? found, params int[] content)
    {
        services.Answers["GetItem"] = static call => call["itemId"] == "404" ? "" : $"<I><id>{call["itemId"]}</id></I>";
        var bundle = new ItemData { ItemID = 1, Relationship = Array.ConvertAll(content, static id => new ItemDataRelationship { Type = "Bundle", ItemId = id }) };
        var told = new List<string?>();
        bundle.LoadBundledItems(Note);
        bundle.LoadBundledItems(Note);
        FakeServices.Settle(process);
        bundle.LoadBundledItems(Note);
        Assert.Equal([found, found, found], told);
        Assert.Equal(end, bundle.pLoadBundleItemsState);

        void Note(List<ItemData>? items, int id) => told.Add(items is null ? null : string.Join(" ", items.Select(static item => item.ItemID).Order()));
    }

    [Fact]
    public void Several_items_are_asked_for_in_one_call()
    {
        services.Answers["GetItems"] = static _ => "<ItemList><Items><id>7</id></Items><Items><id>9</id></Items></ItemList>";
        ArrayOfItemData? answer = null;
        ItemService.GetItems(11, [7, 9], (_, _, _, result, _) => answer = result as ArrayOfItemData ?? answer, null);
        FakeServices.Settle(process);
        Assert.Equal([7, 9], answer!.Items.Select(static item => item.ItemID));
        Assert.Contains("<ProductGroupID>11</ProductGroupID><ItemIDs>7</ItemIDs><ItemIDs>9</ItemIDs>", services.Calls[0]["itemRequests"].ReplaceLineEndings("").Replace("  ", ""));
        Assert.DoesNotContain("signature", services.Calls[0].Fields.Keys);
    }

    [Fact]
    public void An_item_tells_when_it_runs_out()
    {
        var item = new ItemData { Attribute = [new() { Key = "ExpireDate", Value = "4/3/2021,7" }] };
        Assert.Equal((new DateTime(2021, 4, 3), 7), (item.GetExpireData()!.mExpireDate, item.GetExpireData()!.mFrequency));
        Assert.Null(new ItemData().GetExpireData());
        item.Attribute[0].Value = "4/3/2021";
        Assert.Throws<FormatException>(item.GetExpireData);
    }
}
