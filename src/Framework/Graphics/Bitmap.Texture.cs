using System.IO;
using System.Runtime.InteropServices;

namespace Veltrix.Graphics;

// The texture that shows the bitmap, and picture files.
public partial class Bitmap
{
    private const string NO_TEXTURE = "!!!!!!!GrBitmap texture should not be null !!!";

    public Texture? GetTexture() => _Texture;

    /// <summary>Takes over another texture with its pixels.</summary>
    public void ChangeTexture(Texture? t, bool loadPix) => ChangeTextureCorrect(t, loadPix: true);

    /// <summary>Takes over another texture; without <paramref name="loadPix"/> the caller sees to pixels of its size.</summary>
    public void ChangeTextureCorrect(Texture? t, bool loadPix)
    {
        if (t == null)
        {
            EngineLog.Error(NO_TEXTURE);
            return;
        }
        _Texture = t;
        _Name = t.Name;
        _Width = t.Width;
        _Height = t.Height;
        if (loadPix)
        {
            ReloadPixels();
        }
    }

    /// <summary>Drops what was drawn since the texture was changed last.</summary>
    public void ReloadPixels()
    {
        if (_Texture != null)
        {
            _Colors = PixelsOf(_Texture);
        }
    }

    /// <summary>Takes over the pixels of a bitmap of the same size, as they are in its texture if it has one.</summary>
    public void LoadPixels(Bitmap bmp)
    {
        if (bmp._Texture != null || bmp._Colors.Length > 0)
        {
            _Colors = bmp._Texture != null ? PixelsOf(bmp._Texture) : (Color[])bmp._Colors.Clone();
        }
    }

    public void Apply() => Apply(false);

    /// <summary>Shows in the texture what was drawn. Its smaller sizes follow in any case.</summary>
    public void Apply(bool t)
    {
        if (_Texture == null)
        {
            return;
        }
        Span<uint> pixels = MemoryMarshal.Cast<byte, uint>(_Texture.Pixels.AsSpan());
        for (int i = 0; i < pixels.Length; i++)
        {
            pixels[i] = _Colors[i].ToRgba32();
        }
        _Texture.Apply();
    }

    /// <summary>Reads a picture file into the texture, which takes its size and name. What is no picture changes only the name.</summary>
    public void LoadFromExtFile(string fileName, bool loadPix)
    {
        if (_Texture == null)
        {
            EngineLog.Error(NO_TEXTURE);
            return;
        }
        _Texture.Name = fileName;
        Texture? picture = Texture.Decode(File.ReadAllBytes(fileName));
        if (picture != null)
        {
            _Texture.Replace(picture.Width, picture.Height, picture.Pixels);
            ChangeTexture(_Texture, loadPix);
        }
    }

    /// <summary>Writes the texture into a PNG file.</summary>
    public void SaveToExtFile(string fileName)
    {
        if (_Texture == null)
        {
            EngineLog.Error(NO_TEXTURE);
            return;
        }
        File.WriteAllBytes(fileName, _Texture.EncodePng());
    }

    private static Color[] PixelsOf(Texture texture)
    {
        Span<uint> pixels = MemoryMarshal.Cast<byte, uint>(texture.Pixels.AsSpan());
        var colors = new Color[pixels.Length];
        for (int i = 0; i < colors.Length; i++)
        {
            colors[i] = Color.FromRgba32(pixels[i]);
        }
        return colors;
    }
}
