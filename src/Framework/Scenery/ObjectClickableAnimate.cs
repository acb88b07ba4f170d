using Veltrix.Sounds;

namespace Veltrix.Scenery;

/// <summary>Answers a click with an animation and a sound, and goes back to its usual animation.</summary>
public class ObjectClickableAnimate : ObjectClickable
{
    private const float FADE_IN = 0.3f;

    /// <summary>The object that moves; otherwise the own one.</summary>
    public SceneObject? _Object;

    /// <summary>Seconds until the animation is broken off; 0 lets it come to its end.</summary>
    public float _Time;

    public float _ReturnFade = 0.3f;
    public MotionClip? _Animation;
    public ClipWrap _WrapMode = ClipWrap.Loop;
    public AudioClip? _Audio;
    public SoundChannel? _SnChannel;

    /// <summary>Animations that take turns.</summary>
    public AnimationInfo[] _AnimationList = [];

    public bool _RandomAnimation;

    private ClipPlayer? mAnimation;
    private float mTime;
    private string mDefaultAnimation = "";
    private ClipWrap? mDefaultWrapMode;
    private int mNextAnimationIndex;

    public override void OnActivate()
    {
        base.OnActivate();
        if (mAnimation == null)
        {
            return;
        }
        if (_AnimationList.Length > 0 && !IsPlaying(_Animation))
        {
            Choose();
        }
        if (_Animation == null || IsPlaying(_Animation) || mAnimation[_Animation.Name] is not { } clip)
        {
            return;
        }
        mAnimation.CrossFade(clip.Name, FADE_IN);
        clip.Wrap = _WrapMode;
        mTime = _Time;
        if (_Audio != null && _SnChannel != null)
        {
            _SnChannel.pClip = _Audio;
            _SnChannel.Play();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mAnimation = _Object == null ? animation : _Object.Get<ClipPlayer>();
        if (mAnimation != null)
        {
            // Where no clip is the usual one, the player begins with its first.
            mDefaultAnimation = mAnimation.DefaultClip != null ? mAnimation.DefaultClip.Name : mAnimation.States is [var first, ..] ? first.Name : "";
            mDefaultWrapMode = mAnimation.DefaultWrap;
        }
        if (_SnChannel == null)
        {
            _SnChannel = Get<SoundChannel>();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_Animation == null || mAnimation == null || mAnimation[mDefaultAnimation] is not { } usual)
        {
            return;
        }
        if (!IsPlaying(_Animation))
        {
            if (!usual.IsPlaying)
            {
                Return(usual);
            }
        }
        else if (_Time > 0f)
        {
            if (mTime <= 0f)
            {
                Return(usual);
                mTime = _Time;
            }
            else
            {
                mTime -= Runtime.Current.Time.Delta;
            }
        }
    }

    private bool IsPlaying(MotionClip? clip) => clip != null && mAnimation![clip.Name] is { IsPlaying: true };

    private void Return(PlayedClip usual)
    {
        mAnimation!.CrossFade(usual.Name, _ReturnFade);
        usual.Wrap = mDefaultWrapMode ?? usual.Clip.Wrap;
    }

    private void Choose()
    {
        int index = mNextAnimationIndex;
        if (_RandomAnimation)
        {
            index = Runtime.Current.Random.Range(0, _AnimationList.Length);
        }
        else
        {
            mNextAnimationIndex = (mNextAnimationIndex + 1) % _AnimationList.Length;
        }
        AnimationInfo chosen = _AnimationList[index];
        _Animation = mAnimation![chosen._AnimationName]?.Clip;
        (_Time, _ReturnFade, _WrapMode, _Audio) = (chosen._Time, chosen._ReturnFade, chosen._WrapMode, chosen._Audio);
    }

    /// <summary>One of the animations that take turns.</summary>
    public class AnimationInfo
    {
        public string _AnimationName = "";
        public float _Time;
        public float _ReturnFade = 0.3f;
        public ClipWrap _WrapMode = ClipWrap.Loop;
        public AudioClip? _Audio;
    }
}
