using System.Threading.Tasks;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.HighScore;
using Veltrix.Images;
using Veltrix.Room;

namespace Backend.Tests;

/// <summary>What players see of each other: suggestions, scores, pictures and rooms.</summary>
public sealed class EncounterTests
{
    private const string Picture = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

    [Fact]
    public async Task Suggests_players_of_like_standing_until_one_has_played_with_them()
    {
        await using Career career = await Career.Begin();
        var wanted = new SuggestFriendListRequest { count = 5, pointtype = 1, pairID = 3, fromDate = career.Clock.Now.DateTime.AddMonths(-1), pointsRange = new PointsRange { pointstart = 0, pointsend = 200 } };
        SuggestFriendListResult[] found = [.. Suggested().OrderBy(static player => player.totalPoints)];
        Assert.Equal(["Hazel", "Otto"], found.Select(static player => player.userDisplayName));
        Assert.Equal("activeWumble", Assert.Single(found[0].pairs).PairKey);

        // Who shares nothing has nobody to send along, and a friend is no stranger.
        wanted.pairID = 9;
        Assert.Empty(Suggested());
        wanted.pairID = 3;
        career.Backend.State.Execute($"INSERT INTO friend (user, other, status, since) VALUES ({career.Player.ToString()}, {found[0].userId.ToString()}, 3, 0)");
        Assert.Equal("Otto", Assert.Single(Suggested()).userDisplayName);
        career.Backend.State.Execute($"DELETE FROM friend");

        var match = new InitiateMatchRequest { userId = $"{career.Player}", ExpiryMin = 60, PartnerList = [$"{found[0].userId}"] };
        Assert.True(Career.Read<bool>(career.Call(ServiceFamily.MatchSystem, "InitiateMatch", ("request", XmlRecords.WriteText(match)))));
        Assert.Equal("Otto", Assert.Single(Suggested()).userDisplayName);
        career.Clock.Now -= TimeSpan.FromDays(2);
        Assert.Equal(2, Suggested().Count);
        career.Clock.Now += TimeSpan.FromDays(2) + TimeSpan.FromHours(1);
        Assert.Equal(2, Suggested().Count);
        match.userId = $"{found[0].userId}";
        Assert.Equal(400, career.Call(ServiceFamily.MatchSystem, "InitiateMatch", ("request", XmlRecords.WriteText(match))).StatusCode);

        List<SuggestFriendListResult> Suggested() =>
            Career.Read<SuggestFriendListResponse>(career.Call(ServiceFamily.MatchSystem, "GetSuggestedFriendList", ("request", XmlRecords.WriteText(wanted)))).result;
    }

    [Fact]
    public async Task Lists_the_best_score_of_each_player_in_a_contest()
    {
        await using Career career = await Career.Begin();
        Assert.True(Send("<data>\n<highscore>500</highscore>\n</data>"));
        career.Clock.Now += TimeSpan.FromMinutes(10);
        Assert.True(Send("<data>\n<highscore>999999</highscore><kills>3</kills>\n</data>"));
        Assert.True(Send("<data>\n<highscore>700</highscore>\n</data>"));
        Assert.Equal(400, Post("<data><highscore>-5</highscore></data>").StatusCode);
        Assert.Equal(400, Post("<data><a><b>5</b></a></data>").StatusCode);

        career.Clock.Now += TimeSpan.FromDays(1);
        GameDataSummary board = Board("2/3/2026 4:00:00 AM", "2/3/2026 6:00:00\u202fAM");
        Assert.Equal([1, 2, 3, 4], board.GameDataList.Select(static row => row.RankID));
        Assert.Equal((career.Player, 999999, 3), (board.GameDataList[0].UserID, board.GameDataList[0].Value, board.GameDataList[0].Win));
        Assert.All(board.GameDataList[1..], static rival => Assert.InRange(rival.Value, 1000, 2000));
        Assert.Equal(["Hazel", "Opal", "Otto"], board.GameDataList[1..].Select(static rival => rival.UserName).Order());
        Assert.Equal(4, Board("2/3/2026 4:00:00 AM", "2/3/2026 4:10:00 AM").UserPosition);

        // Friends have places of their own.
        career.Backend.State.Execute($"INSERT INTO friend (user, other, status, since) VALUES ({career.Player.ToString()}, {board.GameDataList[3].UserID.ToString()}, 3, 0)");
        Assert.Equal([(career.Player, 1), (board.GameDataList[3].UserID, 2)], Board("2/3/2026 4:00:00 AM", "2/3/2026 6:00:00 AM", ("buddyFilter", "True")).GameDataList.Select(static row => (row.UserID, row.RankID)));

        GameDataSummary own = Career.Read<GameDataSummary>(career.Call(ServiceFamily.Content, "GetGameDataByUser", [.. Fields("highscore"), ("count", "2"), ("AscendingOrder", "False")]));
        Assert.Equal([999999, 700], own.GameDataList.Select(static row => row.Value));

        (string, string)[] Fields(string key) => [("userID", $"{career.Player}"), ("gameId", "125"), ("isMultiplayer", "False"), ("difficulty", "0"), ("gameLevel", "1"), ("key", key)];
        NetRequest Post(string xml) => career.Call(ServiceFamily.Content, "SendRawGameData", [.. Fields("")[..5], ("xmlDocumentData", xml), ("win", "True"), ("loss", "False")]);
        bool Send(string xml) => Career.Read<bool>(Post(xml));
        GameDataSummary Board(string from, string to, params (string, string)[] more) => Career.Read<GameDataSummary>(career.Call(
            ServiceFamily.Content, "GetUserGameDataForDateRange", [.. Fields("highscore"), ("count", "100"), ("AscendingOrder", "False"), ("startDate", from), ("endDate", to), .. more]));
    }

    [Fact]
    public async Task Pictures_lie_at_addresses_that_nobody_chooses()
    {
        await using Career career = await Career.Begin();
        (string, string)[] place = [("imageType", "../../Drawing"), ("imageSlot", "7")];
        Assert.Equal("", career.Call(ServiceFamily.Content, "GetImage", place).Text);
        Assert.Equal(400, Save("bm8gcGljdHVyZQ==").StatusCode);
        string[] addresses = [Keep(), Keep()];
        Assert.NotEqual(addresses[0], addresses[1]);
        Assert.StartsWith($"{career.Backend.Address}", addresses[1]);
        Assert.DoesNotContain("Drawing", addresses[1]);
        Assert.Equal(Convert.FromBase64String(Picture), career.Get(addresses[1]).Bytes);
        Assert.Equal(404, career.Get(addresses[0]).StatusCode);

        ImageSubmitStatus[] submitted = [Submit(), Submit()];
        Assert.True(Career.Read<bool>(career.Call(ServiceFamily.Content, "DelImage", place)));
        Assert.Equal([ImageSubmitStatus.Submitted, ImageSubmitStatus.AlreadySubmitted, ImageSubmitStatus.ImageNotFound], [.. submitted, Submit()]);

        NetRequest Save(string file) => career.Call(ServiceFamily.Content, "SetImage", [.. place, ("contentXml", XmlRecords.WriteText(new ImageData { TemplateName = "T", ImageURL = "http://elsewhere/" })), ("imageFile", file)]);
        ImageSubmitStatus Submit() => Career.Read<ImageSubmitStatus>(career.Call(ServiceFamily.Content, "SubmitImage", place));
        string Keep()
        {
            Assert.True(Career.Read<bool>(Save(Picture)));
            ImageData picture = Career.Read<ImageData>(career.Call(ServiceFamily.Content, "GetImage", place));
            Assert.Equal("T", picture.TemplateName);
            return picture.ImageURL;
        }
    }

    [Fact]
    public async Task Rooms_change_as_a_whole_and_hold_only_what_the_player_has()
    {
        await using Career career = await Career.Begin();
        int table = Ledger.Grant(career.Backend.State, career.Player, 0, 0, [new ItemAmount(Career.Berries, 1)])[0].EntryId;
        int lamp = Ledger.Grant(career.Backend.State, career.Player, 0, 0, [new ItemAmount(Career.Fox, 1)])[0].EntryId;
        int foreign = Ledger.Grant(career.Backend.State, Guid.NewGuid(), 0, 0, [new ItemAmount(Career.Fox, 1)])[0].EntryId;

        Assert.Equal(ItemPositionValidationResult.CommonInventoryIDInvalid, Change([At(table), At(foreign)]).Result);
        Assert.Equal(ItemPositionValidationResult.ParentIndexOutofRange, Change([At(lamp, parentIndex: 1), At(table)]).Result);
        Assert.Empty(Room());
        int[] ids = Change([At(table), At(lamp, parentIndex: 0)]).CreatedUserItemPositionIDs;
        Assert.Equal([null, ids[0]], Room().Select(static placement => placement.ParentID));

        UserItemPositionSetRequest moved = At(lamp);
        (moved.UserItemPositionID, moved.PositionX) = (ids[1], 2.5);
        Assert.True(Change([], [moved], [ids[0]]).Success);
        Assert.Equal((ids[1], 2.5, null), (Assert.Single(Room()).UserItemPositionID, Room()[0].PositionX, Room()[0].ParentID));
        career.Backend.State.Execute($"DELETE FROM inventory WHERE id = {lamp}");
        Assert.Empty(Room());

        static UserItemPositionSetRequest At(int entry, int? parentIndex = null) => new() { UserInventoryCommonID = entry, PositionX = 1, PositionY = 0, ParentIndex = parentIndex };
        UserItemPosition[] Room() => Career.Read<UserItemPositionList>(career.Call(
            ServiceFamily.Content, "GetUserRoomItemPositions", ("userId", $"{career.Player}"), ("roomID", "attic"))).UserItemPosition ?? [];
        UserItemPositionSetResponse Change(UserItemPositionSetRequest[] added, UserItemPositionSetRequest[]? changed = null, int[]? removed = null) => Career.Read<UserItemPositionSetResponse>(career.Call(
            ServiceFamily.Content, "SetUserRoomItemPositions",
            ("createXML", XmlRecords.WriteText(added)), ("updateXML", XmlRecords.WriteText(changed ?? [])), ("removeXML", XmlRecords.WriteText(removed ?? [])), ("roomID", "attic")));
    }
}
