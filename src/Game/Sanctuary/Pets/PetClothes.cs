using System.Linq;
using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Finds and changes the clothes of a pet.</summary>
internal static class PetClothes
{
    /// <summary>Returns all clothes that fit the pet, the player's own first.</summary>
    public static ItemData[] Find(SanctuaryPet pet, PetItems items) => [.. (pet.pTypeInfo?._AccTypeInfo ?? []).SelectMany(slot => items.Find(slot._CatID))];

    public static bool IsWorn(SanctuaryPet pet, ItemData item) => pet.pData?.HasAccessory(item.ItemID) == true;

    /// <summary>Puts an item on the pet, or takes it off if the pet wears it.</summary>
    public static void Change(SanctuaryPet pet, ItemData item)
    {
        if (pet.pData is not { } data || Array.Find(pet.pTypeInfo?._AccTypeInfo ?? [], slot => item.HasCategory(slot._CatID)) is not { } slot)
        {
            return;
        }
        if (IsWorn(pet, item))
        {
            data.RemoveAccessory(slot._Type);
        }
        else
        {
            data.SetAccessory(slot._Type, item.AssetName, "", item.ItemID);
        }
        pet.UpdateAccessories(noHat: false);
        data.SaveData();
    }
}
