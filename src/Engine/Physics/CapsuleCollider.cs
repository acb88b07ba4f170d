namespace Engine;

/// <summary>A tube with round ends that stands up in its object, and turns and grows with it.</summary>
public sealed class CapsuleCollider : Collider
{
    /// <summary>The whole height, with both ends.</summary>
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

    internal override Piece Shape => Piece.Capsule(Transform, Center, Transform.Up, Height, Radius);

    public override bool Meets(Ray ray, float farthest, out RayHit hit) => MeetsBall(ray.Origin, ray.Direction, farthest, 0f, out hit);
}
