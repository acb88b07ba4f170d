namespace Veltrix.Tweening;

/// <summary>Updates all tweens once a frame. It is destroyed with its scene, and the tweens with it.</summary>
public class TweenUpdater : AutoInstantiateSingleton<TweenUpdater>
{
    private readonly List<Tweener> mTweeners = [];

    /// <summary>Index of the tween that is updated next.</summary>
    private int mNext;

    /// <summary>The running tweens, in the order in which they were started.</summary>
    public static List<Tweener> pTweeners => pInstance.mTweeners;

    /// <summary>Removes an object's tweens. If this happens during an update, no other tween is skipped.</summary>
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

    /// <summary>Finishes an object's tweens and calls their callbacks, in the order in which the tweens were started.</summary>
    public void CompleteAllOf(SceneObject tweenObject)
    {
        List<Tweener> completed = mTweeners.FindAll(tweener => ReferenceEquals(tweener.pTweenObject, tweenObject));
        RemoveAllOf(tweenObject);
        foreach (Tweener tweener in completed)
        {
            if (tweener.pTweenObject != null)
            {
                tweener.Complete();
                InvokeCallback(tweener);
            }
        }
    }

    protected override void OnFrame()
    {
        float seconds = Runtime.Current.Time.Delta;
        for (mNext = 0; mNext < mTweeners.Count;)
        {
            Tweener tweener = mTweeners[mNext++];
            // A callback during the update may have stopped this tween.
            if (tweener.DoUpdate(seconds) && mTweeners.IndexOf(tweener) is >= 0 and var index)
            {
                RemoveAt(index);
                if (tweener.pState == TweenState.DONE)
                {
                    InvokeCallback(tweener);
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

    private void InvokeCallback(Tweener tweener)
    {
        try
        {
            tweener.pOnAnimationCompleteCallback?.Invoke(null);
        }
        catch (Exception exception)
        {
            EngineLog.Exception(exception, this);
        }
    }
}
