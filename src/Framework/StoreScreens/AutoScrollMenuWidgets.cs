using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>A centred strip that moves on by itself every few seconds, and begins anew after its last item.</summary>
public class AutoScrollMenuWidgets : CenterOnWidget
{
    /// <summary>In seconds.</summary>
    public float _AutoScollWaitTimer = 2f;

    private float mAutoScrollWaitTimer;

    /// <summary>However an item came into the middle, it stays there for the whole time.</summary>
    protected override void GoToItem(int index)
    {
        base.GoToItem(index);
        mAutoScrollWaitTimer = 0f;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mDragging)
        {
            return;
        }
        mAutoScrollWaitTimer += Runtime.Current.Time.Delta;
        if (mAutoScrollWaitTimer >= _AutoScollWaitTimer)
        {
            Step();
        }
    }

    private void Step()
    {
        if (mProxyRectTransform == null || mCurrentItemIndex >= mChildCount)
        {
            return;
        }
        GoToItem((mCurrentItemIndex + 1) % mChildCount);
        if (mCurrentItemIndex == 0)
        {
            mProxyRectTransform.AnchoredPosition = mProxyRectTransform.AnchoredPosition with { X = mDestinationPosition };
        }
    }
}
