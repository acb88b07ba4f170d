/*
 * Puts faults into the backend of a `GameRun` and checks that the game recovers from them or
 * reports them just once. The service and file tests begin with `Configured`, which loads the
 * product configuration but no scene, and then call the services or loaders directly. Their
 * callbacks collect events in lists, on which the waits and assertions rest. The tests about
 * scenes, the download and the connection start from the Startup scene instead, and the latter two
 * go on until the Hub is ready. A fault has to be added before the request it is meant for.
 */
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Services and files that fail, come late or are asked for twice.</summary>
public sealed class ServiceTroubleTests
{
    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    public void Posts_wait_for_the_rules_until_the_player_tries_again(FaultKind kind)
    {
        using GameRun run = Configured();
        // Only the first request for the rules fails, so the one that follows the tap on the
        // button gets through.
        run.Backend.Faults.Add(new Fault(kind, "GetRules", Times: 1));
        var answers = new List<ServiceEvent>();
        WebService.IsValidApiToken((_, what, _, _, _) => answers.Add(what), null);
        run.PlayUntil(() => UIErrorHandler.pInstance != null, "the error dialog");
        // A second with the dialog open shows that the post is held back: neither an answer nor an
        // error has reached its caller.
        run.Hand.Wait(1f);
        Assert.Empty(answers);
        run.Tap("OKBtn");
        run.PlayUntil(() => answers.Contains(ServiceEvent.COMPLETE), "the answer");
    }

    [Fact]
    public void A_call_without_an_answer_is_sent_again()
    {
        using GameRun run = Configured();
        // The rules are loaded beforehand, so that the fault below meets the call itself and not
        // the wait for them.
        GameDataConfig.Init();
        run.PlayUntil(() => GameDataConfig.pIsReady, "the rules for errors");
        var answers = new List<ServiceEvent>();
        WebService.IsValidApiToken((_, what, _, _, _) => answers.Add(what), null);
        run.PlayUntil(() => answers.Contains(ServiceEvent.COMPLETE), "the first answer");
        // Without this, the COMPLETE of the first call would end the wait for the second at once.
        answers.Clear();
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, WebService.IS_VALID_API_TOKEN, Times: 1));
        WebService.IsValidApiToken((_, what, _, _, _) => answers.Add(what), null);
        run.PlayUntil(() => answers.Contains(ServiceEvent.COMPLETE), "the answer to the second call");
        // The repetition stays hidden from the caller, who hears of the success but of no error in
        // between.
        Assert.DoesNotContain(ServiceEvent.ERROR, answers);
    }

    /// <summary>They are heard at the third try, and from then on at the first.</summary>
    [Fact]
    public void Services_that_have_become_slow_are_waited_for()
    {
        using GameRun run = Configured();
        GameDataConfig.Init();
        run.PlayUntil(() => GameDataConfig.pIsReady, "the rules for errors");
        run.SignIn();
        run.PlayUntil(static () => UserInfo.pIsReady, "the player");
        run.Backend.Faults.Add(new Fault(FaultKind.Late, ".asmx", Seconds: 15));
        // The answers take 15 seconds. The first call may use 40, since its early tries are given
        // up before the answer is there. The second gets 16, which is enough only if its first try
        // is already waited for: a try given up and sent again would need another 15.
        foreach (float longest in (float[])[40f, 16f])
        {
            var answers = new List<ServiceEvent>();
            CurrencyService.GetUserGameCurrency(UserInfo.pInstance!.UserID, (_, what, _, _, _) => answers.Add(what), null);
            run.PlayUntil(() => answers.Contains(ServiceEvent.COMPLETE), "the late answer", longest);
        }
    }

    [Fact]
    public void Signed_answers_are_accepted()
    {
        using GameRun run = Configured(new ProductRules { ResponseHashValidationRules = [new Rule { UrlContains = ".asmx", EnableAll = true }] });
        LocaleData? german = null;
        // Events other than COMPLETE keep the value as it is, so the wait ends only with texts
        // that have passed the check set up by the rule above.
        LocaleService.GetLocaleData((_, what, _, result, _) => german = what == ServiceEvent.COMPLETE ? (LocaleData?)result : german, "de-DE", null);
        run.PlayUntil(() => german is not null, "the texts");
        Assert.Contains(german!.Strings!, text => text.LocaleString == "Weiter");
    }

    [Fact]
    public void A_bundle_that_is_being_prefetched_can_be_used()
    {
        using GameRun run = Configured();
        ResourceManager.PrefetchBundle("RS_DATA/hubscreens", null, false, null);
        EngineObject? screen = null;
        // Asked for in the same frame as the prefetch, so the bundle is still on its way and the
        // request has to join that transfer.
        ResourceManager.LoadAssetFromBundle("RS_DATA/hubscreens", "PfUiRewards", (_, _, _, asset, _) => screen = asset as EngineObject, typeof(SceneObject));
        run.PlayUntil(() => screen != null, "the screen");
    }

    [Fact]
    public void Asking_again_after_a_failure_loads_again()
    {
        using GameRun run = Configured();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "Credits.xml", Times: 1));
        var events = new List<(ResourceLoadEvent, bool)>();
        // The fault holds for one request. The first load thus gives (ERROR, false), as there is
        // no text, and the second, begun by the handler, gives (COMPLETE, true).
        ResourceManager.Load("RS_DATA/Credits.xml", OnCredits);
        run.PlayUntil(() => events.Count == 2, "the file");
        Assert.Equal([(ResourceLoadEvent.ERROR, false), (ResourceLoadEvent.COMPLETE, true)], events);

        // Loads again from within the error callback, so the failed request must no longer stand
        // in the way at that moment. Progress is left out because the wait counts exactly two
        // events.
        void OnCredits(string url, ResourceLoadEvent what, float progress, object? text, object? userData)
        {
            if (what != ResourceLoadEvent.PROGRESS)
            {
                events.Add((what, text is string));
            }
            if (what == ResourceLoadEvent.ERROR)
            {
                ResourceManager.Load(url, OnCredits);
            }
        }
    }

    [Fact]
    public void A_transfer_that_its_own_handler_gives_up_ends_once()
    {
        using GameRun run = Configured();
        var events = new List<WWWAsyncEvent>();
        // The handler unloads the transfer while it is being told of its end. The extra second
        // below would bring to light a second event caused by that.
        WWWAsync.Load("RS_DATA/Credits.xml", ResourceType.XML, (what, transfer) =>
        {
            events.Add(what);
            WWWAsync.Unload(transfer.pURL);
        });
        run.PlayUntil(() => events.Count > 0, "the file");
        run.Hand.Wait(1f);
        Assert.Equal([WWWAsyncEvent.COMPLETE], events);
    }

    [Fact]
    public void The_scene_that_is_left_is_known_while_scenes_change()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => ResourceManager.pIsTransition && run.Game.Scenes.Active.Name == "Transition", "the change of scenes");
        // Halfway through the change the current level is still the one being left, so both names
        // agree. Only when Login is ready do they differ, and Transition shows up in neither.
        Assert.Equal(("Startup", "Startup"), (ResourceManager.pLastLevel, ResourceManager.pCurrentLevel));
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Equal(("Startup", "Login"), (ResourceManager.pLastLevel, ResourceManager.pCurrentLevel));
        Assert.Contains("Login", ((TextAsset)ResourceManager.LoadAssetFromResources("SceneList")!).Text);
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    public void The_download_before_the_game_goes_on_after_a_failure(FaultKind kind)
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        // Without `Times` the fault lasts until the faults are cleared, so repeated tries of the
        // download fail too.
        run.Backend.Faults.Add(new Fault(kind, "data/"));
        run.Tap("TapToStart");
        run.PlayUntil(() => PrefetchManager.pError, "the failure", seconds: 200f);
        // Long enough for everybody who watches the connection.
        run.Hand.Wait(20f);
        run.Show("trouble-" + kind);
        // One dialog for the failed download and no error handler besides: those who watch the
        // connection must not add a second message.
        Assert.Equal((1, 0), (Finder.AllOfType<UIGenericDB>().Count(), Finder.AllOfType<UIErrorHandler>().Count()));
        run.Backend.Faults.Clear();
        // Each round taps the first button found, with those of dialogs before the title, which a
        // dialog would cover. If none is there, the round only waits. Five rounds are the limit,
        // and leaving Login ends the loop early.
        for (int taps = 0; taps < 5 && run.Game.Scenes.Active.Name == "Login"; taps++)
        {
            // What lies on top comes first.
            if (new[] { "OKBtn", "OK", "TapToStart" }.FirstOrDefault(name => Finder.ByName(name) != null) is { } button)
            {
                run.Tap(button);
            }
            run.Hand.Wait(3f);
        }
        run.PlayUntil(() => run.IsSceneReady("Hub"), "the hub");
    }

    [Fact]
    public void A_connection_that_is_lost_for_a_moment_begins_no_download()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        // With this fault a download begun too early would fail, and the state would not be the
        // one expected below.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/hubscreens"));
        Utilities.ConnectedToInternet = false;
        run.Hand.Wait(0.3f);
        Assert.Equal(PrefetchState.WAIT, PrefetchManager.pInstance!.pPrefetchState);
        Utilities.ConnectedToInternet = true;
        run.Hand.Wait(2f);
        // Being online again leads only to readiness. The download itself waits for the tap on the
        // title.
        Assert.Equal(PrefetchState.WAIT_FOR_START, PrefetchManager.pInstance.pPrefetchState);
        run.Backend.Faults.Clear();
        run.Tap("TapToStart");
        run.PlayUntil(() => run.IsSceneReady("Hub"), "the hub");
    }

    /// <summary>
    /// Hands back a run whose product configuration is loaded, which the calls to services and
    /// files need. No scene is loaded, and the caller has to dispose the run.
    /// </summary>
    private static GameRun Configured(ProductRules? rules = null)
    {
        var run = new GameRun(rules);
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        return run;
    }
}
