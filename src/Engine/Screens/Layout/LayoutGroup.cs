using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Arranges the elements directly below its own, once a frame after something has changed.</summary>
[Requires(typeof(ElementRect))]
public abstract class LayoutGroup : Component
{
    private readonly List<ElementRect> items = [];
    private readonly List<Vector2> arrangedSizes = [];
    private Vector2 arrangedSize = new(-1f);
    private LayoutSize wantedWidth;
    private LayoutSize wantedHeight;
    private Edges padding;
    private Alignment align;

    /// <summary>The room that is left free inside the element.</summary>
    [Authored]
    public Edges Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Where the children stand in the room that they don't fill.</summary>
    [Authored]
    public Alignment Align
    {
        get => align;
        set => Set(ref align, value);
    }

    /// <summary>Works out all layouts that something has changed in now, and not only before the frame is drawn.</summary>
    public static void UpdateAll() => Runtime.Current.Canvases.Layout();

    /// <summary>Has the children arranged anew.</summary>
    public void MarkStale() => IsStale = true;

    internal bool IsStale { get; private set; } = true;

    /// <summary>The elements that are arranged.</summary>
    internal ReadOnlySpan<ElementRect> Items => CollectionsMarshal.AsSpan(items);

    internal LayoutSize Wanted(int axis) => axis == 0 ? wantedWidth : wantedHeight;

    /// <summary>Whether children came or went, or something has another size than when they were arranged.</summary>
    internal bool HasChanged()
    {
        if (IsStale || ((ElementRect)Transform).Size != arrangedSize)
        {
            return true;
        }
        int count = 0;
        Transform place = Transform;
        for (int i = 0; i < place.ChildCount; i++)
        {
            if (place.ChildAt(i) is ElementRect { Owner.IsActive: true } child && (count < items.Count && ReferenceEquals(items[count], child) ? child.Size != arrangedSizes[count++] : IsItem(child)))
            {
                return true;
            }
        }
        return count != items.Count;
    }

    internal void FindItems()
    {
        items.Clear();
        Transform place = Transform;
        for (int i = 0; i < place.ChildCount; i++)
        {
            if (place.ChildAt(i) is ElementRect { Owner.IsActive: true } child && IsItem(child))
            {
                Pin(child);
                items.Add(child);
            }
        }
    }

    internal void Measure(int axis)
    {
        if (axis == 0)
        {
            wantedWidth = MeasureItems(0);
        }
        else
        {
            wantedHeight = MeasureItems(1);
        }
    }

    /// <summary>Remembers what was arranged, to see when it changes.</summary>
    internal void Settle()
    {
        IsStale = false;
        arrangedSize = ((ElementRect)Transform).Size;
        arrangedSizes.Clear();
        foreach (ElementRect item in Items)
        {
            arrangedSizes.Add(item.Size);
        }
    }

    /// <summary>How long the group wants to be along an axis: 0 across, 1 down.</summary>
    internal abstract LayoutSize MeasureItems(int axis);

    /// <summary>Places the items along an axis.</summary>
    internal abstract void Arrange(int axis);

    /// <summary>Puts an item so far from the left or the upper edge, with a size where one is given.</summary>
    private protected static void Place(ElementRect item, int axis, float distance, float? size)
    {
        Vector2 whole = item.SizeDelta;
        whole[axis] = size ?? whole[axis];
        item.SizeDelta = whole;
        Vector2 place = item.AnchoredPosition;
        place[axis] = axis == 0 ? distance + (whole.X * item.Pivot.X) : -distance - (whole.Y * (1f - item.Pivot.Y));
        item.AnchoredPosition = place;
    }

    /// <summary>The padding before the first item: on the left or at the top.</summary>
    private protected float Before(int axis) => axis == 0 ? padding.Left : padding.Top;

    /// <summary>The length that the items can fill.</summary>
    private protected float Room(int axis) => ((ElementRect)Transform).Size[axis] - padding.Size[axis];

    private protected void Set<T>(ref T field, T value)
    {
        field = value;
        IsStale = true;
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

    /// <summary>Hangs an item on the upper left corner, so that its size doesn't change with that of the group.</summary>
    private static void Pin(ElementRect item)
    {
        Vector2 size = item.Size;
        item.AnchorMin = item.AnchorMax = Vector2.UnitY;
        item.SizeDelta = size;
    }

    /// <summary>Whether an element lets the layout around it place it.</summary>
    internal static bool IsItem(Transform child) => child.Owner.Get<LayoutItem>() is not { IsIgnored: true, Enabled: true };
}
