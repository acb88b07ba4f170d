using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>
/// Counts what runs beside the frames (requests, loads). A host that steps time by hand waits for it, so that a game
/// second does not pass while a request has had no real time to be answered.
/// </summary>
public sealed class PendingWork
{
    private int running;

    public bool IsIdle => Volatile.Read(ref running) == 0;

    public void Track(Task task)
    {
        Interlocked.Increment(ref running);
        task.ContinueWith(_ => Interlocked.Decrement(ref running), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }

    /// <summary>Waits in real time until nothing runs, or the limit has passed; tells whether nothing runs.</summary>
    public bool WaitUntilIdle(TimeSpan limit)
    {
        long start = Stopwatch.GetTimestamp();
        while (!IsIdle && Stopwatch.GetElapsedTime(start) < limit)
        {
            Thread.Sleep(1);
        }
        return IsIdle;
    }
}
