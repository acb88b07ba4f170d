using System.Globalization;
using System.Text.RegularExpressions;

namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Formats a countdown, such as 12h:28m:05s, without leading parts that are 0.</summary>
    public static string GetTimerString(double sec, bool useFullFormat = true, bool showDays = false, bool useSeconds = true)
    {
        TimeSpan t = TimeSpan.FromMilliseconds(Math.Round(sec * 1000));
        if (showDays && t.Days > 0)
        {
            return Format(!useFullFormat ? $"{t.Days:D2}D:{t.Hours:D2}h"
                : useSeconds ? $"{t.Days:D2}D:{t.Hours:D2}h:{t.Minutes:D2}m:{t.Seconds:D2}s"
                : (FormattableString)$"{t.Days:D2}D:{t.Hours:D2}h:{t.Minutes:D2}m");
        }
        if (t.Hours < 1)
        {
            return Format(t.Minutes < 1 ? $"{t.Seconds:D2}s"
                : useSeconds ? $"{t.Minutes:D2}m:{t.Seconds:D2}s"
                : (FormattableString)$"{t.Minutes:D2}m");
        }
        return Format(useFullFormat && useSeconds ? $"{t.Hours:D2}h:{t.Minutes:D2}m:{t.Seconds:D2}s" : (FormattableString)$"{t.Hours:D2}h:{t.Minutes:D2}m");
    }

    /// <summary>Formats an amount or a price, such as 12,000.</summary>
    public static string FormatNumber(int number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Formats a time as minutes, seconds and hundredths.</summary>
    public static string FormatTime(float time) => Format($"{FormatTimeMMSS(time)}:{(int)((time - (int)time) * 100f):d2}");

    public static string FormatTimeMMSS(float time) => Format($"{(int)(time / 60f):d2}:{(int)(time % 60f):d2}");

    public static string FormatTimeHHMM(int seconds, string delemeter = ":") => Format($"{seconds / 3600:d2}{delemeter}{seconds / 60 % 60:d2}");

    /// <summary>Formats a duration as hours and minutes, or from one day on as days and hours.</summary>
    public static string FormatTimeDDHHMM(double seconds, string delemeter = ":")
    {
        TimeSpan t = TimeSpan.FromSeconds(seconds);
        return t.Days < 1 ? Format($"{t.Hours:d2}{delemeter}{t.Minutes:d2}") : Format($"{t.Days:d2}{delemeter}{t.Hours:d2}");
    }

    /// <summary>Formats a rank: 1st, 2nd, 3rd, 4th, 11th, 112th.</summary>
    public static string FormatPosition(int position)
    {
        bool isTeen = position / 10 % 10 == 1;
        string ending = (isTeen ? 0 : position % 10) switch
        {
            1 => "st",
            2 => "nd",
            3 => "rd",
            _ => "th",
        };
        return Format($"{position}{ending}");
    }

    /// <summary>Returns the first number in a text, or 0 if there is none.</summary>
    public static float ExtractFloatFromString(string str)
    {
        Match match = FirstNumber().Match(str);
        return match.Success ? float.Parse(match.Value, CultureInfo.InvariantCulture) : 0f;
    }

    private static string Format(FormattableString text) => FormattableString.Invariant(text);

    [GeneratedRegex(@"-?(\d+(\.\d+)?|\.\d+)")]
    private static partial Regex FirstNumber();
}
