namespace Engine.Tests.Objects;

public sealed class ObjectTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];

    public ObjectTests()
    {
        Witness.Calls.Clear();
        EngineLog.EntryWritten += log.Add;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Hooks_run_parents_first_and_creation_hooks_before_enable_hooks()
    {
        (SceneObject root, _, _) = Tree(isActive: false);
        Assert.Equal("", Witness.TakeCalls());
        root.IsActive = true;
        Assert.Equal("a:created b:created c:created a:enabled b:enabled c:enabled", Witness.TakeCalls());
        game.Step(0.1f);
        Assert.Equal("a:started b:started c:started a:frame b:frame c:frame a:late b:late c:late", Witness.TakeCalls());
        root.IsActive = false;
        root.IsActive = true;
        game.Step(0.1f);
        Assert.Equal("a:disabled b:disabled c:disabled a:enabled b:enabled c:enabled a:frame b:frame c:frame a:late b:late c:late", Witness.TakeCalls());
    }

    [Fact]
    public void The_other_hooks_still_run_if_one_destroys_part_of_the_tree()
    {
        (SceneObject root, SceneObject b, SceneObject c) = Tree(isActive: false);
        b.Get<Witness>()!.On = hook => EngineObject.Destroy(hook == "created" ? b : null);
        root.IsActive = true;
        Assert.Equal("a:created b:created c:created a:enabled c:enabled", Witness.TakeCalls());
        Assert.Equal(c.Transform, Assert.Single(root.Transform));
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_but_readable_in_its_last_hooks()
    {
        (SceneObject root, SceneObject b, SceneObject c) = Tree(isActive: true);
        game.Step(0.1f);
        Witness.TakeCalls();
        Witness witness = b.Get<Witness>()!;
        string readValues = "";
        witness.On = _ => readValues += $"{witness.Get<Witness>()!.Name}{witness.GetAbove<Witness>()!.Name}{b.Transform.Parent!.Name}{witness.Transform.Position.X} ";
        b.Transform.Position = new Vector3(7f, 0f, 0f);
        EngineObject.Destroy(b);
        Assert.False(b.ActiveInHierarchy);
        Assert.All(new EngineObject[] { b, witness, b.Transform }, static gone => Assert.True(gone == null && EngineObject.IsNullOrDestroyed(gone)));
        Assert.Null(Finder.ByName("b"));
        Assert.Equal([root.Get<Witness>()!, c.Get<Witness>()!], root.GetAllBelow<Witness>());
        Assert.Equal([root.Get<Witness>()!, c.Get<Witness>()!], Finder.AllOfType<Witness>());
        game.Step(0.1f);
        Assert.Equal("a:frame c:frame a:late c:late b:disabled b:destroyed", Witness.TakeCalls());
        Assert.Equal("bba7 bba7 ", readValues);
        EngineObject.DestroyNow(root);
        Assert.Equal("a:disabled c:disabled a:destroyed c:destroyed", Witness.TakeCalls());
    }

    [Fact]
    public void Destroying_one_component_leaves_the_object()
    {
        (SceneObject root, _, _) = Tree(isActive: true);
        Witness second = root.Add<Witness>();
        Witness.TakeCalls();
        EngineObject.Destroy(root.Get<Witness>());
        Assert.Same(second, root.Get<Witness>());
        game.Step(0.1f);
        Assert.Equal(2, root.Components.Count);
        Assert.EndsWith("a:disabled a:destroyed", Witness.TakeCalls());
        EngineObject.Destroy(root.Transform);
        Assert.True(root != null && root.Transform != null);
    }

    [Fact]
    public void Objects_created_in_late_hooks_start_before_they_are_drawn()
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
        Assert.EndsWith("new:created new:enabled b:late c:late new:started", Witness.TakeCalls());
    }

    [Fact]
    public void A_failure_in_a_hook_is_logged_and_the_frame_goes_on()
    {
        (SceneObject root, _, _) = Tree(isActive: true);
        root.Get<Witness>()!.On = hook => throw new InvalidOperationException("broken " + hook);
        game.Step(0.1f);
        Assert.EndsWith("a:late b:late c:late", Witness.TakeCalls());
        Assert.Equal(["started", "frame", "late"], log.Select(static e => e.Text.Split(' ')[^1]));
        Assert.All(log, entry => Assert.Same(root.Get<Witness>(), entry.About));
    }

    [Fact]
    public void A_tree_with_a_new_parent_keeps_its_position_and_changes_its_scene()
    {
        var keptObject = new SceneObject("kept");
        keptObject.Transform.LocalPosition = new Vector3(10f, 0f, 0f);
        keptObject.Transform.LocalEulerAngles = new Vector3(0f, 0f, 90f);
        keptObject.Transform.LocalScale = new Vector3(2f);
        game.Scenes.KeepOnSceneChange(keptObject);
        (SceneObject root, SceneObject b, _) = Tree(isActive: true);
        b.Transform.LocalPosition = new Vector3(1f, 2f, 3f);
        root.Transform.SetParent(keptObject.Transform);
        Assert.True(Vector3.Distance(new Vector3(1f, 2f, 3f), b.Transform.Position) < 1e-4f);
        Assert.True(Vector3.Distance(new Vector3(0f, 5f, 0f), root.Transform.LocalPosition) < 1e-4f);
        Assert.Same(game.Scenes.Kept, b.Scene);
        b.Transform.SetParent(null, keepWorldPlacement: false);
        Assert.Contains(b.Transform, game.Scenes.Kept.RootObjects);
        Assert.Equal(new Vector3(1f, 2f, 3f), b.Transform.Position);
        root.Transform.SetParent(root.Transform.ChildAt(0));
        Assert.Same(keptObject.Transform, root.Transform.Parent);
        Assert.Contains("which is part of it", Assert.Single(log).Text);
    }

    [Fact]
    public void Moving_a_tree_below_an_inactive_object_disables_it()
    {
        (SceneObject root, SceneObject b, _) = Tree(isActive: true);
        var other = new SceneObject("other") { IsActive = false };
        Witness.TakeCalls();
        b.Transform.SetParent(other.Transform);
        Assert.Equal("b:disabled", Witness.TakeCalls());
        Assert.Null(Finder.ByName("other/b"));
        Assert.Equal([b.Get<Witness>()!], other.GetAllBelow<Witness>(includeInactive: true));
        b.Transform.SetParent(root.Transform);
        Assert.Equal("b:enabled", Witness.TakeCalls());
        Assert.Same(b, Finder.ByName("a/b"));
    }

    [Fact]
    public void Objects_that_were_never_active_can_be_found()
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
