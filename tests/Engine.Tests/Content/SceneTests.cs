namespace Engine.Tests.Content;

public sealed class SceneTests : IDisposable
{
    private static readonly List<string> Seen = [];

    private readonly Runtime game = new(new RuntimeOptions());

    public SceneTests()
    {
        Seen.Clear();
        game.Assets.Types.Add(typeof(Guest).Assembly);
        _ = new AssetSet(new TextSource(
            ("scenes/Inn.scene.xml", "<Scene><Object name='Door'><Guest/></Object><Object name='Hall'><Guest/><Object name='Table'><Guest/></Object></Object></Scene>"),
            ("scenes/Yard.scene.xml", "<Scene><Object name='Well'><Guest _Friend='#Well'/></Object></Scene>"),
            ("scenes/Broken.scene.xml", "<Scene><Object name='Well'><Guest _Friend='#Wall'/></Object></Scene>")), game.Assets);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_new_scene_comes_to_life_after_the_last_hooks_of_the_old_one()
    {
        game.Scenes.Load("yard");
        game.Step(0.1f);
        game.Scenes.Keep(SceneObject("Kept"));
        Seen.Clear();

        game.Scenes.Load("Inn");
        Assert.Empty(Seen);
        game.Step(0.1f);

        Assert.Equal(
            ["disabled Well", "destroyed Well", "created Door", "created Hall", "created Table", "enabled Door", "enabled Hall", "enabled Table", "loaded Inn", "started Door"],
            Seen.Take(10));
        Assert.Equal("Inn", game.Scenes.Active.Name);
        Assert.Equal(["Door", "Hall"], game.Scenes.Active.RootObjects.Select(r => r.Name));
        Assert.NotNull(Finder.ByName("Kept"));
        Assert.Null(Finder.ByName("Well"));
        Assert.Equal(0f, game.Time.SinceSceneLoaded);
    }

    [Fact]
    public void A_scene_can_be_added_over_frames_and_held_back()
    {
        game.Scenes.Load("Inn");
        game.Step(0.1f);
        SceneLoad load = game.Scenes.LoadLater("Yard", additive: true);
        load.MayActivate = false;
        game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(5));
        game.Step(0.1f);
        game.Step(0.1f);
        Assert.Equal((false, 0.9f), (load.IsDone, load.Progress));

        load.MayActivate = true;
        game.Step(0.1f);

        Assert.Equal((true, 1f), (load.IsDone, load.Progress));
        Assert.NotNull(Finder.ByName("Well"));
        Assert.NotNull(Finder.ByName("Hall/Table"));
        Assert.Equal("Inn", game.Scenes.Active.Name);
    }

    [Fact]
    public void A_scene_that_is_unknown_or_faulty_leaves_the_game_where_it_is()
    {
        List<string> log = [];
        EngineLog.Written += entry => log.Add(entry.Text);
        game.Scenes.Load("Inn");
        game.Step(0.1f);

        Assert.Contains("Did you mean \"Yard\"?", Assert.Throws<ArgumentException>(() => game.Scenes.Load("Yards")).Message);
        game.Scenes.Load("Broken");
        game.Step(0.1f);

        Assert.Contains("Broken.scene.xml, line 1", Assert.Single(log));
        Assert.NotNull(Finder.ByName("Door"));
    }

    private static SceneObject SceneObject(string name) => new(name);

    public sealed class Guest : Component
    {
        public SceneObject? _Friend;

        protected override void OnCreated() => Seen.Add("created " + Name);

        protected override void OnEnabled() => Seen.Add("enabled " + Name);

        protected override void OnStarted() => Seen.Add("started " + Name);

        protected override void OnDisabled() => Seen.Add("disabled " + Name);

        protected override void OnDestroyed() => Seen.Add("destroyed " + Name);

        protected override void OnSceneLoaded(string sceneName)
        {
            if (Name == "Door")
            {
                Seen.Add("loaded " + sceneName);
            }
        }
    }
}
