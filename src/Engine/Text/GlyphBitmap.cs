namespace Engine;

/// <summary>How much of each pixel a glyph covers, with rows from the top, and the offset of its lower left pixel from the glyph's origin.</summary>
internal sealed record GlyphBitmap(int Left, int Bottom, int Width, int Height, byte[] Pixels)
{
    /// <summary>Radius below which the glyph is thickened pixel by pixel; a disc of pixels would blur its edges.</summary>
    private const float SmallRadius = 2f;

    /// <summary>Returns the glyph thickened on all sides, with round corners; for outlines and bold letters.</summary>
    public GlyphBitmap Thicken(float radius)
    {
        if (radius <= 0f || Width == 0)
        {
            return this;
        }
        if (radius < SmallRadius)
        {
            return radius <= 1f ? Grow(radius) : Grow(1f).Grow(radius - 1f);
        }
        int reach = (int)MathF.Ceiling(radius);
        int width = Width + (2 * reach);
        int height = Height + (2 * reach);
        var thickened = new byte[width * height];
        for (int down = -reach; down <= reach; down++)
        {
            for (int across = -reach; across <= reach; across++)
            {
                float coverage = Math.Clamp(radius + 1f - MathF.Sqrt((down * down) + (across * across)), 0f, 1f);
                if (coverage > 0f)
                {
                    Stamp(thickened, width, across + reach, down + reach, (byte)(coverage * 255f));
                }
            }
        }
        return new GlyphBitmap(Left - reach, Bottom - reach, width, height, thickened);
    }

    /// <summary>Adds a border of up to one pixel: each pixel gets a fraction of its strongest neighbour.</summary>
    private GlyphBitmap Grow(float strength)
    {
        int width = Width + 2;
        int height = Height + 2;
        var thickened = new byte[width * height];
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                int strongestNeighbour = Math.Max(Math.Max(GetPixel(x - 2, y - 1), GetPixel(x, y - 1)), Math.Max(GetPixel(x - 1, y - 2), GetPixel(x - 1, y)));
                thickened[(y * width) + x] = (byte)Math.Min(255f, GetPixel(x - 1, y - 1) + (strongestNeighbour * strength));
            }
        }
        return new GlyphBitmap(Left - 1, Bottom - 1, width, height, thickened);
    }

    private int GetPixel(int x, int y) => x >= 0 && x < Width && y >= 0 && y < Height ? Pixels[(y * Width) + x] : 0;

    /// <summary>Draws the glyph into a larger image, with its coverage capped at a limit. Each pixel of the image keeps the higher of both values.</summary>
    private void Stamp(byte[] target, int stride, int x, int y, byte limit)
    {
        var limits = new Vector<byte>(limit);
        for (int row = 0; row < Height; row++)
        {
            ReadOnlySpan<byte> sourceRow = Pixels.AsSpan(row * Width, Width);
            Span<byte> targetRow = target.AsSpan(((y + row) * stride) + x, Width);
            int i = 0;
            for (; i <= Width - Vector<byte>.Count; i += Vector<byte>.Count)
            {
                Vector.Max(Vector.Min(new Vector<byte>(sourceRow[i..]), limits), new Vector<byte>(targetRow[i..])).CopyTo(targetRow[i..]);
            }
            for (; i < Width; i++)
            {
                targetRow[i] = Math.Max(targetRow[i], Math.Min(sourceRow[i], limit));
            }
        }
    }
}
