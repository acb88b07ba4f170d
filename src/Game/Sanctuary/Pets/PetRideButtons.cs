using Veltrix.Inputs;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The buttons for riding the current pet: getting on and off, and braking in the air.</summary>
public class PetRideButtons : UIButtons
{
    public UIButton _Mount;
    public UIButton _Brake;

    /// <summary>Icon for getting on; <see cref="_Off"/> is the one for getting off.</summary>
    public Sprite _On;
    public Sprite _Off;

    /// <summary>Shown if the pet is too young to carry the player.</summary>
    public LocaleString _TooSmallText = new("{name} is still too small to carry you.");

    /// <summary>Called by a message when the pet's meter was tapped. Acts like a tap on the pet, but not while the player rides it.</summary>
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
        bool canRide = pet != null
            && pet.pData is { pIsSleeping: false }
            && AvAvatar.pInputEnabled
            && AvAvatar.pState != AvatarState.PAUSED
            && AvAvatar.pObject != null
            && AvAvatar.pObject.IsActive;
        bool isFlying = canRide && pet!.pIsMounted && pet.pCurrentSkillType == PetSpecialSkillType.FLY;
        _Brake.pVisible = isFlying;
        _Mount.pVisible = canRide && !isFlying && AvAvatar.pSubState is AvatarSubState.NORMAL or AvatarSubState.SWIMMING;
        if (!_Mount.pVisible)
        {
            return;
        }
        _Mount.pIconSprite = pet!.pIsMounted ? _Off : _On;
        if (VlxInput.GetButtonUp("FerrunMount") && _GlobalExclusiveUI == null && !pet.pIsMounted && pet.pAge < pet.pTypeInfo?._MinAgeToMount)
        {
            GameUtilities.ShowMessage(_TooSmallText.GetLocalizedString().Replace("{name}", PetCare.GetPetName(pet), StringComparison.Ordinal));
        }
    }
}
