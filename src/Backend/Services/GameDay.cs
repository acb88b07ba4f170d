using Veltrix.Util;

namespace Backend.Services;

/// <summary>The days of the Pacific calendar, by which the game counts its bonus days.</summary>
internal static class GameDay
{
    /// <summary>The number of the day at a time in UTC.</summary>
    public static long Of(DateTimeOffset time) => Utilities.GetPSTTimeFromUTC(time.DateTime).Date.Ticks / TimeSpan.TicksPerDay;
}
