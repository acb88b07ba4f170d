namespace Engine;

public partial class ScrollView
{
    private Action<float>? barListener;

    private void Hear(ScrollBar? bar, bool on)
    {
        if (bar == null)
        {
            return;
        }
        barListener ??= _ => FollowBars();
        bar.Changed.Remove(barListener);
        if (on)
        {
            bar.Changed.Add(barListener);
        }
    }

    private void FollowBars()
    {
        Stop();
        if (horizontalBar != null && IsHorizontal)
        {
            ScrollTo(0, Turned(horizontalBar, horizontalBar.Value));
        }
        if (verticalBar != null && IsVertical)
        {
            ScrollTo(1, Turned(verticalBar, verticalBar.Value));
        }
    }

    private void Show(ScrollBar? bar, in ScrollExtent extent, int axis)
    {
        if (bar == null)
        {
            return;
        }
        // A content pulled beyond its end makes the handle shorter.
        float length = extent.Padded.Size[axis] + Math.Abs(extent.WayBack(axis));
        bar.Size = length > 0f ? extent.View.Size[axis] / length : 1f;
        bar.SetQuietly(Turned(bar, extent.Fraction(axis)));
        if (HidesBars)
        {
            bar.Owner.IsActive = extent.Hidden(axis) > 0.5f;
        }
    }

    /// <summary>A bar that grows downwards or to the left counts from the other end than the content.</summary>
    private static float Turned(ScrollBar bar, float fraction) => bar.Direction.IsReversed() ? 1f - fraction : fraction;
}
