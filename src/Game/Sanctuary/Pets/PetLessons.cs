using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Starts the tutorials about pets: the one on the meters with the first pet, and the one on riding when the pet is old enough.</summary>
public class PetLessons : Component
{
    public Veltrix.Tutorials.TutorialManager _Meters;

    /// <summary>The task in the manager's list to which the tutorial on the meters belongs.</summary>
    public int _FirstPetTask = 1;

    /// <summary>The step of the tutorial on the meters in which a hand points at the energy.</summary>
    private const string ENERGY = "Energy";

    private const float SECONDS_BETWEEN_CHECKS = 0.5f;

    protected override IEnumerator? OnStartedRoutine()
    {
        yield return WaitForPet(static _ => true);
        SanctuaryManager sanctuary = SanctuaryManager.pInstance!;
        // A tutorial that the player has already completed destroys itself.
        Veltrix.Tutorials.TutorialManager? meters = Instantiate(_Meters.Owner).Get<Veltrix.Tutorials.TutorialManager>();
        if (meters != null)
        {
            meters._StepStartedEvent += static (_, step) => ShowEnergyPointer(step == ENERGY);
            meters._StepEndedEvent += static (_, _, _) => ShowEnergyPointer(false);
        }
        sanctuary.PlayNeedMeterTutorial(meters, sanctuary._NeedEnergyMeterTutorialTask, _FirstPetTask);
        yield return WaitForPet(static pet => pet.pStage == RaisedPetStage.TEEN);
        ResourceManager.LoadAssetFromBundle(sanctuary._MountTutorialRes, sanctuary.OnMountTutorialReady, typeof(SceneObject));
    }

    private static void ShowEnergyPointer(bool isShown)
    {
        if (SanctuaryManager.pInstance is var sanctuary && sanctuary != null && sanctuary.pPetMeter != null)
        {
            sanctuary.pPetMeter.FlashPointer(isShown);
        }
    }

    /// <summary>Waits until the player's own pet is in the scene and meets the condition, and the player isn't busy.</summary>
    private static IEnumerator WaitForPet(Predicate<RaisedPetData> condition)
    {
        do
        {
            yield return Wait.Seconds(SECONDS_BETWEEN_CHECKS);
        }
        while (!SanctuaryManager.pLevelReady
            || UI._GlobalExclusiveUI != null
            || !AvAvatar.GetUIActive()
            || AvAvatar.pState != AvatarState.IDLE
            || AvAvatar.pSubState != AvatarSubState.NORMAL
            || SanctuaryManager.pCurPetInstance == null
            || SanctuaryManager.pCurPetInstance.mNPC
            || SanctuaryManager.pCurPetData is not { pIsSleeping: false, Name.Length: > 0 } pet
            || !condition(pet));
    }
}
