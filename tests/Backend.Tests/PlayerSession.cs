using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using Backend.Services;
using Backend.State;

namespace Backend.Tests;

/// <summary>A logged-in player who calls a backend with its own small tables, as the game does.</summary>
internal abstract class PlayerSession(TestContent content) : IAsyncDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private string token = "";
    private int ticks;

    public MovableClock Clock { get; } = new();

    public BackendHost Backend { get; private set; } = null!;

    public Guid Player { get; } = Guid.NewGuid();

    public (int Coins, int Gems) Wallet => Ledger.GetBalance(Backend.State, Player);

    /// <summary>Sends a call that is signed over its fields in their order.</summary>
    public NetRequest Call(ServiceFamily family, string method, params (string Name, string Value)[] fields) =>
        Call(family, method, fields, [.. Enumerable.Range(0, fields.Length)]);

    /// <summary>Sends a call that is signed over its fields in the given order; sends it again if the connection fails.</summary>
    public NetRequest Call(ServiceFamily family, string method, (string Name, string Value)[] fields, int[] signedFields)
    {
        string stamp = $"{++ticks}";
        string text = stamp + Backend.Options.Secret + token + string.Concat(signedFields.Select(i => fields[i].Value));
        KeyValuePair<string, string>[] form =
        [
            new("apiToken", token), new("apiKey", Backend.Options.ApiKey),
            .. fields.Select(static field => new KeyValuePair<string, string>(field.Name, field.Value)),
            new("ticks", stamp), new("signature", Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)))),
        ];
        NetRequest request = Send();
        return request.Error.Length > 0 && request.StatusCode is 0 or 200 ? Send() : request;

        NetRequest Send() => game.SendAndWait(NetRequest.Post(Backend.Address + family.Path[1..] + method, form));
    }

    public NetRequest Get(string address) => game.SendAndWait(NetRequest.Get(address));

    public static T Read<T>(NetRequest response)
    {
        Assert.Equal("", response.Error);
        return XmlRecords.Read<T>(response.Text!);
    }

    public async ValueTask DisposeAsync()
    {
        game.Dispose();
        await Backend.DisposeAsync();
        content.Dispose();
    }

    /// <summary>Logs in at a new backend, with the small tables or with those in another content folder.</summary>
    protected async Task LogIn(string? folder)
    {
        Backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = folder ?? content.ContentFolder, Clock = Clock, Random = new Random(1) });
        token = Backend.Services.Sessions.Open(Player);
    }
}
