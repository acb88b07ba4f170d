using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Brings the small pet of the player; who has none gets the one that lives here.</summary>
[Requires(typeof(PsPet))]
public class SmallCompanion : Component
{
    public string _Geometry = "";
    public string _Texture = "";
    public string _Name = "";

    protected override void OnStarted() => PetData.InitCurrent(Owner);

    /// <summary>The message that tells of the player's small pet.</summary>
    public void OnCurPetDataLoaded(PetDataPet pet)
    {
        if (string.IsNullOrEmpty(pet.Geometry))
        {
            Get<PsPet>()!.Init(new PetDataPet { Geometry = _Geometry, Texture = _Texture, Name = _Name });
        }
    }
}
