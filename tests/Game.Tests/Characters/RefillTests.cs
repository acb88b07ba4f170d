/*
 * Runs RefillClock at a fixed time, so results can be compared to the second. The theory calls
 * Refill once on a clock that is overdue, on time or early. The facts take one clock through
 * spending and adding, and check that a refill time of 0 turns refilling off.
 */
using Brindlemoor.Characters;

namespace Game.Tests.Characters;

/// <summary>Tests units that refill over time: one every 300 seconds, up to 20.</summary>
public sealed class RefillTests
{
    private static readonly DateTime Now = new(2026, 12, 24, 18, 0, 0);

    /// <summary>
    /// With 3 units and 650 seconds overdue, units were due 650, 350 and 50 seconds ago: 3 + 3 = 6,
    /// and the next comes in 300 - 50 = 250 seconds. A wait of 1e6 seconds is cut to 300.
    /// </summary>
    [Theory]
    [InlineData(3, 650, 6, 250)]
    [InlineData(3, 1, 4, 299)]
    [InlineData(3, 300, 5, 300)]
    [InlineData(3, 0, 3, 0)]
    [InlineData(3, -100, 3, 100)]
    [InlineData(3, -1e6, 3, 300)]
    [InlineData(19, 1, 20, null)]
    [InlineData(3, 2e10, 20, null)]
    [InlineData(55, 650, 55, null)]
    public void Units_refill_up_to_the_cap_and_none_is_lost(int units, double secondsOverdue, int expected, int? secondsToNext)
    {
        var clock = new RefillClock(units, 20, 300) { pNextRefill = Now.AddSeconds(-secondsOverdue) };
        DateTime savedRefill = clock.pNextRefill;
        // Otherwise the wait would start again at each visit after the clock was set back.
        Assert.Equal(clock.Refill(Now), clock.pNextRefill != savedRefill);
        Assert.Equal((expected, secondsToNext), (clock.pUnits, clock.pIsPending ? (int)(clock.pNextRefill - Now).TotalSeconds : null));
    }

    [Fact]
    public void A_refill_begins_when_something_is_missing()
    {
        var clock = new RefillClock(60, 20, 300);
        Assert.Equal((true, false), (clock.TrySpend(5, Now), clock.pIsPending));
        Assert.Equal((true, true), (clock.TrySpend(36, Now), clock.pIsPending));
        // 55 - 36 = 19 started the refill. Now 18 remain, so spending 19 fails and takes nothing.
        Assert.Equal((true, false), (clock.TrySpend(1, Now.AddSeconds(100)), clock.TrySpend(19, Now)));
        Assert.Equal((18, Now.AddSeconds(300)), (clock.pUnits, clock.pNextRefill));
        Assert.Equal(200 + 300, clock.GetSecondsToFull(Now.AddSeconds(100)));
        clock.Add(5, clamp: true);
        Assert.Equal((20, false, 0d), (clock.pUnits, clock.pIsPending, clock.GetSecondsToFull(Now)));
        clock.Add(5, clamp: false);
        // 25 is above the cap already, so a clamped addition neither raises it nor cuts it to 20.
        clock.Add(5, clamp: true);
        Assert.Equal(25, clock.pUnits);
    }

    [Fact]
    public void Without_a_refill_time_nothing_refills()
    {
        var clock = new RefillClock(3, 20, 0) { pNextRefill = Now.AddSeconds(-10) };
        Assert.False(clock.Refill(Now));
    }
}
