using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Shows a picture of a pet's head. It is hidden until the picture has been taken.</summary>
public class PetPortrait : UIWidget
{
    public void TakePicture(SanctuaryPet pet) => SanctuaryManager.pInstance!.TakePicture(pet.gameObject, Owner, true);

    /// <summary>Called by a message when the picture has been taken.</summary>
    public void OnPetPictureDone(Texture picture)
    {
        pTexture = picture;
        pVisible = true;
    }
}
