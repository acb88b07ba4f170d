namespace Engine;

/// <summary>A tube with round ends that stands up in its object, and turns and grows with it.</summary>
public sealed class CapsuleCollider : TubeCollider
{
    private protected override Vector3 Up => Transform.Up;
}
