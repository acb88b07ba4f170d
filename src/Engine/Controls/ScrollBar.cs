namespace Engine;

/// <summary>A scroll bar: its handle shows and changes which part of a longer content is visible.</summary>
public class ScrollBar : Selectable, IBeforeDragHandler, IDragHandler
{
    private float value;
    private float size = 0.2f;
    private TrackDirection direction = TrackDirection.TopToBottom;
    private float grabOffset;

    /// <summary>The handle that is dragged; its parent is the track.</summary>
    [Authored]
    public ElementRect? Handle { get; set; }

    [Authored]
    public TrackDirection Direction
    {
        get => direction;
        set
        {
            direction = value;
            ShowHandle();
        }
    }

    /// <summary>Scroll position, from 0 to 1.</summary>
    [Authored]
    public float Value
    {
        get => value;
        set => Set(value, isEventRaised: true);
    }

    /// <summary>Minimum length of the handle as a fraction of the track, so that it can be grabbed however long the content is.</summary>
    [Authored]
    public float MinHandleLength { get; set; } = 0.06f;

    /// <summary>Visible fraction of the content, from 0 to 1; the handle takes the same fraction of the track.</summary>
    [Authored]
    public float Size
    {
        get => size;
        set
        {
            float target = Math.Clamp(value, 0f, 1f);
            if (size != target)
            {
                size = target;
                ShowHandle();
            }
        }
    }

    [Authored]
    public BoundEvent<float> Changed { get; } = new();

    /// <summary>Sets the value without raising <see cref="Changed"/>.</summary>
    public void SetWithoutEvent(float newValue) => Set(newValue, isEventRaised: false);

    public virtual void OnBeforeDrag(PointerEvent pointer)
    {
        if (!IsUsable || pointer.Button != 0 || FindTrack() is not { } track)
        {
            return;
        }
        pointer.UsesDragThreshold = false;
        float fraction = direction.GetFractionAt(track, pointer.Position);
        float start = value * (1f - HandleLength);
        bool isOnHandle = fraction >= start && fraction <= start + HandleLength;
        grabOffset = isOnHandle ? fraction - start : HandleLength / 2f;
        MoveHandle(fraction);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsUsable && pointer.Button == 0 && FindTrack() is { } track)
        {
            MoveHandle(direction.GetFractionAt(track, pointer.Position));
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        base.OnEnabledChanged(on);
        ShowHandle();
    }

    private float HandleLength => Math.Max(size, MinHandleLength);

    private void MoveHandle(float fraction)
    {
        if (HandleLength < 1f)
        {
            Value = (fraction - grabOffset) / (1f - HandleLength);
        }
    }

    private ElementRect? FindTrack() => Handle == null ? null : Handle.Parent as ElementRect;

    private void Set(float target, bool isEventRaised)
    {
        target = Math.Clamp(target, 0f, 1f);
        if (value == target)
        {
            return;
        }
        value = target;
        ShowHandle();
        if (isEventRaised && !Owner.IsTemplate)
        {
            Changed.Raise(value);
        }
    }

    private void ShowHandle()
    {
        if (Handle != null && !Owner.IsTemplate)
        {
            float start = value * (1f - HandleLength);
            direction.Place(Handle, start, start + HandleLength);
        }
    }
}
