using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A card for choosing a kind of pet, with a portrait of a baby.</summary>
public class PetKindCard : UIButton
{
    public PetPortrait _Portrait;
    public UIWidget _Description;

    private RaisedPetData? mModel;

    public SanctuaryPetTypeInfo? pKind { get; private set; }

    public void Show(SanctuaryPetTypeInfo kind)
    {
        pKind = kind;
        pText = kind._NameText.GetLocalizedString();
        _Description.pText = kind._DescriptionText.GetLocalizedString();
        mModel = RaisedPetData.CreateCustomizedPetData(kind._TypeID, RaisedPetStage.BABY, null, Gender.Male, null, noColorMap: true);
        mModel.pNoSave = true;
        SanctuaryManager.CreatePet(mModel, SanctuaryManager.pInstance!._PetOffScreenPosition, Quaternion.Identity, Owner, animSet: "");
    }

    /// <summary>Called by a message when the model is ready. The model is needed only for its picture.</summary>
    public void OnPetReady(SanctuaryPet pet)
    {
        _Portrait.TakePicture(pet);
        Destroy(pet.gameObject);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mModel?.AbortCreation();
    }
}
