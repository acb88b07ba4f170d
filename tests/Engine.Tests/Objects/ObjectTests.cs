/*
 * Checks the life cycle of scene objects and their components: the order of hooks, destruction,
 * changes of parent and searches. Most tests build a small tree with AddTree, in which "a" has the
 * children "b" and "c", and each of them carries a HookRecorder. After an action or a game step,
 * TakeCalls returns the hooks that ran since the last call and empties the list, so each check
 * sees only new ones. Some tests set HookRan to act in the middle of a hook.
 */
namespace Engine.Tests.Objects;

public sealed class ObjectTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];

    public ObjectTests()
    {
        // The list is static and may still hold entries of the previous test.
        HookRecorder.Calls.Clear();
        EngineLog.EntryWritten += log.Add;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Hooks_run_parents_first_and_creation_hooks_before_enable_hooks()
    {
        (SceneObject root, _, _) = AddTree(isActive: false);
        Assert.Equal("", HookRecorder.TakeCalls());
        root.IsActive = true;
        Assert.Equal("a:created b:created c:created a:enabled b:enabled c:enabled", HookRecorder.TakeCalls());
        game.Step(0.1f);
        // Each phase goes through the whole tree before the next one begins.
        Assert.Equal("a:started b:started c:started a:frame b:frame c:frame a:late b:late c:late", HookRecorder.TakeCalls());
        root.IsActive = false;
        root.IsActive = true;
        game.Step(0.1f);
        // Creation and start hooks run once in a lifetime, so enabling the tree again doesn't
        // repeat them.
        Assert.Equal("a:disabled b:disabled c:disabled a:enabled b:enabled c:enabled a:frame b:frame c:frame a:late b:late c:late", HookRecorder.TakeCalls());
    }

    [Fact]
    public void The_other_hooks_still_run_if_one_destroys_part_of_the_tree()
    {
        (SceneObject root, SceneObject b, SceneObject c) = AddTree(isActive: false);
        // Destroy accepts null, which makes the callback do nothing for the other hooks. "b" never
        // gets its enable hook, while "c" still gets both.
        b.Get<HookRecorder>()!.HookRan = hook => EngineObject.Destroy(hook == "created" ? b : null);
        root.IsActive = true;
        Assert.Equal("a:created b:created c:created a:enabled c:enabled", HookRecorder.TakeCalls());
        Assert.Equal(c.Transform, Assert.Single(root.Transform));
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_but_readable_in_its_last_hooks()
    {
        (SceneObject root, SceneObject b, SceneObject c) = AddTree(isActive: true);
        game.Step(0.1f);
        HookRecorder.TakeCalls();
        HookRecorder recorder = b.Get<HookRecorder>()!;
        string readValues = "";
        recorder.HookRan = _ => readValues += string.Concat(
            recorder.Get<HookRecorder>()!.Name, recorder.GetAbove<HookRecorder>()!.Name, b.Transform.Parent!.Name, $"{recorder.Transform.Position.X} ");
        b.Transform.Position = new Vector3(7f, 0f, 0f);
        EngineObject.Destroy(b);
        Assert.False(b.ActiveInHierarchy);
        // Comparing with null gives true as soon as the object is destroyed, although the
        // reference still points to an instance.
        Assert.All(new EngineObject[] { b, recorder, b.Transform }, static gone => Assert.True(gone == null && EngineObject.IsNullOrDestroyed(gone)));
        Assert.Null(Finder.ByName("b"));
        Assert.Equal([root.Get<HookRecorder>()!, c.Get<HookRecorder>()!], root.GetAllBelow<HookRecorder>());
        Assert.Equal([root.Get<HookRecorder>()!, c.Get<HookRecorder>()!], Finder.AllOfType<HookRecorder>());
        game.Step(0.1f);
        // The last hooks of "b" wait for the end of the frame, but its frame and late hooks no
        // longer run.
        Assert.Equal("a:frame c:frame a:late c:late b:disabled b:destroyed", HookRecorder.TakeCalls());
        // One group for each of the two last hooks: own name, the nearest recorder above, which
        // includes the object itself, the parent's name and x = 7.
        Assert.Equal("bba7 bba7 ", readValues);
        // DestroyNow doesn't wait for a step. The whole tree is disabled first and destroyed after
        // that.
        EngineObject.DestroyNow(root);
        Assert.Equal("a:disabled c:disabled a:destroyed c:destroyed", HookRecorder.TakeCalls());
    }

    [Fact]
    public void Destroying_one_component_leaves_the_object()
    {
        (SceneObject root, _, _) = AddTree(isActive: true);
        HookRecorder second = root.Add<HookRecorder>();
        HookRecorder.TakeCalls();
        EngineObject.Destroy(root.Get<HookRecorder>());
        Assert.Same(second, root.Get<HookRecorder>());
        game.Step(0.1f);
        // What is left is the Transform and the second recorder.
        Assert.Equal(2, root.Components.Count);
        Assert.EndsWith("a:disabled a:destroyed", HookRecorder.TakeCalls());
        // An object can't exist without its Transform, so this call has no effect.
        EngineObject.Destroy(root.Transform);
        Assert.True(root != null && root.Transform != null);
    }

    [Fact]
    public void Objects_created_in_late_hooks_start_before_they_are_drawn()
    {
        (SceneObject root, _, _) = AddTree(isActive: true);
        root.Get<HookRecorder>()!.HookRan = hook =>
        {
            // The search by name keeps the callback from adding a second object if it runs again.
            if (hook == "late" && Finder.ByName("new") == null)
            {
                new SceneObject("new").Add<HookRecorder>();
            }
        };
        game.Step(0.1f);
        // The new object starts after the last late hook of the same step. It gets no frame hook
        // there, as that phase is over.
        Assert.EndsWith("new:created new:enabled b:late c:late new:started", HookRecorder.TakeCalls());
    }

    [Fact]
    public void An_exception_in_a_hook_is_logged_and_the_frame_continues()
    {
        (SceneObject root, _, _) = AddTree(isActive: true);
        root.Get<HookRecorder>()!.HookRan = hook => throw new InvalidOperationException("broken " + hook);
        game.Step(0.1f);
        Assert.EndsWith("a:late b:late c:late", HookRecorder.TakeCalls());
        // The thrown message ends with the name of the hook, so the last word of each entry tells
        // which one failed.
        Assert.Equal(["started", "frame", "late"], log.Select(static e => e.Text.Split(' ')[^1]));
        Assert.All(log, entry => Assert.Same(root.Get<HookRecorder>(), entry.About));
    }

    [Fact]
    public void A_tree_with_a_new_parent_keeps_its_position_and_changes_its_scene()
    {
        var keptObject = new SceneObject("kept");
        keptObject.Transform.LocalPosition = new Vector3(10f, 0f, 0f);
        keptObject.Transform.LocalEulerAngles = new Vector3(0f, 0f, 90f);
        keptObject.Transform.LocalScale = new Vector3(2f);
        game.Scenes.KeepOnSceneChange(keptObject);
        (SceneObject root, SceneObject b, _) = AddTree(isActive: true);
        b.Transform.LocalPosition = new Vector3(1f, 2f, 3f);
        root.Transform.SetParent(keptObject.Transform);
        Assert.True(Vector3.Distance(new Vector3(1f, 2f, 3f), b.Transform.Position) < 1e-4f);
        // The new parent is at x = 10, turned by 90 degrees and scaled by 2. Seen from there, the
        // origin is at (-10, 0, 0), turned back (0, 10, 0), and halved (0, 5, 0).
        Assert.True(Vector3.Distance(new Vector3(0f, 5f, 0f), root.Transform.LocalPosition) < 1e-4f);
        Assert.Same(game.Scenes.Kept, b.Scene);
        // Without keeping the placement, the local position (1, 2, 3) stays and becomes the world
        // position. The object remains in the scene of its former parent.
        b.Transform.SetParent(null, keepWorldPlacement: false);
        Assert.Contains(b.Transform, game.Scenes.Kept.RootObjects);
        Assert.Equal(new Vector3(1f, 2f, 3f), b.Transform.Position);
        // A parent below the object itself would close a loop, so the call is refused with a log
        // entry and the old parent stays.
        root.Transform.SetParent(root.Transform.ChildAt(0));
        Assert.Same(keptObject.Transform, root.Transform.Parent);
        Assert.Contains("which is the same object or one below it", Assert.Single(log).Text);
    }

    [Fact]
    public void Moving_a_tree_below_an_inactive_object_disables_it()
    {
        (SceneObject root, SceneObject b, _) = AddTree(isActive: true);
        var other = new SceneObject("other") { IsActive = false };
        HookRecorder.TakeCalls();
        b.Transform.SetParent(other.Transform);
        Assert.Equal("b:disabled", HookRecorder.TakeCalls());
        // A search by name passes over inactive objects, even if the full path is given.
        Assert.Null(Finder.ByName("other/b"));
        Assert.Equal([b.Get<HookRecorder>()!], other.GetAllBelow<HookRecorder>(includeInactive: true));
        b.Transform.SetParent(root.Transform);
        Assert.Equal("b:enabled", HookRecorder.TakeCalls());
        Assert.Same(b, Finder.ByName("a/b"));
    }

    [Fact]
    public void Objects_that_were_never_active_can_be_found()
    {
        AddTree(isActive: false);
        Assert.Empty(Finder.AllOfType<HookRecorder>());
        // These objects have never run a hook, so the search can't depend on a list that is filled
        // when objects become active.
        Assert.Equal(["a", "b", "c"], Finder.AllOfType<HookRecorder>(includeInactive: true).Select(static w => w.Name));
        Assert.Equal("a", Finder.OfType<HookRecorder>(includeInactive: true)!.Name);
    }

    [Fact]
    public void Components_that_another_one_requires_are_added_first()
    {
        var owner = new SceneObject("pair");
        owner.Add<DependentComponent>();
        Assert.Equal([typeof(Transform), typeof(HookRecorder), typeof(DependentComponent)], owner.Components.Select(static c => c.GetType()));
        // The required component can already be used in OnCreated, not only after Add has
        // returned.
        Assert.True(owner.Get<DependentComponent>()!.HasFoundRequiredComponent);
    }

    [Fact]
    public void A_frame_without_changes_allocates_nothing()
    {
        var root = new SceneObject("root");
        for (int i = 0; i < 100; i++)
        {
            new SceneObject("part", root.Transform).Add<Counter>();
        }
        // Adds a routine that resumes in each frame, so the check covers routines as well as the
        // hooks of 100 components. Its iterator is created here, before the measurement.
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

    private static (SceneObject Root, SceneObject First, SceneObject Second) AddTree(bool isActive)
    {
        // Inactive before any component is added, so that no hook runs until a test activates the
        // tree.
        var root = new SceneObject("a") { IsActive = isActive };
        root.Add<HookRecorder>();
        var first = new SceneObject("b", root.Transform);
        first.Add<HookRecorder>();
        var second = new SceneObject("c", root.Transform);
        second.Add<HookRecorder>();
        return (root, first, second);
    }

    [Requires(typeof(HookRecorder))]
    private sealed class DependentComponent : Component
    {
        public bool HasFoundRequiredComponent { get; private set; }

        protected override void OnCreated() => HasFoundRequiredComponent = Get<HookRecorder>() != null;
    }

    private sealed class Counter : Component
    {
        private int frames;

        protected override void OnFrame() => frames++;

        protected override void OnLateFrame() => frames++;
    }
}
