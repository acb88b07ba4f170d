using System.Globalization;

namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>English culture for stored and shown texts; it is the same on every computer, whatever its settings.</summary>
    public static CultureInfo pEnglish { get; } = MakeEnglish();

    public static CultureInfo GetCultureInfo(string locale) => locale == "en-US" ? pEnglish : CultureInfo.GetCultureInfo(locale);

    /// <summary>Parses a stored date, in English format or else in that of the current culture. The result has whole seconds and no time-zone kind.</summary>
    public static DateTime ParseDateTime(string dateTypeSting)
    {
        if (!DateTime.TryParse(dateTypeSting, pEnglish, DateTimeStyles.None, out DateTime date)
            && !DateTime.TryParse(dateTypeSting, CultureInfo.CurrentCulture, DateTimeStyles.None, out date))
        {
            EngineLog.Error("Not Matching " + dateTypeSting);
            date = DateTime.MinValue;
        }
        return new DateTime(date.Ticks - (date.Ticks % TimeSpan.TicksPerSecond), DateTimeKind.Unspecified);
    }

    /// <summary>
    /// Converts UTC to Pacific time. The device's own time zone decides whether daylight-saving time applies; it never applies to a
    /// value of kind UTC.
    /// </summary>
    public static DateTime GetPSTTimeFromUTC(DateTime dateTime)
    {
        DateTime shifted = dateTime.AddHours(-7);
        return shifted.IsDaylightSavingTime() ? shifted : shifted.AddHours(-1);
    }

    /// <summary>Packs a date into a number: the day in the top five bits, the month in the next four, the year in the lowest nineteen.</summary>
    public static int DateToInt(DateTime inDate) => (inDate.Day << 27) | (inDate.Month << 23) | inDate.Year;

    public static DateTime IntToDate(int inDateInt) => new(inDateInt & 0x7FFFF, (inDateInt >> 23) & 0xF, (int)((uint)inDateInt >> 27));

    public static string GetTimerString(int tn) => string.Create(CultureInfo.InvariantCulture, $"{tn / 60}:{tn % 60:00}");

    private static CultureInfo MakeEnglish()
    {
        var english = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        english.DateTimeFormat.ShortDatePattern = "M/d/yyyy";
        english.DateTimeFormat.ShortTimePattern = "h:mm tt";
        english.DateTimeFormat.LongTimePattern = "h:mm:ss tt";
        return CultureInfo.ReadOnly(english);
    }
}
