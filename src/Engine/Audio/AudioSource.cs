namespace Engine;

/// <summary>Plays sounds: one clip that can be paused, looped and changed while it plays, and short ones beside it.</summary>
public sealed class AudioSource : Component
{
    /// <summary>Up to here a sound is heard in full; at twice the distance it is half as loud.</summary>
    private const float FullDistance = 6f;

    private readonly List<Playback> extras = [];
    private AudioClip? clip;
    private Playback? main;
    private float startPosition;
    private bool loops;

    /// <summary>Whether its object goes when the sound has ended.</summary>
    private bool isForOneSound;

    /// <summary>The clip that <see cref="Play"/> plays. Another one stops the present one.</summary>
    [Authored]
    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (clip != value)
            {
                StopClip();
                clip = value;
            }
        }
    }

    /// <summary>From 0 to 1, under the global volume.</summary>
    [Authored]
    public float Volume { get; set; } = 1f;

    /// <summary>How fast the clip plays; 2 is an octave higher.</summary>
    [Authored]
    public float Pitch { get; set; } = 1f;

    /// <summary>
    /// By how much the sound fades with the distance from the camera that sees the world in perspective: 0 is heard alike
    /// everywhere, and so is all where there is no such camera.
    /// </summary>
    [Authored]
    public float SpatialBlend { get; set; }

    /// <summary>Begins anew at the end.</summary>
    [Authored]
    public bool Loops
    {
        get => loops;
        set
        {
            loops = value;
            main?.Loops = value;
        }
    }

    /// <summary>Plays on without being heard.</summary>
    [Authored]
    public bool IsMuted { get; set; }

    /// <summary>Plays the clip whenever the source is enabled.</summary>
    [Authored]
    public bool PlaysOnStart { get; set; }

    public bool IsPlaying => main is { IsOver: false, IsPaused: false };

    public bool IsPaused => main is { IsOver: false, IsPaused: true };

    /// <summary>Seconds from the beginning of the clip. Set while nothing plays, it is where the clip will begin.</summary>
    public float Position
    {
        get => main is { IsOver: false } ? main.Position : startPosition;
        set
        {
            startPosition = Math.Max(0f, value);
            if (main is { IsOver: false })
            {
                bool wasPaused = main.IsPaused;
                Begin();
                main.IsPaused = wasPaused;
            }
        }
    }

    /// <summary>Plays a clip once at a place in the world.</summary>
    public static void PlayAt(AudioClip clip, Vector3 place)
    {
        AudioSource source = new SceneObject(clip.Name).Add<AudioSource>();
        source.Transform.Position = place;
        source.SpatialBlend = 1f;
        source.PlayOnce(clip);
        source.isForOneSound = true;
    }

    /// <summary>What the distance leaves of the volume.</summary>
    internal float Nearness
    {
        get
        {
            if (SpatialBlend <= 0f || Runtime.Current.Cameras.Onlooker is not { } ear)
            {
                return 1f;
            }
            float distance = Vector3.Distance(Transform.Position, ear.Transform.Position);
            return float.Lerp(1f, FullDistance / Math.Max(distance, FullDistance), Math.Min(SpatialBlend, 1f));
        }
    }

    /// <summary>Plays the clip from its beginning, or on from where it was paused.</summary>
    public void Play()
    {
        if (IsPaused)
        {
            Resume();
        }
        else
        {
            Begin();
        }
    }

    public void Pause()
    {
        if (IsPlaying)
        {
            main!.IsPaused = true;
        }
    }

    /// <summary>Plays on after a pause.</summary>
    public void Resume()
    {
        if (IsPaused)
        {
            main!.IsPaused = false;
        }
    }

    public void Stop()
    {
        StopClip();
        foreach (Playback extra in extras)
        {
            extra.Stop();
        }
        extras.Clear();
    }

    /// <summary>Plays another clip once, beside what is playing.</summary>
    public void PlayOnce(AudioClip other, float volume = 1f)
    {
        if (IsActiveAndEnabled)
        {
            extras.RemoveAll(static extra => extra.IsOver);
            var extra = new Playback(this);
            extras.Add(extra);
            Runtime.Current.Audio.Play(extra, other, volume, loops: false, position: 0f);
        }
    }

    internal void NoteEnd()
    {
        if (isForOneSound)
        {
            // The device still plays the last moment.
            extras.Clear();
            Destroy(Owner);
        }
    }

    protected override void OnEnabled()
    {
        if (PlaysOnStart)
        {
            Play();
        }
    }

    protected override void OnDisabled() => Stop();

    private void Begin()
    {
        float from = startPosition;
        StopClip();
        if (clip != null && IsActiveAndEnabled)
        {
            main ??= new Playback(this);
            Runtime.Current.Audio.Play(main, clip, 1f, loops, from);
        }
    }

    private void StopClip()
    {
        main?.Stop();
        startPosition = 0f;
    }
}
