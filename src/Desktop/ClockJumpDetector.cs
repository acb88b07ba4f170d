namespace Desktop;

/// <summary>
/// Detects that the computer was asleep or that its clock was set. The clock that measures the game's frames may stand still
/// meanwhile, and no event reports it: the window is neither minimised nor restored.
/// </summary>
internal sealed class ClockJumpDetector(TimeProvider clock)
{
    /// <summary>Smaller jumps are mere corrections of the system clock.</summary>
    private static readonly TimeSpan MinJump = TimeSpan.FromMinutes(1);

    private DateTimeOffset wallTime = clock.GetUtcNow();
    private long runningTime = clock.GetTimestamp();

    /// <summary>Whether the system clock has jumped forwards or backwards since the last call.</summary>
    public bool HasJumped()
    {
        DateTimeOffset wall = clock.GetUtcNow();
        long running = clock.GetTimestamp();
        TimeSpan jump = wall - wallTime - clock.GetElapsedTime(runningTime, running);
        wallTime = wall;
        runningTime = running;
        return jump.Duration() > MinJump;
    }
}
