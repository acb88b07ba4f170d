namespace Engine;

/// <summary>Leaves a band behind its object. The band begins at the object, faces the camera and disappears after a while.</summary>
public sealed class TrailRenderer : BandRenderer
{
    private readonly List<Step> steps = [];

    private readonly record struct Step(Vector3 Position, float Time);

    /// <summary>Seconds after which a piece of the trail has disappeared.</summary>
    [Authored]
    public float Lifetime { get; set; } = 1f;

    /// <summary>Distance that the object moves from one point of the trail to the next.</summary>
    [Authored]
    public float StepLength { get; set; } = 0.1f;

    /// <summary>Removes the whole trail at once, for example before the object is moved to another place.</summary>
    public void Clear() => steps.Clear();

    protected override void OnLateFrame()
    {
        float time = Runtime.Current.Time.Now;
        Vector3 position = Transform.Position;
        if (steps.Count == 0 || Vector3.DistanceSquared(steps[^1].Position, position) >= StepLength * StepLength)
        {
            steps.Add(new Step(position, time));
        }
        else if (steps.Count == 1)
        {
            // The object hasn't moved away yet, so the trail begins now.
            steps[0] = new Step(steps[0].Position, time);
        }
        // Keep the first point that has expired: the trail ends on the way to it.
        while (steps.Count > 1 && time - steps[1].Time >= Lifetime)
        {
            steps.RemoveAt(0);
        }
    }

    private protected override void OnSwitched(bool on)
    {
        base.OnSwitched(on);
        Clear();
    }

    private protected override void Collect(List<BandPoint> band)
    {
        if (steps.Count == 0)
        {
            return;
        }
        float time = Runtime.Current.Time.Now;
        band.Add(new BandPoint(Transform.Position, 0f));
        for (int i = steps.Count - 1; i >= 0; i--)
        {
            float share = (time - steps[i].Time) / Math.Max(Lifetime, 1e-6f);
            if (share < 1f)
            {
                band.Add(new BandPoint(steps[i].Position, share));
                continue;
            }
            BandPoint previous = band[^1];
            band.Add(new BandPoint(Vector3.Lerp(previous.Position, steps[i].Position, (1f - previous.Share) / (share - previous.Share)), 1f));
            return;
        }
    }
}
