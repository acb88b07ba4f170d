namespace Engine;

/// <summary>Base of renderers that draw a band along points in the world. The band always faces the camera.</summary>
public abstract class BandRenderer : SurfaceRenderer
{
    private readonly List<BandPoint> points = [];
    private readonly List<int> triangles = [];

    private protected BandRenderer()
    {
    }

    /// <summary>A point of the band, and its position along the band: 0 at the start, 1 at the end.</summary>
    private protected readonly record struct BandPoint(Vector3 Position, float Fraction);

    [Authored]
    public float StartWidth { get; set; } = 1f;

    [Authored]
    public float EndWidth { get; set; } = 1f;

    [Authored]
    public Color StartColor { get; set; } = Color.White;

    [Authored]
    public Color EndColor { get; set; } = Color.White;

    public override Bounds Bounds
    {
        get
        {
            points.Clear();
            Collect(points);
            if (points.Count < 2 || IsScaledToZero)
            {
                return new Bounds(Transform.Position, Transform.Position);
            }
            var margin = new Vector3(Math.Max(StartWidth, EndWidth) / 2f);
            var all = new Bounds(points[0].Position, points[0].Position);
            foreach (BandPoint point in points)
            {
                all = all.Union(new Bounds(point.Position, point.Position));
            }
            return new Bounds(all.Min - margin, all.Max + margin);
        }
    }

    internal override void DrawOpaque(DrawPass pass) => Draw(pass, isOpaque: true);

    /// <summary>Draws the points that were collected when the camera read the bounds.</summary>
    internal override void DrawTransparent(DrawPass pass, float pixelsPerUnit) => Draw(pass, isOpaque: false);

    /// <summary>Adds the points of the band to the list, from the start to the end.</summary>
    private protected abstract void Collect(List<BandPoint> band);

    private void Draw(DrawPass pass, bool isOpaque)
    {
        for (int i = 0; i < Math.Max(Materials.Count, 1); i++)
        {
            if (GetMaterial(i) is var material && material.IsOpaque == isOpaque && points.Count > 1)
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
        ReadOnlySpan<int> indices = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangles)[..((points.Count - 1) * 6)];
        Span<Vertex> vertices = pass.Reserve(points.Count * 2, indices, look.Texture, look.Blend, null);
        var eye = new Vector3(pass.Eye.X, pass.Eye.Y, pass.Eye.Z);
        for (int i = 0; i < points.Count; i++)
        {
            BandPoint point = points[i];
            // For an orthographic camera, W is 0 and Eye is the direction towards the viewer.
            Vector3 across = Vector3.Cross(GetDirection(i), eye - (point.Position * pass.Eye.W));
            float length = across.Length();
            across *= length > 1e-9f ? float.Lerp(StartWidth, EndWidth, point.Fraction) / (2f * length) : 0f;
            uint color = (Color.Lerp(StartColor, EndColor, point.Fraction) * Color * look.Color).ToRgba32();
            var repeats = new Vector2(look.TextureTransform.X, look.TextureTransform.Y);
            var shift = new Vector2(look.TextureTransform.Z, look.TextureTransform.W);
            vertices[i * 2] = new Vertex(point.Position - across, (new Vector2(point.Fraction, 0f) * repeats) + shift, color);
            vertices[(i * 2) + 1] = new Vertex(point.Position + across, (new Vector2(point.Fraction, 1f) * repeats) + shift, color);
        }
    }

    /// <summary>Returns the direction of the band at a point, from the previous point to the next. If the end meets the start, the band is a ring.</summary>
    private Vector3 GetDirection(int index)
    {
        int last = points.Count - 1;
        bool isRing = last > 2 && Vector3.DistanceSquared(points[0].Position, points[last].Position) < 1e-8f;
        int before = index > 0 ? index - 1 : isRing ? last - 1 : 0;
        int after = index < last ? index + 1 : isRing ? 1 : last;
        return points[after].Position - points[before].Position;
    }
}
