namespace Veltrix.Tweening;

/// <summary>Steps every tween once a frame. It goes with its scene, and the tweens with it.</summary>
public class TweenUpdater : AutoInstantiateSingleton<TweenUpdater>
{
    private readonly List<Tweener> mTweeners = [];

    /// <summary>The place of the tween that is stepped next.</summary>
    private int mNext;

    /// <summary>The running tweens in the order in which they began.</summary>
    public static List<Tweener> pTweeners => pInstance.mTweeners;

    /// <summary>Takes an object's tweens away; all others keep their step in this frame.</summary>
    public void RemoveAllOf(SceneObject tweenObject)
    {
        for (int i = mTweeners.Count - 1; i >= 0; i--)
        {
            if (ReferenceEquals(mTweeners[i].pTweenObject, tweenObject))
            {
                RemoveAt(i);
            }
        }
    }

    /// <summary>Takes an object's tweens to their ends, those that began first before the others.</summary>
    public void CompleteAllOf(SceneObject tweenObject)
    {
        List<Tweener> ending = mTweeners.FindAll(tweener => ReferenceEquals(tweener.pTweenObject, tweenObject));
        RemoveAllOf(tweenObject);
        foreach (Tweener tweener in ending)
        {
            if (tweener.pTweenObject != null)
            {
                tweener.Complete();
                Finish(tweener);
            }
        }
    }

    protected override void OnFrame()
    {
        float seconds = Runtime.Current.Time.Delta;
        for (mNext = 0; mNext < mTweeners.Count;)
        {
            Tweener tweener = mTweeners[mNext++];
            // A receiver of the step may have stopped this very tween.
            if (tweener.DoUpdate(seconds) && mTweeners.IndexOf(tweener) is >= 0 and var index)
            {
                RemoveAt(index);
                if (tweener.pState == TweenState.DONE)
                {
                    Finish(tweener);
                }
            }
        }
    }

    private void RemoveAt(int index)
    {
        mTweeners.RemoveAt(index);
        if (index < mNext)
        {
            mNext--;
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
