using System.Xml.Serialization;

namespace Veltrix.Pet;

/// <summary>Simple pets, as the services keep them: those that the user has adopted, and the one that follows.</summary>
[XmlRoot(nameof(PetData))]
public partial class PetData
{
    private const float LEAST_DIRT = 0.01f, MOST_DIRT = 0.99f;

    private static readonly string[] mFreePets =
    [
        "RS_SHARED/PullToyFerrun.orbpak/PfPullToyFerrun",
        "RS_SHARED/PetBunny.orbpak/PfPetBunnyMagic",
        "RS_SHARED/PetCat.orbpak/PfPetCatMagic",
        "RS_SHARED/PetLamb.orbpak/PfPetLambMagic",
        "RS_SHARED/PetTurtle.orbpak/PfPetTurtleMagic",
    ];

    [XmlElement("Pet")]
    public PetDataPet[]? Pet;

    /// <summary>Whether anybody may have a pet.</summary>
    public static bool IsFreePet(PetDataPet pet) => Array.IndexOf(mFreePets, pet.Geometry) >= 0;

    /// <summary>Some services can't keep an accessory that is empty: a slash stands for it.</summary>
    /// <param name="addSlash">Whether to put the slashes in, or to take them out.</param>
    public static void ChangeEmptyStrings(PetData petData, bool addSlash)
    {
        foreach (PetDataPet pet in petData.Pet ?? [])
        {
            pet.AccessoryGeometry = Change(pet.AccessoryGeometry);
            pet.AccessoryTexture = Change(pet.AccessoryTexture);
        }

        string? Change(string? text) => addSlash ? (string.IsNullOrEmpty(text) ? "/" : text) : text == "/" ? "" : text;
    }

    /// <summary>The first pet with a model and a texture.</summary>
    public PetDataPet? FindMatch(string? geo, string? tex)
    {
        PetDataPet? found = Array.Find(Pet ?? [], pet => pet.Geometry == geo && pet.Texture == tex);
        if (found is null && Pet is not null)
        {
            VlxDebug.LogError($"-adopted pet {geo}-{tex} not found");
        }
        return found;
    }
}

[XmlRoot(nameof(PetDataPet))]
public class PetDataPet
{
    /// <summary>The path of its model.</summary>
    public string? Geometry;
    public string? Texture;
    public string? Type;
    public string? Name;

    /// <summary>Between 0 and 1.</summary>
    public float Dirtiness;

    public string? AccessoryGeometry;
    public string? AccessoryTexture;
}
