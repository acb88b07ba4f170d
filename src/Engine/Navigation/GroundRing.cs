namespace Engine;

/// <summary>Draws a ring on the ground around its object, over hills and steps. If there is no ground below, nothing is drawn.</summary>
public sealed class GroundRing : WorldRenderer
{
    /// <summary>
    /// How far below the object the ground is searched, and at most how far above it. For a small ring the search begins lower, so
    /// that it doesn't climb onto roofs.
    /// </summary>
    private const float MaxSearchDistance = 3f;

    /// <summary>Height of the ring above the ground.</summary>
    private const float HeightAboveGround = 0.04f;

    private readonly List<int> triangles = [];

    /// <summary>Distance from the centre to the outer edge, in world units.</summary>
    [Authored]
    public float Radius { get; set; } = 1f;

    /// <summary>Width of the ring in world units. If it exceeds the radius, the ring is a filled spot, such as a shadow.</summary>
    [Authored]
    public float Width { get; set; } = 0.12f;

    public override Bounds Bounds
    {
        get
        {
            Vector3 extents = IsScaledToZero ? Vector3.Zero : new Vector3(Radius, MaxSearchDistance, Radius);
            return new Bounds(Transform.Position - extents, Transform.Position + extents);
        }
    }

    /// <summary>Draws the ring with four vertices per spoke: two for the ring itself, and one for the soft edge on each side.</summary>
    internal override void DrawTransparent(DrawPass pass, float pixelsPerUnit)
    {
        if (FindGroundHeight(Transform.Position) is not { } centerHeight)
        {
            return;
        }
        int spokes = Math.Clamp((int)(Radius * 32f), 24, 128);
        triangles.Clear();
        for (int i = 0; i < spokes; i++)
        {
            for (int band = 0; band < 3; band++)
            {
                int here = (i * 4) + band;
                int next = ((i + 1) % spokes * 4) + band;
                triangles.AddRange([here, here + 1, next + 1, here, next + 1, next]);
            }
        }
        Span<Vertex> vertices = pass.Reserve(spokes * 4, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangles), null, BlendMode.Normal, null);
        uint ringColor = Color.ToRgba32();
        uint clearColor = Color.WithAlpha(0f).ToRgba32();
        for (int i = 0; i < spokes; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / spokes);
            var spoke = new Vector3(sin, 0f, cos);
            float innerRadius = Math.Max(0f, Radius - (Width * 0.75f));
            Vector3 inner = OnGround(spoke * innerRadius, centerHeight);
            Vector3 outer = OnGround(spoke * Math.Max(0f, Radius - (Width * 0.25f)), centerHeight);
            Vector3 edge = spoke * (Width * 0.25f);
            vertices[i * 4] = new Vertex(inner - (spoke * Math.Min(innerRadius, Width * 0.25f)), default, clearColor);
            vertices[(i * 4) + 1] = new Vertex(inner, default, ringColor);
            vertices[(i * 4) + 2] = new Vertex(outer, default, ringColor);
            vertices[(i * 4) + 3] = new Vertex(outer + edge, default, clearColor);
        }
    }

    /// <summary>Returns a point of the ring on the ground. Beyond a ledge it stays at the height of the ring's centre instead of hanging down.</summary>
    private Vector3 OnGround(Vector3 spoke, float centerHeight)
    {
        Vector3 point = Transform.Position + spoke;
        float height = spoke != Vector3.Zero && FindGroundHeight(point) is { } found && found > centerHeight - Radius - 0.1f ? found : centerHeight;
        return point with { Y = height + HeightAboveGround };
    }

    private float? FindGroundHeight(Vector3 point)
    {
        float searchHeight = Math.Min(MaxSearchDistance, Radius + 0.4f);
        return NavGrid.FindGround(point + new Vector3(0f, searchHeight, 0f), searchHeight + MaxSearchDistance, out RayHit ground) ? ground.Point.Y : null;
    }
}
