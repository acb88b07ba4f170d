/*
 * Checks, edits and converts texts: file names, image addresses, colours and vectors. Numbers are
 * written and read in the invariant culture, so a text means the same on every device.
 * GetColorFromString and GetVector3FromString share TryReadNumbers and report bad input by
 * returning false, whereas Vector3FromString throws.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>Returns the player's language as it is named in the configuration.</summary>
    public static string GetLocaleLanguage()
    {
        string locale = MobileUtilities.GetLocale();
        VlxDebug.Log("Device Language " + locale);
        return ProductConfig.GetLocale(locale);
    }

    public static bool IsValidEmail(string inEmailId) => EmailPattern().IsMatch(inEmailId.Trim());

    /// <summary>
    /// A null or empty input comes back as it is; oldValue must not be empty, or Replace throws.
    /// </summary>
    public static string? ReplaceString(string? inputString, string oldValue, string newValue) =>
        string.IsNullOrEmpty(inputString) ? inputString : inputString.Replace(oldValue, newValue, StringComparison.Ordinal);

    /// <summary>
    /// Inserts before the last dot, or at the end if there is none: "icon.png" with "_hd" becomes
    /// "icon_hd.png".
    /// </summary>
    public static string AppendToFilename(string filenameWithExtension, string toAppend)
    {
        int dotIndex = filenameWithExtension.LastIndexOf('.');
        return filenameWithExtension.Insert(dotIndex < 0 ? filenameWithExtension.Length : dotIndex, toAppend);
    }

    /// <summary>Returns the name without its extension, in lower case.</summary>
    public static string RemoveFileExtension(string filename)
    {
        int dotIndex = filename.LastIndexOf('.');
        return (dotIndex < 0 ? filename : filename[..dotIndex]).ToLowerInvariant();
    }

    /// <summary>
    /// Splits at the unwanted characters and joins the rest. The check for an empty array is needed
    /// because Split without separators splits at white space, which would remove the spaces.
    /// </summary>
    public static string RemoveCharFromStr(string inStr, params char[] inBadChars) =>
        inBadChars.Length == 0 ? inStr : string.Concat(inStr.Split(inBadChars));

    /// <summary>
    /// Returns -1 if there are no platform settings; GetImageURL then leaves the address unchanged.
    /// </summary>
    public static int GetTextureResolution() => ProductConfig.GetPlatformSettings()?.DownloadTextureSize ?? -1;

    public static string GetImageURL(string inURL)
    {
        int resolution = GetTextureResolution();
        return resolution == -1 ? inURL : string.Create(CultureInfo.InvariantCulture, $"{inURL};width={resolution};height={resolution};");
    }

    /// <summary>Returns the markup tag that colours the text after it.</summary>
    public static string GetMrwUIColorString(Color c) =>
        "[" + HexUtil.ColorToHexNoAlpha(new Color(Math.Clamp(c.R, 0f, 1f), Math.Clamp(c.G, 0f, 1f), Math.Clamp(c.B, 0f, 1f))) + "]";

    public static string GetStringRepresentation(Color c) => string.Create(CultureInfo.InvariantCulture, $"{c.R},{c.G},{c.B},{c.A}");

    /// <summary>
    /// Reads the format of GetStringRepresentation. Alpha may be missing and is then 1: "1,0.5,0"
    /// is opaque. Numbers after the fourth are ignored, and on failure the colour is black.
    /// </summary>
    public static bool GetColorFromString(string s, out Color cOut)
    {
        cOut = Color.Black;
        if (!TryReadNumbers(s.Split(','), 4, out float[] parts))
        {
            return false;
        }
        cOut = new Color(parts[0], parts[1], parts[2], parts.Length == 4 ? parts[3] : 1f);
        return true;
    }

    /// <summary>
    /// Accepts no brackets; "(1,2,3)" fails here but can be read by Vector3FromString.
    /// </summary>
    public static bool GetVector3FromString(string inVector, out Vector3 vOut)
    {
        vOut = default;
        if (!TryReadNumbers(inVector.Split(','), 3, out float[] parts))
        {
            return false;
        }
        vOut = new Vector3(parts[0], parts[1], parts[2]);
        return true;
    }

    /// <summary>Parses "(x, y, z)"; missing components keep their value.</summary>
    public static void Vector3FromString(string inString, ref Vector3 inDefaultPos)
    {
        string[] parts = inString.Replace("(", "", StringComparison.Ordinal).Replace(")", "", StringComparison.Ordinal).Split(',');
        for (int i = 0; i < Math.Min(parts.Length, 3); i++)
        {
            // With the default 1, 2, 3, the text "(5, 6)" gives 5, 6, 3. An invalid number throws,
            // and the components before it are already overwritten.
            inDefaultPos[i] = float.Parse(parts[i], CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Parses the first numbers of an array, up to a maximum count. Returns false if a text is not valid or if there are fewer than three.</summary>
    private static bool TryReadNumbers(string[] texts, int maxCount, out float[] numbers)
    {
        numbers = new float[Math.Min(texts.Length, maxCount)];
        for (int i = 0; i < numbers.Length; i++)
        {
            if (!float.TryParse(texts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
            {
                return false;
            }
        }
        // Two valid numbers still fail, so callers can read indexes 0 to 2 without a check after a
        // true result.
        return numbers.Length >= 3;
    }

    /// <summary>
    /// After the @, a dot must be followed by a word of two to four characters. The closing word
    /// boundary stops a longer word such as "museum" from matching as "muse".
    /// </summary>
    [GeneratedRegex(@"\b\w+(?:[-+.']\w+)*@\w+(?:[-.]\w+)*\.\w{2,4}(?:[-.]\w{2,4})*\b")]
    private static partial Regex EmailPattern();
}
