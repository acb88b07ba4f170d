/*
 * Plays through what one player sees of others, with the rivals that a ProgressSession provides.
 * The tests call the services by name, and local functions build the requests and read the
 * responses. Some steps write rows to the database directly or move the session's clock, to reach
 * states such as a friendship, an expired match or a finished contest. The steps of a test build
 * on each other, so their order matters.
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
public sealed class SocialServiceTests
{
    private const string Picture = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

    [Fact]
    public async Task Suggests_players_with_similar_points_except_recent_partners()
    {
        await using ProgressSession session = await ProgressSession.Start();
        // LoadSuggestions writes this object out anew at each call, so later changes to its fields
        // take effect in the next request.
        var request = new SuggestFriendListRequest
        {
            count = 5,
            pointtype = 1,
            pairID = 3,
            fromDate = session.Clock.Now.DateTime.AddMonths(-1),
            pointsRange = new PointsRange { pointstart = 50, pointsend = 150 },
        };
        // Sorted by points, so that index 0 is Hazel in the steps below.
        SuggestFriendListResult[] suggestions = [.. LoadSuggestions().OrderBy(static player => player.totalPoints)];
        Assert.Equal(["Hazel", "Otto"], suggestions.Select(static player => player.userDisplayName));
        Assert.Equal("activeWumble", Assert.Single(suggestions[0].pairs).PairKey);

        // Players without data in the requested pair group are not suggested, and neither are friends.
        request.pairID = 9;
        Assert.Empty(LoadSuggestions());
        request.pairID = 3;
        // Makes Hazel a friend through a single row in the direction from the player to her.
        session.Backend.State.Execute(
            $"INSERT INTO friend (user, other, status, since) VALUES ({session.Player.ToString()}, {suggestions[0].userId.ToString()}, 3, 0)");
        Assert.Equal("Otto", Assert.Single(LoadSuggestions()).userDisplayName);
        // The friendship has to go, or Hazel would be missing below for this reason and not
        // because of the match.
        session.Backend.State.Execute($"DELETE FROM friend");

        var match = new InitiateMatchRequest { userId = $"{session.Player}", ExpiryMin = 60, PartnerList = [$"{suggestions[0].userId}"] };
        Assert.True(ProgressSession.Read<bool>(session.Call(ServiceFamily.MatchSystem, "InitiateMatch", ("request", XmlRecords.WriteText(match)))));
        Assert.Equal("Otto", Assert.Single(LoadSuggestions()).userDisplayName);
        // Two days before the match was made it must not count, so Hazel is suggested again.
        session.Clock.Now -= TimeSpan.FromDays(2);
        Assert.Equal(2, LoadSuggestions().Count);
        // This undoes the step back and adds an hour, so the clock stands exactly at the 60
        // minutes after which the match expires. At that moment it must no longer hold Hazel back.
        session.Clock.Now += TimeSpan.FromDays(2) + TimeSpan.FromHours(1);
        Assert.Equal(2, LoadSuggestions().Count);
        // The call still carries the player's own session, so a match started in Hazel's name is
        // expected to fail.
        match.userId = $"{suggestions[0].userId}";
        Assert.Equal(400, session.Call(ServiceFamily.MatchSystem, "InitiateMatch", ("request", XmlRecords.WriteText(match))).StatusCode);

        List<SuggestFriendListResult> LoadSuggestions() =>
            ProgressSession.Read<SuggestFriendListResponse>(
                session.Call(ServiceFamily.MatchSystem, "GetSuggestedFriendList", ("request", XmlRecords.WriteText(request)))).result;
    }

    [Fact]
    public async Task Lists_the_best_score_of_each_player_in_a_contest()
    {
        await using ProgressSession session = await ProgressSession.Start();
        Assert.True(Send("<data>\n<highscore>500</highscore>\n</data>"));
        // Puts the first score before 4:10 and the following ones after it, which the two date
        // ranges below tell apart.
        session.Clock.Now += TimeSpan.FromMinutes(10);
        Assert.True(Send("<data>\n<highscore>999999</highscore><kills>3</kills>\n</data>"));
        Assert.True(Send("<data>\n<highscore>700</highscore>\n</data>"));
        // A negative score and a value nested in another element must both be refused.
        Assert.Equal(400, Post("<data><highscore>-5</highscore></data>").StatusCode);
        Assert.Equal(400, Post("<data><a><b>5</b></a></data>").StatusCode);

        // A day later the contest is over, so the range in the request must decide which scores
        // count, not the current time.
        session.Clock.Now += TimeSpan.FromDays(1);
        // The end has a narrow no-break space before "AM", as some formats of the time write it,
        // and must be read like one with a plain space.
        GameDataSummary board = Board("2/3/2026 4:00:00 AM", "2/3/2026 6:00:00\u202fAM");
        Assert.Equal([1, 2, 3, 4], board.GameDataList.Select(static row => row.RankID));
        Assert.Equal((session.Player, 999999, 3), (board.GameDataList[0].UserID, board.GameDataList[0].Value, board.GameDataList[0].Win));
        // The rivals lie between 1000 and 2000, so the player leads with 999999 but would be last
        // with 500.
        Assert.All(board.GameDataList[1..], static rival => Assert.InRange(rival.Value, 1000, 2000));
        Assert.Equal(["Hazel", "Opal", "Otto"], board.GameDataList[1..].Select(static rival => rival.UserName).Order());
        // Up to 4:10 only the player's first score of 500 counts, which is behind the three
        // rivals.
        Assert.Equal(4, Board("2/3/2026 4:00:00 AM", "2/3/2026 4:10:00 AM").UserPosition);

        // Among friends only, the ranks start at 1 again.
        session.Backend.State.Execute(
            $"INSERT INTO friend (user, other, status, since) VALUES ({session.Player.ToString()}, {board.GameDataList[3].UserID.ToString()}, 3, 0)");
        // The last of the four rivals on the board is now a friend and moves from rank 4 to rank
        // 2, because the others are left out before ranks are given.
        Assert.Equal(
            [(session.Player, 1), (board.GameDataList[3].UserID, 2)],
            Board("2/3/2026 4:00:00 AM", "2/3/2026 6:00:00 AM", ("buddyFilter", "True")).GameDataList.Select(static row => (row.UserID, row.RankID)));

        // This list holds several scores of the same player, unlike the board. With a count of 2
        // in falling order, 500 drops out.
        GameDataSummary own = ProgressSession.Read<GameDataSummary>(
            session.Call(ServiceFamily.Content, "GetGameDataByUser", [.. Fields("highscore"), ("count", "2"), ("AscendingOrder", "False")]));
        Assert.Equal([999999, 700], own.GameDataList.Select(static row => row.Value));

        (string, string)[] Fields(string key) =>
            [("userID", $"{session.Player}"), ("gameId", "125"), ("isMultiplayer", "False"), ("difficulty", "0"), ("gameLevel", "1"), ("key", key)];
        // The first five fields name the game and the player. The sixth is the key, which is
        // needed only for reading scores.
        NetRequest Post(string xml) =>
            session.Call(ServiceFamily.Content, "SendRawGameData", [.. Fields("")[..5], ("xmlDocumentData", xml), ("win", "True"), ("loss", "False")]);
        bool Send(string xml) => ProgressSession.Read<bool>(Post(xml));
        GameDataSummary Board(string startDate, string endDate, params (string, string)[] moreFields) => ProgressSession.Read<GameDataSummary>(session.Call(
            ServiceFamily.Content,
            "GetUserGameDataForDateRange",
            [.. Fields("highscore"), ("count", "100"), ("AscendingOrder", "False"), ("startDate", startDate), ("endDate", endDate), .. moreFields]));
    }

    [Fact]
    public async Task Players_cannot_choose_the_addresses_of_their_pictures()
    {
        await using ProgressSession session = await ProgressSession.Start();
        (string, string)[] slotFields = [("imageType", "../../Drawing"), ("imageSlot", "7")];
        // Nothing was saved in this slot yet, and that is answered with an empty text, not with a
        // record.
        Assert.Equal("", session.Call(ServiceFamily.Content, "GetImage", slotFields).Text);
        Assert.Equal(400, Save("bm8gcGljdHVyZQ==").StatusCode);
        // Saving the same picture twice in one slot must give a new address each time, and the old
        // one must stop working, as the 404 below shows.
        string[] addresses = [SaveAndGetAddress(), SaveAndGetAddress()];
        Assert.NotEqual(addresses[0], addresses[1]);
        // The address comes from the backend, although the saved record asked for another one and
        // the image type holds a path that leads out of its folder.
        Assert.StartsWith($"{session.Backend.Address}", addresses[1]);
        Assert.DoesNotContain("Drawing", addresses[1]);
        Assert.Equal(Convert.FromBase64String(Picture), session.Get(addresses[1]).Bytes);
        Assert.Equal(404, session.Get(addresses[0]).StatusCode);

        ImageSubmitStatus[] submitted = [Submit(), Submit()];
        // Deleting comes between the second and the third Submit, since the third runs only while
        // the list in the next assertion is built.
        Assert.True(ProgressSession.Read<bool>(session.Call(ServiceFamily.Content, "DelImage", slotFields)));
        Assert.Equal([ImageSubmitStatus.Submitted, ImageSubmitStatus.AlreadySubmitted, ImageSubmitStatus.ImageNotFound], [.. submitted, Submit()]);

        NetRequest Save(string file)
        {
            // TemplateName must be kept as sent, while ImageURL must be replaced by the service.
            string picture = XmlRecords.WriteText(new ImageData { TemplateName = "T", ImageURL = "http://elsewhere/" });
            return session.Call(ServiceFamily.Content, "SetImage", [.. slotFields, ("contentXml", picture), ("imageFile", file)]);
        }
        ImageSubmitStatus Submit() => ProgressSession.Read<ImageSubmitStatus>(session.Call(ServiceFamily.Content, "SubmitImage", slotFields));
        string SaveAndGetAddress()
        {
            Assert.True(ProgressSession.Read<bool>(Save(Picture)));
            ImageData picture = ProgressSession.Read<ImageData>(session.Call(ServiceFamily.Content, "GetImage", slotFields));
            Assert.Equal("T", picture.TemplateName);
            return picture.ImageURL;
        }
    }

    [Fact]
    public async Task Room_changes_are_all_or_nothing_and_use_only_owned_items()
    {
        await using ProgressSession session = await ProgressSession.Start();
        // Placements refer to the entry in the inventory, not to the item, so the tests keep the
        // EntryId of each grant. The names "table" and "lamp" are only roles: the items are
        // Berries and Fox.
        int table = Ledger.Grant(session.Backend.State, session.Player, 0, 0, [new ItemAmount(ProgressSession.Berries, 1)])[0].EntryId;
        int lamp = Ledger.Grant(session.Backend.State, session.Player, 0, 0, [new ItemAmount(ProgressSession.Fox, 1)])[0].EntryId;
        // This entry belongs to another, random player.
        int foreign = Ledger.Grant(session.Backend.State, Guid.NewGuid(), 0, 0, [new ItemAmount(ProgressSession.Fox, 1)])[0].EntryId;

        // The first placement would be valid alone, but the foreign entry beside it must make the
        // whole change fail.
        Assert.Equal(ItemPositionValidationResult.CommonInventoryIDInvalid, Change([CreatePlacement(table), CreatePlacement(foreign)]).Result);
        // ParentIndex points into the same list. Index 1 exists here but comes after its child,
        // and a parent has to come before it.
        Assert.Equal(ItemPositionValidationResult.ParentIndexOutofRange, Change([CreatePlacement(lamp, parentIndex: 1), CreatePlacement(table)]).Result);
        // Both failed changes held a valid placement, so an empty room shows that nothing was kept
        // of them.
        Assert.Empty(Room());
        // Index 0 is the table, which has no id before the call. The service has to turn the index
        // into the new id, so the lamp gets ids[0] as its parent.
        int[] ids = Change([CreatePlacement(table), CreatePlacement(lamp, parentIndex: 0)]).CreatedUserItemPositionIDs;
        Assert.Equal([null, ids[0]], Room().Select(static placement => placement.ParentID));

        // Built without a parent index, so the update takes the lamp off the table as well as
        // moving it from 1 to 2.5.
        UserItemPositionSetRequest moved = CreatePlacement(lamp);
        (moved.UserItemPositionID, moved.PositionX) = (ids[1], 2.5);
        // The table is removed in the same call that frees the lamp from it, and the lamp must
        // remain.
        Assert.True(Change([], [moved], [ids[0]]).Success);
        Assert.Equal((ids[1], 2.5, null), (Assert.Single(Room()).UserItemPositionID, Room()[0].PositionX, Room()[0].ParentID));
        // Once the entry has left the inventory, its placement must no longer be listed, though
        // nobody removed it from the room.
        session.Backend.State.Execute($"DELETE FROM inventory WHERE id = {lamp}");
        Assert.Empty(Room());

        static UserItemPositionSetRequest CreatePlacement(int entry, int? parentIndex = null) =>
            new() { UserInventoryCommonID = entry, PositionX = 1, PositionY = 0, ParentIndex = parentIndex };
        // An empty room may come back without a list, which is read as an empty one.
        UserItemPosition[] Room() => ProgressSession.Read<UserItemPositionList>(session.Call(
            ServiceFamily.Content, "GetUserRoomItemPositions", ("userId", $"{session.Player}"), ("roomID", "attic"))).UserItemPosition ?? [];
        // Lists that are not given are sent as empty ones, so the three XML fields are present in
        // each call.
        UserItemPositionSetResponse Change(UserItemPositionSetRequest[] added, UserItemPositionSetRequest[]? changed = null, int[]? removed = null) =>
            ProgressSession.Read<UserItemPositionSetResponse>(session.Call(
                ServiceFamily.Content, "SetUserRoomItemPositions",
                ("createXML", XmlRecords.WriteText(added)),
                ("updateXML", XmlRecords.WriteText(changed ?? [])),
                ("removeXML", XmlRecords.WriteText(removed ?? [])),
                ("roomID", "attic")));
    }
}
