using System.Linq;

namespace Veltrix.Pet;

// The player's loaded pets by type. If the value of a type is null, its pets are not loaded yet.
public partial class RaisedPetData
{
    public static Dictionary<int, RaisedPetData[]?> pActivePets { get; } = [];

    public static Dictionary<int, RaisedPetData[]?> pReleasedPets { get; } = [];

    /// <summary>Growth stages of each pet type.</summary>
    public static Dictionary<int, RaisedPetGrowthState[]> pGrowStates { get; } = [];

    /// <summary>Clears the player's pets. The growth stages stay, as they are the same for every player.</summary>
    public static void Reset()
    {
        pActivePets.Clear();
        pReleasedPets.Clear();
    }

    public static bool IsActivePetDataReady(int ptype) => pActivePets.GetValueOrDefault(ptype) is not null;

    public static bool IsReleasedPetDataReady(int ptype) => pReleasedPets.GetValueOrDefault(ptype) is not null;

    /// <summary>
    /// Returns the player's current pet of a type: the selected one with the highest priority, or the last of several. If no selected
    /// pet has at least the priority of the first pet, for example because the selected one is invalid, returns the first.
    /// </summary>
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

    /// <summary>Returns all loaded pets of the player, except released ones.</summary>
    public static List<RaisedPetData> GetActiveFerruns() => [.. pActivePets.Values.SelectMany(static pets => pets ?? [])];

    public static void UpdateActivePet(int ptype, RaisedPetData pet) => pActivePets[ptype] = [pet];

    /// <summary>Clears the pets of a type, so that they are loaded again.</summary>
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

    /// <summary>Adds a pet to those of its type; returns false if it is already there.</summary>
    public static bool AppendToActivePet(RaisedPetData pet) => AppendToPetArray(pActivePets, pet);

    public static bool AppendToInactivePet(RaisedPetData pet) => AppendToPetArray(pReleasedPets, pet);

    public static bool RemoveFromActivePet(RaisedPetData pet) => RemoveFromPetArray(pActivePets, pet);

    public static bool RemoveFromInactivePet(RaisedPetData pet) => RemoveFromPetArray(pReleasedPets, pet);

    public static void SetAllPetUnselected() => GetActiveFerruns().ForEach(static pet => pet.IsSelected = false);

    private static IEnumerable<RaisedPetData> pKnownPets => pActivePets.Values.Concat(pReleasedPets.Values).SelectMany(static pets => pets ?? []);

    private static RaisedPetData? FindActive(Predicate<RaisedPetData> predicate)
    {
        foreach ((_, RaisedPetData[]? pets) in pActivePets)
        {
            if (Array.Find(pets ?? [], predicate) is { } found)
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
