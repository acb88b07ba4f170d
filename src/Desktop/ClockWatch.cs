namespace Desktop;

/// <summary>
/// Notices that the computer has slept, or that its clock was set. The clock by which the game runs may stand still meanwhile,
/// and nothing else tells of it: the window is neither minimised nor restored.
/// </summary>
internal sealed class ClockWatch(TimeProvider clock)
{
    /// <summary>By less than that the wall clock is only set right.</summary>
    private static readonly TimeSpan Shortest = TimeSpan.FromMinutes(1);

    private DateTimeOffset wallTime = clock.GetUtcNow();
    private long runningTime = clock.GetTimestamp();

    /// <summary>Whether the wall clock has left the running one since it was asked last, ahead or back.</summary>
    public bool HasJumped()
    {
        DateTimeOffset wall = clock.GetUtcNow();
        long running = clock.GetTimestamp();
        TimeSpan ahead = wall - wallTime - clock.GetElapsedTime(runningTime, running);
        wallTime = wall;
        runningTime = running;
        return ahead.Duration() > Shortest;
    }
}
