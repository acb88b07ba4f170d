namespace Engine;

/// <summary>Shows a ring that lies on the ground around its object, over hills and steps. Where there is none below, nothing is seen.</summary>
public sealed class GroundRing : WorldRenderer
{
    /// <summary>How far below the object ground is looked for, and how far above it where the ring is wide: a small one must not climb onto roofs.</summary>
    private const float Reach = 3f;

    /// <summary>How far the ring lies above the ground.</summary>
    private const float Lift = 0.04f;

    private readonly List<int> triangles = [];

    /// <summary>From the middle to the outer edge, in the world.</summary>
    [Authored]
    public float Radius { get; set; } = 1f;

    /// <summary>One that is wider than its radius is a spot, such as a shadow.</summary>
    [Authored]
    public float Width { get; set; } = 0.12f;

    public override Bounds Bounds
    {
        get
        {
            Vector3 reach = IsShrunk ? Vector3.Zero : new Vector3(Radius, Reach, Radius);
            return new Bounds(Transform.Position - reach, Transform.Position + reach);
        }
    }

    /// <summary>Each spoke has four corners: the ring itself, and a soft edge on both sides.</summary>
    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
        if (HeightAt(Transform.Position) is not { } middle)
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
        Span<Vertex> room = pass.Open(spokes * 4, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangles), null, BlendMode.Normal, null);
        uint full = Color.ToRgba32();
        uint none = Color.WithAlpha(0f).ToRgba32();
        for (int i = 0; i < spokes; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / spokes);
            var way = new Vector3(sin, 0f, cos);
            float within = Math.Max(0f, Radius - (Width * 0.75f));
            Vector3 inner = OnGround(way * within, middle);
            Vector3 outer = OnGround(way * Math.Max(0f, Radius - (Width * 0.25f)), middle);
            Vector3 edge = way * (Width * 0.25f);
            room[i * 4] = new Vertex(inner - (way * Math.Min(within, Width * 0.25f)), default, none);
            room[(i * 4) + 1] = new Vertex(inner, default, full);
            room[(i * 4) + 2] = new Vertex(outer, default, full);
            room[(i * 4) + 3] = new Vertex(outer + edge, default, none);
        }
    }

    /// <summary>Beyond a ledge the ring goes on at the height of its middle, instead of hanging down.</summary>
    private Vector3 OnGround(Vector3 way, float middle)
    {
        Vector3 place = Transform.Position + way;
        float height = way != Vector3.Zero && HeightAt(place) is { } found && found > middle - Radius - 0.1f ? found : middle;
        return place with { Y = height + Lift };
    }

    private float? HeightAt(Vector3 place)
    {
        float above = Math.Min(Reach, Radius + 0.4f);
        return NavGrid.FindGround(place + new Vector3(0f, above, 0f), above + Reach, out RayHit ground) ? ground.Point.Y : null;
    }
}
