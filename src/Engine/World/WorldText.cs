namespace Engine;

/// <summary>Shows a text in the world, around the object's place.</summary>
public sealed class WorldText : WorldRenderer
{
    /// <summary>The highest letters that are made, in pixels; larger ones are enlarged.</summary>
    private const float MostPixels = 400f;

    private readonly TextBlock block = new();
    private readonly GraphicMesh mesh = new();
    private (string, Font?, float, float, Alignment, Color, Color, float, float PixelsPerUnit, int) built;
    private float sharpness;

    [Authored]
    public string Text { get; set; } = "";

    [Authored]
    public Font? Font { get; set; }

    /// <summary>The height of the letters in units of the object.</summary>
    [Authored]
    public float Size { get; set; } = 36f;

    /// <summary>Where lines are broken; 0 for nowhere.</summary>
    [Authored]
    public float Width { get; set; }

    /// <summary>The side of the text at which the object's place lies.</summary>
    [Authored]
    public Alignment Align { get; set; } = Alignment.Center;

    [Authored]
    public Color OutlineColor { get; set; } = Color.Black;

    [Authored]
    public float OutlineWidth { get; set; }

    public override Bounds Bounds
    {
        get
        {
            Build(built.PixelsPerUnit > 0f ? built.PixelsPerUnit : 1f);
            return BoundsOf(mesh.BoundsIn(Matrix4x4.Identity), Transform.ToWorld);
        }
    }

    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
        Matrix4x4 toWorld = Transform.ToWorld;
        float needed = Sharpness.Follow(ref sharpness, pixelsPerUnit * Sharpness.ScaleOf(toWorld));
        Build(Math.Min(needed, MostPixels / Math.Max(Size, 0.001f)));
        if (FlatPlace.IsUpright(toWorld) && FlatPlace.IsUpright(pass.ViewProjection))
        {
            toWorld *= Matrix4x4.CreateTranslation(WayToPixel(toWorld.Translation, pass));
        }
        mesh.CopyTo(pass.Open(mesh.VertexCount, mesh.Indices, Runtime.Current.Glyphs.Texture, BlendMode.Normal, null), toWorld, 1f);
    }

    /// <summary>The way in the world from a place to the nearest corner of the window's pixels; letters made for them stay crisp there.</summary>
    private static Vector3 WayToPixel(Vector3 place, DrawPass pass)
    {
        var seen = Vector4.Transform(place, pass.ViewProjection);
        Vector2 pixels = pass.Viewport.Size * Runtime.Current.Options.Display.PixelsPerUnit / 2f;
        Vector2 at = new Vector2(seen.X, seen.Y) / seen.W * pixels;
        Vector2 corner = Round(at + pixels) - pixels;
        Vector2 way = (corner - at) * seen.W / pixels;
        return new Vector3(way.X / pass.ViewProjection.M11, way.Y / pass.ViewProjection.M22, 0f);

        static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));
    }

    private void Build(float pixelsPerUnit)
    {
        Font? typeface = Font != null ? Font : Font.Default;
        var wanted = (Text, typeface, Size, Width, Align, Color, OutlineColor, OutlineWidth, pixelsPerUnit, Runtime.Current.Glyphs.Generation);
        if (wanted == built)
        {
            return;
        }
        built = wanted;
        mesh.Clear();
        if (typeface is null)
        {
            return;
        }
        float room = Width > 0f ? Width : float.PositiveInfinity;
        block.Lay(Text, new TextFormat(typeface, Size, 0f, Align, Width > 0f, false, true, 1f), new Vector2(room, float.PositiveInfinity));
        Vector2 extent = new(Width > 0f ? Width : block.Extent.X, block.Extent.Y);
        var corner = new Vector2(-extent.X * ((int)Align % 3) / 2f, extent.Y * ((int)Align / 3) / 2f);
        TextMesher.Build(mesh, block, corner, Color, new TextEffects(OutlineColor, OutlineWidth, default, default), pixelsPerUnit);
    }
}
