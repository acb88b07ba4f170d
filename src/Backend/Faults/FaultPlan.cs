namespace Backend.Faults;

public enum FaultKind
{
    /// <summary>Returns an error status without executing the request.</summary>
    Error,

    /// <summary>Executes the request, but closes the connection in the middle of the response.</summary>
    CutOff,

    /// <summary>Never responds.</summary>
    NoAnswer,

    /// <summary>Closes the connection at once, as if it were lost.</summary>
    HangUp,

    /// <summary>Responds at once with a success status and an unreadable body.</summary>
    Garbage,

    /// <summary>Executes the request some seconds later, by the backend's clock.</summary>
    Late,
}

/// <summary>A fault for requests whose path contains a text, ignoring case. It applies to the given number of requests, or to all by default.</summary>
/// <param name="Seconds">The delay of a late response.</param>
public sealed record Fault(FaultKind Kind, string Path = "", int Times = int.MaxValue, int Status = 500, int Seconds = 10);

/// <summary>Lets tests check how the game copes with a failing backend.</summary>
public sealed class FaultPlan
{
    private readonly Lock access = new();
    private readonly List<Fault> faults = [];
    private int delayedRequestCount;

    /// <summary>Raised with the path of every request, for one request at a time, but not on the game's main thread.</summary>
    public event Action<string>? RequestReceived;

    /// <summary>The number of requests that are being delayed on purpose.</summary>
    public int DelayedRequestCount => Volatile.Read(ref delayedRequestCount);

    public void Add(Fault fault)
    {
        lock (access)
        {
            faults.Add(fault);
        }
    }

    public void Clear()
    {
        lock (access)
        {
            faults.Clear();
        }
    }

    /// <summary>Returns the fault for a request, or null if there is none, and counts it as used.</summary>
    internal Fault? TakeFault(string path)
    {
        lock (access)
        {
            RequestReceived?.Invoke(path);
            int index = faults.FindIndex(f => path.Contains(f.Path, StringComparison.OrdinalIgnoreCase));
            if (index < 0)
            {
                return null;
            }
            Fault fault = faults[index];
            if (fault.Times == 1)
            {
                faults.RemoveAt(index);
            }
            else if (fault.Times != int.MaxValue)
            {
                faults[index] = fault with { Times = fault.Times - 1 };
            }
            return fault;
        }
    }

    /// <summary>Delays a request for a time, or until the client disconnects or the backend stops.</summary>
    internal async Task DelayRequest(TimeSpan time, TimeProvider clock, CancellationToken cancellation)
    {
        Interlocked.Increment(ref delayedRequestCount);
        await Task.Delay(time, clock, cancellation).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        Interlocked.Decrement(ref delayedRequestCount);
    }
}
