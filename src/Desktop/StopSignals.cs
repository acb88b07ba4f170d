using System.Runtime.InteropServices;
using System.Threading;

namespace Desktop;

/// <summary>
/// Hears when the game is to end from outside: interrupted, terminated, or because its terminal is closed. It hears so until
/// everything is saved, since the system may say it more than once.
/// </summary>
internal sealed class StopSignals : IDisposable
{
    private static readonly PosixSignal[] Signals = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];

    private readonly ManualResetEventSlim isOver = new();
    private PosixSignalRegistration[] registrations = [];
    private volatile bool hasCome;

    /// <summary>Whether the game was told to end.</summary>
    public bool HasCome => hasCome;

    /// <summary>From now on the game ends in order; before, a signal ends it at once.</summary>
    public void Begin() => registrations = Array.ConvertAll(Signals, signal => PosixSignalRegistration.Create(signal, Stop));

    public void Dispose()
    {
        isOver.Set();
        Array.ForEach(registrations, static registration => registration.Dispose());
    }

    private void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        hasCome = true;
        if (OperatingSystem.IsWindows())
        {
            // There a closed console ends the process as soon as this returns.
            isOver.Wait();
        }
    }
}
