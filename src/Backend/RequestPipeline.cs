/*
 * Takes each request through three stages: look up a fault for its path, produce a response, and
 * send it. Depending on its kind, a fault delays the request, drops the connection, replaces the
 * response or cuts it off halfway. GetResponse looks for content and pictures before it calls the
 * web methods, and turns exceptions into status codes. Send writes the result, and CloseConnection
 * ends a response that was cut off.
 */
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Backend.Faults;
using Backend.Progress;
using Backend.Services;

namespace Backend;

/// <summary>Handles every request: applies the faults that a test has set, and then returns content or calls a web method.</summary>
internal sealed class RequestPipeline(BackendHost host, CancellationToken stopping)
{
    public async Task HandleRequest(HttpContext context)
    {
        // Some callers join a URL that ends in "/" with a method name that begins with "/".
        string path = (context.Request.Path.Value ?? "/").Replace("//", "/", StringComparison.Ordinal);
        // The lookup uses the joined path, so a fault set for "/a/b" also applies to a request for
        // "/a//b".
        Fault? fault = host.Faults.TakeFault(path);
        if (fault?.Kind is FaultKind.NoAnswer or FaultKind.Late)
        {
            // A late request waits for its seconds and is then handled normally. One without an
            // answer has no time limit, so its wait ends only by cancellation.
            await DelayRequest(context, fault.Kind == FaultKind.Late ? TimeSpan.FromSeconds(fault.Seconds) : Timeout.InfiniteTimeSpan).ConfigureAwait(false);
        }
        if (fault?.Kind is FaultKind.NoAnswer or FaultKind.HangUp)
        {
            context.Abort();
            return;
        }
        // Error and Garbage never reach the web method, so it changes nothing. Late and CutOff
        // requests do run it, so its effects remain even if the client gets only half of the
        // answer.
        ServiceResponse serviceResponse = fault?.Kind switch
        {
            FaultKind.Error => new ServiceResponse { Status = fault.Status },
            FaultKind.Garbage => new ServiceResponse { Body = "<{ \0 not what was asked for"u8.ToArray() },
            _ => await GetResponse(context, path).ConfigureAwait(false),
        };
        await Send(context, serviceResponse, isCutOff: fault?.Kind == FaultKind.CutOff).ConfigureAwait(false);
    }

    private async Task<ServiceResponse> GetResponse(HttpContext context, string path)
    {
        try
        {
            // Only GET requests can get content or pictures. A GET that matches neither goes on to
            // the web methods.
            if (HttpMethods.IsGet(context.Request.Method) && (host.Content.Find(path) ?? PictureStore.Find(host.State, path)) is { } content)
            {
                return content;
            }
            // The call is awaited inside the try block; if the task were returned directly, its
            // exceptions would bypass the handlers below.
            return await host.Services.HandleRequest(context.Request, path).ConfigureAwait(false);
        }
        catch (BadHttpRequestException refused)
        {
            // A refusal carries its own status code, so it is logged briefly, without the stack
            // trace that other failures get.
            host.Options.Log($"{path}: {refused.StatusCode}, {refused.Message}");
            return new ServiceResponse { Status = refused.StatusCode };
        }
        catch (Exception failure) when (!context.RequestAborted.IsCancellationRequested)
        {
            host.Options.Log($"{context.Request.Method} {path}: {failure}");
            return new ServiceResponse { Status = StatusCodes.Status500InternalServerError };
        }
    }

    private static async Task Send(HttpContext context, ServiceResponse serviceResponse, bool isCutOff)
    {
        HttpResponse response = context.Response;
        response.StatusCode = serviceResponse.Status;
        response.ContentType = serviceResponse.ContentType;
        // The full length is announced even if the body will be cut off, which lets the client
        // notice that bytes are missing.
        response.ContentLength = serviceResponse.Body.Length;
        foreach ((string name, string value) in serviceResponse.Headers)
        {
            response.Headers[name] = value;
        }
        if (isCutOff)
        {
            // The division rounds down: of 5 bytes, 2 are sent.
            await response.Body.WriteAsync(serviceResponse.Body[..(serviceResponse.Body.Length / 2)]).ConfigureAwait(false);
            // Pushes the first half out before the connection is closed.
            await response.Body.FlushAsync().ConfigureAwait(false);
            await CloseConnection(context).ConfigureAwait(false);
            return;
        }
        await response.Body.WriteAsync(serviceResponse.Body).ConfigureAwait(false);
    }

    /// <summary>Closes a connection so that the client still receives what was sent. Aborting it at once could discard that.</summary>
    private static async Task CloseConnection(HttpContext context)
    {
        await Task.Delay(20).ConfigureAwait(false);
        // Ends only the sending direction, so the client reads the sent bytes and then sees the
        // end. Without a socket feature this step is skipped and the abort below closes the
        // connection.
        context.Features.Get<IConnectionSocketFeature>()?.Socket.Shutdown(SocketShutdown.Send);
        // Gives the client up to two seconds to hang up itself. If it does, the cancelled delay
        // ends without an exception and the abort still follows.
        await Task.Delay(TimeSpan.FromSeconds(2), context.RequestAborted).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        context.Abort();
    }

    private async Task DelayRequest(HttpContext context, TimeSpan time)
    {
        // The wait ends when the client disconnects or the server stops; without the second token,
        // an unanswered request could hold up the shutdown.
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, stopping);
        await host.Faults.DelayRequest(time, host.Options.Clock, cancellation.Token).ConfigureAwait(false);
    }
}
