using System.Threading.Tasks;
using Backend;

namespace Desktop;

/// <summary>Starts the backend and packs its content in the background, while the window opens and shows its first frames.</summary>
internal sealed class BackendStart(BackendOptions options) : IDisposable
{
    /// <summary>
    /// How long a closing game waits for a backend that is still starting. After that the process just ends, which does no more harm
    /// than a power cut.
    /// </summary>
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(3);

    private readonly Task<BackendHost> startTask = Task.Run(() => Start(options));

    /// <summary>The backend; blocks until it has started.</summary>
    public BackendHost Host => startTask.GetAwaiter().GetResult();

    /// <summary>Whether the backend has started or failed to start.</summary>
    public bool IsCompleted => startTask.IsCompleted;

    /// <summary>
    /// Gives the game the backend's address and returns true, if the backend has started. If it has failed to, <see cref="ThrowIfFailed"/>
    /// throws the reason.
    /// </summary>
    public bool TrySetLaunchSettings()
    {
        if (startTask.IsCompletedSuccessfully)
        {
            Host.SetLaunchSettings();
        }
        return startTask.IsCompletedSuccessfully;
    }

    /// <summary>Throws the exception that has kept the backend from starting.</summary>
    public void ThrowIfFailed()
    {
        if (startTask.IsFaulted)
        {
            _ = Host;
        }
    }

    public void Dispose()
    {
        if (((IAsyncResult)startTask).AsyncWaitHandle.WaitOne(CloseTimeout))
        {
            Close();
        }
        else
        {
            // The program may stay open for a while, to show why the game can't start.
            startTask.ContinueWith(_ => Close(), TaskScheduler.Default);
        }
    }

    private void Close()
    {
        if (startTask.IsCompletedSuccessfully)
        {
            Host.Dispose();
        }
    }

    private static async Task<BackendHost> Start(BackendOptions options)
    {
        try
        {
            BackendHost host = await BackendHost.StartAsync(options).ConfigureAwait(false);
            // Packs the content. This isn't awaited: if it fails, the exception is thrown again when the content is first used.
            _ = Task.Run(() => host.Content.Manifest);
            return host;
        }
        catch (Exception failure) when (failure is not StartProblemException)
        {
            Terminal.PrintError(failure.ToString());
            throw new StartProblemException(
                $"The game's own services can't start: {failure.Message}",
                "Restart your computer, then start the game again. If that doesn't help, reinstall the game; your progress stays.",
                failure);
        }
    }
}
