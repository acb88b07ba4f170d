namespace Engine;

/// <summary>A capsule that stands upright in its object's coordinates, and rotates and scales with the object.</summary>
public sealed class CapsuleCollider : CapsuleColliderBase
{
    private protected override Vector3 Up => Transform.Up;
}
