using System.IO;
using StbImageSharp;

namespace Engine;

/// <summary>An image: its size and, if it was decoded, four bytes per pixel.</summary>
internal sealed record Picture(int Width, int Height, byte[] Pixels)
{
    /// <summary>The image as prepared by the display, or null.</summary>
    public object? Prepared { get; private init; }

    /// <summary>Decodes an image file, or reads only its size if the display shows no images. Can run on any thread.</summary>
    public static Picture Read(byte[] file, IDisplay? display)
    {
        if (display is not { ShowsPictures: false })
        {
            return Decode(file);
        }
        ImageInfo size = ImageInfo.FromStream(new PictureStream(file)) ?? throw new InvalidOperationException("unknown image type");
        return new Picture(size.Width, size.Height, []);
    }

    /// <summary>Decodes a PNG or JPEG file. Can run on any thread.</summary>
    public static Picture Decode(byte[] file)
    {
        if (PngReader.Read(file) is { } picture)
        {
            return picture;
        }
        ImageResult image = ImageResult.FromStream(new PictureStream(file), ColorComponents.RedGreenBlueAlpha);
        return new Picture(image.Width, image.Height, image.Data);
    }

    /// <summary>Whether an exception of the decoders means that the file is damaged or not an image.</summary>
    public static bool IsDamage(Exception failure) =>
        failure is InvalidOperationException or IndexOutOfRangeException or ArgumentException or InvalidDataException or IOException;

    /// <summary>Lets the display prepare the image; can run on any thread. The pixels are dropped if the display no longer needs them.</summary>
    public Picture PrepareFor(IDisplay display, float density) =>
        Pixels.Length > 0 && display.Prepare(Width, Height, Pixels, density) is { } prepared ? this with { Prepared = prepared, Pixels = [] } : this;

    /// <summary>Throws when a damaged file makes the decoder seek beyond its end, where it would search for ever.</summary>
    private sealed class PictureStream(byte[] file) : MemoryStream(file, writable: false)
    {
        public override long Seek(long offset, SeekOrigin loc) =>
            base.Seek(offset, loc) is var position && position <= Length ? position : throw new InvalidDataException("the file is cut off");
    }
}
