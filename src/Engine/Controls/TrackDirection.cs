namespace Engine;

/// <summary>The direction in which the value of a scroll bar grows.</summary>
public enum TrackDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

/// <summary>Turns fractions of a track into places on it and back.</summary>
internal static class Track
{
    public static bool IsHorizontal(this TrackDirection direction) => direction is TrackDirection.LeftToRight or TrackDirection.RightToLeft;

    /// <summary>Whether the value grows against the axis, to the left or downwards.</summary>
    public static bool IsReversed(this TrackDirection direction) => direction is TrackDirection.RightToLeft or TrackDirection.TopToBottom;

    /// <summary>How far along the track a point of the screen lies, beyond 0 and 1 outside of it.</summary>
    public static float FractionAt(this TrackDirection direction, ElementRect track, Vector2 screenPoint)
    {
        Rect area = track.LocalRect;
        Vector2 way = ScreenPlaces.ToLocal(track, screenPoint) - area.Min;
        int axis = direction.IsHorizontal() ? 0 : 1;
        float length = area.Size[axis];
        float fraction = length > 0f ? way[axis] / length : 0f;
        return direction.IsReversed() ? 1f - fraction : fraction;
    }

    /// <summary>Anchors a part of the track between two fractions; its offsets and its place across the track stay.</summary>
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
