using StbTrueTypeSharp;

namespace Engine;

/// <summary>Reads measures and glyphs out of a TrueType file.</summary>
internal sealed unsafe class FontOutlines : IDisposable
{
    private const float SmallestLineHeight = 1.2f;

    private readonly StbTrueType.stbtt_fontinfo info;
    private readonly float unit;
    private bool isDisposed;

    public FontOutlines(string name, byte[] file)
    {
        info = (file.Length > 12 ? StbTrueType.CreateFont(file, 0) : null)
            ?? throw new InvalidOperationException($"The font \"{name}\" is no TrueType file that can be read; replace it by a .ttf file.");
        unit = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, 1f);
        Ascent = Reach('\u00C9', isUp: true);
        Descent = Reach('j', isUp: false);
        LineHeight = Math.Max(Ascent + Descent, SmallestLineHeight);
    }

    public float Ascent { get; }

    public float Descent { get; }

    public float LineHeight { get; }

    public int FindGlyph(int character) => isDisposed ? 0 : StbTrueType.stbtt_FindGlyphIndex(info, character);

    public float Advance(int glyph)
    {
        int advance = 0;
        int bearing;
        if (!isDisposed)
        {
            StbTrueType.stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        }
        return advance * unit;
    }

    public float Kerning(int before, int glyph) => isDisposed ? 0f : StbTrueType.stbtt_GetGlyphKernAdvance(info, before, glyph) * unit;

    /// <summary>Draws a glyph with its origin a part of a pixel from the left edge of a pixel.</summary>
    public GlyphBitmap Draw(int glyph, float pixelSize, float shift)
    {
        if (isDisposed)
        {
            return new GlyphBitmap(0, 0, 0, 0, []);
        }
        float scale = unit * pixelSize;
        int left;
        int top;
        int right;
        int bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift, 0f, &left, &top, &right, &bottom);
        int width = right - left;
        int height = bottom - top;
        if (width <= 0 || height <= 0)
        {
            return new GlyphBitmap(0, 0, 0, 0, []);
        }
        var pixels = new byte[width * height];
        fixed (byte* output = pixels)
        {
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(info, output, width, height, width, scale, scale, shift, 0f, glyph);
        }
        return new GlyphBitmap(left, -bottom, width, height, pixels);
    }

    /// <summary>
    /// How far a letter reaches up or down. The file's own figures leave room for the marks of all scripts, and would part the
    /// lines of a text too much.
    /// </summary>
    private float Reach(char letter, bool isUp)
    {
        int left;
        int bottom;
        int right;
        int top;
        if (FindGlyph(letter) is var glyph and not 0 && StbTrueType.stbtt_GetGlyphBox(info, glyph, &left, &bottom, &right, &top) != 0)
        {
            return (isUp ? top : -bottom) * unit;
        }
        int ascent;
        int descent;
        int gap;
        StbTrueType.stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        return (isUp ? ascent : -descent) * unit;
    }

    public void Dispose()
    {
        if (!isDisposed)
        {
            isDisposed = true;
            info.Dispose();
        }
    }
}
