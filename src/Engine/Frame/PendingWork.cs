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
    private int begun;

    /// <summary>How much work has begun so far.</summary>
    public int Begun => Volatile.Read(ref begun);

    public void Track(Task task)
    {
        Interlocked.Increment(ref begun);
        Interlocked.Increment(ref running);
        task.ContinueWith(_ => Interlocked.Decrement(ref running), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }

    /// <summary>Waits in real time until nothing runs, or the limit has passed; tells whether nothing runs.</summary>
    public bool WaitUntilIdle(TimeSpan limit) => WaitUntilIdle(limit, static () => 0);

    /// <summary>As <see cref="WaitUntilIdle(TimeSpan)"/>, except for so many requests that a server holds back until game time has passed.</summary>
    public bool WaitUntilIdle(TimeSpan limit, Func<int> heldBack)
    {
        long start = Stopwatch.GetTimestamp();
        while (Volatile.Read(ref running) > heldBack() && Stopwatch.GetElapsedTime(start) < limit)
        {
            Thread.Sleep(1);
        }
        return Volatile.Read(ref running) <= heldBack();
    }
}
