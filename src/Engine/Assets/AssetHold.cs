namespace Engine;

/// <summary>Holds an asset fast, or loosely: then it lives only as long as others use it.</summary>
internal sealed class AssetHold
{
    private EngineObject? held;
    private WeakReference<EngineObject>? loose;

    /// <summary>Whether the asset is at hand; may be asked on any thread.</summary>
    public bool IsFull
    {
        get
        {
            WeakReference<EngineObject>? reference = loose;
            return held is not null || (reference is not null && reference.TryGetTarget(out _));
        }
    }

    public EngineObject? Value
    {
        get
        {
            if (loose is not null)
            {
                loose.TryGetTarget(out held);
                loose = null;
            }
            return held == null ? null : held;
        }
        set
        {
            held = value;
            loose = null;
        }
    }

    public void Loosen()
    {
        if (held is not null)
        {
            loose = new WeakReference<EngineObject>(held);
            held = null;
        }
    }
}
