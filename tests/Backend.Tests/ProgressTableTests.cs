/*
 * Checks that the shipped content tables agree with each other and with what the services answer.
 * The tests start a ProgressSession on the full content, call service methods by name through
 * session.Call and turn the responses into records with ProgressSession.Read. Where the game has a
 * table of its own, the test loads its XML from the gamedata folder and compares it with the
 * services' answer. The titan test also moves the session's clock, so the order of its calls
 * matters.
 */
using System.Globalization;
using System.IO;
using System.Threading.Tasks;
using System.Xml.Linq;
using Backend.Services;
using Support;
using Veltrix.Accounts;
using Veltrix.Achievement;
using Veltrix.HighScore;

namespace Backend.Tests;

/// <summary>Tests the shipped tables of ranks and rewards.</summary>
public sealed class ProgressTableTests
{
    [Fact]
    public async Task Ranks_start_at_zero_points_and_are_numbered_in_order()
    {
        await using ProgressSession session = await ProgressSession.Start(AllContent.Folder);
        UserRank[] ranks = ProgressSession.Read<ArrayOfUserRank>(session.Call(ServiceFamily.Achievement, "GetAllRanks")).UserRank;
        // Distinct keeps the order of first appearance, so the response must hold just these three
        // types and introduce them in this order.
        Assert.Equal([1, 3, 8], ranks.Select(static rank => rank.PointTypeID).Distinct());
        // GroupBy keeps the order of the response inside a group, so First is the rank listed
        // first, not the one with the lowest value.
        foreach (IGrouping<int, UserRank> kind in ranks.GroupBy(static rank => rank.PointTypeID))
        {
            Assert.Equal(0, kind.First().Value);
            // Zipping a group with itself shifted by one compares neighbours: values 0, 100, 250
            // give the pairs (0, 100) and (100, 250). Equal values fail, and so does a gap in
            // GlobalRankID.
            Assert.All(kind.Zip(kind.Skip(1)), static pair =>
                Assert.True(pair.Second.Value > pair.First.Value && pair.Second.GlobalRankID == pair.First.GlobalRankID + 1));
        }
        RankAttributeData[] attributes =
            ProgressSession.Read<ArrayOfRankAttributeData>(session.Call(ServiceFamily.ItemStore, "GetRankAttributeData")).RankAttributeData;
        // Except leaves the rank numbers that have attributes but no rank. A rank without
        // attributes passes.
        Assert.Empty(attributes.Select(static row => row.RankID).Except(ranks.Select(static rank => rank.GlobalRankID)));
    }

    [Fact]
    public async Task Missions_take_as_many_steps_as_their_texts_say()
    {
        await using ProgressSession session = await ProgressSession.Start(AllContent.Folder);
        // ToDictionary throws on a repeated key, so two tasks with the same group number fail the
        // test here.
        Dictionary<int, int?> steps = ProgressSession.Read<ArrayOfUserAchievementTask>(
            session.Call(ServiceFamily.Achievement, "GetUserAchievementTask", ("userId", $"{session.Player}")))
            .UserAchievementTask.ToDictionary(static task => task.AchievementTaskGroupID, static task => task.QuantityRequired);
        IEnumerable<XElement> missions = new[] { "DailyMissions", "EventMissions" }.SelectMany(static table =>
            XElement.Load(Path.Combine(AllContent.BuiltIn, "gamedata", table + ".asset.xml")).Descendants("Item"));
        // A mission whose group the service does not list fails in the indexer, and a null
        // QuantityRequired never equals the count.
        Assert.All(missions, mission => Assert.Equal((int)mission.Attribute("_Count")!, steps[(int)mission.Attribute("_AchievementTaskGroupId")!]));
    }

    [Fact]
    public async Task Players_are_suggested_at_every_rank()
    {
        await using ProgressSession session = await ProgressSession.Start(AllContent.Folder);
        int[] values = [.. ProgressSession.Read<ArrayOfUserRank>(session.Call(ServiceFamily.Achievement, "GetAllRanks")).UserRank
            .Where(static rank => rank.PointTypeID == UserRankType.UserRank).Select(static rank => rank.Value)];
        // The window is cut off at both ends of the table: index 2 asks from values[0] to
        // values[7], and the last index asks up to its own value.
        for (int rank = 0; rank < values.Length; rank++)
        {
            // The game requests players from five ranks below to five ranks above.
            var range = new PointsRange { pointstart = values[Math.Max(rank - 5, 0)], pointsend = values[Math.Min(rank + 5, values.Length - 1)] };
            var request = new SuggestFriendListRequest
            {
                count = 5,
                pointtype = 1,
                pairID = 3,
                fromDate = session.Clock.Now.DateTime.AddMonths(-1),
                pointsRange = range,
            };
            NetRequest response = session.Call(ServiceFamily.MatchSystem, "GetSuggestedFriendList", ("request", XmlRecords.WriteText(request)));
            Assert.True(ProgressSession.Read<SuggestFriendListResponse>(response).result.Count > 0, $"nobody at rank {rank + 1}");
        }
    }

    /// <summary>The game looks up the ranking of a titan's turn in its own table and the services pay by theirs, so both must agree.</summary>
    [Fact]
    public async Task The_three_best_hunters_of_a_turn_are_rewarded_by_position()
    {
        await using ProgressSession session = await ProgressSession.Start(AllContent.Folder);
        XElement hunt = XElement.Load(Path.Combine(AllContent.BuiltIn, "gamedata", "TitanEvent.asset.xml")).Descendants("Item").First();
        DateTime begin = DateTime.ParseExact((string)hunt.Attribute("_EventStartDate")!, "dd-MM-yyyy HH:mm", CultureInfo.InvariantCulture);
        (int hours, int pause) = ((int)hunt.Attribute("_EventDuration")!, (int)hunt.Attribute("_EventGapDuration")!);
        (string, string)[] gameFields =
        [
            ("userID", $"{session.Player}"),
            ("gameId", "125"),
            ("isMultiplayer", "False"),
            ("difficulty", "0"),
            ("gameLevel", "1"),
        ];
        HashSet<int> seenPositions = [];
        // A turn starts after the pause and lasts until the next multiple of the duration. With 24
        // hours and a pause of 60 minutes, turn 10000 would run from hour 240001 to hour 240024
        // after the begin.
        for (int turn = 10000; turn < 10040; turn++)
        {
            (DateTime start, DateTime end) = (begin.AddHours(turn * hours).AddMinutes(pause), begin.AddHours((turn + 1) * hours));
            session.Clock.Now = new DateTimeOffset(end.AddMinutes(-1), TimeSpan.Zero);
            session.Call(
                ServiceFamily.Content,
                "SendRawGameData",
                [.. gameFields, ("xmlDocumentData", "<data><highscore>45000</highscore></data>"), ("win", "True"), ("loss", "False")]);
            // One minute before the end there must be no reward yet. This also needs the reward of
            // the previous turn to be gone, which the redeeming at the end of the loop sees to.
            Assert.Empty(RedeemableRewardIds());
            // The reward has to be there at the very moment the turn ends.
            session.Clock.Now = new DateTimeOffset(end, TimeSpan.Zero);
            int position = ProgressSession.Read<GameDataSummary>(session.Call(ServiceFamily.Content, "GetUserGameDataForDateRange", [
                .. gameFields, ("key", "highscore"), ("count", "100"), ("AscendingOrder", "False"), ("startDate", Text(start)), ("endDate", Text(end))]))
                .UserPosition!.Value;
            seenPositions.Add(position);
            // Position 2 expects the single reward 74002, and position 4 expects none.
            Assert.Equal(position <= 3 ? [74000 + position] : [], RedeemableRewardIds());
            session.Call(ServiceFamily.AchievementV2, "RedeemUserAchievementTaskReward", ("achievementInfoID", $"{74000 + position}"));
        }
        // The turns together must have put the player on positions 1 to 4, or the cases with and
        // without a reward would not both have been tried.
        Assert.Empty(Enumerable.Range(1, 4).Except(seenPositions));

        static string Text(DateTime time) => time.ToString("M/d/yyyy h:mm:ss tt", CultureInfo.InvariantCulture);
        // A response without a list of rewards counts as an empty list.
        int[] RedeemableRewardIds()
        {
            NetRequest response = session.Call(ServiceFamily.AchievementV2, "GetUserAchievementTaskRedeemableRewards");
            UserAchievementTaskRedeemableRewards rewards = ProgressSession.Read<UserAchievementTaskRedeemableRewards>(response);
            return Array.ConvertAll(rewards.RedeemableRewards ?? [], static reward => reward.AchievementInfoID);
        }
    }
}
