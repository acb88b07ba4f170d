using Backend.Faults;
using Brindlemoor.Workbench;
using Veltrix.Room;

namespace Play.Tests;

/// <summary>A room of the services is furnished with the pointer, and found again.</summary>
public sealed class RoomTests
{
    [Fact]
    public void A_room_is_found_again_as_it_was_saved()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Room");
        run.Game.Scenes.Load("Workbench");
        Await("Welcome home.");
        Assert.Equal("PfLantern", Assert.Single(Things("PfLantern")).Name);
        Assert.Equal("PfWoodenTable", Parent("PfLantern"));

        run.Hand.Tap(At("Back"));
        Await("This wall takes leaves or stars.");

        // The stool goes onto the table, and the table takes it and the lantern along.
        Drag("PfMushroomStool", "PfWoodenTable");
        Assert.Equal("PfWoodenTable", Parent("PfMushroomStool"));
        run.Hand.Tap(At("PfWoodenTable"));
        run.Tap("Save");
        Await("Saved.");
        run.Tap("Save");
        Await("Nothing has changed.");
        Vector3 stool = Things("PfMushroomStool")[0].Transform.Position;
        run.Show("room 1 moved");

        run.Hand.Tap(At("PfPottedBush"));
        run.Tap("PutAway");
        Await("Put away.");
        run.Tap("Stars");
        Await("Welcome home.");
        run.Tap("Books");
        Await("Welcome home.");
        run.Tap("Return");
        Await("Welcome home.");
        run.Show("room 2 found again");
        Assert.Equal("PfWoodenTable", Parent("PfMushroomStool"));
        Assert.Equal(0f, Vector3.Distance(stool, Things("PfMushroomStool")[0].Transform.Position), 0.01f);
        Assert.Empty(Things("PfPottedBush"));
        Assert.Single(Things("PfThreeBooks"));
        Assert.Equal("WallpaperStars", Things("Back")[0].Get<MeshRenderer>()!.Materials[0].Texture!.Name);
        Assert.Equal("", string.Join("\n", run.Errors));

        void Await(string text) => run.PlayUntil(() => Report == text, $"{text} after {Report}");
        Vector2 At(string name) => Screen(Things(name)[0].Get<Collider>()!.Bounds.Center);
        static Vector2 Screen(Vector3 place) => Finder.OfType<RoomManager>()!.Owner.GetBelow<Camera>()!.WorldToScreen(place) is var seen ? new Vector2(seen.X, seen.Y) : default;
        static string Parent(string name) => Things(name)[0].Transform.Parent!.Name;

        void Drag(string name, string onto) => run.Hand.Drag(At(name), Screen(Things(onto)[0].Transform.Position + new Vector3(0.5f, 0.4f, 0f)));
    }

    [Fact]
    public void What_was_saved_without_an_answer_stands_there_once()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Room");
        run.Game.Scenes.Load("Workbench");
        run.PlayUntil(static () => Report == "Welcome home.", "the room");
        int before = Count();
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "SetUserRoomItemPositions"));
        run.Tap("Books");
        run.PlayUntil(static () => Report != "Welcome home.", "the books");
        run.PlayUntil(static () => Report == "Welcome home.", "the end of the saving");
        run.Backend.Faults.Clear();
        run.Tap("Save");
        run.PlayUntil(static () => Report == "Saved.", "the saving");
        Assert.Equal(before + 1, Count());

        int Count() => run.Backend.State.Value<int>($"SELECT count(*) FROM placement");
    }

    private static string Report
    {
        get
        {
            RoomPage? page = Finder.OfType<RoomPage>();
            return page == null ? "" : page._Report.pText;
        }
    }

    private static SceneObject[] Things(string name) => [.. Finder.AllOfType<Transform>().Where(place => place.Name == name).Select(static place => place.Owner)];
}
