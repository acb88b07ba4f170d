namespace Engine;

/// <summary>Arranges its children one after the other; each keeps its size unless the layout shall set it.</summary>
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

    /// <summary>Gives the children the widths that they want; otherwise they keep theirs.</summary>
    [Authored]
    public bool ControlsWidth
    {
        get => controlsWidth;
        set => Set(ref controlsWidth, value);
    }

    /// <summary>Gives the children the heights that they want; otherwise they keep theirs.</summary>
    [Authored]
    public bool ControlsHeight
    {
        get => controlsHeight;
        set => Set(ref controlsHeight, value);
    }

    /// <summary>Spreads the children over the whole width.</summary>
    [Authored]
    public bool ExpandsWidth
    {
        get => expandsWidth;
        set => Set(ref expandsWidth, value);
    }

    /// <summary>Spreads the children over the whole height.</summary>
    [Authored]
    public bool ExpandsHeight
    {
        get => expandsHeight;
        set => Set(ref expandsHeight, value);
    }

    /// <summary>The axis along which the children follow one another.</summary>
    private protected abstract int Way { get; }

    internal override LayoutSize MeasureItems(int axis)
    {
        float least = 0f;
        float preferred = 0f;
        float flexible = 0f;
        foreach (ElementRect item in Items)
        {
            LayoutSize wanted = Wish(item, axis);
            if (axis == Way)
            {
                least += wanted.Least;
                preferred += wanted.Preferred;
                flexible += wanted.Flexible;
            }
            else
            {
                least = Math.Max(least, wanted.Least);
                preferred = Math.Max(preferred, wanted.Preferred);
                flexible = Math.Max(flexible, wanted.Flexible);
            }
        }
        float around = Padding.Size[axis] + (axis == Way ? spacing * Math.Max(0, Items.Length - 1) : 0f);
        return new LayoutSize(least + around, preferred + around, flexible);
    }

    internal override void Arrange(int axis)
    {
        if (axis == Way)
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
        LayoutSize all = Wanted(axis);
        float room = Room(axis);
        float around = Padding.Size[axis];
        float spare = room + around - all.Preferred;
        // Short of room, all give way alike between their preferred and their least size.
        float squeeze = spare < 0f && all.Preferred > all.Least ? Math.Min(1f, -spare / (all.Preferred - all.Least)) : 0f;
        float perFlexible = spare > 0f && all.Flexible > 0f ? spare / all.Flexible : 0f;
        float at = Before(axis) + (perFlexible > 0f ? 0f : spare * Align.Share(axis));
        foreach (ElementRect item in Items)
        {
            LayoutSize wanted = Wish(item, axis);
            float slot = float.Lerp(wanted.Preferred, wanted.Least, squeeze) + (wanted.Flexible * perFlexible);
            PlaceIn(item, axis, at, slot);
            at += slot + spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        float room = Room(axis);
        foreach (ElementRect item in Items)
        {
            LayoutSize wanted = Wish(item, axis);
            float slot = wanted.Flexible > 0f ? Math.Max(room, wanted.Least) : Math.Clamp(room, wanted.Least, wanted.Preferred);
            PlaceIn(item, axis, Before(axis) + ((room - slot) * Align.Share(axis)), slot);
        }
    }

    private void PlaceIn(ElementRect item, int axis, float at, float slot)
    {
        if (Controls(axis))
        {
            Place(item, axis, at, slot);
        }
        else
        {
            Place(item, axis, at + ((slot - item.Size[axis]) * Align.Share(axis)), null);
        }
    }

    private LayoutSize Wish(ElementRect item, int axis)
    {
        float own = item.Size[axis];
        LayoutSize wanted = Controls(axis) ? LayoutSize.Of(item, axis) : new LayoutSize(own, own, 0f);
        return (axis == 0 ? expandsWidth : expandsHeight) ? wanted with { Flexible = Math.Max(1f, wanted.Flexible) } : wanted;
    }

    private bool Controls(int axis) => axis == 0 ? controlsWidth : controlsHeight;
}

/// <summary>Arranges its children from left to right.</summary>
public sealed class RowLayout : LineLayout
{
    private protected override int Way => 0;
}

/// <summary>Arranges its children from top to bottom.</summary>
public sealed class ColumnLayout : LineLayout
{
    private protected override int Way => 1;
}
