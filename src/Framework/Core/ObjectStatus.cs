namespace Veltrix.Core;

/// <summary>Something that tells when it can be used.</summary>
public interface ObIStatus
{
    bool pIsReady { get; }
}

/// <summary>Tells whether the work with which an object begins is done. Whoever does this work sets it.</summary>
public class ObjectStatus : VlxBehaviour, ObIStatus
{
    private bool mReady;

    public bool pIsReady
    {
        get => mReady;
        set => mReady = value;
    }
}
