/*
 * Follows the player's pet through whole scenes: loading, reloading, sleeping, being disabled,
 * having its picture taken, being renamed and logging out. Each test starts with a fresh
 * SanctuaryStage, adds a manager and waits for the responses, after which
 * SanctuaryManager.pCurPetInstance is the pet in the scene. Much of the state is static, such as
 * the current pet, the level name and AvAvatar, so a test sets what it needs before the manager
 * starts. Two small components at the end, Bar and Listener, record the messages that the game
 * sends to their objects.
 */
using Veltrix.Achievement;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Framework.Tests.Pets;

/// <summary>Tests how the player's pet enters a scene, sleeps, grows and goes on into the next scene.</summary>
public sealed class SanctuaryTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no test sees the stage of
    /// another one.
    /// </summary>
    private readonly SanctuaryStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_selected_pet_loads_with_its_rank_and_follows_the_player()
    {
        // The figure and the toolbar have to exist before the manager loads the pet, since the pet
        // follows the one and is announced to the other.
        AvAvatar.pObject = new SceneObject("Figure") { Transform = { Position = new Vector3(20f, 0f, 0f) } };
        Bar toolbar = new SceneObject("Toolbar").Add<Bar>();
        AvAvatar.pToolbar = toolbar.Owner;
        SanctuaryManager manager = SanctuaryStage.AddManager();
        // The manager is not ready right after it was added, because the services haven't answered
        // yet.
        Assert.False(SanctuaryManager.pIsReady);
        stage.WaitForResponses();
        SanctuaryPet pet = SanctuaryManager.pCurPetInstance!;
        // The record sets no rank. The expected 1 agrees with the achievements that the stage
        // returns for this pet, 4 points and rank 1.
        Assert.Equal((true, "Ember", 1), (SanctuaryManager.pIsReady, pet.pData!.Name, SanctuaryManager.pCurPetData!.pRank));
        Assert.Equal((true, true, 1), (manager.pSetFollowAvatar, pet.FollowingAvatar(), toolbar.Pets));
        Assert.Same(pet, SanctuaryStage.Pets.Single());
    }

    /// <summary>When the response arrives, the player may already have another pet with her.</summary>
    [Fact]
    public void Points_go_to_the_pet_that_earned_them()
    {
        // The id of a pet that is not in the scene and has no points yet.
        var friend = Guid.NewGuid();
        SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet pet = SanctuaryManager.pCurPetInstance!;
        Guid own = pet.pData!.EntityID!.Value;
        // The answer can be registered only now, because it contains the id of the pet that has
        // been loaded. It rewards two pets at once, each under its own id.
        stage.Services.Responses["SetUserAchievementAndGetReward"] = _ => Utilities.SerializeToXml(new AchievementReward[]
        {
            new() { PointTypeID = UserRankType.PetRank, EntityID = own, Amount = 2 },
            new() { PointTypeID = UserRankType.PetRank, EntityID = friend, Amount = 3 },
        });
        pet.ItemCollected();
        stage.WaitForResponses();
        // The pet started with 4 points and gets 2, which makes 6, while the friend starts without
        // any and gets 3. If the points went to the current pet, it would have 9.
        Assert.Equal((4 + 2, 3), (GetPoints(own), GetPoints(friend)));

        // Returns null for a pet without any achievement info, so a lost reward shows up as a
        // failed comparison instead of an exception.
        static int? GetPoints(Guid pet) => PetRankData.GetUserAchievementInfo(pet)?.AchievementPointTotal;
    }

    /// <summary>
    /// Whatever keeps the pet from appearing, the manager still has to become ready, or the scene
    /// would wait forever. The first four changes concern the services or the record, the other two
    /// the manager's settings.
    /// </summary>
    [Theory]
    [InlineData("no pet")]
    [InlineData("no response")]
    [InlineData("no pet types")]
    [InlineData("no model")]
    [InlineData("unknown type")]
    [InlineData("blocked stage")]
    public void The_scene_opens_without_a_pet(string reason)
    {
        switch (reason)
        {
            case "no pet":
                stage.Record = null;
                break;
            case "no response":
                stage.Services.Responses.Remove("GetSelectedRaisedPet");
                break;
            case "no model":
                stage.Record!.Geometry = "";
                break;
            case "unknown type":
                stage.Record!.PetTypeID = 99;
                break;
        }
        // The cases "blocked stage" and "no pet types" are missing from the switch above because
        // they are settings of the manager, which must be in place before it becomes active. BABY
        // is the stage of the stage's record.
        SanctuaryStage.AddManager(manager =>
        {
            manager._BlockedStages = reason == "blocked stage" ? [RaisedPetStage.BABY] : [];
            manager._SanctuaryDataURL = reason == "no pet types" ? "nowhere" : manager._SanctuaryDataURL;
        });
        stage.WaitForResponses();
        Assert.True(SanctuaryManager.pIsReady);
        Assert.Empty(SanctuaryStage.Pets);
    }

    /// <summary>
    /// NormalizePath returns null for a path that leaves the content by a parent folder, a web or
    /// file scheme, or a drive letter. Paths of the form RS_DATA/Fox.orbpak/PfFox, as the record
    /// has, are the ones meant to pass.
    /// </summary>
    [Theory]
    [InlineData("RS_DATA/../Fox.orbpak/PfFox")]
    [InlineData("http://example.org/Fox.orbpak/PfFox")]
    [InlineData("file:///Fox.orbpak/PfFox")]
    [InlineData(@"C:\Fox.orbpak\PfFox")]
    public void Model_paths_outside_the_content_are_rejected(string path) => Assert.Null(SanctuaryPetItemData.NormalizePath(path));

    [Fact]
    public void A_new_scene_has_its_own_rules_and_one_pet()
    {
        SanctuaryManager first = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet previousPet = SanctuaryManager.pCurPetInstance!;
        Transform marker = new SceneObject("Marker") { Transform = { Position = new Vector3(3f, 0f, 4f) } }.Transform;
        // The second manager stands for the one in the next scene. It brings other rules: the pet
        // starts at the marker and doesn't follow.
        SanctuaryStage.AddManager(manager => (manager._PetStartMarker, manager._FollowAvatar) = (marker, false));
        stage.WaitForResponses();
        // The first manager survives and takes over the rules of the second, which disappears.
        Assert.Same(first, Finder.AllOfType<SanctuaryManager>().Single());
        // The variable previousPet still holds its reference, so this comparison is true only
        // because the engine's equality operator treats a destroyed object as null. Assert.Null
        // would look at the reference and fail.
        Assert.Equal((false, true, false), (first._FollowAvatar, previousPet == null, SanctuaryManager.pCurPetInstance == null));
        Assert.Equal(new Vector3(3f, 0f, 4f), SanctuaryStage.Pets.Single().transform.Position);
        // The second scene shows the pet from the data that is already there, without asking the
        // services again.
        Assert.Single(stage.Services.Calls, static call => call.Method == "GetSelectedRaisedPet");
    }

    [Fact]
    public void A_reload_replaces_the_pet_and_reports_the_result()
    {
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        Listener listener = new SceneObject("Nest").Add<Listener>();
        // The second call comes while the first reload is still running. Together they must give
        // one report and leave one pet.
        manager.ReloadPet(resetFollowFlag: true, listener.Owner);
        manager.ReloadPet(resetFollowFlag: true, listener.Owner);
        stage.WaitForResponses();
        Assert.Equal("reloaded True ", listener.Events);
        Assert.Single(SanctuaryStage.Pets);

        // The player gives up the last pet of its type.
        RaisedPetData.RemoveFromActivePet(SanctuaryManager.pCurPetData!);
        // The pet is gone from the list of active pets and from the services, so the reload finds
        // it in neither place and reports False. Events keeps the earlier report, which is why the
        // expected text contains both.
        stage.Record = null;
        manager.ReloadPet(resetFollowFlag: true, listener.Owner);
        stage.WaitForResponses();
        Assert.Equal(("reloaded True reloaded False ", 0), (listener.Events, SanctuaryStage.Pets.Length));
    }

    [Fact]
    public void A_reload_replaces_also_the_other_pets()
    {
        SanctuaryManager manager = SanctuaryStage.AddManager(static manager => manager._MultiPets = true);
        // Adds a copy of the record under another id, not selected, while the responses are still
        // pending, so the manager finds two pets when it fills the scene.
        RaisedPetData.AppendToActivePet(new RaisedPetData(stage.Record!) { RaisedPetID = 8, IsSelected = false, pStage = RaisedPetStage.BABY });
        stage.WaitForResponses();
        Assert.Equal(2, SanctuaryStage.Pets.Length);
        // Overlapping reloads must replace both pets, not add to them: a pet that was left over or
        // created twice would make the count differ from 2. No receiver is given, so nobody is
        // told.
        manager.ReloadPet(resetFollowFlag: true, null);
        manager.ReloadPet(resetFollowFlag: true, null);
        stage.WaitForResponses();
        Assert.Equal((2, "Ember"), (SanctuaryStage.Pets.Length, SanctuaryManager.pCurPetInstance!.pData!.Name));
    }

    [Fact]
    public void The_pet_sleeps_in_its_bed_until_it_is_woken()
    {
        AvAvatar.pObject = new SceneObject("Figure");
        // The bed is at height 1 and the sleeping pet is expected at 1.25, a quarter of a unit
        // above it. The bed goes into the marker for males because the stage's pet is male.
        Transform bed = new SceneObject("Bed") { Transform = { Position = new Vector3(5f, 1f, 0f) } }.Transform;
        SanctuaryManager manager = SanctuaryStage.AddManager(manager => manager._PetSleepMarkerMale = bed);
        stage.WaitForResponses();
        SanctuaryPet pet = SanctuaryManager.pCurPetInstance!;
        // With sleepOnly the manager asks only a pet that is awake. The second call, without it,
        // opens no question while this one is open.
        Assert.True(manager.DoSleepPrompt(pet, sleepOnly: true));
        Assert.False(manager.DoSleepPrompt(pet, sleepOnly: false));
        Assert.Equal(("PetSleepConfirm", AvatarState.PAUSED), (Finder.OfType<UIGenericDB>()!.Name, AvAvatar.pState));
        // Refusing ends the pause and leaves the pet awake.
        manager.OnSleepDBNo();
        Assert.Equal((AvatarState.IDLE, false), (AvAvatar.pState, pet.pData!.pIsSleeping));

        manager.DoSleepPrompt(pet, sleepOnly: true);
        manager.OnSleepDBYes();
        // The test marks the record as sleeping itself, so that the next two prompts are about a
        // pet that sleeps: sleepOnly now gets no question, and the call without it does.
        pet.pData.pIsSleeping = true;
        Assert.Equal(
            (new Vector3(5f, 1.25f, 0f), bed, true, Character_State.sleep), (pet.transform.Position, pet.transform.Parent, pet.pMeterPaused, pet.mState));
        Assert.False(manager.DoSleepPrompt(pet, sleepOnly: true));
        Assert.True(manager.DoSleepPrompt(pet, sleepOnly: false));
        manager.OnSleepDBYes();
        // Waking undoes each change that sleeping made: the pet leaves the bed's transform, its
        // meters run again and the player can move.
        Assert.Equal((null, false, Character_State.idle, AvatarState.IDLE), (pet.transform.Parent, pet.pMeterPaused, pet.mState, AvAvatar.pState));
        // One more frame lets the closed dialog disappear before the test looks for it.
        stage.Process.Advance(0.1f);
        Assert.Null(Finder.OfType<UIGenericDB>());
    }

    [Fact]
    public void The_pet_meter_is_hidden_while_the_pet_sleeps()
    {
        AvAvatar.pObject = new SceneObject("Figure");
        AvAvatar.pToolbar = SceneObject.NewElement("Toolbar");
        UiPetMeter petMeter = stage.CreateFromTemplate("PfUiPetMeterDO").Get<UiPetMeter>()!;
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        // Half happiness is expected to give the mood Happy, the middle one between FiredUp and
        // Angry. It is checked at the end, when the meter is visible again.
        SanctuaryManager.pCurPetInstance!.SetMeter(SanctuaryPetMeterType.HAPPINESS, 0.5f, false);
        manager.DoSleepPrompt(SanctuaryManager.pCurPetInstance, sleepOnly: true);
        manager.OnSleepDBYes();
        Assert.False(petMeter.pVisible);

        // Replaces the meter and adds another manager, as a change of scene would do while the pet
        // sleeps.
        EngineObject.Destroy(petMeter.Owner);
        petMeter = stage.CreateFromTemplate("PfUiPetMeterDO").Get<UiPetMeter>()!;
        SanctuaryStage.AddManager();
        stage.WaitForResponses();
        // The surviving manager has to pick up the new meter and keep it hidden, because the pet
        // is still asleep.
        Assert.Equal((petMeter, false), (manager.pPetMeter, petMeter.pVisible));
        manager.DoSleepPrompt(SanctuaryManager.pCurPetInstance, sleepOnly: false);
        manager.OnSleepDBYes();
        Assert.Equal((true, "Happy"), (petMeter.pVisible, petMeter.FindWidget("FerrunMood")!.pAnim2D!.pCurrentAnimInfo?._Name));
        Assert.True(SanctuaryManager.pCurPetInstance!.FollowingAvatar(), "The pet stays at its bed.");
    }

    [Fact]
    public void Disabled_pets_wait_at_the_marker_and_cannot_be_switched()
    {
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet pet = SanctuaryManager.pCurPetInstance!;
        Transform marker = new SceneObject("Marker") { Transform = { Position = new Vector3(8f, 0f, 0f) } }.Transform;
        // Disabling stops switching, following and mounting together and puts the pet at the
        // marker. Enabling reverses these three and needs no marker.
        manager.EnableAllPets(false, marker);
        Assert.Equal((true, false, true, 8f), (manager.pDisablePetSwitch, manager._FollowAvatar, pet.mMountDisabled, pet.transform.Position.X));
        manager.EnableAllPets(true, null);
        Assert.Equal((false, true, false), (manager.pDisablePetSwitch, manager._FollowAvatar, pet.mMountDisabled));
    }

    [Fact]
    public void Each_pet_portrait_has_its_own_slot()
    {
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        // Asking twice for the same pet must give the same slot, so the call is not a mere
        // counter.
        Assert.Equal((0, 0), (manager.GetCurrentPetImagePosition(), manager.GetCurrentPetImagePosition()));
        // This pet has no slot in its record and gets the next one, 1. The pet after it brings
        // slot 5 along and keeps it.
        SanctuaryManager.pCurPetData = new RaisedPetData { PetTypeID = SanctuaryStage.FOX };
        Assert.Equal(1, manager.GetCurrentPetImagePosition());
        SanctuaryManager.pCurPetData = new RaisedPetData { ImagePosition = 5 };
        Assert.Equal(5, manager.GetCurrentPetImagePosition());

        Listener listener = new SceneObject("Frame").Add<Listener>();
        // The stone has no SanctuaryPet, so no picture can be taken, and the receiver is told
        // about the failure instead of waiting.
        manager.TakePicture(new SceneObject("Stone"), listener.Owner, false);
        Assert.Equal("failed ", listener.Events);
    }

    [Fact]
    public void A_ticket_without_a_price_is_not_offered()
    {
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        // The stage has no answer for the price of the ticket, so the request ends in a message
        // without a Yes button.
        manager.InitNameChange(SanctuaryManager.pCurPetData!, null);
        stage.WaitForResponses();
        UIGenericDB dialog = Finder.OfType<UIGenericDB>()!;
        Assert.Equal((manager._PetNameChange._TicketPurchaseFailedText.GetLocalizedString(), false), (dialog._TxtDialog!.pText, dialog._BtnYes!.pVisible));

        // A player who can't pay for the ticket is not offered one either.
        manager._PetNameChange.mTicketCost = 5;
        // With the price set by hand, the check gets past the missing price and stops at the
        // player's money.
        manager.VerifyFerrunNameChangeTicket();
        dialog = Finder.OfType<UIGenericDB>()!;
        Assert.Equal((manager._PetNameChange._NotEnoughVCashText.GetLocalizedString(), false), (dialog._TxtDialog!.pText, dialog._BtnYes!.pVisible));

        // The message about the ticket replaces the open question about sleeping, which is then closed, too.
        manager.KillGenericDB();
        manager.InitNameChange(SanctuaryManager.pCurPetData!, null);
        Assert.True(manager.DoSleepPrompt(SanctuaryManager.pCurPetInstance!, sleepOnly: true));
        // The answer about the price arrives while the sleep question is open. The avatar must be
        // idle afterwards, since closing the question has to end its pause as well, and the next
        // prompt shows that no trace of it is left.
        stage.WaitForResponses();
        Assert.Equal(("Message", AvatarState.IDLE), (Finder.OfType<UIGenericDB>()!.Name, AvAvatar.pState));
        manager.KillGenericDB();
        Assert.True(manager.DoSleepPrompt(SanctuaryManager.pCurPetInstance!, sleepOnly: true));
        manager.OnSleepDBNo();

        // A player who has gone to another scene in the meantime gets no question.
        manager.InitNameChange(SanctuaryManager.pCurPetData!, null);
        // The level name is static, so it is kept here and put back after the check. Changing it
        // while the request is pending makes the answer arrive in another scene.
        string scene = SanctuaryManager.pLevelName;
        SanctuaryManager.pLevelName = "Elsewhere";
        stage.WaitForResponses();
        Assert.Null(Finder.OfType<UIGenericDB>());
        SanctuaryManager.pLevelName = scene;

        // Naming a new pet is free, even if the player has cancelled a name change before.
        manager.LoadPetNameSelectionScreen();
        // The cancelled change above left its pet behind, and the naming screen has to clear it,
        // or a new pet would be treated as a paid change.
        Assert.Null(manager._PetNameChange.mPetData);
    }

    [Fact]
    public void Logging_out_removes_the_players_pet_data()
    {
        SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryManager.Reset();
        // Removed objects disappear with the next frame. After logging out, the manager counts as
        // ready because there is no pet to wait for, and -1 means no pet type.
        stage.Process.Advance(0.1f);
        Assert.Equal((true, null, -1), (SanctuaryManager.pIsReady, SanctuaryManager.pCurPetData, SanctuaryManager.pCurrentPetType));
        Assert.True(SanctuaryManager.pInstance == null);
    }

    /// <summary>
    /// Stands in for the toolbar and counts the pets announced to it. The message is delivered by
    /// method name, so OnPetReady has to keep its name and parameter.
    /// </summary>
    private sealed class Bar : Component
    {
        public int Pets { get; private set; }

        public void OnPetReady(SanctuaryPet pet) => Pets++;
    }

    [Fact]
    public void An_inactive_receiver_gets_the_message_about_a_pet_and_keeps_its_own_state()
    {
        // The receiver is inactive itself, yet it must get the message and be inactive again
        // afterwards.
        Listener listener = new SceneObject("Receiver") { IsActive = false }.Add<Listener>();
        LoadMissingPet();
        Assert.Equal(("pet failed ", false), (listener.Events, listener.Owner.IsActive));

        var parent = new SceneObject("Closed panel") { IsActive = false };
        // Now the receiver is active itself, but its parent is not. Delivering the message must
        // not switch off the receiver's own flag.
        listener.Owner.IsActive = true;
        listener.Transform.SetParent(parent.Transform);
        LoadMissingPet();
        Assert.True(listener.Owner.IsActive);

        // A blank record names no model, so loading fails at once and the receiver is told without
        // any wait for responses.
        void LoadMissingPet() =>
            new SanctuaryPetItemData(new RaisedPetData(), Vector3.Zero, Quaternion.Identity, listener.Owner, "", poolFerruns: false).LoadResource();
    }

    /// <summary>
    /// Adds each message to one text, so a test can compare the order and the number of messages
    /// together. Every entry ends with a space, which the expected texts have to include.
    /// </summary>
    private sealed class Listener : Component
    {
        public string Events { get; private set; } = "";

        public void OnPetReloaded(bool hasPet) => Events += $"reloaded {hasPet} ";

        public void OnPetPictureDoneFailed() => Events += "failed ";

        public void OnPetFailed() => Events += "pet failed ";
    }
}
