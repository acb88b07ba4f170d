namespace Engine;

/// <summary>An upright box in the world.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2f;

    public Vector3 Size => Max - Min;

    public bool Overlaps(Bounds other) => Vector3.Max(Min, other.Min) is var low && Vector3.Min(Max, other.Max) is var high
        && low.X <= high.X && low.Y <= high.Y && low.Z <= high.Z;

    /// <summary>The point of the box that is nearest to another; the point itself where it lies within.</summary>
    public Vector3 ClosestPoint(Vector3 to) => Vector3.Clamp(to, Min, Max);
}
