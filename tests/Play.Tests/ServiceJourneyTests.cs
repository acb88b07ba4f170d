/*
 * Starts the game in a `GameRun` and checks what everything else builds on: the product
 * configuration, the lists of files, the server time, the texts and the developer console. The
 * first test calls the loaders itself, stage by stage, and waits for the flag of each stage before
 * it begins the next. The other two load the Startup scene, leave that work to the game and begin
 * once Login is ready.
 */
namespace Play.Tests;

/// <summary>How the game finds its server, files and languages, starting without any configuration.</summary>
public sealed class ServiceJourneyTests
{
    [Fact]
    public void The_game_loads_its_configuration_and_file_lists()
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        Assert.EndsWith("/content/Desktop/data", ProductConfig.pInstance!.GetDataURL(""));

        WWWAsync.InitializeAssetVersionLists();
        run.WaitUntil(() => WWWAsync.pIsVersionDownloadComplete);
        Assert.NotEmpty(WWWAsync.pVersionList);

        // Null means that the callback has not come yet. A failure therefore ends the wait as well
        // and shows up in the assertion, not as a timeout.
        bool? hasManifests = null;
        ResourceManager.LoadManifests(success => hasManifests = success);
        run.WaitUntil(() => hasManifests is not null);
        Assert.True(hasManifests);

        ServerTime.Init(false);
        GameDataConfig.Init();
        LocaleData.Init();
        run.WaitUntil(() => ServerTime.pIsReady && GameDataConfig.pIsReady && LocaleData.pIsReady);
        Assert.Equal(GameRun.DefaultStart.UtcDateTime, ServerTime.pCurrentTime, TimeSpan.FromMinutes(1));
        Assert.NotNull(GameDataConfig.pInstance!.ServerErrorMessages);
    }

    /// <summary>
    /// The device speaks de-AT, which neither row offers. With de-DE on offer the related language
    /// is taken, and without it the built-in text stays.
    /// </summary>
    [Theory]
    [InlineData("Weiter", "de-DE")]
    [InlineData("Continue")]
    public void The_language_of_the_device_is_used_if_it_is_offered(string text, params string[] offeredLanguages)
    {
        using var run = new GameRun(language: "de-AT", extraLanguages: offeredLanguages);
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal(text, new LocaleString { _ID = 1001, _Text = "Continue" }.GetLocalizedString());
    }

    [Fact]
    public void The_console_opens_by_key_and_works_after_the_password()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        // The waits let the game see the key go down and come up again while both modifiers are
        // still held.
        run.Hand.HeldKeys.UnionWith([KeyCode.LeftShift, KeyCode.LeftControl, KeyCode.Backquote]);
        run.Hand.Wait(0.1f);
        run.Hand.HeldKeys.Remove(KeyCode.Backquote);
        run.Hand.Wait(0.1f);
        run.Hand.HeldKeys.Clear();
        Assert.True(VlxConsole.pConsoleEnabled);
        // The first entry is the password, the second a command, whose effect is the component
        // found below.
        foreach (string line in new[] { "open", "MemoryProfiler" })
        {
            run.Hand.Type(line);
            run.Hand.Wait(0.1f);
            run.Hand.Type("", KeyCode.Enter);
            run.Hand.Wait(0.1f);
        }
        Assert.True(VlxConsole.pUnlocked);
        Assert.True(Finder.OfType<MemoryProfilerInGame>() != null);
    }
}
