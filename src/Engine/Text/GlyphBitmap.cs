namespace Engine;

/// <summary>How much of each pixel a glyph covers, rows from the top, and where its lower left pixel lies from the glyph's origin.</summary>
internal sealed record GlyphBitmap(int Left, int Bottom, int Width, int Height, byte[] Pixels)
{
    /// <summary>Below it a disc of pixels would blur the edges.</summary>
    private const float SmallRadius = 2f;

    /// <summary>The glyph made fatter on all sides, with round corners: for outlines and bold letters.</summary>
    public GlyphBitmap Spread(float radius)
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
        var fat = new byte[width * height];
        for (int down = -reach; down <= reach; down++)
        {
            for (int across = -reach; across <= reach; across++)
            {
                float cover = Math.Clamp(radius + 1f - MathF.Sqrt((down * down) + (across * across)), 0f, 1f);
                if (cover > 0f)
                {
                    Stamp(fat, width, across + reach, down + reach, (byte)(cover * 255f));
                }
            }
        }
        return new GlyphBitmap(Left - reach, Bottom - reach, width, height, fat);
    }

    /// <summary>Adds a border of up to one pixel: each pixel gets a share of the fullest one beside it.</summary>
    private GlyphBitmap Grow(float share)
    {
        int width = Width + 2;
        int height = Height + 2;
        var fat = new byte[width * height];
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                int beside = Math.Max(Math.Max(At(x - 2, y - 1), At(x, y - 1)), Math.Max(At(x - 1, y - 2), At(x - 1, y)));
                fat[(y * width) + x] = (byte)Math.Min(255f, At(x - 1, y - 1) + (beside * share));
            }
        }
        return new GlyphBitmap(Left - 1, Bottom - 1, width, height, fat);
    }

    private int At(int x, int y) => x >= 0 && x < Width && y >= 0 && y < Height ? Pixels[(y * Width) + x] : 0;

    /// <summary>Lays the glyph over others, where it covers more than they do, but no more than a limit.</summary>
    private void Stamp(byte[] target, int stride, int x, int y, byte limit)
    {
        var most = new Vector<byte>(limit);
        for (int row = 0; row < Height; row++)
        {
            ReadOnlySpan<byte> from = Pixels.AsSpan(row * Width, Width);
            Span<byte> to = target.AsSpan(((y + row) * stride) + x, Width);
            int i = 0;
            for (; i <= Width - Vector<byte>.Count; i += Vector<byte>.Count)
            {
                Vector.Max(Vector.Min(new Vector<byte>(from[i..]), most), new Vector<byte>(to[i..])).CopyTo(to[i..]);
            }
            for (; i < Width; i++)
            {
                to[i] = Math.Max(to[i], Math.Min(from[i], limit));
            }
        }
    }
}
