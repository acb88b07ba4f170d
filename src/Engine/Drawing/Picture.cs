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
        ImageInfo size = ImageInfo.FromStream(new PictureStream(file)) ?? throw new InvalidOperationException("unknown image type");
        return new Picture(size.Width, size.Height, []);
    }

    /// <summary>Decodes a PNG or JPEG file; works on any thread.</summary>
    public static Picture Decode(byte[] file)
    {
        if (PngReader.Read(file) is { } picture)
        {
            return picture;
        }
        ImageResult image = ImageResult.FromStream(new PictureStream(file), ColorComponents.RedGreenBlueAlpha);
        return new Picture(image.Width, image.Height, image.Data);
    }

    /// <summary>Whether a failure of the decoders tells that the file is damaged, or no picture.</summary>
    public static bool IsDamage(Exception failure) =>
        failure is InvalidOperationException or IndexOutOfRangeException or ArgumentException or InvalidDataException or IOException;

    /// <summary>Lets a display make the picture ready, on any thread. The pixels go where the display needs them no longer.</summary>
    public Picture For(IDisplay display, float density) =>
        Pixels.Length > 0 && display.Prepare(Width, Height, Pixels, density) is { } prepared ? this with { Prepared = prepared, Pixels = [] } : this;

    /// <summary>Stops a damaged file from leading the decoder beyond its end, where it would search for ever.</summary>
    private sealed class PictureStream(byte[] file) : MemoryStream(file, writable: false)
    {
        public override long Seek(long offset, SeekOrigin loc) =>
            base.Seek(offset, loc) is var place && place <= Length ? place : throw new InvalidDataException("the file is cut off");
    }
}
