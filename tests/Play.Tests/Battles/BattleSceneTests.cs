/*
 * Sends the hub into battles whose stories or poses can't be loaded, and checks how the scene
 * opens and closes. Each test first writes such paths into the loaded game data and adds a fault
 * for a part of the path, and only then sets the hub's state. One test follows the game state to
 * the start of play, leaves and enters again. The other looks at the ObjectStatus components that
 * the curtain waits for and completes the pending one by hand.
 */
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;

namespace Play.Tests.Battles;

/// <summary>Tests entering and leaving the battle scene.</summary>
public sealed class BattleSceneTests : IDisposable
{
    private readonly HubStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Missing_and_unanswered_stories_are_skipped_and_a_battle_can_be_left_at_any_time()
    {
        LandData land = GameData.pInstance!._LandData[0];
        LevelData level = land._DifficultyLevels[0]._Levels[0];
        level._IntroStorySequencePath = "RS_DATA/latestories/PfStory";
        // The text is a part of the intro path set above, so the request for that story gets no
        // answer.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "latestories"));
        level._OutroPrefabs._VictoryStorySequencePath = "nowhere";
        level._OutroPrefabs._DefeatStorySequencePath = "RS_DATA/stories/PfLostStory";
        GameData.pInstance._PowerUpGameTutorialKey = "A lesson that ends at once";
        var selected = new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = level };
        GameState? state = null;
        // Subscribes as soon as the level is ready, when the game manager can exist, so that the
        // change to GAMEPLAY isn't missed.
        CommonLevelBrm.OnLevelReady += _ =>
        {
            if (GameManager.pInstance != null)
            {
                GameManager.pInstance.OnGameStateChanged += newState => state = newState;
            }
        };
        HubStage.Hub.SetState(HubState.BATTLE, selected, new BattleConfig());
        stage.Run.WaitUntil(() => state == GameState.GAMEPLAY);
        // The battle has an empty party and may be over at once, so its end counts as well as a
        // running fight.
        stage.Run.WaitUntil(static () => BattleManager.pInstance!.pBattle.Guard.IsFighting || BattleManager.pInstance.pBattle.Guard.Phase == BattlePhase.ENDED);
        stage.Run.Hand.Wait(1f);
        SceneObject? gear = Finder.ByName("PfUILoadingGears");
        Assert.True(gear == null || !gear.IsActive);

        HubStage.Hub.SetState(HubState.MAIN);
        // Checked without a wait: the battle is already gone when SetState returns.
        Assert.Null(BattleManager.pInstance);
        stage.Run.WaitUntil(() => HubStage.Hub.pState == HubState.MAIN);
        stage.Run.Hand.Wait(2f);
        HubStage.Hub.SetState(HubState.BATTLE, selected, new BattleConfig());
        stage.Run.WaitUntil(() => BattleManager.pInstance != null && HubStage.Hub.pState == HubState.BATTLE);
        // Errors are expected for the stories only; one that doesn't mention them fails the test.
        Assert.All(stage.Run.Errors, static error => Assert.Contains("stories", error, StringComparison.Ordinal));
    }

    /// <summary>The curtain stays closed until the last object is ready. It doesn't close again if the object's status changes later.</summary>
    [Theory]
    [InlineData("Battle", "latestories")]
    [InlineData("Poses", "lateposes")]
    public void The_curtain_opens_when_all_objects_are_ready(string pendingObject, string unansweredPath)
    {
        LandData land = GameData.pInstance!._LandData[0];
        LevelData level = land._DifficultyLevels[0]._Levels[0];
        level._IntroStorySequencePath = "RS_DATA/latestories/PfStory";
        GameData.pInstance.GetCharacterInfoByIndex(21)!._BattlePoseName = "RS_DATA/lateposes/PfPose";
        // Both paths are set in both cases, but only one is left unanswered. With lateposes, the
        // missing story is skipped and just the object Poses stays pending.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, unansweredPath));
        HubStage.Hub.SetState(
            HubState.BATTLE, new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = level }, new BattleConfig());
        stage.Run.WaitUntil(static () => GameManager.pInstance != null);
        // Gives the other objects time to become ready, so that exactly one is pending below.
        stage.Run.Hand.Wait(5f);
        ObjectStatus[] statuses = [.. Finder.AllOfType<ObjectStatus>()];
        Assert.Equal([pendingObject], statuses.Where(static status => !status.pIsReady).Select(static status => status.Name));
        Assert.False(stage.Run.IsSceneReady("Gameplay"));

        ObjectStatus pendingStatus = statuses.Single(static status => !status.pIsReady);
        pendingStatus.pIsReady = true;
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
        // Taken back after the curtain has opened, to show that a later change doesn't close it
        // again.
        pendingStatus.pIsReady = false;
        // Without a leader in the party there is no character for its stories to show.
        UIStorySequencePlayerWumble story = SceneObject.NewElement("Story").Add<UIStorySequencePlayerWumble>();
        stage.Run.Hand.Wait(1f);
        Assert.True(stage.Run.IsSceneReady("Gameplay") && !pendingStatus.pIsReady && story.pChildWidgets.Count == 0);
    }
}
