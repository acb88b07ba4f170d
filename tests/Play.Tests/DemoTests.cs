using Brindlemoor.Demo;
using Veltrix.Product;

namespace Play.Tests;

/// <summary>The demo comes from the content server and answers to a real pointer.</summary>
public sealed class DemoTests
{
    [Fact]
    public void Tiles_can_be_put_in_another_order_and_the_list_scrolls()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.FirstScene, "Demo");
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Demo"), "the demo");
        DemoScreen screen = Finder.OfType<DemoScreen>()!;
        Assert.Equal("QUILLES", screen._Word.pText);

        Vector2 q = Finder.ByName("Q")!.Element!.WorldRect.Center;
        run.Hand.Drag(q, q + new Vector2(900f, 0f));
        Assert.Equal("UILLESQ", screen._Word.pText);

        ScrollView list = Finder.ByName("Rows")!.GetAbove<ScrollView>()!;
        float top = list.VerticalPosition;
        Vector2 middle = list.Viewport!.WorldRect.Center;
        run.Hand.Drag(middle, middle + new Vector2(0f, 200f));
        Assert.True(list.VerticalPosition < top);
        Assert.Empty(run.Errors);
    }
}
