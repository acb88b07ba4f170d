using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Turns an egg into the player's pet, on the server and in the pet's record. If something is interrupted, it continues at the next check.</summary>
public static class Hatchery
{
    /// <summary>Whether a request for an egg has no response yet. The player can't get another egg meanwhile.</summary>
    public static bool pIsEggPending => NewPets.Kind.pCalls.Count > 0;

    /// <summary>Whether the server has confirmed all changes to the player's pets, including those from earlier runs of the game.</summary>
    public static bool pAreChangesConfirmed => PetChanges.Kind.pCalls.Count == 0;

    /// <summary>Whether the player has a pet that has hatched.</summary>
    public static bool pHasPet => Find(static pet => pet.pStage > RaisedPetStage.HATCHING) is not null;

    /// <summary>Returns the player's pet that is still in its egg, or null. Unknown kinds of pet are ignored.</summary>
    public static RaisedPetData? FindEgg() =>
        Find(static pet =>
            pet.pStage is RaisedPetStage.EGGINHAND or RaisedPetStage.HATCHING && SanctuaryData.FindSanctuaryPetTypeInfo(pet.PetTypeID) is not null);

    /// <summary>Whether hatching still has to be started, or started again because the clock was set back and it would take far too long.</summary>
    public static bool ShouldStartHatching(RaisedPetData egg) =>
        egg.pStage == RaisedPetStage.EGGINHAND
        || ServerTime.EndsTooLate(60.0 * (SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID)?._HatchDuration ?? 0f), egg.pHatchEndTime);

    /// <summary>Requests an egg of a kind. If the server doesn't respond, the egg comes later.</summary>
    public static void RequestEgg(SanctuaryPetTypeInfo kind, Action onCompleted) => RaisedPetData.CreateNewPet(
        kind._TypeID, setAsSelectedPet: true, unselectOtherPets: true, new RaisedPetData { PetTypeID = kind._TypeID }, null, (_, _, _) => onCompleted(), null);

    /// <summary>Hatches the pet. Its gender depends on the egg's ID, so that the same egg always holds the same pet, even if this has to be repeated.</summary>
    /// <param name="ticket">ID of the item that is used up to hatch the egg sooner; 0 for none.</param>
    public static void HatchEgg(RaisedPetData egg, int ticket)
    {
        Gender gender = egg.RaisedPetID % 2 == 0 ? Gender.Female : Gender.Male;
        egg.HatchPet(SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID)?.FindModel(0, gender) ?? "", null, gender);
        egg.SaveDataReal(null, ticket == 0 ? [] : [new CommonInventoryRequest { ItemID = ticket, Quantity = -1 }]);
    }

    private static RaisedPetData? Find(Predicate<RaisedPetData> predicate) => RaisedPetData.GetActiveFerruns().Find(predicate);
}
