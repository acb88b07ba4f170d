/*
 * Checks how items are loaded through the fake services: when a request is sent, when an earlier
 * answer is reused and what the callbacks receive. A test sets the response for a method name,
 * starts loads, lets WaitForResponses run them to their end, and then compares the callback
 * results with the list of called methods. The game process and the services are set up anew for
 * each test case, because xUnit creates a new instance of the class for it.
 */
namespace Framework.Tests.Items;

public sealed class ItemLoadTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the process begins before the services are
    /// created; Dispose ends them in the opposite order.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ItemData).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Parallel_loads_of_an_item_share_one_request()
    {
        services.Responses["GetItem"] = static call => $"<I><id>{call["itemId"]}</id><itn>Berry</itn></I>";
        var loadedItems = new List<string>();
        for (int i = 1; i <= 3; i++)
        {
            ItemData.Load(5, (_, item, user) => loadedItems.Add($"{user} {item?.ItemName}"), i);
        }
        // A callback that requests the item again gets its response, too.
        ItemData.Load(5, (id, _, _) => ItemData.Load(id, (_, item, _) => loadedItems.Add("again " + item?.ItemName)));
        FakeServices.WaitForResponses(process);
        // Callbacks run in the opposite order of the loads, so the last one registered comes
        // first.
        Assert.Equal(["again Berry", "3 Berry", "2 Berry", "1 Berry"], loadedItems);
        Assert.Equal("GetItem", services.CalledMethods);
        Assert.Empty(ItemData.pLoadingList);
    }

    /// <summary>A lost or damaged response doesn't mean that the item doesn't exist.</summary>
    [Theory]
    [InlineData(null, "GetItem GetItem")]
    [InlineData("", "GetItem")]
    [InlineData("<I><id>5", "GetItem GetItem")]
    public void A_missing_item_is_requested_again_only_if_the_request_failed(string? response, string calls)
    {
        if (response is not null)
        {
            services.Responses["GetItem"] = _ => response;
        }
        var loadedItems = new List<ItemData?>();
        ItemData.Load(5, (_, item, _) => loadedItems.Add(item));
        FakeServices.WaitForResponses(process);
        ItemData.Load(5, (_, item, _) => loadedItems.Add(item));
        FakeServices.WaitForResponses(process);
        Assert.Equal([null, null], loadedItems);
        Assert.Equal(calls, services.CalledMethods);

        // An item that arrives in another way, for example with a purchase, is cached from then on.
        var bought = new ItemData { ItemID = 5 };
        ItemData.AddToCache(bought);
        // The item cached first is kept; a second object with the same id doesn't replace it.
        ItemData.AddToCache(new ItemData { ItemID = 5 });
        ItemData.Load(5, (_, item, _) => loadedItems.Add(item));
        // The cached item also overrides a remembered "no such item", and the callback runs
        // without waiting for a response.
        Assert.Same(bought, loadedItems[^1]);
    }

    /// <summary>
    /// One missing item, 404, makes the whole result null and the state ERROR, although 2 and 3 do
    /// arrive. An empty bundle also gives null, but its state is COMPLETE. A bundle that holds the
    /// same item twice lists it twice.
    /// </summary>
    [Theory]
    [InlineData(ResourceLoadEvent.COMPLETE, "2 3", 2, 3)]
    [InlineData(ResourceLoadEvent.COMPLETE, "2 2", 2, 2)]
    [InlineData(ResourceLoadEvent.ERROR, null, 2, 404, 3)]
    [InlineData(ResourceLoadEvent.COMPLETE, null)]
    public void Loading_a_bundle_ends_even_if_an_item_is_missing(ResourceLoadEvent expectedState, string? expectedIds, params int[] content)
    {
        services.Responses["GetItem"] = static call => call["itemId"] == "404" ? "" : $"<I><id>{call["itemId"]}</id></I>";
        var bundle = new ItemData
        {
            ItemID = 1,
            Relationship = Array.ConvertAll(content, static id => new ItemDataRelationship { Type = "Bundle", ItemId = id }),
        };
        var loadedIds = new List<string?>();
        bundle.LoadBundledItems(AddResult);
        // The second call comes while the first is still loading and the third after it has ended;
        // each must run its callback exactly once.
        bundle.LoadBundledItems(AddResult);
        FakeServices.WaitForResponses(process);
        bundle.LoadBundledItems(AddResult);
        Assert.Equal([expectedIds, expectedIds, expectedIds], loadedIds);
        Assert.Equal(expectedState, bundle.pLoadBundleItemsState);

        void AddResult(List<ItemData>? items, int id) =>
            loadedIds.Add(items is null ? null : string.Join(" ", items.Select(static item => item.ItemID).Order()));
    }

    [Fact]
    public void Several_items_are_requested_in_one_call()
    {
        services.Responses["GetItems"] = static _ => "<ItemList><Items><id>7</id></Items><Items><id>9</id></Items></ItemList>";
        ArrayOfItemData? response = null;
        // The callback may run more than once, so a call without a result must not erase a
        // response that has already arrived.
        ItemService.GetItems(11, [7, 9], (_, _, _, result, _) => response = result as ArrayOfItemData ?? response, null);
        FakeServices.WaitForResponses(process);
        Assert.Equal([7, 9], response!.Items.Select(static item => item.ItemID));
        // The request XML is indented, so line breaks and pairs of spaces are removed before the
        // comparison.
        Assert.Contains(
            "<ProductGroupID>11</ProductGroupID><ItemIDs>7</ItemIDs><ItemIDs>9</ItemIDs>",
            services.Calls[0]["itemRequests"].ReplaceLineEndings("").Replace("  ", ""));
        Assert.DoesNotContain("signature", services.Calls[0].Fields.Keys);
    }

    [Fact]
    public void An_item_has_an_expiry_date()
    {
        var item = new ItemData { Attribute = [new() { Key = "ExpireDate", Value = "4/3/2021,7" }] };
        Assert.Equal((new DateTime(2021, 4, 3), 7), (item.GetExpireData()!.mExpireDate, item.GetExpireData()!.mFrequency));
        Assert.Null(new ItemData().GetExpireData());
        item.Attribute[0].Value = "4/3/2021";
        // The value is parsed again on each call, so the change takes effect at once. A date
        // without the part after the comma is an error, while a missing attribute just gives null.
        Assert.Throws<FormatException>(item.GetExpireData);
    }
}
