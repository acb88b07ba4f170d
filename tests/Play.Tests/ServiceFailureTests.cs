/*
 * Adds faults to the test server and checks how the layers above it cope: web services, the
 * resource manager, single transfers, scene changes and the first download. Tests of single
 * requests begin with StartConfigured, which prepares the product configuration without loading a
 * scene; the others load Startup and play from the title. Callbacks collect their events in lists
 * or variables, and the tests step the game until the expected event is there. A fault with Times:
 * 1 hits one request, while others last until the faults are cleared.
 */
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Requests and files that fail, arrive late or are requested twice.</summary>
public sealed class ServiceFailureTests
{
    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    public void Requests_wait_for_the_rules_until_the_player_tries_again(FaultKind kind)
    {
        using GameRun run = StartConfigured();
        run.Backend.Faults.Add(new Fault(kind, "GetRules", Times: 1));
        var serviceEvents = new List<ServiceEvent>();
        WebService.IsValidApiToken((_, eventType, _, _, _) => serviceEvents.Add(eventType), null);
        run.WaitUntil(() => UIErrorHandler.pInstance != null);
        run.Hand.Wait(1f);
        // The request is held back while the rules are missing: its caller hears neither of a
        // success nor of an error until the player taps the button.
        Assert.Empty(serviceEvents);
        run.Tap("OKBtn");
        run.WaitUntil(() => serviceEvents.Contains(ServiceEvent.COMPLETE));
    }

    [Fact]
    public void A_request_without_a_response_is_sent_again()
    {
        using GameRun run = StartConfigured();
        GameDataConfig.Init();
        run.WaitUntil(() => GameDataConfig.pIsReady);
        var serviceEvents = new List<ServiceEvent>();
        WebService.IsValidApiToken((_, eventType, _, _, _) => serviceEvents.Add(eventType), null);
        // An undisturbed request comes first, so that whatever it depends on is loaded and the
        // fault below meets the token request itself.
        run.WaitUntil(() => serviceEvents.Contains(ServiceEvent.COMPLETE));
        serviceEvents.Clear();
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, WebService.IS_VALID_API_TOKEN, Times: 1));
        WebService.IsValidApiToken((_, eventType, _, _, _) => serviceEvents.Add(eventType), null);
        run.WaitUntil(() => serviceEvents.Contains(ServiceEvent.COMPLETE));
        // The repetition is hidden from the caller, who gets no error for the try that had no
        // answer.
        Assert.DoesNotContain(ServiceEvent.ERROR, serviceEvents);
    }

    /// <summary>The first request succeeds only at the third try, as each try waits longer; later requests succeed at the first.</summary>
    [Fact]
    public void Slow_services_get_a_longer_timeout()
    {
        using GameRun run = StartConfigured();
        GameDataConfig.Init();
        run.WaitUntil(() => GameDataConfig.pIsReady);
        run.LogIn();
        run.WaitUntil(static () => UserInfo.pIsReady);
        run.Backend.Faults.Add(new Fault(FaultKind.Late, ".asmx", Seconds: 15));
        // With each response 15 seconds late, 40 seconds leave room for the tries that give up too
        // early. The 16 seconds of the second round leave one second to spare, so it has to
        // succeed at the first try with the longer timeout that was learnt.
        foreach (float maxSeconds in (float[])[40f, 16f])
        {
            var serviceEvents = new List<ServiceEvent>();
            CurrencyService.GetUserGameCurrency(UserInfo.pInstance!.UserID, (_, eventType, _, _, _) => serviceEvents.Add(eventType), null);
            run.WaitUntil(() => serviceEvents.Contains(ServiceEvent.COMPLETE), seconds: maxSeconds);
        }
    }

    [Fact]
    public void Signed_responses_are_accepted()
    {
        using GameRun run = StartConfigured(new ProductRules { ResponseHashValidationRules = [new Rule { UrlContains = ".asmx", EnableAll = true }] });
        LocaleData? german = null;
        // Keeps the value that it has on events other than COMPLETE, so progress reports don't
        // overwrite the result.
        LocaleService.GetLocaleData((_, eventType, _, result, _) => german = eventType == ServiceEvent.COMPLETE ? (LocaleData?)result : german, "de-DE", null);
        run.WaitUntil(() => german is not null);
        Assert.Contains(german!.Strings!, text => text.LocaleString == "Weiter");
    }

    [Fact]
    public void A_bundle_that_is_being_prefetched_can_be_used()
    {
        using GameRun run = StartConfigured();
        ResourceManager.PrefetchBundle("RS_DATA/hubscreens", null, false, null);
        EngineObject? screen = null;
        // Requested without waiting for the prefetch, so that both want the same bundle at the
        // same time.
        ResourceManager.LoadAssetFromBundle("RS_DATA/hubscreens", "PfUiRewards", (_, _, _, asset, _) => screen = asset as EngineObject, typeof(SceneObject));
        run.WaitUntil(() => screen != null);
    }

    [Fact]
    public void A_file_can_be_loaded_again_after_a_failure()
    {
        using GameRun run = StartConfigured();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "Credits.xml", Times: 1));
        var events = new List<(ResourceLoadEvent, bool)>();
        ResourceManager.Load("RS_DATA/Credits.xml", OnCredits);
        // Two final events are expected, as progress is left out: the error without a text, then
        // the success with one.
        run.WaitUntil(() => events.Count == 2);
        Assert.Equal([(ResourceLoadEvent.ERROR, false), (ResourceLoadEvent.COMPLETE, true)], events);

        void OnCredits(string url, ResourceLoadEvent eventType, float progress, object? text, object? userData)
        {
            if (eventType != ResourceLoadEvent.PROGRESS)
            {
                events.Add((eventType, text is string));
            }
            if (eventType == ResourceLoadEvent.ERROR)
            {
                // Loads again from within the handler, at a moment when the failed load may not
                // have been cleaned up yet. The failed entry must not be handed out again.
                ResourceManager.Load(url, OnCredits);
            }
        }
    }

    [Fact]
    public void A_transfer_unloaded_by_its_own_handler_ends_once()
    {
        using GameRun run = StartConfigured();
        var events = new List<WWWAsyncEvent>();
        WWWAsync.Load("RS_DATA/Credits.xml", ResourceType.XML, (eventType, transfer) =>
        {
            events.Add(eventType);
            // Unloads the transfer while it is still reporting its end. The second of waiting
            // below would reveal an event that is reported twice.
            WWWAsync.Unload(transfer.pURL);
        });
        run.WaitUntil(() => events.Count > 0);
        run.Hand.Wait(1f);
        Assert.Equal([WWWAsyncEvent.COMPLETE], events);
    }

    [Fact]
    public void The_previous_scene_is_known_during_a_change_of_scenes()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => ResourceManager.pIsTransition && run.Game.Scenes.Active.Name == "Transition");
        // While the transition scene is active, the current level is still the old one; it changes
        // to Login when the new scene is ready, and the last level remains Startup.
        Assert.Equal(("Startup", "Startup"), (ResourceManager.pLastLevel, ResourceManager.pCurrentLevel));
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal(("Startup", "Login"), (ResourceManager.pLastLevel, ResourceManager.pCurrentLevel));
        Assert.Contains("Login", ((TextAsset)ResourceManager.LoadAssetFromResources("SceneList")!).Text);
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    public void The_first_download_continues_after_a_failure(FaultKind kind)
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Backend.Faults.Add(new Fault(kind, "data/"));
        run.Tap("TapToStart");
        run.WaitUntil(() => PrefetchManager.pError, seconds: 200f);
        // Long enough for everything that watches the connection to react.
        run.Hand.Wait(20f);
        run.SaveScreenshot("trouble-" + kind);
        // One message may be open, however many parts of the game have noticed the failure, and no
        // error handler on top of it.
        Assert.Equal((1, 0), (Finder.AllOfType<UIGenericDB>().Count(), Finder.AllOfType<UIErrorHandler>().Count()));
        run.Backend.Faults.Clear();
        // Gives the game up to five taps, 3 seconds apart, to leave the title. If none of the
        // buttons exists, the round just waits.
        for (int taps = 0; taps < 5 && run.Game.Scenes.Active.Name == "Login"; taps++)
        {
            // Closes the message in front first.
            if (new[] { "OKBtn", "OK", "TapToStart" }.FirstOrDefault(name => Finder.ByName(name) != null) is { } button)
            {
                run.Tap(button);
            }
            run.Hand.Wait(3f);
        }
        run.WaitUntil(() => run.IsSceneReady("Hub"));
    }

    [Fact]
    public void A_short_loss_of_connection_starts_no_download()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        // A download that was started by the return of the connection would run into this fault
        // and not end up waiting for the start.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/hubscreens"));
        Utilities.ConnectedToInternet = false;
        run.Hand.Wait(0.3f);
        Assert.Equal(PrefetchState.WAIT, PrefetchManager.pInstance!.pPrefetchState);
        Utilities.ConnectedToInternet = true;
        run.Hand.Wait(2f);
        // After the interruption, the download has to wait for the player's tap again, as it does
        // at the title.
        Assert.Equal(PrefetchState.WAIT_FOR_START, PrefetchManager.pInstance.pPrefetchState);
        run.Backend.Faults.Clear();
        run.Tap("TapToStart");
        run.WaitUntil(() => run.IsSceneReady("Hub"));
    }

    /// <summary>
    /// Returns a run whose product configuration is ready, which requests need. The caller owns it
    /// and has to dispose it.
    /// </summary>
    private static GameRun StartConfigured(ProductRules? rules = null)
    {
        var run = new GameRun(rules);
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        return run;
    }
}
