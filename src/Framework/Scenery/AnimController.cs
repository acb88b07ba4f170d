using Veltrix.Sounds;

namespace Veltrix.Scenery;

/// <summary>Reacts to messages, mostly from animation clips: it plays animations and sounds, forwards messages and changes scenes.</summary>
public partial class AnimController : VlxBehaviour
{
    /// <summary>Name of the object that receives messages, if _MessageObject is not set.</summary>
    public string _MessageObjectName = "";

    public SceneObject? _MessageObject;
    public Transform? _AvatarMarker;
    public Transform? _PetMarker;

    /// <summary>Seconds for fading from one animation to the next.</summary>
    public float _CrossFade = 0.2f;

    public float _AnimSpeed = 1f;

    /// <summary>Whether to display the time of the animation, for debugging.</summary>
    public bool _DisplayTime;

    public Vector2 _TimePos = new(10f, 10f);
    public Transform? _PostCSAvatarMarker;

    /// <summary>Whether other sounds are muted while this component is enabled, except the pools in _UnmutePool.</summary>
    public bool _MuteOtherSounds;

    public List<string> _UnmutePool = [];

    private const string VO_POOL = "VO_Pool";

    private SoundChannel? mSnChannel;
    private bool mIsMuting;

    public virtual void OnSetMessageObject(string objectName) => _MessageObject = Finder.ByName(objectName);

    public virtual void OnSendMessage(string method) => (_MessageObject == null ? gameObject : _MessageObject).Send(method);

    public virtual void OnPlayWave(AudioClip clip)
    {
        if (mSnChannel != null)
        {
            SoundChannel.Play(clip, mSnChannel.pPool, inForce: true);
        }
    }

    /// <summary>Plays the audio clip of the event on the pool that is named in the event's text.</summary>
    public virtual void OnPlayWavePool(ClipEvent played)
    {
        if (played.Asset is not AudioClip clip)
        {
            return;
        }
        if (played.Text.Length == 0)
        {
            OnPlayWave(clip);
        }
        else
        {
            SoundChannel.Play(clip, played.Text, inForce: true);
        }
    }

    public virtual void OnPlayVO(AudioClip clip) => SoundChannel.Play(clip, VO_POOL, inForce: true);

    public virtual void OnDestroyLoadingScreen() => ResourceManager.DestroyLoadScreen();

    public virtual void OnLoadLevel(string level) => ResourceManager.LoadLevel(level);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (HasBegun)
        {
            MuteOthers();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        HasBegun = true;
        if (_MessageObject == null && _MessageObjectName.Length > 0)
        {
            OnSetMessageObject(_MessageObjectName);
        }
        mSnChannel = Get<SoundChannel>();
        MuteOthers();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mIsMuting)
        {
            mIsMuting = false;
            SoundChannel.MuteAll(false);
        }
    }

    private bool HasBegun { get; set; }

    private void MuteOthers()
    {
        if (_MuteOtherSounds)
        {
            mIsMuting = true;
            SoundChannel.MuteAll(true);
            _UnmutePool.ForEach(static pool => SoundChannel.MutePool(pool, false));
        }
    }
}
