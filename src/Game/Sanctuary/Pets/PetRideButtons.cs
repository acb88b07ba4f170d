using Veltrix.Inputs;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The buttons for rides on the present pet: getting on and off, and braking in the air.</summary>
public class PetRideButtons : UIButtons
{
    public UIButton _Mount;
    public UIButton _Brake;

    /// <summary>Signs for getting on and for getting off.</summary>
    public Sprite _On;
    public Sprite _Off;

    /// <summary>Said of a pet that can't carry anybody yet.</summary>
    public LocaleString _TooSmallText = new("{name} is still too small to carry you.");

    /// <summary>The message that the pet was tapped in its corner: it is as if itself was tapped. Who rides has to get off first.</summary>
    public void OnActivate()
    {
        if (SanctuaryManager.pCurPetInstance is var pet && pet != null && !pet.pIsMounted)
        {
            pet.Send("OnActivate");
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        bool isFree = pet != null && pet.pData is { pIsSleeping: false } && AvAvatar.pInputEnabled && AvAvatar.pState != AvatarState.PAUSED && AvAvatar.pObject != null && AvAvatar.pObject.IsActive;
        bool isFlying = isFree && pet!.pIsMounted && pet.pCurrentSkillType == PetSpecialSkillType.FLY;
        _Brake.pVisible = isFlying;
        _Mount.pVisible = isFree && !isFlying && AvAvatar.pSubState is AvatarSubState.NORMAL or AvatarSubState.SWIMMING;
        if (!_Mount.pVisible)
        {
            return;
        }
        _Mount.pIconSprite = pet!.pIsMounted ? _Off : _On;
        if (VlxInput.GetButtonUp("FerrunMount") && _GlobalExclusiveUI == null && !pet.pIsMounted && pet.pAge < pet.pTypeInfo?._MinAgeToMount)
        {
            GameUtilities.ShowMessage(_TooSmallText.GetLocalizedString().Replace("{name}", PetCare.NameOf(pet), StringComparison.Ordinal));
        }
    }
}
