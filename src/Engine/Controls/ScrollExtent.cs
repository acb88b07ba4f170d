namespace Engine;

/// <summary>Where a scrolled content lies in its viewport. Axis 0 is the horizontal one, 1 the vertical one.</summary>
/// <param name="View">The viewport in its own coordinates.</param>
/// <param name="Content">The content in the same coordinates.</param>
/// <param name="Padded">The content, or the part of the view in which it rests where it is smaller.</param>
/// <param name="Scale">How long one unit of the content's place is in the viewport.</param>
internal readonly record struct ScrollExtent(Rect View, Rect Content, Rect Padded, Vector2 Scale)
{
    public static ScrollExtent Measure(ElementRect content, ElementRect viewport)
    {
        Rect rect = content.LocalRect;
        Vector2 min = rect.Min;
        Vector2 max = rect.Max;
        Vector2 scale = Vector2.One;
        for (Transform at = content; !ReferenceEquals(at, viewport); at = at.Parent ?? throw new InvalidOperationException($"The content \"{content.Name}\" of a scroll view must lie below its viewport \"{viewport.Name}\"."))
        {
            var own = new Vector2(at.LocalScale.X, at.LocalScale.Y);
            var place = new Vector2(at.LocalPosition.X, at.LocalPosition.Y);
            min = (min * own) + place;
            max = (max * own) + place;
            if (!ReferenceEquals(at, content))
            {
                scale *= own;
            }
        }
        Rect view = viewport.LocalRect;
        Vector2 spare = Vector2.Max(Vector2.Zero, view.Size - (max - min));
        Vector2 paddedMin = min - (spare * content.Pivot);
        return new ScrollExtent(view, Rect.FromCorners(min, max), Rect.FromCorners(paddedMin, max + (spare * (Vector2.One - content.Pivot))), scale);
    }

    /// <summary>The length that the view does not show.</summary>
    public float Hidden(int axis) => Padded.Size[axis] - View.Size[axis];

    public float Fraction(int axis) => Hidden(axis) > 0.01f ? (View.Min[axis] - Padded.Min[axis]) / Hidden(axis) : axis;

    /// <summary>The farthest that the content can move down or to the left without leaving a gap; above zero where there is a gap already.</summary>
    public float LowestMove(int axis) => View.Max[axis] - Padded.Max[axis];

    /// <summary>The farthest that the content can move up or to the right without leaving a gap; below zero where there is a gap already.</summary>
    public float HighestMove(int axis) => View.Min[axis] - Padded.Min[axis];

    /// <summary>The way back to where no gap is left; zero where there is none.</summary>
    public float WayBack(int axis)
    {
        float low = LowestMove(axis);
        float high = Math.Max(low, HighestMove(axis));
        return Math.Clamp(0f, low, high);
    }
}
