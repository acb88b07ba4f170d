namespace Engine;

/// <summary>Shows a text in the world, at the object's position.</summary>
public sealed class WorldText : WorldRenderer
{
    /// <summary>Maximum height in pixels at which letters are drawn; larger ones are scaled up.</summary>
    private const float MaxLetterPixels = 400f;

    private readonly TextBlock block = new();
    private readonly GraphicMesh mesh = new();
    private (string, Font?, float, float, Alignment, Color, Color, float, float PixelsPerUnit, int) builtFor;
    private float lastResolution;

    [Authored]
    public string Text { get; set; } = "";

    [Authored]
    public Font? Font { get; set; }

    /// <summary>The font size in units of the object.</summary>
    [Authored]
    public float Size { get; set; } = 36f;

    /// <summary>The width at which lines are broken; 0 for no line breaks.</summary>
    [Authored]
    public float Width { get; set; }

    /// <summary>The side of the text that is at the object's position.</summary>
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
            Build(builtFor.PixelsPerUnit > 0f ? builtFor.PixelsPerUnit : 1f);
            return GetBounds(mesh.CalculateBounds(Matrix4x4.Identity), Transform.ToWorld);
        }
    }

    internal override void DrawTransparent(DrawPass pass, float pixelsPerUnit)
    {
        Matrix4x4 toWorld = Transform.ToWorld;
        float resolution = TextResolution.ChooseStableScale(ref lastResolution, pixelsPerUnit * TextResolution.GetVerticalScale(toWorld));
        Build(Math.Min(resolution, MaxLetterPixels / Math.Max(Size, 0.001f)));
        if (ElementPlane.IsUnrotated(toWorld) && ElementPlane.IsUnrotated(pass.ViewProjection))
        {
            toWorld *= Matrix4x4.CreateTranslation(OffsetToPixel(toWorld.Translation, pass));
        }
        mesh.CopyTo(pass.Reserve(mesh.VertexCount, mesh.Indices, Runtime.Current.Glyphs.Texture, BlendMode.Normal, null), toWorld, 1f);
    }

    /// <summary>
    /// Returns the offset in the world from a position to the nearest corner of a window pixel. Letters are sharp there, because they
    /// are drawn for whole pixels.
    /// </summary>
    private static Vector3 OffsetToPixel(Vector3 position, DrawPass pass)
    {
        var clipPoint = Vector4.Transform(position, pass.ViewProjection);
        Vector2 pixels = pass.Viewport.Size * Runtime.Current.Options.Display.PixelsPerUnit / 2f;
        Vector2 pixelPoint = new Vector2(clipPoint.X, clipPoint.Y) / clipPoint.W * pixels;
        Vector2 corner = Round(pixelPoint + pixels) - pixels;
        Vector2 offset = (corner - pixelPoint) * clipPoint.W / pixels;
        return new Vector3(offset.X / pass.ViewProjection.M11, offset.Y / pass.ViewProjection.M22, 0f);

        static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));
    }

    private void Build(float pixelsPerUnit)
    {
        Font? typeface = Font != null ? Font : Font.Default;
        var current = (Text, typeface, Size, Width, Align, Color, OutlineColor, OutlineWidth, pixelsPerUnit, Runtime.Current.Glyphs.Generation);
        if (current == builtFor)
        {
            return;
        }
        builtFor = current;
        mesh.Clear();
        if (typeface is null)
        {
            return;
        }
        float maxWidth = Width > 0f ? Width : float.PositiveInfinity;
        block.Layout(Text, new TextFormat(typeface, Size, 0f, Align, Width > 0f, false, true, 1f), new Vector2(maxWidth, float.PositiveInfinity));
        Vector2 extent = new(Width > 0f ? Width : block.Extent.X, block.Extent.Y);
        var corner = new Vector2(-extent.X * Align.GetFraction(0), extent.Y * Align.GetFraction(1));
        TextMesher.Build(mesh, block, corner, Color, new TextEffects(OutlineColor, OutlineWidth, default, default), pixelsPerUnit);
    }
}
