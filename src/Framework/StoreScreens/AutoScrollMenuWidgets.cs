using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>A centred strip that moves to the next item every few seconds, and back to the first after the last.</summary>
public class AutoScrollMenuWidgets : CenterOnWidget
{
    /// <summary>Seconds until the strip moves on.</summary>
    public float _AutoScollWaitTimer = 2f;

    private float mAutoScrollWaitTimer;

    /// <summary>Also restarts the timer, so that every item stays in the middle for the full time.</summary>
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
            // Jumps back to the first item instead of scrolling past all others.
            mProxyRectTransform.AnchoredPosition = mProxyRectTransform.AnchoredPosition with { X = mDestinationPosition };
        }
    }
}
