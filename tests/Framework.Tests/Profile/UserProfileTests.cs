/*
 * Checks how the player's profile is loaded, reset and edited, and how currency and points are
 * read from it. The tests queue canned answers by method name in FakeServices, start a request,
 * and let WaitForResponses deliver the answers. UserProfile, Money and UserRankData keep their
 * state in static members, so the order of calls within a test matters.
 */
using Veltrix.Profile;

namespace Framework.Tests.Profile;

public sealed class UserProfileTests : IDisposable
{
    /// <summary>
    /// Currency (gc, 40) and achievement points (a, 250) are the values that the retry test looks
    /// for after loading.
    /// </summary>
    private const string PROFILE = """
        <UserProfileDisplayData>
          <ID>u</ID><Avatar><Achievements><a>250</a><r>2</r><p>1</p></Achievements></Avatar><Ach>0</Ach><gc>40</gc><BuddyCount>3</BuddyCount>
        </UserProfileDisplayData>
        """;

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserProfile).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void A_retry_loads_currency_and_points_from_the_profile()
    {
        // GetUserProfile has no answer yet, so this first round must fail. The second Money.Init
        // runs without another UserProfile.Init, which shows that it requests the profile again by
        // itself.
        UserProfile.Init();
        Money.Init();
        FakeServices.WaitForResponses(process);
        Assert.True(Money.pHasFailed);
        services.Responses["GetUserProfile"] = static _ => PROFILE;
        Money.Init();
        FakeServices.WaitForResponses(process);
        Assert.Equal((true, false, 40, 0), (Money.pIsReady, Money.pHasFailed, Money.pGameCurrency, Money.pCashCurrency));
        Assert.Equal(250, UserRankData.pInstance!.AchievementPointTotal);
    }

    [Fact]
    public void A_profile_that_arrives_after_logging_out_is_ignored()
    {
        services.Responses["GetUserProfile"] = static _ => PROFILE;
        UserProfile.Init();
        // The reset comes before WaitForResponses, so the answer arrives when nobody is logged in
        // and must not be stored.
        UserProfile.Reset();
        FakeServices.WaitForResponses(process);
        Assert.Null(UserProfile.pProfileData);
    }

    [Fact]
    public void Only_profiles_of_other_players_are_requested()
    {
        services.Responses["GetUserProfileByUserID"] = static call => $"<UserProfileDisplayData><ID>{call["userId"]}</ID></UserProfileDisplayData>";
        // The player's own profile is handed over directly. Loading "me" is then ready at once,
        // and the only call recorded below is the one for "other".
        UserProfile.Init(new UserProfileData { ID = "me", ActivityCount = 4 });
        UserProfile ownProfile = UserProfile.LoadUserProfile("me");
        Assert.Equal((true, 4), (ownProfile.pIsReady, ownProfile.RoomVisitCount));
        UserProfile otherProfile = UserProfile.LoadUserProfile("other");
        FakeServices.WaitForResponses(process);
        // The answer holds nothing but an ID, so the missing numbers read as 0 and the profile
        // still counts as ready.
        Assert.Equal((true, false, 0, 0), (otherProfile.pIsReady, otherProfile.pIsError, otherProfile.RoomVisitCount, otherProfile.GameCurrency));
        Assert.Equal("GetUserProfileByUserID", services.CalledMethods);
        Assert.Equal("me", UserProfile.pProfileData!.ID);
    }

    [Fact]
    public void An_unchanged_answer_is_not_sent_again()
    {
        var profile = new UserProfileData();
        // Four answers lead to three calls: the second 227 equals the stored answer and is
        // skipped, while 5 belongs to another question and 228 differs from 227.
        SetAnswer(32, 227);
        SetAnswer(32, 227);
        SetAnswer(33, 5);
        SetAnswer(32, 228);
        Assert.Equal(["227", "5", "228"], services.Calls.Select(static call => call["profileAnswerIDs"]));
        // Country reads the answer to question 33. Mood yields 288 although no call above set that
        // answer.
        Assert.Equal((228, 5, 288), (profile.FindQuestionAnswer(32)!.AnswerID, profile.GetCountryAnswerID(), profile.GetMoodAnswerID()));

        void SetAnswer(int question, int answer)
        {
            profile.SetQuestionAnswer(new ProfileUserAnswer(question, answer), static (_, _, _, _, _) => { }, null);
            FakeServices.WaitForResponses(process);
        }
    }

    [Fact]
    public void Answer_pictures_fall_back_to_the_avatars_default()
    {
        UserProfile.pQuestionData = new ProfileQuestionData
        {
            Lists = [new() { ID = 2, Questions = [new() { ID = 33, Answers = [new(5, 0, "Moor", "moor.png")] }] }],
        };
        SceneObject figure = new("Figure");
        figure.Add<AvatarProperties>()._DefaultCountryURL = "flag.png";
        var profile = new UserProfileData { AnswerData = new UserAnswerData { Answers = [new(33, 5)] } };
        // Answer 5 has a picture in the question data. Answer 6 has none, so the figure's default
        // is used, and without a figure the result is empty. Mood has no question data here and is
        // empty too.
        Assert.Equal(
            ["moor.png", "flag.png", "", ""],
            [profile.GetCountryURL(figure), UserProfile.GetCountryURL(figure, 6), UserProfile.GetCountryURL(null, 6), profile.GetMoodURL()]);
    }
}
