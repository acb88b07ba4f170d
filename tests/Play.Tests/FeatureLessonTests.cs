using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The lessons on training, summons and power-ups: followed to their ends, and left on the way.</summary>
public sealed class FeatureLessonTests : IDisposable
{
    private const int Punch = 17202, Imp = 17012, Beetle = 17008, LeafSeal = 17351;

    private readonly HubStage stage = new(hasLessons: true, canRestart: true);
    private int mShown;

    public enum Lesson
    {
        Training,
        Summons,
        PowerUpSelection,
        PowerUpsInBattle,
    }

    private GameRun Run => stage.Run;

    private static LandData Wood => GameData.pInstance!._LandData[0];

    private static PointerTutorial? Running => Array.Find(Finder.AllOfType<PointerTutorial>(), static lesson => !lesson.pIsTutorialPaused);

    public void Dispose() => stage.Dispose();

    /// <summary>Somebody who has never seen the game taps what the hand points at.</summary>
    [Theory]
    [InlineData(Lesson.Training, "SelectTeam, SelectCard, SelectTrainingPet, SelectTrainingPet, Train")]
    [InlineData(Lesson.Summons, "SelectSummons, TokenSelection")]
    [InlineData(Lesson.PowerUpSelection, "AddPowerupIcon, SelectPowerup, GoToStore, GoToStoreConfirmDB, SelectPowerupStoreIcon, BuyPowerUp")]
    [InlineData(Lesson.PowerUpsInBattle, "PowerupButton, ShowPowerup, End")]
    public void Whoever_follows_the_hand_comes_to_the_end(Lesson lesson, string steps)
    {
        Begin(lesson);
        foreach (string step in steps.Split(", "))
        {
            Follow(lesson, step);
        }
        Run.PlayUntil(() => Running == null, "the end of the lesson");
        Assert.True(UserState.TutorialComplete($"{lesson}"));
        Run.Show($"lesson {lesson} is over");
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    /// <summary>What was held is used again, wherever the player has had enough.</summary>
    [Theory]
    [InlineData(Lesson.Training, 5)]
    [InlineData(Lesson.Summons, 2)]
    [InlineData(Lesson.PowerUpSelection, 6)]
    public void Whoever_skips_a_lesson_finds_every_button_alive(Lesson lesson, int steps)
    {
        for (int left = 0; left < steps; left++)
        {
            UserState.AddTutorial($"{lesson}");
            Begin(lesson);
            Walk(lesson, left);
            string resting = Resting();

            UserState.ResetTutorial($"{lesson}");
            Begin(lesson);
            Walk(lesson, left);
            Run.PlayUntil(static () => Running != null, "the lesson");
            if (Running!.GetStepName() == "GoToStoreConfirmDB")
            {
                // The question itself is what is explained.
                continue;
            }
            // After a while he says it again.
            Run.Hand.FrameSeconds = 0.1f;
            Run.Hand.Wait(32f);
            Run.Hand.FrameSeconds = 1f / 60f;
            Run.PlayUntil(static () => Finder.OfType<UITutorialMessageDB>() is var board && board != null && board.pVisible, "the board");
            Run.Press(Finder.OfType<UITutorialMessageDB>()!._BackButton!);
            Run.Press(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnYes!);
            Assert.Null(Running);
            Assert.Equal((left, resting), (left, Resting()));
        }
    }

    /// <summary>Back in the forest, or in the game, it begins anew, and neither coins nor cards have come or gone with it.</summary>
    [Theory]
    [InlineData(Lesson.Training, 4)]
    [InlineData(Lesson.Summons, 1)]
    [InlineData(Lesson.PowerUpSelection, 5)]
    public void Whoever_leaves_a_lesson_begins_it_anew(Lesson lesson, int steps)
    {
        string first = "";
        for (int left = 0; left <= steps; left++)
        {
            Begin(lesson);
            Run.PlayUntil(static () => Running != null, "the lesson");
            first = first.Length == 0 ? Running!.GetStepName()! : first;
            Assert.Equal((left, first), (left, Running!.GetStepName()));
            string owned = Owned();
            Walk(lesson, left);
            if (left % 2 == 0)
            {
                SaveAll();
                stage.Restart();
            }
            else
            {
                CloseDetails();
                HubStage.Hub.SetState(HubState.MAIN);
            }
            Run.Hand.Wait(1f);
            Assert.Equal((left, owned), (left, Owned()));
            Assert.False(UserState.TutorialComplete($"{lesson}"));
        }
    }

    [Fact]
    public void Whoever_is_further_on_is_not_led_to_the_shop()
    {
        Begin(Lesson.PowerUpSelection, levelsWon: 3);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Assert.Null(Running);
        Assert.True(UserState.TutorialComplete("PowerUpSelection"));
        Assert.Contains(Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps(), static powerUp => powerUp._Id == Punch);
    }

    [Fact]
    public void Whoever_left_the_lesson_with_the_potion_keeps_it_later()
    {
        Begin(Lesson.PowerUpSelection);
        Walk(Lesson.PowerUpSelection, 2);
        // The first tap closes the list.
        Run.Tap("Battle");
        Run.Tap("Battle");
        Run.PlayUntil(() => Run.IsSceneReady("Gameplay"), "the battle");
        Begin(Lesson.PowerUpSelection, levelsWon: 3);
        Run.Hand.Wait(2f);
        Run.Show("potion kept");
        Assert.Null(Running);
        Assert.Contains(Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps(), static powerUp => powerUp._Id == Punch);
    }

    /// <summary>The later lesson is for who has a place to fill, and takes no chosen potion away.</summary>
    [Theory]
    [InlineData("Heal, Revive, Swap Letters", false)]
    [InlineData("Heal All, Revive", false)]
    [InlineData("Heal, Revive", true)]
    public void Whoever_has_filled_every_place_is_past_the_later_lesson(string choice, bool isTaught)
    {
        PowerUp[] chosen = [.. choice.Split(", ").Select(static name => GameData.pInstance!._PowerUps.First(powerUp => powerUp._Name == name))];
        Run.Present(0, [.. chosen.Select(static powerUp => new Backend.State.ItemAmount(powerUp._Id, 1))]);
        GamePairData.pPairData!.SetValue(DataManager.SELECTED_POWERUPS, string.Join(',', chosen.Select(static powerUp => powerUp._Id)));
        Begin(Lesson.PowerUpSelection, levelsWon: 3);
        Run.Hand.Wait(2f);
        Assert.Equal(isTaught, Running != null);
        Assert.Equal(chosen, Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps().Take(chosen.Length));
    }

    [Fact]
    public void Whoever_takes_something_else_along_is_shown_how_to_make_room()
    {
        Begin(Lesson.PowerUpSelection);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        UiPreBattlePowerUpsMenu list = Finder.OfType<UiPreBattlePowerUpsMenu>()!;
        Run.Press(list.FindWidget("Revive")!);
        Run.Press(list.FindWidget("Heal All")!);
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Follow(Lesson.PowerUpSelection, "GoToStore");
        Assert.Contains(Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps(), static powerUp => powerUp._Id == Punch);
    }

    [Fact]
    public void Whoever_does_something_else_before_a_battle_is_shown_the_empty_place_again()
    {
        Begin(Lesson.PowerUpSelection);
        UICharacterInventory team = Finder.OfType<UICharacterInventory>()!;
        // While the party is changed there are no places.
        Run.Press(team._EditPartyBtn!);
        Run.Hand.Wait(5f);
        Run.Press(team._EditPartyBtn!);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Run.Tap("Battle");
        Run.Hand.Wait(5f);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Follow(Lesson.PowerUpSelection, "GoToStore");
    }

    /// <summary>Other shelves list what they sell in the same rows.</summary>
    [Fact]
    public void The_lesson_in_the_shop_waits_while_the_player_looks_around()
    {
        Begin(Lesson.PowerUpSelection);
        Walk(Lesson.PowerUpSelection, 4);
        Run.PlayUntil(static () => Running != null && Running._Pointer.pVisible, "the hand");
        UIStoreBrm store = Finder.OfType<UIStoreBrm>()!;
        UIMenu shelves = store._UIStoreMainMenu!;
        Run.Press(shelves.FindWidget("Clothing")!);
        Run.PlayUntil(static () => Running!._Pointer.pVisible, "the hand at the potion's other place");
        Assert.Equal("Revive Potion", Running!.pTarget!.pText);
        Run.Press(shelves.FindWidget("Sundries")!);
        Run.Hand.Wait(5f);
        Assert.Equal((false, true), (Running._Pointer.pVisible, store._UIStoreCategoryItemsMenu.pScrollRect!.Enabled));
        Run.Press(store._UIStoreCategoryItemsMenu.pChildWidgets[0]);
        Run.Hand.Wait(1f);
        Assert.Equal("SelectPowerupStoreIcon", Running.GetStepName());
        Run.Press(Finder.OfType<UiStorePreviewBrm>()!._BackButton!);
        Run.Press(shelves.FindWidget("PowerUps")!);
        Follow(Lesson.PowerUpSelection, "SelectPowerupStoreIcon");
        Follow(Lesson.PowerUpSelection, "BuyPowerUp");
        Run.PlayUntil(static () => Running == null, "the end of the lesson");
    }

    [Fact]
    public void A_chest_that_was_left_shut_opens_when_the_lesson_is_over()
    {
        Run.Present(0, new Backend.State.ItemAmount(17313, 1));
        Begin(Lesson.Training);
        Run.Hand.Wait(5f);
        Assert.Null(Finder.OfType<UiRewardDisplay>());
        Running!.DeleteInstance();
        Run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null, "the chest");
    }

    [Fact]
    public void A_second_tap_on_the_team_does_not_end_the_lesson_there()
    {
        Begin(Lesson.Training);
        Walk(Lesson.Training, 1);
        Run.Tap("Team");
        Run.Hand.Wait(5f);
        Assert.Equal(WidgetState.DISABLED, Finder.OfType<UICharacterInventory>()!._SellBtn!.pState);
        Follow(Lesson.Training, "SelectCard");
    }

    /// <summary>The panel for evolving has helpers of its own.</summary>
    [Fact]
    public void A_look_at_evolving_does_not_end_the_lesson_on_training()
    {
        Begin(Lesson.Training);
        Walk(Lesson.Training, 2);
        UICharacterDetails details = Run.WaitFor<UICharacterDetails>();
        Run.Press(details._BtnAscend!);
        Run.Hand.Wait(5f);
        Run.Press(details._AscendUI!._CloseBtn!);
        Follow(Lesson.Training, "SelectTrainingPet");
        Follow(Lesson.Training, "SelectTrainingPet");
        Follow(Lesson.Training, "Train");
    }

    [Fact]
    public void The_lesson_before_a_battle_waits_for_the_player_to_come_back()
    {
        Begin(Lesson.PowerUpSelection);
        Walk(Lesson.PowerUpSelection, 2);
        Run.Press(Finder.OfType<UiPreBattleProgression>()!._BackButton!);
        Run.Press(Finder.OfType<UiPreBattleProgression>()!._BackButton!);
        Assert.Equal((HubState.LEVEL_SELECTION, null), (HubStage.Hub.pState, Running));
        Run.Hand.Wait(5f);
        EnterPreBattle(level: 1);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
    }

    [Fact]
    public void Whoever_buys_nothing_is_through_as_well()
    {
        Begin(Lesson.PowerUpSelection);
        int coins = Money.pGameCurrency;
        Walk(Lesson.PowerUpSelection, 5);
        Assert.Equal("BuyPowerUp", Running!.GetStepName());
        Run.Press(Finder.OfType<UiStorePreviewBrm>()!._BackButton!);
        Run.PlayUntil(static () => Running == null, "the end of the lesson", seconds: 5f);
        Assert.True(UserState.TutorialComplete("PowerUpSelection"));
        Assert.Equal(coins, Money.pGameCurrency);
    }

    [Fact]
    public void Whoever_flees_from_the_lesson_in_a_battle_finds_it_in_the_next_one()
    {
        string[] steps = ["PowerupButton", "ShowPowerup", "End"];
        for (int left = 0; left < steps.Length; left++)
        {
            Begin(Lesson.PowerUpsInBattle);
            Array.ForEach(steps[..left], step => Follow(Lesson.PowerUpsInBattle, step));
            Run.PlayUntil(() => Running != null && Running.GetStepName() == steps[left], steps[left]);
            if (left == 1)
            {
                SaveAll();
                stage.Restart();
            }
            HubStage.Hub.SetState(HubState.MAIN);
            Run.PlayUntil(() => Run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN, "the forest");
            Assert.Empty(Finder.AllOfType<UITutorialMessageDB>());
        }
        Assert.False(UserState.TutorialComplete("PowerUpsInBattle"));
    }

    /// <summary>The lesson is in nobody's way, and a battle that ends takes it along.</summary>
    [Theory]
    [InlineData("PowerupButton")]
    [InlineData("End")]
    public void A_battle_goes_on_whatever_becomes_of_its_lesson(string step)
    {
        Begin(Lesson.PowerUpsInBattle);
        Run.PlayUntil(static () => Running != null && Running._Pointer.pVisible, "the lesson");
        if (step == "End")
        {
            Follow(Lesson.PowerUpsInBattle, "PowerupButton");
            Follow(Lesson.PowerUpsInBattle, "ShowPowerup");
            Run.PlayUntil(() => Running!.GetStepName() == step, step);
        }
        bool isOver = false;
        BattleManager.BattleEnded += _ => isOver = true;
        ScrabbleManager.pInstance!.SetAutoplay(true);
        Run.PlayUntil(() => isOver, "the end of the battle", seconds: 900f);
        Run.Hand.Wait(0.5f);
        Assert.Null(Running);
        Assert.Null(Finder.OfType<UITutorialMessageDB>());
        // A list that closes by itself has been seen.
        Assert.Equal(step == "End", UserState.TutorialComplete("PowerUpsInBattle"));
    }

    [Fact]
    public void A_lesson_that_misses_something_ends_and_comes_again()
    {
        Begin(Lesson.Training);
        Run.PlayUntil(static () => Running != null && Running._Pointer.pVisible, "the lesson");
        Run.Tap("Store");
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        Walk(Lesson.Training, 1);
        UICharacterInventory team = Run.WaitFor<UICharacterInventory>();
        Assert.Equal(WidgetState.DISABLED, team._EditPartyBtn!.pState);
        TrainingTutorialManager.PointAt(null);
        Run.PlayUntil(static () => Running == null, "the end of the lesson", seconds: 5f);
        Run.Hand.Wait(0.1f);
        Assert.Equal((WidgetState.INTERACTIVE, WidgetState.INTERACTIVE), (team._EditPartyBtn.pState, Finder.OfType<UiMainBottomHUD>()!._Store.pState));
        HubStage.Hub.SetState(HubState.MAIN);
        Run.PlayUntil(static () => Running != null, "the lesson");
    }

    [Fact]
    public void Whoever_can_not_pay_for_the_training_is_through_as_well()
    {
        Begin(Lesson.Training);
        Run.Backend.State.Execute($"UPDATE wallet SET coins = 5");
        Money.UpdateMoneyFromServer();
        Walk(Lesson.Training, 4);
        Follow(Lesson.Training, "Train");
        Assert.True(UserState.TutorialComplete("Training"));
        Run.Press(Run.WaitFor<UIBuyClosestItem>()._CloseButton);
        Assert.Equal((null, WidgetState.INTERACTIVE), (Running, Finder.OfType<UICharacterDetails>()!._TrainingUI!._TrainBtn!.pState));
    }

    /// <summary>It is offered at this level only, whatever the player has left before.</summary>
    [Fact]
    public void The_lesson_on_power_ups_waits_while_that_on_summons_is_given()
    {
        Run.Present(0, new Backend.State.ItemAmount(Punch, 1));
        Prepare(levelsWon: 3);
        NoticeRun.ComeHome();
        Run.PlayUntil(static () => Running is SummonsTutorialManager, "the lesson on summons");
        Assert.NotNull(PowerUpSelectionTutorialManager.pInstance);
    }

    [Fact]
    public void Whoever_goes_back_in_the_lesson_on_training_is_shown_the_way_again()
    {
        Begin(Lesson.Training);
        Walk(Lesson.Training, 4);
        Assert.Equal("Train", Running!.GetStepName());
        Run.Press(Finder.OfType<UICharacterDetails>()!._TrainingUI!._CloseBtn!);
        Follow(Lesson.Training, "SelectTrainingPet");
        Run.Press(Finder.OfType<UICharacterDetails>()!._TrainingUI!._CloseBtn!);
        Run.Press(Finder.OfType<UICharacterDetails>()!._BtnClose!);
        foreach (string step in new[] { "SelectCard", "SelectTrainingPet", "SelectTrainingPet", "Train" })
        {
            Follow(Lesson.Training, step);
        }
        Assert.Null(Running);
    }

    [Fact]
    public void Whoever_meets_a_friend_without_the_details_is_not_asked_for_another_seal()
    {
        Begin(Lesson.Summons);
        Follow(Lesson.Summons, "SelectSummons");
        UiCharacterSummon place = Run.WaitFor<UiCharacterSummon>();
        Run.DragSeal(place._CommonTokenWidget!, ScreenPlaces.MiddleOf(place._SummonArea!.pRectTransform));
        SummonCharacterEffect reveal = Run.WaitFor<SummonCharacterEffect>();
        Run.PlayUntil(() => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation, "the friend");
        Run.Game.BundleCache.Clear();
        Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "pfuicharacterdetails"));
        Run.Hand.Tap(reveal);
        Run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the message");
        Run.Tap("No");
        Run.Hand.Wait(1f);
        Assert.Null(Running);
        Assert.True(UserState.TutorialComplete("Summons"));
    }

    /// <param name="isLeaving">The player is in the forest when it turns out that the seal has gone. The lesson has begun anew there.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_has_used_the_only_seal_without_an_answer_is_not_asked_for_another_one(bool isLeaving)
    {
        Begin(Lesson.Summons);
        CommonInventoryData.pInstance.RemoveItem(LeafSeal, updateServer: true, 1);
        Follow(Lesson.Summons, "SelectSummons");
        UiCharacterSummon place = Run.WaitFor<UiCharacterSummon>();
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RedeemItems"));
        Run.DragSeal(place._CommonTokenWidget!, ScreenPlaces.MiddleOf(place._SummonArea!.pRectTransform));
        Run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the message", seconds: 60f);
        Run.Backend.Faults.Clear();
        Run.Tap("OK");
        if (isLeaving)
        {
            HubStage.Hub.SetState(HubState.MAIN);
            Run.PlayUntil(static () => Running != null && CommonInventoryData.pInstance.GetQuantity(LeafSeal) == 0, "the answer");
            Follow(Lesson.Summons, "SelectSummons");
            place = Run.WaitFor<UiCharacterSummon>();
        }
        Run.PlayUntil(() => place._NoTokens!.pVisible, "the answer");
        Run.Hand.Wait(0.5f);
        Run.Show("no-seals");
        Assert.Null(Running);
        Assert.True(UserState.TutorialComplete("Summons"));
    }

    /// <summary>The level's lesson would be past with the next victory.</summary>
    [Fact]
    public void Whoever_closes_the_game_among_the_gifts_of_a_victory_is_taught_at_the_next_start()
    {
        Run.Present(0, new Backend.State.ItemAmount(Imp, 1));
        Prepare(levelsWon: 0);
        LevelReport.Begin(won: true, new SelectedLevelInfo { _Land = Wood, _Difficulty = Wood._DifficultyLevels[0], _Level = Wood._DifficultyLevels[0]._Levels[0] }, isFirstAttempt: true, []);
        SaveAll();
        stage.Restart();
        Run.PlayUntil(static () => Running is TrainingTutorialManager, "the lesson on training");
    }

    /// <summary>Another device may have taught it while the lesson was on its way.</summary>
    [Fact]
    public void A_lesson_that_is_known_when_it_arrives_keeps_nobody_waiting()
    {
        Run.Present(0, new Backend.State.ItemAmount(Imp, 1));
        Prepare(levelsWon: 1);
        Run.Game.BundleCache.Clear();
        NoticeRun.ComeHome();
        UserState.AddTutorial("Training");
        Run.WaitFor<UiMainBottomHUD>();
        Assert.Null(Running);
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    [Fact]
    public void Nobody_is_taught_what_there_is_nothing_for()
    {
        Prepare(levelsWon: 1);
        NoticeRun.ComeHome();
        Run.Hand.Wait(2f);
        Assert.Empty(Finder.AllOfType<PointerTutorial>());
    }

    private static string Owned() => $"{Money.pGameCurrency} coins, {Money.pCashCurrency} gems, {CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Length} friends, {CommonInventoryData.pInstance.GetQuantity(Punch)} punches";

    /// <summary>All that can be seen, and not be used.</summary>
    private static string Resting() => string.Join(", ", Finder.AllOfType<UIWidget>()
        .Where(static widget => widget.pState != WidgetState.INTERACTIVE && widget.pVisibleInHierarchy)
        .Select(static widget => $"{widget.Transform.Parent!.Owner.Name}/{widget.Name}").Order());

    private static void Prepare(int levelsWon)
    {
        UserState.AddTutorial("FirstBattle");
        UserState.AddTutorial("LevelSelection");
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        progress.UpdateLandProgress(levelIndex: levelsWon, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
    }

    /// <summary>Brings the player to where the lesson is given.</summary>
    private void Begin(Lesson lesson, int levelsWon = 1)
    {
        if (CommonInventoryData.pInstance.GetQuantity(Punch) == 0)
        {
            Run.Present(0, new(Punch, 1), new(Imp, 1), new(Beetle, 1));
        }
        Prepare(lesson switch { Lesson.Summons => 3, Lesson.PowerUpsInBattle => 0, _ => levelsWon });
        if (lesson == Lesson.Summons)
        {
            UserState.AddTutorial("PowerUpSelection");
        }
        else if (lesson == Lesson.PowerUpSelection)
        {
            UserState.AddTutorial("Training");
        }
        CloseDetails();
        NoticeRun.ComeHome();
        Run.PassNotices();
        Run.WaitFor<UiMainBottomHUD>();
        if (lesson is Lesson.PowerUpSelection or Lesson.PowerUpsInBattle)
        {
            EnterPreBattle(lesson == Lesson.PowerUpsInBattle ? 0 : 1);
        }
        if (lesson == Lesson.PowerUpsInBattle)
        {
            Run.Tap("Battle");
            Run.PlayUntil(() => Run.IsSceneReady("Gameplay"), "the battle");
        }
    }

    private void EnterPreBattle(int level)
    {
        HubStage.Hub.SetState(HubState.PRE_BATTLE, new SelectedLevelInfo { _Land = Wood, _Difficulty = Wood._DifficultyLevels[0], _Level = Wood._DifficultyLevels[0]._Levels[level] });
        Run.PlayUntil(static () => Finder.OfType<UiPreBattleProgression>() != null && Finder.OfType<UICharacterInventory>() != null, "the last look");
        Run.Hand.Wait(0.5f);
    }

    /// <summary>Does what the first steps ask for, also when there is no lesson.</summary>
    private void Walk(Lesson lesson, int steps)
    {
        Func<UIWidget?>[] way = lesson switch
        {
            Lesson.Training =>
            [
                static () => Finder.OfType<UiMainBottomHUD>()!._Team,
                static () => Finder.OfType<UICharacterInventory>()!._PartyCards[0],
                static () => Finder.OfType<UICharacterDetails>()!._BtnTrain,
                static () => Finder.OfType<UICharacterDetails>()!._TraininMenu!.pChildWidgets.Find(static card => card.Name == "Candle Imp"),
            ],
            Lesson.Summons => [static () => Finder.OfType<UiMainBottomHUD>()!._Summons],
            _ =>
            [
                static () => Finder.ByName("ThirdPlace")!.Get<UIWidget>(),
                static () => Finder.OfType<UiPreBattlePowerUpsMenu>()!.FindWidget("Heal All"),
                static () => ((UiPreBattlePowerUpDetails)Finder.OfType<UiPreBattlePowerUpsMenu>()!.FindWidget("Revive")!)._GoToStore,
                static () => ((UIGenericDB)UI._GlobalExclusiveUI!)._BtnYes,
                static () => Finder.OfType<UIStoreBrm>()!._UIStoreCategoryItemsMenu.FindWidget("Revive Potion"),
            ],
        };
        foreach (Func<UIWidget?> find in way[..steps])
        {
            Run.Hand.Tap(find()!);
            Run.PlayUntil(static () => Finder.ByName("PfUILoadingGears") == null, "the end of the gear");
            Run.Hand.Wait(1f);
        }
    }

    private void CloseDetails()
    {
        UICharacterDetails? details = Finder.OfType<UICharacterDetails>();
        if (details == null)
        {
            return;
        }
        if (details._TrainingUI!.Owner.ActiveInHierarchy)
        {
            Run.Press(details._TrainingUI._CloseBtn!);
        }
        Run.Press(details._BtnClose!);
    }

    private void Follow(Lesson lesson, string step)
    {
        Run.PlayUntil(() => Running != null && Running.GetStepName() == step && (Running._Pointer.pVisible || step is "TokenSelection" or "ShowPowerup"), step);
        Run.Hand.Wait(1f);
        Run.Show($"lesson {lesson} {++mShown} {step}", 0f);
        if (step == "ShowPowerup")
        {
            Run.Tap("BtnHelpNext");
        }
        else if (step == "TokenSelection")
        {
            UiCharacterSummon place = Finder.OfType<UiCharacterSummon>()!;
            Assert.True(place._DragPointer!.pVisible);
            Run.Hand.Wait(5f);
            Assert.True(place._DragPointer.pVisible);
            Run.DragSeal(place._CommonTokenWidget!, ScreenPlaces.MiddleOf(place._SummonArea!.pRectTransform));
            Run.MeetFriend();
        }
        else
        {
            Rect hand = Running!._Pointer.pRectTransform.WorldRect;
            Run.Hand.Tap(new Vector2(hand.Center.X, Running._Pointer.pLocalScale.Y < 0f ? hand.Top : hand.Y));
        }
        Run.Hand.Wait(0.3f);
    }

    private void SaveAll()
    {
        bool isSaved = false;
        PairData.SaveAll(saved => isSaved = saved);
        Run.PlayUntil(() => isSaved, "what is kept");
    }
}
