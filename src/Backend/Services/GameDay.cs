using Veltrix.Util;

namespace Backend.Services;

/// <summary>Numbers the days by Pacific time, as the game does for its daily bonuses.</summary>
internal static class GameDay
{
    /// <summary>Returns the number of the day at a time in UTC.</summary>
    public static long GetNumber(DateTimeOffset time) => Utilities.GetPSTTimeFromUTC(time.DateTime).Date.Ticks / TimeSpan.TicksPerDay;
}
