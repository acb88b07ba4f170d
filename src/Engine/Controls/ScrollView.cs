namespace Engine;

/// <summary>
/// Shows a part of a longer content, which the pointer drags and flings and the wheel turns. Drags that begin on buttons
/// and the like within the content reach it too.
/// </summary>
public partial class ScrollView : Component, IBeforeDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    private ElementRect? viewport;
    private ScrollBar? horizontalBar;
    private ScrollBar? verticalBar;
    private Vector2 lastPosition = new(float.NaN);
    private ScrollExtent lastExtent;

    /// <summary>What is scrolled; it lies below the viewport.</summary>
    [Authored]
    public ElementRect? Content { get; set; }

    /// <summary>The rectangle in which the content is seen; the view's own where none is given.</summary>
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

    /// <summary>The seconds in which a content that was pulled beyond its end is back.</summary>
    [Authored]
    public float ReturnSeconds { get; set; } = 0.2f;

    /// <summary>Whether the content moves on after it is let go.</summary>
    [Authored]
    public bool HasInertia { get; set; } = true;

    /// <summary>The share of its speed that a flung content still has after a second.</summary>
    [Authored]
    public float Glide { get; set; } = 0.135f;

    /// <summary>How far one notch of the wheel scrolls.</summary>
    [Authored]
    public float WheelStep { get; set; } = 160f;

    [Authored]
    public ScrollBar? HorizontalBar
    {
        get => horizontalBar;
        set
        {
            Hear(horizontalBar, false);
            horizontalBar = value;
            Hear(horizontalBar, IsActiveAndEnabled);
        }
    }

    [Authored]
    public ScrollBar? VerticalBar
    {
        get => verticalBar;
        set
        {
            Hear(verticalBar, false);
            verticalBar = value;
            Hear(verticalBar, IsActiveAndEnabled);
        }
    }

    /// <summary>Hides a scroll bar while everything fits.</summary>
    [Authored]
    public bool HidesBars { get; set; } = true;

    /// <summary>Tells the new <see cref="NormalizedPosition"/>, whatever moved the content.</summary>
    [Authored]
    public BoundEvent<Vector2> Changed { get; } = new();

    /// <summary>The content's speed in units a second; set it to zero to stop it.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The content's rectangle in the viewport's coordinates.</summary>
    public Rect ContentBounds => Measure().Content;

    /// <summary>How far the content is scrolled: 0 shows its left or lower end, 1 its right or upper end. Where all fits it is 0 and 1.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            ScrollExtent extent = Measure();
            return new Vector2(extent.Fraction(0), extent.Fraction(1));
        }
        set
        {
            ScrollTo(0, value.X);
            ScrollTo(1, value.Y);
        }
    }

    public float HorizontalPosition
    {
        get => Measure().Fraction(0);
        set => ScrollTo(0, value);
    }

    public float VerticalPosition
    {
        get => Measure().Fraction(1);
        set => ScrollTo(1, value);
    }

    protected override void OnLateFrame()
    {
        if (Content == null)
        {
            return;
        }
        MoveOn(Runtime.Current.Time.UnscaledDelta);
        ScrollExtent extent = Measure();
        if (extent == lastExtent)
        {
            return;
        }
        lastExtent = extent;
        Show(horizontalBar, extent, 0);
        Show(verticalBar, extent, 1);
        var position = new Vector2(extent.Fraction(0), extent.Fraction(1));
        if (position != lastPosition)
        {
            lastPosition = position;
            Changed.Raise(position);
        }
    }

    private protected override void OnSwitched(bool on)
    {
        dragger = null;
        outer = null;
        Stop();
        Hear(horizontalBar, on);
        Hear(verticalBar, on);
    }

    private ScrollExtent Measure() => Content == null || Viewport == null ? default : ScrollExtent.Measure(Content, Viewport);

    private void ScrollTo(int axis, float fraction)
    {
        ScrollExtent extent = Measure();
        if (extent.Hidden(axis) > 0f)
        {
            Shift(axis, extent, extent.HighestMove(axis) - (fraction * extent.Hidden(axis)));
        }
    }

    /// <summary>Moves the content by a way in the viewport's units.</summary>
    private void Shift(int axis, in ScrollExtent extent, float way)
    {
        if (way != 0f && extent.Scale[axis] != 0f)
        {
            Vector2 place = Content!.AnchoredPosition;
            place[axis] += way / extent.Scale[axis];
            Content.AnchoredPosition = place;
        }
    }
}

/// <summary>What stops a scrolled content at its ends.</summary>
public enum ScrollLimit
{
    /// <summary>It can be pulled beyond its ends and comes back.</summary>
    Elastic,

    Clamped,

    Unlimited,
}
