namespace Engine;

/// <summary>What a finger did since the last frame.</summary>
public enum FingerPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>The device cancelled the touch; it must have no effect.</summary>
    Cancelled,
}

/// <summary>A finger on the screen, in canvas units. It is reported for the last time in the frame in which it ended or was cancelled.</summary>
public readonly record struct Finger(int Id, Vector2 Position, Vector2 Delta, FingerPhase Phase, int TapCount)
{
    public bool HasEnded => Phase is FingerPhase.Ended or FingerPhase.Cancelled;
}
