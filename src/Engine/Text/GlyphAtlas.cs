namespace Engine;

/// <summary>A glyph as it lies in the atlas, in pixels: its place there, and its lower left corner from the glyph's origin.</summary>
internal readonly record struct GlyphImage(Rect Area, Vector2 Offset)
{
    public bool IsEmpty => Area.Width == 0f;
}

/// <summary>One texture with the pictures of all glyphs that texts show, each made for the pixels that it covers in the window.</summary>
internal sealed class GlyphAtlas
{
    private const int Width = 1024;
    private const int FirstHeight = 512;
    private const int MostHeight = 4096;
    private const int Margin = 2;

    private readonly Dictionary<Key, GlyphImage> images = [];
    private readonly List<Shelf> shelves = [];
    private int top;

    private readonly record struct Key(int Font, int Glyph, float Size, float Spread, float Shift);

    private struct Shelf
    {
        public int Y;
        public int Height;
        public int Right;
    }

    public Texture Texture { get; } = new(Width, FirstHeight, Blank(FirstHeight), "Glyphs") { HasSmallerSizes = false };

    /// <summary>Counts how often glyphs have changed their place; meshes made before don't fit any more.</summary>
    public int Generation { get; private set; }

    /// <summary>The picture of a glyph; its size, its fatness and the part of a pixel by which it is shifted are in pixels.</summary>
    public GlyphImage Find(Font font, int glyph, float size, float spread, float shift)
    {
        var key = new Key(font.Id, glyph, size, spread, shift);
        if (!images.TryGetValue(key, out GlyphImage image))
        {
            image = Add(font.Outlines.Draw(glyph, size, shift).Spread(spread));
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
        (int x, int y) = MakeRoom(bitmap.Width + Margin, bitmap.Height + Margin);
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

    /// <summary>Finds a place on a shelf of about the right height; opens another shelf, enlarges the texture or begins it anew where there is none.</summary>
    private (int X, int Y) MakeRoom(int width, int height)
    {
        if (width > Width || height > MostHeight)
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
        if (top + height > Texture.Height && !Grow(height))
        {
            Begin();
        }
        shelves.Add(new Shelf { Y = top, Height = height, Right = width });
        top += height;
        return (0, top - height);
    }

    private bool Grow(int needed)
    {
        int height = Texture.Height;
        while (top + needed > height)
        {
            height *= 2;
        }
        if (height > MostHeight)
        {
            return false;
        }
        byte[] pixels = Blank(height);
        Texture.Pixels.CopyTo(pixels, 0);
        Texture.Replace(Width, height, pixels);
        Generation++;
        return true;
    }

    private void Begin()
    {
        images.Clear();
        shelves.Clear();
        top = 0;
        Texture.Replace(Width, Texture.Height, Blank(Texture.Height));
        Generation++;
    }

    /// <summary>White and invisible, so that the edges of letters don't darken.</summary>
    private static byte[] Blank(int height)
    {
        var pixels = new byte[Width * height * 4];
        System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Fill(0x00FFFFFF);
        return pixels;
    }
}
