using Backend.Faults;
using Brindlemoor.Sanctuary;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player feeds the pet in the valley, plays with it and dresses it, by the bar that a tap on it opens.</summary>
public sealed class PetCareTests : IDisposable
{
    private const int FOX = 11, SEEDS = 19201, FISH = 19211, BALL = 19221, ROPE = 19222, CAP = 19231;

    private readonly HubStage stage = new(canRestart: true, isDeveloper: true);

    public PetCareTests()
    {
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

    private static SanctuaryPet Pet => SanctuaryManager.pCurPetInstance!;

    private static PetCare Care => Finder.OfType<PetCare>()!;

    private static CareBar Bar => Finder.OfType<CareBar>()!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_tap_on_the_pet_opens_the_bar_and_food_is_used_up_once()
    {
        Open();
        int before = CountThere(SEEDS);
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 40f, forceUpdate: true);
        Run.Tap("CareFeed");
        SceneObject seeds = FindThing(SEEDS);
        Run.Hand.Tap(seeds);
        Run.Hand.Tap(seeds);
        Run.PlayUntil(() => CountThere(SEEDS) == before - 1, "the end of the meal");
        Run.Hand.Wait(4f);
        Assert.Equal((before - 1, before - 1), (CountThere(SEEDS), PetBasketCount(SEEDS)));
        Assert.InRange(Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 58f, 60f);
        Assert.Equal(1f, Pet.GetSkillLevel(PetSkills.EAT));

        // A meal a day helps it to its next rank.
        Care.Feed(Find(SEEDS));
        Run.PlayUntil(() => CountThere(SEEDS) == before - 2, "the end of the next meal");
        Run.Hand.Wait(2f);
        Assert.Equal((10, "0.2"), (PetRankData.GetUserAchievementInfo(Pet.pData)?.AchievementPointTotal, GetProgress("FerrunXpMeter")));
    }

    [Fact]
    public void Without_services_it_gets_no_more_than_there_is_and_after_a_crash_all_fits_together()
    {
        Open();
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 1f, forceUpdate: true);
        Pet.pData!.SaveData();
        Run.Hand.Wait(3f);
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetRaisedPet"));
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetUserAchievementAndGetReward"));
        int all = PetBasketCount(FISH);
        for (int left = all; left > 0; left--)
        {
            Care.Feed(Find(FISH));
            Run.PlayUntil(() => PetBasketCount(FISH) == left - 1, "the end of the meal");
        }
        Assert.Equal(all, CountThere(FISH));
        Assert.True(Finder.OfType<UIGenericDB>() == null);

        // The first meal is kept until it is answered, the others are as if they had never been.
        stage.Restart();
        Run.PlayUntil(() => CountThere(FISH) == all - 1, "the first meal");
        Enter();
        Run.PlayUntil(() => PetBasketCount(FISH) == all - 1, "the fish that are left");
        Assert.InRange(Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 35f, 42f);
    }

    /// <summary>Else the figure would go on behind the bar, and take the camera along on its arrival.</summary>
    [Fact]
    public void Who_was_sent_somewhere_stays_with_the_pet_and_who_slides_is_left_alone()
    {
        AvatarController figure = AvAvatar.pObject!.Get<AvatarController>()!;
        foreach (Action send in (Action[])[static () => Finder.OfType<Signpost>()!.ProcessMouseUp(), () => Run.Tap("ToGate")])
        {
            AvAvatar.TeleportTo(new Vector3(0f, 0.2f, -5f));
            Run.Hand.Wait(1.5f);
            send();
            Run.Hand.Wait(0.3f);
            Bar.OnActivate();
            Run.Hand.Wait(0.3f);
            Vector3 place = AvAvatar.position;
            Run.Hand.Wait(2f);
            Assert.Equal((true, 0f), (Bar.pVisible, MathF.Round(Vector3.Distance(place, AvAvatar.position), 1)));
            Run.Tap("CareBar/Panel/Close");
            Run.Hand.HeldKeys.Add(KeyCode.W);
            Run.Hand.Wait(0.5f);
            Run.Hand.HeldKeys.Clear();
            Assert.InRange(Vector3.Distance(place, AvAvatar.position), 0.5f, 2.5f);
        }

        // The player may go down the slide while the pet is after the ball.
        Bar.OnActivate();
        Run.Hand.Wait(0.3f);
        Run.Tap("CareBall");
        Run.PlayUntil(static () => Care.pIsFetching, "the throw");
        AvAvatar.TeleportTo(Finder.ByName("SlideStart")!.Transform.Position);
        Run.PlayUntil(() => figure.pState == AvatarState.SLIDING, "the slide");
        Care.EndGames();
        Bar.OnActivate();
        Run.Hand.Wait(0.5f);
        Assert.Equal((AvatarState.SLIDING, false), (figure.pState, Bar.pVisible));
        Run.PlayUntil(() => figure.pState == AvatarState.IDLE, "the end of the slide");
        Assert.True(AvAvatar.pInputEnabled);
    }

    [Fact]
    public void Escape_closes_the_shelf_and_the_bar_before_it_leads_out_of_the_valley()
    {
        Open();
        Run.Tap("CareFeed");
        foreach (bool isOpen in (bool[])[true, false])
        {
            Run.Hand.Type("", KeyCode.Escape);
            Run.Hand.Wait(0.5f);
            Assert.Equal((isOpen, false), (Bar.pVisible, ResourceManager.pLevelLoading));
        }
        Run.Hand.Type("", KeyCode.Escape);
        Run.PlayUntil(() => Run.IsSceneReady("Hub"), "the hub");
    }

    [Fact]
    public void The_camera_sees_it_wherever_it_stands()
    {
        foreach (Vector3 place in (Vector3[])[new(0f, 0.2f, 16.8f), new(-13f, 5.5f, 27f), new(1.5f, 0.2f, -16f)])
        {
            AvAvatar.TeleportTo(place);
            Run.Hand.Wait(3f);
            Bar.OnActivate();
            Run.Hand.Wait(1.5f);
            Vector3 head = Pet.transform.Position + new Vector3(0f, 0.4f, 0f), eye = AvAvatar.pAvatarCam!.Transform.Position;
            bool isHidden = Run.Game.Colliders.Cast(new Ray(head, Vector3.Normalize(eye - head)), out RayHit hit, Vector3.Distance(head, eye), Utilities.GetGroundRayCheckLayers());
            Assert.False(isHidden, $"{hit.Collider} hides it at {head}.");
            Run.Tap("CareBar/Panel/Close");
        }
    }

    [Fact]
    public void It_refuses_food_when_it_is_full_and_games_when_it_is_angry()
    {
        Open();
        string said = "";
        Care.pSay = text => said = text;
        Care.Feed(Find(SEEDS));
        Run.PlayUntil(static () => Pet.HasMood(Character_Mood.full), "that it is full");
        int left = PetBasketCount(SEEDS);
        Care.Feed(Find(SEEDS));
        Run.PlayUntil(() => said.Contains("full", StringComparison.Ordinal), "that it refuses");
        Run.Hand.Wait(4f);
        Assert.Equal(left, PetBasketCount(SEEDS));

        Pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, 5f, forceUpdate: true);
        Pet.SetMeter(SanctuaryPetMeterType.ENERGY, 60f, forceUpdate: true);
        Care.PullRope(Find(ROPE));
        Run.PlayUntil(() => said.Contains("grumpy", StringComparison.Ordinal), "that it doesn't want the rope");
        Run.Hand.Wait(3f);
        Assert.Equal(60f, Pet.GetMeterValue(SanctuaryPetMeterType.ENERGY), 0);
        Assert.False(Pet.HasMood(Character_Mood.full));
    }

    [Fact]
    public void The_first_lesson_points_at_the_energy()
    {
        UserState.ResetTutorial("PetMeters");
        ResourceManager.LoadLevel("Sanctuary");
        Run.PlayUntil(static () => Finder.ByName("BtnHelpNext") != null, "the lesson", 40f);
        Assert.False(IsPointedAt());
        Run.Tap("BtnHelpNext");
        Run.Show("corner energy");
        Assert.True(IsPointedAt());
        Run.Tap("BtnHelpNext");
        Assert.False(IsPointedAt());

        static bool IsPointedAt() => SanctuaryManager.pInstance!.pPetMeter!.FindWidget("AniPointer")!.pVisible;
    }

    [Fact]
    public void Who_knows_the_first_lesson_still_gets_the_one_on_rides()
    {
        Pet.pData!.SetState(RaisedPetStage.TEEN);
        Run.PlayUntil(static () => SanctuaryManager.pInstance!._MountTutorial != null, "the lesson on rides", 10f);
        Assert.Empty(Run.Errors);
    }

    [Fact]
    public void Who_sleeps_carries_nobody()
    {
        Pet.pTypeInfo!._MinAgeToMount = 0;
        Pet.DoSleep();
        PressMount();
        Assert.False(Pet.pIsMounted);
        Pet.DoWakeUp();
        PressMount();
        Assert.True(Pet.pIsMounted);

        void PressMount()
        {
            Run.Hand.HeldKeys.Add(KeyCode.M);
            Run.Hand.Wait(0.3f);
            Run.Hand.HeldKeys.Clear();
            Run.Hand.Wait(0.5f);
        }
    }

    [Fact]
    public void A_stick_costs_nothing_and_is_gnawed_to_crumbs()
    {
        Open();
        Pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, 50f, forceUpdate: true);
        Run.Show("care bar");
        Run.Tap("CareStick");
        Run.PlayUntil(static () => Finder.ByName("ToyStick") != null, "the stick");
        Run.Show("stick", 0.4f);
        Run.PlayUntil(static () => Finder.ByName("ToyStick") == null, "the crumbs");
        Run.Show("crumbs", 0.2f);
        Assert.Equal(65f, Pet.GetMeterValue(SanctuaryPetMeterType.HAPPINESS), 0);
        Assert.Equal((1f, AISanctuaryPetFSM.NORMAL), (Pet.GetSkillLevel(PetSkills.PLAY), Pet.AIActor!._State));
    }

    [Fact]
    public void It_fetches_the_ball_and_one_game_ends_another()
    {
        Open();
        Run.Tap("CareRope");
        Run.PlayUntil(static () => Finder.ByName("Grip") != null, "the rope");
        Run.Tap("CareBall");
        Run.PlayUntil(static () => Care.pIsFetching, "the throw");
        Assert.True(Finder.ByName("Grip") == null);
        Run.PlayUntil(static () => !Care.pIsFetching, "the ball", 40f);
        Assert.Equal(1f, Pet.GetSkillLevel(PetSkills.PLAY));
        Assert.Equal(AISanctuaryPetFSM.NORMAL, Pet.AIActor!._State);

        // Who leaves in the middle of a game leaves nothing behind.
        Run.Tap("CareBall");
        Run.PlayUntil(static () => Care.pIsFetching, "the next throw");
        ResourceManager.LoadLevel("Hub");
        Run.PlayUntil(() => Run.IsSceneReady("Hub"), "the hub");
        Assert.True(Finder.OfType<ThrownBall>() == null && Finder.ByName("FetchBall") == null);
    }

    [Fact]
    public void It_wears_what_the_player_owns_until_that_is_taken_off()
    {
        Open();
        Run.Tap("CareDress");
        Run.Hand.Tap(FindThing(CAP));
        Run.PlayUntil(static () => Pet.GetAccessoryObject(RaisedPetAccType.Hat) != null, "the cap on its head");
        Run.Hand.Tap(FindThing(CAP));
        Run.PlayUntil(static () => Pet.GetAccessoryObject(RaisedPetAccType.Hat) == null, "the bare head");
    }

    [Fact]
    public void Its_portrait_is_taken_once_when_all_that_it_wears_has_arrived_or_failed()
    {
        RaisedPetData data = Pet.pData!;
        data.SetAccessory(RaisedPetAccType.Hat, "RS_DATA/petthings/PfPetCap", "", CAP);
        data.SetAccessory(RaisedPetAccType.Saddle, "RS_DATA/petsaddles/SaddleWillow", "", 0);
        data.SetAccessory(RaisedPetAccType.Materials, "RS_DATA/petskins/PfStripedCoat", "", 0);
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/petsaddles"));
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "data/petskins"));
        UIWidget portrait = SanctuaryManager.pInstance!.pPetMeter!.FindWidget("FerrunPic")!;
        HashSet<Texture> pictures = [portrait.pTexture!];
        SanctuaryManager.pInstance.ReloadPet(resetFollowFlag: true, null);
        Run.PlayUntil(() => !pictures.Add(portrait.pTexture!) && Pet != null && Pet.GetAccessoryObject(RaisedPetAccType.Materials) != null, "its coat", 40f);
        float end = Run.Game.Time.SinceStart + 2f;
        Run.PlayUntil(() => !pictures.Add(portrait.pTexture!) && Run.Game.Time.SinceStart > end, "the portrait");
        Assert.Equal(2, pictures.Count);
    }

    [Fact]
    public void It_keeps_its_feet_dry_where_stones_lead_over_the_brook()
    {
        AvAvatar.TeleportTo(new Vector3(20f, 0.2f, 18.5f));
        Run.Hand.Wait(6f);
        AvAvatar.TeleportTo(new Vector3(29f, 0.2f, 18.5f));
        Run.PlayUntil(static () => Pet.transform.Position.X > 27.5f || Pet.transform.Position.Y < -0.2f, "the pet on the other bank", 15f);
        Assert.True(Pet.transform.Position.X > 27.5f);
    }

    /// <summary>A few steps behind, it would be out of the picture.</summary>
    [Fact]
    public void It_comes_beside_the_player()
    {
        Vector3 from = AvAvatar.position;
        for (int i = 0; i < 12; i++)
        {
            AvAvatar.position = from + new Vector3(0f, 0f, 0.9f * i);
            Run.Hand.Wait(0.25f);
        }
        Run.Hand.Wait(3f);
        Assert.InRange(Vector3.Distance(Pet.transform.Position, AvAvatar.position), 1f, 2f);
    }

    [Fact]
    public void It_rests_where_the_player_stays()
    {
        Vector3 fireflies = Finder.ByName("Fireflies")!.Transform.Position;
        foreach (float distance in new[] { 3f, 3.6f, 5f })
        {
            AvAvatar.TeleportTo(fireflies + new Vector3(distance * 0.93f, 0.2f, distance * 0.36f));
            AssertRests(distance + " m from the fireflies");
        }
        AvAvatar.TeleportTo(new Vector3(0f, 0.2f, 15f));
        AvAvatar.pObject!.Transform.Rotation = Quaternion.Identity;
        Run.Hand.HeldKeys.Add(KeyCode.W);
        Run.PlayUntil(static () => AvAvatar.pSubState == AvatarSubState.WALLCLIMB && AvAvatar.position.Y > 2.5f, "the wall");
        Run.Hand.HeldKeys.Clear();
        AssertRests("below the wall");

        void AssertRests(string where)
        {
            Run.Hand.Wait(7f);
            float moved = 0f, marched = 0f;
            for (int i = 0; i < 20; i++)
            {
                Vector3 before = Pet.transform.Position;
                Run.Hand.Wait(0.2f);
                moved += Vector3.Distance(before, Pet.transform.Position);
                marched += Pet.animation!["Walk"]!.IsPlaying || Pet.animation["Run"]!.IsPlaying ? 0.2f : 0f;
            }
            Assert.True(moved < 0.5f && marched < 0.5f, $"{where}: {moved} m, {marched} s");
        }
    }

    [Fact]
    public void It_comes_along_wherever_the_player_goes()
    {
        // Too far to walk; and when it is there, the player has gone on.
        AvAvatar.TeleportTo(new Vector3(0f, 9.3f, 33f));
        Run.PlayUntil(IsNear, "the pet on the cliff");
        AvAvatar.TeleportTo(new Vector3(0f, 9.3f, 24f));
        Run.PlayUntil(IsNear, "the pet at its edge");

        Run.Hand.Wait(1f);
        Pet.AIActor!.PlayCustomAnim("Refuse", ClipWrap.Once, 0);
        Run.Hand.Wait(0.8f);
        Assert.Equal(1f, Pet.animation!["Refuse"]!.Weight);

        Vector3 fireflies = Finder.ByName("Fireflies")!.Transform.Position;
        AvAvatar.TeleportTo(fireflies + new Vector3(0f, 0.2f, -2f));
        Run.PlayUntil(() => Vector3.Distance(Pet.transform.Position, fireflies) < 1f, "the pet at the fireflies", 30f);

        static bool IsNear() => Vector3.Distance(Pet.transform.Position, AvAvatar.position) < 4.5f;
    }

    private static string GetProgress(string bar) => ((UIProgressBar)SanctuaryManager.pInstance!.pPetMeter!.FindWidget(bar)!).pProgress.ToString("0.##", System.Globalization.CultureInfo.InvariantCulture);

    private static int PetBasketCount(int item) => CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.GetQuantity(item) - RaisedPetData.CountPromised(item) : -1;

    private static ItemData Find(int item) => CommonInventoryData.pInstance.FindItem(item)!.Item;

    private static SceneObject FindThing(int item) => Finder.AllOfType<CareThing>().Single(thing => thing.pItem.ItemID == item).Owner;

    private int CountThere(int item) => Run.Backend.State.Value<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE user = {UserInfo.pInstance!.UserID} AND item = {item}");

    private void Prepare()
    {
        RaisedPetData? made = null;
        var cub = new RaisedPetData { Name = "Ember", GrowthState = new RaisedPetGrowthState { GrowthStateID = (int)RaisedPetStage.BABY, Name = nameof(RaisedPetStage.BABY), PetTypeID = FOX } };
        cub.SetState(RaisedPetStage.BABY);
        cub.Geometry = "RS_DATA/petfox/PfFoxBabyM";
        cub.Gender = Gender.Male;
        RaisedPetData.CreateNewPet(FOX, setAsSelectedPet: true, unselectOtherPets: true, cub, null, (_, pet, _) => made = pet, null);
        stage.Run.PlayUntil(() => made is not null, "the pet");
        foreach ((int item, int count) in new[] { (SEEDS, 5), (FISH, 3), (BALL, 1), (ROPE, 1), (CAP, 1) })
        {
            CommonInventoryData.pInstance.AddItem(item, updateServer: true, inQuantity: count);
        }
        CommonInventoryData.pInstance.Save();
        stage.Run.PlayUntil(() => PetBasketCount(CAP) == 1 && CountThere(CAP) == 1, "what it is given");
        Enter();
    }

    private void Enter()
    {
        UserState.AddTutorial("PetMeters");
        ResourceManager.LoadLevel("Sanctuary");
        Run.PlayUntil(() => Run.IsSceneReady("Sanctuary") && SanctuaryManager.pCurPetInstance != null, "the valley");
        Run.Hand.Wait(2f);
    }

    private void Open()
    {
        Camera camera = Camera.Main!;
        Run.Hand.Tap(camera.WorldToScreen(Pet.transform.Position + (Vector3.UnitY * 0.3f)).AsVector2());
        Run.PlayUntil(static () => Bar.pVisible, "the bar");
        Run.Hand.Wait(1f);
    }
}
