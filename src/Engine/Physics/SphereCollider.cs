/*
 * Works out the sphere's world centre and radius from the transform at each read, for the bounds,
 * the shape (a line of length 0 with a radius) and the ray test.
 */
namespace Engine;

/// <summary>A sphere. It is scaled by the largest component of its object's scale.</summary>
public sealed class SphereCollider : Collider
{
    [Authored]
    public float Radius
    {
        get;
        set => Reshape(ref field, value);
    } = 0.5f;

    public Vector3 WorldCenter => Transform.TransformPoint(Center);

    public float WorldRadius
    {
        get
        {
            Vector3 scale = Vector3.Abs(Transform.WorldScale);
            return Math.Abs(Radius) * Math.Max(scale.X, Math.Max(scale.Y, scale.Z));
        }
    }

    public override Bounds Bounds => Shape.Bounds;

    internal override Piece Shape => Piece.Line(WorldCenter, WorldCenter, WorldRadius);

    public override bool Intersects(Ray ray, float farthest, out RayHit hit)
    {
        hit = default;
        Vector3 center = WorldCenter;
        float radius = WorldRadius;
        Vector3 fromCenter = ray.Origin - center;
        float along = Vector3.Dot(fromCenter, ray.Direction);
        float outside = fromCenter.LengthSquared() - (radius * radius);
        float discriminant = (along * along) - outside;
        // Rejects rays that start inside, head away from the centre or pass beside the sphere.
        if (outside < 0f || along > 0f || discriminant < 0f)
        {
            return false;
        }
        // The smaller root is the entry, if the direction has length 1: starting 5 before the
        // centre with radius 1, along is -5, outside 24 and the discriminant 1, giving 4.
        float distance = -along - MathF.Sqrt(discriminant);
        if (distance > farthest)
        {
            return false;
        }
        Vector3 point = ray.At(distance);
        hit = new RayHit(this, point, radius > 0f ? (point - center) / radius : -ray.Direction, distance);
        return true;
    }
}
