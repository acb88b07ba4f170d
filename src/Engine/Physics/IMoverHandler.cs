namespace Engine;

/// <summary>Called when a <see cref="CapsuleMover"/> on the same object touches something while it moves.</summary>
public interface IMoverHandler
{
    void OnMoverContact(in MoverContact contact);
}

/// <summary>Something that a mover has touched. The normal of its surface and the direction of the movement have a length of 1.</summary>
public readonly record struct MoverContact(Collider Collider, Vector3 Normal, Vector3 Direction, Body? Body);
