using System.Linq;

namespace Engine;

/// <summary>What a clip does at its end.</summary>
public enum ClipWrap
{
    /// <summary>Stops, and leaves everything as it is.</summary>
    Once,

    /// <summary>Starts again.</summary>
    Loop,

    /// <summary>Alternates between forwards and backwards.</summary>
    PingPong,

    /// <summary>Keeps showing its end.</summary>
    Hold,
}

/// <summary>An animation clip: tracks that animate members of an object and of its children, and method calls at certain times.</summary>
public sealed class MotionClip : DesignAsset
{
    private float duration;
    private ClipEvent[]? sortedEvents;

    /// <summary>The length in seconds; 0 uses the time of the last key or event.</summary>
    public float Length;

    public ClipWrap Wrap;

    public List<MotionTrack> Tracks = [];

    public List<ClipEvent> Events = [];

    /// <summary>The actual length in seconds, never 0. An empty clip lasts one second.</summary>
    internal float Duration
    {
        get
        {
            if (duration == 0f)
            {
                float last = Math.Max(Tracks.Select(static t => t.End).DefaultIfEmpty().Max(), Events.Select(static e => e.Time).DefaultIfEmpty().Max());
                duration = Length > 0f ? Length : last > 0f ? last : 1f;
            }
            return duration;
        }
    }

    internal ClipEvent[] SortedEvents => sortedEvents ??= [.. Events.OrderBy(static e => e.Time)];
}
