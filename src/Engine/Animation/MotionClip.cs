using System.Linq;

namespace Engine;

/// <summary>What a clip does when it comes to its end.</summary>
public enum ClipWrap
{
    /// <summary>Ends, and leaves everything as it is then.</summary>
    Once,

    /// <summary>Begins again.</summary>
    Loop,

    /// <summary>Goes back and forth.</summary>
    PingPong,

    /// <summary>Goes on showing its end.</summary>
    Hold,
}

/// <summary>A piece of animation: tracks that move members of an object and of those below it, and calls at certain times.</summary>
public sealed class MotionClip : DesignAsset
{
    private float duration;
    private ClipEvent[]? sortedEvents;

    /// <summary>Seconds; 0 takes the time of the last key or event.</summary>
    public float Length;

    public ClipWrap Wrap;

    public List<MotionTrack> Tracks = [];

    public List<ClipEvent> Events = [];

    /// <summary>The length in use, never 0; a clip without any content lasts a second.</summary>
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
