namespace Engine;

/// <summary>Shows a line through points, as a band that faces the camera.</summary>
public sealed class LineRenderer : SurfaceRenderer
{
    /// <summary>The points in the world, in their order.</summary>
    public List<Vector3> Points { get; } = [];

    /// <summary>The width at the first point.</summary>
    [Authored]
    public float StartWidth { get; set; } = 1f;

    /// <summary>The width at the last point.</summary>
    [Authored]
    public float EndWidth { get; set; } = 1f;

    /// <summary>The colour at the first point.</summary>
    [Authored]
    public Color StartColor { get; set; } = Color.White;

    /// <summary>The colour at the last point.</summary>
    [Authored]
    public Color EndColor { get; set; } = Color.White;

    public override Bounds Bounds => new(Transform.Position, Transform.Position);

    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
    }
}
