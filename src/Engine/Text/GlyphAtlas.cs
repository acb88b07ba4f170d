namespace Engine;

/// <summary>The area of a glyph in the atlas, and the offset of its lower left corner from the glyph's origin, both in pixels.</summary>
internal readonly record struct GlyphImage(Rect Area, Vector2 Offset)
{
    public bool IsEmpty => Area.Width == 0f;
}

/// <summary>A texture with the images of all glyphs that texts show, each drawn for the size that it has in the window.</summary>
internal sealed class GlyphAtlas
{
    private const int Width = 1024;
    private const int InitialHeight = 512;
    private const int MaxHeight = 4096;
    private const int Margin = 2;

    private readonly Dictionary<Key, GlyphImage> images = [];
    private readonly List<Shelf> shelves = [];
    private int usedHeight;

    private readonly record struct Key(int Font, int Glyph, float Size, float Spread, float Shift);

    /// <summary>A row of glyphs with similar heights; Right is where its free space begins.</summary>
    private struct Shelf
    {
        public int Y;
        public int Height;
        public int Right;
    }

    public Texture Texture { get; } = new(Width, InitialHeight, CreateBlankPixels(InitialHeight), "Glyphs") { HasMipmaps = false };

    /// <summary>Increases when glyphs have moved within the texture; meshes built before are then invalid.</summary>
    public int Generation { get; private set; }

    /// <summary>
    /// Returns the image of a glyph. The size, the spread (by how much it is thickened) and the shift (a fraction of a pixel to the
    /// right) are in pixels.
    /// </summary>
    public GlyphImage GetImage(Font font, int glyph, float size, float spread, float shift)
    {
        var key = new Key(font.Id, glyph, size, spread, shift);
        if (!images.TryGetValue(key, out GlyphImage image))
        {
            image = Add(font.Outlines.Draw(glyph, size, shift).Thicken(spread));
            images.Add(key, image);
        }
        return image;
    }

    private GlyphImage Add(GlyphBitmap bitmap)
    {
        if (bitmap.Width == 0)
        {
            return default;
        }
        (int x, int y) = AllocateArea(bitmap.Width + Margin, bitmap.Height + Margin);
        for (int row = 0; row < bitmap.Height; row++)
        {
            Span<byte> pixels = Texture.Pixels.AsSpan((((y + row) * Width) + x) * 4, bitmap.Width * 4);
            for (int i = 0; i < bitmap.Width; i++)
            {
                pixels[(i * 4) + 3] = bitmap.Pixels[(row * bitmap.Width) + i];
            }
        }
        var area = new Rect(x, y, bitmap.Width, bitmap.Height);
        Texture.Apply(area);
        return new GlyphImage(area, new Vector2(bitmap.Left, bitmap.Bottom));
    }

    /// <summary>Finds space on a shelf of about the right height. If there is none, it opens another shelf, enlarges the texture or clears it.</summary>
    private (int X, int Y) AllocateArea(int width, int height)
    {
        if (width > Width || height > MaxHeight)
        {
            throw new InvalidOperationException($"A letter of {width} x {height} pixels is too large to be drawn; make the text smaller.");
        }
        Span<Shelf> all = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(shelves);
        foreach (ref Shelf shelf in all)
        {
            if (shelf.Height >= height && shelf.Height <= (height * 5 / 4) + 2 && shelf.Right + width <= Width)
            {
                shelf.Right += width;
                return (shelf.Right - width, shelf.Y);
            }
        }
        if (usedHeight + height > Texture.Height && !Grow(height))
        {
            Clear();
        }
        shelves.Add(new Shelf { Y = usedHeight, Height = height, Right = width });
        usedHeight += height;
        return (0, usedHeight - height);
    }

    private bool Grow(int needed)
    {
        int height = Texture.Height;
        while (usedHeight + needed > height)
        {
            height *= 2;
        }
        if (height > MaxHeight)
        {
            return false;
        }
        byte[] pixels = CreateBlankPixels(height);
        Texture.Pixels.CopyTo(pixels, 0);
        Texture.Replace(Width, height, pixels);
        Generation++;
        return true;
    }

    private void Clear()
    {
        images.Clear();
        shelves.Clear();
        usedHeight = 0;
        Texture.Replace(Width, Texture.Height, CreateBlankPixels(Texture.Height));
        Generation++;
    }

    /// <summary>Returns transparent white pixels; with black ones the edges of letters would darken.</summary>
    private static byte[] CreateBlankPixels(int height)
    {
        var pixels = new byte[Width * height * 4];
        System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Fill(0x00FFFFFF);
        return pixels;
    }
}
