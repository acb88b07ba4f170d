using Backend;
using Backend.Services;
using Backend.State;

namespace Benchmarks.Services;

/// <summary>Measures the services for a player with 2,000 characters and a store with 500 items, from the request to the last byte of the response.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class ItemBenchmarks
{
    private const int Items = 500;
    private const int Entries = 2000;

    private readonly string folder = Directory.CreateTempSubdirectory("quillhaven-bench-").FullName;
    private BackendHost backend = null!;
    private SignedCaller caller = null!;
    private int entry;
    private int changes;

    [GlobalSetup]
    public void Begin()
    {
        string tables = Directory.CreateDirectory(Path.Combine(folder, "content/server")).FullName;
        IEnumerable<int> numbers = Enumerable.Range(1, Items);
        File.WriteAllText(Path.Combine(tables, "Items.xml"), $"<ItemList>{string.Concat(numbers.Select(Describe))}</ItemList>");
        File.WriteAllText(
            Path.Combine(tables, "Stores.xml"),
            $"<GetStoreResponse><Stores><i>1</i>{string.Concat(numbers.Select(static id => $"<is><id>{id}</id></is>"))}</Stores></GetStoreResponse>");
        backend = BackendHost.Start(new BackendOptions { ContentFolder = Path.Combine(folder, "content"), UserFolder = Path.Combine(folder, "user") });
        var player = Guid.NewGuid();
        caller = new SignedCaller(backend, player);
        IReadOnlyList<GivenItem> grantedItems = Ledger.Grant(
            backend.State, player, 0, 0, [.. Enumerable.Range(0, Entries).Select(static i => new ItemAmount((i % Items) + 1, 1))]);
        entry = grantedItems[^1].EntryId;
        foreach (GivenItem item in grantedItems)
        {
            SetAttributes(item.EntryId);
        }
    }

    [GlobalCleanup]
    public void End()
    {
        caller.Dispose();
        backend.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Benchmark]
    public byte[] LoadInventoryOf2000() => caller.Call(ServiceFamily.Content, "GetCommonInventory", ("ContainerId", "1"));

    /// <summary>The call that follows each gained level and each meal; the change is flushed to the disk.</summary>
    [Benchmark]
    public byte[] ChangeOneOf2000() => SetAttributes(entry);

    [Benchmark]
    public byte[] LoadStoreOf500() =>
        caller.Call(ServiceFamily.ItemStore, "GetStore", ("getStoreRequest", "<GetStoreRequest><StoreIDs>1</StoreIDs><PIF>true</PIF></GetStoreRequest>"));

    private static string Describe(int id) => $"""
        <Items><c><cid>{600 + (id % 20)}</cid><cn>Category</cn></c><ct>{id}</ct><d>Something to read about item {id}, as long as such texts are.</d>
        <icn>IconBerries</icn><id>{id}</id><itn>Item {id}</itn><u>1</u></Items>
        """;

    private byte[] SetAttributes(int id)
    {
        changes++;
        string[] keys = ["Level", "StarLevel", "XP", "AbilityLevel", "DropTime", "Runes"];
        string pairs = string.Concat(
            keys.Select(key => $"<Pair><PairKey>{key}</PairKey><PairValue>{changes}</PairValue><UpdateDate>0001-01-01T00:00:00</UpdateDate></Pair>"));
        return caller.Call(ServiceFamily.Content, "SetCommonInventoryAttribute", ("commonInventoryID", $"{id}"), ("pairxml", $"<Pairs>{pairs}</Pairs>"));
    }
}
