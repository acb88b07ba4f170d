/*
 * Plays the star lesson with the simulated hand and checks that it completes, restarts, can be
 * skipped, or doesn't begin. The constructor sets the player's progress, and GiveCardsAndGoHome
 * adds the spare cards and enters the hub again, which starts the lesson. From there the tests
 * follow the hand through the names in steps and then read the messages in texts with ReachText.
 * Lesson is null while no lesson runs, so the tests use it both to read the current step and to
 * see that the lesson has ended.
 */
using Backend.Faults;
using Backend.State;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Tests the lesson after the second level, which shows new players what a character needs for a new star.</summary>
public sealed class AscendLessonTests : IDisposable
{
    private const int CandleImp = 17012;

    /// <summary>
    /// In the order in which the hand points at them. FollowHandTo takes the whole list along with
    /// its goal; the tests pass an empty goal to get past the last step, where the first of the
    /// texts appears.
    /// </summary>
    private static readonly string[] steps = ["SelectTeams", "SelectWumbleLeader", "SelectAscendTab", "SelectEmptySlot", "SelectCharacter"];
    private static readonly string[] texts = ["AscendInfoIntro", "AscendInfoStars", "AscendInfoCurrency", "AscendButtonInfo"];

    private readonly HubStage stage = new(hasLessons: true, canRestart: true);

    public AscendLessonTests()
    {
        stage.WaitFor<UiMainHub>();
        UserState.AddTutorial("LevelSelection");
        var progress = new PlayerProgress();
        // Levels count from zero, so index 2 is the third level and two levels lie behind the
        // player.
        progress.UpdateLandProgress(levelIndex: 2, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
    }

    private static AscendTutorialManager Lesson => AscendTutorialManager.pInstance!;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_lesson_shows_what_a_star_costs_and_consumes_no_cards()
    {
        GiveCardsAndGoHome();
        // Counted after the gift and before the lesson, so that the comparison below shows only
        // what the lesson itself took.
        int cards = CountCards();
        stage.Run.FollowHandTo("", steps);
        foreach (string text in texts)
        {
            ReachText(text);
            // The last message is not left with the next button, because the test closes it with
            // the button under the hand.
            if (text != texts[^1])
            {
                stage.Run.Tap("BtnHelpNext");
            }
        }
        // The button that the hand points at closes the lesson, like the button of the message, and consumes no cards.
        stage.Run.TapAtHand();
        AssertLessonOver();
        Assert.Equal((cards, 0), (CountCards(), CharacterTrainingManager.pInstance!.pSelectedItems.Count));
        // After the lesson everything on the panel can be used.
        stage.Run.Tap("Ascend_1");
        stage.Run.Hand.Wait(0.6f);
        stage.Run.GiveUpCard();
        Assert.Single(CharacterTrainingManager.pInstance.pSelectedItems);
        stage.Run.ReturnToHub();
        // Gives a lesson that wrongly starts again time to appear. Without the wait, the check for
        // null could pass too early.
        stage.Run.Hand.Wait(2f);
        Assert.Null(Lesson);
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }

    [Fact]
    public void The_leader_can_be_tapped_in_the_party_as_well()
    {
        GiveCardsAndGoHome();
        stage.Run.FollowHandTo("SelectWumbleLeader", steps);
        UICharacterInventory team = Finder.OfType<UICharacterInventory>()!;
        // Cards that are being sold or chosen for the party don't open their details, so both buttons are disabled.
        Assert.Equal((WidgetState.DISABLED, WidgetState.DISABLED), (team._SellBtn!.pState, team._EditPartyBtn!.pState));
        // Taps the card itself instead of the place the hand points at; the lesson has to accept
        // this and move on to the tab.
        stage.Run.Hand.Tap(team._PartyCards[0]);
        stage.Run.ReachStep("SelectAscendTab");
    }

    [Fact]
    public void Going_home_in_any_step_restarts_the_lesson()
    {
        GiveCardsAndGoHome();
        // Every pass starts at the first step again and goes one step further than the pass
        // before. The third, for example, goes through two steps to SelectAscendTab before it
        // leaves.
        foreach (string step in steps)
        {
            stage.Run.FollowHandTo(step, steps);
            stage.Run.ReturnToHub();
            stage.Run.ReachStep(steps[0]);
        }
        stage.Run.FollowHandTo("", steps);
        ReachText(texts[0]);
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }

    [Fact]
    public void A_card_that_can_not_be_opened_ends_the_lesson_until_the_player_comes_home()
    {
        GiveCardsAndGoHome();
        stage.Run.FollowHandTo("SelectWumbleLeader", steps);
        // With the cache emptied, the details screen has to be requested again. Otherwise it could
        // open from the cache and the fault would not be met.
        stage.Run.Game.BundleCache.Clear();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuicharacterdetails"));
        stage.Run.TapAtHand();
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null, seconds: 200f);
        stage.Run.Hand.Wait(10f);
        // The lesson outlasts the error message while that is open; it ends only after the player
        // answers No.
        Assert.NotNull(Lesson);
        stage.Run.Tap("No");
        stage.Run.WaitUntil(static () => Lesson == null);
        Assert.True(Finder.OfType<UICharacterInventory>()!.pInteractableInHierarchy);
        // Has to come before the return to the hub, since the repeated lesson opens the same
        // details screen.
        stage.Run.Backend.Faults.Clear();
        stage.Run.ReturnToHub();
        stage.Run.FollowHandTo("", steps);
        ReachText(texts[0]);
    }

    [Fact]
    public void Closing_the_game_in_any_step_restarts_the_lesson()
    {
        GiveCardsAndGoHome();
        foreach (string step in (string[])[.. steps, .. texts])
        {
            stage.Run.FollowHandTo(step, steps);
            // For a name from steps, IndexOf gives -1 and the loop doesn't run. For the third text
            // it gives 2, so three texts are reached and the next button is tapped twice.
            for (int i = 0; i <= Array.IndexOf(texts, step); i++)
            {
                ReachText(texts[i]);
                if (texts[i] != step)
                {
                    stage.Run.Tap("BtnHelpNext");
                }
            }
            Assert.Equal("", string.Join("\n", stage.Run.Errors));
            stage.Restart();
            stage.Run.PassNotices();
        }
        // Covers the restart in the last text: having seen every message doesn't complete the
        // lesson as long as it isn't closed.
        stage.Run.ReachStep(steps[0]);
    }

    [Fact]
    public void The_lesson_can_be_skipped_in_any_step()
    {
        GiveCardsAndGoHome();
        foreach (string step in (string[])[.. steps, texts[0]])
        {
            stage.Run.FollowHandTo(step, steps);
            if (step == texts[0])
            {
                ReachText(step);
            }
            stage.Run.Tap("BtnHelpClose");
            stage.Run.Tap("Yes");
            AssertLessonOver();
            // After skipping, cards outside the parties must react to taps again, whichever step
            // had limited the input.
            IEnumerable<UiCardThumbnail> freeCards = Finder.AllOfType<UiCardThumbnail>()
                .Where(static card => card.pData is UserItemData item && !IsInParty(item));
            Assert.All(freeCards, static card => Assert.True(card.pInteractable));
            // Skipping has marked the lesson as complete. Without this reset it would not start
            // for the next pass.
            UserState.ResetTutorial("Evolving");
            stage.Run.ReturnToHub();
        }
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }

    /// <summary>
    /// The progress from the constructor is in place and only the gift is left out, so the missing
    /// cards are what keeps the lesson away.
    /// </summary>
    [Fact]
    public void The_lesson_does_not_start_without_spare_cards()
    {
        NoticeRun.ReenterHub();
        stage.Run.PassNotices();
        stage.Run.Hand.Wait(2f);
        Assert.Null(Lesson);
    }

    private static int CountCards() => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Length;

    private static bool IsInParty(UserItemData item) => CharacterInventoryManager.pInstance!.IsItemInAnyParty(item.UserInventoryID);

    private void GiveCardsAndGoHome()
    {
        stage.Run.GiveGifts(5000, new ItemAmount(CandleImp, 2));
        NoticeRun.ReenterHub();
        stage.Run.PassNotices();
    }

    private void ReachText(string text)
    {
        // The lesson may not exist yet when the wait begins, so null counts as not reached instead
        // of failing.
        stage.Run.WaitUntil(() => Lesson != null && Lesson.GetStepName() == text, text);
        stage.Run.Hand.Wait(1.2f);
        stage.Run.SaveScreenshot("lesson " + text, 0f);
    }

    /// <summary>
    /// The end has three signs: the manager is gone, the completion is recorded, and no message is
    /// left on the screen.
    /// </summary>
    private void AssertLessonOver()
    {
        stage.Run.WaitUntil(static () => Lesson == null);
        stage.Run.Hand.Wait(0.2f);
        Assert.True(UserState.TutorialComplete("Evolving"));
        Assert.Null(Finder.OfType<Veltrix.Tutorials.UITutorialMessageDB>());
    }
}
