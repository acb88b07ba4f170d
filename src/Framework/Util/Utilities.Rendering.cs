/*
 * Resizes textures pixel by pixel, deriving a missing side from the source's proportions, and
 * turns off shadows.
 */
namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>Returns a resized copy of a texture with interpolated pixels.</summary>
    public static Texture ScaleTexture(Texture source, int targetWidth, int targetHeight)
    {
        var scaled = new Texture(targetWidth, targetHeight, name: source.Name);
        // Counts pixels row by row: at width 4, i = 6 is column 2 of row 1 and samples at 2/4
        // across. Each pixel fills four bytes, hence the offset i * 4.
        for (int i = 0; i < targetWidth * targetHeight; i++)
        {
            Color color = source.Sample((float)(i % targetWidth) / targetWidth, (float)(i / targetWidth) / targetHeight);
            BitConverter.TryWriteBytes(scaled.Pixels.AsSpan(i * 4), color.ToRgba32());
        }
        scaled.Apply();
        return scaled;
    }

    /// <summary>
    /// Keeps the proportions and drops fractions: 200 by 100 at width 50 becomes 50 by 25.
    /// </summary>
    public static Texture ScaleTextureByWidth(Texture source, int targetWidth) =>
        ScaleTexture(source, targetWidth, (int)((float)targetWidth / source.Width * source.Height));

    public static Texture ScaleTextureByHeight(Texture source, int targetHeight) =>
        ScaleTexture(source, (int)((float)targetHeight / source.Height * source.Width), targetHeight);

    /// <summary>Stops every light in the loaded scenes from casting shadows.</summary>
    public static void SetRealTimeShadowDisabled() => Array.ForEach(Finder.AllOfType<Light>(), light => light.CastsShadows = false);
}
