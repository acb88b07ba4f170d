/*
 * Turns pointer drags on a track into a number between two limits, and places the fill and handle
 * to match. A drag becomes a fraction of the track, then a value through Fraction and Value, and
 * Set stores it, redraws and raises Changed. The stored number stays as it was requested; limits
 * and whole steps are applied whenever it is read.
 */
namespace Engine;

/// <summary>A value that is set by sliding a handle along a track.</summary>
public class SliderControl : Selectable, IBeforeDragHandler, IDragHandler
{
    /// <summary>
    /// The number as last requested, not yet fitted. With a maximum of 1, a stored 5 reads as 1,
    /// and reads as 5 once the maximum is 10, so limits may be assigned after the value.
    /// </summary>
    private float value;
    private float minimum;
    private float maximum = 1f;
    private bool hasWholeSteps;
    private TrackDirection direction;
    /// <summary>
    /// Pointer fraction minus value fraction when the handle was taken: taken at 0.55 with the
    /// value at 0.5 it is 0.05, so dragging to 0.75 gives 0.7.
    /// </summary>
    private float grip;

    /// <summary>The part of the track up to the value.</summary>
    [Authored]
    public ElementRect? Fill { get; set; }

    /// <summary>The part that shows the value's place; its parent is the track.</summary>
    [Authored]
    public ElementRect? Handle { get; set; }

    [Authored]
    public TrackDirection Direction
    {
        get => direction;
        set
        {
            direction = value;
            ShowValue();
        }
    }

    [Authored]
    public float Minimum
    {
        get => minimum;
        set
        {
            minimum = value;
            ShowValue();
        }
    }

    [Authored]
    public float Maximum
    {
        get => maximum;
        set
        {
            maximum = value;
            ShowValue();
        }
    }

    /// <summary>Lets the value be a whole number only.</summary>
    [Authored]
    public bool HasWholeSteps
    {
        get => hasWholeSteps;
        set
        {
            hasWholeSteps = value;
            ShowValue();
        }
    }

    [Authored]
    public float Value
    {
        get => Fit(value);
        set => Set(value, isTold: true);
    }

    /// <summary>The value's place between the least and the greatest, from 0 to 1.</summary>
    public float Fraction
    {
        get => maximum > minimum ? (Value - minimum) / (maximum - minimum) : 0f;
        set => Value = minimum + (Math.Clamp(value, 0f, 1f) * (maximum - minimum));
    }

    [Authored]
    public BoundEvent<float> Changed { get; } = new();

    /// <summary>Sets the value without telling anyone.</summary>
    public void SetQuietly(float newValue) => Set(newValue, isTold: false);

    public virtual void OnBeforeDrag(PointerEvent pointer)
    {
        if (!IsUsable || pointer.Button != 0 || FindTrack() is not { } track)
        {
            return;
        }
        pointer.UsesDragThreshold = false;
        // Without this reset, a press beside the handle would reuse the previous drag's offset
        // instead of moving the value to the pointer.
        grip = 0f;
        if (Handle != null && Handle.LocalRect.Contains(ScreenPlaces.ToLocal(Handle, pointer.Position)))
        {
            // A handle that is taken off its middle must not jump.
            grip = direction.FractionAt(track, pointer.Position) - Fraction;
        }
        Follow(pointer, track);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsUsable && pointer.Button == 0 && FindTrack() is { } track)
        {
            Follow(pointer, track);
        }
    }

    private protected override void OnSwitched(bool on)
    {
        base.OnSwitched(on);
        ShowValue();
    }

    private void Follow(PointerEvent pointer, ElementRect track) =>
        Fraction = direction.FractionAt(track, pointer.Position) - grip;

    private ElementRect? FindTrack() =>
        Handle != null ? Handle.Parent as ElementRect : Fill != null ? Fill.Parent as ElementRect : Transform as ElementRect;

    private float Fit(float wanted)
    {
        // Math.Clamp throws if its upper limit is below its lower one; with Math.Max, crossed
        // limits yield the minimum.
        wanted = Math.Clamp(wanted, minimum, Math.Max(minimum, maximum));
        return hasWholeSteps ? MathF.Round(wanted) : wanted;
    }

    private void Set(float wanted, bool isTold)
    {
        float before = Value;
        value = wanted;
        ShowValue();
        // Compares fitted values: with whole steps, going from 2.2 to 2.4 reads as 2 both times
        // and raises nothing.
        if (Value != before && isTold && !Owner.IsTemplate)
        {
            Changed.Raise(Value);
        }
    }

    private void ShowValue()
    {
        if (Owner is null || Owner.IsTemplate)
        {
            return;
        }
        float at = Fraction;
        if (Fill != null)
        {
            direction.Place(Fill, 0f, at);
        }
        if (Handle != null)
        {
            // Equal fractions collapse the handle's anchors to one point along the track.
            direction.Place(Handle, at, at);
        }
    }
}
