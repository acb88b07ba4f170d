using System.Runtime.InteropServices;
using System.Threading;

namespace Desktop;

/// <summary>
/// Receives the system's signals to end the game: interrupted, terminated, or terminal closed. It keeps handling them until
/// everything is saved, because the system may repeat them.
/// </summary>
internal sealed class StopSignals : IDisposable
{
    private static readonly PosixSignal[] Signals = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];

    private readonly ManualResetEventSlim finished = new();
    private PosixSignalRegistration[] registrations = [];
    private volatile bool isStopRequested;

    /// <summary>Whether a signal to end the game was received.</summary>
    public bool IsStopRequested => isStopRequested;

    /// <summary>Starts handling signals, so that the game ends in order. Before this call a signal ends it at once.</summary>
    public void Begin() => registrations = Array.ConvertAll(Signals, signal => PosixSignalRegistration.Create(signal, Stop));

    public void Dispose()
    {
        finished.Set();
        Array.ForEach(registrations, static registration => registration.Dispose());
    }

    private void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        isStopRequested = true;
        if (OperatingSystem.IsWindows())
        {
            // On Windows, closing the console ends the process as soon as this handler returns.
            finished.Wait();
        }
    }
}
