using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>
/// An HTTP request (or one for a local "file:" URL) that the game polls, or waits for in a routine. It runs in the background, but
/// its visible state changes only between frames. There is no timeout; the caller can end it with <see cref="Abort"/>.
/// </summary>
public sealed class NetRequest : IWaitable, IDisposable
{
    private readonly CancellationTokenSource cancellation = new();
    private readonly List<KeyValuePair<string, string>> headers = [];

    // Written by background threads.
    private NetResponse? backgroundResponse;
    private float receivedFraction;
    private float sentFraction;

    // What the game sees. It is updated at the first access in each frame.
    private int lastUpdateFrame = -1;
    private NetResponse? response;
    private float downloadProgress;
    private float uploadProgress;
    private EngineObject? createdObject;

    private NetRequest(string method, string url, ResponseKind kind)
    {
        Method = method;
        Url = url;
        Kind = kind;
    }

    public string Method { get; }

    /// <summary>The URL; it can be changed until the request is sent.</summary>
    public string Url { get; set; }

    public ResponseKind Kind { get; }

    /// <summary>The body; it can be replaced until the request is sent.</summary>
    public byte[]? Body { get; set; }

    /// <summary>The hash that a bundle must have; the empty hash if unknown.</summary>
    public ContentHash ExpectedHash { get; private init; }

    /// <summary>Whether a bundle is loaded from the cache if it is there, and cached after a download.</summary>
    public bool UsesCache { get; private init; }

    public bool IsSent { get; private set; }

    public bool IsDone => GetResponse() is not null;

    /// <summary>The error message; empty while the request runs and on success.</summary>
    public string Error => GetResponse()?.Error ?? "";

    /// <summary>The HTTP status; 0 if there is no response.</summary>
    public int StatusCode => GetResponse()?.Status ?? 0;

    /// <summary>The response headers, whose names ignore case; null if there is no response.</summary>
    public IReadOnlyDictionary<string, string>? ResponseHeaders => GetResponse()?.Headers;

    public float DownloadProgress => GetResponse() is null ? downloadProgress : 1f;

    public float UploadProgress => GetResponse() is null ? uploadProgress : 1f;

    /// <summary>The bytes of the response; null while the request runs or if there is no response.</summary>
    public byte[]? Bytes => GetResponse()?.Bytes;

    /// <summary>The response as UTF-8 text; null while the request runs or if there is no response.</summary>
    public string? Text => Bytes is { } bytes ? field ??= Decode(bytes) : null;

    /// <summary>The requested texture; the caller owns it.</summary>
    public Texture? Texture => GetObject() as Texture;

    /// <summary>The requested sound; the caller owns it.</summary>
    public AudioClip? AudioClip => GetObject() as AudioClip;

    /// <summary>The requested bundle; the caller owns it.</summary>
    public AssetBundle? Bundle => GetObject() as AssetBundle;

    /// <summary>Whether a bundle came from the cache instead of the network.</summary>
    public bool IsFromCache => GetResponse()?.IsFromCache ?? false;

    public static NetRequest Get(string url, ResponseKind kind = ResponseKind.Bytes) => new("GET", url, kind);

    /// <summary>Creates a request for a bundle, which comes from the cache if that version is there, otherwise from the network.</summary>
    public static NetRequest GetBundle(string url, ContentHash hash = default, bool usesCache = true) =>
        new("GET", url, ResponseKind.Bundle) { ExpectedHash = hash, UsesCache = usesCache };

    /// <summary>Creates a POST request with the fields of a form, in their order.</summary>
    public static NetRequest Post(string url, IEnumerable<KeyValuePair<string, string>> form)
    {
        var request = new NetRequest("POST", url, ResponseKind.Bytes) { Body = EncodeForm(form) };
        request.SetHeader("Content-Type", "application/x-www-form-urlencoded");
        return request;
    }

    public static NetRequest Post(string url, byte[] body, string contentType)
    {
        var request = new NetRequest("POST", url, ResponseKind.Bytes) { Body = body };
        request.SetHeader("Content-Type", contentType);
        return request;
    }

    /// <summary>Sets a header, replacing one of the same name.</summary>
    public void SetHeader(string name, string value)
    {
        headers.RemoveAll(h => h.Key.Equals(name, StringComparison.OrdinalIgnoreCase));
        headers.Add(new KeyValuePair<string, string>(name, value));
    }

    /// <summary>Sends the request; throws if it was sent before.</summary>
    public void Send()
    {
        if (IsSent)
        {
            throw new InvalidOperationException($"The request to {Url} was sent already; create a new one to send it again.");
        }
        IsSent = true;
        Runtime game = Runtime.Current;
        lastUpdateFrame = game.Time.FrameNumber;
        var transfer = new NetTransfer
        {
            Method = Method,
            Url = Url,
            Kind = Kind,
            Headers = headers,
            Body = Body,
            ExpectedHash = ExpectedHash,
            Cache = UsesCache ? game.BundleCache : null,
            ReportReceived = part => Volatile.Write(ref receivedFraction, part),
            ReportSent = part => Volatile.Write(ref sentFraction, part),
        };
        CancellationToken token = cancellation.Token;
        game.PendingWork.Track(Task.Run(async () => Volatile.Write(ref backgroundResponse, await transfer.Run(token).ConfigureAwait(false))));
    }

    /// <summary>Cancels the request; it ends with an error.</summary>
    public void Abort()
    {
        if (!IsDone)
        {
            cancellation.Cancel();
        }
    }

    /// <summary>Cancels the request if it still runs, and releases the response. Objects created from it remain.</summary>
    public void Dispose()
    {
        cancellation.Cancel();
        response = null;
        // From now on, a response from the background is ignored.
        lastUpdateFrame = int.MaxValue;
    }

    /// <summary>Returns the result as of the first access in this frame, or null while the request runs.</summary>
    private NetResponse? GetResponse()
    {
        int currentFrame = Runtime.Current.Time.FrameNumber;
        if (IsSent && response is null && lastUpdateFrame < currentFrame)
        {
            lastUpdateFrame = currentFrame;
            response = Volatile.Read(ref backgroundResponse);
            downloadProgress = Volatile.Read(ref receivedFraction);
            uploadProgress = Volatile.Read(ref sentFraction);
        }
        return response;
    }

    /// <summary>Returns the object created from the response. A bundle is registered as loaded at the first call.</summary>
    private EngineObject? GetObject() =>
        createdObject ??= GetResponse()?.Prepared is BundleArchive archive ? new AssetBundle(archive) : response?.Prepared as EngineObject;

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
