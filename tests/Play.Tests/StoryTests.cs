/*
 * Plays the picture stories on a workbench page, in real battles and on a hand-made motion graph,
 * tapping as a player would. Open starts the workbench, Begin picks a story there, and TapThrough
 * follows the controller's own trigger list until the story is gone. Story and Motion look up the
 * running story at each use, so the tests never hold one that has ended. Runs must have
 * SkipsStories set to false wherever a story is expected.
 */
using System.IO;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Brindlemoor.Workbench;
using Play.Tests.Battles;
using Veltrix.Sounds;

namespace Play.Tests;

/// <summary>The picture stories, tapped through and skipped as players do.</summary>
public sealed class StoryTests
{
    /// <summary>
    /// Searched anew on each read, so it turns null as soon as the story has gone. Waits and
    /// assertions rely on that.
    /// </summary>
    private static StorySequenceController? Story => Finder.OfType<StorySequenceController>();

    /// <summary>
    /// Needs a running story and throws without one, so read it only after a wait for Story.
    /// </summary>
    private static GraphPlayer Motion => Story!.Get<GraphPlayer>()!;

    private static string Report => Finder.OfType<StoriesPage>()!._Report.pText;

    [Fact]
    public void Every_story_is_tapped_through_frame_by_frame()
    {
        using GameRun run = Open();
        // The expected names come from the content folder: "PfStoryPrologue.template.xml" is cut
        // at its first dot to "PfStoryPrologue". PfStory and PfStoryTile match the pattern too but
        // are not on the page's list. A new story file that the page doesn't list makes the
        // comparison below fail.
        string[] storyNames = [.. Directory.GetFiles(Path.Combine(AllContent.Folder, "bundles/data/stories"), "PfStory*.template.xml")
            .Select(static file => Path.GetFileName(file).Split('.')[0])
            .Except(["PfStory", "PfStoryTile"])
            .Order()];
        Assert.Equal(storyNames, Finder.OfType<StoriesPage>()!._Stories.Order());
        foreach (string story in storyNames)
        {
            Begin(run, story);
            TapThrough(run, story);
            Assert.Equal("That was the story.", Report);
        }
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_story_can_be_skipped_or_hurried_and_shows_a_hint_when_it_waits()
    {
        using GameRun run = Open();
        Begin(run, "PfStoryPrologue");
        run.Hand.Wait(0.5f);
        run.Hand.Tap(Finder.ByName("PfStorySkip(Clone)")!);
        run.Hand.Wait(0.1f);
        Assert.Equal((true, "Skipped."), (Story == null, Report));

        Begin(run, "PfStoryPrologue");
        run.Hand.Wait(0.5f);
        // The first tap comes while Frame1 is still moving and only hurries it to its end. The
        // second tap then moves on to Frame2.
        Tap(run);
        Assert.Equal(("Frame1", true), (Motion.CurrentState, Motion.NormalizedTime >= 1f));
        Tap(run);
        Assert.Equal("Frame2", Motion.CurrentState);

        // With skipping off, a tap during the motion changes nothing, so the normalized time is
        // still below 1.
        Story!._AllowSkip = false;
        run.Hand.Wait(0.5f);
        Tap(run);
        Assert.True(Motion.NormalizedTime < 1f);
        run.WaitUntil(static () => Motion.NormalizedTime >= 1f);
        // The hint is still hidden 1.3 seconds after the motion ended and visible at about 1.6, so
        // its delay must lie between the two.
        run.Hand.Wait(1.3f);
        Assert.False(Story._HintText!.Owner.IsActive);
        run.Hand.Wait(0.3f);
        Assert.True(Story._HintText.Owner.IsActive);
        run.SaveScreenshot("story hint", 0f);
        Tap(run);
        Assert.Equal(("Frame3", false), (Motion.CurrentState, Story._HintText.Owner.IsActive));
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void The_last_trigger_is_fired_by_every_further_tap()
    {
        using GameRun run = Open();
        SceneObject story = SceneObject.NewElement("Story");
        story.Add<Canvas>();
        List<string> enteredStates = [];
        GraphPlayer player = story.Add<GraphPlayer>();
        // Subscribed before the graph is assigned, so that entering First is recorded as well.
        player.StateEntered += enteredStates.Add;
        // Neither change names a state to start from, so tLast can lead from Last into Last again.
        // The states last 0.01 seconds, far less than the pause in Tap, so each tap finds the
        // motion finished and advances instead of hurrying it.
        player.Graph = new MotionGraph
        {
            Parameters = [MotionParameter.Parse("tNext trigger", null), MotionParameter.Parse("tLast trigger", null)],
            States =
            [
                new MotionState { Name = "First", Length = 0.01f },
                new MotionState { Name = "Next", Length = 0.01f },
                new MotionState { Name = "Last", Length = 0.01f },
            ],
            Changes =
            [
                new MotionChange { To = "Next", When = [MotionCondition.Parse("tNext", null)] },
                new MotionChange { To = "Last", When = [MotionCondition.Parse("tLast", null)] },
            ],
        };
        StorySequenceController controller = story.Add<StorySequenceController>();
        controller._FrameTriggers = ["tNext", "tLast"];
        controller._AllowSkip = true;
        // Four taps meet two triggers: the first fires tNext, the second tLast, and the third and
        // fourth fire tLast again. With First at the start, that makes five entries.
        for (int i = 0; i < 4; i++)
        {
            Tap(run);
        }
        Assert.Equal(["First", "Next", "Last", "Last", "Last"], enteredStates);
    }

    /// <summary>One story comes before the last wave, and the ending after the victory. Both show the leader of the party.</summary>
    [Fact]
    public void The_last_battle_ends_the_game_with_the_players_own_creature()
    {
        using var run = new BattleRun();
        run.Game.SkipsStories = false;
        LandData land = GameData.pInstance!._LandData[^1];
        LevelData level = land._DifficultyLevels[^1]._Levels[^1];
        // Two waves are enough: the story before the last wave then follows directly on the first
        // one.
        level._Waves = [level._Waves[0], level._Waves[^1]];
        HubStage.Hub.SetState(HubState.PRE_BATTLE, new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[^1], _Level = level });
        run.Tap(run.WaitFor<UiPreBattleProgression>()._BattleButton);
        run.WaitUntil(static () => BattleManager.pInstance != null && BattleRun.Manager.pBattle.Guard.IsFighting);
        run.Hand.Wait(4f);
        // At 1 health, the single word played below is enough to beat the wave.
        BattleRun.Manager._EnemyCharacters.ForEach(static enemy => BattleRun.SetHealth(enemy, 1f));
        run.LayWord(ScrabbleManager.pInstance!);
        run.Tap(ScrabbleManager.pInstance!._UiScrabble!._PlayWordButton!);
        run.WaitUntil(static () => Story != null);
        TapThrough(run.Game, "battle FullStop");
        run.WaitUntil(static () => BattleRun.Manager.pBattle.Guard.IsFighting);
        // The last wave is not fought. Declaring the win is what brings up the ending.
        run.Game.End(isWon: true);
        run.WaitUntil(static () => Story != null);
        run.Hand.Wait(1f);
        Assert.Contains(Finder.AllOfType<UIWumbleDisplay>(), static display =>
            display.pCurrentWumbleDisplayed == BattleRun.Manager.pBattleConfig._PartyMembers.Find(static member => member.pIsLeader)!.pCharacterItemData);
        // The volume limit rejects a channel that is playing but can hardly be heard yet.
        Assert.Contains(SoundChannel.FindPool("Music_Pool")!.pChannels, static channel =>
            channel.pClipName == "MusHub" && channel.pAudioSource.IsPlaying && channel.pVolume > 0.5f);
        TapThrough(run.Game, "battle Ending");
        run.Game.WaitForVictory();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Stories_of_won_levels_are_shown_again_unless_they_are_switched_off(bool isSwitchedOff)
    {
        using var run = new BattleRun();
        run.Game.SkipsStories = false;
        // The first level must already be won, or its story would be shown as a first viewing
        // whatever the setting says.
        NoticeRun.WinLevels(2);
        // Mind the direction: the stored text "True" is the case in which no story may appear.
        GamePairData.pPairData!.SetValueAndSave("repeatstorysequence", isSwitchedOff.ToString());
        HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, BattleRun.MakeParty());
        // Either outcome ends the wait, the story or the start of the fight, so both cases get to
        // the assertion.
        run.WaitUntil(static () => Story != null || (BattleManager.pInstance != null && BattleRun.Manager.pBattle.Guard.IsFighting));
        Assert.Equal(isSwitchedOff, Story == null);
    }

    [Theory]
    [InlineData(-40f)]
    [InlineData(0f)]
    [InlineData(40f)]
    public void Several_taps_on_skip_press_nothing_in_the_battle_behind_it(float distanceFromCenter)
    {
        using var run = new BattleRun();
        run.Game.SkipsStories = false;
        HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, BattleRun.MakeParty());
        run.WaitUntil(static () => Story != null);
        run.Hand.Wait(1f);
        run.Game.SaveScreenshot("skip");
        // The offsets move the taps to the left and right of the button's center, because
        // different battle controls may lie behind each spot.
        Vector2 point = ScreenCoordinates.GetCenter(Finder.ByName("PfStorySkip(Clone)")!.Element!) + new Vector2(distanceFromCenter, 0f);
        // The first tap ends the story, and the other four land on the battle at the same point.
        // After each one, autoplay must be off, time must run at normal speed and the battle must
        // not be paused.
        for (int tap = 0; tap < 5; tap++)
        {
            run.Hand.Tap(point);
            run.Hand.Wait(0.4f);
            Assert.Equal(
                (false, 1f, false),
                (ScrabbleManager.pInstance!._UIGameplayControls!._AutoplayToggle.pChecked, Runtime.Current.Time.Scale, BattleRun.Manager._UiBattle!.pIsPaused));
        }
        Assert.Null(Story);
    }

    [Fact]
    public void The_title_leads_through_its_pictures_to_the_next_scene()
    {
        using GameRun run = Open();
        ImageElement picture = Finder.OfType<StoriesPage>()!.Transform.Find("Title/Pictures/Face")!.Get<ImageElement>()!;
        foreach (string seen in (string[])["GuideHappy", "GuideCurious", "GuideProud"])
        {
            run.Tap("Advance");
            run.Hand.Wait(0.1f);
            Assert.Equal((true, seen), (picture.Owner.ActiveInHierarchy, picture.Sprite!.Name));
        }
        run.Tap("Advance");
        // The variable is never reassigned, so this relies on the element type's own equality,
        // which reports a destroyed object as null. A pattern such as "is null" would never become
        // true.
        run.WaitUntil(() => picture == null);
    }

    [Fact]
    public void A_story_loaded_by_its_path_calls_back_unless_it_is_skipped()
    {
        using GameRun run = Open();
        int seen = 0;
        StorySequenceController.Load("", () => seen++);
        StorySequenceController.Load("RS_DATA/stories/PfStoryFullStop", () => seen++);
        run.WaitUntil(static () => Story != null);
        TapThrough(run, "loaded");
        // Both loads share the counter, so 1 means that just one of the two callbacks has run.
        Assert.Equal(1, seen);
        StorySequenceController.Load("RS_DATA/stories/PfStoryFullStop", () => seen++);
        run.WaitUntil(static () => Story != null);
        run.Hand.Tap(Finder.ByName("PfStorySkip(Clone)")!);
        run.Hand.Wait(0.2f);
        // The counter stays at 1, so the skipped story dropped its callback.
        Assert.Equal((true, 1), (Story == null, seen));
    }

    private static GameRun Open()
    {
        var run = new GameRun { SkipsStories = false };
        // The page is chosen before the scene loads, so that the workbench opens on it. The caller
        // owns the returned run and must dispose it.
        LaunchSettings.Set(LaunchSettings.Page, "Stories");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Finder.OfType<StoriesPage>() != null);
        run.Hand.Wait(3f);
        return run;
    }

    private static void Begin(GameRun run, string story)
    {
        run.Tap(story);
        run.WaitUntil(static () => Story != null, story);
    }

    private static void Tap(GameRun run)
    {
        // A fixed point works for whatever frame is showing. The pause lets the graph enter its
        // next state before the caller reads it.
        run.Hand.Tap(new Vector2(540f, 900f));
        run.Hand.Wait(0.1f);
    }

    private static void TapThrough(GameRun run, string story)
    {
        // Each tap must enter the state named by the next trigger without its "t": from Frame1,
        // "tFrame2" has to lead to Frame2. The motion must finish first, or the tap would only
        // hurry it and the state would stay the same.
        foreach (string trigger in Story!._FrameTriggers)
        {
            string frame = Motion.CurrentState;
            run.WaitUntil(static () => Motion.NormalizedTime >= 1f, $"{story} {frame}");
            run.SaveScreenshot($"{story} {frame}", 0.5f);
            Tap(run);
            Assert.Equal(trigger, "t" + Motion.CurrentState);
        }
        // No tap is needed after the last trigger, since the story closes by itself.
        run.WaitUntil(static () => Story == null, story);
    }
}
