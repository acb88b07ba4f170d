/*
 * Reads the current pet once, at the start, and fills the name, age, growth and portrait widgets
 * from it. Without a pet or its data, the screen dismisses itself instead. Tapping back, rename or
 * colours closes the screen, and the last two then hand over to SanctuaryManager.
 */
using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Shows the current pet's age and its progress to the next one. From here the player can rename the pet and change its colours.</summary>
public class UiPetHome : UI
{
    public UIWidget _Name;
    public UIWidget _Age;
    public PetPortrait _Portrait;
    public UIProgressBar _Growth;
    public UIWidget _GrowthLine;
    public UIButton _RenameButton;
    public UIButton _ColorsButton;

    public LocaleString _AgeText = new("{0}, {1}");
    public LocaleString _GrowingText = new("It grows as you play with it and feed it.");
    public LocaleString _ReadyText = new("Big enough! After its next nap it will have grown.");
    public LocaleString _GrownText = new("It is fully grown.");

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (pet == null || pet.pData is not { } data)
        {
            Dismiss();
            return;
        }
        _Name.pText = data.Name ?? "";
        _Age.pText = string.Format(
            Utilities.pEnglish,
            _AgeText.GetLocalizedString(),
            pet.pTypeInfo?._NameText.GetLocalizedString(),
            SanctuaryData.GetDisplayTextFromPetAge(data.pStage)?.GetLocalizedString());
        bool isGrown = data.pStage >= RaisedPetStage.ADULT;
        bool isReady = pet.CheckForSkillCompleted();
        _Growth.pVisible = !isGrown;
        // A skill level of 30 with 40 needed gives 0.75, and 50 is capped at 1. If the age data is
        // missing or needs no skill, the bar is full, which also avoids dividing by zero.
        _Growth.pProgress = pet.pCurAgeData is { _MinTotalSkillLevelToNextAge: > 0f } age
            ? MathF.Min(1f, pet.pSkillLevel / age._MinTotalSkillLevelToNextAge)
            : 1f;
        // Being grown is tested first, so an adult doesn't get the text about the nap even if its
        // skill check succeeds.
        _GrowthLine.pText = (isGrown ? _GrownText : isReady ? _ReadyText : _GrowingText).GetLocalizedString();
        _Portrait.TakePicture(pet);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _BackButton && widget != _RenameButton && widget != _ColorsButton)
        {
            return;
        }
        // Closing comes before the check for a manager and pet data, so the back button works
        // without them too.
        Dismiss();
        if (SanctuaryManager.pInstance == null || SanctuaryManager.pCurPetData is not { } pet)
        {
            return;
        }
        if (widget == _RenameButton)
        {
            SanctuaryManager.pInstance.InitNameChange(pet, null);
        }
        else if (widget == _ColorsButton)
        {
            SanctuaryManager.pInstance.LoadPetCustomizationScreen("");
        }
    }
}
