/*
 * Sells items over HTTP on a database in a temporary folder. Open starts the backend and opens a
 * session for one player, and Call signs and sends requests in that player's name. Start adds the
 * methods anew for each backend, while the clock, log, token and game belong to the shop and
 * outlast a restart. TakeSnapshot and RestartWith together bring the database back to an earlier
 * state.
 */
using System.IO;
using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using Backend.Services;

namespace Backend.Tests;

/// <summary>A backend with methods that sell items, and a game that calls them.</summary>
internal sealed class Shop : IAsyncDisposable
{
    /// <summary>
    /// The default item of a call, as the XML record that Insert reads back as the number 5.
    /// </summary>
    public const string Item = "<int>5</int>";

    private readonly TestContent content = new();
    private readonly Runtime game = new(new RuntimeOptions());

    /// <summary>
    /// Private because a shop is usable only after Start has run, which Open waits for.
    /// </summary>
    private Shop()
    {
    }

    public MovableClock Clock { get; } = new();

    public string Secret { get; } = "the secret";

    public List<string> Log { get; } = [];

    /// <summary>
    /// Replaced at each restart, so read it anew instead of keeping a reference to the old host.
    /// </summary>
    public BackendHost Backend { get; private set; } = null!;

    /// <summary>The token of a logged-in player.</summary>
    public string Token { get; private set; } = "";

    /// <summary>Called by "Buy" after it has written to the database, before it responds.</summary>
    public Action AfterWriting { get; set; } = static () => { };

    public long Sold => Backend.State.QueryValue<long>($"SELECT count(*) FROM bought");

    public string StateFile => Path.Combine(content.UserFolder, "backend.db");

    public static async Task<Shop> Open()
    {
        var shop = new Shop();
        await shop.Start();
        shop.Token = shop.Backend.Services.Sessions.Open(Guid.NewGuid());
        return shop;
    }

    public async Task Restart()
    {
        // The old host must let go of its files before a new one opens them. Token is not renewed,
        // so later calls still use the one from before.
        await Backend.DisposeAsync();
        await Start();
    }

    /// <summary>Restarts the backend with a copy of its files from an earlier moment, as if it had been killed at that moment.</summary>
    public async Task RestartWith(string snapshot)
    {
        // The folder can be replaced only once the backend is closed, and Move needs its target to
        // be gone. The snapshot is moved, not copied, so it serves for one restart.
        await Backend.DisposeAsync();
        Directory.Delete(content.UserFolder, recursive: true);
        Directory.Move(snapshot, content.UserFolder);
        await Start();
    }

    public string TakeSnapshot()
    {
        string folder = Directory.CreateDirectory(Path.Combine(content.ContentFolder, Guid.NewGuid().ToString())).FullName;
        // The write-ahead log must come along, since it can hold writes that are not yet in the
        // main file. The "-shm" file is left out because SQLite rebuilds it from that log.
        foreach (string file in Directory.GetFiles(content.UserFolder, "backend.db*").Where(static f => !f.EndsWith("-shm", StringComparison.Ordinal)))
        {
            File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
        }
        return folder;
    }

    /// <summary>Sends a call, and signs it unless a signature is given.</summary>
    public NetRequest Call(string method, long ticks, string item = Item, string? signature = null, string? token = null)
    {
        // Only null stands for the default, so a caller can send an empty token, and the signature
        // then covers that one.
        token ??= Token;
        // The parts are joined without separators: ticks 7 and token "t" give "7the
        // secrett<int>5</int>", whose MD5 is sent in lower-case hex.
        signature ??= Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes($"{ticks}{Secret}{token}{item}")));
        return Post(
            method, [new("apiToken", token), new("apiKey", Backend.Options.ApiKey), new("item", item), new("ticks", $"{ticks}"), new("signature", signature)]);
    }

    public NetRequest Post(string method, IReadOnlyList<KeyValuePair<string, string>> form) =>
        game.SendAndWait(NetRequest.Post(Backend.Address + ServiceFamily.ItemStore.Path[1..] + method, [.. form]));

    public async ValueTask DisposeAsync()
    {
        game.Dispose();
        await Backend.DisposeAsync();
        content.Dispose();
    }

    private async Task Start()
    {
        // Call sends five fields, which leaves room below the limit of ten for tests that add
        // more.
        Backend = await BackendHost.StartAsync(new BackendOptions
        {
            ContentFolder = content.ContentFolder,
            UserFolder = content.UserFolder,
            Secret = Secret,
            Clock = Clock,
            MaxFormFields = 10,
            MaxFieldBytes = 10_000,
            Log = Log.Add,
        });
        // This runs at each start, also on a database that already has the table, so it relies on
        // Upgrade to apply the step named "shop" only once.
        Backend.State.Upgrade("shop", $"CREATE TABLE bought (user TEXT, item INTEGER)");
        Backend.Services.Add(new WebMethod(ServiceFamily.ItemStore, "Buy", call =>
        {
            Insert(call);
            // The action is looked up at the time of the call, so a test may set it after the shop
            // was opened.
            AfterWriting();
            return ServiceResponse.Xml(Sold);
        }));
        Backend.Services.Add(new WebMethod(ServiceFamily.ItemStore, "BuyTwice", call =>
        {
            Insert(call);
            Insert(call);
            return ServiceResponse.Xml(Sold);
        }));
        // The row is written before the failing status is returned, so Sold tells whether a
        // refused call leaves anything behind.
        Backend.Services.Add(new WebMethod(ServiceFamily.ItemStore, "BuyTooMuch", static call =>
        {
            Insert(call);
            return new ServiceResponse { Status = 402 };
        }));
        // Closes the session of the very token that the call came with, so the next call with it
        // finds no session.
        Backend.Services.Add(new WebMethod(ServiceFamily.ItemStore, "SignOut", call =>
        {
            Backend.Services.Sessions.Close(call.Find("apiToken")!);
            return ServiceResponse.Xml(true);
        }));
        Backend.Services.Add(new WebMethod(ServiceFamily.ItemStore, "Look", AuthenticationKind.Token, _ => ServiceResponse.Xml(Sold)));

        static void Insert(WebCall call) =>
            call.State.Execute($"INSERT INTO bought (user, item) VALUES ({call.User.ToString()}, {call.GetRecord<int>("item")})");
    }
}
