using System.Diagnostics.CodeAnalysis;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// What pets need of the figure that they follow, and what the figure takes from the player's own pet.
public partial class AvatarController : IPetLeader, IAvatarMotion
{
    float IPetLeader.pTopSpeed => pCurrentStateData?._MaxForwardSpeed ?? 0f;

    bool IPetLeader.pCanBeJoined => OnGround() || pSubState == AvatarSubState.SWIMMING;

    private static bool FindPet([NotNullWhen(true)] out SanctuaryPet? pet)
    {
        pet = SanctuaryManager.pCurPetInstance;
        return pet != null;
    }

    /// <summary>What lies on the pet's back; 0 for nothing.</summary>
    private static int FindSaddle() => SanctuaryManager.pCurPetData?.GetAccessoryItemID(RaisedPetAccType.Saddle) ?? 0;
}
