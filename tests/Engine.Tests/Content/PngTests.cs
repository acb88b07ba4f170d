/*
 * Checks that PngReader returns the pixels Texture.EncodePng wrote, and that it answers damaged
 * input with null instead of an exception.
 */
namespace Engine.Tests.Content;

public sealed class PngTests
{
    [Fact]
    public void A_written_picture_is_read_unchanged()
    {
        // Smooth and rough areas, so that the writer uses every row filter.
        const int Width = 97;
        const int Height = 83;
        byte[] pixels = new byte[Width * Height * 4];
        // The fixed seed makes each run use the same picture.
        var random = new Random(7);
        for (int i = 0; i < pixels.Length; i++)
        {
            (int x, int y) = (i / 4 % Width, i / 4 / Width);
            // Every fifth row is pure noise; the others are a slope with little or no noise. The
            // slope reaches 96 × 3 + 82 × 3 = 534, and the cast wraps it into a byte.
            pixels[i] = (byte)(y % 5 == 0 ? random.Next(256) : (x * (i % 4)) + (y * 3) + random.Next(y % 5));
        }
        byte[] file = new Texture(Width, Height, pixels).EncodePng();

        Picture? decoded = PngReader.Read(file);

        Assert.NotNull(decoded);
        Assert.Equal((Width, Height), (decoded.Width, decoded.Height));
        Assert.Equal(pixels, decoded.Pixels);
    }

    [Fact]
    public void Damaged_files_are_left_to_the_general_decoder()
    {
        byte[] file = new Texture(64, 64).EncodePng();
        for (int length = 0; length < file.Length; length++)
        {
            // Tries every possible cut. A cut file may still yield a picture, but then it must
            // have the right width.
            Assert.True(PngReader.Read(file[..length]) is null or { Width: 64 });
        }
        byte[] garbled = [.. file];
        // The file keeps its length but has garbled content, which must be refused outright.
        garbled.AsSpan(45, 8).Fill(0xEE);
        Assert.Null(PngReader.Read(garbled));
    }
}
