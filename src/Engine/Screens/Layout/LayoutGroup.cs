using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Base of layouts, which arrange the direct children of their element. They do so at most once per frame, after something has changed.</summary>
[Requires(typeof(ElementRect))]
public abstract class LayoutGroup : Component
{
    private readonly List<ElementRect> items = [];
    private readonly List<Vector2> arrangedSizes = [];
    private Vector2 arrangedSize = new(-1f);
    private LayoutSize measuredWidth;
    private LayoutSize measuredHeight;
    private Edges padding;
    private Alignment align;

    /// <summary>The space inside the element's edges that is left free.</summary>
    [Authored]
    public Edges Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>The alignment of the children if they don't fill the available space.</summary>
    [Authored]
    public Alignment Align
    {
        get => align;
        set => Set(ref align, value);
    }

    /// <summary>Updates all changed layouts now instead of at the end of the frame.</summary>
    public static void UpdateAll() => Runtime.Current.Canvases.Layout();

    /// <summary>Makes the layout arrange its children again.</summary>
    public void MarkStale() => IsStale = true;

    internal bool IsStale { get; private set; } = true;

    /// <summary>The children that are arranged.</summary>
    internal ReadOnlySpan<ElementRect> Items => CollectionsMarshal.AsSpan(items);

    internal LayoutSize GetMeasuredSize(int axis) => axis == 0 ? measuredWidth : measuredHeight;

    /// <summary>Whether children were added or removed, or any size has changed, since the children were arranged.</summary>
    internal bool HasChanged()
    {
        if (IsStale || ((ElementRect)Transform).Size != arrangedSize)
        {
            return true;
        }
        int count = 0;
        Transform transform = Transform;
        for (int i = 0; i < transform.ChildCount; i++)
        {
            // Each active child must be either the next arranged item, in its old size, or one that the layout ignores.
            if (transform.ChildAt(i) is ElementRect { Owner.IsActive: true } child
                && (count < items.Count && ReferenceEquals(items[count], child) ? child.Size != arrangedSizes[count++] : IsItem(child)))
            {
                return true;
            }
        }
        return count != items.Count;
    }

    internal void FindItems()
    {
        items.Clear();
        Transform transform = Transform;
        for (int i = 0; i < transform.ChildCount; i++)
        {
            if (transform.ChildAt(i) is ElementRect { Owner.IsActive: true } child && IsItem(child))
            {
                AnchorToCorner(child);
                items.Add(child);
            }
        }
    }

    internal void Measure(int axis)
    {
        if (axis == 0)
        {
            measuredWidth = MeasureItems(0);
        }
        else
        {
            measuredHeight = MeasureItems(1);
        }
    }

    /// <summary>Remembers the current sizes, to detect later changes.</summary>
    internal void RememberSizes()
    {
        IsStale = false;
        arrangedSize = ((ElementRect)Transform).Size;
        arrangedSizes.Clear();
        foreach (ElementRect item in Items)
        {
            arrangedSizes.Add(item.Size);
        }
    }

    /// <summary>Returns the length that the group wants along an axis: 0 is horizontal, 1 vertical.</summary>
    internal abstract LayoutSize MeasureItems(int axis);

    /// <summary>Places the items along an axis.</summary>
    internal abstract void Arrange(int axis);

    /// <summary>Places an item at a distance from the left or upper edge, and resizes it if a size is given.</summary>
    private protected static void Place(ElementRect item, int axis, float distance, float? size)
    {
        Vector2 itemSize = item.SizeDelta;
        itemSize[axis] = size ?? itemSize[axis];
        item.SizeDelta = itemSize;
        Vector2 position = item.AnchoredPosition;
        position[axis] = axis == 0 ? distance + (itemSize.X * item.Pivot.X) : -distance - (itemSize.Y * (1f - item.Pivot.Y));
        item.AnchoredPosition = position;
    }

    /// <summary>The padding before the first item: on the left or at the top.</summary>
    private protected float LeadingPadding(int axis) => axis == 0 ? padding.Left : padding.Top;

    /// <summary>The length that the items can fill.</summary>
    private protected float AvailableLength(int axis) => ((ElementRect)Transform).Size[axis] - padding.Size[axis];

    private protected void Set<T>(ref T field, T value)
    {
        field = value;
        IsStale = true;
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

    /// <summary>Anchors an item to the upper left corner, so that its size doesn't change with that of the group.</summary>
    private static void AnchorToCorner(ElementRect item)
    {
        Vector2 size = item.Size;
        item.AnchorMin = item.AnchorMax = Vector2.UnitY;
        item.SizeDelta = size;
    }

    /// <summary>Whether an element is placed by the layout of its parent.</summary>
    internal static bool IsItem(Transform child) => child.Owner.Get<LayoutItem>() is not { IsIgnored: true, Enabled: true };
}
