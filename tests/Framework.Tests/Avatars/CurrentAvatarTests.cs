/*
 * Checks how the signed-in player's avatar record is loaded, saved, shared between figures and
 * cleared. The record is held in static members of AvatarData, so each test begins its own process
 * with its own fake services. Loads start through Init, Load or a mere read of pInstance, and
 * their results appear only after WaitForResponses. A service method without a registered response
 * stands for a failed request.
 */
namespace Framework.Tests.Avatars;

public sealed class CurrentAvatarTests : IDisposable
{
    /// <summary>
    /// The record has a name and a gender but no parts. The tests recognise it by its name.
    /// </summary>
    private const string OWL = "<AvatarData><DisplayName>Owl</DisplayName><Gender>1</Gender></AvatarData>";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    /// <summary>
    /// An outdated record, one that contains only its version, a usable one, an empty response and a failed request. Except for the
    /// usable one, the figure gets the default outfit; parts that it leaves empty are removed from the record.
    /// </summary>
    [Theory]
    [InlineData(
        "<AvatarData><Part><PartType>Version</PartType><Offsets><Offset><X>5</X></Offset></Offsets></Part>"
        + "<Part><PartType>Hat</PartType></Part><Gender>1</Gender></AvatarData>",
        Gender.Male,
        14)]
    [InlineData(
        "<AvatarData><Part><PartType>Version</PartType><Offsets><Offset><X>6</X></Offset></Offsets></Part><Gender>1</Gender></AvatarData>",
        Gender.Male,
        14)]
    [InlineData(
        "<AvatarData><Part><PartType>Version</PartType><Offsets><Offset><X>6</X><Y>0</Y><Z>3</Z></Offset></Offsets></Part>"
        + "<Part><PartType>Hat</PartType></Part><Gender>1</Gender></AvatarData>",
        Gender.Male,
        2)]
    [InlineData("", Gender.Female, 14)]
    [InlineData(null, Gender.Female, 14)]
    public void The_figure_gets_a_record_whatever_the_services_respond(string? response, Gender gender, int parts)
    {
        if (response is not null)
        {
            // Nothing is registered for null, which makes the request fail.
            services.Responses["GetAvatar"] = _ => response;
        }
        SceneObject figure = AvAvatar.pObject = new SceneObject("PfAvatar");
        // The first read starts the request and returns null because the response is still
        // missing. The second read and the save must not send anything, so "GetAvatar" is the only
        // call below.
        Assert.Null(AvatarData.pInstance);
        Assert.Null(AvatarData.pInstance);
        AvatarData.Save();
        FakeServices.WaitForResponses(process);
        Assert.Equal("GetAvatar", services.CalledMethods);
        // The default outfit has 17 parts, of which 14 remain without the empty ones. The usable
        // record keeps its own two, Version and Hat. A gender that could be read is kept even if
        // the outfit is replaced.
        Assert.Equal(
            (true, gender, parts, figure), (AvatarData.pIsReady, AvatarData.GetGender(), AvatarData.pInstance!.Part!.Length, AvatarData.pInstanceInfo.mAvatar));
        // A comparison with null is false, so a failed request is treated like an empty response.
        // An outdated record still counts as a previous save.
        Assert.Equal(response?.Length > 0, AvatarData.pInitializedFromPreviousSave);
    }

    [Fact]
    public void A_record_that_failed_to_load_is_not_overwritten()
    {
        AvatarData.Init();
        FakeServices.WaitForResponses(process);
        Assert.True(AvatarData.pIsReady);
        // The figure has only a default record now. Saving it would replace the player's real one
        // on the server, so the call must do nothing.
        AvatarData.Save();
        Assert.False(AvatarData.pIsSaving);

        services.Responses["GetAvatar"] = static _ => OWL;
        AvatarData.Init();
        FakeServices.WaitForResponses(process);
        // Another Init after a successful load must neither lose the record nor block saving.
        AvatarData.Init();
        AvatarData.Save();
        Assert.Equal(("Owl", true), (AvatarData.pInstance!.DisplayName, AvatarData.pIsSaving));
    }

    [Fact]
    public void Saving_lasts_until_every_request_has_a_response()
    {
        services.Responses["SetAvatar"] = static _ => "<SetAvatarResult><Success>true</Success></SetAvatarResult>";
        // A record that is passed in needs no request, so the two calls counted below are the
        // saves.
        AvatarData.Init(new AvatarData(AvatarData.VERSION), "", "");
        AvatarData.Save();
        AvatarData.Save();
        Assert.True(AvatarData.pIsSaving);
        FakeServices.WaitForResponses(process);
        Assert.Equal((false, 2), (AvatarData.pIsSaving, services.Calls.Count));
    }

    [Fact]
    public void Several_loads_of_one_player_share_a_request()
    {
        services.Responses["GetAvatarByUserID"] = static _ => OWL;
        AvatarData.InstanceInfo[] figures = [new(), new(), new()];
        // All three loads start before a response exists, so they have to wait for the same
        // request and then get the same instance.
        Array.ForEach(figures, static figure => AvatarData.Load(figure, "owl"));
        FakeServices.WaitForResponses(process);
        Assert.Equal("GetAvatarByUserID", services.CalledMethods);
        Assert.All(figures, static figure => Assert.True(figure.pIsReady && figure.mInstance!.DisplayName == "Owl"));
        Assert.Same(figures[0].mInstance, figures[2].mInstance);

        var late = new AvatarData.InstanceInfo();
        // The record is already loaded, so it's available without waiting.
        AvatarData.Load(late, "owl");
        Assert.Same(figures[0].mInstance, late.mInstance);
    }

    /// <summary>Otherwise the player's own portrait would show a default figure.</summary>
    [Fact]
    public void Loading_the_signed_in_player_waits_for_their_own_record()
    {
        services.Responses["GetAvatar"] = static _ => OWL;
        services.Responses["GetUserInfoByApiToken"] = static _ => "<UserInfo xmlns=\"urn:quillhaven:service\"><UserID>me</UserID></UserInfo>";
        UserInfo.Init();
        // The player's ID must be known before the load, or "me" couldn't be recognised as the
        // signed-in player.
        FakeServices.WaitForResponses(process);
        var portrait = new AvatarData.InstanceInfo();
        AvatarData.Load(portrait, "me");
        Assert.Null(portrait.mInstance);
        FakeServices.WaitForResponses(process);
        // The prefix also matches GetAvatarByUserID, so a separate request for the portrait would
        // raise the count to 2.
        Assert.Equal(
            ("Owl", 1), (portrait.mInstance!.DisplayName, services.Calls.Count(static call => call.Method.StartsWith("GetAvatar", StringComparison.Ordinal))));
        Assert.Same(AvatarData.pInstance, portrait.mInstance);
    }

    [Fact]
    public void A_response_that_arrives_after_signing_out_is_ignored()
    {
        services.Responses["GetAvatar"] = static _ => OWL;
        AvatarData.Init();
        // The request is still on its way here. Its response must not bring back the record of a
        // player who has signed out.
        AvatarData.ClearAll();
        FakeServices.WaitForResponses(process);
        Assert.Null(AvatarData.pInstanceInfo.mInstance);
        Assert.Null(AvatarData.ApplyCurrent(new SceneObject("Other")));
    }
}
