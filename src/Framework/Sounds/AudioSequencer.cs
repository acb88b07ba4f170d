/*
 * Play selects from _Clips according to _Mode, starts the sound through SoundChannel, and
 * remembers the clip and channel. CheckForComplition later compares channel events with that
 * memory, so it should be asked about the latest Play. An empty list yields a null channel and
 * leaves pClip as it was.
 */
namespace Veltrix.Sounds;

/// <summary>Plays one clip per call, in order or at random, or all clips as a queue.</summary>
public class AudioSequencer
{
    public Mode _Mode = Mode.ROTATE;
    public List<AudioClip?> _Clips = [];
    public string _PoolName = "";
    public int _Priority;
    public bool _Force = true;

    /// <summary>
    /// Starts at -1 so that the first step lands on clip 0; two clips then give 0, 1, 0.
    /// </summary>
    private int mIndex = -1;

    public enum Mode
    {
        ROTATE,
        RANDOM,
        All,
    }

    public SoundChannel? pSoundChannel { get; set; }

    public AudioClip? pClip { get; set; }

    public SoundChannel? Play(SceneObject? messageObject)
    {
        if (_Clips.Count == 0)
        {
            pSoundChannel = null;
        }
        else if (_Mode == Mode.All)
        {
            pClip = _Clips[^1];
            pSoundChannel = SoundChannel.Play(_Clips, _PoolName, _Priority, _Force, messageObject);
        }
        else
        {
            pClip = _Mode == Mode.ROTATE ? GetNextClip() : _Clips[Runtime.Current.Random.Range(0, _Clips.Count)];
            pSoundChannel = SoundChannel.Play(pClip, _PoolName, _Priority, _Force, messageObject);
        }
        return pSoundChannel;
    }

    /// <summary>
    /// Moves the rotation on even when called directly, so the next Play in ROTATE mode skips the
    /// clip returned here.
    /// </summary>
    public AudioClip? GetNextClip()
    {
        if (_Clips.Count == 0)
        {
            EngineLog.Error("No AudioClips provided.");
            return null;
        }
        mIndex = (mIndex + 1) % _Clips.Count;
        return _Clips[mIndex];
    }

    /// <summary>Returns whether a channel's event means that the sound started here has ended.</summary>
    public bool CheckForComplition(SoundEvent soundEvent)
    {
        bool isStop = soundEvent.mType == SoundEventType.STOP;
        if (_Mode == Mode.All)
        {
            // A queue can be stopped during whichever clip is current, so each one is accepted,
            // but it runs out only on the last.
            return (isStop && _Clips.Exists(clip => SoundChannel.ClipCompare(clip, soundEvent.mClip)))
                || (soundEvent.mType == SoundEventType.END_QUEUE && _Clips.Count > 0 && SoundChannel.ClipCompare(_Clips[^1], soundEvent.mClip));
        }
        return (isStop || soundEvent.mType == SoundEventType.END) && SoundChannel.ClipCompare(pClip, soundEvent.mClip);
    }
}
