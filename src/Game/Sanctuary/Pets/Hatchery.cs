using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>How an egg becomes the player's pet, as far as the services and the pet's record go. Whatever is interrupted goes on with the next look at it.</summary>
public static class Hatchery
{
    /// <summary>The services have yet to answer for an egg: nobody gets another one meanwhile.</summary>
    public static bool pIsAwaited => NewPets.Kind.pCalls.Count > 0;

    /// <summary>The services know all that has become of the pet, also in an earlier game.</summary>
    public static bool pIsSettled => PetChanges.Kind.pCalls.Count == 0;

    /// <summary>A pet has come out of its egg already.</summary>
    public static bool pHasPet => Find(static pet => pet.pStage > RaisedPetStage.HATCHING) is not null;

    /// <summary>The pet of a known kind that is still in its egg.</summary>
    public static RaisedPetData? FindEgg() =>
        Find(static pet => pet.pStage is RaisedPetStage.EGGINHAND or RaisedPetStage.HATCHING && SanctuaryData.FindSanctuaryPetTypeInfo(pet.PetTypeID) is not null);

    /// <summary>An egg has yet to be put into the nest, or would lie there for ever since the clock was set back.</summary>
    public static bool IsToBegin(RaisedPetData egg) =>
        egg.pStage == RaisedPetStage.EGGINHAND
        || ServerTime.IsBeyond(60.0 * (SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID)?._HatchDuration ?? 0f), egg.pHatchEndTime);

    /// <summary>Gets an egg of a kind; without an answer it comes later.</summary>
    public static void Choose(SanctuaryPetTypeInfo kind, Action then) => RaisedPetData.CreateNewPet(
        kind._TypeID, setAsSelectedPet: true, unselectOtherPets: true, new RaisedPetData { PetTypeID = kind._TypeID }, null, (_, _, _) => then(), null);

    /// <summary>Lets the pet out of its egg. The same egg always holds the same pet, also when it has to open once more.</summary>
    /// <param name="ticket">The item that is used up to make it quicker; 0 for none.</param>
    public static void Open(RaisedPetData egg, int ticket)
    {
        Gender gender = egg.RaisedPetID % 2 == 0 ? Gender.Female : Gender.Male;
        egg.HatchPet(SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID)?.FindModel(0, gender) ?? "", null, gender);
        egg.SaveDataReal(null, ticket == 0 ? [] : [new CommonInventoryRequest { ItemID = ticket, Quantity = -1 }]);
    }

    private static RaisedPetData? Find(Predicate<RaisedPetData> isWanted) => RaisedPetData.GetActiveFerruns().Find(isWanted);
}
