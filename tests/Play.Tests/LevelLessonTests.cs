/*
 * Follows the pointing hand of the level tutorial from the hub to the first battle and interrupts
 * it in different ways: defeat, a message, going back, a restart of the game, a lost connection
 * and a missing target. The names in steps are the route, and the helpers of LessonRun wait for a
 * step's hand and tap at its fingertip. Several tests loop over the steps and break off at a
 * different one each time, so each round must bring the tutorial back to its first step before the
 * next begins.
 */
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Brindlemoor.Tutorials;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The tutorial that leads a new player into the first level.</summary>
public sealed class LevelLessonTests : IDisposable
{
    /// <summary>
    /// The order is that in which the hand visits the steps. The tests rely on it when they use the
    /// first, the last or all but the first.
    /// </summary>
    private static readonly string[] steps = ["WorldButtonSelection", "LandSelection", "LevelSelection", "ArrowSelection", "BattleSelection"];

    private readonly HubStage stage = new(hasLessons: true, canRestart: true);

    private static LevelSelectTutorialManager Lesson => LevelSelectTutorialManager.pInstance!;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_hand_leads_into_the_first_battle_and_its_victory_ends_the_lesson()
    {
        stage.Run.FollowHand(steps);
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsPlayerTurn);
        Assert.Null(Lesson);
        stage.Run.End(isWon: true);
        // Winning alone doesn't complete the tutorial. It is recorded once the player has left the
        // results, so the same check is repeated after that.
        Assert.False(UserState.TutorialComplete("LevelSelection"));
        stage.Run.LeaveResults();
        Assert.True(UserState.TutorialComplete("LevelSelection"));
        HubStage.Hub.SetState(HubState.MAIN);
        stage.Run.PassNotices();
        stage.Run.Hand.Wait(2f);
        Assert.Null(Lesson);
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }

    [Fact]
    public void The_tutorial_restarts_after_a_defeat_and_hides_behind_messages()
    {
        stage.Run.FollowHand(steps);
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsPlayerTurn);
        stage.Run.End(isWon: false);
        stage.Run.LeaveResults();
        HubStage.Hub.SetState(HubState.MAIN);
        stage.Run.ReachStep(steps[0]);
        GameUtilities.ShowMessage("There is something to read.");
        stage.Run.Hand.Wait(0.5f);
        Assert.False(Lesson._Pointer.pVisible);
        // The message stays open for a long time, and the tutorial must still be usable from its
        // first step once it is closed.
        stage.Run.Hand.Wait(20f);
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        stage.Run.FollowHand(steps);
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
    }

    [Fact]
    public void Returning_to_the_hub_restarts_the_tutorial()
    {
        foreach (string step in steps)
        {
            // The hand is followed up to this step without tapping in it. For LevelSelection, for
            // example, the first two steps are tapped and the third is just shown. In the first
            // round the player is still in the hub, so ReturnToHub opens the team screen before it
            // goes back.
            stage.Run.FollowHandTo(step, steps);
            stage.Run.ReturnToHub();
            stage.Run.ReachStep(steps[0]);
            // The tutorial locks buttons while it runs, so a lock left over from the abandoned
            // step would show up here.
            Assert.All(HubStage.Hub.pBottomHud!.pChildWidgets, static tab => Assert.True(tab.pInteractableInHierarchy));
        }
        stage.Run.FollowHand(steps);
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }

    [Fact]
    public void Going_back_one_screen_returns_to_its_step_of_the_tutorial()
    {
        stage.Run.FollowHandTo(steps[^1], steps);
        // The hand stands at BattleSelection. One step back leads to LevelSelection and not to
        // ArrowSelection, which lies between them in the list, and the next one to LandSelection.
        foreach (string step in new[] { "LevelSelection", "LandSelection" })
        {
            stage.Run.Hand.Tap(HubStage.Hub.pBottomHud!._BackButton!);
            stage.Run.ReachStep(step);
        }
        // The player is at LandSelection now, so the first step, which is tapped in the hub, is
        // left out.
        stage.Run.FollowHand(steps[1..]);
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }

    [Fact]
    public void Closing_the_game_restarts_the_tutorial()
    {
        foreach (string step in steps)
        {
            stage.Run.FollowHandTo(step, steps);
            Assert.Equal("", string.Join("\n", stage.Run.Errors));
            stage.Restart();
        }
        stage.Run.ReachStep(steps[0]);
    }

    [Fact]
    public void The_tutorial_continues_or_restarts_after_a_lost_connection()
    {
        var player = new Newcomer(stage.Run);
        foreach (string step in steps)
        {
            stage.Run.FollowHandTo(step, steps);
            // With an empty cache the next screen can't be built from bundles that were loaded
            // before. The fault is added before the tap, so that it hits the requests which the
            // tap causes.
            stage.Run.Game.BundleCache.Clear();
            stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
            stage.Run.TapAtHand();
            // Either outcome is accepted: the battle scene has loaded, or the hub shows the hand
            // in another step than the one that was interrupted. Waiting for a different step
            // makes sure that the old hand isn't mistaken for progress.
            Assert.Null(player.Reach(() =>
                stage.Run.IsSceneReady("Gameplay")
                    || (stage.Run.IsSceneReady("Hub") && Lesson != null && Lesson._Pointer.pVisible && Lesson.GetStepName() != step)));
            stage.Run.Backend.Faults.Clear();
            if (stage.Run.IsSceneReady("Hub"))
            {
                // Going to the main state leads the tutorial back to its first step, where the
                // next round starts.
                HubStage.Hub.SetState(HubState.MAIN);
            }
        }
    }

    [Fact]
    public void A_step_without_its_target_ends_the_tutorial_and_unlocks_the_buttons()
    {
        foreach (string step in steps)
        {
            stage.Run.FollowHandTo(step, steps);
            // Only LandSelection has a further button to check, the one that turns to the next
            // land. It must be locked during the step and usable afterwards. In the other steps
            // the variable is null and both checks pass trivially.
            UIWidget? nextLand = step == "LandSelection" ? Finder.OfType<PageFlip>()!._Next : null;
            Assert.NotEqual(WidgetState.INTERACTIVE, nextLand == null ? WidgetState.DISABLED : nextLand.pState);
            // Destroying the object that the hand points at leaves the step impossible to finish,
            // so the tutorial has to end by itself.
            Component.Destroy(Lesson._Target!.Owner);
            stage.Run.WaitUntil(static () => Lesson == null);
            stage.Run.Hand.Wait(0.2f);
            Assert.Null(Finder.OfType<Veltrix.Tutorials.UITutorialMessageDB>());
            Assert.True(nextLand == null || nextLand.pState == WidgetState.INTERACTIVE);
            // The tutorial is gone but not completed, so entering the hub again starts it for the
            // next round.
            NoticeRun.ReenterHub();
        }
        stage.Run.ReachStep(steps[0]);
        Assert.Equal("", string.Join("\n", stage.Run.Errors));
    }
}
