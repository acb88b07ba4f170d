using Veltrix.Profile;

namespace Framework.Tests.Profile;

public sealed class UserProfileTests : IDisposable
{
    private const string PROFILE =
        "<UserProfileDisplayData><ID>u</ID><Avatar><Achievements><a>250</a><r>2</r><p>1</p></Achievements></Avatar><Ach>0</Ach><gc>40</gc><BuddyCount>3</BuddyCount></UserProfileDisplayData>";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserProfile).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void The_profile_fills_the_wallet_and_the_points_also_at_the_second_try()
    {
        UserProfile.Init();
        Money.Init();
        FakeServices.Settle(process);
        Assert.True(Money.pHasFailed);
        services.Answers["GetUserProfile"] = static _ => PROFILE;
        Money.Init();
        FakeServices.Settle(process);
        Assert.Equal((true, false, 40, 0), (Money.pIsReady, Money.pHasFailed, Money.pGameCurrency, Money.pCashCurrency));
        Assert.Equal(250, UserRankData.pInstance!.AchievementPointTotal);
    }

    [Fact]
    public void A_profile_that_arrives_after_the_log_out_is_nobodys()
    {
        services.Answers["GetUserProfile"] = static _ => PROFILE;
        UserProfile.Init();
        UserProfile.Reset();
        FakeServices.Settle(process);
        Assert.Null(UserProfile.pProfileData);
    }

    [Fact]
    public void Only_the_profiles_of_others_are_asked_for()
    {
        services.Answers["GetUserProfileByUserID"] = static call => $"<UserProfileDisplayData><ID>{call["userId"]}</ID></UserProfileDisplayData>";
        UserProfile.Init(new UserProfileData { ID = "me", ActivityCount = 4 });
        UserProfile mine = UserProfile.LoadUserProfile("me");
        Assert.Equal((true, 4), (mine.pIsReady, mine.RoomVisitCount));
        UserProfile other = UserProfile.LoadUserProfile("other");
        FakeServices.Settle(process);
        Assert.Equal((true, false, 0, 0), (other.pIsReady, other.pIsError, other.RoomVisitCount, other.GameCurrency));
        Assert.Equal("GetUserProfileByUserID", services.Methods);
        Assert.Equal("me", UserProfile.pProfileData!.ID);
    }

    [Fact]
    public void An_answer_is_sent_when_it_is_new()
    {
        var profile = new UserProfileData();
        Tell(32, 227);
        Tell(32, 227);
        Tell(33, 5);
        Tell(32, 228);
        Assert.Equal(["227", "5", "228"], services.Calls.Select(static call => call["profileAnswerIDs"]));
        Assert.Equal((228, 5, 288), (profile.FindQuestionAnswer(32)!.AnswerID, profile.GetCountryAnswerID(), profile.GetMoodAnswerID()));

        void Tell(int question, int answer)
        {
            profile.SetQuestionAnswer(new ProfileUserAnswer(question, answer), static (_, _, _, _, _) => { }, null);
            FakeServices.Settle(process);
        }
    }

    [Fact]
    public void Pictures_of_answers_fall_back_on_the_figures_own()
    {
        UserProfile.pQuestionData = new ProfileQuestionData
        {
            Lists = [new() { ID = 2, Questions = [new() { ID = 33, Answers = [new(5, 0, "Moor", "moor.png")] }] }],
        };
        SceneObject figure = new("Figure");
        figure.Add<AvatarProperties>()._DefaultCountryURL = "flag.png";
        var profile = new UserProfileData { AnswerData = new UserAnswerData { Answers = [new(33, 5)] } };
        Assert.Equal(["moor.png", "flag.png", "", ""], [profile.GetCountryURL(figure), UserProfile.GetCountryURL(figure, 6), UserProfile.GetCountryURL(null, 6), profile.GetMoodURL()]);
    }
}
