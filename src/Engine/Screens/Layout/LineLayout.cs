namespace Engine;

/// <summary>Base of layouts that arrange their children one after the other. Each child keeps its size, unless the layout controls it.</summary>
public abstract class LineLayout : LayoutGroup
{
    private float spacing;
    private bool controlsWidth;
    private bool controlsHeight;
    private bool expandsWidth;
    private bool expandsHeight;

    [Authored]
    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>Whether the children get the widths that they want; otherwise they keep their own.</summary>
    [Authored]
    public bool ControlsWidth
    {
        get => controlsWidth;
        set => Set(ref controlsWidth, value);
    }

    /// <summary>Whether the children get the heights that they want; otherwise they keep their own.</summary>
    [Authored]
    public bool ControlsHeight
    {
        get => controlsHeight;
        set => Set(ref controlsHeight, value);
    }

    /// <summary>Whether the children are spread over the whole width.</summary>
    [Authored]
    public bool ExpandsWidth
    {
        get => expandsWidth;
        set => Set(ref expandsWidth, value);
    }

    /// <summary>Whether the children are spread over the whole height.</summary>
    [Authored]
    public bool ExpandsHeight
    {
        get => expandsHeight;
        set => Set(ref expandsHeight, value);
    }

    /// <summary>The axis along which the children follow one another: 0 is horizontal, 1 vertical.</summary>
    private protected abstract int MainAxis { get; }

    internal override LayoutSize MeasureItems(int axis)
    {
        float least = 0f;
        float preferred = 0f;
        float flexible = 0f;
        foreach (ElementRect item in Items)
        {
            LayoutSize itemSize = GetItemSize(item, axis);
            if (axis == MainAxis)
            {
                least += itemSize.Least;
                preferred += itemSize.Preferred;
                flexible += itemSize.Flexible;
            }
            else
            {
                least = Math.Max(least, itemSize.Least);
                preferred = Math.Max(preferred, itemSize.Preferred);
                flexible = Math.Max(flexible, itemSize.Flexible);
            }
        }
        float extraLength = Padding.Size[axis] + (axis == MainAxis ? spacing * Math.Max(0, Items.Length - 1) : 0f);
        return new LayoutSize(least + extraLength, preferred + extraLength, flexible);
    }

    internal override void Arrange(int axis)
    {
        if (axis == MainAxis)
        {
            ArrangeAlong(axis);
        }
        else
        {
            ArrangeAcross(axis);
        }
    }

    private void ArrangeAlong(int axis)
    {
        LayoutSize total = GetMeasuredSize(axis);
        float availableLength = AvailableLength(axis);
        float extraLength = Padding.Size[axis];
        float freeSpace = availableLength + extraLength - total.Preferred;
        // If space is short, all children shrink by the same fraction of the difference between their preferred and minimum size.
        float squeeze = freeSpace < 0f && total.Preferred > total.Least ? Math.Min(1f, -freeSpace / (total.Preferred - total.Least)) : 0f;
        float perFlexible = freeSpace > 0f && total.Flexible > 0f ? freeSpace / total.Flexible : 0f;
        // Negative only if not even the minimum sizes fit.
        float leftover = freeSpace + (squeeze * (total.Preferred - total.Least));
        float position = LeadingPadding(axis) + (perFlexible > 0f ? 0f : leftover * Align.GetFraction(axis));
        foreach (ElementRect item in Items)
        {
            LayoutSize itemSize = GetItemSize(item, axis);
            float slotLength = float.Lerp(itemSize.Preferred, itemSize.Least, squeeze) + (itemSize.Flexible * perFlexible);
            PlaceIn(item, axis, position, slotLength);
            position += slotLength + spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        float availableLength = AvailableLength(axis);
        foreach (ElementRect item in Items)
        {
            LayoutSize itemSize = GetItemSize(item, axis);
            float slotLength = itemSize.Flexible > 0f
                ? Math.Max(availableLength, itemSize.Least)
                : Math.Clamp(availableLength, itemSize.Least, itemSize.Preferred);
            PlaceIn(item, axis, LeadingPadding(axis) + ((availableLength - slotLength) * Align.GetFraction(axis)), slotLength);
        }
    }

    private void PlaceIn(ElementRect item, int axis, float position, float slotLength)
    {
        if (Controls(axis))
        {
            Place(item, axis, position, slotLength);
        }
        else
        {
            Place(item, axis, position + ((slotLength - item.Size[axis]) * Align.GetFraction(axis)), null);
        }
    }

    private LayoutSize GetItemSize(ElementRect item, int axis)
    {
        float currentLength = item.Size[axis];
        LayoutSize itemSize = Controls(axis) ? LayoutSize.Measure(item, axis) : new LayoutSize(currentLength, currentLength, 0f);
        return (axis == 0 ? expandsWidth : expandsHeight) ? itemSize with { Flexible = Math.Max(1f, itemSize.Flexible) } : itemSize;
    }

    private bool Controls(int axis) => axis == 0 ? controlsWidth : controlsHeight;
}

/// <summary>Arranges its children from left to right.</summary>
public sealed class RowLayout : LineLayout
{
    private protected override int MainAxis => 0;
}

/// <summary>Arranges its children from top to bottom.</summary>
public sealed class ColumnLayout : LineLayout
{
    private protected override int MainAxis => 1;
}
