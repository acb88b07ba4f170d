namespace Game.Tests;

/// <summary>Simulates the real time that passes while the game runs. Sprite animations and the date depend on it.</summary>
internal sealed class SteppedClock : TimeProvider
{
    private readonly DateTimeOffset begin = System.GetUtcNow();

    public double Seconds { get; set; }

    /// <summary>Advances this clock, too, whenever the simulated input runs a frame.</summary>
    public void Follow(SimulatedInput input)
    {
        Action<float> stepGame = input.StepGame;
        input.StepGame = seconds =>
        {
            Seconds += seconds;
            stepGame(seconds);
        };
    }

    public override long GetTimestamp() => (long)(Seconds * TimestampFrequency);

    public override DateTimeOffset GetUtcNow() => begin.AddSeconds(Seconds);
}
