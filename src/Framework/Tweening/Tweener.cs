namespace Veltrix.Tweening;

public enum TweenState
{
    NONE,
    RUNNING,
    PAUSE,
    DONE,
}

/// <summary>A running tween. Subclasses apply its progress to the animated object.</summary>
public abstract class Tweener(SceneObject? tweenObject)
{
    private AnimationCurve? mAnimationCurve;
    private CustomCurve? mCustomAnimationCurve;
    private int mLoopCount = 1;
    private int mCompletedLoopCount;
    private float mDeltaMove;
    private float mDelay;
    private float mDelayCounter;
    private bool mPingPong;
    private bool mDoInReverese;

    public OnAnimationCompleteCallback? pOnAnimationCompleteCallback { get; set; }

    /// <summary>The animated object; also used to find its tweens.</summary>
    public SceneObject? pTweenObject { get; protected set; } = tweenObject;

    public TweenState pState { get; set; }

    /// <summary>Progress in the current direction, from 0 to 1.</summary>
    protected float mValue { get; set; }

    /// <summary>Applies the settings; <paramref name="deltaMove"/> is the progress per second.</summary>
    public void SetData(float deltaMove, TweenParam param)
    {
        mDeltaMove = deltaMove;
        mDelay = param._Delay;
        mLoopCount = param._LoopCount == 0 ? 1 : param._LoopCount;
        mPingPong = param._PingPong;
        mAnimationCurve = param._UseAnimationCurve ? param._AnimationCurve : null;
        mCustomAnimationCurve = param.pCustomAnimationCurve;
        pOnAnimationCompleteCallback = param.pOnTweenCompleteCallback;
        pState = TweenState.RUNNING;
    }

    /// <summary>Resets the tween to its start, including the delay.</summary>
    internal void Rewind()
    {
        (mDelayCounter, mValue, mCompletedLoopCount, mDoInReverese) = (0f, 0f, 0, false);
        pState = TweenState.RUNNING;
    }

    /// <summary>Advances the tween by one frame. Returns true if the tween has ended or its object was destroyed.</summary>
    public bool DoUpdate(float seconds)
    {
        if (pTweenObject == null)
        {
            return true;
        }
        if (pState is TweenState.PAUSE or TweenState.DONE)
        {
            return false;
        }
        if (mDelay > mDelayCounter)
        {
            mDelayCounter += seconds;
            return false;
        }
        float step = seconds * mDeltaMove;
        // Without a duration or distance, deltaMove is infinite. Its product with 0 seconds is not a number.
        mValue = float.IsNaN(step) ? mValue : Math.Min(mValue + step, 1f);
        ApplyProgress();
        return mValue >= 1f && CompleteLoop();
    }

    /// <summary>Shows the final state of the tween at once.</summary>
    public void Complete()
    {
        mValue = 1f;
        mDoInReverese = mPingPong;
        ApplyProgress();
        pState = TweenState.DONE;
    }

    protected static float CustomLerp(float start, float end, float value) => (end * value) + ((1f - value) * start);

    protected abstract void DoAnim(float val);

    protected virtual void DoAnimReverse(float val) => throw new NotSupportedException($"{GetType().Name} can't be played backwards.");

    private void ApplyProgress()
    {
        float eased = mAnimationCurve is not null ? mAnimationCurve.Evaluate(mValue)
            : mCustomAnimationCurve is not null ? mCustomAnimationCurve(0f, 1f, mValue)
            : mValue;
        if (mDoInReverese)
        {
            DoAnimReverse(eased);
        }
        else
        {
            DoAnim(eased);
        }
    }

    private bool CompleteLoop()
    {
        mValue = 0f;
        mCompletedLoopCount++;
        if (mPingPong)
        {
            mDoInReverese = !mDoInReverese;
        }
        if (mCompletedLoopCount == mLoopCount * (mPingPong ? 2 : 1))
        {
            pState = TweenState.DONE;
        }
        return pState == TweenState.DONE;
    }
}
