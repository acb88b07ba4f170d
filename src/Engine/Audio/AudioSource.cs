namespace Engine;

/// <summary>Plays sounds: one clip that can be paused, looped and changed while it plays, and short ones in addition.</summary>
public sealed class AudioSource : Component
{
    /// <summary>The distance up to which a sound has its full volume; at twice this distance it is half as loud.</summary>
    private const float FullVolumeDistance = 6f;

    private readonly List<Playback> oneShots = [];
    private AudioClip? clip;
    private Playback? main;
    private float startPosition;
    private bool loops;

    /// <summary>Whether the source's object is destroyed when the sound has ended.</summary>
    private bool shouldDestroyAtEnd;

    /// <summary>The clip that <see cref="Play"/> plays. Setting another one stops the current one.</summary>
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

    /// <summary>The volume from 0 to 1. It is multiplied by the global volume.</summary>
    [Authored]
    public float Volume { get; set; } = 1f;

    /// <summary>The playback speed; 2 is an octave higher.</summary>
    [Authored]
    public float Pitch { get; set; } = 1f;

    /// <summary>
    /// How much the volume falls with the distance from the perspective camera, from 0 (not at all) to 1. Without such a camera the
    /// distance has no effect.
    /// </summary>
    [Authored]
    public float SpatialBlend { get; set; }

    /// <summary>Whether the clip starts again at its end.</summary>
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

    /// <summary>Whether the source continues playing without being heard.</summary>
    [Authored]
    public bool IsMuted { get; set; }

    /// <summary>
    /// Whether the source keeps its volume while the global volume is lowered, such as the voice for which all others get softer. A
    /// global volume of 0 silences it, too.
    /// </summary>
    [Authored]
    public bool IgnoresGlobalVolume { get; set; }

    /// <summary>Whether the clip is played when the source is enabled.</summary>
    [Authored]
    public bool PlaysOnStart { get; set; }

    public bool IsPlaying => main is { IsOver: false, IsPaused: false };

    public bool IsPaused => main is { IsOver: false, IsPaused: true };

    /// <summary>The position in the clip, in seconds. If it is set while nothing plays, the clip will begin there.</summary>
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

    /// <summary>Plays a clip once at a position in the world.</summary>
    public static void PlayAt(AudioClip clip, Vector3 position)
    {
        AudioSource source = new SceneObject(clip.Name).Add<AudioSource>();
        source.Transform.Position = position;
        source.SpatialBlend = 1f;
        source.PlayOnce(clip);
        source.shouldDestroyAtEnd = true;
    }

    /// <summary>The factor by which the distance reduces the volume.</summary>
    internal float DistanceFactor
    {
        get
        {
            if (SpatialBlend <= 0f || Runtime.Current.Cameras.MainPerspective is not { } camera)
            {
                return 1f;
            }
            float distance = Vector3.Distance(Transform.Position, camera.Transform.Position);
            return float.Lerp(1f, FullVolumeDistance / Math.Max(distance, FullVolumeDistance), Math.Min(SpatialBlend, 1f));
        }
    }

    /// <summary>Plays the clip from its beginning, or continues it after a pause.</summary>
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

    /// <summary>Continues the clip after a pause.</summary>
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
        foreach (Playback oneShot in oneShots)
        {
            oneShot.Stop();
        }
        oneShots.Clear();
    }

    /// <summary>Plays another clip once, in addition to what is playing.</summary>
    public void PlayOnce(AudioClip oneShotClip, float volume = 1f)
    {
        if (IsActiveAndEnabled)
        {
            oneShots.RemoveAll(static oneShot => oneShot.IsOver);
            var oneShot = new Playback(this);
            oneShots.Add(oneShot);
            Runtime.Current.Audio.Play(oneShot, oneShotClip, volume, loops: false, position: 0f);
        }
    }

    internal void HandlePlaybackEnd()
    {
        if (shouldDestroyAtEnd)
        {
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
        float startSeconds = startPosition;
        StopClip();
        if (clip != null && IsActiveAndEnabled)
        {
            main ??= new Playback(this);
            Runtime.Current.Audio.Play(main, clip, 1f, loops, startSeconds);
        }
    }

    private void StopClip()
    {
        main?.Stop();
        startPosition = 0f;
    }
}
