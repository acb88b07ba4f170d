/*
 * Plays the life of a pet through the game's own screens, from the choice at the nest through
 * hatching, naming, sleep and growth, with restarts and server faults in between. EnterValley
 * comes first, since it loads the scene in which the other helpers look for objects. ChooseFox
 * then starts an egg, and GiveName waits for the naming screen, so its return also shows that
 * hatching got that far. Results are read from the client and, where duplicates or lost changes
 * matter, from the backend's tables.
 */
using Backend.Faults;
using Brindlemoor.Items;
using Brindlemoor.Sanctuary;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The player's pet, beginning with the egg in the nest. Whenever the game is closed, the pet continues where it was, and there is only one.</summary>
public sealed class PetNestTests : IDisposable
{
    private const int FOX = 11;

    private readonly HubStage stage = new(canRestart: true);

    private GameRun Run => stage.Run;

    /// <summary>
    /// The null-forgiving operator only silences the compiler. Before a pet appears this can be
    /// null, so wait for VisiblePet first or compare with null.
    /// </summary>
    private static SanctuaryPet Pet => SanctuaryManager.pCurPetInstance!;

    /// <summary>Record of the visible pet, or null.</summary>
    private static RaisedPetData? VisiblePet => Pet == null ? null : Pet.pData;

    /// <summary>
    /// Counts rows in the backend, so a duplicate shows up even if the client displays a single
    /// pet.
    /// </summary>
    private int PetsOnServer => Run.Backend.State.QueryValue<int>($"SELECT count(*) FROM pet WHERE user = {UserInfo.pInstance!.UserID}");

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_pet_hatches_is_named_and_keeps_its_energy_overnight()
    {
        EnterValley();
        // Models for the portraits that load after the choice was closed must not appear.
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "data/petfox"));
        OpenChoice().Dismiss();
        // Gives the delayed models time to arrive while the choice is already closed.
        Run.Hand.Wait(12f);
        Run.Backend.Faults.Clear();
        Assert.Empty(Finder.AllOfType<SanctuaryPet>());
        ChooseFox();
        Run.WaitUntil(static () => Hatchery.FindEgg() is { pStage: RaisedPetStage.HATCHING });
        // This name is refused with a dialog, and the pet must still count as unnamed afterwards.
        // GiveName cannot be used here, because it waits for the screen to close.
        Run.WaitFor<UiPetName>()._Name.pText = "?";
        Run.Hand.Tap(Finder.OfType<UiPetName>()!._OKButton.Owner);
        Run.WaitFor<UIGenericDB>().Dismiss();
        Assert.False(SanctuaryManager.pCurPetData!.pIsNameCustomized);
        GiveName("Ember");
        // The player can also go on after leaving the tutorial at once.
        Run.WaitUntil(static () => Veltrix.Tutorials.TutorialManager._CurrentActiveTutorialObject != null);
        Assert.Equal(AvatarState.PAUSED, AvAvatar.pState);
        Finder.OfType<Veltrix.Tutorials.TutorialManager>()!.Exit();
        // Leaving the tutorial early must also undo its pause and leave the pet meter under its
        // normal parent.
        Assert.Equal((AvatarState.IDLE, "PetMeterAnchor"), (AvAvatar.pState, SanctuaryManager.pInstance!.pPetMeter!.Transform.Parent!.Name));
        Run.WaitUntil(static () => VisiblePet is not null && Pet._FollowAvatar && Vector3.Distance(Pet.transform.Position, AvAvatar.position) < 4f);
        Run.Hand.Wait(30f);
        float energy = Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY);
        // The upper bound shows that energy has begun to fall from 100, the lower one that it
        // falls slowly.
        Assert.InRange(energy, 90f, 99.9f);

        // The player puts the pet to bed in the evening.
        Finder.OfType<CareBar>()!.OnActivate();
        Run.Hand.Wait(1f);
        Run.Tap("CareBed");
        Run.Hand.Tap(Run.WaitFor<UIGenericDB>()._BtnYes!);
        Run.Hand.Wait(30f);
        Assert.Equal("Ember is asleep.", Finder.OfType<PetNest>()!._News.pText);
        stage.Restart(TimeSpan.FromHours(10));
        EnterValley();
        Run.WaitUntil(static () => VisiblePet is not null);
        Assert.Equal(("Ember", false, 1), (VisiblePet!.Name, VisiblePet.pIsSleeping, PetsOnServer));
        // The last argument is a tolerance. With 97 before the night, 96 to 98 passes, so ten
        // hours asleep must cost almost nothing.
        Assert.Equal(energy, Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 1f);
    }

    [Fact]
    public void An_egg_does_not_hatch_while_the_player_rides()
    {
        EnterValley();
        ChooseFox();
        // The ride has to begin while the egg is still incubating, so both the egg and the
        // creature must exist first.
        Run.WaitUntil(static () => Hatchery.FindEgg() is { pStage: RaisedPetStage.HATCHING } && Finder.ByName("PfStranger") != null);
        Veltrix.Scenery.ObjectClickable creature = Finder.ByName("PfStranger")!.Get<Veltrix.Scenery.ObjectClickable>()!;
        // The first click starts a conversation. After EndVO has ended it, the second click mounts
        // the creature.
        creature.ProcessMouseUp();
        Run.Hand.Wait(1f);
        Finder.OfType<CharacterEngage>()!.EndVO();
        creature.ProcessMouseUp();
        Run.WaitUntil(static () => Pet != null && Pet.pIsMounted);
        // Waits until the egg is more than three seconds overdue, so that it had a real chance to
        // hatch during the ride.
        Run.WaitUntil(static () => Hatchery.FindEgg()!.pHatchEndTime < ServerTime.pCurrentTime.AddSeconds(-3));
        Finder.OfType<PetNest>()!.OnActivate();
        Run.Hand.Wait(1f);
        // The current pet is still the ridden creature, and clicking the nest with the overdue egg
        // has opened no exclusive screen.
        Assert.Equal((true, true), (Pet.mNPC, UI._GlobalExclusiveUI == null));
        // Ending the ride is what lets the egg hatch. GiveName could not finish otherwise.
        Pet.OnFlyDismount(AvAvatar.pObject!, true);
        GiveName("Ember");
        Run.WaitUntil(static () => VisiblePet is { Name: "Ember" });
    }

    /// <summary>Otherwise nobody would see the pet hatch, and the question for its name would interrupt the story.</summary>
    [Fact]
    public void An_egg_does_not_hatch_during_a_story()
    {
        EnterValley();
        ChooseFox();
        // Starts the story with less than two seconds left. The wait of eight seconds below then
        // runs about six seconds past the due time.
        Run.WaitUntil(static () => Hatchery.FindEgg() is { pStage: RaisedPetStage.HATCHING } egg && egg.pHatchEndTime < ServerTime.pCurrentTime.AddSeconds(2));
        Finder.ByName("PfStranger")!.Get<Veltrix.Scenery.ObjectClickable>()!.ProcessMouseUp();
        Run.Hand.Wait(8f);
        // The avatar's object is inactive during the story, which confirms that the story is still
        // running while the overdue egg stays unhatched.
        Assert.Equal((false, RaisedPetStage.HATCHING), (AvAvatar.pObject!.IsActive, Hatchery.FindEgg()?.pStage));
        Finder.OfType<CharacterEngage>()!.EndVO();
        GiveName("Ember");
        Run.WaitUntil(static () => VisiblePet is { Name: "Ember" });
    }

    [Fact]
    public void The_offer_to_hatch_an_egg_at_once_closes_when_the_egg_is_due()
    {
        EnterValley();
        ChooseFox();
        Run.WaitUntil(static () => Hatchery.FindEgg() is { pStage: RaisedPetStage.HATCHING });
        Run.Tap("News");
        // Opens the question that confirms the purchase and leaves it unanswered, so two windows
        // are open when the egg becomes due.
        Run.Hand.Tap(Run.WaitFor<UiBuyPopup>()._BuyWidget.Owner);
        Run.WaitFor<UIGenericDB>();
        GiveName("Ember");
        Assert.Equal((true, true), (Finder.OfType<UiBuyPopup>() == null, Finder.OfType<UIGenericDB>() == null));
    }

    /// <param name="isLate">Whether the egg becomes due before the server responds to the purchase. Then it hatches without the ticket.</param>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void A_bought_ticket_is_used_only_for_an_egg_that_is_not_due(bool isLate, int ticketsLeft)
    {
        EnterValley();
        ChooseFox();
        Run.WaitUntil(static () => Hatchery.FindEgg() is { pStage: RaisedPetStage.HATCHING });
        // Kept in a variable because it is compared again after the egg has hatched.
        DateTime due = Hatchery.FindEgg()!.pHatchEndTime;
        // In the late case the answer takes 10 seconds and "Yes" is tapped with under 3 seconds
        // left, so it arrives about 7 seconds after the egg is due. Otherwise it arrives after 1
        // second, while the egg still incubates.
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "PurchaseItems", Seconds: isLate ? 10 : 1));
        Run.Tap("News");
        Run.Hand.Tap(Run.WaitFor<UiBuyPopup>()._BuyWidget.Owner);
        Run.WaitFor<UIGenericDB>();
        Run.WaitUntil(() => !isLate || due < ServerTime.pCurrentTime.AddSeconds(3));
        Run.Tap("Yes");
        Run.WaitFor<UiPetName>();
        // Checks the timing that the case depends on: the name is asked for after the due time in
        // the late case, and before it in the other.
        Assert.Equal(isLate, due < ServerTime.pCurrentTime);
        GiveName("Ember");
        // The use of the ticket has to reach the server before the two counts can be compared.
        Run.WaitUntil(static () => Hatchery.pAreChangesConfirmed);
        int ticket = SanctuaryData.FindSanctuaryPetTypeInfo(FOX)!._InstantHatchTicketItemID;
        int ticketsOnServer = Run.Backend.State.QueryValue<int>($"SELECT count(*) FROM inventory WHERE item = {ticket}");
        Assert.Equal((ticketsLeft, ticketsLeft), (ticketsOnServer, CommonInventoryData.pInstance.GetQuantity(ticket)));
    }

    [Theory]
    [InlineData("CreatePet", FaultKind.CutOff)]
    [InlineData("CreatePet", FaultKind.Error)]
    [InlineData("SetRaisedPet", FaultKind.CutOff)]
    [InlineData("SetRaisedPet", FaultKind.Error)]
    public void A_restart_while_the_services_fail_neither_loses_nor_duplicates_the_pet(string method, FaultKind kind)
    {
        EnterValley();
        Run.Backend.Faults.Add(new Fault(kind, "/" + method));
        ChooseFox();
        // If creating the pet fails, there is nothing to name yet, and the egg must be remembered
        // as pending. If saving fails, the pet hatches and can be named, but the name does not
        // reach the server.
        if (method == "CreatePet")
        {
            Run.WaitUntil(static () => Finder.OfType<UiPetChoice>() == null);
            Assert.True(Hatchery.pIsEggPending);
        }
        else
        {
            GiveName("Ember");
        }
        stage.Restart();
        EnterValley();
        // A name that was not saved is asked for again.
        GiveName("Ember");
        Run.WaitUntil(static () => VisiblePet is { Name: "Ember" });
        Run.WaitUntil(static () => Hatchery.pAreChangesConfirmed);
        // A repeated creation would give 2 pets here, and a lost one 0.
        Assert.Equal((1, RaisedPetStage.BABY), (PetsOnServer, VisiblePet!.pStage));
    }

    [Fact]
    public void A_pet_that_failed_to_load_appears_later_without_a_new_egg()
    {
        EnterValley();
        ChooseFox();
        GiveName("Ember");
        stage.Restart();
        // Both ways of loading the pet fail, so the client cannot learn from either that a pet
        // exists.
        Fault[] faults = [new(FaultKind.Error, "/GetSelectedRaisedPet"), new(FaultKind.Error, "/GetAllActivePetsByuserId")];
        Array.ForEach(faults, Run.Backend.Faults.Add);
        EnterValley();
        Run.Hand.Wait(12f);
        // An egg shown now would let the player start a second pet, so the nest must stay empty
        // until loading succeeds.
        Assert.True(VisiblePet is null && Finder.ByName("PetEgg") == null);
        Run.Backend.Faults.Clear();
        Run.WaitUntil(static () => VisiblePet is { Name: "Ember" });
        Assert.Equal(1, PetsOnServer);
    }

    [Fact]
    public void An_egg_hatches_also_when_the_clock_was_set_back()
    {
        EnterValley();
        ChooseFox();
        Run.WaitUntil(static () => Hatchery.FindEgg() is { pStage: RaisedPetStage.HATCHING });
        // A due time one year ahead is what an egg looks like after the clock was set back.
        // GiveName can finish only if the egg hatches regardless.
        Hatchery.FindEgg()!.SetHatchEndTime(ServerTime.pCurrentTime.AddYears(1));
        GiveName("Ember");
    }

    [Fact]
    public void Growth_is_kept_when_the_game_ends_before_it_is_saved()
    {
        EnterValley();
        ChooseFox();
        GiveName("Ember");
        // Earlier changes are confirmed before the fault is added, so the growth is what remains
        // unsaved at the restart.
        Run.WaitUntil(static () => VisiblePet is not null && Pet._FollowAvatar && Hatchery.pAreChangesConfirmed);
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        SanctuaryManager.pCheatGrowth = SanctuaryManager.pCheckPetAge = true;
        Run.WaitUntil(static () => VisiblePet is { pStage: RaisedPetStage.TEEN } && Pet.pAge == 2);

        stage.Restart();
        EnterValley();
        // The stage must come back although its save failed, and must then be confirmed by the
        // server.
        Run.WaitUntil(static () => VisiblePet is { pStage: RaisedPetStage.TEEN } && Pet.pAge == 2 && Hatchery.pAreChangesConfirmed);
        // The range drops the last character of the path before the comparison, so a path ending
        // in "PfFoxTeenX" would match.
        Assert.Equal((1, "RS_DATA/petfox/PfFoxTeen"), (PetsOnServer, VisiblePet!.Geometry![..^1]));
    }

    [Fact]
    public void Developers_can_change_the_pet()
    {
        EnterValley();
        var developer = new TypingDeveloper(Run);
        Assert.Equal("No pet found!!!", developer.Enter("Pet state"));
        developer.Enter("Pet give");
        Run.WaitUntil(static () => VisiblePet is { Name: "Fox" });
        // Ends with age 0 after age 4, so the command is also tested for making a pet younger.
        foreach ((int age, string name) in new[] { (1, "Child"), (2, "Teen"), (3, "Adult"), (4, "Titan"), (0, "Baby") })
        {
            Assert.Equal("- pet age set to " + name, developer.Enter($"Pet age {age}"));
            // The stage and the visible pet's age are both awaited, since the record alone would
            // not show that the pet itself has changed.
            Run.WaitUntil(() => VisiblePet?.pStage == RaisedPetData.GetGrowthStage(age) && Pet.pAge == age, name);
        }
        Assert.Equal("- pet age not set.9", developer.Enter("Pet age 9"));
        Assert.Equal("- all pet meters set empty", developer.Enter("Pet empty"));
        Assert.True(Pet.HasMood(Character_Mood.angry) && Pet.HasMood(Character_Mood.tired));
        Assert.Equal("- all pet meters set full", developer.Enter("Pet full"));
        Assert.Equal("Happy : 100, Energy : 100", developer.Enter("Pet meter"));
        // The dot belongs to the message and is followed by the value as typed: 50 gives ".50" and
        // 12.5 gives ".12.5".
        Assert.Equal("- pet meter happy set to .50", developer.Enter("Pet happy 50"));
        Assert.Equal("- pet meter energy set to .12.5", developer.Enter("Pet energy 12.5"));
        Assert.Equal("- pet meter health set to 7", developer.Enter("Pet health 7"));
        Assert.StartsWith("Raised Pet Data", developer.Enter("Pet state"), StringComparison.Ordinal);
        Assert.Equal("- 50 xp add to pet.", developer.Enter("Pet addxp 50"));
        Assert.Equal("Error !!! No message object", developer.Enter("Pet hunt 2"));
        Assert.Equal("you need to incubate your larva first.", developer.Enter("Pet reset"));
        developer.Enter("Pet sleep");
        Run.WaitUntil(static () => Finder.ByName("PetSleepConfirm") != null);
        // Answers the question with no, so that the pet stays awake for the commands that follow.
        SanctuaryManager.pInstance!.OnSleepDBNo();

        // Type 12 replaces the visible fox, and the release below then has to remove this new pet.
        developer.Enter("Pet give 12 Player");
        Run.WaitUntil(static () => VisiblePet is { Name: "Gryph" });
        Assert.Equal("- pet released.", developer.Enter("Pet release"));
        Run.WaitUntil(static () => VisiblePet is null);
    }

    /// <summary>
    /// Waits for the scene and for the sanctuary's own readiness, because the tests use its manager
    /// right away. Call it again after each restart.
    /// </summary>
    private void EnterValley()
    {
        ResourceManager.LoadLevel("Sanctuary");
        Run.WaitUntil(() => Run.IsSceneReady("Sanctuary") && SanctuaryManager.pLevelReady);
    }

    private UiPetChoice OpenChoice()
    {
        Run.WaitUntil(static () => Finder.ByName("News") != null);
        Run.Hand.Wait(0.5f);
        Run.Tap("News");
        return Run.WaitFor<UiPetChoice>();
    }

    /// <summary>
    /// Cards without a kind are skipped. If no card has the fox's type, Find returns null and the
    /// test stops with an exception here.
    /// </summary>
    private void ChooseFox()
    {
        Run.Hand.Tap(OpenChoice()._Cards.Find(static card => card.pKind?._TypeID == FOX)!.Owner);
    }

    /// <summary>
    /// Returns after the screen has closed, so it suits only names that the game accepts.
    /// </summary>
    private void GiveName(string name)
    {
        UiPetName screen = Run.WaitFor<UiPetName>();
        screen._Name.pText = name;
        Run.Hand.Tap(screen._OKButton.Owner);
        Run.WaitUntil(static () => Finder.OfType<UiPetName>() == null);
    }
}
