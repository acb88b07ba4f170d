/*
 * Checks the services through which players meet: suggested friends, contest boards, shared
 * pictures and furnished rooms. Each test begins a Career, calls the services as its player and
 * reads the XML answers. Where a situation is hard to reach by calls, the test writes to the
 * backend's state directly, and it moves the career's clock to let matches expire and contests
 * pass. Local functions at the end of each test build the requests, so the steps above them read
 * as a story.
 */
using System.Threading.Tasks;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.HighScore;
using Veltrix.Images;
using Veltrix.Room;

namespace Backend.Tests;

/// <summary>Tests what players see of each other: suggestions, scores, pictures and rooms.</summary>
public sealed class EncounterTests
{
    /// <summary>
    /// Base64 text that the server accepts as a picture. The picture test compares the served bytes
    /// with this text decoded.
    /// </summary>
    private const string Picture = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

    [Fact]
    public async Task Suggests_players_with_similar_points_except_recent_partners()
    {
        await using Career career = await Career.Begin();
        var request = new SuggestFriendListRequest { count = 5, pointtype = 1, pairID = 3, fromDate = career.Clock.Now.DateTime.AddMonths(-1), pointsRange = new PointsRange { pointstart = 0, pointsend = 200 } };
        // Sorted by points so that the checks don't depend on the server's order. Index 0 is Hazel
        // from here on.
        SuggestFriendListResult[] suggestions = [.. LoadSuggestions().OrderBy(static player => player.totalPoints)];
        Assert.Equal(["Hazel", "Otto"], suggestions.Select(static player => player.userDisplayName));
        Assert.Equal("activeWumble", Assert.Single(suggestions[0].pairs).PairKey);

        // Players without data in the requested pair group are not suggested, and neither are friends.
        request.pairID = 9;
        Assert.Empty(LoadSuggestions());
        request.pairID = 3;
        // Writes the friendship into the table directly, which spares the request and the
        // approval. The row is deleted again below so that it doesn't influence the match checks.
        career.Backend.State.Execute($"INSERT INTO friend (user, other, status, since) VALUES ({career.Player.ToString()}, {suggestions[0].userId.ToString()}, 3, 0)");
        Assert.Equal("Otto", Assert.Single(LoadSuggestions()).userDisplayName);
        career.Backend.State.Execute($"DELETE FROM friend");

        // Makes Hazel a partner for 60 minutes, which leaves Otto as the only suggestion.
        var match = new InitiateMatchRequest { userId = $"{career.Player}", ExpiryMin = 60, PartnerList = [$"{suggestions[0].userId}"] };
        Assert.True(Career.Read<bool>(career.Call(ServiceFamily.MatchSystem, "InitiateMatch", ("request", XmlRecords.WriteText(match)))));
        Assert.Equal("Otto", Assert.Single(LoadSuggestions()).userDisplayName);
        // With the clock set back, the match lies in the future. It must not count as recent then,
        // or the partner would stay hidden until the clock catches up.
        career.Clock.Now -= TimeSpan.FromDays(2);
        Assert.Equal(2, LoadSuggestions().Count);
        // Returns to the time of the match and goes one hour further, so its 60 minutes have just
        // passed.
        career.Clock.Now += TimeSpan.FromDays(2) + TimeSpan.FromHours(1);
        Assert.Equal(2, LoadSuggestions().Count);
        match.userId = $"{suggestions[0].userId}";
        // The request now names Hazel as its sender while the caller is still the career's player,
        // so the server refuses it.
        Assert.Equal(400, career.Call(ServiceFamily.MatchSystem, "InitiateMatch", ("request", XmlRecords.WriteText(match))).StatusCode);

        // Reads the shared request anew at each call, so a change of pairID above takes effect in
        // the next call.
        List<SuggestFriendListResult> LoadSuggestions() =>
            Career.Read<SuggestFriendListResponse>(career.Call(ServiceFamily.MatchSystem, "GetSuggestedFriendList", ("request", XmlRecords.WriteText(request)))).result;
    }

    [Fact]
    public async Task Lists_the_best_score_of_each_player_in_a_contest()
    {
        await using Career career = await Career.Begin();
        Assert.True(Send("<data>\n<highscore>500</highscore>\n</data>"));
        // Separates the first score from the next two, so that a date range can include 500 and
        // exclude 999999.
        career.Clock.Now += TimeSpan.FromMinutes(10);
        Assert.True(Send("<data>\n<highscore>999999</highscore><kills>3</kills>\n</data>"));
        Assert.True(Send("<data>\n<highscore>700</highscore>\n</data>"));
        // A negative score and a nested element are both refused with status 400, and neither
        // leaves a score behind.
        Assert.Equal(400, Post("<data><highscore>-5</highscore></data>").StatusCode);
        Assert.Equal(400, Post("<data><a><b>5</b></a></data>").StatusCode);

        career.Clock.Now += TimeSpan.FromDays(1);
        // The end date has a narrow no-break space (U+202F) before AM, as some culture data
        // formats times, and must be read like one with an ordinary space.
        GameDataSummary board = Board("2/3/2026 4:00:00 AM", "2/3/2026 6:00:00\u202fAM");
        Assert.Equal([1, 2, 3, 4], board.GameDataList.Select(static row => row.RankID));
        // The player has one row, with the best of three scores. Win is 3, which matches the three
        // accepted sends with win set to True, not just the one with the best score.
        Assert.Equal((career.Player, 999999, 3), (board.GameDataList[0].UserID, board.GameDataList[0].Value, board.GameDataList[0].Win));
        // The rivals' scores lie between 1000 and 2000, so 999999 beats them all, while 500 or 700
        // would lose to each of them.
        Assert.All(board.GameDataList[1..], static rival => Assert.InRange(rival.Value, 1000, 2000));
        Assert.Equal(["Hazel", "Opal", "Otto"], board.GameDataList[1..].Select(static rival => rival.UserName).Order());
        // This range ends before 999999 was sent. Only the 500 counts, which puts the player
        // behind the three rivals.
        Assert.Equal(4, Board("2/3/2026 4:00:00 AM", "2/3/2026 4:10:00 AM").UserPosition);

        // Among friends only, the ranks start at 1 again.
        career.Backend.State.Execute($"INSERT INTO friend (user, other, status, since) VALUES ({career.Player.ToString()}, {board.GameDataList[3].UserID.ToString()}, 3, 0)");
        // The new friend was last on the full board with rank 4 and now has rank 2, so ranks are
        // given after the filter.
        Assert.Equal([(career.Player, 1), (board.GameDataList[3].UserID, 2)], Board("2/3/2026 4:00:00 AM", "2/3/2026 6:00:00 AM", ("buddyFilter", "True")).GameDataList.Select(static row => (row.UserID, row.RankID)));

        // Unlike the board, this lists several scores of one player. With a count of 2 in
        // descending order, the 500 drops out.
        GameDataSummary own = Career.Read<GameDataSummary>(career.Call(ServiceFamily.Content, "GetGameDataByUser", [.. Fields("highscore"), ("count", "2"), ("AscendingOrder", "False")]));
        Assert.Equal([999999, 700], own.GameDataList.Select(static row => row.Value));

        (string, string)[] Fields(string key) => [("userID", $"{career.Player}"), ("gameId", "125"), ("isMultiplayer", "False"), ("difficulty", "0"), ("gameLevel", "1"), ("key", key)];
        // Takes the first five fields and leaves out the key, because here the element names in
        // the XML act as the keys.
        NetRequest Post(string xml) => career.Call(ServiceFamily.Content, "SendRawGameData", [.. Fields("")[..5], ("xmlDocumentData", xml), ("win", "True"), ("loss", "False")]);
        bool Send(string xml) => Career.Read<bool>(Post(xml));
        GameDataSummary Board(string startDate, string endDate, params (string, string)[] moreFields) => Career.Read<GameDataSummary>(career.Call(
            ServiceFamily.Content, "GetUserGameDataForDateRange", [.. Fields("highscore"), ("count", "100"), ("AscendingOrder", "False"), ("startDate", startDate), ("endDate", endDate), .. moreFields]));
    }

    [Fact]
    public async Task Players_cannot_choose_the_addresses_of_their_pictures()
    {
        await using Career career = await Career.Begin();
        (string, string)[] slotFields = [("imageType", "../../Drawing"), ("imageSlot", "7")];
        // An empty slot is answered with an empty text and not with an error.
        Assert.Equal("", career.Call(ServiceFamily.Content, "GetImage", slotFields).Text);
        Assert.Equal(400, Save("bm8gcGljdHVyZQ==").StatusCode);
        // Saves the same picture twice in the same slot. Each save must give a new address,
        // although neither the slot nor the bytes have changed.
        string[] addresses = [SaveAndGetAddress(), SaveAndGetAddress()];
        Assert.NotEqual(addresses[0], addresses[1]);
        // The address points to this backend even though SetImage was sent an ImageURL elsewhere,
        // and it contains nothing of the image type that the client sent.
        Assert.StartsWith($"{career.Backend.Address}", addresses[1]);
        Assert.DoesNotContain("Drawing", addresses[1]);
        Assert.Equal(Convert.FromBase64String(Picture), career.Get(addresses[1]).Bytes);
        // The second save replaced the first, whose address is no longer served.
        Assert.Equal(404, career.Get(addresses[0]).StatusCode);

        // Both calls must run before the picture is deleted. The third Submit runs inside the last
        // check, after the deletion, and so finds no picture.
        ImageSubmitStatus[] submitted = [Submit(), Submit()];
        Assert.True(Career.Read<bool>(career.Call(ServiceFamily.Content, "DelImage", slotFields)));
        Assert.Equal([ImageSubmitStatus.Submitted, ImageSubmitStatus.AlreadySubmitted, ImageSubmitStatus.ImageNotFound], [.. submitted, Submit()]);

        // Sends an ImageURL of the client's own choice on purpose, while TemplateName has to come
        // back unchanged.
        NetRequest Save(string file) => career.Call(ServiceFamily.Content, "SetImage", [.. slotFields, ("contentXml", XmlRecords.WriteText(new ImageData { TemplateName = "T", ImageURL = "http://elsewhere/" })), ("imageFile", file)]);
        ImageSubmitStatus Submit() => Career.Read<ImageSubmitStatus>(career.Call(ServiceFamily.Content, "SubmitImage", slotFields));
        string SaveAndGetAddress()
        {
            Assert.True(Career.Read<bool>(Save(Picture)));
            ImageData picture = Career.Read<ImageData>(career.Call(ServiceFamily.Content, "GetImage", slotFields));
            Assert.Equal("T", picture.TemplateName);
            return picture.ImageURL;
        }
    }

    [Fact]
    public async Task Room_changes_are_all_or_nothing_and_use_only_owned_items()
    {
        await using Career career = await Career.Begin();
        // The entries are granted through the ledger. The names table and lamp only tell the roles
        // in the room, since any owned item serves here.
        int table = Ledger.Grant(career.Backend.State, career.Player, 0, 0, [new ItemAmount(Career.Berries, 1)])[0].EntryId;
        int lamp = Ledger.Grant(career.Backend.State, career.Player, 0, 0, [new ItemAmount(Career.Fox, 1)])[0].EntryId;
        // Belongs to a random other player, so the entry exists but the career's player may not
        // place it.
        int foreign = Ledger.Grant(career.Backend.State, Guid.NewGuid(), 0, 0, [new ItemAmount(Career.Fox, 1)])[0].EntryId;

        // The first placement is valid by itself. The empty room below shows that it was not kept
        // when the second one failed.
        Assert.Equal(ItemPositionValidationResult.CommonInventoryIDInvalid, Change([CreatePlacement(table), CreatePlacement(foreign)]).Result);
        // ParentIndex counts within the list of added placements. Index 1 exists here but comes
        // after the lamp, and a parent has to come before its child.
        Assert.Equal(ItemPositionValidationResult.ParentIndexOutofRange, Change([CreatePlacement(lamp, parentIndex: 1), CreatePlacement(table)]).Result);
        Assert.Empty(Room());
        int[] ids = Change([CreatePlacement(table), CreatePlacement(lamp, parentIndex: 0)]).CreatedUserItemPositionIDs;
        // The index 0 of the request has become the real ID of the table's placement.
        Assert.Equal([null, ids[0]], Room().Select(static placement => placement.ParentID));

        UserItemPositionSetRequest moved = CreatePlacement(lamp);
        (moved.UserItemPositionID, moved.PositionX) = (ids[1], 2.5);
        // Moves the lamp and removes its former parent in one call. The update names no parent, so
        // the lamp stays in the room on its own.
        Assert.True(Change([], [moved], [ids[0]]).Success);
        Assert.Equal((ids[1], 2.5, null), (Assert.Single(Room()).UserItemPositionID, Room()[0].PositionX, Room()[0].ParentID));
        // Once the inventory entry is gone, its placement is no longer listed, without any call
        // that changes the room.
        career.Backend.State.Execute($"DELETE FROM inventory WHERE id = {lamp}");
        Assert.Empty(Room());

        static UserItemPositionSetRequest CreatePlacement(int entry, int? parentIndex = null) => new() { UserInventoryCommonID = entry, PositionX = 1, PositionY = 0, ParentIndex = parentIndex };
        UserItemPosition[] Room() => Career.Read<UserItemPositionList>(career.Call(
            ServiceFamily.Content, "GetUserRoomItemPositions", ("userId", $"{career.Player}"), ("roomID", "attic"))).UserItemPosition ?? [];
        // Lists that a test leaves out are sent as empty XML lists, so the call always carries all
        // its fields.
        UserItemPositionSetResponse Change(UserItemPositionSetRequest[] added, UserItemPositionSetRequest[]? changed = null, int[]? removed = null) => Career.Read<UserItemPositionSetResponse>(career.Call(
            ServiceFamily.Content, "SetUserRoomItemPositions",
            ("createXML", XmlRecords.WriteText(added)), ("updateXML", XmlRecords.WriteText(changed ?? [])), ("removeXML", XmlRecords.WriteText(removed ?? [])), ("roomID", "attic")));
    }
}
