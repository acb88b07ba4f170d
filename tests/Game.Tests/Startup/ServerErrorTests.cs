namespace Game.Tests.Startup;

public sealed class ServerErrorTests
{
    [Fact]
    public void A_pattern_that_cannot_be_read_does_not_stop_the_others()
    {
        using var stage = new LaunchStage();
        stage.Serve("/data/GameDataConfig.xml", """
            <GameDataConfig>
              <ServerErrorMessages>
                <Error><ErrorText>broken</ErrorText><MaxRetries>1</MaxRetries></Error>
                <ExcludeUrl>(unclosed</ExcludeUrl>
                <ExcludeUrl>/quiet</ExcludeUrl>
              </ServerErrorMessages>
            </GameDataConfig>
            """);
        stage.Configure();
        GameDataConfig.Init();
        Assert.True(stage.PlayUntil(static () => GameDataConfig.pIsReady));
        int retries = 0;
        Assert.False(Utilities.OnServerError("broken", "http://x/quiet", ref retries));
        Assert.True(Utilities.OnServerError("broken", "http://x/loud", ref retries));
    }
}
