namespace Engine;

/// <summary>The playback state of a clip on an object: its time, speed and weight.</summary>
public sealed class PlayedClip
{
    /// <summary>A tolerance in seconds. Times are sums of frame times, so without it an event or the end could come a frame late.</summary>
    private const double TimeTolerance = 1e-5;

    private readonly MotionMixer mixer;
    private double time;
    private long cycle;
    private int nextEvent;
    private float fadeRate;
    private float targetWeight;
    private bool endsAfterFade;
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

    /// <summary>The length in seconds at normal speed.</summary>
    public float Length => Clip.Duration;

    /// <summary>Seconds since the clip's start, including all repetitions. Setting it skips the events before the new time.</summary>
    public float Time
    {
        get => (float)time;
        set
        {
            time = value;
            cycle = Repeats ? (long)Math.Floor((time + TimeTolerance) / Length) : 0;
            nextEvent = 0;
            while (nextEvent < Clip.SortedEvents.Length && GetNextEventTime() < time - TimeTolerance)
            {
                nextEvent++;
            }
            HasChanged = true;
        }
    }

    /// <summary>The time as a multiple of the clip's length: 1 is its end, more in later repetitions. It is kept after the clip has ended.</summary>
    public float NormalizedTime
    {
        get => (float)(time / Length);
        set => Time = value * Length;
    }

    /// <summary>The clip's weight from 0 to 1; less than 1 while it fades in or out.</summary>
    public float Weight
    {
        get;
        set
        {
            fadeRate = 0f;
            HasChanged |= field != value;
            field = value;
        }
    }

    /// <summary>Whether the clip's time advances, even if its weight is 0.</summary>
    public bool Enabled
    {
        get;
        set
        {
            HasChanged |= field != value;
            field = value;
            if (value)
            {
                mixer.Add(this);
            }
        }
    }

    /// <summary>The clip's layer. Clips on higher layers come first; those below get the weight that is left.</summary>
    public int Layer { get; set; }

    /// <summary>Whether the clip's change since its start is added to what the other clips show.</summary>
    public bool IsAdditive { get; set; }

    /// <summary>Whether the clip can be seen: it has some weight or is fading in.</summary>
    public bool IsPlaying => Enabled && (Weight > 0f || fadeRate > 0f);

    /// <summary>The weight of the whole layer.</summary>
    internal float LayerWeight
    {
        get;
        set
        {
            HasChanged |= field != value;
            field = value;
        }
    } = 1f;

    /// <summary>Whether the clip must be applied again.</summary>
    internal bool HasChanged { get; private set; }

    /// <summary>The animated members, in the order of the clip's tracks; null before the clip is first shown.</summary>
    internal AnimatedMember?[]? Members { get; set; }

    internal bool Repeats => Wrap is ClipWrap.Loop or ClipWrap.PingPong;

    /// <summary>Seconds until the end; infinite for a clip that doesn't end by itself.</summary>
    internal float SecondsLeft => Wrap == ClipWrap.Once && Speed != 0f ? (float)(Speed > 0f ? (Length - time) / Speed : time / -Speed) : float.PositiveInfinity;

    internal bool IsAtEnd => !Repeats && (Speed < 0f ? time <= 0.0 : time >= Length - TimeTolerance);

    /// <summary>Starts the clip, or continues it if it is already playing, and fades it in.</summary>
    internal void Begin(bool fromStart, float fadeSeconds)
    {
        if (fromStart || !IsPlaying)
        {
            Time = 0f;
        }
        Fade(1f, fadeSeconds);
    }

    /// <summary>Fades the clip out and then ends it.</summary>
    internal void End(float fadeSeconds)
    {
        if (Enabled)
        {
            Fade(0f, fadeSeconds, ends: true);
        }
    }

    /// <summary>Fades the clip to a weight. From now on its time advances.</summary>
    internal void Fade(float weight, float seconds, bool ends = false)
    {
        Enabled = true;
        targetWeight = weight;
        endsAfterFade = ends;
        float change = weight - Weight;
        if (seconds > 0f && change != 0f)
        {
            fadeRate = change / seconds;
            return;
        }
        EndFade();
    }

    /// <summary>Advances the clip, and adds each event that it passes to the list.</summary>
    internal void Advance(float seconds, List<ClipEvent> passedEvents)
    {
        if (fadeRate != 0f)
        {
            float rate = fadeRate;
            float next = Weight + (rate * seconds);
            if (rate > 0f ? next >= targetWeight : next <= targetWeight)
            {
                EndFade();
            }
            else
            {
                Weight = next;
                fadeRate = rate;
            }
        }
        double change = (double)seconds * Speed;
        HasChanged |= change != 0.0 && !IsAtEnd && Weight > 0f;
        time += change;
        CollectEvents(passedEvents);
    }

    /// <summary>Passes the clip's current values to the animated members.</summary>
    internal void Write()
    {
        HasChanged = false;
        float weight = Weight * LayerWeight;
        if (weight == 0f || !Enabled)
        {
            return;
        }
        float clipTime = LocalTime;
        for (int i = 0; i < Members!.Length; i++)
        {
            if (Members[i] is not { } member)
            {
                continue;
            }
            if (IsAdditive)
            {
                Clip.Tracks[i].WriteOffset(member, clipTime, weight);
            }
            else
            {
                Clip.Tracks[i].Write(member, clipTime, weight);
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
            double wholeCycles = Math.Floor(time / Length);
            double timeInCycle = time - (wholeCycles * Length);
            return (float)(IsBackwards((long)wholeCycles) ? Length - timeInCycle : timeInCycle);
        }
    }

    private void EndFade()
    {
        Weight = targetWeight;
        Enabled &= !endsAfterFade;
    }

    private bool IsBackwards(long inCycle) => Wrap == ClipWrap.PingPong && inCycle % 2 != 0;

    private void CollectEvents(List<ClipEvent> passedEvents)
    {
        ClipEvent[] events = Clip.SortedEvents;
        while (events.Length > 0)
        {
            if (nextEvent == events.Length)
            {
                if (!Repeats || (cycle + 1) * (double)Length > time + TimeTolerance)
                {
                    return;
                }
                cycle++;
                nextEvent = 0;
            }
            if (GetNextEventTime() > time + TimeTolerance)
            {
                return;
            }
            if (Weight > 0f)
            {
                passedEvents.Add(events[IsBackwards(cycle) ? events.Length - 1 - nextEvent : nextEvent]);
            }
            nextEvent++;
        }
    }

    /// <summary>Returns the time of the next event in the current repetition. An event beyond the clip's end comes at the end.</summary>
    private double GetNextEventTime()
    {
        ClipEvent[] events = Clip.SortedEvents;
        bool isBackwards = IsBackwards(cycle);
        float clipTime = Math.Min(events[isBackwards ? events.Length - 1 - nextEvent : nextEvent].Time, Length);
        return (cycle * (double)Length) + (isBackwards ? Length - clipTime : clipTime);
    }
}
