namespace Engine.Tests.Objects;

public sealed class ObjectTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];

    public ObjectTests()
    {
        Witness.Seen.Clear();
        EngineLog.Written += log.Add;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_tree_comes_to_life_parents_first_and_all_creation_hooks_before_the_enable_hooks()
    {
        (SceneObject root, _, _) = Tree(isActive: false);
        Assert.Equal("", Witness.Told());
        root.IsActive = true;
        Assert.Equal("a:created b:created c:created a:enabled b:enabled c:enabled", Witness.Told());
        game.Step(0.1f);
        Assert.Equal("a:started b:started c:started a:frame b:frame c:frame a:late b:late c:late", Witness.Told());
        root.IsActive = false;
        root.IsActive = true;
        game.Step(0.1f);
        Assert.Equal("a:disabled b:disabled c:disabled a:enabled b:enabled c:enabled a:frame b:frame c:frame a:late b:late c:late", Witness.Told());
    }

    [Fact]
    public void None_is_missed_when_a_hook_removes_objects_of_the_tree_that_comes_to_life()
    {
        (SceneObject root, SceneObject b, SceneObject c) = Tree(isActive: false);
        b.Get<Witness>()!.On = hook => EngineObject.Destroy(hook == "created" ? b : null);
        root.IsActive = true;
        Assert.Equal("a:created b:created c:created a:enabled c:enabled", Witness.Told());
        Assert.Equal(c.Transform, Assert.Single(root.Transform));
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_and_reads_itself_in_its_last_hooks()
    {
        (SceneObject root, SceneObject b, SceneObject c) = Tree(isActive: true);
        game.Step(0.1f);
        Witness.Told();
        Witness witness = b.Get<Witness>()!;
        string read = "";
        witness.On = _ => read += $"{witness.Get<Witness>()!.Name}{witness.GetAbove<Witness>()!.Name}{b.Transform.Parent!.Name}{witness.Transform.Position.X} ";
        b.Transform.Position = new Vector3(7f, 0f, 0f);
        EngineObject.Destroy(b);
        Assert.False(b.ActiveInHierarchy);
        Assert.All(new EngineObject[] { b, witness, b.Transform }, static gone => Assert.True(gone == null && EngineObject.IsGone(gone)));
        Assert.Null(Finder.ByName("b"));
        Assert.Equal([root.Get<Witness>()!, c.Get<Witness>()!], root.GetAllBelow<Witness>());
        Assert.Equal([root.Get<Witness>()!, c.Get<Witness>()!], Finder.AllOfType<Witness>());
        game.Step(0.1f);
        Assert.Equal("a:frame c:frame a:late c:late b:disabled b:destroyed", Witness.Told());
        Assert.Equal("bba7 bba7 ", read);
        EngineObject.DestroyNow(root);
        Assert.Equal("a:disabled c:disabled a:destroyed c:destroyed", Witness.Told());
    }

    [Fact]
    public void Destroying_one_component_leaves_the_object()
    {
        (SceneObject root, _, _) = Tree(isActive: true);
        Witness second = root.Add<Witness>();
        Witness.Told();
        EngineObject.Destroy(root.Get<Witness>());
        Assert.Same(second, root.Get<Witness>());
        game.Step(0.1f);
        Assert.Equal(2, root.Components.Count);
        Assert.EndsWith("a:disabled a:destroyed", Witness.Told());
        EngineObject.Destroy(root.Transform);
        Assert.True(root != null && root.Transform != null);
    }

    [Fact]
    public void What_late_hooks_create_starts_before_it_is_drawn()
    {
        (SceneObject root, _, _) = Tree(isActive: true);
        root.Get<Witness>()!.On = hook =>
        {
            if (hook == "late" && Finder.ByName("new") == null)
            {
                new SceneObject("new").Add<Witness>();
            }
        };
        game.Step(0.1f);
        Assert.EndsWith("new:created new:enabled b:late c:late new:started", Witness.Told());
    }

    [Fact]
    public void A_failure_in_a_hook_is_logged_and_the_frame_goes_on()
    {
        (SceneObject root, _, _) = Tree(isActive: true);
        root.Get<Witness>()!.On = hook => throw new InvalidOperationException("broken " + hook);
        game.Step(0.1f);
        Assert.EndsWith("a:late b:late c:late", Witness.Told());
        Assert.Equal(["started", "frame", "late"], log.Select(static e => e.Text.Split(' ')[^1]));
        Assert.All(log, entry => Assert.Same(root.Get<Witness>(), entry.About));
    }

    [Fact]
    public void A_moved_tree_keeps_its_place_and_goes_with_its_new_scene()
    {
        var kept = new SceneObject("kept");
        kept.Transform.LocalPosition = new Vector3(10f, 0f, 0f);
        kept.Transform.LocalEulerAngles = new Vector3(0f, 0f, 90f);
        kept.Transform.LocalScale = new Vector3(2f);
        game.Scenes.Keep(kept);
        (SceneObject root, SceneObject b, _) = Tree(isActive: true);
        b.Transform.LocalPosition = new Vector3(1f, 2f, 3f);
        root.Transform.SetParent(kept.Transform);
        Assert.True(Vector3.Distance(new Vector3(1f, 2f, 3f), b.Transform.Position) < 1e-4f);
        Assert.True(Vector3.Distance(new Vector3(0f, 5f, 0f), root.Transform.LocalPosition) < 1e-4f);
        Assert.Same(game.Scenes.Kept, b.Scene);
        b.Transform.SetParent(null, keepWorldPlacement: false);
        Assert.Contains(b.Transform, game.Scenes.Kept.RootObjects);
        Assert.Equal(new Vector3(1f, 2f, 3f), b.Transform.Position);
        root.Transform.SetParent(root.Transform.ChildAt(0));
        Assert.Same(kept.Transform, root.Transform.Parent);
        Assert.Contains("which is part of it", Assert.Single(log).Text);
    }

    [Fact]
    public void Moving_below_an_inactive_object_rests_the_tree()
    {
        (SceneObject root, SceneObject b, _) = Tree(isActive: true);
        var other = new SceneObject("other") { IsActive = false };
        Witness.Told();
        b.Transform.SetParent(other.Transform);
        Assert.Equal("b:disabled", Witness.Told());
        Assert.Null(Finder.ByName("other/b"));
        Assert.Equal([b.Get<Witness>()!], other.GetAllBelow<Witness>(includeInactive: true));
        b.Transform.SetParent(root.Transform);
        Assert.Equal("b:enabled", Witness.Told());
        Assert.Same(b, Finder.ByName("a/b"));
    }

    [Fact]
    public void What_was_never_active_is_found_among_all()
    {
        Tree(isActive: false);
        Assert.Empty(Finder.AllOfType<Witness>());
        Assert.Equal(["a", "b", "c"], Finder.AllOfType<Witness>(includeInactive: true).Select(static w => w.Name));
        Assert.Equal("a", Finder.OfType<Witness>(includeInactive: true)!.Name);
    }

    [Fact]
    public void A_component_gets_what_it_requires()
    {
        var owner = new SceneObject("pair");
        owner.Add<Needy>();
        Assert.Equal([typeof(Transform), typeof(Witness), typeof(Needy)], owner.Components.Select(static c => c.GetType()));
        Assert.True(owner.Get<Needy>()!.FoundIt);
    }

    [Fact]
    public void A_still_frame_allocates_nothing()
    {
        var root = new SceneObject("root");
        for (int i = 0; i < 100; i++)
        {
            new SceneObject("part", root.Transform).Add<Counter>();
        }
        root.Get<Transform>()!.GetBelow<Counter>()!.StartRoutine(Forever());
        Assert.Equal(0, Allocations.LeastOf(_ => game.Step(0.016f)));

        static System.Collections.IEnumerator Forever()
        {
            while (true)
            {
                yield return null;
            }
        }
    }

    private static (SceneObject Root, SceneObject First, SceneObject Second) Tree(bool isActive)
    {
        var root = new SceneObject("a") { IsActive = isActive };
        root.Add<Witness>();
        var first = new SceneObject("b", root.Transform);
        first.Add<Witness>();
        var second = new SceneObject("c", root.Transform);
        second.Add<Witness>();
        return (root, first, second);
    }

    [Requires(typeof(Witness))]
    private sealed class Needy : Component
    {
        public bool FoundIt { get; private set; }

        protected override void OnCreated() => FoundIt = Get<Witness>() != null;
    }

    private sealed class Counter : Component
    {
        private int frames;

        protected override void OnFrame() => frames++;

        protected override void OnLateFrame() => frames++;
    }
}
