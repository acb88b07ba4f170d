using System.Linq;

namespace Veltrix.Pet;

// The player's pets, as far as they were loaded, by kind. A kind without a list is known, but its pets are not loaded.
public partial class RaisedPetData
{
    public static Dictionary<int, RaisedPetData[]?> pActivePets { get; } = [];

    public static Dictionary<int, RaisedPetData[]?> pReleasedPets { get; } = [];

    /// <summary>The stages of each kind.</summary>
    public static Dictionary<int, RaisedPetGrowthState[]> pGrowStates { get; } = [];

    /// <summary>Forgets the pets; how kinds grow is the same for everyone.</summary>
    public static void Reset()
    {
        pActivePets.Clear();
        pReleasedPets.Clear();
    }

    public static bool IsActivePetDataReady(int ptype) => pActivePets.GetValueOrDefault(ptype) is not null;

    public static bool IsReleasedPetDataReady(int ptype) => pReleasedPets.GetValueOrDefault(ptype) is not null;

    /// <summary>The pet of a kind that is with the player: the chosen one of the highest priority, the last of several; else the first.</summary>
    public static RaisedPetData? GetCurrentInstance(int ptype)
    {
        if (pActivePets.GetValueOrDefault(ptype) is not [var best, ..] pets)
        {
            return null;
        }
        foreach (RaisedPetData pet in pets)
        {
            if (pet.IsSelected && pet.pPriority >= best.pPriority)
            {
                best = pet;
            }
        }
        return best;
    }

    public static RaisedPetData? GetByID(int id) => id <= 0 ? null : FindActive(pet => pet.RaisedPetID == id);

    public static RaisedPetData? GetByEntityID(Guid? entityID) => entityID is null ? null : FindActive(pet => pet.EntityID == entityID);

    public static RaisedPetData? GetHatchingPet(int incubatorID) => FindActive(pet => pet.pIncubatorID == incubatorID);

    /// <summary>All pets that are with the player.</summary>
    public static List<RaisedPetData> GetActiveFerruns() => [.. pActivePets.Values.SelectMany(static pets => pets ?? [])];

    public static void UpdateActivePet(int ptype, RaisedPetData pet) => pActivePets[ptype] = [pet];

    /// <summary>Lets the pets of a kind be loaded anew.</summary>
    public static void ResetActivePets(int ptype)
    {
        if (IsActivePetDataReady(ptype))
        {
            pActivePets[ptype] = null;
            VlxDebug.Log("Active pet reset");
        }
    }

    public static void DumpActivePets(int ptype)
    {
        if (!pActivePets.TryGetValue(ptype, out RaisedPetData[]? pets))
        {
            return;
        }
        if (pets is null)
        {
            VlxDebug.LogError("Active pet not ready yet");
            return;
        }
        VlxDebug.Log("dump active pets starts , ptype = " + ptype);
        Array.ForEach(pets, static pet => pet.DumpData());
        VlxDebug.Log("dump end");
    }

    public static void SetGrowthState(int typeID, RaisedPetGrowthState[] rows) => pGrowStates[typeID] = rows;

    /// <summary>Adds a pet to its kind; false when it is there already.</summary>
    public static bool AppendToActivePet(RaisedPetData pet) => AppendToPetArray(pActivePets, pet);

    public static bool AppendToInactivePet(RaisedPetData pet) => AppendToPetArray(pReleasedPets, pet);

    public static bool RemoveFromActivePet(RaisedPetData pet) => RemoveFromPetArray(pActivePets, pet);

    public static bool RemoveFromInactivePet(RaisedPetData pet) => RemoveFromPetArray(pReleasedPets, pet);

    public static void SetAllPetUnselected() => GetActiveFerruns().ForEach(static pet => pet.IsSelected = false);

    private static IEnumerable<RaisedPetData> pKnownPets => pActivePets.Values.Concat(pReleasedPets.Values).SelectMany(static pets => pets ?? []);

    private static RaisedPetData? FindActive(Predicate<RaisedPetData> isWanted)
    {
        foreach ((_, RaisedPetData[]? pets) in pActivePets)
        {
            if (Array.Find(pets ?? [], isWanted) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    private static bool AppendToPetArray(Dictionary<int, RaisedPetData[]?> cache, RaisedPetData pet)
    {
        pet.pIsActive = cache == pActivePets;
        RaisedPetData[] pets = cache.GetValueOrDefault(pet.PetTypeID) ?? [];
        bool isNew = !Array.Exists(pets, other => other.RaisedPetID == pet.RaisedPetID);
        cache[pet.PetTypeID] = isNew ? [.. pets, pet] : pets;
        return isNew;
    }

    private static bool RemoveFromPetArray(Dictionary<int, RaisedPetData[]?> cache, RaisedPetData pet)
    {
        if (cache.GetValueOrDefault(pet.PetTypeID) is not { } pets || Array.IndexOf(pets, pet) < 0)
        {
            return false;
        }
        cache[pet.PetTypeID] = pets.Length == 1 ? null : Array.FindAll(pets, other => other != pet);
        return true;
    }
}
