/*
 * Checks how a TokenMonitor reacts to the service's verdict on the session token. The constructor
 * puts the static flags into the state of an already checked token, and Check then registers a
 * response, starts the check and waits for the answer. Token and flags are static, so they are set
 * anew for every test case.
 */
namespace Framework.Tests.Login;

public sealed class TokenMonitorTests : IDisposable
{
    private readonly LoginManagerStage stage = new();
    private readonly TokenMonitor monitor = new SceneObject("TokenMonitor").Add<TokenMonitor>();

    public TokenMonitorTests()
    {
        WebService.SetToken("child");
        TokenMonitor.pHaveCheckedToken = true;
        TokenMonitor.pCheckToken = true;
    }

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(ApiTokenStatus.TokenValid)]
    [InlineData(ApiTokenStatus.TokenExpired)]
    [InlineData(ApiTokenStatus.TokenNotFound)]
    [InlineData(ApiTokenStatus.UserLoggedInFromAnotherLocation)]
    [InlineData(ApiTokenStatus.ApiKeyInvalid)]
    public void An_invalid_token_shows_the_reason(ApiTokenStatus status)
    {
        Check(status);
        // Only a login from elsewhere has a text of its own; the expired, missing and invalid-key
        // results share _TokenExpiredText. Null stands for no dialog at all.
        LocaleString? expected = status switch
        {
            ApiTokenStatus.TokenValid => null,
            ApiTokenStatus.UserLoggedInFromAnotherLocation => monitor._LoginFromOtherLocationText,
            _ => monitor._TokenExpiredText,
        };
        Assert.Equal(expected?._Text, Screens.LoginScreenStage.DialogText);
        Assert.Equal(status == ApiTokenStatus.TokenValid, TokenMonitor.pHaveCheckedToken);
    }

    [Fact]
    public void The_check_of_an_earlier_token_is_ignored_after_a_new_sign_in()
    {
        Check(ApiTokenStatus.UserLoggedInFromAnotherLocation, () => WebService.SetToken("next child"));
        Assert.Null(Screens.LoginScreenStage.DialogText);
        Assert.True(TokenMonitor.pHaveCheckedToken);
    }

    /// <summary>
    /// The callback runs after the request has started and before its response is processed, so a
    /// token set there turns the answer into one about an earlier token.
    /// </summary>
    private void Check(ApiTokenStatus status, Action? duringCheck = null)
    {
        stage.SetResponse("IsValidApiToken_V2", () => $"<ApiTokenStatus>{(int)status}</ApiTokenStatus>");
        TokenMonitor.CheckToken();
        duringCheck?.Invoke();
        stage.WaitForResponses();
        Assert.Equal("IsValidApiToken_V2", stage.Services.CalledMethods);
    }
}
