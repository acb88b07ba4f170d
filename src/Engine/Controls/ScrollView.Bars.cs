namespace Engine;

public partial class ScrollView
{
    private Action<float>? barListener;

    private void ListenTo(ScrollBar? bar, bool isListening)
    {
        if (bar == null)
        {
            return;
        }
        barListener ??= _ => ScrollToBars();
        bar.Changed.Remove(barListener);
        if (isListening)
        {
            bar.Changed.Add(barListener);
        }
    }

    private void ScrollToBars()
    {
        Stop();
        if (horizontalBar != null && IsHorizontal)
        {
            ScrollTo(0, ConvertFraction(horizontalBar, horizontalBar.Value));
        }
        if (verticalBar != null && IsVertical)
        {
            ScrollTo(1, ConvertFraction(verticalBar, verticalBar.Value));
        }
    }

    private void UpdateBar(ScrollBar? bar, in ScrollExtent extent, int axis)
    {
        if (bar == null)
        {
            return;
        }
        // While the content is pulled beyond its end, the handle gets shorter.
        float length = extent.Padded.Size[axis] + Math.Abs(extent.GetGapCorrection(axis));
        bar.Size = length > 0f ? extent.View.Size[axis] / length : 1f;
        bar.SetWithoutEvent(ConvertFraction(bar, extent.GetFraction(axis)));
        if (HidesBars)
        {
            bar.Owner.IsActive = extent.GetHiddenLength(axis) > 0.5f;
        }
    }

    /// <summary>
    /// Converts between a scroll fraction of the content and a bar's value: bars that grow downwards or to the left count from the
    /// other end.
    /// </summary>
    private static float ConvertFraction(ScrollBar bar, float fraction) => bar.Direction.IsReversed() ? 1f - fraction : fraction;
}
