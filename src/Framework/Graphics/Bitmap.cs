namespace Veltrix.Graphics;

/// <summary>
/// An image that code can draw into: colours in memory, usually those of a texture. Call <see cref="Apply()"/> to copy the changes to
/// the texture. Rows run from top to bottom, as in textures.
/// </summary>
public partial class Bitmap
{
    /// <summary>Null for a bitmap that only exists in memory.</summary>
    public Texture? _Texture;

    public string _Name = "";
    public int _Width;
    public int _Height;

    /// <summary>The pixels, row by row.</summary>
    public Color[] _Colors = [];

    /// <summary>Loads an image file into a new texture.</summary>
    public Bitmap(string fileName, int w, int h, bool loadPix)
    {
        _Texture = new Texture(w, h);
        LoadFromExtFile(fileName, loadPix);
    }

    /// <summary>Creates a bitmap that only exists in memory.</summary>
    public Bitmap(string bname, int w, int h, bool c, Color clearColor)
    {
        _Name = bname;
        _Width = w;
        _Height = h;
        _Colors = new Color[w * h];
        if (c)
        {
            Clear(clearColor);
        }
    }

    public Bitmap(Texture? t) => ChangeTexture(t, true);

    public Bitmap(Texture? t, bool c, Color clearColor)
        : this(t)
    {
        if (c)
        {
            Clear(clearColor);
            Apply();
        }
    }

    /// <summary>Returns the colour of a pixel; transparent outside the bitmap.</summary>
    public Color GetPixel(int x, int y) => Contains(x, y) ? _Colors[x + (y * _Width)] : Color.Clear;

    /// <summary>Sets a pixel; does nothing outside the bitmap.</summary>
    public void SetPixel(int x, int y, Color c)
    {
        if (Contains(x, y))
        {
            _Colors[x + (y * _Width)] = c;
        }
    }

    public void Clear(Color c) => ClearRect(c, new Rect(0f, 0f, _Width, _Height));

    public void ClearRect(Color c, Rect r)
    {
        int left = Math.Clamp((int)r.X, 0, _Width);
        int right = Math.Max(GetEnd(r.X, r.Width, _Width), left);
        int bottom = GetEnd(r.Y, r.Height, _Height);
        for (int y = Math.Max((int)r.Y, 0); y < bottom; y++)
        {
            _Colors.AsSpan((y * _Width) + left, right - left).Fill(c);
        }
    }

    /// <summary>Flips the whole bitmap vertically.</summary>
    public void FlipUpDown() => FlipUpDown(default);

    /// <summary>Flips an area vertically; a size of 0 means that of the bitmap.</summary>
    public void FlipUpDown(Rect fRect)
    {
        (int x, int y, int w, int h) = ToIntegers(fRect);
        w = w == 0 ? _Width : w;
        h = h == 0 ? _Height : h;
        if (x < 0 || y < 0 || w < 0 || h < 0 || x + w > _Width || y + h > _Height)
        {
            EngineLog.Error("Bitmap Flip out of range ");
            return;
        }
        var flipped = (Color[])_Colors.Clone();
        for (int row = 0; row < h; row++)
        {
            _Colors.AsSpan(x + ((y + row) * _Width), w).CopyTo(flipped.AsSpan(x + ((y + h - 1 - row) * _Width)));
        }
        _Colors = flipped;
    }

    private bool Contains(int x, int y) => x >= 0 && x < _Width && y >= 0 && y < _Height;

    private static int GetEnd(float start, float length, int size) => (int)Math.Min((int)start + (long)(int)MathF.Ceiling(length), size);

    private static (int X, int Y, int Width, int Height) ToIntegers(Rect rect) => ((int)rect.X, (int)rect.Y, (int)rect.Width, (int)rect.Height);
}
