using Brindlemoor.Sanctuary;
using Veltrix.Pet;
using Veltrix.Tutorials;

namespace Play.Tests;

/// <summary>Brings players of the valley a pet of their own without the time that it takes to hatch and to grow.</summary>
internal static class OwnPet
{
    public const int FOX = 11, GRYPH = 12;

    /// <summary>Enters the valley, and goes on until the pet has its name and follows.</summary>
    public static SanctuaryPet Bring(GameRun run, int kind, RaisedPetStage stage)
    {
        run.EnterFigureScene("Sanctuary");
        // The nest asks for pets first: one that is made meanwhile would have two records.
        run.PlayUntil(static () => Finder.OfType<PetNest>()!._News.pVisible, "the nest");
        RaisedPetData? pet = null;
        RaisedPetData.CreateNewPet(kind, setAsSelectedPet: true, unselectOtherPets: true, new RaisedPetData { PetTypeID = kind }, null, (_, made, _) => pet = made, null);
        run.PlayUntil(() => pet is not null, "the egg");
        Hatchery.Open(pet!, 0);
        SanctuaryManager.pInstance!.SetAge(pet!, RaisedPetData.GetAgeIndex(stage), inSave: true);
        SanctuaryManager.pInstance.ReloadPet(true, null);
        UiPetName question = run.WaitFor<UiPetName>();
        question._Name.pText = "Plume";
        run.Hand.Tap(question._OKButton.Owner);
        run.PlayUntil(static () => TutorialManager._CurrentActiveTutorialObject != null, "the lesson on the corner");
        Finder.OfType<TutorialManager>()!.Exit();
        run.PlayUntil(static () => SanctuaryManager.pCurPetInstance != null && Hatchery.pIsSettled, "the pet");
        run.Hand.Wait(1f);
        return SanctuaryManager.pCurPetInstance!;
    }
}
