/*
 * Drives the room page of a running game with taps and drags, and checks the outcome in the
 * scene's objects, the page's report and the server's placement table. Both tests set the launch
 * page to Room before they load the Workbench scene. The report text is what they synchronise on:
 * they wait for the expected words before going on, as saving and loading take several frames.
 * Objects are looked up by name again at each use, so that no reference is kept across a reload of
 * the room.
 */
using Backend.Faults;
using Brindlemoor.Workbench;
using Veltrix.Room;

namespace Play.Tests;

/// <summary>A room that the server stores is furnished with the pointer, and looks the same when it is loaded again.</summary>
public sealed class RoomTests
{
    [Fact]
    public void A_saved_room_looks_the_same_after_loading()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Room");
        run.Game.Scenes.Load("Workbench");
        WaitForReport("Welcome home.");
        Assert.Equal("PfLantern", Assert.Single(FindObjects("PfLantern")).Name);
        Assert.Equal("PfWoodenTable", ParentOf("PfLantern"));

        run.Hand.Tap(CenterOf("Back"));
        WaitForReport("This wall takes leaves or stars.");

        // A drag doesn't also turn the furniture, as a tap does.
        Vector3 direction = FindObjects("PfPottedBush")[0].Transform.Forward;
        run.Hand.Drag(CenterOf("PfPottedBush"), CenterOf("PfPottedBush") - new Vector2(60f, 60f));
        WaitForReport("Not saved yet.");
        Assert.Equal(0f, Vector3.Distance(direction, FindObjects("PfPottedBush")[0].Transform.Forward), 0.01f);

        // The stool is put on the table. When the table is moved, the stool and the lantern move with it.
        Drag("PfMushroomStool", "PfWoodenTable");
        Assert.Equal("PfWoodenTable", ParentOf("PfMushroomStool"));
        run.Hand.Tap(CenterOf("PfWoodenTable"));
        run.Tap("Save");
        WaitForReport("Saved.");
        // Nothing was touched since the last save, so the same button has to answer with another
        // report this time.
        run.Tap("Save");
        WaitForReport("Nothing has changed.");
        // Taken after the table was tapped and saved, so the comparison after the reload covers
        // the stool's place on the turned table as well.
        Vector3 stoolPosition = FindObjects("PfMushroomStool")[0].Transform.Position;
        run.SaveScreenshot("room 1 moved");

        run.Hand.Tap(CenterOf("PfPottedBush"));
        run.Tap("PutAway");
        WaitForReport("Put away.");
        // Save isn't tapped again from here on. The checks after Return still expect the bush to
        // be gone and the stars and the books to be there.
        run.Tap("Stars");
        WaitForReport("Welcome home.");
        run.Tap("Books");
        WaitForReport("Welcome home.");
        run.Tap("Return");
        WaitForReport("Welcome home.");
        run.SaveScreenshot("room 2 found again");
        Assert.Equal("PfWoodenTable", ParentOf("PfMushroomStool"));
        Assert.Equal(0f, Vector3.Distance(stoolPosition, FindObjects("PfMushroomStool")[0].Transform.Position), 0.01f);
        Assert.Empty(FindObjects("PfPottedBush"));
        Assert.Single(FindObjects("PfThreeBooks"));
        Assert.Equal("WallpaperStars", FindObjects("Back")[0].Get<MeshRenderer>()!.Materials[0].Texture!.Name);
        Assert.Equal("", string.Join("\n", run.Errors));

        void WaitForReport(string text) => run.WaitUntil(() => Report == text, text);
        Vector2 CenterOf(string name) => ToScreen(FindObjects(name)[0].Get<Collider>()!.Bounds.Center);
        static Vector2 ToScreen(Vector3 position)
        {
            Vector3 screenPosition = Finder.OfType<RoomManager>()!.Owner.GetBelow<Camera>()!.WorldToScreen(position);
            return new Vector2(screenPosition.X, screenPosition.Y);
        }
        static string ParentOf(string name) => FindObjects(name)[0].Transform.Parent!.Name;

        // Drops the object beside the target's origin, 0.5 along X and 0.4 up, and not at the
        // centre of its collider.
        void Drag(string name, string target) =>
            run.Hand.Drag(CenterOf(name), ToScreen(FindObjects(target)[0].Transform.Position + new Vector3(0.5f, 0.4f, 0f)));
    }

    [Fact]
    public void Furniture_is_saved_once_although_the_response_is_lost()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Room");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Report == "Welcome home.");
        int before = Count();
        // The change reaches the server, but its response is cut off, so the game can't know that
        // the books were stored.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "SetUserRoomItemPositions"));
        run.Tap("Books");
        // The report must first leave the old text. Without this wait, the next one would be
        // satisfied at once by the greeting from before the tap.
        run.WaitUntil(static () => Report != "Welcome home.");
        run.WaitUntil(static () => Report == "Welcome home.");
        run.Backend.Faults.Clear();
        run.Tap("Save");
        run.WaitUntil(static () => Report == "Saved.");
        // One more row and not two: saving again after the lost response must not store the books
        // a second time.
        Assert.Equal(before + 1, Count());

        int Count() => run.Backend.State.QueryValue<int>($"SELECT count(*) FROM placement");
    }

    private static string Report
    {
        get
        {
            // While the scene is still loading there is no page. The empty text lets the waiting
            // conditions go on polling instead of throwing.
            RoomPage? page = Finder.OfType<RoomPage>();
            return page == null ? "" : page._Report.pText;
        }
    }

    /// <summary>
    /// Gives an empty array if nothing has the name, so callers that take element 0 fail with an
    /// exception when the object is missing.
    /// </summary>
    private static SceneObject[] FindObjects(string name) =>
        [.. Finder.AllOfType<Transform>().Where(transform => transform.Name == name).Select(static transform => transform.Owner)];
}
