/*
 * Moves a wall clock and a running clock by different amounts to check that ClockJumpDetector
 * reports a jump only when they drift far apart between two checks, as after a computer's sleep.
 */
namespace Desktop.Tests;

public sealed class ClockJumpDetectorTests
{
    /// <summary>
    /// A gap of about 61 seconds counts and one of 30 does not. Nine hours on both clocks are
    /// merely a long pause, and a wall clock set back counts as well.
    /// </summary>
    [Theory]
    [InlineData(9 * 3600, 0.02, true)]
    [InlineData(61, 0.02, true)]
    [InlineData(9 * 3600, 9 * 3600, false)]
    [InlineData(30, 0.02, false)]
    [InlineData(-3600, 0.02, true)]
    public void A_jump_is_detected_when_only_the_wall_clock_moves(double wall, double running, bool hasJumped)
    {
        var clock = new TwoClocks();
        var detector = new ClockJumpDetector(clock);
        clock.Advance(0.02, 0.02);
        Assert.False(detector.HasJumped());
        clock.Advance(wall, running);
        Assert.Equal(hasJumped, detector.HasJumped());
        // A jump is reported once: the next check compares with the new times.
        clock.Advance(0.02, 0.02);
        Assert.False(detector.HasJumped());
    }

    /// <summary>A wall clock and a running clock, which may stand still while the wall clock goes on.</summary>
    private sealed class TwoClocks : TimeProvider
    {
        private DateTimeOffset wall = DateTimeOffset.UnixEpoch.AddYears(60);
        private TimeSpan running;

        /// <summary>
        /// Makes one timestamp unit equal one TimeSpan tick, so GetTimestamp can return the ticks
        /// unconverted.
        /// </summary>
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override DateTimeOffset GetUtcNow() => wall;

        public override long GetTimestamp() => running.Ticks;

        public void Advance(double wallSeconds, double runningSeconds)
        {
            wall += TimeSpan.FromSeconds(wallSeconds);
            running += TimeSpan.FromSeconds(runningSeconds);
        }
    }
}
