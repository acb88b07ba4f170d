/*
 * Tests SleepWatch with a time provider whose wall clock and running clock can be moved apart.
 * HasSlept goes by what has happened since the call before, so the test calls it after each
 * advance, and the last call must no longer report the sleep. In the cases, a lead of the wall
 * clock of 29.98 seconds is no sleep, and one of 60.98 seconds is.
 */
namespace Desktop.Tests;

public sealed class SleepWatchTests
{
    [Theory]
    [InlineData(9 * 3600, 0.02, true)]
    [InlineData(61, 0.02, true)]
    [InlineData(9 * 3600, 9 * 3600, false)]
    [InlineData(30, 0.02, false)]
    [InlineData(-3600, 0.02, false)]
    public void A_computer_has_slept_when_only_the_wall_clock_went_on(double wall, double running, bool hasSlept)
    {
        var clock = new TwoClocks();
        var watch = new SleepWatch(clock);
        clock.Advance(0.02, 0.02);
        Assert.False(watch.HasSlept());
        clock.Advance(wall, running);
        Assert.Equal(hasSlept, watch.HasSlept());
        clock.Advance(0.02, 0.02);
        Assert.False(watch.HasSlept());
    }

    /// <summary>The wall clock and the one that may stand still.</summary>
    private sealed class TwoClocks : TimeProvider
    {
        private DateTimeOffset wall = DateTimeOffset.UnixEpoch.AddYears(60);
        private TimeSpan running;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override DateTimeOffset GetUtcNow() => wall;

        /// <summary>
        /// Counts in the unit that TimestampFrequency states, so elapsed times convert exactly.
        /// </summary>
        public override long GetTimestamp() => running.Ticks;

        public void Advance(double wallSeconds, double runningSeconds)
        {
            wall += TimeSpan.FromSeconds(wallSeconds);
            running += TimeSpan.FromSeconds(runningSeconds);
        }
    }
}
