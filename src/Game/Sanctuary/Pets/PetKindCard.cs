using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A kind of pet to choose, with a portrait of a little one.</summary>
public class PetKindCard : UIButton
{
    public UIWidget _Portrait;
    public UIWidget _Description;

    private RaisedPetData? mModel;

    public SanctuaryPetTypeInfo? pKind { get; private set; }

    public void Show(SanctuaryPetTypeInfo kind)
    {
        pKind = kind;
        pText = kind._NameText.GetLocalizedString();
        _Description.pText = kind._DescriptionText.GetLocalizedString();
        _Portrait.pVisible = false;
        mModel = RaisedPetData.CreateCustomizedPetData(kind._TypeID, RaisedPetStage.BABY, null, Gender.Male, null, noColorMap: true);
        mModel.pNoSave = true;
        SanctuaryManager.CreatePet(mModel, SanctuaryManager.pInstance!._PetOffScreenPosition, Quaternion.Identity, Owner, animSet: "");
    }

    /// <summary>The message that the model is there, which is needed for its picture only.</summary>
    public void OnPetReady(SanctuaryPet pet)
    {
        SanctuaryManager.pInstance!.TakePicture(pet.gameObject, Owner, true);
        Destroy(pet.gameObject);
    }

    public void OnPetPictureDone(Texture picture)
    {
        _Portrait.pTexture = picture;
        _Portrait.pVisible = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mModel?.AbortCreation();
    }
}
