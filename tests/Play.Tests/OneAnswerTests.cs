/*
 * Sends loads and service calls of many kinds at once while the backend has a fault, and checks
 * that each gets exactly one final answer. Prepare must run before the fault is added, because it
 * waits for answers itself. StartAll then registers each request under its own name in the shared
 * answers dictionary, and the callbacks made by Count raise the number there. The test waits until
 * no number is 0, then a little longer, and reports each name whose number isn't 1.
 */
using Backend.Faults;

namespace Play.Tests;

/// <summary>Whoever starts a load or a call hears of its end once, whatever the server does.</summary>
public sealed class OneAnswerTests
{
    private readonly Dictionary<string, int> answers = [];

    /// <summary>
    /// The matrix pairs each FaultKind with false and true, so each fault is tested with and
    /// without the lists of bundles.
    /// </summary>
    public static TheoryData<FaultKind, bool> Troubles { get; } = new MatrixTheoryData<FaultKind, bool>(Enum.GetValues<FaultKind>(), [false, true]);

    [Theory]
    [MemberData(nameof(Troubles))]
    public void Every_load_and_call_is_answered_once(FaultKind fault, bool hasManifests)
    {
        using var run = new GameRun();
        Prepare(run, hasManifests);
        run.Backend.Faults.Add(new Fault(fault));
        StartAll();
        // Ends as soon as no count is 0, and after 100 waits of 3 seconds at the latest, so that a
        // request without an answer fails below instead of hanging the test.
        for (int waited = 0; answers.ContainsValue(0) && waited < 100; waited++)
        {
            run.Hand.Wait(3f);
        }
        // Gives a second answer to the same request time to arrive; the loop above stops at the
        // first ones.
        run.Hand.Wait(10f);
        Assert.Equal([], answers.Where(static answer => answer.Value != 1).Select(static answer => $"{answer.Key}: {answer.Value}"));
    }

    /// <summary>The services' rules are there, without which no call is sent, and the lists of bundles if wanted.</summary>
    private static void Prepare(GameRun run, bool hasManifests)
    {
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        GameDataConfig.Init();
        bool isCalled = false;
        // The callback may also report steps that aren't final, so the result is gathered with |=
        // and stays true once set.
        WebService.IsValidApiToken((_, what, _, _, _) => isCalled |= what.IsFinal(), null);
        // Starts as true if no lists are wanted, so that the wait below doesn't depend on them.
        bool isListed = !hasManifests;
        if (hasManifests)
        {
            ResourceManager.LoadManifests(success => isListed = success);
        }
        run.PlayUntil(() => isCalled && isListed && GameDataConfig.pIsReady, "rules and lists");
    }

    private void StartAll()
    {
        ResourceManager.Load("RS_DATA/Credits.xml", Await("a file"));
        ResourceManager.Load("RS_DATA/Credits.xml", Await("the same file again"));
        ResourceManager.Load("RS_DATA/Missing.png", Await("a picture"));
        ResourceManager.Load("RS_DATA/Missing.ogg", Await("a sound"));
        ResourceManager.Load("RS_DATA/Missing.strange", Await("a file of an unknown kind"));
        ResourceManager.Load("", Await("nothing"));
        ResourceManager.Load("RS_DATA/pfuicredits", Await("a bundle"));
        ResourceManager.LoadAssetFromBundle("RS_DATA/pfuicredits/PfUiCredits", Await("an asset"), typeof(SceneObject));
        ResourceManager.LoadAssetFromBundle("RS_DATA/pfuicredits/Missing", Await("an asset that is not there"), typeof(SceneObject));
        ResourceManager.LoadAssetFromBundle("RS_DATA/pfuicredits", Await("an asset without a name"), typeof(SceneObject));
        ResourceManager.PrefetchBundle("RS_DATA/hubscreens", Await("a prefetch"), false, null);
        ResourceManager.PrefetchBundle("RS_DATA/hubscreens", Await("the same prefetch again"), false, null);
        ResourceManager.PreloadLevel("Hub", Await("a scene"));
        ResourceManager.PreloadLevel("Hub", Await("the same scene again"));
        Action<bool> list = Count("a list of bundles");
        new AssetLoader().Load(["RS_DATA/pfuigamesettings", "RS_DATA/missing"], null, (_, what, _, _) => list(what.IsFinal()));
        Action<bool> table = Count("a table and its bundles");
        new TableLoader(() => table(true)).LoadMainTable("RS_DATA/Table.xml", "Main");
        Action<bool> call = Count("a call");
        WebService.IsValidApiToken((_, what, _, _, _) => call(what.IsFinal()), null);
        Action<bool> question = Count("a call in JSON");
        ContentService.GetUserQuestions(new UserQuestionRequest(), (_, what, _, _, _) => question(what.IsFinal()), null);
    }

    private ResourceEventHandler Await(string load)
    {
        Action<bool> count = Count(load);
        return (_, what, _, _, _) => count(what.IsFinal());
    }

    private Action<bool> Count(string what)
    {
        // Add throws if a name is used twice, so two requests can't share a count.
        answers.Add(what, 0);
        // Progress adds 0 and a final event adds 1, so a request that ends twice shows up as 2.
        return isFinal => answers[what] += isFinal ? 1 : 0;
    }

    private sealed class TableLoader(Action onEnd) : BundleLoader
    {
        protected override void OnAllBundlesLoaded() => onEnd();
    }
}
