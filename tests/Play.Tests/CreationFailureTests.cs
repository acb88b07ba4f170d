/*
 * Hatches eggs while requests fail, the game is killed or another device interferes, and compares
 * what the server stores with what the game shows. CreationStage plays the new player: it starts
 * the game, walks through the creation and restarts or kills it on the same user folder. Faults
 * belong to the running game's backend, so a restart replaces the run and begins without them.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Play.Tests;

/// <summary>The player always has either the egg or the creature, never both and never neither.</summary>
public sealed class CreationFailureTests
{
    /// <summary>Lets each request of the creation fail in several ways. With <paramref name="isKilled"/>, the game is killed right afterwards.</summary>
    [Theory]
    [InlineData("ValidateName", false)]
    [InlineData("SetCommonInventory", false)]
    [InlineData("SetCommonInventory", true)]
    [InlineData("SetCommonInventoryAttribute", true)]
    [InlineData("SetKeyValuePair", true)]
    public void After_any_failure_the_player_has_either_the_egg_or_the_creature(string method, bool isKilled)
    {
        // Each kind gets a stage of its own, so no egg or creature is carried over. Unless a
        // thorough run is asked for, two kinds stand for all.
        foreach (FaultKind kind in FailureSweepTests.IsThorough ? Enum.GetValues<FaultKind>() : [FaultKind.CutOff, FaultKind.HangUp])
        {
            using var stage = new CreationStage();
            stage.WaitForSpecies();
            stage.Choose("Spring Otter");
            stage.TapNext();
            stage.TypeName("Zippy");
            // Without a kill the fault strikes once, so that trying again can succeed. With a kill
            // it strikes every time, so that no retry gets through before the game dies.
            stage.Run.Backend.Faults.Add(new Fault(kind, "/" + method, isKilled ? int.MaxValue : 1));
            stage.TapNext();
            stage.Run.Hand.Wait(2f);
            (int eggs, int creatures) = stage.Stored;
            // A sum of 1 rules out both having neither (0) and having both (2).
            Assert.True(eggs + creatures == 1, $"{kind}: {eggs} eggs, {creatures} creatures");
            if (isKilled)
            {
                stage.Kill();
            }
            // If the egg is left, ReachHub hatches it with the same species and name; if the
            // creature exists already, it only finds the way to the hub. The checks below
            // therefore hold in both cases, first for the server and then for the game's own
            // inventory.
            string? problem = stage.ReachHub();
            Assert.True(problem is null, $"{kind}: {problem} {string.Join('\n', stage.Run.Errors)}");
            Assert.Equal((kind, 0, 1), (kind, stage.Stored.Eggs, stage.Stored.Creatures));
            Assert.Equal((kind, 0, 1), (kind, CreationStage.Eggs, CreationStage.Creatures.Length));
            Assert.Equal((kind, "Zippy"), (kind, CharacterData.GetDataForInventoryItem(CreationStage.Creatures[0])!.pName));
            Assert.Equal((kind, "Spring Otter"), (kind, CharacterInventoryManager.pInstance!.pLeaderInParty!.Item.ItemName));
        }
    }

    /// <summary>The test's player taps the retry button when a message offers it.</summary>
    [Fact]
    public void A_creature_that_fails_to_load_is_requested_again()
    {
        // Passed to the constructor, because the creature is requested during startup.
        // WaitForSpecies ends only when all four species are shown, and the logged error proves
        // that the fault was really met.
        using var stage = new CreationStage(new Fault(FaultKind.Error, "data/pfuiwumbledisplay"));
        stage.WaitForSpecies();
        Assert.Contains(stage.Run.Errors, static error => error.Contains("data/pfuiwumbledisplay", StringComparison.Ordinal));
    }

    /// <summary>The game is killed before either name has reached the server.</summary>
    [Fact]
    public void Two_creatures_of_a_species_keep_their_names()
    {
        using var stage = new CreationStage();
        // Gives the player a second egg. The restart makes the game read the new quantity, and the
        // faults are added after it because it replaces the run.
        stage.Run.Backend.State.Execute($"UPDATE inventory SET quantity = 2 WHERE item = 17361");
        stage.Restart();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetCommonInventoryAttribute"));
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetKeyValuePair"));
        stage.HatchEgg("Ember Fox", "Blaze");
        stage.Run.WaitUntil(static () => LoginPopup.pInstance != null);
        stage.Run.Hand.Tap(LoginPopup.pInstance!._BtnDecline!);
        // Leads back from the hub to the creation for the second egg.
        CreationStage.Hub.SetState(HubState.CREATION, false, HubState.MAIN);
        stage.HatchEgg("Ember Fox", "Cinders");
        stage.Run.WaitUntil(static () => CreationStage.Hub.pState == HubState.MAIN);
        stage.Kill();
        // Both creatures have the same species, so it can't tell their names apart. The user
        // folder is kept through the kill, and the names must still be in order afterwards.
        Assert.Equal(["Blaze", "Cinders"], CreationStage.Creatures.Select(static creature => CharacterData.GetDataForInventoryItem(creature)!.pName));
    }

    [Fact]
    public void An_egg_hatched_on_another_device_is_replaced_by_its_creature()
    {
        using var stage = new CreationStage();
        stage.WaitForSpecies();
        stage.Choose("Spring Otter");
        stage.TapNext();
        stage.TypeName("Zippy");
        // Acts as the other device, behind the back of the running game. The creature is inserted
        // first, because its user and container are copied from the egg's row, which is then
        // deleted.
        stage.Run.Backend.State.Execute(
            $"INSERT INTO inventory (user, container, item, quantity, uses) SELECT user, container, 17005, 1, -1 FROM inventory WHERE item = 17361");
        stage.Run.Backend.State.Execute($"DELETE FROM inventory WHERE item = 17361");
        stage.TapNext();
        stage.ReadMessage("The egg didn't hatch. Please try again.");
        stage.Run.WaitUntil(static () => CreationStage.Hub.pState == HubState.MAIN && CharacterInventoryManager.pInstance!.pLeaderInParty is not null);
        stage.Run.SaveScreenshot("hatched elsewhere");
        // The creature must be the one from the other device, and no second one may come from the
        // attempt made here.
        Assert.Equal((0, 17005), (CreationStage.Eggs, Assert.Single(CreationStage.Creatures).Item.ItemID));
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.Garbage)]
    public void The_player_can_choose_any_species_even_if_some_load_late(FaultKind kind)
    {
        // The first two item requests fail, so some species arrive only after a retry. ReachHub
        // chooses once all four are shown.
        using var stage = new CreationStage(new Fault(kind, "/GetItem", Times: 2));
        Assert.Null(stage.ReachHub());
        Assert.Equal("Spring Otter", CreationStage.Creatures[0].Item.ItemName);
    }
}
