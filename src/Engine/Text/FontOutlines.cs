using StbTrueTypeSharp;

namespace Engine;

/// <summary>Reads measures and glyphs out of a TrueType file.</summary>
internal sealed unsafe class FontOutlines : IDisposable
{
    private const float SmallestLineHeight = 1.2f;

    /// <summary>
    /// Glyphs are drawn this much larger first. Where parts of a letter overlap, as in the L of some fonts, the edges are covered
    /// twice and would stand out as a bar across the stem.
    /// </summary>
    private const int Fineness = 4;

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
        float scale = unit * pixelSize * Fineness;
        int left;
        int top;
        int right;
        int bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift * Fineness, 0f, &left, &top, &right, &bottom);
        int fineWidth = right - left;
        int fineHeight = bottom - top;
        if (fineWidth <= 0 || fineHeight <= 0)
        {
            return new GlyphBitmap(0, 0, 0, 0, []);
        }
        var fine = new byte[fineWidth * fineHeight];
        fixed (byte* output = fine)
        {
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(info, output, fineWidth, fineHeight, fineWidth, scale, scale, shift * Fineness, 0f, glyph);
        }
        return Shrink(fine, fineWidth, left, top);
    }

    /// <summary>Each pixel becomes the mean of the fine pixels within it.</summary>
    private static GlyphBitmap Shrink(byte[] fine, int fineWidth, int fineLeft, int fineTop)
    {
        int fineHeight = fine.Length / fineWidth;
        int left = (int)MathF.Floor((float)fineLeft / Fineness);
        int top = (int)MathF.Floor((float)fineTop / Fineness);
        int width = (int)MathF.Ceiling((float)(fineLeft + fineWidth) / Fineness) - left;
        int height = (int)MathF.Ceiling((float)(fineTop + fineHeight) / Fineness) - top;
        var sums = new int[width * height];
        for (int y = 0; y < fineHeight; y++)
        {
            int row = (fineTop + y - (top * Fineness)) / Fineness * width;
            for (int x = 0; x < fineWidth; x++)
            {
                sums[row + ((fineLeft + x - (left * Fineness)) / Fineness)] += fine[(y * fineWidth) + x];
            }
        }
        return new GlyphBitmap(left, -(top + height), width, height, Array.ConvertAll(sums, sum => (byte)(sum / (Fineness * Fineness))));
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
