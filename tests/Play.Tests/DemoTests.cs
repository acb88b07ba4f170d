/*
 * Starts the demo scenes and works them with taps and drags, checking what their texts and objects
 * show afterwards. LaunchSettings has to be set before Startup or Workbench is loaded, because it
 * selects what they open. Each test ends by requiring that the run reported no errors.
 */
using Brindlemoor.Demo;

namespace Play.Tests;

/// <summary>The demo scene is loaded from the content server and reacts to real pointer input.</summary>
public sealed class DemoTests
{
    [Fact]
    public void A_layout_file_places_the_objects_and_the_figure_in_the_clearing()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.FirstScene, "Clearing");
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Tap("TapToStart");
        run.WaitUntil(() => run.IsSceneReady("Clearing"));
        ClearingScreen clearing = Finder.OfType<ClearingScreen>()!;
        Assert.Equal("3 things stand in the clearing.", clearing._Report.pText);
        Vector3 figure = clearing._Figure.Transform.Position;
        // The figure must stand one unit from either of the two markers, with a tolerance of 0.01.
        // One match is enough.
        Assert.Contains(new[] { "ByThePath", "ByTheWell" }, marker => Math.Abs((Finder.ByName(marker)!.Transform.Position - figure).Length() - 1f) < 0.01f);
        run.SaveScreenshot("clearing");
        run.Tap("Hard");
        run.WaitUntil(() => clearing._Report.pText.StartsWith('8'));
        run.SaveScreenshot("clearing crowded");
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void The_guest_is_signed_out_when_the_clearing_returns_to_the_workbench()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Panels");
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(1f);
        run.Tap("Clearing");
        run.WaitUntil(() => run.IsSceneReady("Clearing"));
        Assert.True(UserInfo.pIsReady);
        run.Tap("Back");
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        // Fails if even one of the three is left over: the user info, the user state or a token.
        Assert.False(UserInfo.pIsReady || UserState.pIsReady || WebService.pUserToken.Length > 0);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void Tiles_can_be_put_in_another_order_and_the_list_scrolls()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.FirstScene, "Demo");
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Demo"));
        DemoScreen screen = Finder.OfType<DemoScreen>()!;
        Assert.Equal("QUILLES", screen._Word.pText);

        Vector2 q = Finder.ByName("Q")!.Element!.WorldRect.Center;
        // The drag of 900 units carries the Q past the other tiles, so QUILLES becomes UILLESQ.
        run.Hand.Drag(q, q + new Vector2(900f, 0f));
        Assert.Equal("UILLESQ", screen._Word.pText);

        ScrollView list = Finder.ByName("Rows")!.GetAbove<ScrollView>()!;
        float top = list.VerticalPosition;
        Vector2 listCenter = list.Viewport!.WorldRect.Center;
        run.Hand.Drag(listCenter, listCenter + new Vector2(0f, 200f));
        // Only the direction of the scrolling is checked, not its distance.
        Assert.True(list.VerticalPosition < top);
        Assert.Empty(run.Errors);
    }
}
