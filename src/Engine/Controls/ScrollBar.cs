namespace Engine;

/// <summary>A handle that shows and changes which part of something longer is seen.</summary>
public class ScrollBar : Selectable, IBeforeDragHandler, IDragHandler
{
    private float value;
    private float size = 0.2f;
    private TrackDirection direction = TrackDirection.TopToBottom;
    private float grip;

    /// <summary>The part that is dragged; its parent is the track.</summary>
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

    /// <summary>How far it is scrolled, from 0 to 1.</summary>
    [Authored]
    public float Value
    {
        get => value;
        set => Set(value, isTold: true);
    }

    /// <summary>The least part of the track that the handle takes, so that it can be gripped however much there is to scroll.</summary>
    [Authored]
    public float LeastHandle { get; set; } = 0.06f;

    /// <summary>The seen part of the whole, from 0 to 1; the handle is as long.</summary>
    [Authored]
    public float Size
    {
        get => size;
        set
        {
            float wanted = Math.Clamp(value, 0f, 1f);
            if (size != wanted)
            {
                size = wanted;
                ShowHandle();
            }
        }
    }

    [Authored]
    public BoundEvent<float> Changed { get; } = new();

    /// <summary>Scrolls without telling anyone.</summary>
    public void SetQuietly(float newValue) => Set(newValue, isTold: false);

    public virtual void OnBeforeDrag(PointerEvent pointer)
    {
        if (!IsUsable || pointer.Button != 0 || FindTrack() is not { } track)
        {
            return;
        }
        pointer.UsesDragThreshold = false;
        float at = direction.FractionAt(track, pointer.Position);
        float start = value * (1f - HandleLength);
        bool isOnHandle = at >= start && at <= start + HandleLength;
        grip = isOnHandle ? at - start : HandleLength / 2f;
        Follow(at);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsUsable && pointer.Button == 0 && FindTrack() is { } track)
        {
            Follow(direction.FractionAt(track, pointer.Position));
        }
    }

    private protected override void OnSwitched(bool on)
    {
        base.OnSwitched(on);
        ShowHandle();
    }

    private float HandleLength => Math.Max(size, LeastHandle);

    private void Follow(float at)
    {
        if (HandleLength < 1f)
        {
            Value = (at - grip) / (1f - HandleLength);
        }
    }

    private ElementRect? FindTrack() => Handle == null ? null : Handle.Parent as ElementRect;

    private void Set(float wanted, bool isTold)
    {
        wanted = Math.Clamp(wanted, 0f, 1f);
        if (value == wanted)
        {
            return;
        }
        value = wanted;
        ShowHandle();
        if (isTold && !Owner.IsTemplate)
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
