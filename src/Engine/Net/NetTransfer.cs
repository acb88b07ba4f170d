/*
 * Carries out one request from cache lookup to converted result. Run first asks the cache; on a
 * miss, Fetch reads a file URL from disk or sends an HTTP request, whose body ReadBody collects
 * while reporting progress. A bundle is then compared with its expected hash, Prepare converts the
 * bytes according to Kind, and the result is stored in the cache. Fetch and Prepare turn
 * exceptions into an error text, by which Run decides whether to go on.
 */
using System.IO;
using System.Net.Http;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>The part of a request that runs in the background.</summary>
internal sealed class NetTransfer
{
    /// <summary>
    /// Upper limit of a single read, and so of the bytes that arrive between two progress reports.
    /// </summary>
    private const int ChunkSize = 64 * 1024;

    /// <summary>Number of received bytes at which a response of unknown length is reported as half done.</summary>
    private const float BytesAtHalfProgress = 10_000_000f;

    public required string Method { get; init; }

    public required string Url { get; init; }

    public required ResponseKind Kind { get; init; }

    public required IReadOnlyList<KeyValuePair<string, string>> Headers { get; init; }

    public byte[]? Body { get; init; }

    /// <summary>
    /// Compared with the received bytes only for bundles and only if it is known; the cache gets it
    /// together with the URL.
    /// </summary>
    public ContentHash ExpectedHash { get; init; }

    public BundleCache? Cache { get; init; }

    /// <summary>
    /// Gets a fraction up to 1 on whichever thread continues the read, so it must not rely on the
    /// caller's thread.
    /// </summary>
    public required Action<float> ReportReceived { get; init; }

    public required Action<float> ReportSent { get; init; }

    /// <summary>Returns the last part of a URL, without its query.</summary>
    public static string GetName(string url)
    {
        // The query goes first because it may contain slashes: "maps/b.png?v=1/2" gives "b.png".
        // Without any slash, LastIndexOf returns -1 and the whole path is kept.
        int end = url.IndexOfAny(['?', '#']);
        string path = end < 0 ? url : url[..end];
        return path[(path.LastIndexOf('/') + 1)..];
    }

    /// <summary>Runs the request; any failure is returned as the result's error message.</summary>
    public async Task<NetResponse> Run(CancellationToken cancellation)
    {
        if (Cache?.Read(Url, ExpectedHash) is { } cachedBytes)
        {
            // Status 200 makes a cache hit look like a successful HTTP response to the caller.
            return Prepare(new NetResponse { Status = 200, Bytes = cachedBytes, IsFromCache = true });
        }
        NetResponse result = await Fetch(cancellation).ConfigureAwait(false);
        // After an error, Bytes may be null or hold the server's error page, so it must not be
        // converted or stored.
        if (result.Error.Length > 0)
        {
            return result;
        }
        // Checked before Prepare, so that a damaged bundle is neither parsed nor stored.
        if (Kind == ResponseKind.Bundle && ExpectedHash.IsKnown && ContentHash.Compute(result.Bytes!) != ExpectedHash)
        {
            return result with { Error = $"{Url} does not have the expected hash {ExpectedHash}: it was cut off or changed on the way" };
        }
        result = Prepare(result);
        // Bytes that could not be converted stay out of the cache; otherwise the next request
        // would get them again.
        if (result.Error.Length == 0)
        {
            Cache?.Store(Url, ExpectedHash, result.Bytes!);
        }
        return result;
    }

    private async Task<NetResponse> Fetch(CancellationToken cancellation)
    {
        // Declared outside the try block so that a status and headers already received survive a
        // failure while the body is read.
        var result = new NetResponse();
        try
        {
            // A file URL involves no HTTP: method, headers and body are ignored, and no progress
            // is reported.
            if (Uri.TryCreate(Url, UriKind.Absolute, out Uri? address) && address.IsFile)
            {
                return result with { Bytes = await File.ReadAllBytesAsync(address.LocalPath, cancellation).ConfigureAwait(false) };
            }
            using HttpRequestMessage message = CreateMessage();
            using HttpResponseMessage response =
                await HttpChannel.Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancellation).ConfigureAwait(false);
            result = result with { Status = (int)response.StatusCode, Headers = GetHeaders(response) };
            result = result with { Bytes = await ReadBody(response.Content, cancellation).ConfigureAwait(false) };
            // An unsuccessful status keeps the body next to an error such as "HTTP/1.1 404 Not
            // Found".
            return response.IsSuccessStatusCode ? result : result with { Error = $"HTTP/{response.Version} {result.Status} {response.ReasonPhrase}" };
        }
        catch (Exception failure)
        {
            return result with { Error = Describe(failure, cancellation) };
        }
    }

    private HttpRequestMessage CreateMessage()
    {
        var message = new HttpRequestMessage(new HttpMethod(Method), Url);
        // The content must exist before the headers are added, because some of them belong to it.
        if (Body is not null)
        {
            message.Content = new ReportingContent(Body, ReportSent);
        }
        foreach ((string name, string value) in Headers)
        {
            // The message refuses content headers such as Content-Type, which then go to the body;
            // without a body they are dropped.
            if (!message.Headers.TryAddWithoutValidation(name, value))
            {
                message.Content?.Headers.TryAddWithoutValidation(name, value);
            }
        }
        return message;
    }

    private async Task<byte[]> ReadBody(HttpContent content, CancellationToken cancellation)
    {
        // -1 stands for an unknown length, since 0 is a valid length of an empty body.
        long length = content.Headers.ContentLength ?? -1;
        using Stream stream = await content.ReadAsStreamAsync(cancellation).ConfigureAwait(false);
        if (length >= 0)
        {
            byte[] bytes = new byte[length];
            // A read may return less than requested, so the loop counts what arrived. At best,
            // 150,000 bytes take reads of 65,536, 65,536 and 18,928.
            for (int receivedBytes = 0; receivedBytes < length;)
            {
                int read =
                    await stream.ReadAsync(bytes.AsMemory(receivedBytes, (int)Math.Min(ChunkSize, length - receivedBytes)), cancellation).ConfigureAwait(false);
                // Zero means that the stream ended early; without the exception, the rest of the
                // array would pass as received zeros.
                if (read == 0)
                {
                    throw new EndOfStreamException();
                }
                receivedBytes += read;
                ReportReceived((float)receivedBytes / length);
            }
            return bytes;
        }
        // Here the end of the stream is the only sign of completion. The reported fraction
        // approaches 1 without a jump: 30,000,000 bytes give 0.75.
        using var collected = new MemoryStream();
        byte[] buffer = new byte[ChunkSize];
        for (int read; (read = await stream.ReadAsync(buffer, cancellation).ConfigureAwait(false)) > 0;)
        {
            collected.Write(buffer, 0, read);
            // The total length is unknown, but the player should still see progress.
            ReportReceived(collected.Length / (collected.Length + BytesAtHalfProgress));
        }
        return collected.ToArray();
    }

    /// <summary>
    /// Needs non-null Bytes unless Kind is Bytes, which passes through unchanged.
    /// </summary>
    private NetResponse Prepare(NetResponse result)
    {
        try
        {
            return Kind switch
            {
                ResponseKind.Texture => result with { Prepared = MakeTexture(result.Bytes!) },
                ResponseKind.Audio => result with { Prepared = AudioClip.Read(GetName(Url), result.Bytes!) },
                ResponseKind.Bundle => result with { Prepared = new BundleArchive(result.Bytes!) },
                _ => result,
            };
        }
        catch (Exception failure)
        {
            return result with { Error = $"{Url} cannot be read as {Kind}: {failure.Message}" };
        }
    }

    private Texture MakeTexture(byte[] file)
    {
        IDisplay display = Runtime.Current.Options.Display;
        Picture picture = Picture.Read(file, display).PrepareFor(display, density: 0f);
        // The function keeps the file's bytes in memory and decodes them anew when called, so the
        // array must not be changed afterwards.
        return new Texture(picture, GetName(Url), () => Picture.Decode(file).Pixels);
    }

    /// <summary>
    /// Cancellation is tested first because an abort can surface as various exceptions. Other I/O
    /// errors, such as a missing file, reach the last case and keep their own message.
    /// </summary>
    private string Describe(Exception failure, CancellationToken cancellation) => failure switch
    {
        _ when cancellation.IsCancellationRequested => "The request was aborted",
        HttpRequestException { HttpRequestError: HttpRequestError.NameResolutionError } => $"Could not resolve host: {Url}",
        HttpRequestException { HttpRequestError: HttpRequestError.ConnectionError } => $"Could not connect to {Url}",
        HttpRequestException { HttpRequestError: HttpRequestError.ResponseEnded }
            or HttpIOException
            or EndOfStreamException
            or IOException { InnerException: SocketException } => $"The response from {Url} was cut off",
        _ => $"{Url}: {failure.Message}",
    };

    private static Dictionary<string, string> GetHeaders(HttpResponseMessage response)
    {
        // HTTP header names are case-insensitive, so lookups must be too.
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach ((string name, IEnumerable<string> values) in response.Headers)
        {
            headers[name] = string.Join(", ", values);
        }
        // .NET keeps headers such as Content-Type apart from the response's own, so both
        // collections are needed.
        foreach ((string name, IEnumerable<string> values) in response.Content.Headers)
        {
            headers[name] = string.Join(", ", values);
        }
        return headers;
    }
}
