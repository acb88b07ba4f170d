namespace Engine;

/// <summary>Base of colliders with the shape of a tube with round ends.</summary>
public abstract class TubeCollider : Collider
{
    private protected TubeCollider()
    {
    }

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

    internal override Piece Shape => Piece.Capsule(Transform, Center, Up, Height, Radius);

    /// <summary>Where the upper end points.</summary>
    private protected abstract Vector3 Up { get; }

    public override bool Meets(Ray ray, float farthest, out RayHit hit) => MeetsBall(ray.Origin, ray.Direction, farthest, 0f, out hit);
}
