using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>
/// A request over HTTP (or for a local "file:" address) that the game polls, or waits for in a routine. It runs beside the
/// frames; what it shows changes between frames only. A time limit is the caller's matter: <see cref="Abort"/> ends it.
/// </summary>
public sealed class NetRequest : IWaitable, IDisposable
{
    private readonly CancellationTokenSource cancellation = new();
    private readonly List<KeyValuePair<string, string>> headers = [];

    // Written beside the frames.
    private NetAnswer? arrived;
    private float received;
    private float sent;

    // What the game sees in this frame.
    private int frame = -1;
    private NetAnswer? answer;
    private float shownReceived;
    private float shownSent;
    private EngineObject? made;

    private NetRequest(string method, string url, AnswerKind kind)
    {
        Method = method;
        Url = url;
        Kind = kind;
    }

    public string Method { get; }

    /// <summary>The address; it can be changed until the request is sent.</summary>
    public string Url { get; set; }

    public AnswerKind Kind { get; }

    /// <summary>The body; a form sets it, and it can be replaced until the request is sent.</summary>
    public byte[]? Body { get; set; }

    /// <summary>The hash that a bundle must have; the empty hash when it is not known.</summary>
    public ContentHash ExpectedHash { get; private init; }

    /// <summary>Whether a bundle is looked for in the cache first, and kept there.</summary>
    public bool UsesCache { get; private init; }

    public bool IsSent { get; private set; }

    public bool IsDone => Look() is not null;

    /// <summary>What went wrong; empty while the request runs and when it went well.</summary>
    public string Error => Look()?.Error ?? "";

    /// <summary>The HTTP status; 0 when no answer came.</summary>
    public int StatusCode => Look()?.Status ?? 0;

    /// <summary>The answer's headers, names ignoring case; none when no answer came.</summary>
    public IReadOnlyDictionary<string, string>? ResponseHeaders => Look()?.Headers;

    public float DownloadProgress => Look() is null ? shownReceived : 1f;

    public float UploadProgress => Look() is null ? shownSent : 1f;

    /// <summary>The answer's bytes; none while the request runs and when no answer came.</summary>
    public byte[]? Bytes => Look()?.Bytes;

    /// <summary>The answer as UTF-8 text; none while the request runs and when no answer came.</summary>
    public string? Text => Bytes is { } bytes ? field ??= Decode(bytes) : null;

    /// <summary>The picture that was asked for; its owner is the caller.</summary>
    public Texture? Texture => Make() as Texture;

    /// <summary>The sound that was asked for; its owner is the caller.</summary>
    public AudioClip? AudioClip => Make() as AudioClip;

    /// <summary>The bundle that was asked for; its owner is the caller.</summary>
    public AssetBundle? Bundle => Make() as AssetBundle;

    /// <summary>True when a bundle came from the cache instead of the network.</summary>
    public bool IsFromCache => Look()?.IsFromCache ?? false;

    public static NetRequest Get(string url, AnswerKind kind = AnswerKind.Bytes) => new("GET", url, kind);

    /// <summary>A request for a bundle: from the cache if it holds that version, else from the network.</summary>
    public static NetRequest GetBundle(string url, ContentHash hash = default, bool usesCache = true) =>
        new("GET", url, AnswerKind.Bundle) { ExpectedHash = hash, UsesCache = usesCache };

    /// <summary>Posts the fields of a form, in their order.</summary>
    public static NetRequest Post(string url, IEnumerable<KeyValuePair<string, string>> form)
    {
        var request = new NetRequest("POST", url, AnswerKind.Bytes) { Body = EncodeForm(form) };
        request.SetHeader("Content-Type", "application/x-www-form-urlencoded");
        return request;
    }

    public static NetRequest Post(string url, byte[] body, string contentType)
    {
        var request = new NetRequest("POST", url, AnswerKind.Bytes) { Body = body };
        request.SetHeader("Content-Type", contentType);
        return request;
    }

    /// <summary>Sets a header, in place of an earlier one of that name.</summary>
    public void SetHeader(string name, string value)
    {
        headers.RemoveAll(h => h.Key.Equals(name, StringComparison.OrdinalIgnoreCase));
        headers.Add(new KeyValuePair<string, string>(name, value));
    }

    /// <summary>Starts the request; it can be sent once.</summary>
    public void Send()
    {
        if (IsSent)
        {
            throw new InvalidOperationException($"The request to {Url} was sent already; make a new one to ask again.");
        }
        IsSent = true;
        Runtime game = Runtime.Current;
        frame = game.Time.FrameNumber;
        var transfer = new NetTransfer
        {
            Method = Method,
            Url = Url,
            Kind = Kind,
            Headers = headers,
            Body = Body,
            ExpectedHash = ExpectedHash,
            Cache = UsesCache ? game.BundleCache : null,
            Received = part => Volatile.Write(ref received, part),
            Sent = part => Volatile.Write(ref sent, part),
        };
        CancellationToken token = cancellation.Token;
        game.PendingWork.Track(Task.Run(async () => Volatile.Write(ref arrived, await transfer.Run(token).ConfigureAwait(false))));
    }

    /// <summary>Gives the request up; it ends with an error.</summary>
    public void Abort()
    {
        if (!IsDone)
        {
            cancellation.Cancel();
        }
    }

    /// <summary>Gives the request up, if it still runs, and lets go of the answer. What was made of it stays.</summary>
    public void Dispose()
    {
        cancellation.Cancel();
        answer = null;
        frame = int.MaxValue;
    }

    /// <summary>The answer as it stood when the game first looked in this frame.</summary>
    private NetAnswer? Look()
    {
        int now = Runtime.Current.Time.FrameNumber;
        if (IsSent && answer is null && frame < now)
        {
            frame = now;
            answer = Volatile.Read(ref arrived);
            shownReceived = Volatile.Read(ref received);
            shownSent = Volatile.Read(ref sent);
        }
        return answer;
    }

    /// <summary>What was made beside the frames; a bundle takes its place among the loaded ones here.</summary>
    private EngineObject? Make() =>
        made ??= Look()?.Prepared is BundleArchive archive ? new AssetBundle(archive) : answer?.Prepared as EngineObject;

    private static string Decode(byte[] bytes)
    {
        ReadOnlySpan<byte> text = bytes;
        return Encoding.UTF8.GetString(text.StartsWith(Encoding.UTF8.Preamble) ? text[Encoding.UTF8.Preamble.Length..] : text);
    }

    private static byte[] EncodeForm(IEnumerable<KeyValuePair<string, string>> form)
    {
        var text = new StringBuilder();
        foreach ((string name, string value) in form)
        {
            text.Append(text.Length == 0 ? "" : "&").Append(Encode(name)).Append('=').Append(Encode(value));
        }
        return Encoding.ASCII.GetBytes(text.ToString());

        static string Encode(string part) => Uri.EscapeDataString(part).Replace("%20", "+", StringComparison.Ordinal);
    }
}
