namespace Veltrix.Tweening;

/// <summary>Called when a tween has finished.</summary>
public delegate void OnAnimationCompleteCallback(object? animObject);

/// <summary>Settings of a tween: duration or speed, delay, loops and easing.</summary>
public class TweenParam
{
    /// <summary>Seconds for methods that end in To; units per second for those that end in By.</summary>
    public float _DurationOrSpeed = 1f;

    public float _Delay;

    /// <summary>Number of loops; if it is negative, the tween runs until it is stopped.</summary>
    public int _LoopCount = 1;

    /// <summary>Whether the tween also runs back to its start; both ways together count as one loop.</summary>
    public bool _PingPong;

    public EaseType _Type = EaseType.Linear;
    public bool _UseAnimationCurve;
    public AnimationCurve? _AnimationCurve;

    public TweenParam()
    {
    }

    public TweenParam(float durationOrSpeed, OnAnimationCompleteCallback? onComplete = null)
        : this(durationOrSpeed, EaseType.Linear, onComplete)
    {
    }

    public TweenParam(float durationOrSpeed, EaseType type, OnAnimationCompleteCallback? onComplete = null)
        : this(durationOrSpeed, 0f, 1, false, type, onComplete)
    {
    }

    public TweenParam(float durationOrSpeed, float delay, int loopCount, bool pingPong, EaseType type, OnAnimationCompleteCallback? onComplete = null)
    {
        _DurationOrSpeed = durationOrSpeed;
        _Delay = delay;
        _LoopCount = loopCount;
        _PingPong = pingPong;
        _Type = type;
        pOnTweenCompleteCallback = onComplete;
    }

    public TweenParam(
        float durationOrSpeed, float delay, int loopCount, bool pingPong, AnimationCurve animationCurve, OnAnimationCompleteCallback? onComplete = null)
        : this(durationOrSpeed, delay, loopCount, pingPong, EaseType.Linear, onComplete)
    {
        _UseAnimationCurve = true;
        _AnimationCurve = animationCurve;
    }

    public OnAnimationCompleteCallback? pOnTweenCompleteCallback { get; set; }

    public CustomCurve pCustomAnimationCurve => Tween.GetCustomCurve(_Type);
}
