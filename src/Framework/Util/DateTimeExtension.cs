using System.Globalization;

namespace Veltrix.Util;

/// <summary>Converts calendar intervals to seconds.</summary>
public static class DateTimeExtension
{
    private static readonly char[] Separators = [' ', ',', '.', ':', '\t'];

    /// <summary>
    /// Returns the length of an interval in seconds. The text lists its years, months, days, hours, minutes and seconds, counted from
    /// <paramref name="time"/>.
    /// </summary>
    public static double GetOffsetTime(this DateTime time, string? addTimeString)
    {
        string[] parts = addTimeString?.Split(Separators) ?? [];
        return GetOffsetTime(time, Array.ConvertAll(parts, part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) ? number : 0));
    }

    public static double GetOffsetTime(this DateTime time, int[] addTimeArray)
    {
        DateTime endTime = time.AddYears(GetPart(0))
            .AddMonths(GetPart(1))
            .AddDays(GetPart(2))
            .AddHours(GetPart(3))
            .AddMinutes(GetPart(4))
            .AddSeconds(GetPart(5));
        return (endTime - time).TotalSeconds;

        int GetPart(int index) => index < addTimeArray.Length ? addTimeArray[index] : 0;
    }
}
