using System.Globalization;

namespace Backend.Services;

/// <summary>Reads numbers, flags and dates from a request's fields, only in the form in which the game writes them.</summary>
internal static class CallValues
{
    /// <summary>Reads a whole number.</summary>
    public static int GetNumber(this WebCall call, string field) =>
        int.TryParse(call.Get(field), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new BadRequestException($"the field \"{field}\" is not a number");

    /// <summary>Reads "True" or "False".</summary>
    public static bool GetFlag(this WebCall call, string field) =>
        bool.TryParse(call.Get(field), out bool flag) ? flag : throw new BadRequestException($"the field \"{field}\" is neither true nor false");

    /// <summary>Reads a UTC date such as "6/15/2021 3:04:05 PM". Some systems write a narrow space before the last part.</summary>
    public static DateTime GetDate(this WebCall call, string field) =>
        DateTime.TryParseExact(
            call.Get(field).Replace('\u202f', ' '), "M/d/yyyy h:mm:ss tt", CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime date)
            ? date
            : throw new BadRequestException($"the field \"{field}\" is not a date");
}
