using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Creates the player's small pet, or the one set here if the player has none.</summary>
[Requires(typeof(PsPet))]
public class SmallCompanion : Component
{
    public string _Geometry = "";
    public string _Texture = "";
    public string _Name = "";

    protected override void OnStarted() => PetData.InitCurrent(Owner);

    /// <summary>Called by a message with the data of the player's small pet.</summary>
    public void OnCurPetDataLoaded(PetDataPet pet)
    {
        if (string.IsNullOrEmpty(pet.Geometry))
        {
            Get<PsPet>()!.Init(new PetDataPet { Geometry = _Geometry, Texture = _Texture, Name = _Name });
        }
    }
}
