/*
 * Plays the tutorials of the workbench's lessons page by tapping widgets by name and checks the
 * lesson's step, the locked widgets and the player's coins in between. Open starts a game directly
 * on that page, and WaitForStep holds the test until the named step is showing, so that taps don't
 * arrive too early. The tests cover a full run, leaving and skipping, the health tutorial with its
 * pointer, and lessons built in code without text or voice. Completion is read from UserState, and
 * a null UI._GlobalExclusiveUI shows that no screen still holds the input after a lesson.
 */
using Brindlemoor.Workbench;
using Veltrix.Sounds;
using Veltrix.Tutorials;
using Veltrix.Ui;
using Lesson = Veltrix.Tutorials.TutorialManager;

namespace Play.Tests;

/// <summary>The workbench's sample tutorial, which has every kind of step, played as a new player would.</summary>
public sealed class LessonsPageTests
{
    private static LessonsPage Page => Finder.OfType<LessonsPage>()!;

    /// <summary>
    /// Searches again at each access, so that a lesson that has ended or was left with its page
    /// isn't used any longer.
    /// </summary>
    private static Lesson Lesson => Finder.OfType<Lesson>()!;

    [Fact]
    public void Every_kind_of_step_is_played_and_the_reward_comes_once()
    {
        using GameRun run = Open();
        // The balance before the lesson is the base for the later checks: it must be unchanged
        // during the last step and exactly 20 higher after it.
        int coins = Money.pGameCurrency;
        run.Tap("Begin");
        WaitForStep(run, "Hello");
        Assert.Equal(Color.White, Finder.OfType<UITutorialMessageDB>()!.FindWidget("BtnHelpNext")!.pColor);
        Assert.Contains(Finder.AllOfType<SoundChannel>(), static channel => channel._Pool == "VO_Pool" && channel.pIsPlaying);
        run.Tap("BtnHelpNext");
        WaitForStep(run, "Paging");
        run.Tap("BtnHelpBack");
        run.SaveScreenshot("lesson back");
        run.Tap("BtnHelpNext");
        run.Tap("BtnHelpNext");
        WaitForStep(run, "Bell");
        // The Bell step locks the other switches, so this tap must have no effect. The lock has to
        // be lifted again when the next step begins, which is checked below.
        run.Tap("Switch2");
        Assert.Equal(WidgetState.DISABLED, Page.FindWidget("Switch2")!.pState);
        run.Tap("Bell");
        WaitForStep(run, "Mushroom");
        Assert.Equal(WidgetState.INTERACTIVE, Page.FindWidget("Switch2")!.pState);
        Assert.Equal(1f, Page.FindWidget("Bell")!.Get<ElementGroup>()!.Alpha);
        run.Hand.Tap(Finder.ByName("Mushroom")!);
        WaitForStep(run, "Letter");
        run.Hand.Drag(MiddleOf("Letter"), MiddleOf("Mailbox"));
        WaitForStep(run, "Hourglass");
        WaitForStep(run, "Owl");
        WaitForStep(run, "Lanterns");
        // This step needs more than one tap: after Lanterns and Switch2 it is still the current
        // one, and the tap on Switch3 completes it.
        run.Tap("Lanterns");
        run.Tap("Switch2");
        Assert.Equal("Lanterns", Lesson.GetStepName());
        run.Tap("Switch3");
        WaitForStep(run, "Thanks");
        Assert.Equal(coins, Money.pGameCurrency);
        // The long wait shows that the last step neither pays the reward nor ends by itself. The
        // coins come after the player has tapped the Done button.
        run.Hand.Wait(70f);
        Assert.Equal(coins, Money.pGameCurrency);
        run.Tap("BtnHelpDone");
        run.WaitUntil(static () => Page._BtnBegin.pVisible);
        run.Hand.Wait(2f);
        Assert.Equal(coins + 20, Money.pGameCurrency);
        Assert.True(UserState.TutorialComplete("WorkbenchLesson"));
        Assert.Null(UI._GlobalExclusiveUI);
        run.SaveScreenshot("lesson over");
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_left_tutorial_continues_at_its_step_and_skipping_asks_first()
    {
        using GameRun run = Open();
        run.Tap("Begin");
        WaitForStep(run, "Hello");
        run.Tap("BtnHelpClose");
        run.SaveScreenshot("lesson question");
        // Declining the question leaves the lesson at Hello. The two taps on Next that follow
        // therefore pass Hello and Paging and arrive at Bell.
        run.Tap("No");
        run.Tap("BtnHelpNext");
        run.Tap("BtnHelpNext");
        run.Tap("Bell");
        WaitForStep(run, "Mushroom");
        run.Tap("Back");
        run.Hand.Wait(0.5f);
        Assert.Null(Finder.OfType<Veltrix.Tutorials.UITutorialMessageDB>());
        run.Tap("Lessons");
        run.WaitUntil(static () => Finder.OfType<LessonsPage>() != null && Page._BtnBegin.pVisible);
        // The page was left during Mushroom, so beginning again must resume there and not at
        // Hello.
        run.Tap("Begin");
        WaitForStep(run, "Mushroom");
        run.Tap("BtnHelpClose");
        run.Tap("Yes");
        run.WaitUntil(static () => Page._BtnBegin.pVisible);
        Assert.True(UserState.TutorialComplete("WorkbenchLesson"));
        // Skipping has marked the lesson as complete and dropped its saved step, so a new start
        // begins at Hello again.
        run.Tap("Begin");
        WaitForStep(run, "Hello");
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void The_health_tutorial_shows_a_hand_and_allows_walking_when_it_is_left()
    {
        using GameRun run = Open();
        run.Tap("BtnHealth");
        WaitForStep(run, "Fight");
        Assert.Equal((true, false), (Page._HealthPointer.pVisible, AvAvatar.pInputEnabled));
        run.Tap("BtnHelpNext");
        run.Tap("BtnHelpDone");
        run.WaitUntil(static () => Page._BtnHealth.pVisible);
        Assert.Equal((false, true), (Page._HealthPointer.pVisible, AvAvatar.pInputEnabled));
        run.Tap("BtnHealth");
        WaitForStep(run, "Fight");
        // Leaves the page in the middle of the lesson, without the Done button. Walking must be
        // allowed again here too, as the player would otherwise be unable to move.
        Finder.OfType<WorkbenchScreen>()!.OpenPage("Menu");
        run.Hand.Wait(0.5f);
        Assert.True(AvAvatar.pInputEnabled);
    }

    /// <summary>One step has no text; the next one waits for a voice recording that doesn't exist.</summary>
    [Fact]
    public void A_lesson_ends_also_without_texts_or_voices()
    {
        using GameRun run = Open();
        TutorialStep[] steps =
            [new(), new() { _StepText = new LocaleString("Listen!"), _DisableBoardButtons = true, _VO_URL = "RS_DATA/lessons/SndMissing" }];
        // Each step gets a lesson of its own, so that it is both the first and the last step and
        // its end is also the end of the lesson.
        foreach (TutorialStep step in steps)
        {
            Lesson lesson = new SceneObject("Lesson").Add<Lesson>();
            lesson._TutSteps = [step];
            lesson.ShowTutorial();
            if (step._DisableBoardButtons)
            {
                run.Hand.Wait(1f);
                run.Tap("BtnHelpDone");
            }
            else
            {
                // A step without text offers no button to tap, so the test moves on in code. As
                // there is no further step, this ends the lesson.
                lesson.StartNextTutorial();
            }
            run.Hand.Wait(0.1f);
            // The variable still holds a reference, so the comparison is true through the
            // component's own equality operator, which treats a destroyed component as null.
            // Assert.Null would check the bare reference and fail.
            Assert.True(lesson == null);
            Assert.Null(UI._GlobalExclusiveUI);
        }
    }

    private static Vector2 MiddleOf(string name) => Finder.ByName(name)!.Element!.WorldRect.Center;

    private static GameRun Open()
    {
        var run = new GameRun();
        // The page must be chosen before the scene is loaded. The wait below also covers the
        // money, because a test reads the balance right after this method.
        LaunchSettings.Set(LaunchSettings.Page, "Lessons");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Finder.OfType<LessonsPage>() != null && Page._BtnBegin.pVisible && Money.pIsReady);
        return run;
    }

    private static void WaitForStep(GameRun run, string step)
    {
        // The lesson may not exist yet or may be gone for a moment, so null counts as not reached.
        // The step name is passed on to tell which wait has failed.
        run.WaitUntil(() => Lesson != null && Lesson.IsShowingTutorial() && Lesson.GetStepName() == step, step);
        run.Hand.Wait(0.1f);
        run.SaveScreenshot("lesson " + step, 0.5f);
    }
}
