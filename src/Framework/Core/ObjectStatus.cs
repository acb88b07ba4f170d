namespace Veltrix.Core;

/// <summary>An object that tells whether it is ready for use.</summary>
public interface ObIStatus
{
    bool pIsReady { get; }
}

/// <summary>Tells whether an object has finished its initial work, such as loading. The code that does this work sets it.</summary>
public class ObjectStatus : VlxBehaviour, ObIStatus
{
    private bool mReady;

    public bool pIsReady
    {
        get => mReady;
        set => mReady = value;
    }
}
