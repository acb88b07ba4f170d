using System.IO;
using System.Runtime.InteropServices;

namespace Veltrix.Graphics;

// The bitmap's texture, and image files.
public partial class Bitmap
{
    private const string NO_TEXTURE_MESSAGE = "!!!!!!!GrBitmap texture should not be null !!!";

    public Texture? GetTexture() => _Texture;

    /// <summary>Switches to another texture and always loads its pixels, whatever <paramref name="loadPix"/> is.</summary>
    public void ChangeTexture(Texture? t, bool loadPix) => ChangeTextureCorrect(t, loadPix: true);

    /// <summary>Switches to another texture. Without <paramref name="loadPix"/> the caller has to provide pixels of its size.</summary>
    public void ChangeTextureCorrect(Texture? t, bool loadPix)
    {
        if (t == null)
        {
            EngineLog.Error(NO_TEXTURE_MESSAGE);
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

    /// <summary>Loads the pixels from the texture again, which discards everything drawn since the last <see cref="Apply()"/>.</summary>
    public void ReloadPixels()
    {
        if (_Texture != null)
        {
            _Colors = ReadPixels(_Texture);
        }
    }

    /// <summary>Copies the pixels of a bitmap of the same size, from its texture if it has one.</summary>
    public void LoadPixels(Bitmap bmp)
    {
        if (bmp._Texture != null || bmp._Colors.Length > 0)
        {
            _Colors = bmp._Texture != null ? ReadPixels(bmp._Texture) : (Color[])bmp._Colors.Clone();
        }
    }

    public void Apply() => Apply(false);

    /// <summary>Copies the bitmap's colours to the texture. The mipmaps are updated whatever <paramref name="t"/> is.</summary>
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

    /// <summary>Loads an image file into the texture, which takes over its size and name. If the file is no image, only the name changes.</summary>
    public void LoadFromExtFile(string fileName, bool loadPix)
    {
        if (_Texture == null)
        {
            EngineLog.Error(NO_TEXTURE_MESSAGE);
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

    /// <summary>Saves the texture as a PNG file.</summary>
    public void SaveToExtFile(string fileName)
    {
        if (_Texture == null)
        {
            EngineLog.Error(NO_TEXTURE_MESSAGE);
            return;
        }
        File.WriteAllBytes(fileName, _Texture.EncodePng());
    }

    private static Color[] ReadPixels(Texture texture)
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
