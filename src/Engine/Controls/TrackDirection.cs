namespace Engine;

/// <summary>The direction in which the value of a scroll bar grows.</summary>
public enum TrackDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

/// <summary>Converts between fractions of a scroll bar's track and positions on it.</summary>
internal static class Track
{
    public static bool IsHorizontal(this TrackDirection direction) => direction is TrackDirection.LeftToRight or TrackDirection.RightToLeft;

    /// <summary>Whether the value grows against the axis, to the left or downwards.</summary>
    public static bool IsReversed(this TrackDirection direction) => direction is TrackDirection.RightToLeft or TrackDirection.TopToBottom;

    /// <summary>Returns the position of a screen point along the track: from 0 to 1 on the track, less or more beyond its ends.</summary>
    public static float GetFractionAt(this TrackDirection direction, ElementRect track, Vector2 screenPoint)
    {
        Rect area = track.LocalRect;
        Vector2 offset = ScreenCoordinates.ToLocal(track, screenPoint) - area.Min;
        int axis = direction.IsHorizontal() ? 0 : 1;
        float length = area.Size[axis];
        float fraction = length > 0f ? offset[axis] / length : 0f;
        return direction.IsReversed() ? 1f - fraction : fraction;
    }

    /// <summary>Anchors an element between two fractions of the track. Its offsets and its anchors across the track don't change.</summary>
    public static void Place(this TrackDirection direction, ElementRect part, float from, float to)
    {
        if (direction.IsReversed())
        {
            (from, to) = (1f - to, 1f - from);
        }
        part.AnchorMin = direction.IsHorizontal() ? new Vector2(from, part.AnchorMin.Y) : new Vector2(part.AnchorMin.X, from);
        part.AnchorMax = direction.IsHorizontal() ? new Vector2(to, part.AnchorMax.Y) : new Vector2(part.AnchorMax.X, to);
    }
}
