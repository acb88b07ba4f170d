namespace Engine;

/// <summary>Leaves a band behind its object, which faces the camera and vanishes after a while.</summary>
public sealed class TrailRenderer : SurfaceRenderer
{
    /// <summary>Seconds after which a piece of the trail has vanished.</summary>
    [Authored]
    public float Lifetime { get; set; } = 1f;

    /// <summary>The width at the object.</summary>
    [Authored]
    public float StartWidth { get; set; } = 1f;

    /// <summary>The width where it vanishes.</summary>
    [Authored]
    public float EndWidth { get; set; } = 1f;

    /// <summary>The colour at the object.</summary>
    [Authored]
    public Color StartColor { get; set; } = Color.White;

    /// <summary>The colour where it vanishes.</summary>
    [Authored]
    public Color EndColor { get; set; } = Color.White;

    public override Bounds Bounds => new(Transform.Position, Transform.Position);

    /// <summary>Lets all of the trail vanish at once.</summary>
    public void Clear()
    {
    }

    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
    }
}
