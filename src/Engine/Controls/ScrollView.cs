namespace Engine;

/// <summary>
/// Shows a part of a longer content, which is scrolled by dragging, flinging or the mouse wheel. Drags that begin on buttons within
/// the content scroll it too.
/// </summary>
public partial class ScrollView : Component, IBeforeDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    private ElementRect? viewport;
    private ScrollBar? horizontalBar;
    private ScrollBar? verticalBar;
    private Vector2 lastPosition = new(float.NaN);
    private ScrollExtent lastExtent;

    /// <summary>The element that is scrolled; it must be below the viewport in the hierarchy.</summary>
    [Authored]
    public ElementRect? Content { get; set; }

    /// <summary>The area in which the content is visible; by default the view's own element.</summary>
    [Authored]
    public ElementRect? Viewport
    {
        get => viewport != null ? viewport : Transform as ElementRect;
        set => viewport = value;
    }

    [Authored]
    public bool IsHorizontal { get; set; }

    [Authored]
    public bool IsVertical { get; set; } = true;

    [Authored]
    public ScrollLimit Limit { get; set; } = ScrollLimit.Elastic;

    /// <summary>Seconds until a content that was pulled beyond its end is back.</summary>
    [Authored]
    public float ReturnSeconds { get; set; } = 0.2f;

    /// <summary>Whether the content keeps moving after it is released.</summary>
    [Authored]
    public bool HasInertia { get; set; } = true;

    /// <summary>Fraction of its speed that a flung content still has after one second.</summary>
    [Authored]
    public float Glide { get; set; } = 0.135f;

    /// <summary>Distance that one notch of the mouse wheel scrolls.</summary>
    [Authored]
    public float WheelStep { get; set; } = 160f;

    [Authored]
    public ScrollBar? HorizontalBar
    {
        get => horizontalBar;
        set
        {
            ListenTo(horizontalBar, false);
            horizontalBar = value;
            ListenTo(horizontalBar, IsActiveAndEnabled);
        }
    }

    [Authored]
    public ScrollBar? VerticalBar
    {
        get => verticalBar;
        set
        {
            ListenTo(verticalBar, false);
            verticalBar = value;
            ListenTo(verticalBar, IsActiveAndEnabled);
        }
    }

    /// <summary>Whether a scroll bar is hidden while the whole content fits.</summary>
    [Authored]
    public bool HidesBars { get; set; } = true;

    /// <summary>Raised with the new <see cref="NormalizedPosition"/> whenever it changes, whatever moved the content.</summary>
    [Authored]
    public BoundEvent<Vector2> Changed { get; } = new();

    /// <summary>The content's speed in units per second; set it to zero to stop the content.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The content's rectangle in the viewport's coordinates.</summary>
    public Rect ContentBounds => Measure().Content;

    /// <summary>Scroll position: 0 shows the left or lower end of the content, 1 the right or upper end. If the whole content fits, it is (0, 1).</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            ScrollExtent extent = Measure();
            return new Vector2(extent.GetFraction(0), extent.GetFraction(1));
        }
        set
        {
            ScrollTo(0, value.X);
            ScrollTo(1, value.Y);
        }
    }

    public float HorizontalPosition
    {
        get => Measure().GetFraction(0);
        set => ScrollTo(0, value);
    }

    public float VerticalPosition
    {
        get => Measure().GetFraction(1);
        set => ScrollTo(1, value);
    }

    protected override void OnLateFrame()
    {
        if (Content == null)
        {
            return;
        }
        UpdateMotion(Runtime.Current.Time.UnscaledDelta);
        ScrollExtent extent = Measure();
        if (extent == lastExtent)
        {
            return;
        }
        lastExtent = extent;
        UpdateBar(horizontalBar, extent, 0);
        UpdateBar(verticalBar, extent, 1);
        var position = new Vector2(extent.GetFraction(0), extent.GetFraction(1));
        if (position != lastPosition)
        {
            lastPosition = position;
            Changed.Raise(position);
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        dragPointer = null;
        outerView = null;
        Stop();
        ListenTo(horizontalBar, on);
        ListenTo(verticalBar, on);
    }

    private ScrollExtent Measure() => Content == null || Viewport == null ? default : ScrollExtent.Measure(Content, Viewport);

    private void ScrollTo(int axis, float fraction)
    {
        ScrollExtent extent = Measure();
        if (extent.GetHiddenLength(axis) > 0f)
        {
            Shift(axis, extent, extent.GetHighestMove(axis) - (fraction * extent.GetHiddenLength(axis)));
        }
    }

    /// <summary>Moves the content by a distance in viewport units.</summary>
    private void Shift(int axis, in ScrollExtent extent, float distance)
    {
        if (distance != 0f && extent.Scale[axis] != 0f)
        {
            Vector2 position = Content!.AnchoredPosition;
            position[axis] += distance / extent.Scale[axis];
            Content.AnchoredPosition = position;
        }
    }
}

/// <summary>What happens at the ends of a scrolled content.</summary>
public enum ScrollLimit
{
    /// <summary>The content can be pulled beyond its ends and springs back.</summary>
    Elastic,

    Clamped,

    Unlimited,
}
