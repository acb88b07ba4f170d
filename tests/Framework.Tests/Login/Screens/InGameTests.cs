/*
 * Each test builds a LoginScreenStage, creates the screen it needs from a template and uses it
 * with the simulated hand. The checks then look at what the player sees, whether the screen is
 * gone, and what remains in the login manager and the product configuration. Popups react in later
 * frames, so tests step the game for a moment before they look at them.
 */
namespace Framework.Tests.Login.Screens;

/// <summary>Tests the account screens that open during a running game.</summary>
public sealed class InGameTests
{
    [Theory]
    [InlineData(MembershipUserStatus.Success, true, null)]
    [InlineData(MembershipUserStatus.InvalidApiToken, false, "The user name or the password is wrong.")]
    [InlineData(MembershipUserStatus.ExistingVlxUser, false, "This account is linked to another player already.")]
    [InlineData(MembershipUserStatus.LoginAttemptsTooMany, false, "That was a lot of tries. Take a little break, then try again.")]
    public void Linking_an_account_succeeds_or_shows_the_reason(MembershipUserStatus status, bool isLinked, string? message)
    {
        using var stage = new LoginScreenStage();
        LoginManager.pParentInfo = LoginScreenStage.CreateFamily("Robin");
        stage.SetResponse(
            "LoginLinkedExternalUser", new LinkedExternalUserInfo { LoginStatus = status, IsAccountLinked = isLinked, UsersLastName = "Marigold" });
        UIAccountLinking screen = LoginScreenStage.Create<UIAccountLinking>("PfAccountLinking");
        // Stays empty unless the event is raised, which must not happen when the link is refused.
        string linked = "";
        screen.OnAccountLinked += name => linked = name;
        screen._TxtUserName.pText = "Marigold";
        screen._TxtPassword.pText = "feather";
        stage.Tap(screen._BtnSubmit);
        Assert.Equal(message, LoginScreenStage.DialogText);
        Assert.Equal(isLinked ? "Marigold" : "", linked);
        // The variable still refers to the object; the comparison with null becomes true once the
        // screen is destroyed.
        Assert.Equal(isLinked, screen == null);
        Assert.Equal(isLinked, stage.Manager.IsAccountLinked);
    }

    [Fact]
    public void Logging_in_during_a_game_ends_it()
    {
        using var stage = new LoginScreenStage();
        int endCount = 0;
        // Replaces the game's lifecycles by one that counts how often it is ended.
        GameUtilities.pDataLifecycles = [new DataLifecycle("Hub", End: () => endCount++)];
        LoginScreenStage.Create<LoginPopup>("PfLoginPopup");
        stage.Hand.Wait(0.1f);
        // This popup shows the registration form by itself, unlike the offer, which waits for the
        // player to accept.
        Assert.True(LoginScreenStage.Screens._UIRegister.pVisibleInHierarchy);
        stage.SetResponse("RegisterParent", new RegistrationResult());
        stage.Register("Robin", "robin@example.com", "feather");
        Assert.Equal(1, endCount);
        Assert.Equal("child-token", ProductConfig.pToken);
    }

    [Fact]
    public void New_players_see_the_registration_form_only_if_they_want_to()
    {
        using var stage = new LoginScreenStage();
        LoginPopup offer = LoginScreenStage.Create<LoginPopup>("PfRegisterOffer");
        stage.Hand.Wait(0.1f);
        Assert.False(LoginScreenStage.Screens._UIRegister.pVisibleInHierarchy);
        // Types no text and presses only Escape, which must close the offer without opening the
        // form.
        stage.Hand.Type("", KeyCode.Escape);
        stage.Hand.Wait(0.1f);
        Assert.True(offer == null);

        offer = LoginScreenStage.Create<LoginPopup>("PfRegisterOffer");
        stage.Hand.Wait(0.1f);
        stage.Tap(offer._BtnAccept!);
        Assert.True(LoginScreenStage.Screens._UIRegister.pVisibleInHierarchy);
        // The offer's button must not stay visible together with the form that it opened.
        Assert.False(offer._BtnAccept!.pVisibleInHierarchy);
    }

    [Fact]
    public void Leaving_the_login_popup_restores_the_game()
    {
        using var stage = new LoginScreenStage();
        ProductConfig.pToken = "guest-token";
        // Switched off first, so that the check at the end proves that leaving the popup switches
        // it on.
        stage.Manager._EnableSilentLogin = false;
        LoginPopup popup = LoginScreenStage.Create<LoginPopup>("PfLoginPopup");
        int exits = 0;
        // The event is static, so the handler belongs to the class and not to this one popup.
        LoginPopup.OnExit += () => exits++;
        stage.Hand.Wait(0.1f);
        stage.Tap(LoginScreenStage.Screens._BackButton!);
        Assert.True(popup == null);
        Assert.Equal(1, exits);
        Assert.True(stage.Manager._EnableSilentLogin);
        // A popup that is left without a login must not cost the guest the token of the running
        // game.
        Assert.Equal("guest-token", ProductConfig.pToken);
    }
}
