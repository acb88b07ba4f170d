using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace Veltrix.Util;

/// <summary>Reads typed words and wraps lines.</summary>
public static class StringUtil
{
    /// <summary>Reads a whole number, float, bool, text or date-time; the default where the text is none.</summary>
    public static T Parse<T>(string? str, T defaultValue) => Read(str, defaultValue) is T read ? read : defaultValue;

    /// <summary>Whether a text reads as a type.</summary>
    public static bool TryParse<T>(string? str, [MaybeNullWhen(false)] out T value)
    {
        object? read = Read(str, default(T));
        value = read is T found ? found : default;
        return read is T;
    }

    /// <summary>Breaks a text at spaces so that no line is longer than a length; each line then ends with a line break.</summary>
    public static string Wordwrap(string str, int lineLength)
    {
        if (str.Length <= lineLength || lineLength < 1)
        {
            return str;
        }
        var wrapped = new StringBuilder();
        string rest = str;
        while (rest.Length > lineLength)
        {
            int space = rest.LastIndexOf(' ', lineLength);
            wrapped.Append(rest[..(space < 0 ? lineLength : space)].TrimStart(' ')).Append('\n');
            rest = rest[(space < 0 ? lineLength : space + 1)..];
        }
        return wrapped.Append(rest.TrimStart(' ')).Append('\n').ToString();
    }

    public static int CountLines(string str) => str.AsSpan().Count('\n') + 1;

    private static object? Read<T>(string? str, T sample) => sample switch
    {
        int => int.TryParse(str, NumberStyles.Integer, CultureInfo.InvariantCulture, out int whole) ? whole : null,
        float => float.TryParse(str, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out float real) && float.IsFinite(real) ? real : null,
        bool => str?.ToUpperInvariant() switch
        {
            "T" or "1" or "TRUE" => true,
            "F" or "0" or "FALSE" => false,
            _ => null,
        },
        DateTime => DateTime.TryParse(str, Utilities.pEnglish, DateTimeStyles.None, out DateTime date) ? date : null,
        _ => typeof(T) == typeof(string) ? str : null,
    };
}
