/*
 * Sends a byte array as an HTTP request body, announcing its length up front and writing it in
 * chunks so that progress can be reported after each one.
 */
using System.IO;
using System.Net;
using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>A request body that reports how much of it has been sent.</summary>
internal sealed class ReportingContent(byte[] body, Action<float> reportProgress) : HttpContent
{
    private const int ChunkSize = 64 * 1024;

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, CancellationToken.None);

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context, CancellationToken cancellation)
    {
        // An empty body writes nothing and reports nothing, which also avoids a division by zero.
        for (int sent = 0; sent < body.Length;)
        {
            int chunkLength = Math.Min(ChunkSize, body.Length - sent);
            await stream.WriteAsync(body.AsMemory(sent, chunkLength), cancellation).ConfigureAwait(false);
            sent += chunkLength;
            // Counts bytes the stream has accepted; 1 doesn't prove that the server has received
            // them.
            reportProgress((float)sent / body.Length);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        // A known length lets HttpClient send a Content-Length header.
        length = body.Length;
        return true;
    }
}
