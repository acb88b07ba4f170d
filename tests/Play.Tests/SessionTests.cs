/*
 * Takes a new player into the game, then ends the session on the server or pauses the window, and
 * checks that play can go on. Each test gets its own instance of the class from xUnit, and so its
 * own `GameRun` with a `Newcomer` that plays in it; `Dispose` ends the run. `Start` and `Reach`
 * return null when the player has got there, which is why their results are asserted to be null.
 */
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A session that expires while the game runs, and a game that was suspended for a while.</summary>
public sealed class SessionTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly Newcomer player;

    public SessionTests() => player = new Newcomer(run);

    public void Dispose() => run.Dispose();

    [Fact]
    public void An_expired_session_is_reported_after_a_change_of_scene()
    {
        Assert.Null(player.Start());
        // Only the server forgets the session. The game still holds its token and learns of the
        // loss at the next check.
        run.Backend.State.Execute($"DELETE FROM session");
        // The scene starts to load before the token is checked, so the refusal falls into the
        // change of scenes and the dialog must still be there when the Hub is ready.
        ResourceManager.LoadLevel("Hub");
        TokenMonitor.CheckToken();
        run.WaitUntil(() => run.IsSceneReady("Hub") && UI._GlobalExclusiveUI is UIGenericDB);
        run.SaveScreenshot("signed out");
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.True(TokenMonitor.pHaveCheckedToken);
    }

    [Fact]
    public void A_victory_counts_although_the_session_expired_in_the_battle()
    {
        Assert.Null(player.Start());
        int coins = Money.pGameCurrency;
        HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, BattleRun.MakeParty());
        run.WaitUntil(static () => BattleManager.pInstance != null && BattleRun.Manager.pBattle.Guard.IsFighting);
        // The session goes only once the fight is under way, so the victory has to be reported
        // without a valid one.
        run.Backend.State.Execute($"DELETE FROM session");
        run.End(isWon: true);
        Assert.Null(player.Reach(() => player.IsHome));
        // After a victory, the player also gets the notice with the daily bonus.
        run.PassNotices();
        // The balance must grow by 620 coins in all, counted from before the battle.
        run.WaitUntil(() => Money.pGameCurrency == coins + 120 + 500);
    }

    [Theory]
    [InlineData("Hub")]
    [InlineData("Login")]
    public void A_scene_that_is_loaded_again_after_a_long_pause_can_be_used(string scene)
    {
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        if (scene == "Hub")
        {
            Assert.Null(player.Reach(() => player.IsHome));
        }
        GameDataConfig.pInstance!.ReloadOnMinimizeScenes.SceneNames = [scene];
        // The limit lies between 14 and 17 seconds. The short pause comes first because the long
        // one sets off the loading of the scene.
        Assert.False(IsReloadedAfterPause(14f));
        Assert.True(IsReloadedAfterPause(17f));
        run.WaitUntil(() => run.IsSceneReady(scene), scene);
        Assert.Null(player.Reach(() => player.IsHome));
    }

    /// <summary>The window reports a pause when the computer has slept.</summary>
    [Fact]
    public void The_server_time_is_requested_after_a_pause()
    {
        Assert.Null(player.Start());
        ServiceEvent? timeResult = null;
        ServerTime.OnServerTimeReady = serviceEvent => timeResult = serviceEvent;
        run.Hand.Wait(1f);
        // Nothing arrives without a pause, so the result awaited below must come from the one that
        // follows.
        Assert.Null(timeResult);
        run.Game.NotifyPaused(true);
        run.Game.NotifyPaused(false);
        run.WaitUntil(() => timeResult == ServiceEvent.COMPLETE);
        Assert.Equal("Hub", run.Game.Scenes.Active.Name);
    }

    /// <summary>
    /// Reads the flag directly after the pause, with no frame in between, so the reload has to
    /// begin while the game is told that it goes on.
    /// </summary>
    private bool IsReloadedAfterPause(float seconds)
    {
        run.Game.NotifyPaused(true);
        run.Hand.Wait(seconds);
        run.Game.NotifyPaused(false);
        return ResourceManager.pLevelLoading;
    }
}
