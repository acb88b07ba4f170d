namespace Engine;

/// <summary>What a finger did since the last frame.</summary>
public enum FingerPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>The device took the touch away; it means nothing.</summary>
    Cancelled,
}

/// <summary>A finger on the screen, in canvas units. Its last frame is the one in which it has ended or was cancelled.</summary>
public readonly record struct Finger(int Id, Vector2 Position, Vector2 Delta, FingerPhase Phase, int TapCount)
{
    public bool IsGone => Phase is FingerPhase.Ended or FingerPhase.Cancelled;
}
