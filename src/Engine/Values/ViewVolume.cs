namespace Engine;

/// <summary>The visible part of the world, bounded by six planes.</summary>
public readonly struct ViewVolume
{
    private readonly Vector4 left, right, below, above, near, far;

    /// <summary>Creates the volume from the matrix that transforms world coordinates to clip space.</summary>
    public ViewVolume(in Matrix4x4 view)
    {
        var x = new Vector4(view.M11, view.M21, view.M31, view.M41);
        var y = new Vector4(view.M12, view.M22, view.M32, view.M42);
        var z = new Vector4(view.M13, view.M23, view.M33, view.M43);
        var w = new Vector4(view.M14, view.M24, view.M34, view.M44);
        (left, right, below, above, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    /// <summary>Whether a box may be visible. Some boxes beyond a corner of the volume are reported as visible, too.</summary>
    public bool Intersects(in Bounds box)
    {
        var center = new Vector4(box.Center, 1f);
        var half = new Vector4(box.Size / 2f, 0f);
        return IsPartlyInside(left, center, half) && IsPartlyInside(right, center, half) && IsPartlyInside(below, center, half)
            && IsPartlyInside(above, center, half) && IsPartlyInside(near, center, half) && IsPartlyInside(far, center, half);
    }

    private static bool IsPartlyInside(in Vector4 plane, in Vector4 center, in Vector4 half) =>
        Vector4.Dot(plane, center) + Vector4.Dot(Vector4.Abs(plane), half) >= 0f;
}
