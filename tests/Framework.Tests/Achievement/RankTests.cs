/*
 * Checks how UserRankData turns points into ranks, looks up rank attributes and loads its tables.
 * The constructor fills the static state of UserRankData by passing finished responses straight to
 * its event handler, so most tests need no requests. Tests of loading set Responses, start Init or
 * ReInit and wait for the services. Ranks are numbered from 1 within their point type, while
 * attributes refer to the global rank ID.
 */
using Veltrix.Achievement;

namespace Framework.Tests.Achievement;

/// <summary>Tests five player levels, which begin at 0, 100, 300, 600 and 1000 points, with a user who has 99 points.</summary>
public sealed class RankTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserRankData).Assembly);
    private readonly FakeServices services = new();

    public RankTests()
    {
        // The five player ranks get the global IDs 21 to 25. Point type 8 has a single rank with
        // the global ID 40, to show that types are kept apart.
        Receive(AchievementService.GET_ALL_RANKS, new ArrayOfUserRank
        {
            // The rank IDs that the server sends are ignored.
            UserRank =
            [
                .. new[] { 0, 100, 300, 600, 1000 }
                    .Select(static (value, i) => new UserRank { PointTypeID = 1, Value = value, RankID = 70, GlobalRankID = 21 + i }),
                new() { PointTypeID = 8, GlobalRankID = 40 },
            ],
        });
        Receive(TempServices.GET_RANK_ATTRIBUTE_DATA, new ArrayOfRankAttributeData
        {
            RankAttributeData =
            [
                new()
                {
                    // This is a global ID: 23 is 21 + 2, the third player rank. A second record
                    // for the same rank follows below, and its HEALTH of 9 must not replace the
                    // 2.5.
                    RankID = 23,
                    Attributes =
                    [
                        new() { Key = "HEALTH", Value = "2.5" },
                        new() { Key = "OPEN", Value = "yes" },
                        new() { Key = "OPEN", Value = "T" },
                        new() { Key = "SKY", Value = "0.5,0.25,1" },
                    ],
                },
                new() { RankID = 23, Attributes = [new() { Key = "HEALTH", Value = "9" }] },
                new() { RankID = 40, Attributes = [new() { Key = "ENERGY", Value = "7" }] },
            ],
        });
        // Comes after the tables, as the rank is worked out from them: 99 points are one short of
        // rank 2.
        UserRankData.Init([new UserAchievementInfo { PointTypeID = 1, AchievementPointTotal = 99, RankID = 1 }]);
    }

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    /// <summary>
    /// A rank begins exactly at its value, so 100 is already rank 2. Points below the first or
    /// above the last rank give the nearest one.
    /// </summary>
    [Theory]
    [InlineData(-5, 1)]
    [InlineData(99, 1)]
    [InlineData(100, 2)]
    [InlineData(5000, 5)]
    public void Points_determine_the_rank(int points, int rank) => Assert.Equal(rank, UserRankData.GetUserRankByValue(points).RankID);

    [Fact]
    public void Ranks_are_found_by_number_and_those_beyond_the_ends_are_empty()
    {
        // Ranks 0 and 6 do not exist and give an empty rank with the value 0 instead of null.
        Assert.Equal([0, 100, 1000, 0], new[] { 0, 2, 5, 6 }.Select(static rank => UserRankData.GetUserRank(rank).Value));
        Assert.Equal([1, 1], new[] { 0, 6 }.Select(static rank => UserRankData.GetUserRankByType(1, rank).RankID));
        // The next rank stops at the last one, so both 5 and 9 lead to 5.
        Assert.Equal([2, 5, 5, 5], new[] { 1, 4, 5, 9 }.Select(static rank => UserRankData.GetNextRank(rank).RankID));
        // A point type without any ranks still gives a rank 1 of that type.
        Assert.Equal((1, 3), (UserRankData.GetUserRankByType(3).RankID, UserRankData.GetUserRankByType(3).PointTypeID));
    }

    [Fact]
    public void Attributes_come_from_the_rank_or_a_lower_one()
    {
        // Only rank 3 has the attribute. Rank 5 finds it when lower ranks may be searched and
        // otherwise gets the default of 1. Rank 2 never finds it, because the search does not go
        // upwards.
        Assert.Equal([1f, 2.5f, 1f, 2.5f, 1f], [Health(2, true), Health(3, false), Health(5, false), Health(5, true), Health(0, true)]);
        Assert.True(UserRankData.GetAttribute(3, "OPEN", false, orLower: false));
        Assert.Equal(7, UserRankData.GetAttribute(8, 1, "ENERGY", 0, orLower: false));
        var grey = new Color(0.1f, 0.1f, 0.1f, 0.8f);
        // Three numbers set red, green and blue, and the alpha of 0.8 comes from the default
        // colour. With only two numbers, the whole default is returned.
        Assert.Equal(new Color(0.5f, 0.25f, 1f, 0.8f), UserRankData.GetAttribute(3, "SKY", grey, orLower: false));
        Assert.Equal(grey, UserRankData.GetColorFromAttribute("0.5,0.25", grey));

        static float Health(int rank, bool orLower) => UserRankData.GetAttribute(rank, "HEALTH", 1f, orLower);
    }

    [Fact]
    public void Skipping_a_rank_raises_one_rank_event()
    {
        List<int> received = [];
        UserRankData.OnRankUpdate += received.Add;
        UserRankData.AddPoints(1);
        // Goes from 100 to 600 points, past rank 3 straight to rank 4. One event with the final
        // rank is expected; the next point changes no rank and raises none.
        UserRankData.AddPoints(500);
        UserRankData.AddPoints(1);
        // Social points are kept in an entry of their own and raise no event for the player's
        // rank. Pet points are not kept for the user at all.
        UserRankData.AddPoints(UserRankType.SocialRank, 40);
        UserRankData.AddPoints(UserRankType.PetRank, 10);
        Assert.Equal([2, 4], received);
        Assert.Equal((601, 4), (UserRankData.pInstance!.AchievementPointTotal, UserRankData.pInstance.RankID));
        Assert.Equal(40, UserRankData.GetUserAchievementInfoByType(UserRankType.SocialRank)!.AchievementPointTotal);
        Assert.Null(UserRankData.GetUserAchievementInfoByType(UserRankType.PetRank));
    }

    [Fact]
    public void Init_loads_the_ranks_again_after_a_failure()
    {
        // Clears what the constructor loaded. As no responses are set yet, the first Init has to
        // fail.
        UserRankData.Reset();
        UserRankData.Init();
        FakeServices.WaitForResponses(process);
        Assert.True(UserRankData.pHasFailed);
        Assert.False(UserRankData.pIsReady);
        services.Responses["GetUserAchievements"] = static _ => Utilities.SerializeToXml(
            new ArrayOfUserAchievementInfo { UserAchievementInfo = [new() { PointTypeID = 1, AchievementPointTotal = 7 }] });
        services.Responses["GetAllRanks"] =
            static _ => Utilities.SerializeToXml(new ArrayOfUserRank { UserRank = [new() { PointTypeID = 1 }, new() { PointTypeID = 1, Value = 5 }] });
        // A new Init must clear the failure. The fresh table begins rank 2 at 5 points, so 7
        // points give rank 2 instead of the former 1.
        UserRankData.Init();
        FakeServices.WaitForResponses(process);
        Assert.Equal((true, false, 2), (UserRankData.pIsReady, UserRankData.pHasFailed, UserRankData.GetUserRankByValue(7).RankID));
    }

    /// <summary>If one of the two tables fails to load, both are requested again.</summary>
    [Fact]
    public void Loaded_tables_are_kept_when_a_later_request_fails()
    {
        UserRankData.WsGetEventHandler(AchievementService.GET_ALL_RANKS, ServiceEvent.ERROR, 0f, null, null);
        UserRankData.WsGetEventHandler(TempServices.GET_RANK_ATTRIBUTE_DATA, ServiceEvent.ERROR, 0f, null, null);
        // The count of 5 covers the player ranks only, without the one of type 8. Both tables must
        // still answer after the errors.
        Assert.Equal((5, 7), (UserRankData.GetNumRanks(), UserRankData.GetAttribute(8, 1, "ENERGY", 0, orLower: false)));
    }

    [Fact]
    public void A_user_without_any_points_can_earn_some()
    {
        // Sending the empty list through XML gives the same object as a real response for a user
        // without points. AddPoints then has to create the entry itself.
        UserRankData.Init(Utilities.DeserializeFromXml<ArrayOfUserAchievementInfo>(Utilities.SerializeToXml(new ArrayOfUserAchievementInfo()))!);
        UserRankData.AddPoints(100);
        Assert.Equal(2, UserRankData.pInstance?.RankID);
    }

    [Fact]
    public void Points_that_arrive_after_logging_out_are_ignored()
    {
        services.Responses["GetUserAchievements"] = static _ => Utilities.SerializeToXml(new ArrayOfUserAchievementInfo());
        UserRankData.ReInit();
        // Happens while the request is still under way, so its response arrives after the reset
        // and must not make the data ready again.
        UserRankData.Reset();
        FakeServices.WaitForResponses(process);
        Assert.False(UserRankData.pIsReady);
    }

    [Fact]
    public void Each_request_for_ranks_gets_its_own_response()
    {
        // The response depends on the user ID in the request, so swapped answers would show up as
        // a wrong number next to "first" or "second".
        services.Responses["GetRankByUserIDs"] = static call => Utilities.SerializeToXml(
            new ArrayOfUserRankData { UserRank = [new() { Points = call["userIDs"].Contains("aaaa", StringComparison.Ordinal) ? 1 : 2 }] });
        List<string> received = [];
        UserRankData.GetUserRankByUserID([$"{Guid.Empty:N}".Replace('0', 'a')], AddResult, "first");
        UserRankData.GetUserRankByUserID([$"{Guid.Empty}"], AddResult, "second");
        FakeServices.WaitForResponses(process);
        // Sorted, because the responses may arrive in either order.
        Assert.Equal(["first 1", "second 2"], received.Order());

        void AddResult(UserRankData[]? ranks, object? userData) => received.Add($"{userData} {ranks?[0].Points}");
    }

    /// <summary>
    /// Stands in for a finished request, so the tables are filled at once without waiting.
    /// </summary>
    private static void Receive(string method, object? response) => UserRankData.WsGetEventHandler(method, ServiceEvent.COMPLETE, 1f, response, null);
}
