using StbTrueTypeSharp;

namespace Engine;

/// <summary>Reads measures and glyphs from a TrueType file.</summary>
internal sealed unsafe class FontOutlines : IDisposable
{
    private const float MinLineHeight = 1.2f;

    /// <summary>
    /// Glyphs are first drawn larger by this factor. Otherwise, where parts of a letter overlap, as in the L of some fonts, the edges
    /// would be covered twice and look like a bar across the stem.
    /// </summary>
    private const int Oversampling = 4;

    private readonly StbTrueType.stbtt_fontinfo info;
    private readonly float unit;
    private bool isDisposed;

    public FontOutlines(string name, byte[] file)
    {
        info = (file.Length > 12 ? StbTrueType.CreateFont(file, 0) : null)
            ?? throw new InvalidOperationException($"The font \"{name}\" is no TrueType file that can be read; replace it by a .ttf file.");
        unit = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, 1f);
        Ascent = MeasureLetter('\u00C9', isUp: true);
        Descent = MeasureLetter('j', isUp: false);
        LineHeight = Math.Max(Ascent + Descent, MinLineHeight);
    }

    public float Ascent { get; }

    public float Descent { get; }

    public float LineHeight { get; }

    public int FindGlyph(int character) => isDisposed ? 0 : StbTrueType.stbtt_FindGlyphIndex(info, character);

    public float GetAdvance(int glyph)
    {
        int advance = 0;
        int bearing;
        if (!isDisposed)
        {
            StbTrueType.stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        }
        return advance * unit;
    }

    public float GetKerning(int previousGlyph, int glyph) => isDisposed ? 0f : StbTrueType.stbtt_GetGlyphKernAdvance(info, previousGlyph, glyph) * unit;

    /// <summary>Draws a glyph whose origin is a fraction of a pixel away from the left edge of a pixel.</summary>
    public GlyphBitmap Draw(int glyph, float pixelSize, float shift)
    {
        if (isDisposed)
        {
            return new GlyphBitmap(0, 0, 0, 0, []);
        }
        float scale = unit * pixelSize * Oversampling;
        int left;
        int top;
        int right;
        int bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift * Oversampling, 0f, &left, &top, &right, &bottom);
        int fineWidth = right - left;
        int fineHeight = bottom - top;
        if (fineWidth <= 0 || fineHeight <= 0)
        {
            return new GlyphBitmap(0, 0, 0, 0, []);
        }
        var finePixels = new byte[fineWidth * fineHeight];
        fixed (byte* output = finePixels)
        {
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(info, output, fineWidth, fineHeight, fineWidth, scale, scale, shift * Oversampling, 0f, glyph);
        }
        return Downsample(finePixels, fineWidth, left, top);
    }

    /// <summary>Reduces the image to its final size: each pixel becomes the mean of the fine pixels within it.</summary>
    private static GlyphBitmap Downsample(byte[] finePixels, int fineWidth, int fineLeft, int fineTop)
    {
        int fineHeight = finePixels.Length / fineWidth;
        int left = (int)MathF.Floor((float)fineLeft / Oversampling);
        int top = (int)MathF.Floor((float)fineTop / Oversampling);
        int width = (int)MathF.Ceiling((float)(fineLeft + fineWidth) / Oversampling) - left;
        int height = (int)MathF.Ceiling((float)(fineTop + fineHeight) / Oversampling) - top;
        var sums = new int[width * height];
        for (int y = 0; y < fineHeight; y++)
        {
            int row = (fineTop + y - (top * Oversampling)) / Oversampling * width;
            for (int x = 0; x < fineWidth; x++)
            {
                sums[row + ((fineLeft + x - (left * Oversampling)) / Oversampling)] += finePixels[(y * fineWidth) + x];
            }
        }
        return new GlyphBitmap(left, -(top + height), width, height, Array.ConvertAll(sums, sum => (byte)(sum / (Oversampling * Oversampling))));
    }

    /// <summary>
    /// Returns how far a letter reaches up or down. The file's own values leave room for the marks of all scripts, which would put
    /// the lines of a text too far apart.
    /// </summary>
    private float MeasureLetter(char letter, bool isUp)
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
