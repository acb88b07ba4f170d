using System.Net.Sockets;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Backend.Faults;
using Backend.Progress;
using Backend.Services;

namespace Backend;

/// <summary>The way of every request: to the content or to a web method, past the faults that a test asked for.</summary>
internal sealed class RequestPipeline(BackendHost host, CancellationToken stopping)
{
    public async Task Answer(HttpContext context)
    {
        // Some callers join an address that ends in "/" with a method that begins with it.
        string path = (context.Request.Path.Value ?? "/").Replace("//", "/", StringComparison.Ordinal);
        Fault? fault = host.Faults.Take(path);
        if (fault?.Kind is FaultKind.NoAnswer or FaultKind.Late)
        {
            await HoldBack(context, fault.Kind == FaultKind.Late ? TimeSpan.FromSeconds(fault.Seconds) : Timeout.InfiniteTimeSpan).ConfigureAwait(false);
        }
        if (fault?.Kind is FaultKind.NoAnswer or FaultKind.HangUp)
        {
            context.Abort();
            return;
        }
        WebAnswer answer = fault?.Kind switch
        {
            FaultKind.Error => new WebAnswer { Status = fault.Status },
            FaultKind.Garbage => new WebAnswer { Body = "<{ \0 not what was asked for"u8.ToArray() },
            _ => await Find(context, path).ConfigureAwait(false),
        };
        await Send(context, answer, isCutOff: fault?.Kind == FaultKind.CutOff).ConfigureAwait(false);
    }

    private async Task<WebAnswer> Find(HttpContext context, string path)
    {
        try
        {
            if (HttpMethods.IsGet(context.Request.Method) && (host.Content.Find(path) ?? PictureStore.Find(host.State, path)) is { } content)
            {
                return content;
            }
            return await host.Services.Answer(context.Request, path).ConfigureAwait(false);
        }
        catch (BadHttpRequestException refused)
        {
            host.Options.Log($"{path}: {refused.StatusCode}, {refused.Message}");
            return new WebAnswer { Status = refused.StatusCode };
        }
        catch (Exception failure) when (!context.RequestAborted.IsCancellationRequested)
        {
            host.Options.Log($"{context.Request.Method} {path}: {failure}");
            return new WebAnswer { Status = StatusCodes.Status500InternalServerError };
        }
    }

    private static async Task Send(HttpContext context, WebAnswer answer, bool isCutOff)
    {
        HttpResponse response = context.Response;
        response.StatusCode = answer.Status;
        response.ContentType = answer.ContentType;
        response.ContentLength = answer.Body.Length;
        foreach ((string name, string value) in answer.Headers)
        {
            response.Headers[name] = value;
        }
        if (isCutOff)
        {
            await response.Body.WriteAsync(answer.Body[..(answer.Body.Length / 2)]).ConfigureAwait(false);
            await response.Body.FlushAsync().ConfigureAwait(false);
            await HangUp(context).ConfigureAwait(false);
            return;
        }
        await response.Body.WriteAsync(answer.Body).ConfigureAwait(false);
    }

    /// <summary>Ends a connection so that the other side still reads what was sent: an abort alone may take it away again.</summary>
    private static async Task HangUp(HttpContext context)
    {
        await Task.Delay(20).ConfigureAwait(false);
        context.Features.Get<IConnectionSocketFeature>()?.Socket.Shutdown(SocketShutdown.Send);
        await Task.Delay(TimeSpan.FromSeconds(2), context.RequestAborted).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        context.Abort();
    }

    private async Task HoldBack(HttpContext context, TimeSpan time)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, stopping);
        await host.Faults.HoldBack(time, host.Options.Clock, end.Token).ConfigureAwait(false);
    }
}
