namespace Game.Tests.Hub;

public sealed class CountdownTests : IDisposable
{
    private readonly SteppedClock clock = new();
    private readonly Runtime game;
    private readonly Brindlemoor.GameFlow.TimerManager timers;
    private readonly List<double> heard = [];

    public CountdownTests()
    {
        game = new Runtime(new RuntimeOptions { TimeProvider = clock });
        timers = new SceneObject("Timers").Add<Brindlemoor.GameFlow.TimerManager>();
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(3.0, "3 2 1 0")]
    [InlineData(2.5, "2 1 0")]
    [InlineData(0.0, "0")]
    [InlineData(-4.0, "")]
    public void Tells_the_seconds_left_down_to_zero(double seconds, string expected)
    {
        timers.AddTimer(seconds, heard.Add);
        Play(6);
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void A_moment_comes_while_the_machine_sleeps()
    {
        timers.AddCountdown(ServerTime.pCurrentTime.AddSeconds(100.0), heard.Add);
        Play(2);
        clock.Seconds += 95.0;
        Play(8);
        Assert.Equal([100, 99, 98, 2, 1, 0], heard);
    }

    [Fact]
    public void Who_is_called_may_stop_and_begin_countdowns()
    {
        var others = new List<double>();
        Brindlemoor.GameFlow.TimerManager.TimerUtility? stopped = null;
        timers.AddTimer(3.0, left =>
        {
            heard.Add(left);
            if (left == 2.0)
            {
                timers.RemoveTimer(stopped!);
                timers.AddTimer(1.0, others.Add);
            }
        });
        stopped = timers.AddTimer(9.0, _ => others.Add(9.0));
        timers.AddTimer(3.0, heard.Add);
        Play(6);
        Assert.Equal([3, 3, 2, 2, 1, 1, 0, 0], heard);
        Assert.Equal([9, 1, 0], others);
    }

    private void Play(int seconds)
    {
        for (int i = 0; i < 4 * seconds; i++)
        {
            clock.Seconds += 0.25;
            game.Step(0.25f);
        }
    }
}
