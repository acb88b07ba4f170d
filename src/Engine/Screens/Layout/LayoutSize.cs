namespace Engine;

/// <summary>The length that an element wants along one axis: its minimum, its preferred length and its share of the space that is left.</summary>
internal readonly record struct LayoutSize(float Least, float Preferred, float Flexible)
{
    /// <summary>Returns the size that an element wants: that of its <see cref="LayoutItem"/>, otherwise that of its layout and its graphics.</summary>
    public static LayoutSize Measure(Transform element, int axis)
    {
        float least = 0f;
        float preferred = 0f;
        float flexible = 0f;
        LayoutItem? item = null;
        IReadOnlyList<Component> components = element.Owner.Components;
        for (int i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case LayoutItem { IsActiveAndEnabled: true } layoutItem:
                    item = layoutItem;
                    break;
                case LayoutGroup { IsActiveAndEnabled: true } group:
                    LayoutSize groupSize = group.GetMeasuredSize(axis);
                    least = Math.Max(least, groupSize.Least);
                    preferred = Math.Max(preferred, groupSize.Preferred);
                    flexible = Math.Max(flexible, groupSize.Flexible);
                    break;
                case Graphic { IsActiveAndEnabled: true } graphic:
                    float graphicLength = axis == 0 ? graphic.PreferredWidth : graphic.PreferredHeight;
                    preferred = Math.Max(preferred, graphicLength);
                    // With too little width, a text is broken into more lines; everything else would be distorted.
                    least = axis == 0 && graphic is TextElement ? least : Math.Max(least, graphicLength);
                    break;
            }
        }
        if (item is not null)
        {
            preferred = item.PreferredSize[axis] >= 0f ? item.PreferredSize[axis] : preferred;
            least = item.LeastSize[axis] >= 0f ? item.LeastSize[axis] : item.PreferredSize[axis] >= 0f ? preferred : least;
            flexible = item.Flexibility[axis] >= 0f ? item.Flexibility[axis] : flexible;
        }
        return new LayoutSize(least, Math.Max(least, preferred), flexible);
    }
}
