using System.Linq;

namespace Engine;

/// <summary>Plays clips by name on its object. Members that a clip has animated keep their last values.</summary>
public sealed class ClipPlayer : AnimatedComponent
{
    private readonly MotionMixer mixer;
    private readonly List<PlayedClip> states = [];
    private readonly Queue<(PlayedClip Clip, float FadeSeconds)> queuedClips = [];
    private List<MotionClip> clips = [];

    public ClipPlayer() => mixer = new MotionMixer(this, returnsToRest: false);

    /// <summary>The clips that can be played, by their names.</summary>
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

    /// <summary>The clip that is played if no name is given; if null, the first one.</summary>
    [Authored]
    public MotionClip? DefaultClip { get; set; }

    /// <summary>Whether the default clip is played when the object becomes active.</summary>
    [Authored]
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>What clips do at their end, unless this is set for a clip in <see cref="States"/>. If null, each clip's own setting counts.</summary>
    [Authored]
    public ClipWrap? DefaultWrap
    {
        get => mixer.DefaultWrap;
        set => mixer.DefaultWrap = value;
    }

    /// <summary>The playback states of the clips, with their speeds and times.</summary>
    public IReadOnlyList<PlayedClip> States => states;

    /// <summary>The playback state of the clip with a name, or null if there is none.</summary>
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

    /// <summary>Plays a clip from its start and stops the others on its layer.</summary>
    public void Play(string name) => Play(name, stopsAll: false);

    /// <summary>Plays a clip from its start and stops the others on its layer, or on all layers.</summary>
    public void Play(string name, bool stopsAll) => CrossFade(name, 0f, stopsAll);

    /// <summary>
    /// Fades in a clip and fades out the others on its layer. A clip that is already playing continues, unless <paramref
    /// name="seconds"/> is 0.
    /// </summary>
    public void CrossFade(string name, float seconds) => CrossFade(name, seconds, stopsAll: false);

    /// <summary>
    /// Fades in a clip and fades out the others on its layer, or on all layers. A clip that is already playing continues, unless
    /// <paramref name="seconds"/> is 0.
    /// </summary>
    public void CrossFade(string name, float seconds, bool stopsAll)
    {
        if (this[name] is { } state)
        {
            queuedClips.Clear();
            mixer.Play(state, fromStart: seconds <= 0f, seconds, stopsAll);
        }
        else if (states.Count > 0)
        {
            // If there are no clips at all, the model is missing, which was already logged.
            EngineLog.Error($"{this} has no clip \"{name}\"; it has {string.Join(", ", states.Select(static s => s.Name))}.", this);
        }
    }

    /// <summary>Fades a clip to a weight. The other clips keep theirs.</summary>
    public void Blend(string name, float weight, float seconds = 0.3f) => this[name]?.Fade(weight, seconds);

    /// <summary>Plays a clip as soon as those that are playing on its layer end.</summary>
    public void Queue(string name, float fadeSeconds)
    {
        if (this[name] is { } state)
        {
            queuedClips.Enqueue((state, fadeSeconds));
        }
    }

    /// <summary>Stops all clips. The animated members keep their last values.</summary>
    public void Stop()
    {
        queuedClips.Clear();
        mixer.Stop();
    }

    public void Stop(string name) => this[name]?.End(0f);

    /// <summary>Returns a clip's progress: 1 is its end. It is kept after the clip has ended; 0 for an unknown clip.</summary>
    public float GetNormalizedTime(string name) => this[name]?.NormalizedTime ?? 0f;

    internal override void Advance(float seconds)
    {
        if (queuedClips.Count > 0)
        {
            PlayNext();
        }
        mixer.Advance(seconds);
        mixer.Apply();
        foreach (PlayedClip state in states)
        {
            if (state.Enabled && state.Wrap == ClipWrap.Once && state.IsAtEnd)
            {
                state.End(0f);
            }
        }
        mixer.InvokeEvents();
    }

    private protected override void Begin()
    {
        if (PlaysAtStart)
        {
            Play();
        }
    }

    /// <summary>Plays the first clip in the queue, if those on its layer are about to end.</summary>
    private void PlayNext()
    {
        (PlayedClip next, float fadeSeconds) = queuedClips.Peek();
        foreach (PlayedClip state in states)
        {
            if (state.Layer == next.Layer && state.IsPlaying && state.SecondsLeft > fadeSeconds)
            {
                return;
            }
        }
        queuedClips.Dequeue();
        mixer.Play(next, fromStart: true, fadeSeconds);
    }

    private protected override void ApplyState() => mixer.Apply();

    private protected override void End() => Stop();
}
