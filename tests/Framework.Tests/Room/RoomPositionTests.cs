/*
 * Checks how UserItemPositionList collects changes to a room, turns them into create, update and
 * remove lists, and takes over the ids the server returns. LoadRoom must come first, as it fills
 * the list with two saved placements. The tests then change objects, call Save and read the
 * recorded request. Callbacks are noted as text in responses, where the first line belongs to the
 * load. Failed, repeated and overlapping saves are covered as well.
 */
using System.Globalization;
using Veltrix.Room;

namespace Framework.Tests.Room;

/// <summary>Tests how changes of a room are sent to the server, and what the game knows of them afterwards.</summary>
public sealed class RoomPositionTests : IDisposable
{
    private const string Id = "attic";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
    private readonly FakeServices services = new();
    /// <summary>
    /// Each line has the form "method event room", so both the result and the number of callbacks
    /// can be checked.
    /// </summary>
    private readonly List<string> responses = [];
    private int lastId = 100;

    public RoomPositionTests()
    {
        // Placement 8 names 7 as its parent. The item's id is put back into no namespace because
        // it would otherwise inherit that of the list.
        services.Responses["GetUserRoomItemPositions"] = static _ => $"""
            <ArrayOfUserItemPosition xmlns="{XmlNamespaces.SERVICE}">
              <UserItemPosition><id>7</id><uicid>70</uicid><i><id xmlns="">5</id></i><px>1</px></UserItemPosition>
              <UserItemPosition><id>8</id><uicid>80</uicid><i><id xmlns="">6</id></i><pid>7</pid></UserItemPosition>
            </ArrayOfUserItemPosition>
            """;
        // Answers with one id per created placement in the order sent, from 101 upwards. A test
        // that fails its first saves still gets 101, because the counter moves only when this
        // answer is used.
        services.Responses["SetUserRoomItemPositions"] = call =>
            $"<UIPSRS><s>true</s>{string.Concat(Sent(call, "createXML").Select(_ => $"<ids>{++lastId}</ids>"))}<r>1</r></UIPSRS>";
    }

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Parents_are_sent_first_and_the_new_ids_are_stored()
    {
        LoadRoom(furnish: false);
        (SceneObject cup, SceneObject tray, SceneObject table, SceneObject stool) = (new("Cup"), new("Tray"), new("Table"), new("Stool"));
        // The objects are created in the reverse of the order they must be sent in: the cup will
        // stand on the tray and the tray on the table.
        UserItemPositionList.CreateObject(Id, stool, Entry(4), null);
        UserItemPositionList.CreateObject(Id, cup, Entry(1), null);
        UserItemPositionList.CreateObject(Id, tray, Entry(2), new Vector3(1.23456f, 0f, -2f), new Vector3(0f, 90f, 0f), null);
        UserItemPositionList.CreateObject(Id, table, Entry(3), null);
        UserItemPositionList.UpdateObject(Id, tray, null, new Vector3(1.23456f, 0f, -2f), new Vector3(0f, 90f, 0f), table);
        UserItemPositionList.UpdateObject(Id, cup, null, tray);
        // Removing an earlier entry of the list must not shift the parent indices.
        UserItemPositionList.RemoveObject(Id, stool);

        Assert.True(Save());
        UserItemPositionSetRequest[] sent = Sent(services.Calls[^1], "createXML");
        // The table goes first without a parent, the tray refers to entry 0 and the cup to entry
        // 1. The stool was dropped before saving and takes up no index.
        Assert.Equal([(3, null), (2, 0), (1, 1)], sent.Select(static placement => (placement.UserInventoryCommonID, placement.ParentIndex)));
        // Positions are rounded to three decimals, so 1.23456 is sent as 1.235.
        Assert.Equal((1.235, 0.0, -2.0, 90.0), (sent[1].PositionX, sent[1].PositionY, sent[1].PositionZ, sent[1].RotationY));
        // The stool never had a server id, so its removal leaves nothing to tell the server.
        Assert.Empty(Utilities.DeserializeFromXml<int[]>(services.Calls[^1]["removeXML"])!);
        // Ids are matched to the objects by the order sent, and the parent indices turn into ids:
        // index 0 becomes 101 for the tray, index 1 becomes 102 for the cup.
        Assert.Equal(
            [(null, 101), (101, 102), (102, 103)],
            new[] { table, tray, cup }.Select(thing => (Placement(thing).ParentID, UserItemPositionList.GetUserItemPositionID(Id, thing))));
        Assert.Same(tray, UserItemPositionList.GetSceneObjectReference(Id, 102));
        // With all changes accepted, a further save has nothing to send and returns false.
        Assert.False(Save());
    }

    [Fact]
    public void Moved_and_removed_objects_are_sent()
    {
        (SceneObject shelf, SceneObject vase) = LoadRoom();
        var lamp = new SceneObject("Lamp");
        UserItemPositionList.CreateObject(Id, lamp, Entry(1), shelf);
        UserItemPositionList.UpdateObject(Id, vase, null, new Vector3(4f, 5f, 6f), Vector3.Zero, lamp);
        Assert.True(Save());
        // The shelf is already saved, so the new lamp refers to it by its id 7 and not by an
        // index.
        Assert.Equal(7, Sent(services.Calls[^1], "createXML")[0].ParentID);
        UserItemPositionSetRequest moved = Assert.Single(Sent(services.Calls[^1], "updateXML"));
        // The vase now stands on a lamp that has no id yet. Its update therefore points to entry 0
        // of the objects created in the same request, and after the answer the parent is stored as
        // 101.
        Assert.Equal((8, 80, 0, 4.0), (moved.UserItemPositionID, moved.UserInventoryCommonID, moved.ParentIndex, moved.PositionX));
        Assert.Equal((101, 4.0), (Placement(vase).ParentID, Placement(vase).PositionX));

        // The object may already be destroyed when its removal is sent.
        UserItemPositionList.UpdateObject(Id, vase, null, null);
        UserItemPositionList.RemoveObject(Id, vase);
        // Removing the vase again has no effect; 8 is listed once in the request.
        UserItemPositionList.RemoveObject(Id, vase);
        UserItemPositionList.RemoveObject(Id, Placement(shelf));
        EngineObject.DestroyNow(vase);
        Assert.True(Save());
        Assert.Equal([8, 7], Utilities.DeserializeFromXml<int[]>(services.Calls[^1]["removeXML"])!);
        // The vase was changed before it was removed, and the removal cancels that pending update.
        Assert.Empty(Sent(services.Calls[^1], "updateXML"));
        Assert.Equal(101, Assert.Single(UserItemPositionList.GetList(Id)!).UserItemPositionID);
    }

    [Fact]
    public void An_object_removed_and_placed_again_is_sent_as_moved()
    {
        (_, SceneObject vase) = LoadRoom();
        UserItemPositionList.RemoveObject(Id, vase);
        var newVase = new SceneObject("Vase");
        // The inventory id 80 and item 6 are those of the removed vase, so its placement 8 is
        // reused for the new object and goes out as an update. The old parent is not carried over.
        UserItemPositionList.CreateObject(Id, newVase, Entry(80, item: 6), new Vector3(3f, 0f, 0f), Vector3.Zero, null);
        Assert.True(Save());
        Assert.Equal(8, Assert.Single(Sent(services.Calls[^1], "updateXML")).UserItemPositionID);
        Assert.Empty(Sent(services.Calls[^1], "createXML"));
        Assert.Equal((8, 3.0, null), (Placement(newVase).UserItemPositionID, Placement(newVase).PositionX, Placement(newVase).ParentID));
    }

    /// <summary>
    /// Covers an explicit refusal, an empty answer and, with null, a call that has no answer at
    /// all.
    /// </summary>
    [Theory]
    [InlineData("<UIPSRS><s>false</s><r>6</r></UIPSRS>")]
    [InlineData("")]
    [InlineData(null)]
    public void Refused_changes_are_sent_again(string? refusal)
    {
        LoadRoom();
        Func<FakeCall, string> accept = services.Responses["SetUserRoomItemPositions"];
        services.Responses.Remove("SetUserRoomItemPositions");
        if (refusal is not null)
        {
            services.Responses["SetUserRoomItemPositions"] = _ => refusal;
        }
        var lamp = new SceneObject("Lamp");
        UserItemPositionList.CreateObject(Id, lamp, Entry(1), null);
        // True means that a request went out, not that it was accepted. After the refusal the lamp
        // has no id and stays pending for the next save.
        Assert.True(Save());
        Assert.Equal("SetUserRoomItemPositions ERROR attic", responses[^1]);
        Assert.Null(UserItemPositionList.GetUserItemPositionID(Id, lamp));

        services.Responses["SetUserRoomItemPositions"] = accept;
        Assert.True(Save());
        Assert.Equal("SetUserRoomItemPositions COMPLETE attic", responses[^1]);
        Assert.Equal(101, UserItemPositionList.GetUserItemPositionID(Id, lamp));
    }

    [Fact]
    public void A_save_without_a_response_is_repeated_before_newer_changes()
    {
        LoadRoom();
        Func<FakeCall, string> accept = services.Responses["SetUserRoomItemPositions"];
        // An empty answer leaves open whether the server stored the lamp, so the same request has
        // to be settled before later changes can refer to it.
        services.Responses["SetUserRoomItemPositions"] = static _ => "";
        (SceneObject lamp, SceneObject chair) = (new("Lamp"), new("Chair"));
        UserItemPositionList.CreateObject(Id, lamp, Entry(1), null);
        Save();
        UserItemPositionList.UpdateObject(Id, lamp, null, new Vector3(9f, 0f, 0f), Vector3.Zero, null);
        UserItemPositionList.CreateObject(Id, chair, Entry(2), lamp);
        Save();
        Assert.Equal(["SetUserRoomItemPositions ERROR attic", "SetUserRoomItemPositions ERROR attic"], responses[1..]);

        services.Responses["SetUserRoomItemPositions"] = accept;
        Save();
        // The last save makes two calls, the repeated request and the newer changes, but reports
        // once, after both.
        Assert.Equal("SetUserRoomItemPositions COMPLETE attic", Assert.Single(responses[3..]));
        FakeCall[] calls = [.. services.Calls.Skip(1)];
        Assert.Equal(4, calls.Length);
        // The first three calls carry the same signature, so the lamp's move and the chair do not
        // slip into the repeated request.
        Assert.Single(calls[..3].Select(static call => call["signature"]).Distinct());
        // The repeat gave the lamp the id 101, so the fourth call can name it as the chair's
        // parent and send its move as an update.
        Assert.Equal((2, 101), Sent(calls[3], "createXML").Select(static placement => (placement.UserInventoryCommonID, placement.ParentID)).Single());
        Assert.Equal((101, 9.0), Sent(calls[3], "updateXML").Select(static placement => (placement.UserItemPositionID, placement.PositionX)).Single());
        Assert.False(Save());
    }

    [Fact]
    public void Changes_during_a_save_are_sent_after_it()
    {
        LoadRoom(furnish: false);
        (SceneObject lamp, SceneObject chair, SceneObject rug) = (new("Lamp"), new("Chair"), new("Rug"));
        UserItemPositionList.CreateObject(Id, lamp, Entry(1), null);
        UserItemPositionList.CreateObject(Id, rug, Entry(3), null);
        // There is no waiting here, so the changes below happen while the first request is still
        // under way.
        UserItemPositionList.Save(Id, OnResponse);
        UserItemPositionList.UpdateObject(Id, lamp, null, new Vector3(9f, 0f, 0f), Vector3.Zero, null);
        UserItemPositionList.CreateObject(Id, chair, Entry(2), lamp);
        UserItemPositionList.RemoveObject(Id, rug);
        Assert.True(UserItemPositionList.Save(Id, OnResponse));
        // Both later saves share one request, sent once the first is answered, yet each gets its
        // own callback: two requests, three completions.
        Assert.True(UserItemPositionList.Save(Id, OnResponse));
        WaitForResponses();

        Assert.Equal(["GetUserRoomItemPositions", "SetUserRoomItemPositions", "SetUserRoomItemPositions"], services.Calls.Select(static call => call.Method));
        // The lamp and the rug got 101 and 102 from the first answer. The chair's parent, the
        // lamp's move and the rug's removal can all use these ids, although they were made before
        // the ids existed.
        Assert.Equal(101, Assert.Single(Sent(services.Calls[^1], "createXML")).ParentID);
        Assert.Equal(101, Assert.Single(Sent(services.Calls[^1], "updateXML")).UserItemPositionID);
        Assert.Equal([102], Utilities.DeserializeFromXml<int[]>(services.Calls[^1]["removeXML"])!);
        Assert.Equal(3, responses.Count(static line => line == "SetUserRoomItemPositions COMPLETE attic"));
    }

    [Fact]
    public void After_a_failed_load_the_room_is_empty_and_late_responses_are_ignored()
    {
        services.Responses.Remove("GetUserRoomItemPositions");
        UserItemPositionList.Init("me", Id, OnResponse);
        // Null means that the room is not loaded yet. A failed load gives an empty list instead,
        // so that callers can tell the two apart.
        Assert.Null(UserItemPositionList.GetList(Id));
        WaitForResponses();
        Assert.Equal(["GetUserRoomItemPositions ERROR attic"], responses);
        Assert.Empty(UserItemPositionList.GetList(Id)!);

        UserItemPositionList.Init("me", Id, OnResponse);
        // After the reset the pending answer must neither fill the list nor reach the callback, so
        // responses keeps its single line.
        UserItemPositionList.Reset();
        WaitForResponses();
        Assert.Single(responses);
        Assert.Null(UserItemPositionList.GetList(Id));
    }

    private static UserItemPositionSetRequest[] Sent(FakeCall call, string field) => Utilities.DeserializeFromXml<UserItemPositionSetRequest[]>(call[field])!;

    /// <summary>
    /// The id is that of the inventory entry, not of the item. Tests that only need distinct
    /// entries leave the item at 1.
    /// </summary>
    private static UserItemData Entry(int id, int item = 1) => new() { UserInventoryID = id, Item = new ItemData { ItemID = item } };

    /// <summary>
    /// Compares references because == treats a destroyed object as null. Single also fails if an
    /// object has no placement or more than one.
    /// </summary>
    private static UserItemPosition Placement(SceneObject sceneObject) =>
        UserItemPositionList.GetList(Id)!.Single(placement => ReferenceEquals(placement.pObject, sceneObject));

    /// <summary>Loads the room, in which a vase (placement 8) stands on a shelf (7).</summary>
    private (SceneObject Shelf, SceneObject Vase) LoadRoom(bool furnish = true)
    {
        UserItemPositionList.Init("me", Id, OnResponse);
        WaitForResponses();
        Assert.Equal("me", services.Calls[0]["userId"]);
        // The list keeps the order of the answer, so index 0 is placement 7 and index 1 is 8. With
        // furnish false neither gets an object, and the returned pair must not be used.
        UserItemPosition[] saved = UserItemPositionList.GetList(Id)!;
        if (furnish)
        {
            (saved[0].pObject, saved[1].pObject) = (new SceneObject("Shelf"), new SceneObject("Vase"));
        }
        return (saved[0].pObject!, saved[1].pObject!);
    }

    /// <summary>
    /// Returns what Save reported before the answer came. The outcome itself is found in responses.
    /// </summary>
    private bool Save()
    {
        bool isSent = UserItemPositionList.Save(Id, OnResponse);
        WaitForResponses();
        return isSent;
    }

    private void OnResponse(string type, ServiceEvent serviceEvent, string id) =>
        responses.Add(string.Create(CultureInfo.InvariantCulture, $"{type} {serviceEvent} {id}"));

    private void WaitForResponses() => FakeServices.WaitForResponses(process);
}
