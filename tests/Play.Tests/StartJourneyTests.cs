using Brindlemoor.GameFlow;
using Veltrix.Resources;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The player's way from the first screen into the forest and through its places.</summary>
public sealed class StartJourneyTests
{
    [Fact]
    public void Starts_and_visits_every_place()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Tap("TapToStart");
        run.PlayUntil(() => Finder.ByName("PfUIGenericDB") != null, "the question whether to download");
        run.Tap("Yes");
        run.PlayUntil(() => run.IsSceneReady("Hub") && StateManager.pInstance!.pState == HubState.MAIN, "the hub");
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null && StateManager.pInstance!.pBottomHud != null, "the hub's screens");
        foreach ((string tab, HubState state) in new[] { ("Store", HubState.STORE), ("Team", HubState.INVENTORY), ("Summons", HubState.SUMMONS), ("Rewards", HubState.REWARDS) })
        {
            run.Tap(tab);
            run.PlayUntil(() => StateManager.pInstance!.pState == state && Finder.OfType<Brindlemoor.Screens.PlaceScreen>() != null, tab);
            run.Tap("Back");
            run.PlayUntil(() => StateManager.pInstance!.pState == HubState.MAIN && Finder.OfType<UiMainHub>() != null, "the way back from " + tab);
        }
        Assert.Equal("", string.Join("\n", run.Errors));
    }
}
