namespace Backend.Faults;

public enum FaultKind
{
    /// <summary>Answers with an error status and does nothing else.</summary>
    Error,

    /// <summary>Does what was asked, but breaks off in the middle of the answer.</summary>
    CutOff,

    /// <summary>Never answers.</summary>
    NoAnswer,

    /// <summary>Hangs up at once, as when the connection is lost.</summary>
    HangUp,

    /// <summary>Answers at once, with success and something that nobody can read.</summary>
    Garbage,

    /// <summary>Does what was asked, some seconds later by the backend's clock.</summary>
    Late,
}

/// <summary>A way to misbehave towards requests whose path contains a text, ignoring case; for so many requests, or for ever.</summary>
/// <param name="Seconds">How late a late answer is.</param>
public sealed record Fault(FaultKind Kind, string Path = "", int Times = int.MaxValue, int Status = 500, int Seconds = 10);

/// <summary>Lets tests see how the game fares with a backend that fails.</summary>
public sealed class FaultPlan
{
    private readonly Lock access = new();
    private readonly List<Fault> faults = [];
    private int heldBack;

    /// <summary>Raised with the path of every request, beside the frames, for one request at a time.</summary>
    public event Action<string>? Asked;

    /// <summary>The requests that wait on purpose, for their late answer or for ever.</summary>
    public int HeldBack => Volatile.Read(ref heldBack);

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

    /// <summary>The fault that meets a request, if any; it counts as used once more.</summary>
    internal Fault? Take(string path)
    {
        lock (access)
        {
            Asked?.Invoke(path);
            int at = faults.FindIndex(f => path.Contains(f.Path, StringComparison.OrdinalIgnoreCase));
            if (at < 0)
            {
                return null;
            }
            Fault fault = faults[at];
            if (fault.Times == 1)
            {
                faults.RemoveAt(at);
            }
            else if (fault.Times != int.MaxValue)
            {
                faults[at] = fault with { Times = fault.Times - 1 };
            }
            return fault;
        }
    }

    /// <summary>Holds a request back for a time, or until its sender or the backend gives up.</summary>
    internal async Task HoldBack(TimeSpan time, TimeProvider clock, CancellationToken end)
    {
        Interlocked.Increment(ref heldBack);
        await Task.Delay(time, clock, end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        Interlocked.Decrement(ref heldBack);
    }
}
