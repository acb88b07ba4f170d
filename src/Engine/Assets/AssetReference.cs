namespace Engine;

/// <summary>
/// Holds a strong or a weak reference to an asset. With a weak one, the asset only lives as long as others use it. Reading <see
/// cref="Value"/> makes the reference strong again.
/// </summary>
internal sealed class AssetReference
{
    private EngineObject? strong;
    private WeakReference<EngineObject>? weak;

    /// <summary>Whether the asset still exists; can be called on any thread.</summary>
    public bool IsAlive
    {
        get
        {
            WeakReference<EngineObject>? reference = weak;
            return strong is not null || (reference is not null && reference.TryGetTarget(out _));
        }
    }

    public EngineObject? Value
    {
        get
        {
            if (weak is not null)
            {
                weak.TryGetTarget(out strong);
                weak = null;
            }
            // A destroyed asset equals null, but callers may also test with "is null".
            return strong == null ? null : strong;
        }
        set
        {
            strong = value;
            weak = null;
        }
    }

    public void MakeWeak()
    {
        if (strong is not null)
        {
            weak = new WeakReference<EngineObject>(strong);
            strong = null;
        }
    }
}
