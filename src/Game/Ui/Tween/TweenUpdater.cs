namespace Veltrix.Tweening;

/// <summary>Steps every tween once a frame. It goes with its scene, and the tweens with it.</summary>
public class TweenUpdater : AutoInstantiateSingleton<TweenUpdater>
{
    private readonly List<Tweener> mTweeners = [];

    /// <summary>The running tweens in the order in which they began.</summary>
    public static List<Tweener> pTweeners => pInstance.mTweeners;

    protected override void OnFrame()
    {
        float seconds = Runtime.Current.Time.Delta;
        for (int i = 0; i < mTweeners.Count; i++)
        {
            Tweener tweener = mTweeners[i];
            if (tweener.DoUpdate(seconds))
            {
                mTweeners.Remove(tweener);
                if (tweener.pState == TweenState.DONE)
                {
                    Finish(tweener);
                }
            }
            if (i >= mTweeners.Count || mTweeners[i] != tweener)
            {
                // What ended or was stopped meanwhile moved the rest up: go on behind this one.
                int at = mTweeners.IndexOf(tweener);
                i = at >= 0 ? at : i - 1;
            }
        }
    }

    private void Finish(Tweener tweener)
    {
        try
        {
            tweener.pOnAnimationCompleteCallback?.Invoke(null);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, this);
        }
    }
}
