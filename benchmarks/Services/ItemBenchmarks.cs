using System.Net.Http;
using Backend;
using Backend.Services;
using Backend.State;
using Veltrix.Util;

namespace Benchmarks.Services;

/// <summary>The services of a player with 2,000 characters and of a store with 500 items; from the question to the last byte of the answer.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class ItemBenchmarks
{
    private const int Items = 500;
    private const int Entries = 2000;

    private readonly string folder = Directory.CreateTempSubdirectory("quillhaven-bench-").FullName;
    private readonly HttpClient client = new();
    private BackendHost backend = null!;
    private string token = "";
    private int entry;
    private int ticks;

    [GlobalSetup]
    public void Begin()
    {
        string tables = Directory.CreateDirectory(Path.Combine(folder, "content/server")).FullName;
        IEnumerable<int> numbers = Enumerable.Range(1, Items);
        File.WriteAllText(Path.Combine(tables, "Items.xml"), $"<ItemList>{string.Concat(numbers.Select(Describe))}</ItemList>");
        File.WriteAllText(Path.Combine(tables, "Stores.xml"), $"<GetStoreResponse><Stores><i>1</i>{string.Concat(numbers.Select(static id => $"<is><id>{id}</id></is>"))}</Stores></GetStoreResponse>");
        backend = BackendHost.Start(new BackendOptions { ContentFolder = Path.Combine(folder, "content"), UserFolder = Path.Combine(folder, "user") });
        var player = Guid.NewGuid();
        token = backend.Services.Sessions.Open(player);
        IReadOnlyList<GivenItem> given = Ledger.Grant(backend.State, player, 0, 0, [.. Enumerable.Range(0, Entries).Select(static i => new ItemAmount((i % Items) + 1, 1))]);
        entry = given[^1].EntryId;
        foreach (GivenItem item in given)
        {
            SetAttributes(item.EntryId);
        }
    }

    [GlobalCleanup]
    public void End()
    {
        client.Dispose();
        backend.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Benchmark]
    public byte[] LoadInventoryOf2000() => Call(ServiceFamily.Content, "GetCommonInventory", ("ContainerId", "1"));

    /// <summary>What every level gained and every meal costs; flushed to the disk.</summary>
    [Benchmark]
    public byte[] ChangeOneOf2000() => SetAttributes(entry);

    [Benchmark]
    public byte[] LoadStoreOf500() =>
        Call(ServiceFamily.ItemStore, "GetStore", ("getStoreRequest", "<GetStoreRequest><StoreIDs>1</StoreIDs><PIF>true</PIF></GetStoreRequest>"));

    private static string Describe(int id) => $"""
        <Items><c><cid>{600 + (id % 20)}</cid><cn>Category</cn></c><ct>{id}</ct><d>Something to read about item {id}, as long as such texts are.</d>
        <icn>IconBerries</icn><id>{id}</id><itn>Item {id}</itn><u>1</u></Items>
        """;

    private byte[] SetAttributes(int id)
    {
        string[] keys = ["Level", "StarLevel", "XP", "AbilityLevel", "DropTime", "Runes"];
        string pairs = string.Concat(keys.Select(key => $"<Pair><PairKey>{key}</PairKey><PairValue>{ticks}</PairValue><UpdateDate>0001-01-01T00:00:00</UpdateDate></Pair>"));
        return Call(ServiceFamily.Content, "SetCommonInventoryAttribute", ("commonInventoryID", $"{id}"), ("pairxml", $"<Pairs>{pairs}</Pairs>"));
    }

    private byte[] Call(ServiceFamily family, string method, params (string Name, string Value)[] fields)
    {
        string stamp = $"{++ticks}";
        string signature = Utilities.GetMd5Hash(stamp + backend.Options.Secret + token + string.Concat(fields.Select(static field => field.Value)));
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(backend.Address, family.Path[1..] + method))
        {
            Content = new FormUrlEncodedContent(
            [
                new("apiToken", token), new("apiKey", backend.Options.ApiKey), .. fields.Select(static field => KeyValuePair.Create(field.Name, field.Value)),
                new("ticks", stamp), new("signature", signature),
            ]),
        };
        using HttpResponseMessage answer = client.Send(request).EnsureSuccessStatusCode();
        using var body = new MemoryStream();
        answer.Content.ReadAsStream().CopyTo(body);
        return body.ToArray();
    }
}
