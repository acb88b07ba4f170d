using System.Globalization;

namespace Veltrix.Util;

/// <summary>Calendar steps as seconds.</summary>
public static class DateTimeExtension
{
    private static readonly char[] Separators = [' ', ',', '.', ':', '\t'];

    /// <summary>The seconds from a time to the same time so many years, months, days, hours, minutes and seconds on.</summary>
    public static double GetOffsetTime(this DateTime time, string? addTimeString)
    {
        string[] parts = addTimeString?.Split(Separators) ?? [];
        return GetOffsetTime(time, Array.ConvertAll(parts, part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) ? number : 0));
    }

    public static double GetOffsetTime(this DateTime time, int[] addTimeArray)
    {
        DateTime moved = time.AddYears(At(0)).AddMonths(At(1)).AddDays(At(2)).AddHours(At(3)).AddMinutes(At(4)).AddSeconds(At(5));
        return (moved - time).TotalSeconds;

        int At(int index) => index < addTimeArray.Length ? addTimeArray[index] : 0;
    }
}
