/*
 * Starts many kinds of loads and web calls while the server misbehaves, and checks that each
 * reports a final event exactly once. Prepare first loads what requests depend on, with a healthy
 * server. Then the fault is added, and StartRequests issues everything without waiting in between.
 * Each callback is wrapped by Count, directly or through CountEnd, and adds to finalEventCounts,
 * which the test reads at the end.
 */
using Backend.Faults;

namespace Play.Tests;

/// <summary>Every load and every request reports its end exactly once, whatever the server does.</summary>
public sealed class FinalEventTests
{
    /// <summary>
    /// Maps each request's description to the number of its final events so far. Zero means that it
    /// is still open.
    /// </summary>
    private readonly Dictionary<string, int> finalEventCounts = [];

    /// <summary>
    /// Combines each kind of fault with both manifest settings.
    /// </summary>
    public static TheoryData<FaultKind, bool> FaultCases { get; } = new MatrixTheoryData<FaultKind, bool>(Enum.GetValues<FaultKind>(), [false, true]);

    [Theory]
    [MemberData(nameof(FaultCases))]
    public void Every_load_and_request_calls_back_once(FaultKind fault, bool hasManifests)
    {
        using var run = new GameRun();
        Prepare(run, hasManifests);
        // Adding the fault before Prepare would disturb the configuration and rules that the
        // requests need.
        run.Backend.Faults.Add(new Fault(fault));
        StartRequests();
        // Waits at most 100 times 3 seconds, and stops as soon as no count is zero.
        for (int waited = 0; finalEventCounts.ContainsValue(0) && waited < 100; waited++)
        {
            run.Hand.Wait(3f);
        }
        // The extra time lets a surplus second event arrive, which the loop above would miss.
        run.Hand.Wait(10f);
        // Only wrong counts are listed, so a failure reads like "a sound: 0" or "a file: 2".
        Assert.Equal([], finalEventCounts.Where(static request => request.Value != 1).Select(static request => $"{request.Key}: {request.Value}"));
    }

    /// <summary>Loads the server's rules, without which no request is sent, and the bundle manifests if wanted.</summary>
    private static void Prepare(GameRun run, bool hasManifests)
    {
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        GameDataConfig.Init();
        bool hasRules = false;
        WebService.IsValidApiToken((_, serviceEvent, _, _, _) => hasRules |= serviceEvent.IsFinal(), null);
        // Without manifests the flag starts as true and doesn't hold up the wait below. With them,
        // only a successful load sets it.
        bool hasLoadedManifests = !hasManifests;
        if (hasManifests)
        {
            ResourceManager.LoadManifests(success => hasLoadedManifests = success);
        }
        run.WaitUntil(() => hasRules && hasLoadedManifests && GameDataConfig.pIsReady);
    }

    /// <summary>
    /// Repeated paths are requested while the first request may still be running, and each caller
    /// must still get its own final event.
    /// </summary>
    private void StartRequests()
    {
        ResourceManager.Load("RS_DATA/Credits.xml", CountEnd("a file"));
        ResourceManager.Load("RS_DATA/Credits.xml", CountEnd("the same file again"));
        ResourceManager.Load("RS_DATA/Missing.png", CountEnd("a picture"));
        ResourceManager.Load("RS_DATA/Missing.ogg", CountEnd("a sound"));
        ResourceManager.Load("RS_DATA/Missing.strange", CountEnd("a file of an unknown kind"));
        ResourceManager.Load("", CountEnd("nothing"));
        ResourceManager.Load("RS_DATA/pfuicredits", CountEnd("a bundle"));
        ResourceManager.LoadAssetFromBundle("RS_DATA/pfuicredits/PfUiCredits", CountEnd("an asset"), typeof(SceneObject));
        ResourceManager.LoadAssetFromBundle("RS_DATA/pfuicredits/Missing", CountEnd("an asset that is not there"), typeof(SceneObject));
        ResourceManager.LoadAssetFromBundle("RS_DATA/pfuicredits", CountEnd("an asset without a name"), typeof(SceneObject));
        ResourceManager.PrefetchBundle("RS_DATA/hubscreens", CountEnd("a prefetch"), false, null);
        ResourceManager.PrefetchBundle("RS_DATA/hubscreens", CountEnd("the same prefetch again"), false, null);
        ResourceManager.PreloadLevel("Hub", CountEnd("a scene"));
        ResourceManager.PreloadLevel("Hub", CountEnd("the same scene again"));
        Action<bool> countList = Count("a list of bundles");
        new AssetLoader().Load(["RS_DATA/pfuigamesettings", "RS_DATA/missing"], null, (_, loadEvent, _, _) => countList(loadEvent.IsFinal()));
        Action<bool> countTable = Count("a table and its bundles");
        // This loader has no event to examine, only an end, so each call counts as final.
        new TableLoader(() => countTable(true)).LoadMainTable("RS_DATA/Table.xml", "Main");
        Action<bool> countCall = Count("a call");
        WebService.IsValidApiToken((_, serviceEvent, _, _, _) => countCall(serviceEvent.IsFinal()), null);
        Action<bool> countJsonCall = Count("a call in JSON");
        ContentService.GetUserQuestions(new UserQuestionRequest(), (_, serviceEvent, _, _, _) => countJsonCall(serviceEvent.IsFinal()), null);
    }

    private ResourceEventHandler CountEnd(string load)
    {
        Action<bool> count = Count(load);
        return (_, loadEvent, _, _, _) => count(loadEvent.IsFinal());
    }

    /// <summary>
    /// The entry is made at once, so a request that never calls back stays visible as zero. Add
    /// throws if two requests share a description. Events that aren't final add nothing.
    /// </summary>
    private Action<bool> Count(string request)
    {
        finalEventCounts.Add(request, 0);
        return isFinal => finalEventCounts[request] += isFinal ? 1 : 0;
    }

    private sealed class TableLoader(Action onEnd) : BundleLoader
    {
        protected override void OnAllBundlesLoaded() => onEnd();
    }
}
