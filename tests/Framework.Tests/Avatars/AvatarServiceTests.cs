/*
 * Checks the requests that the avatar services send and what the game makes of the responses. A
 * test registers a response under the name of a service method, starts its calls and then waits
 * for the responses, because results are filled in only while the process advances. The fake
 * services also record each call with its parameters, which lets the tests count requests and
 * recompute signatures.
 */
namespace Framework.Tests.Avatars;

public sealed class AvatarServiceTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Each_save_request_has_its_own_signature()
    {
        // An empty response is enough here, as only the requests are checked.
        services.Responses["SetAvatar"] = static _ => "";
        AvatarData record = new(AvatarData.VERSION);
        AvatarService.SetAvatar(record, null, null);
        AvatarService.SetAvatar(record, null, null);
        FakeServices.WaitForResponses(process);
        // Both calls send the same record, so it's the ticks that have to make the signatures
        // differ.
        Assert.Equal(2, services.Calls.Select(static call => call["signature"]).Distinct().Count());
        Assert.All(services.Calls, static call =>
            Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + call["apiToken"] + call["contentXML"]), call["signature"]));
    }

    [Fact]
    public void Display_data_is_cached_only_for_the_signed_in_player()
    {
        services.Responses["GetAvatarDisplayData"] =
            static _ => "<AvatarDisplayData><AvatarData><DisplayName>Fox</DisplayName></AvatarData></AvatarDisplayData>";
        // The response repeats the requested ID as the name, which shows that each instance got
        // the answer to its own request.
        services.Responses["GetAvatarDisplayDataByUserID"] =
            static call => $"<AvatarDisplayData><AvatarData><DisplayName>{call["userID"]}</DisplayName></AvatarData></AvatarDisplayData>";
        AvatarDisplayDataInstance own = AvatarDisplayDataInstance.Init();
        AvatarDisplayDataInstance other = AvatarDisplayDataInstance.Init("owl");
        Assert.Same(own, AvatarDisplayDataInstance.Init());
        Assert.NotSame(other, AvatarDisplayDataInstance.Init("owl"));
        Assert.False(AvatarDisplayDataInstance.pIsReady);
        FakeServices.WaitForResponses(process);
        Assert.Equal(("Fox", "owl", true), (own.GetDisplayName(), other.GetDisplayName(), AvatarDisplayDataInstance.pIsReady));
        // One request is for the signed-in player, whose second Init reused the instance, and two
        // are for "owl".
        Assert.Equal(3, services.Calls.Count);
        AvatarDisplayDataInstance.Reset();
        Assert.False(AvatarDisplayDataInstance.pIsReady);
    }

    [Fact]
    public void Expired_reward_multipliers_are_removed()
    {
        // A multiplier that ends at this very moment already counts as expired when it's looked
        // up.
        DateTime now = ServerTime.pCurrentTime;
        var data = new AvatarDisplayData
        {
            RewardMultipliers =
            [
                new() { PointTypeID = 3, MultiplierEffectTime = now },
                new() { PointTypeID = 5, MultiplierFactor = 2, MultiplierEffectTime = now.AddSeconds(60) },
            ],
        };
        Assert.Equal(2, data.GetRewardMultiplier(5)!.MultiplierFactor);
        Assert.Null(data.GetRewardMultiplier(3));
        Assert.Null(data.GetRewardMultiplier(4));
        // The lookups have removed the expired entry from the list itself, not only hidden it.
        Assert.Equal(5, Assert.Single(data.RewardMultipliers).PointTypeID);
        Assert.Null(new AvatarDisplayData().GetRewardMultiplier(5));
    }

    /// <summary>Other players' records may contain anything.</summary>
    [Fact]
    public void Another_players_record_is_cleaned_up()
    {
        // With the two heads, these 500 parts go beyond the limit.
        string hats = string.Concat(Enumerable.Range(0, 500).Select(static i => $"<Part><PartType>Hat{i}</PartType></Part>"));
        services.Responses["GetAvatarByUserID"] = _ =>
            $"""
            <AvatarData>
              <Part><PartType>Head</PartType><Offsets><Offset><X>0.5</X><Y>0</Y><Z>0</Z></Offset></Offsets></Part>
              <Part><PartType>head</PartType><Offsets><Offset><X>0.25</X><Y>0</Y><Z>0</Z></Offset><Offset><X>red</X><Y>0</Y><Z>0</Z></Offset></Offsets></Part>
              {hats}
            </AvatarData>
            """;
        AvatarData? record = null;
        // The callback can also be called without a record, so a record that has already arrived
        // is kept.
        AvatarService.GetAvatarByUserID("owl", (_, _, _, response, _) => record = response as AvatarData ?? record, null);
        FakeServices.WaitForResponses(process);
        // One part less than the limit remains because the two spellings of Head become one part.
        Assert.Equal(AvatarData.MAX_PARTS - 1, record!.Part!.Length);
        // The later head replaces the earlier one. An offset with an unreadable number becomes 1
        // as a whole: its Y was a valid 0 and is 1, too.
        Assert.Equal([(0.25f, 0f), (1f, 1f)], record.Part[0].Offsets!.Select(static offset => (offset.X, offset.Y)));
    }
}
