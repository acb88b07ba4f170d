using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Converts pixels to premultiplied alpha and back. Only colours that are multiplied by their opacity can be blended with their
/// neighbours without dark or light edges from invisible pixels.
/// </summary>
internal static class Premultiplied
{
    public static void FromStraight(ReadOnlySpan<byte> straight, Span<byte> result)
    {
        ReadOnlySpan<uint> source = MemoryMarshal.Cast<byte, uint>(straight);
        Span<uint> target = MemoryMarshal.Cast<byte, uint>(result);
        for (int i = 0; i < source.Length; i++)
        {
            uint pixel = source[i];
            uint alpha = pixel >> 24;
            if (alpha != 255)
            {
                // Red and blue share one multiplication. With y = x + 128, (y + (y >> 8)) >> 8 is x / 255, rounded.
                uint redBlue = ((pixel & 0xFF00FF) * alpha) + 0x800080;
                redBlue = ((redBlue + ((redBlue >> 8) & 0xFF00FF)) >> 8) & 0xFF00FF;
                uint green = (((pixel >> 8) & 0xFF) * alpha) + 0x80;
                green = (green + (green >> 8)) & 0xFF00;
                pixel = redBlue | green | (alpha << 24);
            }
            target[i] = pixel;
        }
    }

    public static void ToStraight(Span<byte> pixels)
    {
        for (int i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            if (alpha is not 0 and not 255)
            {
                for (int channel = i; channel < i + 3; channel++)
                {
                    pixels[channel] = (byte)Math.Min(255, ((pixels[channel] * 255) + (alpha / 2)) / alpha);
                }
            }
        }
    }
}
