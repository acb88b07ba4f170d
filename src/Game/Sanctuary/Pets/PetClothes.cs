using System.Linq;
using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>What a pet can wear of the player's things.</summary>
internal static class PetClothes
{
    /// <summary>All that fits this pet.</summary>
    public static ItemData[] Find(SanctuaryPet pet, PetBasket basket) => [.. (pet.pTypeInfo?._AccTypeInfo ?? []).SelectMany(place => basket.Find(place._CatID))];

    public static bool IsWorn(SanctuaryPet pet, ItemData item) => pet.pData?.HasAccessory(item.ItemID) == true;

    /// <summary>Puts something on, or takes it off if the pet wears it.</summary>
    public static void Change(SanctuaryPet pet, ItemData item)
    {
        if (pet.pData is not { } data || Array.Find(pet.pTypeInfo?._AccTypeInfo ?? [], place => item.HasCategory(place._CatID)) is not { } place)
        {
            return;
        }
        if (IsWorn(pet, item))
        {
            data.RemoveAccessory(place._Type);
        }
        else
        {
            data.SetAccessory(place._Type, item.AssetName, "", item.ItemID);
        }
        pet.UpdateAccessories(noHat: false);
        data.SaveData();
    }
}
