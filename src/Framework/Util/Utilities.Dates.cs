using System.Globalization;

namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>The English culture in which the game keeps its texts: the same on every machine, whatever its settings.</summary>
    public static CultureInfo pEnglish { get; } = MakeEnglish();

    public static CultureInfo GetCultureInfo(string locale) => locale == "en-US" ? pEnglish : CultureInfo.GetCultureInfo(locale);

    /// <summary>Reads a stored date, English form first; whole seconds, without a time-zone kind.</summary>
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

    /// <summary>The Pacific time of a UTC time; a value of the kind UTC is never in daylight-saving time.</summary>
    public static DateTime GetPSTTimeFromUTC(DateTime dateTime)
    {
        DateTime shifted = dateTime.AddHours(-7);
        return shifted.IsDaylightSavingTime() ? shifted : shifted.AddHours(-1);
    }

    /// <summary>Packs a date: day in the top five bits, month in the next four, year in the lowest nineteen.</summary>
    public static int DateToInt(DateTime inDate) => (inDate.Day << 27) | (inDate.Month << 23) | inDate.Year;

    public static DateTime IntToDate(int inDateInt) => new(inDateInt & 0x7FFFF, (inDateInt >> 23) & 0xF, (int)((uint)inDateInt >> 27));

    public static string GetTimerString(int tn) => string.Create(CultureInfo.InvariantCulture, $"{tn / 60}:{tn % 60:00}");

    private static CultureInfo MakeEnglish()
    {
        var english = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        english.DateTimeFormat.ShortDatePattern = "M/d/yyyy";
        english.DateTimeFormat.LongTimePattern = "h:mm:ss tt";
        return CultureInfo.ReadOnly(english);
    }
}
