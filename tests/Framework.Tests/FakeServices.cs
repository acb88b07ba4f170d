using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Reflection;
using System.Threading.Tasks;

namespace Framework.Tests;

/// <summary>
/// Web services that respond as a test says, for a game that runs without a backend. A method without a response fails; one whose
/// response is empty sends no data.
/// </summary>
internal sealed class FakeServices : IDisposable
{
    /// <summary>The key with which calls are signed and encrypted.</summary>
    public const string SECRET = "secret";

    private static readonly HashSet<int> UsedPorts = [];

    private readonly HttpListener listener;
    private readonly List<FakeCall> calls = [];

    /// <summary>Redirects all service addresses to this object, so create it after the game has started.</summary>
    public FakeServices()
    {
        listener = Listen();
        string address = listener.Prefixes.First();
        _ = Task.Run(RespondToAll);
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
            // The configuration that contains the secret was not loaded.
            typeof(ProductConfig).GetProperty(nameof(ProductConfig.pSecret))!.SetValue(null, SECRET);
        }
        WWWAsync.pProductRules = new GetProductRulesResponse();
    }

    /// <summary>Responses by method name; each function gets the fields of the call.</summary>
    public Dictionary<string, Func<FakeCall, string>> Responses { get; } = [];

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
    public string CalledMethods => string.Join(" ", Calls.Select(static call => call.Method));

    /// <summary>Steps frames until all pending calls have been answered.</summary>
    public static void WaitForResponses(GameProcess game)
    {
        for (int i = 0; i < 5; i++)
        {
            game.Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            game.Advance(0.05f);
        }
    }

    public void Dispose() => listener.Close();

    /// <summary>Starts a listener on a free port. Tries another one if a different process was faster.</summary>
    private static HttpListener Listen()
    {
        for (int triesLeft = 10; ; triesLeft--)
        {
            var listener = new HttpListener { Prefixes = { $"http://127.0.0.1:{FindPort()}/" } };
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (triesLeft > 0)
            {
                listener.Close();
            }
        }
    }

    /// <summary>Returns a port that no earlier test has used: the game keeps its connections, and those to a closed listener are dead.</summary>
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

    private async Task RespondToAll()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await listener.GetContextAsync();
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                return;
            }
            await Respond(context);
        }
    }

    private async Task Respond(HttpListenerContext context)
    {
        using var reader = new StreamReader(context.Request.InputStream);
        string body = await reader.ReadToEndAsync();
        var call = new FakeCall(context.Request.Url!.AbsolutePath.Trim('/'), ParseForm(body));
        lock (calls)
        {
            calls.Add(call);
        }
        using HttpListenerResponse response = context.Response;
        // With keep-alive, the listener might close the connection just when the next call arrives.
        response.KeepAlive = false;
        if (Responses.TryGetValue(call.Method, out Func<FakeCall, string>? createResponse))
        {
            await response.OutputStream.WriteAsync(System.Text.Encoding.UTF8.GetBytes(createResponse(call)));
        }
        else
        {
            response.StatusCode = 500;
        }
    }

    private static Dictionary<string, string> ParseForm(string form) => form.Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(static field => field.Split('=', 2))
        .ToDictionary(static pair => WebUtility.UrlDecode(pair[0]), static pair => WebUtility.UrlDecode(pair.ElementAtOrDefault(1) ?? ""));
}

/// <summary>A call as the services received it.</summary>
internal sealed record FakeCall(string Method, IReadOnlyDictionary<string, string> Fields)
{
    public string this[string field] => Fields.GetValueOrDefault(field, "");
}
