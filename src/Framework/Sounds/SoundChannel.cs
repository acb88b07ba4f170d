/*
 * Holds a channel's state and ties it to the life of its scene object. OnCreated registers the
 * channel in its pool and may begin a sound that is set to play on start; after that, OnFrame
 * drives Tick. mUseTime decides whether the channel counts as in use. The setters of pClip,
 * pTriggers and pClipQueue also reset the state that depends on them, so writing the fields behind
 * them skips that step.
 */
namespace Veltrix.Sounds;

/// <summary>
/// Plays one sound at a time. Belongs to a pool, from which callers acquire it, and sends messages to its event target when the clip
/// starts, pauses, stops or ends.
/// </summary>
[Requires(typeof(AudioSource))]
public partial class SoundChannel : VlxBehaviour
{
    private const float FREE = -1f;

    /// <summary>In seconds. A shorter clip is a placeholder for a sound that must be downloaded.</summary>
    private const float PLACEHOLDER_LENGTH = 0.01f;

    /// <summary>
    /// AddChannel replaces this with the name of the pool it found, so an empty name becomes that
    /// of the default pool.
    /// </summary>
    public string _Pool = "";
    public int _Priority;
    public float _RolloffBegin;
    public float _RolloffEnd = float.PositiveInfinity;
    public float _RolloffMinVolume;
    public float _RolloffMaxVolume = 1f;
    public bool _UseRolloffDistance;
    public bool _Persistent;
    public bool _ReleaseOnStop = true;
    public bool _FollowListener;
    public SceneObject? _EventTarget;
    public SoundTriggerList? _Triggers;
    public List<AudioClip?>? _ClipQueue;
    public List<SoundTriggerList?>? _TriggerQueue;
    public bool _LoopQueue;
    public bool _RandomQueue;

    /// <summary>Time at which the channel was acquired, in seconds; FREE if it isn't in use.</summary>
    private float mUseTime = FREE;
    /// <summary>
    /// Set by PlayOnCreation and consumed by the next Tick; playing, pausing or stopping before
    /// then clears it.
    /// </summary>
    private bool mDelayedStart;
    /// <summary>
    /// While this is set, Tick doesn't take a silent source for a clip that has ended.
    /// </summary>
    private bool mAppPaused;
    /// <summary>
    /// Index into _ClipQueue, or -1 while no queued clip is selected. EndClip treats any value from
    /// 0 up as a running queue.
    /// </summary>
    private int mCurrentClip = -1;
    private bool mIsStreaming;
    /// <summary>
    /// Set only while a streamed clip is loaded or playing through it; pIsPlaying then asks the
    /// stream instead of the source.
    /// </summary>
    private BundleStream? mStreamInstance;
    /// <summary>
    /// Queue values from the content. Playing a queue with settings overwrites the public fields,
    /// and ResetChannel restores them from here.
    /// </summary>
    private bool mAuthoredLoopQueue;
    private List<SoundTriggerList?>? mAuthoredTriggerQueue;

    public string pName => Owner.Name;

    public string pPool => _Pool;

    public int pPriority
    {
        get => _Priority;
        set => _Priority = value;
    }

    public float pUseTime => mUseTime;

    public bool pInUse => mUseTime != FREE;

    public bool pIsStreaming => mIsStreaming;

    public bool pIsPlaying => mStreamInstance?.pPlaying ?? pAudioSource.IsPlaying;

    public AudioSource pAudioSource => audio!;

    public AudioClip? pClip
    {
        get => pAudioSource.Clip;
        set
        {
            if (pAudioSource.Clip != value)
            {
                // A stream belongs to the clip it was started for, so it ends when the clip
                // changes. Assigning the same clip again leaves it running.
                mStreamInstance?.Stop();
                mStreamInstance = null;
                pAudioSource.Clip = value;
            }
            // A clip of 0.005 seconds is streamed; one of exactly 0.01 is not.
            mIsStreaming = value != null && value.Length < PLACEHOLDER_LENGTH;
            if (mIsStreaming)
            {
                VlxDebug.LogFastM(LOG_MASK, "++++++++++++++++++++++++++++++++++ Stream clip set to: ", value!.Name);
            }
        }
    }

    public string? pClipName => pClip == null ? null : pClip.Name;

    public float pVolume
    {
        get => pAudioSource.Volume;
        set => pAudioSource.Volume = value;
    }

    public bool pLoop
    {
        get => pAudioSource.Loops;
        set => pAudioSource.Loops = value;
    }

    public SceneObject? pEventTarget
    {
        get => _EventTarget;
        set => _EventTarget = value;
    }

    public SoundTriggerList? pTriggers
    {
        get => _Triggers;
        set
        {
            _Triggers = value;
            ResetTriggers();
        }
    }

    public List<AudioClip?>? pClipQueue
    {
        get => _ClipQueue;
        set
        {
            _ClipQueue = value;
            // With -1, the next Play selects entry 0; keeping the old index would continue in the
            // middle of the new queue.
            mCurrentClip = -1;
        }
    }

    /// <summary>The channel's settings from the content, used when a sound is played without settings of its own.</summary>
    public SoundSettings? pDefaultSettings { get; set; }

    /// <summary>
    /// Leaves _Pool alone, because the channel must stay in step with the pool whose list holds it.
    /// </summary>
    public void ApplySettings(SoundSettings settings)
    {
        pVolume = settings._Volume;
        pAudioSource.Pitch = settings._Pitch;
        _RolloffMinVolume = settings._MinVolume;
        _RolloffMaxVolume = settings._MaxVolume;
        pLoop = settings._Loop;
        _Priority = settings._Priority;
        _ReleaseOnStop = settings._ReleaseOnStop;
        _FollowListener = settings._FollowListener;
        _EventTarget = settings._EventTarget;
        _RolloffBegin = settings._RolloffBegin;
        _RolloffEnd = settings._RolloffEnd;
        _UseRolloffDistance = settings._UseRolloffDistance;
    }

    /// <summary>
    /// The snapshot includes priority and event target, but DefaultsWith replaces both in its copy
    /// for each sound.
    /// </summary>
    public void SaveCurrentToDefaultSettings() => pDefaultSettings = new SoundSettings
    {
        _Volume = pVolume,
        _Pitch = pAudioSource.Pitch,
        _MinVolume = _RolloffMinVolume,
        _MaxVolume = _RolloffMaxVolume,
        _Loop = pLoop,
        _Priority = _Priority,
        _ReleaseOnStop = _ReleaseOnStop,
        _FollowListener = _FollowListener,
        _EventTarget = _EventTarget,
        _RolloffBegin = _RolloffBegin,
        _RolloffEnd = _RolloffEnd,
        _UseRolloffDistance = _UseRolloffDistance,
    };

    protected override void OnCreated()
    {
        // Must be read before anything plays, since a reset puts these values back.
        mAuthoredLoopQueue = _LoopQueue;
        mAuthoredTriggerQueue = _TriggerQueue;
        // AddChannel(SoundSettings) sets _Pool only after the component exists, then registers the
        // channel itself. Registering here would put it into the default pool.
        if (Owner == mChannelUnderConstruction)
        {
            return;
        }
        if (_Persistent)
        {
            // A persistent channel outlives its scene, so loading that scene again creates a
            // second one with the same name. The newcomer is silenced and destroyed, and the
            // registered one stays.
            if (FindChannel(_Pool, pName) != null)
            {
                pAudioSource.Enabled = false;
                Destroy(Owner);
                return;
            }
            Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        }
        if (!Enabled)
        {
            EngineLog.Error("ERROR: Adding a disabled channel is not a good idea. channel = " + pName, this);
        }
        // Comes before playback, so that a pool the player has turned off is muted before the
        // sound starts.
        AddChannel(this);
        PlayOnCreation();
    }

    protected override void OnStarted() => SaveDefaultSettings();

    protected override void OnEnabled()
    {
        // Puts back a channel that OnDisabled removed. The Contains check prevents a second entry,
        // and a channel under construction is left out because its pool isn't set yet.
        if (!_Persistent && Owner != mChannelUnderConstruction && FindPool(_Pool) is { } pool && !pool.pChannels.Contains(this))
        {
            pool.pChannels.Add(this);
        }
    }

    protected override void OnDisabled()
    {
        if (_Persistent)
        {
            return;
        }
        // Releasing sends the stop event to the target and lifts a volume reduction tied to this
        // channel.
        if (pInUse)
        {
            Release();
        }
        FindPool(_Pool)?.pChannels.Remove(this);
    }

    /// <summary>Persistent channels, and those that were never enabled, are still in their pool here.</summary>
    protected override void OnDestroyed() => FindPool(_Pool)?.pChannels.Remove(this);

    protected override void OnPaused(bool paused) => mAppPaused = paused;

    protected override void OnFrame() => Tick();

    /// <summary>
    /// Saves the channel's settings from the content once. Also called on the first use, which would overwrite them and may come
    /// before <see cref="OnStarted"/>.
    /// </summary>
    private void SaveDefaultSettings()
    {
        if (pDefaultSettings is null)
        {
            SaveCurrentToDefaultSettings();
        }
    }

    private void PlayOnCreation()
    {
        if (!pAudioSource.PlaysOnStart)
        {
            return;
        }
        // The channel starts the sound itself, so that streaming and the play event go through
        // Play.
        pAudioSource.PlaysOnStart = false;
        // Marks the channel as in use before playback; the last branch undoes this when there is
        // neither a clip nor a queue.
        mUseTime = Runtime.Current.Time.Now;
        if (pClip != null)
        {
            // Assigning the clip to itself looks redundant, but a clip from the content never went
            // through the setter, which works out mIsStreaming.
            pClip = pAudioSource.Clip;
            mDelayedStart = true;
            pAudioSource.Stop();
            // Needs a clip, whose name it compares with the saved music, and runs before the
            // delayed Play in Tick.
            RestoreMusicPosition();
        }
        else if (_ClipQueue is { Count: > 0 })
        {
            if (_RandomQueue)
            {
                Utilities.Shuffle(_ClipQueue);
            }
            // mCurrentClip is still -1, so this selects the first entry, after any shuffle, and
            // starts it without waiting for Tick.
            Play();
        }
        else
        {
            mUseTime = FREE;
        }
    }
}
