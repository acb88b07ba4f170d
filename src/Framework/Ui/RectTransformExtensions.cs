/*
 * Finds the edges and corners of an element in world space; an edge is one coordinate of a single
 * corner, which holds along the whole edge only while the element is not rotated.
 */
namespace Veltrix.Ui;

public static class RectTransformExtensions
{
    public enum Edge
    {
        BOTTOM,
        TOP,
        LEFT,
        RIGHT,
    }

    public enum Corner
    {
        /// <summary>
        /// The values index the array filled by GetWorldCorners, so their order must match its
        /// order.
        /// </summary>
        BOTTOMLEFT,
        TOPLEFT,
        TOPRIGHT,
        BOTTOMRIGHT,
    }

    public static float GetEdgeWorldPosition(this ElementRect rect, Edge edge) => edge switch
    {
        Edge.BOTTOM => rect.GetCornerWorldPosition(Corner.BOTTOMLEFT).Y,
        Edge.TOP => rect.GetCornerWorldPosition(Corner.TOPRIGHT).Y,
        Edge.LEFT => rect.GetCornerWorldPosition(Corner.BOTTOMLEFT).X,
        Edge.RIGHT => rect.GetCornerWorldPosition(Corner.TOPRIGHT).X,
        _ => 0f,
    };

    public static Vector3 GetCornerWorldPosition(this ElementRect rect, Corner corner)
    {
        if (!Enum.IsDefined(corner))
        {
            return Vector3.Zero;
        }
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return corners[(int)corner];
    }
}
