using System.IO;
using StbImageSharp;

namespace Engine;

/// <summary>A picture: its size, and four bytes a pixel where it was decoded.</summary>
internal sealed record Picture(int Width, int Height, byte[] Pixels)
{
    /// <summary>What a display has made ready of the picture.</summary>
    public object? Prepared { get; private init; }

    /// <summary>Decodes a file for a display, or only reads the picture's size where nobody will see it; works on any thread.</summary>
    public static Picture Read(byte[] file, IDisplay? display)
    {
        if (display is not { ShowsPictures: false })
        {
            return Decode(file);
        }
        ImageInfo size = ImageInfo.FromStream(new MemoryStream(file)) ?? throw new InvalidOperationException("unknown image type");
        return new Picture(size.Width, size.Height, []);
    }

    /// <summary>Decodes a PNG or JPEG file; works on any thread.</summary>
    public static Picture Decode(byte[] file)
    {
        if (PngReader.Read(file) is { } picture)
        {
            return picture;
        }
        ImageResult image = ImageResult.FromMemory(file, ColorComponents.RedGreenBlueAlpha);
        return new Picture(image.Width, image.Height, image.Data);
    }

    /// <summary>Lets a display make the picture ready, on any thread. The pixels go where the display needs them no longer.</summary>
    public Picture For(IDisplay display, float density) =>
        Pixels.Length > 0 && display.Prepare(Width, Height, Pixels, density) is { } prepared ? this with { Prepared = prepared, Pixels = [] } : this;
}
