/*
 * Sends a hang-up signal to the test process itself and checks that StopSignals, once begun, turns
 * it into a stop request.
 */
using System.Runtime.InteropServices;
using System.Threading;

namespace Desktop.Tests;

public sealed partial class StopSignalTests
{
    private const int HangUpSignal = 1;

    /// <summary>If the game didn't handle the signal, it would end this process.</summary>
    [Fact]
    public void Closing_the_terminal_requests_a_stop()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no signals to send on Windows.");
        using var signals = new StopSignals();
        signals.Begin();
        Assert.False(signals.IsStopRequested);
        Assert.Equal(0, Kill(Environment.ProcessId, HangUpSignal));
        // The signal may be handled on another thread after Kill has returned, so the request is
        // waited for.
        Assert.True(SpinWait.SpinUntil(() => signals.IsStopRequested, TimeSpan.FromSeconds(10)));
    }

    /// <summary>
    /// The library is looked up at the first call, which the skip prevents on Windows.
    /// </summary>
    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Kill(int process, int signal);
}
