namespace Game.Tests;

/// <summary>Real time as it would pass while the game is shown; sprite animations and the date go by it.</summary>
internal sealed class SteppedClock : TimeProvider
{
    public double Seconds { get; set; }

    public override long GetTimestamp() => (long)(Seconds * TimestampFrequency);

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(Seconds);
}
