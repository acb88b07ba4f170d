namespace Engine;

/// <summary>Hears what a <see cref="CapsuleMover"/> on the same object meets while it moves.</summary>
public interface IMoverHandler
{
    void OnMoverContact(in MoverContact contact);
}

/// <summary>What a mover has met: the direction in which the surface faces, and where the mover was going, both of length 1.</summary>
public readonly record struct MoverContact(Collider Collider, Vector3 Normal, Vector3 Direction, Body? Body);
