using Brindlemoor.Sanctuary;
using Veltrix.Pet;
using Veltrix.Tutorials;

namespace Play.Tests;

/// <summary>Gives a player in the valley a pet without the time that it takes to hatch and grow.</summary>
internal static class OwnPet
{
    public const int FOX = 11, GRYPH = 12;

    /// <summary>Enters the valley, and plays until the pet has its name and follows the figure.</summary>
    public static SanctuaryPet EnterValley(GameRun run, int kind, RaisedPetStage stage)
    {
        run.EnterFigureScene("Sanctuary");
        // The nest loads the player's pets first. A pet created before that has ended would get two records.
        run.WaitUntil(static () => Finder.OfType<PetNest>()!._News.pVisible);
        RaisedPetData? pet = null;
        RaisedPetData.CreateNewPet(
            kind, setAsSelectedPet: true, unselectOtherPets: true, new RaisedPetData { PetTypeID = kind }, null, (_, createdPet, _) => pet = createdPet, null);
        run.WaitUntil(() => pet is not null);
        Hatchery.HatchEgg(pet!, 0);
        SanctuaryManager.pInstance!.SetAge(pet!, RaisedPetData.GetAgeIndex(stage), inSave: true);
        SanctuaryManager.pInstance.ReloadPet(true, null);
        UiPetName nameScreen = run.WaitFor<UiPetName>();
        nameScreen._Name.pText = "Plume";
        run.Hand.Tap(nameScreen._OKButton.Owner);
        run.WaitUntil(static () => TutorialManager._CurrentActiveTutorialObject != null);
        Finder.OfType<TutorialManager>()!.Exit();
        run.WaitUntil(static () => SanctuaryManager.pCurPetInstance != null && Hatchery.pAreChangesConfirmed);
        run.Hand.Wait(1f);
        return SanctuaryManager.pCurPetInstance!;
    }
}
