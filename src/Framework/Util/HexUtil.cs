/*
 * Converts numbers and colours between values and hexadecimal text, two digits per channel in the
 * order red, green, blue, alpha. Colour channels run from 0 to 1, so they are multiplied by 255 on
 * the way to text and divided by 255 on the way back.
 */
using System.Globalization;

namespace Veltrix.Util;

/// <summary>Converts numbers and colours to and from hexadecimal text.</summary>
public static class HexUtil
{
    /// <summary>
    /// Null or malformed text gives 0, so a bad pair of digits in HexToColor becomes a channel of
    /// 0.
    /// </summary>
    public static int HexToInt(string? value) =>
        int.TryParse(value, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <summary>
    /// Two digits are only the minimum: 10 gives "0A", but 256 gives "100".
    /// </summary>
    public static string IntToHex(int value) => value.ToString("X2", CultureInfo.InvariantCulture);

    public static string FloatToHex(float value) => IntToHex((int)MathF.Round(value));

    /// <summary>Converts "red, green, blue" or "red, green, blue, alpha" to eight hexadecimal digits.</summary>
    public static string ColorStringToHex(string value)
    {
        string[] parts = value.Split(',');
        if (parts.Length is not (3 or 4))
        {
            return "";
        }
        string digits = "";
        foreach (string part in parts)
        {
            digits += IntToHex(int.Parse(part, CultureInfo.InvariantCulture));
        }
        // Without an alpha part the colour is opaque: "255, 128, 0" gives "FF8000FF".
        return parts.Length == 3 ? digits + "FF" : digits;
    }

    public static bool HexToColor(string? value, out Color color)
    {
        color = Color.White;
        if (value is not { Length: 8 })
        {
            return false;
        }
        color = new Color(Part(0), Part(1), Part(2), Part(3));
        return true;

        float Part(int index) => HexToInt(value.Substring(index * 2, 2)) / 255f;
    }

    public static string ColorToHex(Color color) => ColorToHexNoAlpha(color) + FloatToHex(color.A * 255f);

    public static string ColorToHexNoAlpha(Color color) =>
        FloatToHex(color.R * 255f) + FloatToHex(color.G * 255f) + FloatToHex(color.B * 255f);
}
