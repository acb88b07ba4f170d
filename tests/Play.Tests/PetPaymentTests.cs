/*
 * Checks the bookkeeping behind paid pet changes by calling the pet records directly, without the
 * nest or its screens. Hatch creates a pet for one egg, and SaveDataReal saves a name, in some
 * tests together with a price. Faults make these calls fail, and clearing them or restarting the
 * game lets the kept calls in PetChanges run again. The tests then compare the client's item count
 * with the backend's tables, starting from three eggs.
 */
using Backend.Faults;
using Veltrix.Pet;

namespace Play.Tests;

/// <summary>Pets that hatch or get a name while the server fails. Each pet is created once, and its price is paid once.</summary>
public sealed class PetPaymentTests : IDisposable
{
    private const int FOX = 11;

    /// <summary>Item that the tests use as the price, in place of an egg or a ticket. The player has three.</summary>
    private const int EGG = 17401;

    private readonly HubStage stage = new(canRestart: true);

    /// <summary>
    /// The client's own count, which is zero when the item is not in the inventory.
    /// </summary>
    private static int Eggs => CommonInventoryData.pInstance.FindItem(EGG)?.Quantity ?? 0;

    private int PetsOnServer => stage.Run.Backend.State.QueryValue<int>($"SELECT count(*) FROM pet WHERE user = {UserInfo.pInstance!.UserID}");

    /// <summary>
    /// Adds up quantities instead of counting rows, because one row can hold several eggs.
    /// </summary>
    private int EggsOnServer =>
        stage.Run.Backend.State.QueryValue<int>($"SELECT sum(quantity) FROM inventory WHERE user = {UserInfo.pInstance!.UserID} AND item = {EGG}");

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.CutOff)]
    public void A_pet_is_created_once_despite_repeated_requests(FaultKind kind)
    {
        List<RaisedPetData?> responses = [];
        stage.Run.Backend.Faults.Add(new Fault(kind, "/CreatePet"));
        Hatch(responses);
        stage.Run.WaitUntil(() => responses.Count == 1);
        // Asks again while the first request is still unfulfilled. Both callbacks receive null,
        // yet only one pet may result.
        Hatch(responses);
        stage.Run.WaitUntil(() => responses.Count == 2);
        Assert.Equal([null, null], responses);
        stage.Run.Backend.Faults.Clear();
        // The pet arrives without another call to Hatch, so the kept request must have been
        // repeated.
        stage.Run.WaitUntil(static () => RaisedPetData.GetCurrentInstance(FOX) is not null);
        stage.Run.WaitUntil(static () => Eggs == 2);
        // Leaves time for surplus repeats. A second creation would show as 2 pets or as 1 egg
        // instead of 2.
        stage.Run.Hand.Wait(20f);
        Assert.Equal((1, 2, 2), (PetsOnServer, EggsOnServer, Eggs));
        Assert.Equal(RaisedPetStage.EGGINHAND, RaisedPetData.GetCurrentInstance(FOX)!.pStage);
    }

    [Fact]
    public void A_paid_name_is_saved_after_the_game_was_killed()
    {
        List<RaisedPetData?> pets = [];
        Hatch(pets);
        stage.Run.WaitUntil(() => pets is [not null]);
        Assert.Equal(2, Eggs);

        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        RaisedPetData pet = pets[0]!;
        pet.Name = "Ember";
        List<SetRaisedPetResponse?> responses = [];
        pet.SaveDataReal(responses.Add, [new CommonInventoryRequest { ItemID = EGG, Quantity = -1 }]);
        stage.Run.WaitUntil(() => responses.Count == 1);
        Assert.Null(responses[0]);
        // Name and price belong together: as long as the name is not saved, the egg must not be
        // taken.
        Assert.Equal(2, EggsOnServer);

        stage.Restart();
        // Nothing here repeats the save after the restart, so the game must do so by itself. The
        // price then brings 2 eggs down to 1.
        stage.Run.WaitUntil(() => EggsOnServer == 1);
        RaisedPetData? savedPet = null;
        // Single throws if the server returns more than one pet, so this also guards against
        // duplicates.
        RaisedPetData.GetSelectedRaisedPet(selected: true, (_, loaded, _) => savedPet = loaded?.Single(), null);
        stage.Run.WaitUntil(() => savedPet is not null);
        stage.Run.WaitUntil(static () => Eggs == 1);
        Assert.Equal("Ember", savedPet!.Name);
    }

    [Fact]
    public void Unsaved_changes_of_an_earlier_run_do_not_overwrite_newer_ones()
    {
        List<RaisedPetData?> pets = [];
        Hatch(pets);
        stage.Run.WaitUntil(() => pets is [not null]);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        RenamePet(pets[0]!, "Ember", [new CommonInventoryRequest { ItemID = EGG, Quantity = -1 }]);

        stage.Restart();
        // The fault is added again so that the change from the earlier run is still waiting when
        // the newer name is saved.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        RaisedPetData? pet = null;
        RaisedPetData.GetSelectedRaisedPet(selected: true, (_, loaded, _) => pet = loaded?.Single(), null);
        stage.Run.WaitUntil(() => pet is not null);
        // The loaded pet already carries the waiting changes, both the name and the attribute,
        // although the server has not accepted them.
        Assert.Equal(("Ember", "Ember"), (pet!.Name, pet.FindAttrData("Mark")?.Value));
        stage.Run.WaitUntil(static () => PetChanges.Kind.pCalls.Count == 1);
        stage.Run.Hand.Wait(1f);
        // The faults end before the second rename, so the old change and the new one can both
        // reach the server, where "Ash" must win.
        stage.Run.Backend.Faults.Clear();
        RenamePet(pet, "Ash", null);
        stage.Run.WaitUntil(static () => PetChanges.Kind.pCalls.Count == 0);
        stage.Run.Hand.Wait(12f);
        string savedPet = stage.Run.Backend.State.QueryValue<string>($"SELECT record FROM pet WHERE user = {UserInfo.pInstance!.UserID}")!;
        // Searches the whole record, so an old value left in either the name or the "Mark"
        // attribute is found.
        Assert.DoesNotContain("Ember", savedPet, StringComparison.Ordinal);
        // Of three eggs, hatching took one and the first rename another. The rename to "Ash" has
        // no price.
        Assert.Equal((1, 1), (EggsOnServer, Eggs));

        // Writes the same text to the name and to an attribute, then waits so that the save is
        // attempted before the test goes on.
        void RenamePet(RaisedPetData changed, string name, CommonInventoryRequest[]? items)
        {
            changed.Name = name;
            changed.SetAttrData("Mark", name, DataType.STRING);
            changed.SaveDataReal(null, items);
            stage.Run.Hand.Wait(2f);
        }
    }

    /// <summary>
    /// Two reasons for a refusal: a name that is not accepted, and a price of 9 when only 3 - 1 = 2
    /// eggs are left after hatching.
    /// </summary>
    [Theory]
    [InlineData("?", 1)]
    [InlineData("Ash", 9)] // The player has fewer tickets than this.
    public void A_name_refused_late_is_replaced_by_the_previous_one(string name, int tickets)
    {
        List<RaisedPetData?> pets = [];
        Hatch(pets);
        stage.Run.WaitUntil(() => pets is [not null]);
        pets[0]!.Name = "Ember";
        // Saved before the fault is added, so the server holds "Ember" as the name to return to.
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
        stage.Run.WaitUntil(() => pet is not null);
        // The refusal is not known yet, so the player still sees the new name after the restart.
        Assert.Equal(name, pet!.Name);
        stage.Run.Backend.Faults.Clear();
        stage.Run.WaitUntil(static () => PetChanges.Kind.pCalls.Count == 0);
        stage.Run.Hand.Wait(12f);
        // The name changes back in the record that is already loaded, and the refused name costs
        // nothing, so 2 eggs remain.
        Assert.Equal(("Ember", 2), (pet.Name, EggsOnServer));
        Assert.Contains(
            "Ember",
            stage.Run.Backend.State.QueryValue<string>($"SELECT record FROM pet WHERE user = {UserInfo.pInstance!.UserID}")!,
            StringComparison.Ordinal);
    }

    /// <summary>
    /// Requests a fox for one egg and adds the outcome to the list, with null for a failed request.
    /// The list's length therefore tells how many calls were answered.
    /// </summary>
    private static void Hatch(List<RaisedPetData?> responses) => RaisedPetData.CreateNewPet(
        FOX,
        setAsSelectedPet: true,
        unselectOtherPets: true,
        new RaisedPetData(),
        [new CommonInventoryRequest { ItemID = EGG, Quantity = -1 }],
        (_, pet, _) => responses.Add(pet),
        null);
}
