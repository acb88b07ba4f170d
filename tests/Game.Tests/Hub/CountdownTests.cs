/*
 * Checks the countdown timers against a clock that moves only when a test moves it. Wait advances
 * the clock and the game together in quarter seconds, and the callbacks append the seconds left to
 * a list that the tests compare.
 */
namespace Game.Tests.Hub;

public sealed class CountdownTests : IDisposable
{
    private readonly SteppedClock clock = new();
    private readonly Runtime game;
    private readonly Brindlemoor.GameFlow.TimerManager timers;
    private readonly List<double> reported = [];

    public CountdownTests()
    {
        game = new Runtime(new RuntimeOptions { TimeProvider = clock });
        timers = new SceneObject("Timers").Add<Brindlemoor.GameFlow.TimerManager>();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Only whole seconds are reported: 2.5 begins at 2. A negative time reports nothing, not even
    /// the final 0.
    /// </summary>
    [Theory]
    [InlineData(3.0, "3 2 1 0")]
    [InlineData(2.5, "2 1 0")]
    [InlineData(0.0, "0")]
    [InlineData(-4.0, "")]
    public void Reports_the_seconds_left_down_to_zero(double seconds, string expected)
    {
        timers.AddTimer(seconds, reported.Add);
        Wait(6);
        Assert.Equal(expected, string.Join(' ', reported));
    }

    [Fact]
    public void A_countdown_continues_while_the_device_sleeps()
    {
        timers.AddCountdown(ServerTime.pCurrentTime.AddSeconds(100.0), reported.Add);
        Wait(2);
        // The clock jumps without a game step. By then 2 + 95 = 97 of the 100 seconds are over, so
        // the reports go from 98 straight to 3.
        clock.Seconds += 95.0;
        Wait(8);
        Assert.Equal([100, 99, 98, 3, 2, 1, 0], reported);
    }

    [Fact]
    public void A_callback_may_stop_and_start_countdowns()
    {
        var otherReported = new List<double>();
        // Declared ahead of its timer because the first callback captures it; it is set long
        // before that callback reads it at 2.
        Brindlemoor.GameFlow.TimerManager.TimerUtility? stopped = null;
        timers.AddTimer(3.0, secondsLeft =>
        {
            reported.Add(secondsLeft);
            if (secondsLeft == 2.0)
            {
                timers.RemoveTimer(stopped!);
                timers.AddTimer(1.0, otherReported.Add);
            }
        });
        stopped = timers.AddTimer(9.0, _ => otherReported.Add(9.0));
        timers.AddTimer(3.0, reported.Add);
        Wait(6);
        Assert.Equal([3, 3, 2, 2, 1, 1, 0, 0], reported);
        // The nine-second timer is removed before its second report, which would have added
        // another 9.
        Assert.Equal([9, 1, 0], otherReported);
    }

    private void Wait(int seconds)
    {
        for (int i = 0; i < 4 * seconds; i++)
        {
            clock.Seconds += 0.25;
            game.Step(0.25f);
        }
    }
}
