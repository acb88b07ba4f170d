namespace Engine;

/// <summary>Leaves a band behind its object. The band begins at the object, faces the camera and disappears after a while.</summary>
public sealed class TrailRenderer : BandRenderer
{
    private readonly List<TrailPoint> trailPoints = [];

    private readonly record struct TrailPoint(Vector3 Position, float Time);

    /// <summary>Seconds after which a piece of the trail has disappeared.</summary>
    [Authored]
    public float Lifetime { get; set; } = 1f;

    /// <summary>Distance that the object moves from one point of the trail to the next.</summary>
    [Authored]
    public float StepLength { get; set; } = 0.1f;

    /// <summary>Removes the whole trail at once, for example before the object is moved to another place.</summary>
    public void Clear() => trailPoints.Clear();

    protected override void OnLateFrame()
    {
        float time = Runtime.Current.Time.Now;
        Vector3 position = Transform.Position;
        if (trailPoints.Count == 0 || Vector3.DistanceSquared(trailPoints[^1].Position, position) >= StepLength * StepLength)
        {
            trailPoints.Add(new TrailPoint(position, time));
        }
        else if (trailPoints.Count == 1)
        {
            // The object hasn't moved away yet, so the trail begins now.
            trailPoints[0] = new TrailPoint(trailPoints[0].Position, time);
        }
        // Keep the first point that has expired: the trail ends on the way to it.
        while (trailPoints.Count > 1 && time - trailPoints[1].Time >= Lifetime)
        {
            trailPoints.RemoveAt(0);
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        base.OnEnabledChanged(on);
        Clear();
    }

    private protected override void Collect(List<BandPoint> band)
    {
        if (trailPoints.Count == 0)
        {
            return;
        }
        float time = Runtime.Current.Time.Now;
        band.Add(new BandPoint(Transform.Position, 0f));
        for (int i = trailPoints.Count - 1; i >= 0; i--)
        {
            float ageFraction = (time - trailPoints[i].Time) / Math.Max(Lifetime, 1e-6f);
            if (ageFraction < 1f)
            {
                band.Add(new BandPoint(trailPoints[i].Position, ageFraction));
                continue;
            }
            BandPoint previous = band[^1];
            band.Add(new BandPoint(Vector3.Lerp(previous.Position, trailPoints[i].Position, (1f - previous.Fraction) / (ageFraction - previous.Fraction)), 1f));
            return;
        }
    }
}
