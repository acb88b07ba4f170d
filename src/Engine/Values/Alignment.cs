namespace Engine;

/// <summary>The position of something in the space available to it: a text in its element, the children in a layout.</summary>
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
    /// <summary>Returns 0 for the left or upper side, 0.5 for the middle and 1 for the right or lower side.</summary>
    public static float GetFraction(this Alignment alignment, int axis) => (axis == 0 ? (int)alignment % 3 : (int)alignment / 3) / 2f;
}
