namespace Veltrix.Pet;

/// <summary>What pets need to know about the avatar that they follow or carry. Implemented by a component on the avatar's object.</summary>
public interface IPetLeader
{
    /// <summary>Maximum forward speed in its current way of moving.</summary>
    float pTopSpeed { get; }

    /// <summary>Whether a pet can appear beside it, because it stands on the ground or swims.</summary>
    bool pCanBeJoined { get; }

    /// <summary>Sets the small pet that follows the avatar, or null. The pet is notified of the avatar's jumps, slides and teleports.</summary>
    void SetPet(PsPet? pet);

    /// <summary>Handles a collision of the pet that the avatar rides in flight; returns whether the other object was in the way.</summary>
    bool CheckCollision(Collider my, Collider other);
}
