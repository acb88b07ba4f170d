/*
 * Plays the care of a pet in the valley through the real interface, against a backend whose
 * database and faults the tests control. The constructor creates the pet Ember, stocks the
 * inventory and enters the valley, so each test starts with a pet beside the figure. Most tests
 * open the bar, tap a button or call PetCare directly, wait for a condition, and then compare
 * meters, skills or counts. Counts are read from two sides: CountOnServer asks the database, while
 * CountAvailable is what the game has left after reservations.
 */
using Backend.Faults;
using Brindlemoor.Items;
using Brindlemoor.Sanctuary;
using Veltrix.Pet;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The player feeds, dresses and plays with the pet in the valley, using the bar that opens with a tap on the pet.</summary>
public sealed class PetCareTests : IDisposable
{
    /// <summary>
    /// FOX is a pet type, the others are item IDs. Prepare gives the player all of these items but
    /// BRUSH, so tests that need an owned brush add it themselves.
    /// </summary>
    private const int FOX = 11, SEEDS = 19201, FISH = 19211, BALL = 19221, ROPE = 19222, BRUSH = 19223, CAP = 19231;

    private readonly HubStage stage = new(canRestart: true, isDeveloper: true);

    public PetCareTests()
    {
        // The test runner can't dispose of an object whose constructor has thrown, so the stage
        // must be released here.
        try
        {
            Prepare();
        }
        catch
        {
            stage.Dispose();
            throw;
        }
    }

    /// <summary>
    /// Looked up at each use, because reloading the pet, changing the scene or restarting the game
    /// can replace the instance. It needs a pet in the current scene.
    /// </summary>
    private static SanctuaryPet Pet => SanctuaryManager.pCurPetInstance!;

    private static PetCare Care => Finder.OfType<PetCare>()!;

    private static CareBar Bar => Finder.OfType<CareBar>()!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_screen_of_colours_can_be_closed_in_the_frame_in_which_it_opens()
    {
        OpenCareBar();
        Color[] colors = GetColors();
        SanctuaryManager.pInstance!.LoadPetCustomizationScreen("");
        Run.WaitUntil(static () => Finder.OfType<UiPetLooks>() != null);
        // A copy, because the first one may have existed for a frame already.
        UiPetLooks screen = EngineObject.Instantiate(Finder.OfType<UiPetLooks>()!.Owner).Get<UiPetLooks>()!;
        // The three events are sent directly and without a wait in between, so the copy is pressed
        // before the game gets another frame.
        UIButton closeButton = screen._CloseButton;
        var press = new PointerEvent { PointerId = -1 };
        closeButton.OnPointerDown(press);
        closeButton.OnPointerUp(press);
        closeButton.OnPointerClick(press);
        // The variable is never assigned again, so this becomes true only because a destroyed
        // engine object compares equal to null.
        Run.WaitUntil(() => screen == null);
        Assert.Equal(colors, GetColors());
        Assert.Empty(Run.Errors);

        static Color[] GetColors() => Array.ConvertAll([0, 1, 2], static part => Pet.pData!.GetColor(part));
    }

    [Fact]
    public void A_tap_on_the_pet_opens_the_bar_and_food_is_used_up_once()
    {
        OpenCareBar();
        int before = CountOnServer(SEEDS);
        // Sets a known starting point: one portion must lift the meter from 40 to between 58 and
        // 60.
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 40f, forceUpdate: true);
        Run.Tap("CareFeed");
        SceneObject seeds = FindOnShelf(SEEDS);
        Run.Hand.Tap(seeds);
        // The second tap comes while the first portion is still being handled, and must not use up
        // another one.
        Run.Hand.Tap(seeds);
        Run.WaitUntil(() => CountOnServer(SEEDS) == before - 1);
        // A second portion wrongly taken would reach the server within this time. With 5 seeds
        // before, both counts must be 4, not 3.
        Run.Hand.Wait(4f);
        Assert.Equal((before - 1, before - 1), (CountOnServer(SEEDS), CountAvailable(SEEDS)));
        Assert.InRange(Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 58f, 60f);
        Assert.Equal(1f, Pet.GetSkillLevel(PetSkills.EAT));

        // Only one meal a day gives the pet points towards its next rank.
        Care.Feed(Find(SEEDS));
        // The second meal is taken from the inventory like the first, but the points must stay at
        // 10 and the bar at 0.2.
        Run.WaitUntil(() => CountOnServer(SEEDS) == before - 2);
        Run.Hand.Wait(2f);
        Assert.Equal((10, "0.2"), (PetRankData.GetUserAchievementInfo(Pet.pData)?.AchievementPointTotal, GetProgress("FerrunXpMeter")));
    }

    [Fact]
    public void The_players_switch_for_sounds_silences_the_pet()
    {
        EngineObject.Instantiate(Run.Game.Assets.LoadBuiltIn<SceneObject>("PfGameSettings")!);
        Run.Hand.Wait(0.1f);
        // Makes sure that the pet can be heard beforehand, so that the silence below comes from
        // the switch.
        Assert.False(Pet.Get<AudioSource>()!.IsMuted);
        SoundChannel.pTurnOffSoundGroup = true;
        Assert.True(Pet.Get<AudioSource>()!.IsMuted);
    }

    [Fact]
    public void Food_eaten_while_the_services_fail_is_counted_right_after_a_restart()
    {
        OpenCareBar();
        // A full pet refuses food, so the meter starts almost empty to leave room for all the
        // fish.
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 1f, forceUpdate: true);
        // The low meter must reach the server before saving starts to fail, because the restarted
        // game takes the pet from there. The wait below gives it time.
        Pet.pData!.SaveData();
        Run.Hand.Wait(3f);
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetUserAchievementAndGetReward"));
        int fishBefore = CountAvailable(FISH);
        // Feeds one fish at a time and waits until the game counts it as gone; with 3 fish, the
        // available number goes 2, 1, 0.
        for (int remaining = fishBefore; remaining > 0; remaining--)
        {
            Care.Feed(Find(FISH));
            Run.WaitUntil(() => CountAvailable(FISH) == remaining - 1);
        }
        // The server still has all the fish, since the meals are only reserved in the game. No
        // message may bother the player about it.
        Assert.Equal(fishBefore, CountOnServer(FISH));
        Assert.True(Finder.OfType<UIGenericDB>() == null);

        // The first meal is stored and sent again until the server confirms it; the others are undone.
        stage.Restart();
        // Only one meal survives the restart, so 3 fish become 2 on the server, and later in the
        // game.
        Run.WaitUntil(() => CountOnServer(FISH) == fishBefore - 1);
        EnterValley();
        Run.WaitUntil(() => CountAvailable(FISH) == fishBefore - 1);
        // One fish on top of the stored value of 1 gives about 40; more would mean that undone
        // meals had been counted, too.
        Assert.InRange(Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 35f, 42f);
    }

    /// <summary>Otherwise the figure would walk on behind the bar, and the camera would follow it on its arrival.</summary>
    [Fact]
    public void The_care_bar_stops_a_walking_figure_but_not_a_sliding_one()
    {
        AvatarController figure = AvAvatar.pObject!.Get<AvatarController>()!;
        // The figure can be sent walking in two ways, by a click on the signpost and by the button
        // to the gate; both must stop.
        foreach (Action startWalk in (Action[])[static () => Finder.OfType<Signpost>()!.ProcessMouseUp(), () => Run.Tap("ToGate")])
        {
            AvAvatar.TeleportTo(new Vector3(0f, 0.2f, -5f));
            Run.Hand.Wait(1.5f);
            startWalk();
            // The figure must be on its way, but not yet there, when the bar opens.
            Run.Hand.Wait(0.3f);
            Bar.OnActivate();
            Run.Hand.Wait(0.3f);
            // Taken shortly after the bar has opened, so that the last step of the figure doesn't
            // count. In the next 2 seconds it may move less than about 5 cm, as the distance is
            // rounded to one decimal.
            Vector3 position = AvAvatar.position;
            Run.Hand.Wait(2f);
            Assert.Equal((true, 0f), (Bar.pVisible, MathF.Round(Vector3.Distance(position, AvAvatar.position), 1)));
            Run.Tap("CareBar/Panel/Close");
            // After closing, the keys must move the figure again: at least 0.5 m shows that
            // control is back, and at most 2.5 m that it doesn't rush on to its old goal.
            Run.Hand.HeldKeys.Add(KeyCode.W);
            Run.Hand.Wait(0.5f);
            Run.Hand.HeldKeys.Clear();
            Assert.InRange(Vector3.Distance(position, AvAvatar.position), 0.5f, 2.5f);
        }

        // The player may go down the slide while the pet is fetching the ball.
        Bar.OnActivate();
        Run.Hand.Wait(0.3f);
        Run.Tap("CareBall");
        Run.WaitUntil(static () => Care.pIsFetching);
        AvAvatar.TeleportTo(Finder.ByName("SlideStart")!.Transform.Position);
        Run.WaitUntil(() => figure.pState == AvatarState.SLIDING);
        // Ends the fetching first, so that the slide alone can be the reason why the bar stays
        // closed.
        Care.EndGames();
        Bar.OnActivate();
        Run.Hand.Wait(0.5f);
        Assert.Equal((AvatarState.SLIDING, false), (figure.pState, Bar.pVisible));
        // The attempt to open the bar must neither interrupt the slide nor leave the input
        // disabled after it.
        Run.WaitUntil(() => figure.pState == AvatarState.IDLE);
        Assert.True(AvAvatar.pInputEnabled);
    }

    [Fact]
    public void Escape_closes_the_shelf_and_the_bar_before_it_leads_out_of_the_valley()
    {
        OpenCareBar();
        Run.Tap("CareFeed");
        // The first Escape closes the shelf and leaves the bar open, the second closes the bar.
        // Neither may start to load a scene; only the third one below does.
        foreach (bool isOpen in (bool[])[true, false])
        {
            Run.Hand.Type("", KeyCode.Escape);
            Run.Hand.Wait(0.5f);
            Assert.Equal((isOpen, false), (Bar.pVisible, ResourceManager.pLevelLoading));
        }
        Run.Hand.Type("", KeyCode.Escape);
        Run.WaitUntil(() => Run.IsSceneReady("Hub"));
    }

    [Fact]
    public void The_camera_sees_the_pet_wherever_it_stands()
    {
        foreach (Vector3 position in (Vector3[])[new(0f, 0.2f, 16.8f), new(-13f, 5.5f, 27f), new(1.5f, 0.2f, -16f)])
        {
            AvAvatar.TeleportTo(position);
            Run.Hand.Wait(3f);
            Bar.OnActivate();
            Run.Hand.Wait(1.5f);
            Vector3 head = Pet.transform.Position + new Vector3(0f, 0.4f, 0f), eye = AvAvatar.pAvatarCam!.Transform.Position;
            // Casts a ray from a point 0.4 m above the pet's position to the camera, and no
            // further, so that things behind the camera don't count as hiding the pet.
            bool isHidden = Run.Game.Colliders.Cast(
                new Ray(head, Vector3.Normalize(eye - head)), out RayHit hit, Vector3.Distance(head, eye), Utilities.GetGroundRayCheckLayers());
            Assert.False(isHidden, $"{hit.Collider} hides it at {head}.");
            Run.Tap("CareBar/Panel/Close");
        }

        // The camera follows a pet that is still on its way to the player.
        AvAvatar.TeleportTo(new Vector3(0f, 0.2f, -5f));
        Run.Hand.Wait(3f);
        Bar.OnActivate();
        Run.Hand.Wait(0.5f);
        (Vector3 start, float distance) = (Pet.transform.Position, GetCameraDistance());
        // Moves the figure 4 m further while the bar is open, so that the pet has to walk after
        // it.
        AvAvatar.TeleportTo(new Vector3(0f, 0.2f, -9f));
        Run.Hand.Wait(4f);
        // Without this, a pet that hadn't moved would pass the comparison of distances below.
        Assert.True(Vector3.Distance(start, Pet.transform.Position) > 1f);
        // The last argument is a tolerance: the camera may be up to 0.3 m nearer or further than
        // before.
        Assert.Equal(distance, GetCameraDistance(), 0.3f);

        static float GetCameraDistance() => Vector3.Distance(Pet.transform.Position, AvAvatar.pAvatarCam!.Transform.Position);
    }

    /// <summary>Otherwise a brush would float beside the pet, or it would stand there with a rope, and the player couldn't reach either.</summary>
    [Fact]
    public void A_toy_that_loads_after_the_bar_was_closed_does_not_appear()
    {
        // Prepare doesn't hand out a brush, and without one the button would lead to the shop
        // instead of the toy.
        CommonInventoryData.pInstance.AddItem(BRUSH, updateServer: true, inQuantity: 1);
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "data/petthings"));
        foreach (string button in (string[])["CareRope", "CareBrush"])
        {
            // Both toys come from the delayed bundle. If it stayed in the cache after the first
            // round, the second toy would appear at once and the case wouldn't be tested.
            Run.Game.BundleCache.Clear();
            OpenCareBar();
            Run.Tap(button);
            Run.Tap("CareBar/Panel/Close");
            // Long enough for the delayed bundle to arrive after the bar was closed.
            Run.Hand.Wait(15f);
            Assert.True(Finder.OfType<PetBrush>() == null && Finder.ByName("Grip") == null, button);
        }
    }

    [Fact]
    public void The_pet_refuses_food_when_full_and_games_when_angry()
    {
        OpenCareBar();
        string lastMessage = "";
        // Catches what the pet says, so that the test can wait for a refusal by its wording.
        Care.pOnMessage = text => lastMessage = text;
        Care.Feed(Find(SEEDS));
        Run.WaitUntil(static () => Pet.HasMood(Character_Mood.full));
        int remaining = CountAvailable(SEEDS);
        Care.Feed(Find(SEEDS));
        Run.WaitUntil(() => lastMessage.Contains("full", StringComparison.Ordinal));
        // Time in which a portion wrongly taken would disappear from the count.
        Run.Hand.Wait(4f);
        Assert.Equal(remaining, CountAvailable(SEEDS));

        // Low happiness makes the pet grumpy, and energy of 60 ends the full mood left over from
        // the meal, so that only the bad mood can be the cause of the refusals.
        Pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, 5f, forceUpdate: true);
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 60f, forceUpdate: true);
        foreach (Action play in (Action[])[static () => Care.PullRope(Find(ROPE)), static () => Care.ThrowBall(Find(BALL)), Care.BreatheFire])
        {
            // Cleared before each game, or the refusal of the previous one would satisfy the wait.
            lastMessage = "";
            play();
            Run.WaitUntil(() => lastMessage.Contains("grumpy", StringComparison.Ordinal));
            Run.Hand.Wait(3f);
        }
        // Compared as whole numbers: three refused games must not have cost any energy.
        Assert.Equal(60f, Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 0);
        Assert.False(Pet.HasMood(Character_Mood.full));
    }

    [Fact]
    public void The_first_tutorial_points_at_the_energy_meter()
    {
        // EnterValley marked this tutorial as completed, so it must be reset and the scene loaded
        // again before it appears.
        UserState.ResetTutorial("PetMeters");
        ResourceManager.LoadLevel("Sanctuary");
        Run.WaitUntil(static () => Finder.ByName("BtnHelpNext") != null, seconds: 40f);
        // The pointer belongs to the second page only: hidden on the first, visible after one tap,
        // and hidden again after the next.
        Assert.False(IsPointedAt());
        Run.Tap("BtnHelpNext");
        Run.SaveScreenshot("corner energy");
        Assert.True(IsPointedAt());
        Run.Tap("BtnHelpNext");
        Assert.False(IsPointedAt());

        static bool IsPointedAt() => SanctuaryManager.pInstance!.pPetMeter!.FindWidget("AniPointer")!.pVisible;
    }

    [Fact]
    public void The_ride_tutorial_appears_after_the_first_one_was_completed()
    {
        // Prepare creates a BABY; the tutorial appears once the pet is a TEEN.
        Pet.pData!.SetState(RaisedPetStage.TEEN);
        Run.WaitUntil(static () => SanctuaryManager.pInstance!._MountTutorial != null, seconds: 10f);
        for (int step = 0; step < 3; step++)
        {
            Run.Tap("BtnHelpNext");
            Run.SaveScreenshot($"ride tutorial {step}");
        }
        Run.WaitUntil(static () => SanctuaryManager.pInstance!._MountTutorial == null);
        // Shows that the controls work again after the last page: the jump must take the figure
        // off the ground.
        Run.Tap("Jump");
        Assert.Equal(AvatarState.FALLING, AvAvatar.pState);
        Assert.Empty(Run.Errors);
    }

    [Fact]
    public void A_sleeping_pet_can_not_be_ridden()
    {
        // The pet is still a BABY. With the age limit at 0, sleep is the only thing left that can
        // prevent the ride.
        Pet.pTypeInfo!._MinAgeToMount = 0;
        Pet.DoSleep();
        PressMount();
        Assert.False(Pet.pIsMounted);
        Pet.DoWakeUp();
        // The same key press must work now, which shows that the first one failed because of the
        // sleep and not because of the key.
        PressMount();
        Assert.True(Pet.pIsMounted);

        void PressMount()
        {
            Run.Hand.HeldKeys.Add(KeyCode.M);
            Run.Hand.Wait(0.3f);
            // The key is released before the second wait, so that holding it can't trigger
            // mounting and dismounting in turn.
            Run.Hand.HeldKeys.Clear();
            Run.Hand.Wait(0.5f);
        }
    }

    [Fact]
    public void A_stick_costs_nothing_and_is_gnawed_to_crumbs()
    {
        OpenCareBar();
        // Starting from 50, the stick must bring the happiness to 65.
        Pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, 50f, forceUpdate: true);
        Run.SaveScreenshot("care bar");
        Run.Tap("CareStick");
        Run.WaitUntil(static () => Finder.ByName("ToyStick") != null);
        Run.SaveScreenshot("stick", 0.4f);
        Run.WaitUntil(static () => Finder.ByName("ToyStick") == null);
        Run.SaveScreenshot("crumbs", 0.2f);
        Assert.Equal(65f, Pet.GetMeterValue(SanctuaryPetMeterType.HAPPINESS), 0);
        // The game counts once as practice, and the pet returns to its normal state instead of
        // staying in the game.
        Assert.Equal((1f, AISanctuaryPetFSM.NORMAL), (Pet.GetSkillLevel(PetSkills.PLAY), Pet.AIActor!._State));
    }

    [Fact]
    public void The_pet_enjoys_the_brush_the_rope_and_its_fire()
    {
        CommonInventoryData.pInstance.AddItem(BRUSH, updateServer: true, inQuantity: 1);
        OpenCareBar();
        string lastMessage = "";
        Care.pOnMessage = text => lastMessage = text;
        // Set once for all four games, which together must use up 16 to 17 of the 50 points.
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 50f, forceUpdate: true);
        Play("CareBrush", "Ember shines like a star.", 65f, static () => Pet.FindBoneTransform(Pet._Bone_Hip)!);
        Play("CareRope", "Ember has won. It always does.", 70f, static () => Finder.ByName("Grip")!.Transform);
        // The first attempt yields only smoke and the second one fire. Both give the same
        // happiness, and each raises the skill by 1, hence the 2 below.
        Play("CareFire", "Only smoke so far. Fire takes practice!", 55f);
        Play("CareFire", "Ember is proud of its fire.", 55f);
        Assert.Equal(2f, Pet.GetSkillLevel(PetSkills.FIRE));
        Assert.InRange(Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 33f, 34f);

        void Play(string button, string message, float happiness, Func<Transform>? findHandle = null)
        {
            // Each game starts at 50 again, so the expected value is 50 plus its own gain, such as
            // 70 for the rope.
            Pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, 50f, forceUpdate: true);
            lastMessage = "";
            Run.Tap(button);
            if (findHandle is not null)
            {
                // Brush and rope speak up first when they are ready. The handle is looked up only
                // after that, because the grip of the rope doesn't exist before.
                Run.WaitUntil(() => lastMessage.Length > 0);
                Run.Hand.Wait(1f);
                // The hand works in screen coordinates, so the handle's place in the world is
                // projected through the main camera. The button then stays pressed for the time of
                // the game.
                Run.Hand.Press(Camera.Main!.WorldToScreen(findHandle().Position).AsVector2());
                Run.Hand.Wait(3.5f);
                Run.SaveScreenshot(button);
                Run.Hand.Release();
            }
            Run.WaitUntil(() => lastMessage == message, lastMessage);
            Assert.Equal(happiness, Pet.GetMeterValue(SanctuaryPetMeterType.HAPPINESS), 0);
        }
    }

    [Fact]
    public void The_pet_fetches_the_ball_and_a_new_game_ends_the_previous_one()
    {
        OpenCareBar();
        Run.Tap("CareRope");
        Run.WaitUntil(static () => Finder.ByName("Grip") != null);
        Run.Tap("CareBall");
        Run.WaitUntil(static () => Care.pIsFetching);
        // Starting the ball must have removed the rope, without the player closing it.
        Assert.True(Finder.ByName("Grip") == null);
        // The pet carries the ball in its mouth.
        Run.WaitUntil(static () => Finder.OfType<ThrownBall>()!.GetAbove<SanctuaryPet>() == Pet, seconds: 40f);
        // The game ends only when the pet has brought the ball back; until then neither the skill
        // nor the state is final.
        Run.WaitUntil(static () => !Care.pIsFetching, seconds: 40f);
        Assert.Equal(1f, Pet.GetSkillLevel(PetSkills.PLAY));
        Assert.Equal(AISanctuaryPetFSM.NORMAL, Pet.AIActor!._State);

        // Leaving in the middle of a game removes the ball.
        Run.Tap("CareBall");
        Run.WaitUntil(static () => Care.pIsFetching);
        ResourceManager.LoadLevel("Hub");
        Run.WaitUntil(() => Run.IsSceneReady("Hub"));
        Assert.True(Finder.OfType<ThrownBall>() == null && Finder.ByName("FetchBall") == null);
    }

    [Fact]
    public void The_pet_wears_an_owned_item_until_it_is_taken_off()
    {
        OpenCareBar();
        Run.Tap("CareDress");
        Run.Hand.Tap(FindOnShelf(CAP));
        Run.WaitUntil(static () => Pet.GetAccessoryObject(RaisedPetAccType.Hat) != null);
        Assert.True(FindOnShelf(CAP).Get<CareItemButton>()!._Worn.IsActive);
        // The same button takes the cap off again, and the mark on the shelf has to follow what
        // the pet wears.
        Run.Hand.Tap(FindOnShelf(CAP));
        Run.WaitUntil(static () => Pet.GetAccessoryObject(RaisedPetAccType.Hat) == null);
        Assert.False(FindOnShelf(CAP).Get<CareItemButton>()!._Worn.IsActive);
    }

    /// <summary>With a price on it, the player would pay again.</summary>
    [Fact]
    public void Food_whose_purchase_response_was_lost_appears_as_owned()
    {
        OpenCareBar();
        Run.Tap("CareFeed");
        // Picks the first thing on the shelf that the player would have to buy, whatever its ID.
        int food = Finder.AllOfType<CareItemButton>().First(static thing => !thing.pIsOwned).pItem.ItemID;
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        Run.Hand.Tap(FindOnShelf(food));
        Run.Hand.Tap(stage.WaitFor<UiBuyPopup>()._BuyWidget);
        Run.Tap("Yes");
        // The message must be in front and its button visible, or the tap on OK below could come
        // too early.
        Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB message && message._BtnOK!.pVisible);
        // The connection works again before the message is closed, so that the game can learn from
        // the server what the player owns.
        Run.Backend.Faults.Clear();
        Run.Tap("OK");
        Run.WaitUntil(() => FindOnShelf(food).Get<CareItemButton>()!.pIsOwned, seconds: 10f);
    }

    [Fact]
    public void Things_missing_from_the_shop_are_reported_when_they_are_needed()
    {
        Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetStore"));
        OpenCareBar();
        Run.Hand.Wait(3f);
        // Opening the bar needs nothing from the shop yet, so the failure must stay silent here.
        Assert.Null(Finder.OfType<UIGenericDB>());
        // The player doesn't own a brush in this test, so this button needs the shop and must ask.
        Run.Tap("CareBrush");
        stage.WaitFor<UIGenericDB>();
        Run.Tap("No");
        Run.Tap("CareFeed");
        UIGenericDB question = stage.WaitFor<UIGenericDB>();
        Run.SaveScreenshot("pet food without the shop");
        // Without the shop, the shelf still offers the food that the player has, but nothing for
        // sale.
        Assert.All(Finder.AllOfType<CareItemButton>(), static thing => Assert.True(thing.pIsOwned));
        // The question returns if the shop is still missing.
        Run.Tap("Yes");
        // Waits until the old question is gone; otherwise the next line would find that one and
        // not the new one.
        Run.WaitUntil(() => question == null);
        stage.WaitFor<UIGenericDB>();
        Run.Backend.Faults.Clear();
        Run.Tap("Yes");
        Run.WaitUntil(static () => Finder.AllOfType<CareItemButton>().Any(static thing => !thing.pIsOwned));
        Assert.True(FindOnShelf(SEEDS).Get<CareItemButton>()!.pIsOwned);
    }

    [Fact]
    public void The_portrait_is_taken_once_after_all_clothes_have_loaded_or_failed()
    {
        RaisedPetData data = Pet.pData!;
        // Three clothes cover the three outcomes: the cap loads normally, the saddle fails and the
        // coat arrives late.
        data.SetAccessory(RaisedPetAccType.Hat, "RS_DATA/petthings/PfPetCap", "", CAP);
        data.SetAccessory(RaisedPetAccType.Saddle, "RS_DATA/petsaddles/SaddleWillow", "", 0);
        data.SetAccessory(RaisedPetAccType.Materials, "RS_DATA/petskins/PfStripedCoat", "", 0);
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/petsaddles"));
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "data/petskins"));
        UIWidget portrait = SanctuaryManager.pInstance!.pPetMeter!.FindWidget("FerrunPic")!;
        HashSet<Texture> pictures = [portrait.pTexture!];
        SanctuaryManager.pInstance.ReloadPet(resetFollowFlag: true, null);
        // Add returns false for a picture already known, so each check also records a new one. The
        // wait lasts until the late coat is on the pet and the portrait shows a recorded picture.
        Run.WaitUntil(() => !pictures.Add(portrait.pTexture!) && Pet != null && Pet.GetAccessoryObject(RaisedPetAccType.Materials) != null, seconds: 40f);
        float endTime = Run.Game.Time.RealSecondsSinceStart + 2f;
        // Keeps recording for 2 more seconds. Add must stand before the time check, since && would
        // otherwise skip it until the time is over.
        Run.WaitUntil(() => !pictures.Add(portrait.pTexture!) && Run.Game.Time.RealSecondsSinceStart > endTime);
        // The old portrait and a single new one; a picture taken for each piece of clothing would
        // give more.
        Assert.Equal(2, pictures.Count);
    }

    [Fact]
    public void The_pet_crosses_the_brook_on_the_stones()
    {
        AvAvatar.TeleportTo(new Vector3(20f, 0.2f, 18.5f));
        Run.Hand.Wait(6f);
        AvAvatar.TeleportTo(new Vector3(29f, 0.2f, 18.5f));
        // Stops on success as well as on failure: the pet is either across, beyond X 27.5, or has
        // sunk into the brook, below Y -0.2. The assertion then tells the two apart.
        Run.WaitUntil(static () => Pet.transform.Position.X > 27.5f || Pet.transform.Position.Y < -0.2f, seconds: 15f);
        Assert.True(Pet.transform.Position.X > 27.5f);
    }

    /// <summary>A pet that stayed a few steps behind would be outside the picture.</summary>
    [Fact]
    public void The_pet_follows_to_the_players_side()
    {
        Vector3 startPosition = AvAvatar.position;
        // Moves the figure 0.9 m every quarter of a second, about 3.6 m/s and 9.9 m in all, as if
        // it were walking.
        for (int i = 0; i < 12; i++)
        {
            AvAvatar.position = startPosition + new Vector3(0f, 0f, 0.9f * i);
            Run.Hand.Wait(0.25f);
        }
        Run.Hand.Wait(3f);
        Assert.InRange(Vector3.Distance(Pet.transform.Position, AvAvatar.position), 1f, 2f);
    }

    [Fact]
    public void The_pet_stands_still_while_the_player_does()
    {
        Vector3 fireflies = Finder.ByName("Fireflies")!.Transform.Position;
        foreach (float distance in new[] { 3f, 3.6f, 5f })
        {
            // The factors 0.93 and 0.36 form a direction of length about 1, so the figure stands
            // at nearly the given distance from the fireflies.
            AvAvatar.TeleportTo(fireflies + new Vector3(distance * 0.93f, 0.2f, distance * 0.36f));
            AssertStandsStill(distance + " m from the fireflies");
        }
        AvAvatar.TeleportTo(new Vector3(0f, 0.2f, 15f));
        // A fixed direction makes the W key lead to the wall; after a teleport the figure could
        // face anywhere.
        AvAvatar.pObject!.Transform.Rotation = Quaternion.Identity;
        Run.Hand.HeldKeys.Add(KeyCode.W);
        Run.WaitUntil(static () => AvAvatar.pSubState == AvatarSubState.WALLCLIMB && AvAvatar.position.Y > 2.5f);
        Run.Hand.HeldKeys.Clear();
        AssertStandsStill("below the wall");

        void AssertStandsStill(string where)
        {
            // The pet may still walk up to the player at first; only what follows counts.
            Run.Hand.Wait(7f);
            float distance = 0f, walkSeconds = 0f;
            // Adds up 20 short stretches over 4 seconds. A pet that paced to and fro would end
            // near its starting point, and a single measurement would miss it.
            for (int i = 0; i < 20; i++)
            {
                Vector3 before = Pet.transform.Position;
                Run.Hand.Wait(0.2f);
                distance += Vector3.Distance(before, Pet.transform.Position);
                // Also catches a pet that walks on the spot: two samples make 0.4 s and pass,
                // three make 0.6 s and fail.
                walkSeconds += Pet.animation!["Walk"]!.IsPlaying || Pet.animation["Run"]!.IsPlaying ? 0.2f : 0f;
            }
            Assert.True(distance < 0.5f && walkSeconds < 0.5f, $"{where}: {distance} m, {walkSeconds} s");
        }
    }

    [Fact]
    public void The_pet_follows_over_long_distances()
    {
        // This is too far for the pet to walk, and the player moves on as soon as it has arrived.
        AvAvatar.TeleportTo(new Vector3(0f, 9.3f, 33f));
        Run.WaitUntil(IsNear);
        AvAvatar.TeleportTo(new Vector3(0f, 9.3f, 24f));
        Run.WaitUntil(IsNear);

        Run.Hand.Wait(1f);
        Pet.AIActor!.PlayCustomAnim("Refuse", ClipWrap.Once, 0);
        Run.Hand.Wait(0.8f);
        // Full weight after 0.8 s means that following the player doesn't blend another animation
        // over this one.
        Assert.Equal(1f, Pet.animation!["Refuse"]!.Weight);

        Vector3 fireflies = Finder.ByName("Fireflies")!.Transform.Position;
        AvAvatar.TeleportTo(fireflies + new Vector3(0f, 0.2f, -2f));
        Run.WaitUntil(() => Vector3.Distance(Pet.transform.Position, fireflies) < 1f, seconds: 30f);

        static bool IsNear() => Vector3.Distance(Pet.transform.Position, AvAvatar.position) < 4.5f;
    }

    /// <summary>
    /// The invariant culture keeps the decimal point, so that a test can expect "0.2" under any
    /// system language.
    /// </summary>
    private static string GetProgress(string bar) =>
        ((UIProgressBar)SanctuaryManager.pInstance!.pPetMeter!.FindWidget(bar)!).pProgress.ToString("0.##", System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>
    /// Subtracts the items reserved for meals not yet confirmed: 3 fish with 1 reserved give 2.
    /// Before the inventory is ready it returns -1, which no wait for a real count can mistake for
    /// an empty stock.
    /// </summary>
    private static int CountAvailable(int item) =>
        CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.GetQuantity(item) - RaisedPetData.CountReservedItems(item) : -1;

    /// <summary>
    /// The player must have the item in the inventory, or there is no entry to read.
    /// </summary>
    private static ItemData Find(int item) => CommonInventoryData.pInstance.FindItem(item)!.Item;

    /// <summary>
    /// Requires an open shelf with exactly one button for the item; Single throws if there is none
    /// or more than one.
    /// </summary>
    private static SceneObject FindOnShelf(int item) => Finder.AllOfType<CareItemButton>().Single(thing => thing.pItem.ItemID == item).Owner;

    /// <summary>
    /// Reads the database directly, past anything the game remembers. The sum over no rows is NULL,
    /// which coalesce turns into 0.
    /// </summary>
    private int CountOnServer(int item) =>
        Run.Backend.State.QueryValue<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE user = {UserInfo.pInstance!.UserID} AND item = {item}");

    private void Prepare()
    {
        RaisedPetData? createdPet = null;
        var cub = new RaisedPetData
        {
            Name = "Ember",
            GrowthState = new RaisedPetGrowthState { GrowthStateID = (int)RaisedPetStage.BABY, Name = nameof(RaisedPetStage.BABY), PetTypeID = FOX },
        };
        cub.SetState(RaisedPetStage.BABY);
        cub.Geometry = "RS_DATA/petfox/PfFoxBabyM";
        cub.Gender = Gender.Male;
        RaisedPetData.CreateNewPet(FOX, setAsSelectedPet: true, unselectOtherPets: true, cub, null, (_, pet, _) => createdPet = pet, null);
        // The pet must exist before the valley is loaded, because EnterValley waits for it to
        // appear there.
        stage.Run.WaitUntil(() => createdPet is not null);
        foreach ((int item, int count) in new[] { (SEEDS, 5), (FISH, 3), (BALL, 1), (ROPE, 1), (CAP, 1) })
        {
            CommonInventoryData.pInstance.AddItem(item, updateServer: true, inQuantity: count);
        }
        CommonInventoryData.pInstance.Save();
        // Waits for the cap, the last item added, to arrive both in the game and on the server, so
        // that tests start with equal counts.
        stage.Run.WaitUntil(() => CountAvailable(CAP) == 1 && CountOnServer(CAP) == 1);
        EnterValley();
    }

    private void EnterValley()
    {
        // Without this, the first tutorial would open in the valley and get in the way of the
        // tests.
        UserState.AddTutorial("PetMeters");
        ResourceManager.LoadLevel("Sanctuary");
        // The pet can appear later than the scene, so both are awaited.
        Run.WaitUntil(() => Run.IsSceneReady("Sanctuary") && SanctuaryManager.pCurPetInstance != null);
        Run.Hand.Wait(2f);
    }

    private void OpenCareBar()
    {
        Camera camera = Camera.Main!;
        // Aims a little above the pet's position, so that the tap hits its body. The pet must be
        // in the main camera's view.
        Run.Hand.Tap(camera.WorldToScreen(Pet.transform.Position + (Vector3.UnitY * 0.3f)).AsVector2());
        Run.WaitUntil(static () => Bar.pVisible);
        Run.Hand.Wait(1f);
    }
}
