using System.Threading.Tasks;
using Backend;

namespace Desktop;

/// <summary>Starts the game's services and packs its content, while the window opens and shows its first frame.</summary>
internal sealed class BackendStart(BackendOptions options) : IDisposable
{
    private readonly Task<BackendHost> starting = Task.Run(() => Start(options));

    /// <summary>The services; waits until they answer.</summary>
    public BackendHost Host => starting.GetAwaiter().GetResult();

    /// <summary>Tells the game where the services are, once they answer. If they can't start, <see cref="Check"/> tells why.</summary>
    public bool Introduce()
    {
        ((IAsyncResult)starting).AsyncWaitHandle.WaitOne();
        if (starting.IsCompletedSuccessfully)
        {
            Host.Introduce();
        }
        return starting.IsCompletedSuccessfully;
    }

    /// <summary>Throws what has kept the services from starting.</summary>
    public void Check()
    {
        if (starting.IsFaulted)
        {
            _ = Host;
        }
    }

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
        // Nobody waits for it here; a failure comes up again where the content is asked for.
        _ = Task.Run(() => host.Content.Manifest);
        return host;
    }
}
