namespace Framework.Tests.Web;

public sealed class TimeCallTests
{
    [Fact]
    public void Asks_for_the_time()
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
        using var services = new FakeServices { Answers = { ["GetAuthoritativeTime"] = static _ => "<dateTime>2026-03-01T10:00:00Z</dateTime>" } };
        object? answer = null;
        UtilService.GetAuthoritativeTime((_, serviceEvent, _, result, _) => answer = serviceEvent == ServiceEvent.COMPLETE ? result : answer, null);
        FakeServices.Settle(process);
        Assert.Equal("GetAuthoritativeTime", services.Methods);
        Assert.Equal(2026, Assert.IsType<DateTime>(answer).Year);
    }
}
