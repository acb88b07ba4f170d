using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace Veltrix.Util;

/// <summary>Parses values from text, and wraps lines.</summary>
public static class StringUtil
{
    /// <summary>Parses an int, float, bool, string or DateTime. Returns the default value if the text is not valid.</summary>
    public static T Parse<T>(string? str, T defaultValue) => ParseOrNull(str, defaultValue) is T parsed ? parsed : defaultValue;

    /// <summary>Parses a value of the same types; returns false if the text is not valid.</summary>
    public static bool TryParse<T>(string? str, [MaybeNullWhen(false)] out T value)
    {
        object? parsed = ParseOrNull(str, default(T));
        value = parsed is T found ? found : default;
        return parsed is T;
    }

    /// <summary>Breaks a text at spaces into lines of at most the given length. Every line then ends with a line break.</summary>
    public static string Wordwrap(string str, int lineLength)
    {
        if (str.Length <= lineLength || lineLength < 1)
        {
            return str;
        }
        var wrapped = new StringBuilder();
        string remaining = str;
        while (remaining.Length > lineLength)
        {
            int space = remaining.LastIndexOf(' ', lineLength);
            wrapped.Append(remaining[..(space < 0 ? lineLength : space)].TrimStart(' ')).Append('\n');
            remaining = remaining[(space < 0 ? lineLength : space + 1)..];
        }
        return wrapped.Append(remaining.TrimStart(' ')).Append('\n').ToString();
    }

    public static int CountLines(string str) => str.AsSpan().Count('\n') + 1;

    private static object? ParseOrNull<T>(string? str, T sample) => sample switch
    {
        int => int.TryParse(str, NumberStyles.Integer, CultureInfo.InvariantCulture, out int whole) ? whole : null,
        float => float.TryParse(str, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out float real) && float.IsFinite(real)
            ? real
            : null,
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
