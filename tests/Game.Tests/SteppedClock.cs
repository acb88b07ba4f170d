namespace Game.Tests;

/// <summary>Real time as it would pass while the game is shown; sprite animations and the date go by it.</summary>
internal sealed class SteppedClock : TimeProvider
{
    private readonly DateTimeOffset begin = System.GetUtcNow();

    public double Seconds { get; set; }

    public override long GetTimestamp() => (long)(Seconds * TimestampFrequency);

    public override DateTimeOffset GetUtcNow() => begin.AddSeconds(Seconds);
}
