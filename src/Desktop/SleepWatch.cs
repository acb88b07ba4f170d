namespace Desktop;

/// <summary>
/// Notices that the computer has slept. The clock by which the game runs may stand still meanwhile, and nothing else tells
/// of it: the window is neither minimised nor restored.
/// </summary>
internal sealed class SleepWatch(TimeProvider clock)
{
    /// <summary>By less than that the wall clock is only set right.</summary>
    private static readonly TimeSpan Shortest = TimeSpan.FromMinutes(1);

    private DateTimeOffset wallTime = clock.GetUtcNow();
    private long runningTime = clock.GetTimestamp();

    /// <summary>Whether the wall clock has gone further than the running one since it was asked last.</summary>
    public bool HasSlept()
    {
        DateTimeOffset wall = clock.GetUtcNow();
        long running = clock.GetTimestamp();
        TimeSpan ahead = wall - wallTime - clock.GetElapsedTime(runningTime, running);
        wallTime = wall;
        runningTime = running;
        return ahead > Shortest;
    }
}
