namespace Engine;

/// <summary>
/// An event that content can bind calls to. Raising it makes the bound calls first, then tells the listeners in the order
/// of adding; a failure in one is logged and the others still hear of it.
/// </summary>
public sealed class BoundEvent : BoundCalls
{
    private Action[] listeners = [];

    public void Add(Action listener) => listeners = [.. listeners, listener];

    public void Remove(Action listener) => listeners = Listeners.Without(listeners, listener);

    /// <summary>Takes all listeners off; the bound calls stay.</summary>
    public void Clear() => listeners = [];

    public void Raise()
    {
        MakeCalls(null);
        foreach (Action listener in listeners)
        {
            try
            {
                listener();
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, listener.Target as EngineObject);
            }
        }
    }
}

/// <summary>A <see cref="BoundEvent"/> that tells a value; a bound call without an argument of its own is given it.</summary>
public sealed class BoundEvent<T> : BoundCalls
{
    private Action<T>[] listeners = [];

    public void Add(Action<T> listener) => listeners = [.. listeners, listener];

    public void Remove(Action<T> listener) => listeners = Listeners.Without(listeners, listener);

    /// <summary>Takes all listeners off; the bound calls stay.</summary>
    public void Clear() => listeners = [];

    public void Raise(T value)
    {
        if (HasCalls)
        {
            MakeCalls(value);
        }
        foreach (Action<T> listener in listeners)
        {
            try
            {
                listener(value);
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, listener.Target as EngineObject);
            }
        }
    }
}

internal static class Listeners
{
    /// <summary>The listeners without the newest equal one; a new array, since the old one may be in use.</summary>
    public static T[] Without<T>(T[] listeners, T listener) where T : Delegate
    {
        int at = Array.LastIndexOf(listeners, listener);
        return at < 0 ? listeners : [.. listeners[..at], .. listeners[(at + 1)..]];
    }
}
