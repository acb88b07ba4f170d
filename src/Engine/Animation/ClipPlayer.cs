using System.Linq;

namespace Engine;

/// <summary>Plays clips by name on its object. What a clip moved stays where the clip left it.</summary>
public sealed class ClipPlayer : AnimatedComponent
{
    private readonly MotionMixer mixer;
    private readonly List<PlayedClip> states = [];
    private readonly Queue<(PlayedClip Clip, float FadeSeconds)> waiting = [];
    private List<MotionClip> clips = [];

    public ClipPlayer() => mixer = new MotionMixer(this, returnsToRest: false);

    /// <summary>The clips that can be played by their names.</summary>
    [Authored]
    public List<MotionClip> Clips
    {
        get => clips;
        set
        {
            clips = value;
            states.Clear();
            foreach (MotionClip clip in value)
            {
                Add(clip, clip.Name);
            }
        }
    }

    /// <summary>The clip that is played when none is named; otherwise the first one.</summary>
    [Authored]
    public MotionClip? DefaultClip { get; set; }

    /// <summary>Plays the default clip whenever the object becomes active.</summary>
    [Authored]
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>What clips do at their end unless their states say otherwise; none: what is written in each clip.</summary>
    [Authored]
    public ClipWrap? DefaultWrap
    {
        get => mixer.DefaultWrap;
        set => mixer.DefaultWrap = value;
    }

    /// <summary>The clips as they are played here, with their speeds and times.</summary>
    public IReadOnlyList<PlayedClip> States => states;

    /// <summary>The clip of a name as it is played here; none when there is none.</summary>
    public PlayedClip? this[string name]
    {
        get
        {
            foreach (PlayedClip state in states)
            {
                if (state.Name == name)
                {
                    return state;
                }
            }
            return null;
        }
    }

    /// <summary>Whether any clip is playing.</summary>
    public bool IsPlaying => states.Exists(static s => s.IsPlaying);

    public bool Has(string name) => this[name] is not null;

    public void Add(MotionClip clip, string name)
    {
        Remove(name);
        states.Add(new PlayedClip(name, clip, mixer));
    }

    public void Remove(string name)
    {
        if (this[name] is { } state)
        {
            state.End(0f);
            states.Remove(state);
        }
    }

    /// <summary>Plays the default clip from its start.</summary>
    public void Play()
    {
        if (DefaultClip != null && !Has(DefaultClip!.Name))
        {
            Add(DefaultClip, DefaultClip.Name);
        }
        if (states.Count > 0)
        {
            Play(DefaultClip == null ? states[0].Name : DefaultClip!.Name);
        }
    }

    /// <summary>Plays a clip from its start in place of the others on its layer.</summary>
    public void Play(string name) => Play(name, stopsAll: false);

    /// <summary>Plays a clip from its start in place of the others on its layer, or on all layers.</summary>
    public void Play(string name, bool stopsAll) => CrossFade(name, 0f, stopsAll);

    /// <summary>Plays a clip from its start, or lets it go on, while the others on its layer fade out.</summary>
    public void CrossFade(string name, float seconds) => CrossFade(name, seconds, stopsAll: false);

    /// <summary>Plays a clip from its start, or lets it go on, while the others on its layer, or on all layers, fade out.</summary>
    public void CrossFade(string name, float seconds, bool stopsAll)
    {
        if (this[name] is { } state)
        {
            waiting.Clear();
            mixer.Play(state, fromStart: seconds <= 0f, seconds, stopsAll);
        }
        else if (states.Count > 0)
        {
            // Without any clip, its model is missing, which was told.
            EngineLog.Error($"{this} has no clip \"{name}\"; it has {string.Join(", ", states.Select(static s => s.Name))}.", this);
        }
    }

    /// <summary>Brings a clip to a weight in some seconds; the others stay as they are.</summary>
    public void Blend(string name, float weight, float seconds = 0.3f) => this[name]?.Fade(weight, seconds);

    /// <summary>Plays a clip as soon as those that play now on its layer come to their end.</summary>
    public void Queue(string name, float fadeSeconds)
    {
        if (this[name] is { } state)
        {
            waiting.Enqueue((state, fadeSeconds));
        }
    }

    /// <summary>Puts a clip back to its start.</summary>
    public void Rewind(string name) => this[name]?.Time = 0f;

    /// <summary>Stops all clips where they are.</summary>
    public void Stop()
    {
        waiting.Clear();
        mixer.Stop();
    }

    public void Stop(string name) => this[name]?.End(0f);

    /// <summary>How far a clip is, 1 at its end; it stays after the clip has ended. 0 for an unknown clip.</summary>
    public float NormalizedTime(string name) => this[name]?.NormalizedTime ?? 0f;

    internal override void Advance(float seconds)
    {
        if (waiting.Count > 0)
        {
            PlayNext();
        }
        mixer.Advance(seconds);
        mixer.Show();
        foreach (PlayedClip state in states)
        {
            if (state.Enabled && state.Wrap == ClipWrap.Once && state.IsAtEnd)
            {
                state.End(0f);
            }
        }
        mixer.MakeCalls();
    }

    private protected override void Begin()
    {
        if (PlaysAtStart)
        {
            Play();
        }
    }

    /// <summary>Plays the clip that waits first, once those on its layer are about to end.</summary>
    private void PlayNext()
    {
        (PlayedClip next, float fadeSeconds) = waiting.Peek();
        foreach (PlayedClip state in states)
        {
            if (state.Layer == next.Layer && state.IsPlaying && state.SecondsLeft > fadeSeconds)
            {
                return;
            }
        }
        waiting.Dequeue();
        mixer.Play(next, fromStart: true, fadeSeconds);
    }

    private protected override void Show() => mixer.Show();

    private protected override void Rest() => Stop();
}
