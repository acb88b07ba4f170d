/*
 * Every test starts a fresh GameRun, enters the valley with a pet, changes or mounts it, and then
 * leaves by signing out or by going back a scene. The outcome is read from the pet's record in the
 * backend, from the pet loaded on the next visit, or from the number of pet objects left. Both
 * tests that sign out assign the lifecycle table to GameUtilities before they call Logout.
 */
using Backend.Faults;
using Brindlemoor.GameFlow;
using Brindlemoor.Sanctuary;
using Veltrix.Pet;

namespace Play.Tests;

/// <summary>Changes to the pet are saved when its player leaves, or at the latest when the player is back.</summary>
public sealed class PetSavingTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(null)]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.Late)]
    public void The_last_change_is_saved_although_the_player_signs_out(FaultKind? faultKind)
    {
        OwnPet.EnterValley(run, OwnPet.FOX, RaisedPetStage.BABY);
        if (faultKind is { } kind)
        {
            // The fault is in place before the first save and is cleared only after the sign-out,
            // so the last change has to outlast the failed or late requests. The null case runs
            // without it.
            run.Backend.Faults.Add(new Fault(kind, "/SetRaisedPet"));
        }
        RaisedPetData pet = SanctuaryManager.pCurPetData!;
        pet.SetAttrData("Mark", "first", DataType.STRING);
        pet.SaveDataReal();
        SanctuaryManager.pCurPetInstance!.SetMeter(SanctuaryPetMeterType.ENERGY, 42f, forceUpdate: true);
        // Overwrites the value under the same key after a save of "first" was already requested.
        // Reading "first" at the end would mean that the older save had won.
        pet.SetAttrData("Mark", "last", DataType.STRING);
        pet.SaveData();
        GameUtilities.pDataLifecycles = DataLifecycles.Table;
        GameUtilities.Logout(deleteCredential: false);
        pet.SaveDataReal();
        run.Hand.Wait(3f);
        run.Backend.Faults.Clear();

        run.EnterFigureScene("Sanctuary");
        run.WaitUntil(static () => SanctuaryManager.pCurPetInstance != null && Hatchery.pAreChangesConfirmed);
        run.Hand.Wait(3f);
        Assert.Equal("last", SanctuaryManager.pCurPetData!.FindAttrData("Mark")?.Value);
        // The meter may have sunk a little since it was set to 42, so up to 2 less is accepted.
        Assert.InRange(SanctuaryManager.pCurPetInstance!.GetMeterValue(SanctuaryPetMeterType.ENERGY), 40f, 42f);
        string savedRecord = run.Backend.State.QueryValue<string>($"SELECT record FROM pet WHERE id = {pet.RaisedPetID}")!;
        Assert.Contains("last", savedRecord, StringComparison.Ordinal);
        // A 401 would mean that a save was sent without a valid session, such as one made after
        // the sign-out.
        Assert.DoesNotContain(run.BackendLog, static line => line.Contains("/SetRaisedPet: 401", StringComparison.Ordinal));
    }

    [Fact]
    public void The_pets_meters_are_saved_when_leaving_the_valley()
    {
        OwnPet.EnterValley(run, OwnPet.FOX, RaisedPetStage.BABY);
        run.Hand.Wait(4f);
        SanctuaryManager.pCurPetInstance!.SetMeter(SanctuaryPetMeterType.ENERGY, 42f, forceUpdate: true);
        run.Hand.Wait(4f);
        // Read before leaving, so that the query doesn't depend on the pet data after the change
        // of scenes.
        int id = SanctuaryManager.pCurPetData!.RaisedPetID;
        FigureSceneSwitcher.GoBack();
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        run.Hand.Wait(2f);
        Assert.Matches(@"<k>ENERGY</k>\s*<v>4[12]", run.Backend.State.QueryValue<string>($"SELECT record FROM pet WHERE id = {id}")!);
        Assert.DoesNotContain(run.BackendLog, static line => line.Contains("/SetRaisedPet: 401", StringComparison.Ordinal));
    }

    /// <summary>If the player dismounts while leaving, the pet would stay among the objects that survive a change of scenes.</summary>
    [Fact]
    public void Riding_out_of_the_valley_leaves_no_second_pet()
    {
        SanctuaryPet pet = OwnPet.EnterValley(run, OwnPet.GRYPH, RaisedPetStage.ADULT);
        pet.Mount(AvAvatar.pObject!, PetSpecialSkillType.RUN);
        // The ride must have begun before the scene changes, or no dismounting would happen on the
        // way out.
        run.WaitUntil(() => pet.pIsMounted);
        run.Hand.Wait(1f);
        FigureSceneSwitcher.GoBack();
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        run.Hand.Wait(1f);
        GameUtilities.pDataLifecycles = DataLifecycles.Table;
        GameUtilities.Logout(deleteCredential: false);
        run.Hand.Wait(1f);
        // A pet that survived the sign-out would show up here, before the next visit loads another
        // one.
        Assert.Empty(Finder.AllOfType<SanctuaryPet>());
        run.EnterFigureScene("Sanctuary");
        run.WaitUntil(static () => SanctuaryManager.pCurPetInstance != null && Hatchery.pAreChangesConfirmed);
        // A copy of the pet exists for a moment while its portrait is made.
        run.Hand.Wait(1f);
        Assert.Single(Finder.AllOfType<SanctuaryPet>());
    }
}
