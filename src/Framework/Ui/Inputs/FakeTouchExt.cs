namespace Veltrix.Inputs;

/// <summary>The state of a finger at a point in time.</summary>
public struct FakeTouchExt
{
    /// <summary>Whether the finger is not on the screen.</summary>
    public bool dirty;

    public float time;

    public int fingerId;
    public Vector2 position;
    public Vector2 deltaPosition;
    public float deltaTime;
    public int tapCount;

    /// <summary>Began, Moved (also for a finger that rests) or Ended.</summary>
    public FingerPhase phase;

    public FakeTouchExt(Finger finger)
    {
        time = Runtime.Current.Time.Now;
        fingerId = finger.Id;
        position = finger.Position;
        deltaPosition = finger.Delta;
        tapCount = finger.TapCount;
        phase = finger.Phase switch
        {
            FingerPhase.Cancelled => FingerPhase.Ended,
            FingerPhase.Stationary => FingerPhase.Moved,
            var other => other,
        };
    }
}
