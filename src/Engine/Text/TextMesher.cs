namespace Engine;

/// <summary>The outline and shadow of a text.</summary>
internal readonly record struct TextEffects(Color OutlineColor, float OutlineWidth, Color ShadowColor, Vector2 ShadowOffset);

/// <summary>
/// Converts the layout of a text into triangles: first all shadows, then the outlines, then the letters, so that none covers a
/// neighbouring letter.
/// </summary>
internal static class TextMesher
{
    /// <summary>How much thicker bold letters are on each side, at font size 1.</summary>
    public const float BoldSpread = 0.02f;

    /// <summary>How far italic letters lean to the right, as a fraction of their height.</summary>
    private const float Slant = 0.2f;

    /// <summary>
    /// Letters smaller than this many pixels are placed at fractions of a pixel, with an image for each fraction, so that they are
    /// evenly spaced.
    /// </summary>
    private const float MaxSubpixelSize = 48f;

    /// <summary>Adds a text with its upper left corner at a point.</summary>
    public static void Build(GraphicMesh mesh, TextBlock text, Vector2 corner, Color color, in TextEffects effects, float pixelsPerUnit)
    {
        float outline = effects.OutlineColor.A > 0f ? effects.OutlineWidth : 0f;
        if (effects.ShadowColor.A > 0f && effects.ShadowOffset != Vector2.Zero)
        {
            Add(
                mesh,
                text,
                corner + effects.ShadowOffset,
                effects.ShadowColor.WithAlpha(effects.ShadowColor.A * color.A).ToRgba32(),
                outline,
                false,
                pixelsPerUnit);
        }
        if (outline > 0f)
        {
            Add(mesh, text, corner, effects.OutlineColor.WithAlpha(effects.OutlineColor.A * color.A).ToRgba32(), outline, false, pixelsPerUnit);
        }
        Add(mesh, text, corner, color.ToRgba32(), 0f, true, pixelsPerUnit);
    }

    private static void Add(GraphicMesh mesh, TextBlock text, Vector2 corner, uint color, float spread, bool isColored, float pixelsPerUnit)
    {
        GlyphAtlas atlas = Runtime.Current.Glyphs;
        foreach (ref readonly TextLine line in text.Lines)
        {
            float baseline = MathF.Round((corner.Y - line.Baseline) * pixelsPerUnit);
            foreach (ref readonly PlacedGlyph glyph in text.Glyphs[line.FirstGlyph..line.EndGlyph])
            {
                if (glyph.IsSpace)
                {
                    continue;
                }
                float size = MathF.Round(glyph.Look.Size * pixelsPerUnit * 4f) / 4f;
                float thickening = spread + (glyph.Look.IsBold ? glyph.Look.Size * BoldSpread : 0f);
                float pen = (corner.X + line.X + glyph.X) * pixelsPerUnit;
                float steps = size < MaxSubpixelSize ? 4f : 1f;
                pen = MathF.Round(pen * steps) / steps;
                float pixel = MathF.Floor(pen);
                GlyphImage image = atlas.GetImage(glyph.Font, glyph.Glyph, size, MathF.Round(thickening * pixelsPerUnit * 4f) / 4f, pen - pixel);
                if (!image.IsEmpty)
                {
                    uint glyphColor = isColored && glyph.Look.Color is { } own ? MultiplyAlpha(own, color) : color;
                    Add(mesh, image, new Vector2(pixel, baseline), glyph.Look.IsItalic, glyphColor, pixelsPerUnit, atlas.Texture);
                }
            }
        }
    }

    private static void Add(GraphicMesh mesh, GlyphImage image, Vector2 origin, bool isItalic, uint color, float pixelsPerUnit, Texture texture)
    {
        Vector2 min = (origin + image.Offset) / pixelsPerUnit;
        Vector2 max = (origin + image.Offset + image.Area.Size) / pixelsPerUnit;
        Vector2 scale = Vector2.One / new Vector2(texture.Width, texture.Height);
        var uv = Rect.FromCorners(image.Area.Min * scale, image.Area.Max * scale);
        float low = isItalic ? image.Offset.Y / pixelsPerUnit * Slant : 0f;
        float high = isItalic ? (image.Offset.Y + image.Area.Height) / pixelsPerUnit * Slant : 0f;
        mesh.AddQuad(
            new Vector2(min.X + low, min.Y), new Vector2(min.X + high, max.Y), new Vector2(max.X + high, max.Y), new Vector2(max.X + low, min.Y), uv, color);
    }

    /// <summary>Multiplies the opacity of a tag's colour by that of the text.</summary>
    private static uint MultiplyAlpha(uint color, uint text) => (color & 0xFFFFFF) | (((color >> 24) * (text >> 24) / 255) << 24);
}
