using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;

namespace Play.Tests.Battles;

/// <summary>The way into the battle's scene and out of it.</summary>
public sealed class BattleSceneTests : IDisposable
{
    private readonly HubStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Stories_that_cannot_be_loaded_lead_on_and_a_battle_can_be_left_in_the_middle()
    {
        LandData land = GameData.pInstance!._LandData[0];
        LevelData level = land._DifficultyLevels[0]._Levels[0];
        level._IntroStorySequencePath = "RS_DATA/stories/PfLostStory";
        level._OutroPrefabs._VictoryStorySequencePath = "nowhere";
        GameData.pInstance._PowerUpGameTutorialKey = "A lesson that ends at once";
        var selected = new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = level };
        GameState? state = null;
        CommonLevelBrm.OnLevelReady += _ =>
        {
            if (GameManager.pInstance != null)
            {
                GameManager.pInstance.OnGameStateChanged += entered => state = entered;
            }
        };
        HubStage.Hub.SetState(HubState.BATTLE, selected, new BattleConfig());
        stage.Run.PlayUntil(() => state == GameState.GAMEPLAY, "the battle");
        stage.Run.PlayUntil(static () => BattleManager.pInstance!.pBattle.Guard.IsFighting || BattleManager.pInstance.pBattle.Guard.Phase == BattlePhase.ENDED, "the fight");
        stage.Run.Hand.Wait(1f);
        SceneObject? gear = Finder.ByName("PfUILoadingGears");
        Assert.True(gear == null || !gear.IsActive);

        HubStage.Hub.SetState(HubState.MAIN);
        Assert.Null(BattleManager.pInstance);
        stage.Run.PlayUntil(() => HubStage.Hub.pState == HubState.MAIN, "the hub");
        stage.Run.Hand.Wait(2f);
        HubStage.Hub.SetState(HubState.BATTLE, selected, new BattleConfig());
        stage.Run.PlayUntil(() => BattleManager.pInstance != null && HubStage.Hub.pState == HubState.BATTLE, "the next battle");
        Assert.All(stage.Run.Errors, static error => Assert.Contains("stories", error, StringComparison.Ordinal));
    }
}
