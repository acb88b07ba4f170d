using System.IO;
using Raylib_cs;
using StbImageWriteSharp;

namespace Desktop;

/// <summary>The window's pixels, four bytes each, rows from the top.</summary>
internal sealed record Screenshot(int Width, int Height, byte[] Pixels)
{
    /// <summary>Whether all pixels have the same colour.</summary>
    public bool IsBlank => Pixels.AsSpan(4).SequenceEqual(Pixels.AsSpan(0, Pixels.Length - 4));

    /// <summary>Reads the frame that is drawn but not shown yet.</summary>
    public static unsafe Screenshot Take()
    {
        int width = Raylib.GetRenderWidth();
        int height = Raylib.GetRenderHeight();
        byte* pixels = Rlgl.ReadScreenPixels(width, height);
        byte[] copy = new ReadOnlySpan<byte>(pixels, width * height * 4).ToArray();
        Raylib.MemFree(pixels);
        return new Screenshot(width, height, copy);
    }

    public void Save(string path)
    {
        string fullPath = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(fullPath) ?? fullPath);
        using FileStream file = File.Create(path);
        new ImageWriter().WritePng(Pixels, Width, Height, ColorComponents.RedGreenBlueAlpha, file);
    }
}
