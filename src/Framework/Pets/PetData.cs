using System.Xml.Serialization;

namespace Veltrix.Pet;

/// <summary>Simple pets as stored on the server: those that the user has adopted, and the one that follows the user.</summary>
[XmlRoot(nameof(PetData))]
public partial class PetData
{
    private const float MIN_DIRT = 0.01f, MAX_DIRT = 0.99f;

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

    /// <summary>Whether the pet is available to every player.</summary>
    public static bool IsFreePet(PetDataPet pet) => Array.IndexOf(mFreePets, pet.Geometry) >= 0;

    /// <summary>Replaces empty accessories with a slash, or the other way round, because some services can't store empty ones.</summary>
    /// <param name="addSlash">Whether to insert the slashes; otherwise they are removed.</param>
    public static void ChangeEmptyStrings(PetData petData, bool addSlash)
    {
        foreach (PetDataPet pet in petData.Pet ?? [])
        {
            pet.AccessoryGeometry = Change(pet.AccessoryGeometry);
            pet.AccessoryTexture = Change(pet.AccessoryTexture);
        }

        string? Change(string? text) => addSlash ? (string.IsNullOrEmpty(text) ? "/" : text) : text == "/" ? "" : text;
    }

    /// <summary>Returns the first pet with this model and texture, or null.</summary>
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
    /// <summary>Path of the model.</summary>
    public string? Geometry;
    public string? Texture;
    public string? Type;
    public string? Name;

    /// <summary>From 0 to 1.</summary>
    public float Dirtiness;

    public string? AccessoryGeometry;
    public string? AccessoryTexture;
}
