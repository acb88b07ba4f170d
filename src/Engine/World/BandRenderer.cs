namespace Engine;

/// <summary>Base of what shows a band along points in the world; it faces the camera, whatever its way.</summary>
public abstract class BandRenderer : SurfaceRenderer
{
    private readonly List<BandPoint> points = [];
    private readonly List<int> triangles = [];

    private protected BandRenderer()
    {
    }

    /// <summary>A point of the band, and how far it is from the start to the end: from 0 to 1.</summary>
    private protected readonly record struct BandPoint(Vector3 Place, float Share);

    /// <summary>The width where it starts.</summary>
    [Authored]
    public float StartWidth { get; set; } = 1f;

    /// <summary>The width where it ends.</summary>
    [Authored]
    public float EndWidth { get; set; } = 1f;

    /// <summary>The colour where it starts.</summary>
    [Authored]
    public Color StartColor { get; set; } = Color.White;

    /// <summary>The colour where it ends.</summary>
    [Authored]
    public Color EndColor { get; set; } = Color.White;

    public override Bounds Bounds
    {
        get
        {
            points.Clear();
            Collect(points);
            if (points.Count < 2 || IsShrunk)
            {
                return new Bounds(Transform.Position, Transform.Position);
            }
            var reach = new Vector3(Math.Max(StartWidth, EndWidth) / 2f);
            var all = new Bounds(points[0].Place, points[0].Place);
            foreach (BandPoint point in points)
            {
                all = all.With(new Bounds(point.Place, point.Place));
            }
            return new Bounds(all.Min - reach, all.Max + reach);
        }
    }

    internal override void DrawSolids(DrawPass pass) => Draw(pass, solids: true);

    /// <summary>Draws the points that were collected when the camera asked for the bounds.</summary>
    internal override void Draw(DrawPass pass, float pixelsPerUnit) => Draw(pass, solids: false);

    /// <summary>Fills the list from the start to the end.</summary>
    private protected abstract void Collect(List<BandPoint> band);

    private void Draw(DrawPass pass, bool solids)
    {
        for (int i = 0; i < Math.Max(Materials.Count, 1); i++)
        {
            if (MaterialAt(i) is var material && material.IsSolid == solids && points.Count > 1)
            {
                Draw(pass, material.Look);
            }
        }
    }

    private void Draw(DrawPass pass, SurfaceLook look)
    {
        for (int i = triangles.Count / 6; i < points.Count - 1; i++)
        {
            triangles.AddRange([i * 2, (i * 2) + 1, (i * 2) + 2, (i * 2) + 1, (i * 2) + 3, (i * 2) + 2]);
        }
        ReadOnlySpan<int> used = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangles)[..((points.Count - 1) * 6)];
        Span<Vertex> room = pass.Open(points.Count * 2, used, look.Texture, look.Blend, null);
        var eye = new Vector3(pass.Eye.X, pass.Eye.Y, pass.Eye.Z);
        for (int i = 0; i < points.Count; i++)
        {
            BandPoint point = points[i];
            Vector3 across = Vector3.Cross(WayAt(i), eye - (point.Place * pass.Eye.W));
            float length = across.Length();
            across *= length > 1e-9f ? float.Lerp(StartWidth, EndWidth, point.Share) / (2f * length) : 0f;
            uint color = (Color.Lerp(StartColor, EndColor, point.Share) * Color * look.Color).ToRgba32();
            var repeats = new Vector2(look.Spread.X, look.Spread.Y);
            var shift = new Vector2(look.Spread.Z, look.Spread.W);
            room[i * 2] = new Vertex(point.Place - across, (new Vector2(point.Share, 0f) * repeats) + shift, color);
            room[(i * 2) + 1] = new Vertex(point.Place + across, (new Vector2(point.Share, 1f) * repeats) + shift, color);
        }
    }

    /// <summary>The way of the band at a point, between those to its neighbours. Where the end meets the start, it goes on round.</summary>
    private Vector3 WayAt(int index)
    {
        int last = points.Count - 1;
        bool isRing = last > 2 && Vector3.DistanceSquared(points[0].Place, points[last].Place) < 1e-8f;
        int before = index > 0 ? index - 1 : isRing ? last - 1 : 0;
        int after = index < last ? index + 1 : isRing ? 1 : last;
        return points[after].Place - points[before].Place;
    }
}
