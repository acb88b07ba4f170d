namespace Framework.Tests.Login;

public sealed class TokenMonitorTests : IDisposable
{
    private readonly LoginStage stage = new();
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
    public void Who_is_no_longer_signed_in_reads_why(ApiTokenStatus status)
    {
        Check(status);
        LocaleString? expected = status switch
        {
            ApiTokenStatus.TokenValid => null,
            ApiTokenStatus.UserLoggedInFromAnotherLocation => monitor._LoginFromOtherLocationText,
            _ => monitor._TokenExpiredText,
        };
        Assert.Equal(expected?._Text, Screens.LoginStage.Message);
        Assert.Equal(status == ApiTokenStatus.TokenValid, TokenMonitor.pHaveCheckedToken);
    }

    [Fact]
    public void Who_has_just_signed_in_is_not_sent_away_for_an_earlier_token()
    {
        Check(ApiTokenStatus.UserLoggedInFromAnotherLocation, () => WebService.SetToken("next child"));
        Assert.Null(Screens.LoginStage.Message);
        Assert.True(TokenMonitor.pHaveCheckedToken);
    }

    private void Check(ApiTokenStatus answer, Action? meanwhile = null)
    {
        stage.Answer("IsValidApiToken_V2", () => $"<ApiTokenStatus>{(int)answer}</ApiTokenStatus>");
        TokenMonitor.CheckToken();
        meanwhile?.Invoke();
        stage.Settle();
        Assert.Equal("IsValidApiToken_V2", stage.Services.Methods);
    }
}
