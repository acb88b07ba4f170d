/*
 * Turns successive lists of touch points into fingers with a phase, a movement and a tap count,
 * matched by id. Update first drops the fingers already reported as ended, then updates the rest,
 * and adds new touches last so that they keep the phase Began until the next call. The last lifted
 * finger is remembered to count series of taps.
 */
namespace Engine;

/// <summary>Tracks the fingers from one reading to the next.</summary>
internal sealed class FingerSet
{
    /// <summary>A touch that begins within this time and distance of the last one counts as the next tap of a series.</summary>
    private const float MultiTapSeconds = 0.35f;
    private const float MultiTapDistance = 60f;

    private readonly List<Finger> fingers = [];
    private Finger lastLifted;
    /// <summary>
    /// Makes the elapsed time infinite before any finger was lifted, so the first touch gets a tap
    /// count of 1.
    /// </summary>
    private float lastLiftedAt = float.NegativeInfinity;

    public IReadOnlyList<Finger> All => fingers;

    public void Update(List<TouchPoint> touches, float now)
    {
        for (int i = fingers.Count - 1; i >= 0; i--)
        {
            if (fingers[i].HasEnded)
            {
                fingers.RemoveAt(i);
            }
        }
        for (int i = 0; i < fingers.Count; i++)
        {
            Finger finger = fingers[i];
            if (Find(touches, finger.Id) is { } touch)
            {
                Vector2 delta = touch.Position - finger.Position;
                FingerPhase phase = touch.IsCancelled ? FingerPhase.Cancelled : delta == Vector2.Zero ? FingerPhase.Stationary : FingerPhase.Moved;
                fingers[i] = finger with { Position = touch.Position, Delta = delta, Phase = phase };
            }
            else
            {
                // A missing touch means the finger was lifted. Cancelled touches don't come here,
                // so they can't continue a series of taps.
                fingers[i] = lastLifted = finger with { Delta = Vector2.Zero, Phase = FingerPhase.Ended };
                lastLiftedAt = now;
            }
        }
        foreach (TouchPoint touch in touches)
        {
            if (!touch.IsCancelled && !IsKnown(touch.Id))
            {
                // Time and distance count from where the last finger was lifted: after a first tap
                // lifted at 2.0, a touch at 2.3 and 40 units away gets a tap count of 2.
                bool isSeries = now - lastLiftedAt < MultiTapSeconds && Vector2.Distance(touch.Position, lastLifted.Position) < MultiTapDistance;
                fingers.Add(new Finger(touch.Id, touch.Position, Vector2.Zero, FingerPhase.Began, isSeries ? lastLifted.TapCount + 1 : 1));
            }
        }
    }

    private static TouchPoint? Find(List<TouchPoint> touches, int id)
    {
        foreach (TouchPoint touch in touches)
        {
            if (touch.Id == id)
            {
                return touch;
            }
        }
        return null;
    }

    private bool IsKnown(int id)
    {
        foreach (Finger finger in fingers)
        {
            if (finger.Id == id)
            {
                return true;
            }
        }
        return false;
    }
}
