namespace Engine;

/// <summary>The game's time: it passes in frames.</summary>
public sealed class FrameTime(TimeProvider clock)
{
    /// <summary>The most that one frame may count for; a longer one would time out every request.</summary>
    public const float LongestFrame = 0.3f;

    private readonly long start = clock.GetTimestamp();
    private double unscaledSeconds;

    /// <summary>How fast scaled time passes; 0 stands still.</summary>
    public float Scale { get; set; } = 1f;

    /// <summary>Scaled seconds since the last frame.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds since the last frame, whatever the scale.</summary>
    public float UnscaledDelta { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public float Now => (float)ScaledSeconds;

    public float UnscaledNow => (float)unscaledSeconds;

    /// <summary>Real seconds since the start, also within a frame.</summary>
    public float SinceStart => (float)clock.GetElapsedTime(start).TotalSeconds;

    /// <summary>Scaled seconds since the newest scene was loaded.</summary>
    public float SinceSceneLoaded => Now - SceneLoadedAt;

    public int FrameNumber { get; private set; }

    public DateTimeOffset UtcNow => clock.GetUtcNow();

    internal float SceneLoadedAt { get; set; }

    /// <summary>The sum of all frames needs more digits than one frame: after hours of play single precision would run slow.</summary>
    internal double ScaledSeconds { get; private set; }

    internal void Advance(float realSeconds)
    {
        FrameNumber++;
        UnscaledDelta = Math.Clamp(realSeconds, 0f, LongestFrame);
        Delta = UnscaledDelta * Scale;
        unscaledSeconds += UnscaledDelta;
        ScaledSeconds += Delta;
    }
}
