namespace Engine;

/// <summary>Where something stands in the room that it has: the text of an element, the children of a layout.</summary>
public enum Alignment
{
    UpperLeft,
    Upper,
    UpperRight,
    Left,
    Center,
    Right,
    LowerLeft,
    Lower,
    LowerRight,
}

internal static class Alignments
{
    /// <summary>0 for the left or upper side, 0.5 for the middle, 1 for the right or lower side.</summary>
    public static float Share(this Alignment alignment, int axis) => (axis == 0 ? (int)alignment % 3 : (int)alignment / 3) / 2f;
}
