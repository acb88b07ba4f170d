namespace Engine;

/// <summary>Resizes its element to fit the text, the image or the layout on it.</summary>
[Requires(typeof(ElementRect))]
public sealed class SizeFitter : Component
{
    private bool fitsWidth = true;
    private bool fitsHeight = true;
    private Vector2 fittedSize;

    [Authored]
    public bool FitsWidth
    {
        get => fitsWidth;
        set => Set(ref fitsWidth, value);
    }

    [Authored]
    public bool FitsHeight
    {
        get => fitsHeight;
        set => Set(ref fitsHeight, value);
    }

    internal bool IsStale { get; set; } = true;

    /// <summary>Whether the content wants another size, or the element's size was changed; for example, a narrower text becomes higher.</summary>
    internal bool HasChanged() => IsStale || ((ElementRect)Transform).Size != fittedSize;

    internal void RememberSizes()
    {
        IsStale = false;
        fittedSize = ((ElementRect)Transform).Size;
    }

    /// <summary>Sets the element's size along one axis to the preferred one, if it is to fit there.</summary>
    internal void Fit(int axis)
    {
        if (axis == 0 ? fitsWidth : fitsHeight)
        {
            var element = (ElementRect)Transform;
            Vector2 size = element.Size;
            size[axis] = LayoutSize.Measure(element, axis).Preferred;
            element.Size = size;
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        IsStale = true;
        if (on)
        {
            Runtime.Current.Layouts.Add(this);
        }
        else
        {
            Runtime.Current.Layouts.Remove(this);
        }
    }

    private void Set(ref bool field, bool value)
    {
        field = value;
        IsStale = true;
    }
}
