/*
 * Holds a colour as four floats and converts it to and from text and packed 32-bit values. Nothing
 * limits the components on construction or in arithmetic; they are clamped only when ToByte turns
 * them into bytes, which both ToRgba32 and ToString rely on. Text goes through TryParse, which
 * looks for a common name first and then for hexadecimal digits.
 */
using System.Globalization;

namespace Engine;

/// <summary>A colour with opacity; each component is from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1f)
{
    public static readonly Color White = new(1f, 1f, 1f);
    public static readonly Color Black = new(0f, 0f, 0f);
    public static readonly Color Clear = new(0f, 0f, 0f, 0f);
    public static readonly Color Grey = new(0.5f, 0.5f, 0.5f);
    public static readonly Color Red = new(1f, 0f, 0f);
    public static readonly Color Green = new(0f, 1f, 0f);
    public static readonly Color Blue = new(0f, 0f, 1f);
    public static readonly Color Yellow = new(1f, 0.92f, 0.016f);
    public static readonly Color Cyan = new(0f, 1f, 1f);
    public static readonly Color Magenta = new(1f, 0f, 1f);

    /// <summary>
    /// Must stay below the colours it uses: static fields are initialised in textual order, so
    /// higher up it would store all-zero colours.
    /// </summary>
    private static readonly Dictionary<string, Color> Named = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = White, ["black"] = Black, ["clear"] = Clear, ["grey"] = Grey, ["gray"] = Grey, ["red"] = Red,
        ["green"] = Green, ["blue"] = Blue, ["yellow"] = Yellow, ["cyan"] = Cyan, ["magenta"] = Magenta,
        ["orange"] = new Color(1f, 0.65f, 0f), ["purple"] = new Color(0.5f, 0f, 0.5f), ["brown"] = new Color(0.65f, 0.16f, 0.16f),
    };

    public Color WithAlpha(float alpha) => new(R, G, B, alpha);

    /// <summary>
    /// Multiplies opacity too, so White leaves the other colour unchanged.
    /// </summary>
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Lerp(Color from, Color to, float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        return new Color(from.R + ((to.R - from.R) * t), from.G + ((to.G - from.G) * t), from.B + ((to.B - from.B) * t), from.A + ((to.A - from.A) * t));
    }

    /// <summary>Reads a colour name, "#RRGGBB", "#RRGGBBAA" or the same without "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        if (Named.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color))
        {
            return true;
        }
        if (text.Length > 0 && text[0] == '#')
        {
            text = text[1..];
        }
        // On failure the colour keeps the default that the failed name lookup stored, with all
        // components 0.
        if ((text.Length != 6 && text.Length != 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
        {
            return false;
        }
        if (text.Length == 6)
        {
            // Six digits get full opacity: FF8000 becomes FF8000FF.
            value = (value << 8) | 0xFF;
        }
        color = new Color(((value >> 24) & 0xFF) / 255f, ((value >> 16) & 0xFF) / 255f, ((value >> 8) & 0xFF) / 255f, (value & 0xFF) / 255f);
        return true;
    }

    /// <summary>Returns the colour as bytes, in memory in the order red, green, blue, alpha.</summary>
    public uint ToRgba32() => ToByte(R) | ((uint)ToByte(G) << 8) | ((uint)ToByte(B) << 16) | ((uint)ToByte(A) << 24);

    /// <summary>
    /// Undoes ToRgba32, with red in the lowest byte, whereas the hexadecimal text in TryParse has
    /// red in the highest.
    /// </summary>
    public static Color FromRgba32(uint value) =>
        new((value & 0xFF) / 255f, ((value >> 8) & 0xFF) / 255f, ((value >> 16) & 0xFF) / 255f, (value >> 24) / 255f);

    /// <summary>Returns the colour as "#RRGGBBAA".</summary>
    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"#{ToByte(R):X2}{ToByte(G):X2}{ToByte(B):X2}{ToByte(A):X2}");

    /// <summary>
    /// Clamping first keeps the cast within a byte. Grey's 0.5 gives 127.5, which rounds to the
    /// even 128, or 80 in hexadecimal.
    /// </summary>
    private static byte ToByte(float component) => (byte)MathF.Round(Math.Clamp(component, 0f, 1f) * 255f);
}
