namespace Engine;

/// <summary>An upright box in the world.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2f;

    public Vector3 Size => Max - Min;

    /// <summary>The smallest box that holds some points; an empty one at 0 where there are none.</summary>
    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
        {
            return default;
        }
        Vector3 min = points[0];
        Vector3 max = min;
        foreach (Vector3 point in points)
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return new Bounds(min, max);
    }

    public bool Overlaps(Bounds other) => Vector3.Max(Min, other.Min) is var low && Vector3.Min(Max, other.Max) is var high
        && low.X <= high.X && low.Y <= high.Y && low.Z <= high.Z;

    /// <summary>The point of the box that is nearest to another; the point itself where it lies within.</summary>
    public Vector3 ClosestPoint(Vector3 to) => Vector3.Clamp(to, Min, Max);

    /// <summary>The smallest upright box that holds this one when it is placed elsewhere.</summary>
    public Bounds Placed(in Matrix4x4 place)
    {
        var center = Vector3.Transform(Center, place);
        Vector3 half = Size / 2f;
        Vector3 reach = (Vector3.Abs(new Vector3(place.M11, place.M12, place.M13)) * half.X)
            + (Vector3.Abs(new Vector3(place.M21, place.M22, place.M23)) * half.Y)
            + (Vector3.Abs(new Vector3(place.M31, place.M32, place.M33)) * half.Z);
        return new Bounds(center - reach, center + reach);
    }

    /// <summary>The smallest box that holds this one and another.</summary>
    public Bounds With(in Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));
}
