/*
 * Checks that hatching or naming a pet costs its item once and takes effect once, although the
 * services fail or the game restarts in between. Each test hatches a fox through Hatch, makes the
 * create or save call fail, and then clears the fault or restarts the stage and waits for the game
 * to repeat the call by itself. Eggs is the number the game shows, while PetsThere and EggsThere
 * ask the backend's database, so the two sides can be compared. The player starts with three eggs,
 * and the expected counts follow from that.
 */
using Backend.Faults;
using Veltrix.Pet;

namespace Play.Tests;

/// <summary>Pets that hatch, or get a name, while the services fail. What they cost is used up once, and each comes once.</summary>
public sealed class KeptPetTests : IDisposable
{
    private const int FOX = 11;

    /// <summary>Stands for an egg, or a ticket; the player has three.</summary>
    private const int EGG = 17401;

    /// <summary>
    /// canRestart is set because several tests call Restart, which replaces the running game;
    /// stage.Run therefore has to be read anew after it.
    /// </summary>
    private readonly HubStage stage = new(canRestart: true);

    /// <summary>
    /// An item that is missing from the inventory counts as zero.
    /// </summary>
    private static int Eggs => CommonInventoryData.pInstance.FindItem(EGG)?.Quantity ?? 0;

    private int PetsThere => stage.Run.Backend.State.Value<int>($"SELECT count(*) FROM pet WHERE user = {UserInfo.pInstance!.UserID}");

    private int EggsThere => stage.Run.Backend.State.Value<int>($"SELECT sum(quantity) FROM inventory WHERE user = {UserInfo.pInstance!.UserID} AND item = {EGG}");

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.CutOff)]
    public void A_pet_comes_once_however_often_it_is_asked_for(FaultKind kind)
    {
        // Collects one entry per answer, null for a failure, so its length tells how many calls
        // have been answered.
        List<RaisedPetData?> heard = [];
        // With Error no pet is created. With CutOff the server has created it and the answer is
        // lost, so a plain repeat would make a second one.
        stage.Run.Backend.Faults.Add(new Fault(kind, "/CreatePet"));
        Hatch(heard);
        stage.Run.PlayUntil(() => heard.Count == 1, "that there is no pet yet");
        Hatch(heard);
        stage.Run.PlayUntil(() => heard.Count == 2, "that there is still none");
        Assert.Equal([null, null], heard);
        stage.Run.Backend.Faults.Clear();
        // Hatch is not called again: the pet has to come from the calls that were kept.
        stage.Run.PlayUntil(static () => RaisedPetData.GetCurrentInstance(FOX) is not null, "the pet");
        stage.Run.PlayUntil(static () => Eggs == 2, "the eggs that are left");
        stage.Run.Hand.Wait(20f);
        // Two requests were made, yet one pet exists and one egg is gone: 3 - 1 = 2, on the server
        // and in the game alike.
        Assert.Equal((1, 2, 2), (PetsThere, EggsThere, Eggs));
        Assert.Equal(RaisedPetStage.EGGINHAND, RaisedPetData.GetCurrentInstance(FOX)!.pStage);
    }

    [Fact]
    public void What_was_paid_for_is_saved_also_after_the_game_was_killed()
    {
        List<RaisedPetData?> pets = [];
        Hatch(pets);
        stage.Run.PlayUntil(() => pets is [not null], "the pet");
        Assert.Equal(2, Eggs);

        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        RaisedPetData pet = pets[0]!;
        pet.Name = "Ember";
        List<SetRaisedPetResponse?> heard = [];
        // The new name and its price go out in one call, so they are saved together or not at all.
        pet.SaveDataReal(heard.Add, [new CommonInventoryRequest { ItemID = EGG, Quantity = -1 }]);
        stage.Run.PlayUntil(() => heard.Count == 1, "that nothing is saved yet");
        Assert.Null(heard[0]);
        Assert.Equal(2, EggsThere);

        // The restarted run no longer has the fault, so the kept call can go through; tests that
        // want it to fail again add the fault once more.
        stage.Restart();
        // One egg went for hatching and one for the name: 3 - 1 - 1 = 1.
        stage.Run.PlayUntil(() => EggsThere == 1, "the saving");
        RaisedPetData? kept = null;
        RaisedPetData.GetSelectedRaisedPet(selected: true, (_, loaded, _) => kept = loaded?.Single(), null);
        stage.Run.PlayUntil(() => kept is not null, "the pet");
        stage.Run.PlayUntil(static () => Eggs == 1, "the eggs that are left");
        Assert.Equal("Ember", kept!.Name);
    }

    [Fact]
    public void What_an_earlier_game_could_not_save_undoes_nothing_newer()
    {
        List<RaisedPetData?> pets = [];
        Hatch(pets);
        stage.Run.PlayUntil(() => pets is [not null], "the pet");
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        Change(pets[0]!, "Ember", [new CommonInventoryRequest { ItemID = EGG, Quantity = -1 }]);

        stage.Restart();
        // Keeps the older save open after the restart, so that a newer change can be made while it
        // waits.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        RaisedPetData? pet = null;
        RaisedPetData.GetSelectedRaisedPet(selected: true, (_, loaded, _) => pet = loaded?.Single(), null);
        stage.Run.PlayUntil(() => pet is not null, "the pet");
        // The save has not reached the server, so both values must come from what the game kept on
        // the device.
        Assert.Equal(("Ember", "Ember"), (pet!.Name, pet.FindAttrData("Mark")?.Value));
        stage.Run.PlayUntil(static () => PetChanges.Kind.pCalls.Count == 1, "the open call");
        stage.Run.Hand.Wait(1f);
        stage.Run.Backend.Faults.Clear();
        // Carries no items, so the egg for the older change is the last one that may be taken.
        Change(pet, "Ash", null);
        stage.Run.PlayUntil(static () => PetChanges.Kind.pCalls.Count == 0, "its answer");
        stage.Run.Hand.Wait(12f);
        string kept = stage.Run.Backend.State.Value<string>($"SELECT record FROM pet WHERE user = {UserInfo.pInstance!.UserID}")!;
        // Searches the whole record, which covers the name as well as the "Mark" attribute.
        Assert.DoesNotContain("Ember", kept, StringComparison.Ordinal);
        Assert.Equal((1, 1), (EggsThere, Eggs));

        // Writes the same text into the name and an attribute, so that a mix of old and new values
        // would be noticed.
        void Change(RaisedPetData changed, string name, CommonInventoryRequest[]? items)
        {
            changed.Name = name;
            changed.SetAttrData("Mark", name, DataType.STRING);
            changed.SaveDataReal(null, items);
            stage.Run.Hand.Wait(2f);
        }
    }

    [Theory]
    [InlineData("?", 1)]
    [InlineData("Ash", 9)] // So many tickets the player doesn't have.
    public void A_new_name_that_is_refused_late_leaves_the_former_one(string name, int tickets)
    {
        List<RaisedPetData?> pets = [];
        Hatch(pets);
        stage.Run.PlayUntil(() => pets is [not null], "the pet");
        // Saved while the services work, so "Ember" is the name to return to.
        pets[0]!.Name = "Ember";
        pets[0]!.SaveDataReal();
        stage.Run.Hand.Wait(2f);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        pets[0]!.Name = name;
        pets[0]!.SaveDataReal(null, [new CommonInventoryRequest { ItemID = EGG, Quantity = -tickets }]);
        stage.Run.Hand.Wait(2f);

        stage.Restart();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        RaisedPetData? pet = null;
        RaisedPetData.GetSelectedRaisedPet(selected: true, (_, loaded, _) => pet = loaded?.Single(), null);
        stage.Run.PlayUntil(() => pet is not null, "the pet");
        // The refusal has not arrived yet, so the game still shows the name the player chose.
        Assert.Equal(name, pet!.Name);
        stage.Run.Backend.Faults.Clear();
        stage.Run.PlayUntil(static () => PetChanges.Kind.pCalls.Count == 0, "the answer");
        stage.Run.Hand.Wait(12f);
        // The pet that is already loaded has to take back its former name, and the refused change
        // costs nothing: two eggs are left after hatching.
        Assert.Equal(("Ember", 2), (pet.Name, EggsThere));
        Assert.Contains("Ember", stage.Run.Backend.State.Value<string>($"SELECT record FROM pet WHERE user = {UserInfo.pInstance!.UserID}")!, StringComparison.Ordinal);
    }

    /// <summary>
    /// Asks for one fox at the price of one egg and passes each answer, a failure included, to the
    /// list.
    /// </summary>
    private static void Hatch(List<RaisedPetData?> heard) => RaisedPetData.CreateNewPet(
        FOX, setAsSelectedPet: true, unselectOtherPets: true, new RaisedPetData(), [new CommonInventoryRequest { ItemID = EGG, Quantity = -1 }], (_, pet, _) => heard.Add(pet), null);
}
