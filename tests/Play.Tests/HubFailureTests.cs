using Backend.Faults;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Whatever fails between the title and the forest, the player ends in the forest or before a message that leads on.</summary>
public sealed class HubFailureTests
{
    [Theory]
    [InlineData("PrefetchList", FaultKind.Error)]
    [InlineData("scene/hub", FaultKind.Error)]
    [InlineData("scene/hub", FaultKind.CutOff)]
    [InlineData("data/gamedata", FaultKind.Error)]
    [InlineData("data/gamedata", FaultKind.CutOff)]
    [InlineData("data/hubscreens", FaultKind.CutOff)]
    public void Leads_into_the_forest(string path, FaultKind kind)
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Backend.Faults.Add(new Fault(kind, path));
        run.Tap("TapToStart");
        run.PlayUntil(() => IsHome(run) || FindButton() is not null, "the forest, or a message");
        run.Backend.Faults.Clear();
        for (int taps = 0; taps < 10 && !IsHome(run); taps++)
        {
            if (FindButton() is { } button)
            {
                run.Tap(button);
            }
            run.Hand.Wait(3f);
        }
        run.PlayUntil(() => IsHome(run), "the forest, now that all is well again");
    }

    private static bool IsHome(GameRun run) => run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null && StateManager.pInstance!.pBottomHud != null && UI._GlobalExclusiveUI == null;

    private static string? FindButton() => new[] { "OKBtn", "OK", "Yes", "TapToStart" }.FirstOrDefault(name => Finder.ByName(name) != null);
}
