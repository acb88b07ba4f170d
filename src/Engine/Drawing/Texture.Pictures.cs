using System.IO;
using StbImageWriteSharp;

namespace Engine;

public sealed partial class Texture
{
    /// <summary>Creates a texture from the bytes of a PNG or JPEG file; returns null if they are damaged or of another format.</summary>
    public static Texture? Decode(byte[] file, string name = "")
    {
        try
        {
            Picture picture = Picture.Decode(file);
            return new Texture(picture.Width, picture.Height, picture.Pixels, name);
        }
        catch (Exception failure) when (Picture.IsDamage(failure))
        {
            return null;
        }
    }

    /// <summary>Returns the pixels as a PNG file.</summary>
    public byte[] EncodePng()
    {
        using var file = new MemoryStream();
        new ImageWriter().WritePng(Pixels, Width, Height, ColorComponents.RedGreenBlueAlpha, file);
        return file.ToArray();
    }

    /// <summary>Returns the colour at a point, blended between the nearest pixels. The coordinates go from 0 to 1, with y down.</summary>
    public Color Sample(float x, float y)
    {
        float column = (x * Width) - 0.5f;
        float row = (y * Height) - 0.5f;
        int left = (int)MathF.Floor(column);
        int above = (int)MathF.Floor(row);
        var upper = Color.Lerp(GetPixel(left, above), GetPixel(left + 1, above), column - left);
        var lower = Color.Lerp(GetPixel(left, above + 1), GetPixel(left + 1, above + 1), column - left);
        return Color.Lerp(upper, lower, row - above);
    }

    /// <summary>Returns a pixel with its colour multiplied by its opacity; only such colours can be blended.</summary>
    internal Vector4 GetPremultipliedPixel(int x, int y)
    {
        uint pixel = GetPixelBits(x, y);
        float alpha = (pixel >> 24) / 255f;
        return new Vector4((pixel & 0xFF) * alpha, ((pixel >> 8) & 0xFF) * alpha, ((pixel >> 16) & 0xFF) * alpha, pixel >> 24) / 255f;
    }

    private Color GetPixel(int x, int y) => Color.FromRgba32(GetPixelBits(x, y));

    /// <summary>Returns a pixel, counted from the upper left. Outside the texture, its pixels repeat or its edge is stretched, as when it is drawn.</summary>
    private uint GetPixelBits(int x, int y)
    {
        x = Repeats ? ((x % Width) + Width) % Width : Math.Clamp(x, 0, Width - 1);
        y = Repeats ? ((y % Height) + Height) % Height : Math.Clamp(y, 0, Height - 1);
        return BitConverter.ToUInt32(Pixels, ((y * Width) + x) * 4);
    }
}
