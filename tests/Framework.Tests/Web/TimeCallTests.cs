/*
 * Checks that UtilService requests the server time by its method name and hands the parsed date to
 * the callback once the fake services have answered.
 */
namespace Framework.Tests.Web;

public sealed class TimeCallTests
{
    [Fact]
    public void The_server_time_is_requested()
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
        using var services = new FakeServices { Responses = { ["GetAuthoritativeTime"] = static _ => "<dateTime>2026-03-01T10:00:00Z</dateTime>" } };
        object? response = null;
        // Events other than COMPLETE leave the value as it is, so null means that no result came.
        UtilService.GetAuthoritativeTime((_, serviceEvent, _, result, _) => response = serviceEvent == ServiceEvent.COMPLETE ? result : response, null);
        FakeServices.WaitForResponses(process);
        Assert.Equal("GetAuthoritativeTime", services.CalledMethods);
        Assert.Equal(2026, Assert.IsType<DateTime>(response).Year);
    }
}
