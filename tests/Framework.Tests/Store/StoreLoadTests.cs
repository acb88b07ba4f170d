/*
 * Drives ItemStoreDataLoader and StoreBundledItemLoader against FakeServices, whose GET_STORE
 * answer is set as XML by the tests. Loads end in OnLoaded, which adds the store IDs to results,
 * or "none" for null. Requests stay unanswered until WaitForResponses runs the process, so a
 * result that is there before that call came from the cache. RequestedStores shows how the IDs
 * were grouped into calls.
 */
using Veltrix.Store;

namespace Framework.Tests.Store;

/// <summary>Tests what stores sell, and how it is loaded.</summary>
public sealed class StoreLoadTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in textual order, so the process has begun before the fake services
    /// are made, and Dispose takes them down in reverse.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ItemData).Assembly);
    private readonly FakeServices services = new();
    private readonly List<string> results = [];

    /// <summary>The store IDs of each call, in order.</summary>
    private string RequestedStores => string.Join(" ", services.Calls
        .Where(static call => call.Method == StoreService.GET_STORE)
        .Select(static call => string.Join("+", Utilities.DeserializeFromXml<GetStoreRequest>(call["getStoreRequest"])!.StoreIDs)));

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Stores_are_loaded_in_one_call_and_cached_until_they_expire()
    {
        // The answer lists 8 before 7 and adds store 99 and an empty one, yet the first result is
        // "7 8": stores are returned in the order they were asked for.
        SetStores("<Stores><i>8</i></Stores><Stores><i>7</i><is><id>70</id></is></Stores><Stores><i>99</i></Stores><Stores/>");
        Load([7, 8]);
        // Store 8 is already on its way, so this load joins the pending call and the sole request
        // stays 7+8.
        Load([8]);
        Assert.Equal([], results);
        WaitForResponses();
        Assert.Equal(["7 8", "8"], results);
        Assert.Equal("7+8", RequestedStores);
        Assert.Equal(70, ItemStoreDataLoader.GetItem(70, 7)!.ItemID);

        // An age of 400 and a negative age both accept the cached stores, so the count reaches 4
        // without waiting. An age of 0 forces the second request, 8+7.
        Load([7, 8], maxAge: 400f);
        Load([7, 8], maxAge: -1f);
        Assert.Equal(4, results.Count);
        Load([8, 7], maxAge: 0f);
        WaitForResponses();
        Assert.Equal("8 7", results[^1]);
        Assert.Equal("7+8 8+7", RequestedStores);
        Load([]);
        Assert.Equal("none", results[^1]);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<GetStoreResponse><Stores><i>7</i></Stores></GetStoreResponse>")]
    public void A_missing_store_is_reported_and_can_be_loaded_again(string? response)
    {
        if (response is not null)
        {
            services.Responses[StoreService.GET_STORE] = _ => response;
        }
        // In the third case store 7 does arrive, but a load that lacks one of its stores yields
        // null as a whole, so [7, 8] gives "none" as well.
        Load([7, 8]);
        Load([8]);
        new StoreBundledItemLoader().Load([8], (stores, _) => OnLoaded(stores), null, ItemStoreDataLoader.ANY_AGE);
        WaitForResponses();
        Assert.Equal(["none", "none", "none"], results);
        SetStores("<Stores><i>8</i></Stores>");
        Load([8]);
        WaitForResponses();
        Assert.Equal("8", results[^1]);
    }

    [Fact]
    public void Items_have_their_sale_prices_and_bundled_items()
    {
        SetStores("""
            <Stores><i>7</i>
              <is><id>70</id><ct>25</ct><c><cid>5</cid><cn>Food</cn></c></is>
              <is><id>71</id><ct>100</ct></is>
              <is><id>72</id><ct>100</ct><r><t>Bundle</t><id>90</id><q>2</q></r></is>
              <ss><pcid>1</pcid><m>0.1</m><cids>5</cids><iids>70</iids></ss>
              <ss><pcid>2</pcid><m>0.5</m><iids>71</iids><sd>2999-01-01T00:00:00Z</sd></ss>
              <pitem><id>71</id><c>3</c></pitem>
            </Stores>
            """);
        services.Responses["GetItem"] = static _ => "<I><id>90</id><itn>Berry</itn></I>";
        new StoreBundledItemLoader().Load([7], (stores, _) => OnLoaded(stores), null, ItemStoreDataLoader.ANY_AGE);
        WaitForResponses();
        Assert.Equal(["7"], results);
        StoreData store = Assert.Single(ItemStoreDataLoader.GetAllStores());
        // Item 70 costs 25 less 10%, which is 22.5 and becomes 23. Item 71 stays at 100 because
        // its sale is dated 2999, and item 72 has no sale.
        Assert.Equal([23, 100, 100], store._Items!.Select(static item => item.FinalCost));
        Assert.Equal("Berry", Assert.Single(store.FindItem(72)!.pBundledItems!).ItemName);
        Assert.Equal("70", Ids(store.FindCategoryData("Food")!._Items));
        // Items 71 and 72 have no category, and -1 finds those.
        Assert.Equal("71 72", Ids(store.FindCategoryData(-1)!._Items));
        Assert.Equal("71", Ids(StoreFilter.Filter(store._Items, new StoreFilter { _Popular = StoreFilter.StoreUserOptions.SHOW })!));
        Assert.Equal("70", Ids(StoreFilter.Filter(store._Items, new StoreFilter(0) { _Sale = StoreFilter.StoreUserOptions.SHOW })!));
        Assert.Equal("71 72", Ids(StoreFilter.Filter(store._Items, new StoreFilter { _ExcludeCategoryIDs = [5] })!));
        // A filter that matches nothing gives null instead of an empty list.
        Assert.Null(StoreFilter.Filter(store._Items, new StoreFilter(6)));
    }

    private static string Ids(IEnumerable<ItemData> items) => string.Join(" ", items.Select(static item => item.ItemID));

    private void SetStores(string stores) => services.Responses[StoreService.GET_STORE] = _ => $"<GetStoreResponse>{stores}</GetStoreResponse>";

    private void Load(int[] ids, float maxAge = -1f) => ItemStoreDataLoader.Load(ids, (stores, _) => OnLoaded(stores), null, maxAge);

    private void OnLoaded(List<StoreData>? stores) => results.Add(stores is null ? "none" : string.Join(" ", stores.Select(static store => store._ID)));

    private void WaitForResponses() => FakeServices.WaitForResponses(process);
}
