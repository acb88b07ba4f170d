namespace Engine;

/// <summary>The calls that content binds to one event. Copies of the event's owner take them over; listeners that code adds are not copied.</summary>
public abstract class BoundCalls
{
    private BoundCall[] calls = [];

    /// <summary>The bound calls in the order in which they are made.</summary>
    public IReadOnlyList<BoundCall> Calls => calls;

    public void Bind(BoundCall call) => calls = [.. calls, call];

    internal void BindOnly(BoundCall[] only) => calls = only;

    private protected bool HasCalls => calls.Length > 0;

    private protected void MakeCalls(object? told)
    {
        foreach (BoundCall call in calls)
        {
            call.Make(told);
        }
    }
}
