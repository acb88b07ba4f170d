namespace Engine;

/// <summary>A clip as an object plays it: how far it is, how fast, and how much it counts beside others.</summary>
public sealed class PlayedClip
{
    /// <summary>Times are sums of frames; without some slack an event or the end could come a frame late.</summary>
    private const double Slack = 1e-5;

    private readonly MotionMixer mixer;
    private double time;
    private long cycle;
    private int nextEvent;
    private float fading;
    private float goal;
    private bool endsFaded;
    private ClipWrap? wrap;

    internal PlayedClip(string name, MotionClip clip, MotionMixer mixer)
    {
        Name = name;
        Clip = clip;
        this.mixer = mixer;
    }

    public string Name { get; }

    public MotionClip Clip { get; }

    public float Speed { get; set; } = 1f;

    public ClipWrap Wrap
    {
        get => wrap ?? mixer.DefaultWrap ?? Clip.Wrap;
        set => wrap = value;
    }

    /// <summary>The length in seconds at usual speed.</summary>
    public float Length => Clip.Duration;

    /// <summary>Seconds since the clip's start, going on through all repetitions. Setting it passes over the events before.</summary>
    public float Time
    {
        get => (float)time;
        set
        {
            time = value;
            cycle = Repeats ? (long)Math.Floor((time + Slack) / Length) : 0;
            nextEvent = 0;
            while (nextEvent < Clip.SortedEvents.Length && EventTime() < time - Slack)
            {
                nextEvent++;
            }
            HasChanged = true;
        }
    }

    /// <summary>The time in lengths: 1 at the end, more in later repetitions. It stays when the clip has ended.</summary>
    public float NormalizedTime
    {
        get => (float)(time / Length);
        set => Time = value * Length;
    }

    /// <summary>How much the clip counts, from 0 to 1: less than 1 while it fades in or out.</summary>
    public float Weight
    {
        get;
        set
        {
            fading = 0f;
            HasChanged |= field != value;
            field = value;
        }
    }

    /// <summary>Whether the clip's time passes, also while its weight is 0.</summary>
    public bool Enabled
    {
        get;
        set
        {
            HasChanged |= field != value;
            field = value;
            if (value)
            {
                mixer.Include(this);
            }
        }
    }

    /// <summary>Clips on a higher layer take what they want of an object before those below get the rest.</summary>
    public int Layer { get; set; }

    /// <summary>Adds what the clip changes since its start to what the others show.</summary>
    public bool IsAdditive { get; set; }

    /// <summary>Whether it is to be seen: it counts, or fades in.</summary>
    public bool IsPlaying => Enabled && (Weight > 0f || fading > 0f);

    /// <summary>How much the whole layer counts.</summary>
    internal float LayerWeight
    {
        get;
        set
        {
            HasChanged |= field != value;
            field = value;
        }
    } = 1f;

    /// <summary>Whether the clip has to be shown anew.</summary>
    internal bool HasChanged { get; private set; }

    /// <summary>What the clip's tracks move, in their order; none before it is first shown.</summary>
    internal AnimatedMember?[]? Members { get; set; }

    internal bool Repeats => Wrap is ClipWrap.Loop or ClipWrap.PingPong;

    /// <summary>Until the end; a clip that goes on by itself has none.</summary>
    internal float SecondsLeft => Wrap == ClipWrap.Once && Speed != 0f ? (float)(Speed > 0f ? (Length - time) / Speed : time / -Speed) : float.PositiveInfinity;

    internal bool IsAtEnd => !Repeats && (Speed < 0f ? time <= 0.0 : time >= Length - Slack);

    /// <summary>Plays from the start, or goes on playing, and fades in.</summary>
    internal void Begin(bool fromStart, float fadeSeconds)
    {
        if (fromStart || !IsPlaying)
        {
            Time = 0f;
        }
        Fade(1f, fadeSeconds);
    }

    /// <summary>Fades out and ends then.</summary>
    internal void End(float fadeSeconds)
    {
        if (Enabled)
        {
            Fade(0f, fadeSeconds, ends: true);
        }
    }

    /// <summary>Brings the clip to a weight. Its time passes from now on.</summary>
    internal void Fade(float weight, float seconds, bool ends = false)
    {
        Enabled = true;
        goal = weight;
        endsFaded = ends;
        float way = weight - Weight;
        if (seconds > 0f && way != 0f)
        {
            fading = way / seconds;
            return;
        }
        EndFade();
    }

    /// <summary>Lets time pass, and adds the events that it passes: each once whenever the clip comes to it.</summary>
    internal void Advance(float seconds, List<ClipEvent> passed)
    {
        if (fading != 0f)
        {
            float rate = fading;
            float next = Weight + (rate * seconds);
            if (rate > 0f ? next >= goal : next <= goal)
            {
                EndFade();
            }
            else
            {
                Weight = next;
                fading = rate;
            }
        }
        double way = (double)seconds * Speed;
        HasChanged |= way != 0.0 && !IsAtEnd && Weight > 0f;
        time += way;
        PassEvents(passed);
    }

    /// <summary>Tells the members what the clip wants of them now.</summary>
    internal void Write()
    {
        HasChanged = false;
        float weight = Weight * LayerWeight;
        if (weight == 0f || !Enabled)
        {
            return;
        }
        float at = LocalTime;
        for (int i = 0; i < Members!.Length; i++)
        {
            if (Members[i] is not { } member)
            {
                continue;
            }
            if (IsAdditive)
            {
                Clip.Tracks[i].WriteChange(member, at, weight);
            }
            else
            {
                Clip.Tracks[i].Write(member, at, weight);
            }
        }
    }

    private float LocalTime
    {
        get
        {
            if (!Repeats)
            {
                return (float)Math.Clamp(time, 0.0, Length);
            }
            double whole = Math.Floor(time / Length);
            double rest = time - (whole * Length);
            return (float)(IsBackwards((long)whole) ? Length - rest : rest);
        }
    }

    private void EndFade()
    {
        Weight = goal;
        Enabled &= !endsFaded;
    }

    private bool IsBackwards(long inCycle) => Wrap == ClipWrap.PingPong && inCycle % 2 != 0;

    private void PassEvents(List<ClipEvent> passed)
    {
        ClipEvent[] events = Clip.SortedEvents;
        while (events.Length > 0)
        {
            if (nextEvent == events.Length)
            {
                if (!Repeats || (cycle + 1) * (double)Length > time + Slack)
                {
                    return;
                }
                cycle++;
                nextEvent = 0;
            }
            if (EventTime() > time + Slack)
            {
                return;
            }
            if (Weight > 0f)
            {
                passed.Add(events[IsBackwards(cycle) ? events.Length - 1 - nextEvent : nextEvent]);
            }
            nextEvent++;
        }
    }

    /// <summary>When the next event of the present repetition is due; one beyond the clip's end comes at the end.</summary>
    private double EventTime()
    {
        ClipEvent[] events = Clip.SortedEvents;
        bool isBackwards = IsBackwards(cycle);
        float at = Math.Min(events[isBackwards ? events.Length - 1 - nextEvent : nextEvent].Time, Length);
        return (cycle * (double)Length) + (isBackwards ? Length - at : at);
    }
}
