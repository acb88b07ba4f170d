namespace Engine;

/// <summary>The calls that content binds to one event. They are copied with the event's owner; listeners that code adds are not.</summary>
public abstract class BoundCalls
{
    private BoundCall[] calls = [];

    /// <summary>The calls, in the order in which they are made.</summary>
    public IReadOnlyList<BoundCall> Calls => calls;

    public void Bind(BoundCall call) => calls = [.. calls, call];

    internal void ReplaceCalls(BoundCall[] newCalls) => calls = newCalls;

    private protected bool HasCalls => calls.Length > 0;

    private protected void InvokeCalls(object? eventValue)
    {
        foreach (BoundCall call in calls)
        {
            call.Invoke(eventValue);
        }
    }
}
