using StbImageSharp;

namespace Engine;

/// <summary>A decoded picture: its size, and four bytes a pixel.</summary>
internal sealed record Picture(int Width, int Height, byte[] Pixels)
{
    /// <summary>Decodes a PNG or JPEG file; works on any thread.</summary>
    public static Picture Decode(byte[] file)
    {
        ImageResult image = ImageResult.FromMemory(file, ColorComponents.RedGreenBlueAlpha);
        return new Picture(image.Width, image.Height, image.Data);
    }
}
