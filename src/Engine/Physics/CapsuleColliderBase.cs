namespace Engine;

/// <summary>Base of colliders with the shape of a capsule.</summary>
public abstract class CapsuleColliderBase : Collider
{
    private protected CapsuleColliderBase()
    {
    }

    /// <summary>The whole height, including both round ends.</summary>
    [Authored]
    public float Height
    {
        get;
        set => Reshape(ref field, value);
    } = 2f;

    [Authored]
    public float Radius
    {
        get;
        set => Reshape(ref field, value);
    } = 0.5f;

    public override Bounds Bounds => Shape.Bounds;

    internal override Piece Shape => Piece.Capsule(Transform, Center, Up, Height, Radius);

    /// <summary>The direction of the capsule's upper end in the world.</summary>
    private protected abstract Vector3 Up { get; }

    public override bool Intersects(Ray ray, float farthest, out RayHit hit) => SweepBall(ray.Origin, ray.Direction, farthest, 0f, out hit);
}
