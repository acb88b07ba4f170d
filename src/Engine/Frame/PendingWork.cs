using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>
/// Counts background tasks such as requests and loads. A host that advances the game's time by itself waits for them, so that no game
/// time passes before a request had real time to finish.
/// </summary>
public sealed class PendingWork
{
    private int runningCount;
    private int startedCount;

    /// <summary>Number of tasks started so far.</summary>
    public int StartedCount => Volatile.Read(ref startedCount);

    public void Track(Task task)
    {
        Interlocked.Increment(ref startedCount);
        Interlocked.Increment(ref runningCount);
        task.ContinueWith(
            _ => Interlocked.Decrement(ref runningCount), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }

    /// <summary>Waits in real time until no task runs or the time limit has passed; returns whether no task runs.</summary>
    public bool WaitUntilIdle(TimeSpan limit) => WaitUntilIdle(limit, static () => 0);

    /// <summary>
    /// Like <see cref="WaitUntilIdle(TimeSpan)"/>, but doesn't wait for the requests that a server holds back until game time has
    /// passed; the function returns their number.
    /// </summary>
    public bool WaitUntilIdle(TimeSpan limit, Func<int> getHeldBackCount)
    {
        long start = Stopwatch.GetTimestamp();
        while (Volatile.Read(ref runningCount) > getHeldBackCount() && Stopwatch.GetElapsedTime(start) < limit)
        {
            Thread.Sleep(1);
        }
        return Volatile.Read(ref runningCount) <= getHeldBackCount();
    }
}
