namespace Engine;

public partial class ScrollView
{
    /// <summary>A press on a content that moves faster than this stops it and clicks nothing.</summary>
    private const float FastSpeed = 300f;

    private PointerEvent? dragger;
    private ScrollView? outer;
    private Vector2 grabbed;
    private Vector2 grabbedPlace;

    public virtual void OnBeforeDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0)
        {
            pointer.CanClick &= Velocity.Length() < FastSpeed;
            Stop();
        }
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button != 0 || Content == null || Viewport == null)
        {
            return;
        }
        outer = FindOuterFor(pointer.Position - pointer.PressPosition);
        if (outer != null)
        {
            outer.Owner.Send<IBeginDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnBeginDrag(e));
            return;
        }
        dragger = pointer;
        Stop();
        ScrollExtent extent = Measure();
        grabbed = ScreenPlaces.ToLocal(Viewport, WhereDragBegan(pointer));
        grabbedPlace = Content.AnchoredPosition;
        for (int axis = 0; axis < 2; axis++)
        {
            float wayBack = Limit == ScrollLimit.Elastic ? extent.WayBack(axis) : 0f;
            grabbedPlace[axis] += (wayBack - Pulled(wayBack, extent.View.Size[axis])) / extent.Scale[axis];
        }
        lastPlace = Content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (outer != null)
        {
            outer.OnDrag(pointer);
            return;
        }
        if (dragger != pointer || Content == null || Viewport == null)
        {
            return;
        }
        Vector2 way = ScreenPlaces.ToLocal(Viewport, pointer.Position) - grabbed;
        ScrollExtent before = Measure();
        Vector2 place = Content.AnchoredPosition;
        for (int axis = 0; axis < 2; axis++)
        {
            if (Scrolls(axis))
            {
                place[axis] = grabbedPlace[axis] + (way[axis] / before.Scale[axis]);
            }
        }
        Content.AnchoredPosition = place;
        ScrollExtent extent = Measure();
        for (int axis = 0; axis < 2; axis++)
        {
            if (Scrolls(axis) && Limit != ScrollLimit.Unlimited)
            {
                float wayBack = extent.WayBack(axis);
                Shift(axis, extent, Limit == ScrollLimit.Clamped ? wayBack : wayBack - Resisted(wayBack, extent.View.Size[axis]));
            }
        }
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (outer != null)
        {
            outer.Owner.Send<IEndDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnEndDrag(e));
            outer = null;
        }
        else if (dragger == pointer)
        {
            MeasureSpeed(Runtime.Current.Time.UnscaledDelta);
            dragger = null;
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
        wheelWay += new Vector2(IsHorizontal ? -wheel.X : 0f, IsVertical ? -wheel.Y : 0f) * WheelStep;
    }

    /// <summary>How far a content goes that is pulled a way beyond its end: ever less, and never the whole view.</summary>
    private static float Resisted(float way, float view) => way * 0.55f / ((Math.Abs(way) * 0.55f / Math.Max(view, 1f)) + 1f);

    /// <summary>The opposite of <see cref="Resisted"/>: how far it was pulled to be there.</summary>
    private static float Pulled(float way, float view) => way / (0.55f * Math.Max(1f - (Math.Abs(way) / Math.Max(view, 1f)), 0.01f));

    /// <summary>Where the pointer had gone far enough, not where a frame first saw it: a quick flick has few frames.</summary>
    private static Vector2 WhereDragBegan(PointerEvent pointer)
    {
        Vector2 way = pointer.Position - pointer.PressPosition;
        float needed = pointer.UsesDragThreshold ? Runtime.Current.Pointer.DragThreshold : 0f;
        return way.Length() > needed ? pointer.PressPosition + (Vector2.Normalize(way) * needed) : pointer.Position;
    }

    private bool Scrolls(int axis) => axis == 0 ? IsHorizontal : IsVertical;

    /// <summary>A strip within a list leaves the drags across it to the list, and to what else goes by the list's drags.</summary>
    private ScrollView? FindOuterFor(Vector2 way)
    {
        int axis = Math.Abs(way.X) > Math.Abs(way.Y) ? 0 : 1;
        if (Scrolls(axis) || Transform.Parent is null)
        {
            return null;
        }
        ScrollView? above = Transform.Parent.GetAbove<ScrollView>();
        return above != null && above.IsActiveAndEnabled && above.Scrolls(axis) ? above : null;
    }
}
