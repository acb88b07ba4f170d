using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A sign-in that ends while the game runs, and a game that was away for a while.</summary>
public sealed class SessionTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly Newcomer player;

    public SessionTests() => player = new Newcomer(run);

    public void Dispose() => run.Dispose();

    [Fact]
    public void Who_is_signed_out_while_the_scene_changes_reads_it_in_the_next_one()
    {
        Assert.Null(player.Start());
        run.Backend.State.Execute($"DELETE FROM session");
        ResourceManager.LoadLevel("Hub");
        TokenMonitor.CheckToken();
        run.PlayUntil(() => run.IsSceneReady("Hub") && UI._GlobalExclusiveUI is UIGenericDB, "the message");
        run.Show("signed out");
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.True(TokenMonitor.pHaveCheckedToken);
    }

    [Fact]
    public void A_victory_counts_though_the_sign_in_has_ended_during_the_battle()
    {
        Assert.Null(player.Start());
        int coins = Money.pGameCurrency;
        DifficultyLevel easy = BattleRun.FirstLand._DifficultyLevels[0];
        HubStage.Hub.SetState(HubState.BATTLE, new SelectedLevelInfo { _Land = BattleRun.FirstLand, _Difficulty = easy, _Level = easy._Levels[0] }, BattleRun.MakeParty());
        run.PlayUntil(static () => BattleManager.pInstance != null && BattleRun.Manager.pBattle.Guard.IsFighting, "the battle");
        run.Backend.State.Execute($"DELETE FROM session");
        run.End(isWon: true);
        Assert.Null(player.Reach(() => player.IsHome));
        // Whoever has won is greeted with the bonus of the day, too.
        run.PassNotices();
        run.PlayUntil(() => Money.pGameCurrency == coins + 120 + 200, "the rewards");
    }

    [Theory]
    [InlineData("Hub")]
    [InlineData("Login")]
    public void A_scene_that_is_loaded_again_after_a_long_pause_can_be_used(string scene)
    {
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        if (scene == "Hub")
        {
            Assert.Null(player.Reach(() => player.IsHome));
        }
        GameDataConfig.pInstance!.ReloadOnMinimizeScenes.SceneNames = [scene];
        Assert.False(IsLoadedAgainAfter(14f));
        Assert.True(IsLoadedAgainAfter(17f));
        run.PlayUntil(() => run.IsSceneReady(scene), scene);
        Assert.Null(player.Reach(() => player.IsHome));
    }

    /// <summary>The window reports this when the computer has slept.</summary>
    [Fact]
    public void A_game_that_was_away_asks_for_the_time()
    {
        Assert.Null(player.Start());
        ServiceEvent? answer = null;
        ServerTime.OnServerTimeReady = heard => answer = heard;
        run.Hand.Wait(1f);
        Assert.Null(answer);
        run.Game.NotifyPaused(true);
        run.Game.NotifyPaused(false);
        run.PlayUntil(() => answer == ServiceEvent.COMPLETE, "the time");
        Assert.Equal("Hub", run.Game.Scenes.Active.Name);
    }

    private bool IsLoadedAgainAfter(float seconds)
    {
        run.Game.NotifyPaused(true);
        run.Hand.Wait(seconds);
        run.Game.NotifyPaused(false);
        return ResourceManager.pLevelLoading;
    }
}
