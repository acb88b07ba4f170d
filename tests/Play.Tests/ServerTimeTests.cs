/*
 * Requests the server's time with the service failing or working, and checks when the game falls
 * back to the device's clock and when it keeps or replaces the time it has. The product
 * configuration has to be ready before ServerTime.Init is called, and the outcome arrives through
 * OnServerTimeReady.
 */
using Backend.Faults;

namespace Play.Tests;

public sealed class ServerTimeTests
{
    [Fact]
    public void The_devices_clock_is_used_only_until_the_server_responds()
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);

        Assert.Equal(ServiceEvent.ERROR, RequestTime(isReachable: false, isForced: false));
        // The failure is reported, yet the time is ready, taken from the device.
        Assert.True(ServerTime.pIsReady);
        DateTimeKind kind = ServerTime.pCurrentTime.Kind;

        Assert.Equal(ServiceEvent.COMPLETE, RequestTime(isReachable: true, isForced: false));
        DateTime? serverTime = ServerTime.pServerTime;
        // Both sources must give the same kind of time, as code that compares or subtracts times
        // would otherwise mix local time and UTC.
        Assert.Equal(ServerTime.pCurrentTime.Kind, kind);

        // A forced request that fails must not throw away the server's time that is already known.
        Assert.Equal(ServiceEvent.ERROR, RequestTime(isReachable: false, isForced: true));
        Assert.Equal(serverTime, ServerTime.pServerTime);

        ServiceEvent? RequestTime(bool isReachable, bool isForced)
        {
            ServiceEvent? result = null;
            run.Backend.Faults.Clear();
            if (!isReachable)
            {
                run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetAuthoritativeTime"));
            }
            Utilities.ConnectedToInternet = isReachable;
            // Assigned and not added, so each request has a single handler that writes to its own
            // result.
            ServerTime.OnServerTimeReady = serviceEvent => result = serviceEvent;
            ServerTime.Init(isForced);
            run.WaitUntil(() => result is not null);
            return result;
        }
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    public void The_game_goes_on_and_requests_the_time_again_after_a_failure(FaultKind kind)
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        // Fails once. Init isn't called again below, so the completed request at the end comes
        // from the game's own repetition.
        run.Backend.Faults.Add(new Fault(kind, "GetAuthoritativeTime", Times: 1));
        ServiceEvent? result = null;
        ServerTime.OnServerTimeReady = serviceEvent => result = serviceEvent;
        ServerTime.Init(false);
        run.WaitUntil(() => ServerTime.pIsReady);
        Assert.NotEqual(ServiceEvent.COMPLETE, result);
        run.WaitUntil(() => result == ServiceEvent.COMPLETE);
    }
}
