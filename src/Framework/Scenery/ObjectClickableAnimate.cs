/*
 * A click runs OnActivate, which picks the clip, cross-fades to it and starts the sound; OnFrame
 * then watches that clip and brings the default animation back once it has ended or its time is
 * up. OnCreated has to find the player and record its default clip first, because both paths give
 * up without a player. _Animation and mTime carry the state from the click to the frames after it.
 * With a filled _AnimationList, ChooseAnimation overwrites the public settings, so values set
 * there by hand do not last.
 */
using Veltrix.Sounds;

namespace Veltrix.Scenery;

/// <summary>Plays an animation and a sound when it is clicked, then returns to the default animation.</summary>
public class ObjectClickableAnimate : ObjectClickable
{
    private const float FADE_IN_SECONDS = 0.3f;

    /// <summary>The object that is animated; null for this one.</summary>
    public SceneObject? _Object;

    /// <summary>Seconds after which the animation is stopped; 0 plays it to its end.</summary>
    public float _Time;

    public float _ReturnFade = 0.3f;
    public MotionClip? _Animation;
    public ClipWrap _WrapMode = ClipWrap.Loop;
    public AudioClip? _Audio;
    public SoundChannel? _SnChannel;

    /// <summary>Animations to choose from at each click: in order, or at random with <see cref="_RandomAnimation"/>.</summary>
    public AnimationInfo[] _AnimationList = [];

    public bool _RandomAnimation;

    private ClipPlayer? mAnimation;
    /// <summary>
    /// Seconds left until the running animation is stopped; it counts down only while _Time is
    /// above 0.
    /// </summary>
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
            ChooseAnimation();
        }
        // A click during the running animation ends here, so neither the clip nor the sound
        // restarts. So does a clip that the player does not know.
        if (_Animation == null || IsPlaying(_Animation) || mAnimation[_Animation.Name] is not { } clip)
        {
            return;
        }
        mAnimation.CrossFade(clip.Name, FADE_IN_SECONDS);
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
            // Without a default clip, the player starts with its first one.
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
        if (_Animation == null || mAnimation == null || mAnimation[mDefaultAnimation] is not { } defaultClip)
        {
            return;
        }
        if (!IsPlaying(_Animation))
        {
            // Starting the fade only when the default clip is idle keeps it from being restarted
            // on each frame.
            if (!defaultClip.IsPlaying)
            {
                ReturnToDefault(defaultClip);
            }
        }
        else if (_Time > 0f)
        {
            if (mTime <= 0f)
            {
                ReturnToDefault(defaultClip);
                // Refilled at once, so that a clip that still counts as playing during the fade
                // does not trigger the return again on the next frame.
                mTime = _Time;
            }
            else
            {
                mTime -= Runtime.Current.Time.Delta;
            }
        }
    }

    /// <summary>
    /// Callers must have checked mAnimation for null; only the clip may be null here.
    /// </summary>
    private bool IsPlaying(MotionClip? clip) => clip != null && mAnimation![clip.Name] is { IsPlaying: true };

    private void ReturnToDefault(PlayedClip defaultClip)
    {
        mAnimation!.CrossFade(defaultClip.Name, _ReturnFade);
        defaultClip.Wrap = mDefaultWrapMode ?? defaultClip.Clip.Wrap;
    }

    private void ChooseAnimation()
    {
        int index = mNextAnimationIndex;
        if (_RandomAnimation)
        {
            index = Runtime.Current.Random.Range(0, _AnimationList.Length);
        }
        else
        {
            // With three entries, successive choices take 0, 1, 2 and then 0 again. Random choices
            // leave this counter as it is.
            mNextAnimationIndex = (mNextAnimationIndex + 1) % _AnimationList.Length;
        }
        AnimationInfo info = _AnimationList[index];
        // A name unknown to the player makes _Animation null: this click plays nothing, and
        // OnFrame stays idle until a later choice succeeds.
        _Animation = mAnimation![info._AnimationName]?.Clip;
        (_Time, _ReturnFade, _WrapMode, _Audio) = (info._Time, info._ReturnFade, info._WrapMode, info._Audio);
    }

    /// <summary>An animation that a click can play, with its sound and settings.</summary>
    public class AnimationInfo
    {
        public string _AnimationName = "";
        public float _Time;
        public float _ReturnFade = 0.3f;
        public ClipWrap _WrapMode = ClipWrap.Loop;
        public AudioClip? _Audio;
    }
}
