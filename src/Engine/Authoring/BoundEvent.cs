namespace Engine;

/// <summary>
/// An event to which content can bind calls. Raising it makes the bound calls first, and then calls the listeners in the order in
/// which they were added. An exception in a listener is logged, and the others are still called.
/// </summary>
public sealed class BoundEvent : BoundCalls
{
    private Action[] listeners = [];

    public void Add(Action listener) => listeners = [.. listeners, listener];

    public void Remove(Action listener) => listeners = Listeners.CopyWithout(listeners, listener);

    /// <summary>Removes all listeners; the bound calls stay.</summary>
    public void Clear() => listeners = [];

    public void Raise()
    {
        InvokeCalls(null);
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

/// <summary>A <see cref="BoundEvent"/> with a value. Bound calls without an argument of their own get this value.</summary>
public sealed class BoundEvent<T> : BoundCalls
{
    private Action<T>[] listeners = [];

    public void Add(Action<T> listener) => listeners = [.. listeners, listener];

    public void Remove(Action<T> listener) => listeners = Listeners.CopyWithout(listeners, listener);

    /// <summary>Removes all listeners; the bound calls stay.</summary>
    public void Clear() => listeners = [];

    public void Raise(T value)
    {
        if (HasCalls)
        {
            InvokeCalls(value);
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
    /// <summary>Returns a new array without the newest listener that equals the given one. The old array may be in use.</summary>
    public static T[] CopyWithout<T>(T[] listeners, T listener) where T : Delegate
    {
        int index = Array.LastIndexOf(listeners, listener);
        return index < 0 ? listeners : [.. listeners[..index], .. listeners[(index + 1)..]];
    }
}
