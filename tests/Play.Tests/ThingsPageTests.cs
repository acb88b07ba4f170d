/*
 * Opens the Things page of the Workbench scene and plays it with the pointer, checking progress by
 * the report text. The test selects the page through a launch setting, loads the scene, goes
 * through the guided tour, drags the meadow to its border and starts the guide again. Click
 * projects an object's collider to the screen, taps there and hands over to WaitForReport, so a
 * step ends only when its report has appeared.
 */
using Brindlemoor.Workbench;
using Veltrix.FirstUse;
using Veltrix.Scenery;

namespace Play.Tests;

/// <summary>Objects in the world are clicked with the pointer, and a new player is shown around once.</summary>
public sealed class ThingsPageTests
{
    private static ThingsPage Page => Finder.OfType<ThingsPage>()!;

    [Fact]
    public void A_newcomer_is_shown_around_once()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Things");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Finder.OfType<ThingsPage>() != null);
        run.Hand.Wait(0.5f);
        Click("Mushroom", "The mushroom does what it likes.");

        run.Tap("GuideButton");
        WaitForReport("Ring the bell first.");
        Assert.False(Page._BtnHop.pInteractable);
        // The mushroom is no step of the tour: it gives its usual report, and the bell is still
        // the next click.
        Click("Mushroom", "The mushroom does what it likes.");
        Click("Bell", "Now light the lantern.");
        Click("Lantern", "And let the pet hop.");
        Assert.True(Finder.ByName("Shine") != null);
        run.SaveScreenshot("things", 0f);
        run.Tap("HopButton");
        WaitForReport("You know your way around here.");

        // Dragging scrolls the meadow past its objects, up to the border.
        Transform view = Finder.OfType<ObjectScroller>()!.Transform;
        run.Hand.Press(new Vector2(800f, 120f));
        run.Hand.Wait(0.6f);
        // The pointer goes left in 39 moves of 15, from x = 800 to 800 - 585 = 215, in about two
        // seconds.
        for (int i = 1; i < 40; i++)
        {
            run.Hand.Move(new Vector2(800f - (i * 15f), 120f));
            run.Hand.Wait(0.05f);
        }
        run.Hand.Release();
        // On release the view may still be short of the border; three seconds later it must have
        // settled at 2.5.
        Assert.InRange(view.Position.X, 1f, 2.5f);
        run.Hand.Wait(3f);
        Assert.Equal(2.5f, view.Position.X, 0.01f);

        run.Tap("GuideButton");
        run.WaitUntil(static () => FUEManager.pInstance != null);
        WaitForReport("You know your way around here.");
        Assert.Equal("", string.Join("\n", run.Errors));

        void WaitForReport(string text) => run.WaitUntil(() => Page._Report.pText == text, text);

        void Click(string thing, string expectedReport)
        {
            Collider collider = Finder.ByName("ThingsWorld(Clone)/" + thing)!.Get<Collider>()!;
            // The scroller sits on the camera's own object, so the projection follows the current
            // scroll position.
            Vector3 screenPosition = Finder.OfType<ObjectScroller>()!.Owner.Get<Camera>()!.WorldToScreen(collider.Bounds.Center);
            run.Hand.Tap(new Vector2(screenPosition.X, screenPosition.Y));
            WaitForReport(expectedReport);
        }
    }
}
