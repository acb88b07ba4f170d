/*
 * Runs a whole RoomManager against canned server answers, from loading and default furnishing to
 * changes and failures. FurnishedRoom supplies models from a dictionary instead of real bundles,
 * and the constructor builds those models and registers the answers. A test sets the saved or
 * default objects, calls Init or AddObject and waits until no further calls follow. It then checks
 * the recorded calls, the raised events and the placed objects.
 */
using Veltrix.Room;

namespace Framework.Tests.Room;

/// <summary>Tests a room with a house (item 1) that brings its own wallpaper (5), a table (2) with a lamp on it (3), and a chair (4).</summary>
public sealed class RoomManagerTests : IDisposable
{
    /// <summary>
    /// Inventory ids in this test are the item number followed by 0, so the table (2) is 20. Lost
    /// has no entry in the asset dictionary and stands for an item whose model cannot be loaded.
    /// </summary>
    private const int House = 1, Table = 2, Lamp = 3, Chair = 4, Stripes = 5, Dots = 6, Lost = 7;
    private const int WallPaper = 30;

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly, typeof(FurnishedRoom).Assembly);
    private readonly FakeServices services = new();
    private readonly List<string> events = [];
    private readonly FurnishedRoom room;
    private readonly MeshRenderer wall;
    private string savedPositions = "";
    private string ownedItems = "";
    private int lastId = 100;

    public RoomManagerTests()
    {
        // The answer is built when the call is made, so a test can fill savedPositions after the
        // constructor has run and before Init.
        services.Responses["GetUserRoomItemPositions"] =
            _ => $"""<ArrayOfUserItemPosition xmlns="{XmlNamespaces.SERVICE}">{savedPositions}</ArrayOfUserItemPosition>""";
        // Returns one new id for each created placement, counting on from 100. The first placement
        // saved in a test gets 101, the second 102.
        services.Responses["SetUserRoomItemPositions"] = call =>
            $"<UIPSRS><s>true</s>{string.Concat(Sent(call).Select(_ => $"<ids>{++lastId}</ids>"))}</UIPSRS>";
        services.Responses["GetCommonInventory"] = _ => $"<CI>{ownedItems}</CI>";
        services.Responses["GetItem"] = static call => ItemXml("I", int.Parse(call["itemId"], System.Globalization.CultureInfo.InvariantCulture));
        // Confirms each changed item with an inventory id made from its number, such as 50 for
        // item 5. The later position requests are recognized by these ids.
        services.Responses["SetCommonInventory"] = static call =>
        {
            CommonInventoryRequest[] changes = Utilities.DeserializeFromXml<CommonInventoryRequest[]>(call["commonInventoryRequestXml"])!;
            IEnumerable<string> entries = changes.Select(static change => $"<cids><iid>{change.ItemID}</iid><cid>{change.ItemID}0</cid></cids>");
            return $"<CIRS><s>true</s>{string.Concat(entries)}</CIRS>";
        };
        WebService.SetToken("mine");
        UserInfo.Init(new UserInfo { UserID = "me" });

        SceneObject house = CreateModel("House");
        wall = new SceneObject("Wall", house.Transform).Add<MeshRenderer>();
        // The surfaces below look for "WALL", which has to find MainWall despite the different
        // case and must leave Frame alone.
        wall.Materials = [new Material { Name = "Frame" }, new Material { Name = "MainWall" }];
        house.Get<RoomObject>()!._CustomizableTextureObjects = [Surface(), Surface()];
        house.Get<RoomObject>()!._DefaultObjectsData = [new DefaultObjectData { _ItemID = Stripes }];
        SceneObject table = CreateModel("Table");
        var marker = new SceneObject("Marker", table.Transform);
        // The lamp belongs at this marker, one unit above the table's origin, which is where the
        // expected height of 1 comes from.
        marker.Transform.LocalPosition = new Vector3(0f, 1f, 0f);
        table.Get<RoomObject>()!._DefaultObjectsData = [new DefaultObjectData { _ItemID = Lamp, _Marker = marker.Transform }];
        // The id must be the one that FindPlaced passes to UserItemPositionList. Automatic loading
        // is off, so a test can prepare its data before it starts the room.
        room = new SceneObject("Room").Add<FurnishedRoom>();
        (room._Id, room._AutoLoadObjects) = ("attic", false);
        EngineObject[] assets =
            [house, table, CreateModel("Lamp"), CreateModel("Chair"), new Texture(1, 1, name: "Stripes"), new Texture(1, 1, name: "Dots")];
        // The keys are the names that ItemXml writes for the items. A name that differs between
        // the two would make the model count as missing.
        room.Assets = assets.ToDictionary(static asset => asset.Name);
        room.OnAllObjectsCreated += () => events.Add("created");
        room.OnAllObjectsDeleted += () => events.Add("deleted");
        room.OnInventorySaveFailed += () => events.Add("save failed");

        CustomizableTextureObject Surface() => new() { _Category = WallPaper, _Renderers = [wall], _MaterialName = "WALL" };
    }

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void A_new_room_gets_its_default_objects_and_their_parts()
    {
        Furnish(House, Table, Lost, Chair);
        Assert.Equal("GetUserRoomItemPositions GetCommonInventory", string.Join(" ", services.Calls.Take(2).Select(static call => call.Method)));
        // The inventory is saved twice, yet all five placements go out in a single position
        // request.
        Assert.Equal(2, services.Calls.Count(static call => call.Method == "SetCommonInventory"));
        UserItemPositionSetRequest[] sent = Sent(services.Calls.Single(static call => call.Method == "SetUserRoomItemPositions"));
        // A parent index counts within this same request: the wallpaper (50) hangs on entry 0, the
        // house, and the lamp (30) stands on entry 1, the table. Lost would be 70 and is absent
        // because it has no model.
        Assert.Equal(
            [(10, null), (20, null), (40, null), (50, 0), (30, 1)],
            sent.Select(static placement => (placement.UserInventoryCommonID, placement.ParentIndex)));
        // The table stands at 2, 0, 0 and has the lamp on it.
        Assert.Equal((2.0, 1.0), (sent[4].PositionX, sent[4].PositionY));
        Assert.Equal(["created"], events);
        Assert.Equal("GetCommonInventory", services.Calls[^1].Method);
        Assert.Equal("Stripes", WallpaperName);
        Assert.Equal("Lamp", Assert.Single(room.GetObjectsWithParent(FindPlaced("Table"))).Name);
    }

    [Fact]
    public void A_saved_room_is_restored()
    {
        ownedItems = $"<i><uiid>20</uiid><q>1</q>{ItemXml("i", Table)}</i>";
        // The lamp and the wallpaper are listed before the objects they belong to, so parents have
        // to be resolved after the whole list is read. Lost is saved but cannot be shown.
        savedPositions = Saved(11, Lamp, "<px>5</px><py>1</py><ry>90</ry><pid>12</pid>")
            + Saved(12, Table, "<px>5</px>")
            + Saved(13, Dots, "<pid>14</pid>")
            + Saved(14, House, "")
            + Saved(15, Lost, "");
        room.Init();
        WaitForResponses();
        Assert.Equal(["deleted", "created"], events);
        SceneObject lamp = FindPlaced("Lamp");
        Assert.Equal(FindPlaced("Table").Transform, lamp.Transform.Parent);
        // Saved positions are world positions. If the 5 were taken relative to the table, which is
        // itself at 5, the lamp would end up at 10.
        Assert.Equal(new Vector3(5f, 1f, 0f), lamp.Transform.Position);
        Assert.Equal(90f, lamp.Transform.EulerAngles.Y, 0.01f);
        // The saved Dots win over the Stripes that the house model brings. The next check makes
        // sure that restoring a room writes nothing back.
        Assert.Equal("Dots", WallpaperName);
        Assert.DoesNotContain(services.Calls, static call => call.Method.StartsWith("Set", StringComparison.Ordinal));

        // Objects that stand on another object are removed with it.
        room.RemoveRoomObject(FindPlaced("Table"), destroy: true);
        // The variable still refers to the object; comparing with == reports a destroyed object as
        // null.
        Assert.True(lamp == null);
        UserItemPositionList.Save("attic", null);
        WaitForResponses();
        Assert.Equal([11, 12], Utilities.DeserializeFromXml<int[]>(services.Calls[^1]["removeXML"])!);
    }

    [Fact]
    public void New_wallpaper_replaces_the_old()
    {
        // The house is saved as 101 and its own Stripes as 102, which is the id expected in the
        // removal below.
        Furnish(House);
        SceneObject stripes = FindPlaced("Stripes");
        room.AddObject(Dots, Vector3.Zero, Vector3.Zero, addToInventory: true, FindPlaced("House"));
        WaitForResponses();
        Assert.Equal("Dots", WallpaperName);
        Assert.True(stripes == null);
        FakeCall change = services.Calls.Last(static call => call.Method == "SetUserRoomItemPositions");
        // Dots is item 6, so its inventory id is 60. The new wallpaper and the removal of the old
        // one travel in the same request.
        Assert.Equal(60, Assert.Single(Sent(change)).UserInventoryCommonID);
        Assert.Equal([102], Utilities.DeserializeFromXml<int[]>(change["removeXML"])!);
    }

    [Fact]
    public void Failures_are_reported()
    {
        // The player owns no chair and none may be added, so nothing is saved. The created event
        // still comes, which keeps listeners from waiting forever.
        room.AddObject(Chair, Vector3.Zero, Vector3.Zero, addToInventory: false);
        WaitForResponses();
        Assert.Equal(["created"], events);
        Assert.Equal("GetCommonInventory", services.CalledMethods);

        // A method without a registered answer fails, which is how these tests imitate a server
        // error.
        services.Responses.Remove("SetCommonInventory");
        room.AddObject(Chair, Vector3.Zero, Vector3.Zero, addToInventory: true);
        WaitForResponses();
        Assert.Equal(["created", "save failed"], events);

        // The answer is taken out and kept so that the same room can load successfully afterwards.
        services.Responses.Remove("GetUserRoomItemPositions", out Func<FakeCall, string>? response);
        room.Init();
        WaitForResponses();
        Assert.True(room.pHasFailed);
        services.Responses["GetUserRoomItemPositions"] = response!;
        savedPositions = Saved(11, Chair, "");
        room.Init();
        WaitForResponses();
        Assert.False(room.pHasFailed);
        // The failed and the successful Init together add a single pair of deleted and created.
        Assert.Equal(["created", "save failed", "deleted", "created"], events);
    }

    /// <summary>
    /// Reads the texture on MainWall of the placed house. The check inside makes each use also
    /// prove that the Frame material was left without a texture.
    /// </summary>
    private string WallpaperName
    {
        get
        {
            List<Material> materials = FindPlaced("House").GetBelow<MeshRenderer>()!.Materials;
            Assert.Null(materials[0].Texture);
            return materials[1].Texture!.Name;
        }
    }

    private static UserItemPositionSetRequest[] Sent(FakeCall call) => Utilities.DeserializeFromXml<UserItemPositionSetRequest[]>(call["createXML"])!;

    private static string ItemXml(string element, int item)
    {
        string name = item switch { House => "House", Table => "Table", Lamp => "Lamp", Chair => "Chair", Stripes => "Stripes", Dots => "Dots", _ => "Lost" };
        return $"<{element}><an>{name}</an>{(item is Stripes or Dots ? $"<c><cid>{WallPaper}</cid></c>" : "")}<id>{item}</id></{element}>";
    }

    /// <summary>
    /// The enclosing list has a default namespace that nested elements inherit, so the item's own
    /// children are reset to none. The replacement runs before the placement is put together, since
    /// the placement's own id must stay in the service namespace. The cid inside c needs no change,
    /// as it inherits from c.
    /// </summary>
    private static string Saved(int id, int item, string extraXml)
    {
        string itemXml = ItemXml("i", item)
            .Replace("<an>", "<an xmlns=''>", StringComparison.Ordinal)
            .Replace("<c>", "<c xmlns=''>", StringComparison.Ordinal)
            .Replace("<id>", "<id xmlns=''>", StringComparison.Ordinal);
        return $"<UserItemPosition><id>{id}</id><uicid>{item}0</uicid>{itemXml}{extraXml}</UserItemPosition>";
    }

    /// <summary>
    /// The RoomObject is added here because the constructor reads it back from the house and the
    /// table without a null check.
    /// </summary>
    private static SceneObject CreateModel(string name)
    {
        var model = new SceneObject(name);
        model.Add<RoomObject>();
        return model;
    }

    /// <summary>Returns the object of this name that the manager has placed, not the one that it was copied from.</summary>
    private SceneObject FindPlaced(string name) =>
        UserItemPositionList.GetList("attic")!.Select(static placement => placement.pObject).Single(placed => placed != null && placed.Name == name)!;

    /// <summary>
    /// Each default object stands at its item number on the x axis, so the table (2) is at 2, 0, 0
    /// and can be told from the others.
    /// </summary>
    private void Furnish(params int[] items)
    {
        room._DefaultObjectsData = [.. items.Select(static item => new DefaultObjectData { _ItemID = item, pPosition = new Vector3(item, 0f, 0f) })];
        room.Init();
        WaitForResponses();
    }

    /// <summary>
    /// An answer can trigger new calls, as when a loaded inventory leads to a save. Rounds are
    /// repeated until one adds no call; stopping after the first would check a half-furnished room.
    /// </summary>
    private void WaitForResponses()
    {
        int calls;
        do
        {
            calls = services.Calls.Count;
            FakeServices.WaitForResponses(process);
        }
        while (services.Calls.Count > calls);
    }
}

/// <summary>A room manager that gets its models from the test.</summary>
public class FurnishedRoom : RoomManager
{
    public Dictionary<string, EngineObject> Assets { get; set; } = [];

    /// <summary>
    /// Replaces just the loaded object and passes the event on unchanged. A name without an asset
    /// arrives as null, which is the missing model of the Lost item.
    /// </summary>
    protected override void BundleLoadEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData) =>
        base.BundleLoadEventHandler(inURL, inEvent, inProgress, Assets.GetValueOrDefault(inURL), inUserData);
}
