using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Reflection;
using System.Threading.Tasks;

namespace Framework.Tests;

/// <summary>
/// Web services that answer what a test tells them, for a game that runs without a backend. A method without an answer
/// fails; one whose answer is empty sends no data.
/// </summary>
internal sealed class FakeServices : IDisposable
{
    /// <summary>What calls are signed and enciphered with.</summary>
    public const string SECRET = "secret";

    private static readonly HashSet<int> UsedPorts = [];

    private readonly HttpListener listener = new();
    private readonly List<FakeCall> calls = [];

    /// <summary>Call it when the game has begun: it leads all service families here.</summary>
    public FakeServices()
    {
        string address = $"http://127.0.0.1:{FindPort()}/";
        listener.Prefixes.Add(address);
        listener.Start();
        _ = Task.Run(AnswerAll);
        foreach (FieldInfo url in typeof(WebService).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            if (url.FieldType == typeof(string) && url.Name.EndsWith("URL", StringComparison.Ordinal))
            {
                url.SetValue(null, address);
            }
        }
        typeof(WebService).GetField("mSecret", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, SECRET);
        if (ProductConfig.pSecret.Length == 0)
        {
            // The configuration that has it was not fetched.
            typeof(ProductConfig).GetProperty(nameof(ProductConfig.pSecret))!.SetValue(null, SECRET);
        }
        WWWAsync.pProductRules = new GetProductRulesResponse();
    }

    /// <summary>Answers by method name; each gets the fields of the call.</summary>
    public Dictionary<string, Func<FakeCall, string>> Answers { get; } = [];

    /// <summary>The calls so far, in their order.</summary>
    public IReadOnlyList<FakeCall> Calls
    {
        get
        {
            lock (calls)
            {
                return [.. calls];
            }
        }
    }

    /// <summary>The names of the methods called so far, in their order.</summary>
    public string Methods => string.Join(" ", Calls.Select(static call => call.Method));

    /// <summary>Plays frames until every call under way has been answered.</summary>
    public static void Settle(GameProcess game)
    {
        for (int i = 0; i < 5; i++)
        {
            game.Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            game.Advance(0.05f);
        }
    }

    public void Dispose() => listener.Close();

    /// <summary>A port that no earlier test had: the game keeps its connections, and those to an ended listener are dead.</summary>
    private static int FindPort()
    {
        while (true)
        {
            using var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            int port = ((IPEndPoint)probe.LocalEndpoint).Port;
            if (UsedPorts.Add(port))
            {
                return port;
            }
        }
    }

    private async Task AnswerAll()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await listener.GetContextAsync();
            }
            catch (Exception ended) when (ended is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                return;
            }
            await Answer(context);
        }
    }

    private async Task Answer(HttpListenerContext context)
    {
        using var reader = new StreamReader(context.Request.InputStream);
        string body = await reader.ReadToEndAsync();
        var call = new FakeCall(context.Request.Url!.AbsolutePath.Trim('/'), Fields(body));
        lock (calls)
        {
            calls.Add(call);
        }
        using HttpListenerResponse response = context.Response;
        // The listener may close a kept connection just when the next call comes.
        response.KeepAlive = false;
        if (Answers.TryGetValue(call.Method, out Func<FakeCall, string>? answer))
        {
            await response.OutputStream.WriteAsync(System.Text.Encoding.UTF8.GetBytes(answer(call)));
        }
        else
        {
            response.StatusCode = 500;
        }
    }

    private static Dictionary<string, string> Fields(string form) => form.Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(static field => field.Split('=', 2))
        .ToDictionary(static pair => WebUtility.UrlDecode(pair[0]), static pair => WebUtility.UrlDecode(pair.ElementAtOrDefault(1) ?? ""));
}

/// <summary>A call as it arrived.</summary>
internal sealed record FakeCall(string Method, IReadOnlyDictionary<string, string> Fields)
{
    public string this[string field] => Fields.GetValueOrDefault(field, "");
}
