namespace Veltrix.Tweening;

public enum TweenState
{
    NONE,
    RUNNING,
    PAUSE,
    DONE,
}

/// <summary>One running tween. Subclasses write its progress to what they animate.</summary>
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

    /// <summary>The animated object, by which tweens are found again.</summary>
    public SceneObject? pTweenObject { get; protected set; } = tweenObject;

    public TweenState pState { get; set; }

    /// <summary>The progress of the present way, 0 to 1.</summary>
    protected float mValue { get; set; }

    /// <summary>Takes over how the tween runs; the rate is progress a second.</summary>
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

    /// <summary>Goes back to the beginning, delay included.</summary>
    internal void Rewind()
    {
        (mDelayCounter, mValue, mCompletedLoopCount, mDoInReverese) = (0f, 0f, 0, false);
        pState = TweenState.RUNNING;
    }

    /// <summary>One frame's step; true when the tween has ended, or its object.</summary>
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
        mValue = float.IsNaN(step) ? mValue : Math.Min(mValue + step, 1f);
        Show();
        return mValue >= 1f && EndLeg();
    }

    /// <summary>Shows the end of the last way.</summary>
    public void Complete()
    {
        mValue = 1f;
        mDoInReverese = mPingPong;
        Show();
        pState = TweenState.DONE;
    }

    protected static float CustomLerp(float start, float end, float value) => (end * value) + ((1f - value) * start);

    protected abstract void DoAnim(float val);

    protected virtual void DoAnimReverse(float val) => throw new NotSupportedException($"{GetType().Name} has no way back.");

    private void Show()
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

    private bool EndLeg()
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
