using System.Diagnostics.CodeAnalysis;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// What pets need to know about the figure that they follow, and what the figure needs to know about the player's own pet.
public partial class AvatarController : IPetLeader, IAvatarMotion
{
    float IPetLeader.pTopSpeed => pCurrentStateData?._MaxForwardSpeed ?? 0f;

    bool IPetLeader.pCanBeJoined => OnGround() || pSubState == AvatarSubState.SWIMMING;

    private static bool FindPet([NotNullWhen(true)] out SanctuaryPet? pet)
    {
        pet = SanctuaryManager.pCurPetInstance;
        return pet != null;
    }

    /// <summary>Returns the item ID of the pet's saddle, or 0 if it has none.</summary>
    private static int GetSaddleItemID() => SanctuaryManager.pCurPetData?.GetAccessoryItemID(RaisedPetAccType.Saddle) ?? 0;
}
