using Backend.Faults;

namespace Play.Tests;

public sealed class ServerTimeTests
{
    [Fact]
    public void The_devices_clock_serves_only_until_the_server_was_heard()
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");

        Assert.Equal(ServiceEvent.ERROR, Ask(isReachable: false, isForced: false));
        Assert.True(ServerTime.pIsReady);
        DateTimeKind kind = ServerTime.pCurrentTime.Kind;

        Assert.Equal(ServiceEvent.COMPLETE, Ask(isReachable: true, isForced: false));
        DateTime? known = ServerTime.pServerTime;
        Assert.Equal(ServerTime.pCurrentTime.Kind, kind);

        Assert.Equal(ServiceEvent.ERROR, Ask(isReachable: false, isForced: true));
        Assert.Equal(known, ServerTime.pServerTime);

        ServiceEvent? Ask(bool isReachable, bool isForced)
        {
            ServiceEvent? answer = null;
            run.Backend.Faults.Clear();
            if (!isReachable)
            {
                run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetAuthoritativeTime"));
            }
            Utilities.ConnectedToInternet = isReachable;
            ServerTime.OnServerTimeReady = heard => answer = heard;
            ServerTime.Init(isForced);
            run.PlayUntil(() => answer is not null, "an answer about the time");
            return answer;
        }
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    public void The_game_goes_on_and_asks_again_after_one_failure(FaultKind kind)
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        run.Backend.Faults.Add(new Fault(kind, "GetAuthoritativeTime", Times: 1));
        ServiceEvent? answer = null;
        ServerTime.OnServerTimeReady = heard => answer = heard;
        ServerTime.Init(false);
        run.PlayUntil(() => ServerTime.pIsReady, "the device's time");
        Assert.NotEqual(ServiceEvent.COMPLETE, answer);
        run.PlayUntil(() => answer == ServiceEvent.COMPLETE, "the server's time");
    }
}
