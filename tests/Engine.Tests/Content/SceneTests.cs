/*
 * Checks how game.Scenes replaces, adds and refuses scenes, and in which order component hooks run
 * meanwhile. The constructor offers three small scene files to the runtime; the tests ask for a
 * scene and then call Step, which carries out the change. Guest components report their hooks to
 * the shared list HookCalls, and Surveyor keeps the ground height found in its own hook.
 */
namespace Engine.Tests.Content;

public sealed class SceneTests : IDisposable
{
    /// <summary>
    /// Static because the engine creates the Guest components, which have no reference to the test
    /// instance. The list outlives a test, so the constructor empties it.
    /// </summary>
    private static readonly List<string> HookCalls = [];

    private readonly Runtime game = new(new RuntimeOptions());

    public SceneTests()
    {
        HookCalls.Clear();
        // Registers this assembly's component types, so that the files can name Guest and Surveyor
        // as elements.
        game.Assets.Types.Add(typeof(Guest).Assembly);
        _ = new AssetSet(new MemorySource(
            ("scenes/Inn.scene.xml", """
                <Scene><Object name="Door"><Guest/></Object><Object name="Hall"><Guest/><Object name="Table"><Guest/></Object></Object></Scene>
                """),
            ("scenes/Yard.scene.xml", "<Scene><Object name='Well'><Guest _Friend='#Well'/></Object></Scene>"),
            ("scenes/Broken.scene.xml", "<Scene><Object name='Well'><Guest _Friend='#Wall'/></Object></Scene>")), game.Assets);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_new_scene_starts_after_the_last_hooks_of_the_old_one()
    {
        game.Scenes.Load("yard");
        game.Step(0.1f);
        game.Scenes.KeepOnSceneChange(new SceneObject("Kept"));
        // Forgets the hooks of Yard's own start, so that the list holds only the change of scene.
        HookCalls.Clear();

        game.Scenes.Load("Inn");
        // Load only asks for the change; no hook runs until the next Step.
        Assert.Empty(HookCalls);
        game.Step(0.1f);

        // Hooks run phase by phase over the new objects, not object by object: a hook that is
        // called on enabling can rely on all three having been created. Entries after the first
        // start are cut off.
        Assert.Equal(
            [
                "disabled Well", "destroyed Well",
                "created Door", "created Hall", "created Table",
                "enabled Door", "enabled Hall", "enabled Table",
                "loaded Inn", "started Door",
            ],
            HookCalls.Take(10));
        Assert.Equal("Inn", game.Scenes.Active.Name);
        Assert.Equal(["Door", "Hall"], game.Scenes.Active.RootObjects.Select(r => r.Name));
        Assert.NotNull(Finder.ByName("Kept"));
        Assert.Null(Finder.ByName("Well"));
        Assert.Equal(0f, game.Time.SinceSceneLoaded);
    }

    [Fact]
    public void A_scene_can_be_loaded_in_the_background_and_activated_later()
    {
        game.Scenes.Load("Inn");
        game.Step(0.1f);
        SceneLoad load = game.Scenes.LoadInBackground("Yard", additive: true);
        load.MayActivate = false;
        game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(5));
        game.Step(0.1f);
        game.Step(0.1f);
        // With its work finished but activation held back, the load stays at 0.9 over both steps.
        Assert.Equal((false, 0.9f), (load.IsDone, load.Progress));

        load.MayActivate = true;
        game.Step(0.1f);

        Assert.Equal((true, 1f), (load.IsDone, load.Progress));
        Assert.NotNull(Finder.ByName("Well"));
        Assert.NotNull(Finder.ByName("Hall/Table"));
        Assert.Equal("Inn", game.Scenes.Active.Name);
    }

    [Fact]
    public void An_unknown_or_faulty_scene_does_not_replace_the_current_one()
    {
        List<string> log = [];
        EngineLog.EntryWritten += entry => log.Add(entry.Text);
        game.Scenes.Load("Inn");
        game.Step(0.1f);

        // An unknown name fails in Load itself. Broken does exist, so its bad reference #Wall
        // comes to light only in Step, as a single log entry, and Inn stays.
        Assert.Contains("Did you mean \"Yard\"?", Assert.Throws<ArgumentException>(() => game.Scenes.Load("Yards")).Message);
        game.Scenes.Load("Broken");
        game.Step(0.1f);

        Assert.Contains("Broken.scene.xml, line 1", Assert.Single(log));
        Assert.NotNull(Finder.ByName("Door"));
    }

    /// <summary>The surveyor's hook runs when only the floor before it is enabled.</summary>
    [Fact]
    public void The_first_hooks_find_the_ground_of_the_new_scene()
    {
        _ = new AssetSet(new MemorySource(
            ("scenes/Low.scene.xml", "<Scene><Object name='Floor'><BoxCollider Size='9 1 9'/></Object></Scene>"),
            ("scenes/High.scene.xml", """
                <Scene>
                  <Object name="Floor" position="0 5 0"><BoxCollider Size="9 1 9"/></Object>
                  <Object name="Surveyor"><Surveyor/></Object>
                  <Object name="Roof" position="0 9 0"><BoxCollider Size="9 1 9"/></Object>
                </Scene>
                """)),
            game.Assets);
        game.Scenes.Load("Low");
        game.Step(0.1f);
        // A box 1 high around height 0 has its top at 0.5.
        Assert.Equal(0.5f, Surveyor.FindHeight(0f));
        game.Scenes.Load("High");
        game.Step(0.1f);
        // The hook found the new floor at 5 + 0.5; the old floor would have given 0.5. From height
        // 9 the roof's top at 9.5 is nearest, which shows that the roof is in place after the
        // step.
        Assert.Equal((5.5f, 9.5f), (Finder.ByName("Surveyor")!.Get<Surveyor>()!.FoundHeight, Surveyor.FindHeight(9f)));
    }

    public sealed class Surveyor : Component
    {
        public float FoundHeight;

        /// <summary>
        /// NaN means that no ground lies within 20, and it equals none of the expected heights.
        /// </summary>
        public static float FindHeight(float startHeight) =>
            NavGround.TryFindNearest(new Vector3(0f, startHeight, 0f), 20f, -1, out Vector3 nearest) ? nearest.Y : float.NaN;

        protected override void OnEnabled() => FoundHeight = FindHeight(0f);
    }

    public sealed class Guest : Component
    {
        public SceneObject? _Friend;

        protected override void OnCreated() => HookCalls.Add("created " + Name);

        protected override void OnEnabled() => HookCalls.Add("enabled " + Name);

        protected override void OnStarted() => HookCalls.Add("started " + Name);

        protected override void OnDisabled() => HookCalls.Add("disabled " + Name);

        protected override void OnDestroyed() => HookCalls.Add("destroyed " + Name);

        protected override void OnSceneLoaded(string sceneName)
        {
            // Only Door records this hook, which keeps the list to one entry per scene that is
            // loaded.
            if (Name == "Door")
            {
                HookCalls.Add("loaded " + sceneName);
            }
        }
    }
}
