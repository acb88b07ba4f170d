namespace Engine;

/// <summary>The position of a scrolled content relative to its viewport. Axis 0 is horizontal, axis 1 vertical.</summary>
/// <param name="View">The viewport's rectangle in its own coordinates.</param>
/// <param name="Content">The content's rectangle in the viewport's coordinates.</param>
/// <param name="Padded">The content's rectangle, extended to the viewport's size where it is smaller.</param>
/// <param name="Scale">Viewport units per unit of the content's anchored position.</param>
internal readonly record struct ScrollExtent(Rect View, Rect Content, Rect Padded, Vector2 Scale)
{
    public static ScrollExtent Measure(ElementRect content, ElementRect viewport)
    {
        Rect rect = content.LocalRect;
        Vector2 min = rect.Min;
        Vector2 max = rect.Max;
        Vector2 scale = Vector2.One;
        Transform current = content;
        while (!ReferenceEquals(current, viewport))
        {
            var ownScale = new Vector2(current.LocalScale.X, current.LocalScale.Y);
            var localPosition = new Vector2(current.LocalPosition.X, current.LocalPosition.Y);
            min = (min * ownScale) + localPosition;
            max = (max * ownScale) + localPosition;
            if (!ReferenceEquals(current, content))
            {
                scale *= ownScale;
            }
            current = current.Parent
                ?? throw new InvalidOperationException($"The content \"{content.Name}\" of a scroll view must be below its viewport \"{viewport.Name}\".");
        }
        Rect view = viewport.LocalRect;
        Vector2 padding = Vector2.Max(Vector2.Zero, view.Size - (max - min));
        Vector2 paddedMin = min - (padding * content.Pivot);
        return new ScrollExtent(view, Rect.FromCorners(min, max), Rect.FromCorners(paddedMin, max + (padding * (Vector2.One - content.Pivot))), scale);
    }

    /// <summary>Returns the length of the content that is outside the viewport.</summary>
    public float GetHiddenLength(int axis) => Padded.Size[axis] - View.Size[axis];

    /// <summary>Returns the scroll position from 0 to 1. If the whole content fits, it is 0 horizontally and 1 vertically.</summary>
    public float GetFraction(int axis) => GetHiddenLength(axis) > 0.01f ? (View.Min[axis] - Padded.Min[axis]) / GetHiddenLength(axis) : axis;

    /// <summary>
    /// Returns how far the content can move down or to the left without leaving a gap, as a negative number; positive if there is a
    /// gap already.
    /// </summary>
    public float GetLowestMove(int axis) => View.Max[axis] - Padded.Max[axis];

    /// <summary>Returns how far the content can move up or to the right without leaving a gap; negative if there is a gap already.</summary>
    public float GetHighestMove(int axis) => View.Min[axis] - Padded.Min[axis];

    /// <summary>Returns the move that closes a gap between the content and the viewport's edge; 0 if there is no gap.</summary>
    public float GetGapCorrection(int axis)
    {
        float low = GetLowestMove(axis);
        float high = Math.Max(low, GetHighestMove(axis));
        return Math.Clamp(0f, low, high);
    }
}
