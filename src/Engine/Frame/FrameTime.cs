namespace Engine;

/// <summary>The game's time, which advances once per frame.</summary>
public sealed class FrameTime(TimeProvider clock)
{
    /// <summary>Maximum seconds that one frame counts for; a longer frame would make every request time out.</summary>
    public const float MaxFrameSeconds = 0.3f;

    private readonly long start = clock.GetTimestamp();
    private double unscaledSeconds;

    /// <summary>Speed of the scaled time; 0 stops it.</summary>
    public float Scale { get; set; } = 1f;

    /// <summary>Scaled seconds since the last frame.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds since the last frame, not scaled.</summary>
    public float UnscaledDelta { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public float Now => (float)ScaledSeconds;

    public float UnscaledNow => (float)unscaledSeconds;

    /// <summary>Real seconds since the start; they also advance within a frame.</summary>
    public float RealSecondsSinceStart => (float)clock.GetElapsedTime(start).TotalSeconds;

    /// <summary>Scaled seconds since the newest scene was loaded.</summary>
    public float SinceSceneLoaded => Now - SceneLoadedAt;

    public int FrameNumber { get; private set; }

    public DateTimeOffset UtcNow => clock.GetUtcNow();

    internal float SceneLoadedAt { get; set; }

    /// <summary>A double, because after hours of play a float is too inexact to add single frames to it: time would run slow.</summary>
    internal double ScaledSeconds { get; private set; }

    internal void Advance(float realSeconds)
    {
        FrameNumber++;
        UnscaledDelta = Math.Clamp(realSeconds, 0f, MaxFrameSeconds);
        Delta = UnscaledDelta * Scale;
        unscaledSeconds += UnscaledDelta;
        ScaledSeconds += Delta;
    }
}
