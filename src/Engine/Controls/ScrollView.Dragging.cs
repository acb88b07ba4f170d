namespace Engine;

public partial class ScrollView
{
    /// <summary>Speed in units per second above which a press only stops the moving content and doesn't click anything.</summary>
    private const float MaxClickSpeed = 300f;

    /// <summary>How far the content moves per unit of dragging when it has just passed its end.</summary>
    private const float ElasticFactor = 0.55f;

    private PointerEvent? dragPointer;
    private ScrollView? outerView;
    private Vector2 grabPoint;
    private Vector2 contentPositionAtGrab;

    public virtual void OnBeforeDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0)
        {
            pointer.CanClick &= Velocity.Length() < MaxClickSpeed;
            Stop();
        }
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button != 0 || Content == null || Viewport == null)
        {
            return;
        }
        outerView = FindOuterView(pointer.Position - pointer.PressPosition);
        if (outerView != null)
        {
            outerView.Owner.CallHandlers<IBeginDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnBeginDrag(e));
            return;
        }
        dragPointer = pointer;
        Stop();
        ScrollExtent extent = Measure();
        grabPoint = ScreenCoordinates.ToLocal(Viewport, GetDragStart(pointer));
        contentPositionAtGrab = Content.AnchoredPosition;
        for (int axis = 0; axis < 2; axis++)
        {
            float correction = Limit == ScrollLimit.Elastic ? extent.GetGapCorrection(axis) : 0f;
            contentPositionAtGrab[axis] += (correction - RemoveResistance(correction, extent.View.Size[axis])) / extent.Scale[axis];
        }
        lastContentPosition = Content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (outerView != null)
        {
            outerView.OnDrag(pointer);
            return;
        }
        if (dragPointer != pointer || Content == null || Viewport == null)
        {
            return;
        }
        Vector2 offset = ScreenCoordinates.ToLocal(Viewport, pointer.Position) - grabPoint;
        ScrollExtent before = Measure();
        Vector2 position = Content.AnchoredPosition;
        for (int axis = 0; axis < 2; axis++)
        {
            if (CanScroll(axis))
            {
                position[axis] = contentPositionAtGrab[axis] + (offset[axis] / before.Scale[axis]);
            }
        }
        Content.AnchoredPosition = position;
        ScrollExtent extent = Measure();
        for (int axis = 0; axis < 2; axis++)
        {
            if (CanScroll(axis) && Limit != ScrollLimit.Unlimited)
            {
                float correction = extent.GetGapCorrection(axis);
                Shift(axis, extent, Limit == ScrollLimit.Clamped ? correction : correction - ApplyResistance(correction, extent.View.Size[axis]));
            }
        }
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (outerView != null)
        {
            outerView.Owner.CallHandlers<IEndDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnEndDrag(e));
            outerView = null;
        }
        else if (dragPointer == pointer)
        {
            MeasureSpeed(Runtime.Current.Time.UnscaledDelta);
            dragPointer = null;
        }
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        Vector2 wheel = pointer.ScrollDelta;
        if (!IsVertical && wheel.X == 0f)
        {
            wheel = new Vector2(-wheel.Y, 0f);
        }
        Velocity = Vector2.Zero;
        wheelDistance += new Vector2(IsHorizontal ? -wheel.X : 0f, IsVertical ? -wheel.Y : 0f) * WheelStep;
    }

    /// <summary>Returns how far the content moves when it is pulled beyond its end: less and less, and never further than the view's length.</summary>
    private static float ApplyResistance(float offset, float view) => offset * ElasticFactor / ((Math.Abs(offset) * ElasticFactor / Math.Max(view, 1f)) + 1f);

    /// <summary>The inverse of <see cref="ApplyResistance"/>: how far the content was pulled to get to this distance.</summary>
    private static float RemoveResistance(float offset, float view) => offset / (ElasticFactor * Math.Max(1f - (Math.Abs(offset) / Math.Max(view, 1f)), 0.01f));

    /// <summary>
    /// Returns the point where the pointer passed the drag threshold. Its position in the current frame may be far beyond that, as a
    /// quick flick takes few frames.
    /// </summary>
    private static Vector2 GetDragStart(PointerEvent pointer)
    {
        Vector2 offset = pointer.Position - pointer.PressPosition;
        float threshold = pointer.UsesDragThreshold ? Runtime.Current.Pointer.DragThreshold : 0f;
        return offset.Length() > threshold ? pointer.PressPosition + (Vector2.Normalize(offset) * threshold) : pointer.Position;
    }

    private bool CanScroll(int axis) => axis == 0 ? IsHorizontal : IsVertical;

    /// <summary>
    /// Returns the outer scroll view that handles a drag in this direction, if this view doesn't scroll along it. For example, a
    /// horizontal strip within a vertical list.
    /// </summary>
    private ScrollView? FindOuterView(Vector2 offset)
    {
        int axis = Math.Abs(offset.X) > Math.Abs(offset.Y) ? 0 : 1;
        if (CanScroll(axis) || Transform.Parent is null)
        {
            return null;
        }
        ScrollView? candidate = Transform.Parent.GetAbove<ScrollView>();
        return candidate != null && candidate.IsActiveAndEnabled && candidate.CanScroll(axis) ? candidate : null;
    }
}
