using System.Threading.Tasks;
using Backend;

namespace Desktop;

/// <summary>Starts the game's services and packs its content, beside the window and its first frames.</summary>
internal sealed class BackendStart(BackendOptions options) : IDisposable
{
    /// <summary>How long a closing game waits for services that are still starting. Those end with the program, which harms them as little as a power cut.</summary>
    private static readonly TimeSpan ClosePatience = TimeSpan.FromSeconds(3);

    private readonly Task<BackendHost> starting = Task.Run(() => Start(options));

    /// <summary>The services; waits until they answer.</summary>
    public BackendHost Host => starting.GetAwaiter().GetResult();

    /// <summary>Whether the services answer, or have failed to start.</summary>
    public bool HasEnded => starting.IsCompleted;

    /// <summary>Tells the game where the services are if they answer by now. If they can't start, <see cref="Check"/> tells why.</summary>
    public bool Introduce()
    {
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
        if (((IAsyncResult)starting).AsyncWaitHandle.WaitOne(ClosePatience))
        {
            Close();
        }
        else
        {
            // The program may stay a while, to tell why the game can't start.
            starting.ContinueWith(_ => Close(), TaskScheduler.Default);
        }
    }

    private void Close()
    {
        if (starting.IsCompletedSuccessfully)
        {
            Host.Dispose();
        }
    }

    private static async Task<BackendHost> Start(BackendOptions options)
    {
        try
        {
            BackendHost host = await BackendHost.StartAsync(options).ConfigureAwait(false);
            // Nobody waits for it here; a failure comes up again where the content is asked for.
            _ = Task.Run(() => host.Content.Manifest);
            return host;
        }
        catch (Exception failure) when (failure is not StartProblemException)
        {
            Terminal.TellProblem(failure.ToString());
            throw new StartProblemException(
                $"The game's own services can't start: {failure.Message}",
                "Restart your computer, then start the game again. If that doesn't help, reinstall the game; your progress stays.",
                failure);
        }
    }
}
