using System.IO;
using System.Net.Http;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>The part of a request that runs beside the frames.</summary>
internal sealed class NetTransfer
{
    private const int PieceSize = 64 * 1024;

    /// <summary>At so many bytes, an answer of unknown length counts as half there.</summary>
    private const float UsualMost = 10_000_000f;

    public required string Method { get; init; }

    public required string Url { get; init; }

    public required AnswerKind Kind { get; init; }

    public required IReadOnlyList<KeyValuePair<string, string>> Headers { get; init; }

    public byte[]? Body { get; init; }

    public ContentHash ExpectedHash { get; init; }

    public BundleCache? Cache { get; init; }

    public required Action<float> Received { get; init; }

    public required Action<float> Sent { get; init; }

    /// <summary>The last part of an address, without its query.</summary>
    public static string NameOf(string url)
    {
        int end = url.IndexOfAny(['?', '#']);
        string path = end < 0 ? url : url[..end];
        return path[(path.LastIndexOf('/') + 1)..];
    }

    /// <summary>Carries the request out; every failure ends in the answer's error text.</summary>
    public async Task<NetAnswer> Run(CancellationToken cancellation)
    {
        if (Cache?.Read(Url, ExpectedHash) is { } kept)
        {
            return Prepare(new NetAnswer { Status = 200, Bytes = kept, IsFromCache = true });
        }
        NetAnswer answer = await Fetch(cancellation).ConfigureAwait(false);
        if (answer.Error.Length > 0)
        {
            return answer;
        }
        if (Kind == AnswerKind.Bundle && ExpectedHash.IsKnown && ContentHash.Of(answer.Bytes!) != ExpectedHash)
        {
            return answer with { Error = $"{Url} does not have the expected hash {ExpectedHash}: it was cut off or changed on the way" };
        }
        answer = Prepare(answer);
        if (answer.Error.Length == 0)
        {
            Cache?.Keep(Url, ExpectedHash, answer.Bytes!);
        }
        return answer;
    }

    private async Task<NetAnswer> Fetch(CancellationToken cancellation)
    {
        var answer = new NetAnswer();
        try
        {
            if (Uri.TryCreate(Url, UriKind.Absolute, out Uri? address) && address.IsFile)
            {
                return answer with { Bytes = await File.ReadAllBytesAsync(address.LocalPath, cancellation).ConfigureAwait(false) };
            }
            using HttpRequestMessage message = Compose();
            using HttpResponseMessage response = await HttpChannel.Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancellation).ConfigureAwait(false);
            answer = answer with { Status = (int)response.StatusCode, Headers = HeadersOf(response) };
            answer = answer with { Bytes = await ReadBody(response.Content, cancellation).ConfigureAwait(false) };
            return response.IsSuccessStatusCode ? answer : answer with { Error = $"HTTP/{response.Version} {answer.Status} {response.ReasonPhrase}" };
        }
        catch (Exception failure)
        {
            return answer with { Error = Describe(failure, cancellation) };
        }
    }

    private HttpRequestMessage Compose()
    {
        var message = new HttpRequestMessage(new HttpMethod(Method), Url);
        if (Body is not null)
        {
            message.Content = new ReportingContent(Body, Sent);
        }
        foreach ((string name, string value) in Headers)
        {
            if (!message.Headers.TryAddWithoutValidation(name, value))
            {
                message.Content?.Headers.TryAddWithoutValidation(name, value);
            }
        }
        return message;
    }

    private async Task<byte[]> ReadBody(HttpContent content, CancellationToken cancellation)
    {
        long length = content.Headers.ContentLength ?? -1;
        using Stream stream = await content.ReadAsStreamAsync(cancellation).ConfigureAwait(false);
        if (length >= 0)
        {
            byte[] bytes = new byte[length];
            for (int at = 0; at < length;)
            {
                int read = await stream.ReadAsync(bytes.AsMemory(at, (int)Math.Min(PieceSize, length - at)), cancellation).ConfigureAwait(false);
                if (read == 0)
                {
                    throw new EndOfStreamException();
                }
                at += read;
                Received((float)at / length);
            }
            return bytes;
        }
        using var collected = new MemoryStream();
        byte[] piece = new byte[PieceSize];
        for (int read; (read = await stream.ReadAsync(piece, cancellation).ConfigureAwait(false)) > 0;)
        {
            collected.Write(piece, 0, read);
            // Nobody knows how much is to come, but whoever waits sees that it goes on.
            Received(collected.Length / (collected.Length + UsualMost));
        }
        return collected.ToArray();
    }

    private NetAnswer Prepare(NetAnswer answer)
    {
        try
        {
            return Kind switch
            {
                AnswerKind.Texture => answer with { Prepared = MakeTexture(answer.Bytes!) },
                AnswerKind.Audio => answer with { Prepared = AudioClip.Read(NameOf(Url), answer.Bytes!) },
                AnswerKind.Bundle => answer with { Prepared = new BundleArchive(answer.Bytes!) },
                _ => answer,
            };
        }
        catch (Exception failure)
        {
            return answer with { Error = $"{Url} cannot be read as {Kind}: {failure.Message}" };
        }
    }

    private Texture MakeTexture(byte[] file)
    {
        IDisplay display = Runtime.Current.Options.Display;
        Picture picture = Picture.Read(file, display).For(display, density: 0f);
        return new Texture(picture, NameOf(Url), () => Picture.Decode(file).Pixels);
    }

    private string Describe(Exception failure, CancellationToken cancellation) => failure switch
    {
        _ when cancellation.IsCancellationRequested => "The request was aborted",
        HttpRequestException { HttpRequestError: HttpRequestError.NameResolutionError } => $"Could not resolve host: {Url}",
        HttpRequestException { HttpRequestError: HttpRequestError.ConnectionError } => $"Could not connect to {Url}",
        HttpRequestException { HttpRequestError: HttpRequestError.ResponseEnded } or HttpIOException or EndOfStreamException or IOException { InnerException: SocketException } => $"The answer from {Url} was cut off",
        _ => $"{Url}: {failure.Message}",
    };

    private static Dictionary<string, string> HeadersOf(HttpResponseMessage response)
    {
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach ((string name, IEnumerable<string> values) in response.Headers)
        {
            headers[name] = string.Join(", ", values);
        }
        foreach ((string name, IEnumerable<string> values) in response.Content.Headers)
        {
            headers[name] = string.Join(", ", values);
        }
        return headers;
    }
}
