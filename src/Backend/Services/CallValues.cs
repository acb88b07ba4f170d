using System.Globalization;

namespace Backend.Services;

/// <summary>Reads the other plain values among a call's fields, strictly in the form in which the game writes them.</summary>
internal static class CallValues
{
    /// <summary>"True" or "False".</summary>
    public static bool GetFlag(this WebCall call, string field) =>
        bool.TryParse(call.Get(field), out bool flag) ? flag : throw new BadCallException($"the field \"{field}\" is neither true nor false");

    /// <summary>A date such as "6/15/2021 3:04:05 PM", in UTC. Some systems put a narrow space before the last part.</summary>
    public static DateTime GetDate(this WebCall call, string field) =>
        DateTime.TryParseExact(call.Get(field).Replace('\u202f', ' '), "M/d/yyyy h:mm:ss tt", CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime date)
            ? date
            : throw new BadCallException($"the field \"{field}\" is no date");
}
