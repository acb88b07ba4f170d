namespace Engine;

/// <summary>Makes its element as large as its content wants: the text, the image or the layout that it carries.</summary>
[Requires(typeof(ElementRect))]
public sealed class SizeFitter : Component
{
    private bool fitsWidth = true;
    private bool fitsHeight = true;
    private Vector2 settledSize;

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

    /// <summary>Whether the content wants another size, or the element got another one: a narrower text is higher.</summary>
    internal bool HasChanged() => IsStale || ((ElementRect)Transform).Size != settledSize;

    internal void Settle()
    {
        IsStale = false;
        settledSize = ((ElementRect)Transform).Size;
    }

    /// <summary>Takes the wanted size along one axis.</summary>
    internal void Fit(int axis)
    {
        if (axis == 0 ? fitsWidth : fitsHeight)
        {
            var element = (ElementRect)Transform;
            Vector2 size = element.Size;
            size[axis] = LayoutSize.Of(element, axis).Preferred;
            element.Size = size;
        }
    }

    private protected override void OnSwitched(bool on)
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
