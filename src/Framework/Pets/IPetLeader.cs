namespace Veltrix.Pet;

/// <summary>What pets ask of the figure that they follow or carry. It is found on the figure's object.</summary>
public interface IPetLeader
{
    /// <summary>How fast it can go forward the way it moves now.</summary>
    float pTopSpeed { get; }

    /// <summary>It stands or swims, so a pet can appear beside it.</summary>
    bool pCanBeJoined { get; }

    /// <summary>A small pet follows it from now on, or none; it is told what the figure comes through.</summary>
    void SetPet(PsPet? pet);

    /// <summary>Lets a flight on a pet feel what the pet's collider has met; the answer is whether it was in the way.</summary>
    bool CheckCollision(Collider my, Collider other);
}
