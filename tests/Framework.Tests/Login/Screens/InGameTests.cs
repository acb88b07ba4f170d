namespace Framework.Tests.Login.Screens;

/// <summary>The screens about accounts that open above a running game.</summary>
public sealed class InGameTests
{
    [Theory]
    [InlineData(MembershipUserStatus.Success, true, null)]
    [InlineData(MembershipUserStatus.InvalidApiToken, false, "The user name or the password is wrong.")]
    [InlineData(MembershipUserStatus.ExistingVlxUser, false, "This account is linked to another player already.")]
    [InlineData(MembershipUserStatus.LoginAttemptsTooMany, false, "That was a lot of tries. Take a little break, then try again.")]
    public void Another_account_is_linked_or_the_player_reads_why_not(MembershipUserStatus status, bool isLinked, string? message)
    {
        using var stage = new LoginStage();
        LoginManager.pParentInfo = LoginStage.Family("Robin");
        stage.Answer("LoginLinkedExternalUser", new LinkedExternalUserInfo { LoginStatus = status, IsAccountLinked = isLinked, UsersLastName = "Marigold" });
        UIAccountLinking screen = LoginStage.Make<UIAccountLinking>("PfAccountLinking");
        string linked = "";
        screen.OnAccountLinked += name => linked = name;
        screen._TxtUserName.pText = "Marigold";
        screen._TxtPassword.pText = "feather";
        stage.Tap(screen._BtnSubmit);
        Assert.Equal(message, LoginStage.Message);
        Assert.Equal(isLinked ? "Marigold" : "", linked);
        Assert.Equal(isLinked, screen == null);
        Assert.Equal(isLinked, stage.Manager.IsAccountLinked);
    }

    [Fact]
    public void Who_logs_in_above_a_game_ends_it()
    {
        using var stage = new LoginStage();
        int ended = 0;
        GameUtilities.pSubjects = [new Subject("Hub", End: () => ended++)];
        LoginStage.Make<LoginPopup>("PfLoginPopup");
        stage.Hand.Wait(0.1f);
        Assert.True(LoginStage.Screens._UIRegister.pVisibleInHierarchy);
        stage.Answer("RegisterParent", new RegistrationResult());
        stage.Register("Robin", "robin@example.com", "feather");
        Assert.Equal(1, ended);
        Assert.Equal("child-token", ProductConfig.pToken);
    }

    [Fact]
    public void Who_goes_back_finds_the_game_as_it_was()
    {
        using var stage = new LoginStage();
        ProductConfig.pToken = "guest-token";
        stage.Manager._EnableSilentLogin = false;
        LoginPopup popup = LoginStage.Make<LoginPopup>("PfLoginPopup");
        int exits = 0;
        LoginPopup.OnExit += () => exits++;
        stage.Hand.Wait(0.1f);
        stage.Tap(LoginStage.Screens._BackButton!);
        Assert.True(popup == null);
        Assert.Equal(1, exits);
        Assert.True(stage.Manager._EnableSilentLogin);
        Assert.Equal("guest-token", ProductConfig.pToken);
    }
}
