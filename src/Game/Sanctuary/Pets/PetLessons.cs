using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Begins each lesson about pets when its time has come: the one on the meters with the first pet, the one on riding when it is old enough.</summary>
public class PetLessons : Component
{
    public Veltrix.Tutorials.TutorialManager _Meters;

    /// <summary>The task of the manager's list to which the lesson on the meters belongs.</summary>
    public int _FirstPetTask = 1;

    private const float SECONDS_BETWEEN_LOOKS = 0.5f;

    protected override IEnumerator? OnStartedRoutine()
    {
        yield return NextChance(static _ => true);
        SanctuaryManager sanctuary = SanctuaryManager.pInstance!;
        sanctuary.PlayNeedMeterTutorial(Instantiate(_Meters.Owner).Get<Veltrix.Tutorials.TutorialManager>(), sanctuary._NeedEnergyMeterTutorialTask, _FirstPetTask);
        yield return NextChance(static pet => pet.pStage == RaisedPetStage.TEEN);
        ResourceManager.LoadAssetFromBundle(sanctuary._MountTutorialRes, sanctuary.OnMountTutorialReady, typeof(SceneObject), inIsQuiet: true);
    }

    /// <summary>Waits until the player's own pet is with the figure, and the player is free to listen.</summary>
    private static IEnumerator NextChance(Predicate<RaisedPetData> isTime)
    {
        do
        {
            yield return Wait.Seconds(SECONDS_BETWEEN_LOOKS);
        }
        while (!SanctuaryManager.pLevelReady || UI._GlobalExclusiveUI != null || AvAvatar.pState != AvatarState.IDLE || AvAvatar.pSubState != AvatarSubState.NORMAL
            || SanctuaryManager.pCurPetInstance == null || SanctuaryManager.pCurPetInstance.mNPC || SanctuaryManager.pCurPetData is not { pIsSleeping: false, Name.Length: > 0 } pet || !isTime(pet));
    }
}
