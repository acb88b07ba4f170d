namespace Engine;

/// <summary>Leaves a band behind its object, which faces the camera and vanishes after a while. It starts at the object.</summary>
public sealed class TrailRenderer : BandRenderer
{
    private readonly List<Step> steps = [];

    private readonly record struct Step(Vector3 Place, float Time);

    /// <summary>Seconds after which a piece of the trail has vanished.</summary>
    [Authored]
    public float Lifetime { get; set; } = 1f;

    /// <summary>How far the object moves from one corner of the trail to the next.</summary>
    [Authored]
    public float StepLength { get; set; } = 0.1f;

    /// <summary>Lets all of the trail vanish at once, also before the object is put elsewhere.</summary>
    public void Clear() => steps.Clear();

    protected override void OnLateFrame()
    {
        float time = Runtime.Current.Time.Now;
        Vector3 place = Transform.Position;
        if (steps.Count == 0 || Vector3.DistanceSquared(steps[^1].Place, place) >= StepLength * StepLength)
        {
            steps.Add(new Step(place, time));
        }
        else if (steps.Count == 1)
        {
            // It has not set out yet.
            steps[0] = new Step(steps[0].Place, time);
        }
        // The first step that has vanished stays: the trail ends on the way to it.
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
                band.Add(new BandPoint(steps[i].Place, share));
                continue;
            }
            BandPoint before = band[^1];
            band.Add(new BandPoint(Vector3.Lerp(before.Place, steps[i].Place, (1f - before.Share) / (share - before.Share)), 1f));
            return;
        }
    }
}
