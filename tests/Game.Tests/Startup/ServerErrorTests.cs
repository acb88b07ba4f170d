/*
 * Checks how Utilities.OnServerError decides whether a failed request is tried again. A test
 * passes its rules as XML to Configure, which serves them as the game's configuration and waits
 * until they are loaded. The retry count belongs to the caller and goes in by reference, so
 * consecutive calls with the same variable share one budget.
 */
namespace Game.Tests.Startup;

public sealed class ServerErrorTests
{
    [Fact]
    public void A_pattern_that_cannot_be_read_does_not_stop_the_others()
    {
        using LaunchStage stage = Configure("""
            <Error><ErrorText>broken</ErrorText><MaxRetries>1</MaxRetries></Error>
            <ExcludeUrl>(unclosed</ExcludeUrl>
            <ExcludeUrl>/quiet</ExcludeUrl>
            """);
        // The excluded address is refused although a retry is left, and the next address still
        // gets that retry.
        int retries = 0;
        Assert.False(Utilities.OnServerError("broken", "http://x/quiet", ref retries));
        Assert.True(Utilities.OnServerError("broken", "http://x/loud", ref retries));
    }

    [Fact]
    public void The_first_group_that_matches_the_error_is_used()
    {
        using LaunchStage stage = Configure("""
            <Error><ErrorText></ErrorText><ErrorText>broken</ErrorText><MaxRetries>9</MaxRetries></Error>
            <Error><ErrorText>broken PIPE</ErrorText><ErrorMessageText><Text>First</Text></ErrorMessageText><MaxRetries>2</MaxRetries></Error>
            <Error><ErrorText>broken</ErrorText><ErrorMessageText><Text>Second</Text></ErrorMessageText></Error>
            <ExcludeUrl>/quiet</ExcludeUrl>
            <OverrideExcludeUrl>/quiet/not</OverrideExcludeUrl>
            """);
        int retries = 0;
        // Two retries come from the second group, not nine from the first, and case is ignored.
        // The address matches the exclusion too, but the override lifts it.
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => Utilities.OnServerError("Broken pipe", "http://x/quiet/not", ref retries)));
        stage.Wait(0.1f);
        Assert.Equal("First", Finder.OfType<Veltrix.Ui.UIErrorHandler>()!.FindWidget("TxtDialog")!.pText);
        Assert.False(Utilities.OnServerError("broken", "http://x/", ref retries));
        Assert.False(Utilities.OnServerError("unknown", "http://x/", ref retries));
        stage.Wait(0.1f);
        Assert.Single(Finder.AllOfType<Veltrix.Ui.UIErrorHandler>());
        Assert.True(Utilities.IsConnectedToWWW());
        // A failed name lookup marks the game as offline, even for an excluded address.
        Utilities.OnServerError("Could not resolve host: x", "http://x/quiet", ref retries);
        Assert.False(Utilities.IsConnectedToWWW());
    }

    /// <summary>The caller knows only the file's path, but the exclusion rule matches its full address.</summary>
    [Fact]
    public void Exclusion_rules_match_the_full_address_of_a_file()
    {
        using LaunchStage stage = Configure("""
            <Error><ErrorText>404</ErrorText><MaxRetries>1</MaxRetries></Error>
            <ExcludeUrl>^http:.*/none.txt</ExcludeUrl>
            """);
        // The rule starts with "^http:", so it can't match this relative path.
        ResourceManager.Load("RS_DATA/none.txt", null);
        stage.WaitUntil(static () => !ResourceManager.IsLoading());
        Assert.DoesNotContain("RETRY Count 1", stage.Errors);
    }

    /// <summary>
    /// The configuration must be served before Init requests it. The caller disposes the returned
    /// stage.
    /// </summary>
    private static LaunchStage Configure(string settings)
    {
        var stage = new LaunchStage();
        stage.Serve("/data/GameDataConfig.xml", $"<GameDataConfig><ServerErrorMessages>{settings}</ServerErrorMessages></GameDataConfig>");
        stage.Configure();
        GameDataConfig.Init();
        stage.WaitUntil(static () => GameDataConfig.pIsReady);
        return stage;
    }
}
