/*
 * Plays four of the game's tutorials on the real screens with a simulated hand, and checks what is
 * left when the player obeys, skips, leaves, restarts or loses a connection. A typical test calls
 * Begin, which sets up items and progress and opens the starting screen, and then moves on in one
 * of two ways. Follow waits for a named step of the running tutorial and obeys it, while DoSteps
 * taps the same widgets directly and works without a tutorial too. That second way lets a test
 * compare a guided run with an unguided one. All of them share one stage, whose run holds the
 * hand, the backend and the errors collected so far.
 */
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

/// <summary>Tests the tutorials on training, summons and power-ups, both completed and left halfway.</summary>
public sealed class FeatureLessonTests : IDisposable
{
    /// <summary>
    /// The first four are item ids, used for gifts, inventory counts and the ids of chosen
    /// power-ups. FirstChapter is not an item: it selects a task group in the backend's taskCount
    /// table.
    /// </summary>
    private const int Punch = 17202, Imp = 17012, Beetle = 17008, LeafSeal = 17351, FirstChapter = 6301;

    /// <summary>
    /// xUnit creates a new instance of this class for each test case, so no case sees the progress
    /// or items of another. Within a case the stage lives on through Restart, and Dispose ends it.
    /// </summary>
    private readonly HubStage stage = new(hasLessons: true, canRestart: true);
    /// <summary>
    /// Follow raises this before each picture, so a step that occurs twice in one test gets two
    /// file names.
    /// </summary>
    private int pictureCount;

    /// <summary>
    /// The member names are also the keys under which UserState records a tutorial as completed,
    /// through $"{lesson}". Renaming one here would make the tests set and read a key that the game
    /// doesn't use.
    /// </summary>
    public enum Lesson
    {
        Training,
        Summons,
        PowerUpSelection,
        PowerUpsInBattle,
    }

    private GameRun Run => stage.Run;

    /// <summary>
    /// The first land, which is also the one whose progress Prepare sets with landIndex 0. The two
    /// must stay the same, or the levels entered would not match the levels won.
    /// </summary>
    private static LandData Wood => GameData.pInstance!._LandData[0];

    /// <summary>
    /// Null while no tutorial runs. It is looked up on each use, so a value read before a wait or a
    /// tap may differ from the one after it.
    /// </summary>
    private static PointerTutorial? Running => LessonRun.Running;

    public void Dispose() => stage.Dispose();

    /// <summary>A new player taps only where the pointing hand shows.</summary>
    [Theory]
    [InlineData(Lesson.Training, "SelectTeam, SelectCard, SelectTrainingPet, SelectTrainingPet, Train")]
    [InlineData(Lesson.Summons, "SelectSummons, TokenSelection")]
    [InlineData(Lesson.PowerUpSelection, "AddPowerupIcon, SelectPowerup, GoToStore, GoToStoreConfirmDB, SelectPowerupStoreIcon, BuyPowerUp")]
    [InlineData(Lesson.PowerUpsInBattle, "PowerupButton, ShowPowerup, End")]
    public void A_tutorial_ends_when_the_player_follows_the_hand(Lesson lesson, string steps)
    {
        Begin(lesson);
        // A name may stand twice in a row: in the training, the first SelectTrainingPet is the
        // button that opens the panel and the second is the card inside it.
        foreach (string step in steps.Split(", "))
        {
            Follow(lesson, step);
        }
        Run.WaitUntil(() => Running == null);
        Assert.True(UserState.TutorialComplete($"{lesson}"));
        Run.SaveScreenshot($"lesson {lesson} is over");
        // Joining the errors makes a failure print their text instead of only their number.
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    /// <summary>Every button that the tutorial disabled works again, whichever step the player skips it at.</summary>
    [Theory]
    [InlineData(Lesson.Training, 5)]
    [InlineData(Lesson.Summons, 2)]
    [InlineData(Lesson.PowerUpSelection, 6)]
    public void Every_button_works_after_a_skipped_tutorial(Lesson lesson, int steps)
    {
        // Each round plays the same path twice, first without the tutorial and then with it, and
        // skips at a later step than the round before. With 5 steps, the rounds do 0 to 4 taps
        // first.
        for (int stepsDone = 0; stepsDone < steps; stepsDone++)
        {
            // A tutorial marked as completed doesn't start, so this pass shows which widgets the
            // game itself disables at this point.
            UserState.AddTutorial($"{lesson}");
            Begin(lesson);
            DoSteps(lesson, stepsDone);
            string disabledBefore = DescribeDisabledWidgets();

            // Clears the mark again, so that the second pass over the same taps is guided.
            UserState.ResetTutorial($"{lesson}");
            Begin(lesson);
            DoSteps(lesson, stepsDone);
            Run.WaitUntil(static () => Running != null);
            if (Running!.GetStepName() == "GoToStoreConfirmDB")
            {
                // This step explains the confirmation dialog itself, so there is no way to skip the tutorial here.
                continue;
            }
            // The tutorial repeats its message after a while; the message has the button to skip.
            Run.Hand.FrameSeconds = 0.1f;
            // At 0.1 seconds a frame, 32 seconds are 320 frames; at the usual 1/60 they would be
            // 1920. The usual rate comes back before the next tap.
            Run.Hand.Wait(32f);
            Run.Hand.FrameSeconds = 1f / 60f;
            Run.WaitUntil(static () => Finder.OfType<UITutorialMessageDB>() is var board && board != null && board.pVisible);
            Run.TapAndWait(Finder.OfType<UITutorialMessageDB>()!._BackButton!);
            // The back button of the message only opens a question in the global dialog; the
            // tutorial is gone after "Yes".
            Run.TapAndWait(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnYes!);
            Assert.Null(Running);
            // The step number stands on both sides only so that a failure tells which round it
            // was.
            Assert.Equal((stepsDone, disabledBefore), (stepsDone, DescribeDisabledWidgets()));
        }
    }

    /// <summary>The tutorial starts again after a return to the hub or a restart, and the player has neither lost nor gained coins or cards.</summary>
    [Theory]
    [InlineData(Lesson.Training, 4)]
    [InlineData(Lesson.Summons, 1)]
    [InlineData(Lesson.PowerUpSelection, 5)]
    public void An_unfinished_tutorial_starts_again(Lesson lesson, int steps)
    {
        string firstStep = "";
        // The end is included, so 4 steps give five rounds, from 0 to 4 taps. Even rounds restart
        // the game and odd ones go back to the hub, which covers both ways of leaving.
        for (int stepsDone = 0; stepsDone <= steps; stepsDone++)
        {
            Begin(lesson);
            Run.WaitUntil(static () => Running != null);
            // The first round records the name of the opening step, and each later round must open
            // with that same step rather than resume where the last one stopped.
            firstStep = firstStep.Length == 0 ? Running!.GetStepName()! : firstStep;
            Assert.Equal((stepsDone, firstStep), (stepsDone, Running!.GetStepName()));
            // This is taken after Begin, because the first Begin gives the player items, which
            // would otherwise look like a gain from the tutorial.
            string owned = DescribeOwned();
            DoSteps(lesson, stepsDone);
            if (stepsDone % 2 == 0)
            {
                SaveAll();
                stage.Restart();
            }
            else
            {
                // After three steps of the training the details and the training panel are still
                // open; in the other odd rounds there is nothing to close and this returns at
                // once.
                CloseDetails();
                HubStage.Hub.SetState(HubState.MAIN);
            }
            Run.Hand.Wait(1f);
            Assert.Equal((stepsDone, owned), (stepsDone, DescribeOwned()));
            Assert.False(UserState.TutorialComplete($"{lesson}"));
        }
    }

    [Fact]
    public void Players_past_level_3_are_not_led_to_the_shop()
    {
        // With three levels won the tutorial ends at SelectPowerup, whereas with one it goes on to
        // GoToStore.
        Begin(Lesson.PowerUpSelection, levelsWon: 3);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Assert.Null(Running);
        Assert.True(UserState.TutorialComplete("PowerUpSelection"));
        Assert.Contains(Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps(), static powerUp => powerUp._Id == Punch);
    }

    [Fact]
    public void A_potion_chosen_in_an_unfinished_tutorial_stays_chosen()
    {
        Begin(Lesson.PowerUpSelection);
        // The two taps open the third slot and choose "Heal All", but leave the tutorial before
        // its step in the shop.
        DoSteps(Lesson.PowerUpSelection, 2);
        Run.TapAndWait(Finder.OfType<UiPreBattleProgression>()!._DoneButton);
        Run.Tap("Battle");
        Run.WaitUntil(() => Run.IsSceneReady("Gameplay"));
        // The battle lies between the choice and this second visit, so the selection checked below
        // has outlived both the battle and the return to the hub.
        Begin(Lesson.PowerUpSelection, levelsWon: 3);
        Run.Hand.Wait(2f);
        Run.SaveScreenshot("potion kept");
        Assert.Null(Running);
        Assert.Contains(Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps(), static powerUp => powerUp._Id == Punch);
    }

    /// <summary>After level 3 the tutorial is given only to players with an empty power-up slot, and removes no power-up that they chose.</summary>
    [Theory]
    [InlineData("Heal, Revive, Swap Letters", false)]
    [InlineData("Heal All, Revive", false)]
    [InlineData("Heal, Revive", true)]
    public void The_later_tutorial_needs_an_empty_power_up_slot(string choice, bool isTaught)
    {
        // First throws on a name that no power-up has, so a misspelt name in the test data fails
        // here and not in a later comparison.
        PowerUp[] chosen = [.. choice.Split(", ").Select(static name => GameData.pInstance!._PowerUps.First(powerUp => powerUp._Name == name))];
        Run.GiveGifts(0, [.. chosen.Select(static powerUp => new Backend.State.ItemAmount(powerUp._Id, 1))]);
        // The choice is stored as ids joined by commas, and before Begin, so that it is already
        // there when the screen before the battle opens.
        GamePairData.pPairData!.SetValue(DataManager.SELECTED_POWERUPS, string.Join(',', chosen.Select(static powerUp => powerUp._Id)));
        Begin(Lesson.PowerUpSelection, levelsWon: 3);
        // That no tutorial starts can't be waited for, so the test gives it two seconds to appear
        // and then looks once.
        Run.Hand.Wait(2f);
        // The number of chosen power-ups doesn't decide alone: "Heal All, Revive" and "Heal,
        // Revive" both name two, yet only the second brings the tutorial.
        Assert.Equal(isTaught, Running != null);
        // Compares just as many slots as the player filled and leaves the others open. For "Heal,
        // Revive" these are the first two.
        Assert.Equal(chosen, Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps().Take(chosen.Length));
    }

    [Fact]
    public void The_tutorial_shows_how_to_free_a_power_up_slot()
    {
        Begin(Lesson.PowerUpSelection);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        UiPreBattlePowerUpsMenu list = Finder.OfType<UiPreBattlePowerUpsMenu>()!;
        Run.TapAndWait(list.FindWidget("Revive")!);
        Run.TapAndWait(list.FindWidget("Heal All")!);
        // Two power-ups were chosen by hand after the first step, so SelectPowerup has to be
        // followed twice before GoToStore, instead of once as in the usual order.
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Follow(Lesson.PowerUpSelection, "GoToStore");
        Assert.Contains(Finder.OfType<UiPreBattle>()!.GetSelectedPowerUps(), static powerUp => powerUp._Id == Punch);
    }

    [Fact]
    public void The_hand_points_at_the_empty_slot_again_after_other_actions()
    {
        Begin(Lesson.PowerUpSelection);
        UICharacterInventory team = Finder.OfType<UICharacterInventory>()!;
        // The power-up slots are hidden while the party is edited.
        Run.TapAndWait(team._EditPartyBtn!);
        Run.Hand.Wait(5f);
        // The second tap on the same button ends the editing and brings the slots back, so the
        // hand has something to point at again.
        Run.TapAndWait(team._EditPartyBtn!);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        // AddPowerupIcon is already done here, so SelectPowerup would be next. The tap on "Battle"
        // must neither start the battle nor end the tutorial, but lead back to the slot.
        Run.Tap("Battle");
        Run.Hand.Wait(5f);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
        Follow(Lesson.PowerUpSelection, "GoToStore");
    }

    /// <summary>Other categories of the shop show their items in the same rows, so the tutorial must not point at those.</summary>
    [Fact]
    public void The_tutorial_in_the_shop_waits_while_the_player_looks_around()
    {
        Begin(Lesson.PowerUpSelection);
        // Four steps go through the slot, "Heal All", the link to the store and the "Yes" of its
        // dialog, so the shop is open and only the item is left to pick.
        DoSteps(Lesson.PowerUpSelection, 4);
        Run.WaitUntil(static () => Running != null && Running._Pointer.pVisible);
        UIStoreBrm store = Finder.OfType<UIStoreBrm>()!;
        UIMenu categories = store._UIStoreMainMenu!;
        Run.TapAndWait(categories.FindWidget("Clothing")!);
        Run.WaitUntil(static () => Running!._Pointer.pVisible);
        Assert.Equal("Revive Potion", Running!.pTarget!.pText);
        Run.TapAndWait(categories.FindWidget("Sundries")!);
        Run.Hand.Wait(5f);
        // In this category the hand must be hidden and the list free to scroll, so that the player
        // can browse.
        Assert.Equal((false, true), (Running._Pointer.pVisible, store._UIStoreCategoryItemsMenu.pScrollRect!.Enabled));
        // Opening an item of another category must not count as the step, whose name is checked a
        // second later.
        Run.TapAndWait(store._UIStoreCategoryItemsMenu.pChildWidgets[0]);
        Run.Hand.Wait(1f);
        Assert.Equal("SelectPowerupStoreIcon", Running.GetStepName());
        Run.TapAndWait(Finder.OfType<UiStorePreviewBrm>()!._BackButton!);
        Run.TapAndWait(categories.FindWidget("PowerUps")!);
        Follow(Lesson.PowerUpSelection, "SelectPowerupStoreIcon");
        Follow(Lesson.PowerUpSelection, "BuyPowerUp");
        Run.WaitUntil(static () => Running == null);
    }

    [Fact]
    public void A_chest_opens_only_after_the_tutorial()
    {
        // The gift is owned before the tutorial begins, so during the five seconds below only the
        // tutorial can be holding back the reward display. It must appear once the tutorial is
        // deleted.
        Run.GiveGifts(0, new Backend.State.ItemAmount(17313, 1));
        Begin(Lesson.Training);
        Run.Hand.Wait(5f);
        Assert.Null(Finder.OfType<UiRewardDisplay>());
        Running!.DeleteInstance();
        Run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
    }

    [Fact]
    public void A_second_tap_on_the_team_button_does_not_end_the_tutorial()
    {
        Begin(Lesson.Training);
        DoSteps(Lesson.Training, 1);
        Run.Tap("Team");
        Run.Hand.Wait(5f);
        // The sell button is one that the tutorial disables, so its state shows that the tutorial
        // still holds its locks after the second tap.
        Assert.Equal(WidgetState.DISABLED, Finder.OfType<UICharacterInventory>()!._SellBtn!.pState);
        Follow(Lesson.Training, "SelectCard");
    }

    /// <summary>The panel for evolving has character cards of its own, which must not be taken for those of the training.</summary>
    [Fact]
    public void Opening_the_evolving_panel_does_not_end_the_training_tutorial()
    {
        Begin(Lesson.Training);
        // Two steps open the team and the first card, so the details are on screen and
        // SelectTrainingPet is the step that must survive the detour.
        DoSteps(Lesson.Training, 2);
        UICharacterDetails details = Run.WaitFor<UICharacterDetails>();
        Run.TapAndWait(details._BtnAscend!);
        Run.Hand.Wait(5f);
        Run.TapAndWait(details._AscendUI!._CloseBtn!);
        Follow(Lesson.Training, "SelectTrainingPet");
        Follow(Lesson.Training, "SelectTrainingPet");
        Follow(Lesson.Training, "Train");
    }

    [Fact]
    public void The_tutorial_before_a_battle_waits_for_the_player_to_come_back()
    {
        Begin(Lesson.PowerUpSelection);
        DoSteps(Lesson.PowerUpSelection, 2);
        Run.TapAndWait(Finder.OfType<UiPreBattleProgression>()!._BackButton!);
        // The screen is looked up again and its back button tapped a second time, because after
        // two steps the list of power-ups is open on top of it.
        Run.TapAndWait(Finder.OfType<UiPreBattleProgression>()!._BackButton!);
        Assert.Equal((HubState.LEVEL_SELECTION, null), (HubStage.Hub.pState, Running));
        Run.Hand.Wait(5f);
        // Enters the same level as Begin did. The tutorial then starts from AddPowerupIcon,
        // although that step was done before leaving.
        EnterPreBattle(level: 1);
        Follow(Lesson.PowerUpSelection, "AddPowerupIcon");
        Follow(Lesson.PowerUpSelection, "SelectPowerup");
    }

    [Fact]
    public void The_power_up_tutorial_is_completed_without_a_purchase()
    {
        Begin(Lesson.PowerUpSelection);
        int coins = Money.pGameCurrency;
        // Five steps open the preview of the item, where only the purchase is missing. Going back
        // from there must still complete the tutorial and leave the coins as they were.
        DoSteps(Lesson.PowerUpSelection, 5);
        Assert.Equal("BuyPowerUp", Running!.GetStepName());
        Run.TapAndWait(Finder.OfType<UiStorePreviewBrm>()!._BackButton!);
        Run.WaitUntil(static () => Running == null, seconds: 5f);
        Assert.True(UserState.TutorialComplete("PowerUpSelection"));
        Assert.Equal(coins, Money.pGameCurrency);
    }

    [Fact]
    public void The_battle_tutorial_starts_again_in_the_next_battle()
    {
        string[] steps = ["PowerupButton", "ShowPowerup", "End"];
        for (int stepsDone = 0; stepsDone < steps.Length; stepsDone++)
        {
            Begin(Lesson.PowerUpsInBattle);
            // Follows the steps before the one under test: none in the first round, then
            // PowerupButton, then PowerupButton and ShowPowerup.
            Array.ForEach(steps[..stepsDone], step => Follow(Lesson.PowerUpsInBattle, step));
            Run.WaitUntil(() => Running != null && Running.GetStepName() == steps[stepsDone], steps[stepsDone]);
            // Only the middle round restarts the game; the other two leave the battle straight for
            // the hub.
            if (stepsDone == 1)
            {
                SaveAll();
                stage.Restart();
            }
            HubStage.Hub.SetState(HubState.MAIN);
            // Both conditions are needed, because the state of the hub and the loading of its
            // scene are separate things and the message must be looked for after both.
            Run.WaitUntil(() => Run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN);
            Assert.Empty(Finder.AllOfType<UITutorialMessageDB>());
        }
        Assert.False(UserState.TutorialComplete("PowerUpsInBattle"));
    }

    /// <summary>The tutorial doesn't block autoplay, and ends together with the battle.</summary>
    [Theory]
    [InlineData("PowerupButton")]
    [InlineData("End")]
    public void Autoplay_finishes_a_battle_during_its_tutorial(string step)
    {
        Begin(Lesson.PowerUpsInBattle);
        Run.WaitUntil(static () => Running != null && Running._Pointer.pVisible);
        if (step == "End")
        {
            Follow(Lesson.PowerUpsInBattle, "PowerupButton");
            Follow(Lesson.PowerUpsInBattle, "ShowPowerup");
            Run.WaitUntil(() => Running!.GetStepName() == step, step);
        }
        bool isOver = false;
        // Subscribes before autoplay is switched on, so that the end of the battle can't be
        // missed.
        BattleManager.BattleEnded += _ => isOver = true;
        ScrabbleManager.pInstance!.SetAutoplay(true);
        Run.WaitUntil(() => isOver, seconds: 900f);
        Run.Hand.Wait(0.5f);
        Assert.Null(Running);
        Assert.Null(Finder.OfType<UITutorialMessageDB>());
        // If the list was open and closed by itself, the tutorial counts as completed.
        Assert.Equal(step == "End", UserState.TutorialComplete("PowerUpsInBattle"));
    }

    [Fact]
    public void A_tutorial_without_its_target_ends_and_starts_again_later()
    {
        Begin(Lesson.Training);
        Run.WaitUntil(static () => Running != null && Running._Pointer.pVisible);
        // The tutorial has disabled the store button, so this tap must leave the hub in its main
        // state.
        Run.Tap("Store");
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        DoSteps(Lesson.Training, 1);
        UICharacterInventory team = Run.WaitFor<UICharacterInventory>();
        Assert.Equal(WidgetState.DISABLED, team._EditPartyBtn!.pState);
        // Takes the target away from the running tutorial. It must then end by itself and unlock
        // the buttons on both screens, without being recorded as completed, so that the next visit
        // to the hub starts it again.
        TrainingTutorialManager.PointAt(null);
        Run.WaitUntil(static () => Running == null, seconds: 5f);
        Run.Hand.Wait(0.1f);
        Assert.Equal((WidgetState.INTERACTIVE, WidgetState.INTERACTIVE), (team._EditPartyBtn.pState, Finder.OfType<UiMainBottomHUD>()!._Store.pState));
        HubStage.Hub.SetState(HubState.MAIN);
        Run.WaitUntil(static () => Running != null);
    }

    [Fact]
    public void The_training_tutorial_is_completed_without_enough_coins()
    {
        Begin(Lesson.Training);
        // Changes the coins in the backend's database, so the game knows nothing of it until the
        // next line fetches the balance. Both come before the steps, so that the training panel
        // opens with too few coins.
        Run.Backend.State.Execute($"UPDATE wallet SET coins = 5");
        Money.UpdateMoneyFromServer();
        DoSteps(Lesson.Training, 4);
        Follow(Lesson.Training, "Train");
        Assert.True(UserState.TutorialComplete("Training"));
        // Instead of training, the tap on the button brought up an offer to buy, which has to be
        // closed before the button below can be checked.
        Run.TapAndWait(Run.WaitFor<UIBuyClosestItem>()._CloseButton);
        Assert.Equal((null, WidgetState.INTERACTIVE), (Running, Finder.OfType<UICharacterDetails>()!._TrainingUI!._TrainBtn!.pState));
    }

    /// <summary>The tutorial on summons is offered only at this level, so it comes before any that the player has left earlier.</summary>
    [Fact]
    public void The_tutorial_on_power_ups_waits_for_the_one_on_summons()
    {
        Run.GiveGifts(0, new Backend.State.ItemAmount(Punch, 1));
        // Begin can't be used here: for the summons it marks the tutorial on power-ups as
        // completed, and this test needs both of them open.
        Prepare(levelsWon: 3);
        NoticeRun.ReenterHub();
        Run.WaitUntil(static () => Running is SummonsTutorialManager);
        // The other tutorial has been created but is not the running one, so it is waiting and not
        // missing.
        Assert.NotNull(PowerUpSelectionTutorialManager.pInstance);
    }

    [Fact]
    public void The_training_tutorial_repeats_its_steps_after_going_back()
    {
        Begin(Lesson.Training);
        DoSteps(Lesson.Training, 4);
        Assert.Equal("Train", Running!.GetStepName());
        Run.TapAndWait(Finder.OfType<UICharacterDetails>()!._TrainingUI!._CloseBtn!);
        // Closing the training panel went back one step. This opens it again, and closing the
        // details as well then goes back to SelectCard.
        Follow(Lesson.Training, "SelectTrainingPet");
        Run.TapAndWait(Finder.OfType<UICharacterDetails>()!._TrainingUI!._CloseBtn!);
        Run.TapAndWait(Finder.OfType<UICharacterDetails>()!._BtnClose!);
        // SelectTeam is left out because the team screen has stayed open.
        foreach (string step in new[] { "SelectCard", "SelectTrainingPet", "SelectTrainingPet", "Train" })
        {
            Follow(Lesson.Training, step);
        }
        Assert.Null(Running);
    }

    [Fact]
    public void The_summons_tutorial_ends_although_the_details_fail_to_load()
    {
        Begin(Lesson.Summons);
        Follow(Lesson.Summons, "SelectSummons");
        UiCharacterSummon summonScreen = Run.WaitFor<UiCharacterSummon>();
        Run.DragSeal(summonScreen._CommonTokenWidget!, ScreenCoordinates.GetCenter(summonScreen._SummonArea!.pRectTransform));
        SummonCharacterEffect reveal = Run.WaitFor<SummonCharacterEffect>();
        Run.WaitUntil(() => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation);
        // Without this the details could come from the cache, and the fault added next would have
        // no request to hit.
        Run.Game.BundleCache.Clear();
        Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "pfuicharacterdetails"));
        Run.Hand.Tap(reveal);
        Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        Run.Tap("No");
        Run.Hand.Wait(1f);
        Assert.Null(Running);
        Assert.True(UserState.TutorialComplete("Summons"));
    }

    /// <param name="isLeaving">Whether the player returns to the hub before it turns out that the seal is gone. The tutorial has started again there.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_summons_tutorial_ends_when_a_lost_response_used_the_only_seal(bool isLeaving)
    {
        Begin(Lesson.Summons);
        // Takes away one seal so that the drag below uses the last one; the test later expects a
        // quantity of 0.
        CommonInventoryData.pInstance.RemoveItem(LeafSeal, updateServer: true, 1);
        Follow(Lesson.Summons, "SelectSummons");
        UiCharacterSummon summonScreen = Run.WaitFor<UiCharacterSummon>();
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RedeemItems"));
        Run.DragSeal(summonScreen._CommonTokenWidget!, ScreenCoordinates.GetCenter(summonScreen._SummonArea!.pRectTransform));
        Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, seconds: 60f);
        // The fault must be gone before "OK" is tapped, so that the requests that follow can
        // succeed and show that the seal is used.
        Run.Backend.Faults.Clear();
        Run.Tap("OK");
        if (isLeaving)
        {
            HubStage.Hub.SetState(HubState.MAIN);
            Run.WaitUntil(static () => Running != null && CommonInventoryData.pInstance.GetQuantity(LeafSeal) == 0);
            Follow(Lesson.Summons, "SelectSummons");
            // The earlier screen was left with the return to the hub. The wait after this block
            // reads the variable, so it watches whichever screen was assigned last.
            summonScreen = Run.WaitFor<UiCharacterSummon>();
        }
        Run.WaitUntil(() => summonScreen._NoTokens!.pVisible);
        Run.Hand.Wait(0.5f);
        Run.SaveScreenshot("no-seals");
        Assert.Null(Running);
        Assert.True(UserState.TutorialComplete("Summons"));
    }

    /// <summary>The next victory would end the level at which this tutorial is offered.</summary>
    [Fact]
    public void The_training_tutorial_starts_after_the_game_was_closed_during_rewards()
    {
        Run.GiveGifts(0, new Backend.State.ItemAmount(Imp, 1));
        Prepare(levelsWon: 0);
        // Progress stands at no wins while this report holds a win of the first level. Saving and
        // restarting now leaves the game as if it had been closed before the rewards were
        // collected.
        LevelReport.Create(
            won: true,
            new SelectedLevelInfo { _Land = Wood, _Difficulty = Wood._DifficultyLevels[0], _Level = Wood._DifficultyLevels[0]._Levels[0] },
            isFirstAttempt: true,
            []);
        SaveAll();
        stage.Restart();
        Run.WaitUntil(static () => Running is TrainingTutorialManager);
    }

    /// <summary>The tutorial may have been completed on another device while its bundle was loading.</summary>
    [Fact]
    public void A_tutorial_completed_while_it_loads_is_not_shown()
    {
        Run.GiveGifts(0, new Backend.State.ItemAmount(Imp, 1));
        Prepare(levelsWon: 1);
        // Makes the tutorial's bundle load anew, which leaves time for the next lines to mark it
        // as completed while it is still on its way.
        Run.Game.BundleCache.Clear();
        NoticeRun.ReenterHub();
        UserState.AddTutorial("Training");
        Run.WaitFor<UiMainBottomHUD>();
        Assert.Null(Running);
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    [Fact]
    public void No_tutorial_starts_without_the_items_it_needs()
    {
        // Calls Prepare and ReenterHub directly, because Begin would give the very items that have
        // to be missing.
        Prepare(levelsWon: 1);
        NoticeRun.ReenterHub();
        Run.Hand.Wait(2f);
        Assert.Empty(Finder.AllOfType<PointerTutorial>());
    }

    /// <summary>Otherwise "First Chapter" would wait for a tutorial that can't start.</summary>
    [Fact]
    public void The_tutorial_on_summons_counts_as_completed_if_all_seals_are_used()
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.RemoveItem(LeafSeal, updateServer: true, inventory.GetQuantity(LeafSeal));
        Prepare(levelsWon: 3);
        // Makes sure that the task isn't counted yet, so that the 1 after the restart can only
        // come from the tutorial being marked as completed.
        Assert.Equal(0, CountFirstChapter());
        NoticeRun.ReenterHub();
        Run.WaitUntil(static () => UserState.TutorialComplete("Summons"));
        Assert.Null(Running);
        SaveAll();
        stage.Restart();
        Run.WaitUntil(() => CountFirstChapter() == 1);

        // Reads the count from the backend's own database, not from what the game shows.
        int CountFirstChapter() => Run.Backend.State.QueryValue<int>($"SELECT steps FROM taskCount WHERE taskGroup = {FirstChapter}");
    }

    private static string DescribeOwned()
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        int heroes = inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Length;
        return $"{Money.pGameCurrency} coins, {Money.pCashCurrency} gems, {heroes} heroes, {inventory.GetQuantity(Punch)} punches";
    }

    /// <summary>Returns all widgets that are visible but disabled.</summary>
    private static string DescribeDisabledWidgets() => string.Join(", ", Finder.AllOfType<UIWidget>()
        .Where(static widget => widget.pState != WidgetState.INTERACTIVE && widget.pVisibleInHierarchy)
        .Select(static widget => $"{widget.Transform.Parent!.Owner.Name}/{widget.Name}").Order());

    /// <summary>
    /// Marks the two opening tutorials as completed, so that they can't start in place of the
    /// tested one, and sets the progress. The index starts at 0, so the number of levels won is
    /// also the index of the next level: 1 means that the second level is next.
    /// </summary>
    private static void Prepare(int levelsWon)
    {
        UserState.AddTutorial("FirstBattle");
        UserState.AddTutorial("LevelSelection");
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        progress.UpdateLandProgress(levelIndex: levelsWon, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
    }

    /// <summary>Gives the player what the tutorial needs, and goes to the screen where it starts.</summary>
    private void Begin(Lesson lesson, int levelsWon = 1)
    {
        // Owning a Punch stands for having received all three gifts, so repeated calls in one test
        // give them once. A test that gives a Punch itself therefore gets no Imp or Beetle from
        // here.
        if (CommonInventoryData.pInstance.GetQuantity(Punch) == 0)
        {
            Run.GiveGifts(0, new(Punch, 1), new(Imp, 1), new(Beetle, 1));
        }
        // The argument counts only for the training and the choice of power-ups; the summons
        // always get 3 and the battle 0.
        Prepare(lesson switch { Lesson.Summons => 3, Lesson.PowerUpsInBattle => 0, _ => levelsWon });
        // At the chosen progress another tutorial could start first, so the one that would compete
        // is marked as completed.
        if (lesson == Lesson.Summons)
        {
            UserState.AddTutorial("PowerUpSelection");
        }
        else if (lesson == Lesson.PowerUpSelection)
        {
            UserState.AddTutorial("Training");
        }
        // A previous round may have left the details open over the hub.
        CloseDetails();
        NoticeRun.ReenterHub();
        Run.PassNotices();
        Run.WaitFor<UiMainBottomHUD>();
        if (lesson is Lesson.PowerUpSelection or Lesson.PowerUpsInBattle)
        {
            // The level matches the progress set above: the first one when nothing is won,
            // otherwise the second.
            EnterPreBattle(lesson == Lesson.PowerUpsInBattle ? 0 : 1);
        }
        if (lesson == Lesson.PowerUpsInBattle)
        {
            Run.Tap("Battle");
            Run.WaitUntil(() => Run.IsSceneReady("Gameplay"));
        }
    }

    /// <summary>
    /// The level is a zero-based index into the first difficulty of the land.
    /// </summary>
    private void EnterPreBattle(int level)
    {
        HubStage.Hub.SetState(
            HubState.PRE_BATTLE,
            new SelectedLevelInfo { _Land = Wood, _Difficulty = Wood._DifficultyLevels[0], _Level = Wood._DifficultyLevels[0]._Levels[level] });
        Run.WaitUntil(static () => Finder.OfType<UiPreBattleProgression>() != null && Finder.OfType<UICharacterInventory>() != null);
        Run.Hand.Wait(0.5f);
    }

    /// <summary>Does what the first steps ask for, even if no tutorial is running.</summary>
    private void DoSteps(Lesson lesson, int steps)
    {
        // These are functions because most of the widgets exist only after the tap before them, so
        // each is looked up when its turn comes. The last branch is meant for PowerUpSelection;
        // the tutorial in battle has no list here and is played with Follow.
        Func<UIWidget?>[] targets = lesson switch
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
        // The slice throws if more steps are asked for than the list has: 4 for the training, 1
        // for the summons and 5 for the power-ups.
        foreach (Func<UIWidget?> find in targets[..steps])
        {
            Run.Hand.Tap(find()!);
            // A tap may start a download, and the next widget can't be found until the loading
            // sign is gone.
            Run.WaitUntil(static () => Finder.ByName("PfUILoadingGears") == null);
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
        // The training panel belongs to the details even while hidden, so its activity is checked
        // and not its existence. It is closed first because it lies over the button that closes
        // the details.
        if (details._TrainingUI!.Owner.ActiveInHierarchy)
        {
            Run.TapAndWait(details._TrainingUI._CloseBtn!);
        }
        Run.TapAndWait(details._BtnClose!);
    }

    /// <summary>Waits for a step of the tutorial and does what it asks for.</summary>
    private void Follow(Lesson lesson, string step)
    {
        // Two steps are exempt from the visible hand: TokenSelection has a drag pointer on the
        // summons screen, and ShowPowerup is passed with a button of its own.
        Run.WaitUntil(() => Running != null && Running.GetStepName() == step && (Running._Pointer.pVisible || step is "TokenSelection" or "ShowPowerup"), step);
        Run.Hand.Wait(1f);
        Run.SaveScreenshot($"lesson {lesson} {++pictureCount} {step}", 0f);
        if (step == "ShowPowerup")
        {
            Run.Tap("BtnHelpNext");
        }
        else if (step == "TokenSelection")
        {
            UiCharacterSummon summonScreen = Finder.OfType<UiCharacterSummon>()!;
            Assert.True(summonScreen._DragPointer!.pVisible);
            // The pointer for dragging must still be there after five idle seconds, not only when
            // the step begins.
            Run.Hand.Wait(5f);
            Assert.True(summonScreen._DragPointer.pVisible);
            Run.DragSeal(summonScreen._CommonTokenWidget!, ScreenCoordinates.GetCenter(summonScreen._SummonArea!.pRectTransform));
            Run.ViewSummonedHero();
        }
        else
        {
            // Taps where the hand points and not on a known widget, so a hand at the wrong place
            // makes the next step fail to arrive.
            Run.TapAtHand();
        }
        Run.Hand.Wait(0.3f);
    }

    private void SaveAll()
    {
        bool isSaved = false;
        PairData.SaveAll(saved => isSaved = saved);
        // A failed save leaves the flag false, so the wait goes on and the test can't continue to
        // a restart with unsaved data.
        Run.WaitUntil(() => isSaved);
    }
}
