using System.Threading.Tasks;
using Backend;

namespace Desktop;

/// <summary>Starts the game's services and packs its content, while the window opens.</summary>
internal sealed class BackendStart(BackendOptions options) : IDisposable
{
    private readonly Task<BackendHost> starting = Task.Run(() => Start(options));

    /// <summary>The services; waits until they answer.</summary>
    public BackendHost Host => starting.GetAwaiter().GetResult();

    public void Dispose()
    {
        ((IAsyncResult)starting).AsyncWaitHandle.WaitOne();
        if (starting.IsCompletedSuccessfully)
        {
            Host.Dispose();
        }
    }

    private static async Task<BackendHost> Start(BackendOptions options)
    {
        BackendHost host = await BackendHost.StartAsync(options).ConfigureAwait(false);
        host.Introduce();
        // Nobody waits for it here; a failure comes up again where the content is asked for.
        _ = Task.Run(() => host.Content.Manifest);
        return host;
    }
}
