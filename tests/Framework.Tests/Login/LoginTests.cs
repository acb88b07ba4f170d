/*
 * Tests the login manager through a LoginManagerStage, which xUnit's new class instance for each
 * test creates afresh. A test sets the fake responses, starts an operation, steps frames until the
 * chain of calls is answered, and then inspects the response, the recorded calls and the static
 * login state. The cases cover guest, parent, child and token logins, password checks, remembered
 * credentials, the loading of player data and the wait for unsaved data.
 */
using System.Threading;
using Veltrix.Ui;

namespace Framework.Tests.Login;

public sealed class LoginTests : IDisposable
{
    private readonly LoginManagerStage stage = new();

    private DeviceStore Store => stage.Game.Store;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_new_guest_accepts_the_terms_and_then_the_players_data_is_loaded()
    {
        stage.SetResponse("LoginGuest", () =>
        {
            // The call being answered is recorded already, so the count is 1 during the first
            // request. That one is told to accept the policy, and the repeated one succeeds.
            bool isFirst = stage.Services.Calls.Count == 1;
            MembershipUserStatus status = isFirst ? MembershipUserStatus.UserPolicyNotAccepted : MembershipUserStatus.Success;
            return LoginManagerStage.Encrypt(LoginManagerStage.CreateLoginInfo(status));
        });
        stage.LoginAsGuest();
        // The operation is still pending: a missing consent opens the terms instead of completing
        // the login.
        Assert.Null(stage.Response);
        stage.Press("OK");
        // OK without Agree sends nothing, so the first LoginGuest is still the only call.
        Assert.Equal("LoginGuest", stage.Services.CalledMethods);
        stage.Press("Agree");
        stage.Press("OK");
        stage.WaitForResponses();

        Assert.True(stage.Response!._Status);
        // The first two calls are the two guest logins. Their data was sent encrypted and is
        // decrypted here to compare the consent before and after the terms.
        GuestLoginData[] sent =
            [.. stage.Services.Calls.Take(2).Select(static call => Utilities.DecryptDeserializeFromXml<GuestLoginData>(call["guestLoginData"])!)];
        Assert.Null(sent[0].UserPolicy);
        Assert.True(sent[1].UserPolicy is { TermsAndConditions: true, PrivacyPolicy: true });
        // Once the login is done, the calls must act for the child and not carry the parent's
        // token.
        Assert.All(stage.Services.Calls.Skip(2), static call => Assert.Equal("child", call["apiToken"]));
        // Sorted and without duplicates, because neither the order nor the number of these calls
        // matters here.
        Assert.Equal(
            "GetAuthoritativeTime GetCommonInventory GetKeyValuePair GetUserInfoByApiToken GetUserProfile SetKeyValuePair SetUserAchievementAndGetReward",
            string.Join(' ', stage.Services.Calls.Skip(2).Select(static call => call.Method).Distinct().Order(StringComparer.Ordinal)));
        IEnumerable<FakeCall> achievements = stage.Services.Calls.Where(static call => call.Method == "SetUserAchievementAndGetReward");
        // Unlike above, the order and the number of the calls count here.
        Assert.Equal(["205368", "205369"], achievements.Select(static call => call["achievementID"]));
        Assert.False(LoginManager.CheckGuestAccountSynchedStatus);
    }

    [Fact]
    public void The_inventory_is_reloaded_after_a_new_players_reward_even_if_no_other_achievement_is_sent()
    {
        // With no secondary achievements, a reload of the inventory cannot be a side effect of
        // sending one.
        stage.Manager._SecondaryAchievementIDs = [];
        stage.LoginAsGuest();
        // Drops the calls before the first reward, so the inventory request of the ordinary
        // loading does not satisfy the check.
        IEnumerable<FakeCall> calls = stage.Services.Calls.SkipWhile(static call => call.Method != "SetUserAchievementAndGetReward");
        Assert.Contains(calls, static call => call.Method == "GetCommonInventory");
    }

    [Theory]
    [InlineData("banned")]
    [InlineData("childless")]
    [InlineData("empty")]
    [InlineData("garbage")]
    [InlineData("failed")]
    public void A_refused_guest_login_gives_the_reason(string response)
    {
        // The first two cases are readable records that do not allow a login, and the next two are
        // no records at all. The last arm is not reached for "failed", whose response is removed
        // before the login.
        stage.SetResponse("LoginGuest", () => response switch
        {
            "banned" => LoginManagerStage.Encrypt(LoginManagerStage.CreateLoginInfo(MembershipUserStatus.UserIsBanned)),
            "childless" => LoginManagerStage.Encrypt(LoginManagerStage.CreateLoginInfo(hasChild: false)),
            "empty" => "",
            "garbage" => "<html>",
            _ => throw new InvalidOperationException(),
        });
        if (response == "failed")
        {
            stage.Services.Responses.Remove("LoginGuest");
        }
        stage.LoginAsGuest();
        Assert.False(stage.Response!._Status);
        Assert.NotEqual("", stage.Response._Message ?? "");
        // A refused login leaves no guest account to take over, so this is true; after a
        // successful guest login it is false.
        Assert.True(LoginManager.CheckGuestAccountSynchedStatus);
        Assert.Equal((false, ""), (LoginManager.pLoginAsGuest, ProductConfig.pToken));
    }

    [Theory]
    [InlineData("GetUserInfoByApiToken")]
    [InlineData("GetKeyValuePair")]
    [InlineData("GetCommonInventory")]
    [InlineData("GetUserProfile")]
    public void Data_that_failed_to_load_is_requested_again_on_retry(string method)
    {
        // Kept so that the retry can be answered normally after the first request has failed for
        // lack of a response.
        Func<FakeCall, string> response = stage.Services.Responses[method];
        stage.Services.Responses.Remove(method);
        stage.LoginAsGuest();
        stage.WaitForResponses();
        Assert.IsType<UIGenericDB>(UI._GlobalExclusiveUI);
        // Counted after the failure, because the method may have been called several times by
        // then. The retry only has to raise the number.
        int calls = Count();
        stage.Services.Responses[method] = response;
        stage.Press("OK");
        Assert.True(Count() > calls);
        Assert.False(UI._GlobalExclusiveUI is UIGenericDB);

        int Count() => stage.Services.Calls.Count(call => call.Method == method);
    }

    [Fact]
    public void A_parent_login_replaces_the_remembered_user()
    {
        // The name of an earlier user, which must not survive the new login.
        Store.SetText("REM_USER_NAME", "old");
        (LoginManager.pUserName, LoginManager.pPassword) = ("Robin", "secret word");
        stage.Manager.LoginParent("Robin", "secret word", "", "", stage.OnCompleted);
        stage.WaitForResponses();
        Assert.True(stage.Response!._Status);
        Assert.Equal((LoginManagerStage.Parent, true, "Robin"), (LoginManager.pParentInfo!.UserID, stage.Manager.IsUserInfoSaved(), LoginManager.pUserName));
        Assert.DoesNotContain("secret word", stage.Log);
        stage.SetResponse("LoginParent", () => LoginManagerStage.Encrypt(LoginManagerStage.CreateLoginInfo(MembershipUserStatus.InvalidPassword)));
        stage.Manager.LoginParent("Robin", "wrong", "", "", stage.OnCompleted);
        stage.WaitForResponses();
        // The second login has overwritten Response, so this reads the refusal and not the earlier
        // success.
        Assert.Equal((false, stage.Manager.GetMessageByUserStatus(MembershipUserStatus.InvalidPassword)), (stage.Response._Status, stage.Response._Message));
    }

    [Theory]
    [InlineData("<boolean>true</boolean>", true)]
    [InlineData("<boolean>false</boolean>", false)]
    [InlineData("", false)]
    public void Only_the_right_password_passes(string response, bool passes)
    {
        // Only an explicit true lets the password pass; an empty body counts as a refusal.
        stage.SetResponse("AuthenticateUser", () => response);
        stage.Manager.AuthenticateUser("robin@example.com", "word", null, stage.OnCompleted);
        stage.WaitForResponses();
        Assert.Equal(passes, stage.Response!._Status);
    }

    [Theory]
    [InlineData("<MembershipUserStatus>EmailIsBad</MembershipUserStatus>", MembershipUserStatus.EmailIsBad)]
    [InlineData("<MembershipUserStatus>Success</MembershipUserStatus>", MembershipUserStatus.Success)]
    [InlineData("<html>", null)]
    public void An_unreadable_response_is_not_a_success(string response, MembershipUserStatus? status)
    {
        stage.SetResponse("RecoverPassword", () => response);
        // Starts with a value that no response gives, so that null at the end proves the callback
        // ran without a status, rather than not at all.
        object? result = "none";
        LoginService.RecoverPassword("robin@example.com", "Robin", (_, _, _, data, _) => result = data, null);
        stage.WaitForResponses();
        Assert.Equal(status, result);
    }

    [Fact]
    public void A_childs_login_is_signed_as_it_is_sent()
    {
        stage.SetResponse("LoginChild", static () => LoginManagerStage.Encrypt("TOKEN"));
        stage.Manager.LoginChild("parent", LoginManagerStage.Child, "en-US", null, stage.OnCompleted);
        stage.WaitForResponses();
        FakeCall call = stage.Services.Calls[0];
        // The signature covers the fields as they are sent: the child's ID goes into the hash in
        // its encrypted form. The order is ticks, secret, parent token, child ID and locale.
        Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + WebService.pSecret + "parent" + call["childUserID"] + "en-US"), call["signature"]);
        Assert.Equal(LoginManagerStage.Child, TripleDES.DecryptUnicode(call["childUserID"], WebService.pSecret));
        // The service's "TOKEN" is stored in lower case as "token".
        Assert.Equal(("token", LoginManagerStage.Child), (WebService.pUserToken, LoginManager.pChildID));
    }

    [Fact]
    public void A_token_without_a_player_is_dropped()
    {
        // An empty body is a child list without players, so the stored token leads to nobody. The
        // login fails and clears the token.
        stage.SetResponse("GetChildList", static () => "");
        ProductConfig.pToken = "stored";
        stage.Manager.LoginWithToken(stage.OnCompleted);
        stage.WaitForResponses();
        Assert.Equal((false, ""), (stage.Response!._Status, ProductConfig.pToken));
    }

    [Fact]
    public void Credentials_of_another_installation_are_forgotten()
    {
        (LoginManager.pUserName, LoginManager.pPassword) = ("Robin", "secret word");
        stage.Manager.SaveUserCredentials();
        (LoginManager.pUserName, LoginManager.pPassword) = ("", "");
        // This call does more than check: it puts the stored name and password back into the
        // static properties that were just emptied.
        Assert.True(stage.Manager.IsUserInfoSaved());
        Assert.Equal(("Robin", "secret word"), (LoginManager.pUserName, LoginManager.pPassword));
        LoginManagerStage.SetSecret("another");
        // With a different secret the same call finds no usable credentials and also deletes the
        // stored password.
        Assert.False(stage.Manager.IsUserInfoSaved());
        Assert.False(Store.Has("REM_PASSWORD"));
    }

    [Fact]
    public void A_login_over_an_unencrypted_connection_is_refused()
    {
        WebService.mAuthenticationV3URL = "http://192.0.2.1/";
        stage.LoginAsGuest();
        Assert.False(stage.Response!._Status);
        // The response only tells that the login failed; the reason is in the log.
        Assert.Contains("unencrypted connection", stage.Log);
    }

    [Fact]
    public void Logging_out_waits_a_limited_time_for_unsaved_data()
    {
        // Holds back the answer to the save until the test opens the gate. The wait has a limit,
        // so a failed assertion cannot leave it blocked forever.
        using var responseGate = new ManualResetEventSlim();
        stage.LoginAsGuest();
        stage.SetResponse("SetKeyValuePair", () =>
        {
            responseGate.Wait(TimeSpan.FromSeconds(20));
            return "<boolean>true</boolean>";
        });
        // Creates unsaved data, whose SetKeyValuePair call then hangs at the gate.
        UserState.AddTutorial("Board");
        int callbackCount = 0;
        GameUtilities.SendUnsaved(() => callbackCount++);
        // After 5 simulated seconds the callback is still held back. After 11 in total it has run
        // although the save is unanswered, so the limit lies between the two.
        stage.Hand.Wait(5f);
        Assert.Equal(0, callbackCount);
        stage.Hand.Wait(6f);
        Assert.Equal(1, callbackCount);
        responseGate.Set();
        stage.WaitForResponses();
        // Nothing is left to save now, so the callback runs at once, before another frame is
        // stepped.
        GameUtilities.SendUnsaved(() => callbackCount++);
        Assert.Equal(2, callbackCount);
    }
}
