/*
 * Checks what EngineObject.Instantiate copies, what it redirects into the copy and when hooks run.
 * The tests build small object trees, copy them and compare the copy with its source. HookRecorder
 * writes the hook calls of all its instances into one static list, which has to be cleared before
 * a test relies on it.
 */
namespace Engine.Tests.Content;

public sealed class CopyTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void A_copy_keeps_authored_members_and_redirects_inner_references(int copiesBefore)
    {
        SceneObject outside = new("Outside");
        SceneObject root = new("Box") { Tag = "loot", Layer = 2 };
        root.Transform.LocalPosition = new Vector3(1f, 2f, 3f);
        SceneObject lid = new("Lid", root.Transform) { IsActive = false };
        Chest chest = root.Add<Chest>();
        var shared = new Texture(1, 1);
        chest._Lid = lid;
        chest._Prizes.Add(new GoldPrize { _Count = 4, _Shine = 2f });
        chest._Spans.Add(new Span2 { _From = 1f, _Aim = lid });
        chest._Others = [chest, lid.Add<Chest>()];
        // Belongs to an object outside the copied tree, so the copy must keep pointing to the same
        // chest.
        chest._Next = outside.Add<Chest>();
        chest._Opened.Bind(new BoundCall(chest._Others[1], "OnKnock", 2));
        // These values exist only at run time, and the copy must start without them.
        chest._Opened.Add(() => { });
        (chest.Visits, chest.Secret, chest.Callback) = (5, 6, () => { });
        chest.Enabled = false;

        // After some copies the copying code is compiled; the result must stay the same.
        for (int i = 0; i < copiesBefore; i++)
        {
            EngineObject.Instantiate(chest);
        }
        // Copying a component copies its whole object with all children and returns the matching
        // component of the copy.
        Chest copy = EngineObject.Instantiate(chest, outside.Transform);

        Transform copyTransform = copy.Transform;
        Assert.Equal(("Box(Clone)", "loot", 2), (copy.Name, copy.Owner.Tag, copy.Owner.Layer));
        Assert.Equal((outside.Transform, new Vector3(1f, 2f, 3f)), (copyTransform.Parent, copyTransform.LocalPosition));
        // Only the root gets the clone suffix, so the child is still found as Lid.
        Assert.Same(copyTransform.Find("Lid")!.Owner, copy._Lid);
        Assert.False(copy._Lid!.IsActive);
        Assert.Equal([copy, copy._Lid.Get<Chest>()!], copy._Others);
        // References inside list items are redirected too, not only those held directly in fields.
        Assert.Same(copy._Lid, copy._Spans[0]._Aim);
        Assert.Same(chest._Next, copy._Next);
        Assert.NotSame(chest._Prizes[0], copy._Prizes[0]);
        // The item keeps its derived type, so the cast succeeds and the derived field is copied.
        Assert.Equal((4, 2f), (copy._Prizes[0]._Count, ((GoldPrize)copy._Prizes[0])._Shine));
        // A bound call's target inside the tree becomes the copied lid's chest.
        Assert.Same(copy._Others[1], copy._Opened.Calls[0].Target);
        // Visits, Secret and Callback are back at their defaults, whereas Enabled is carried over.
        Assert.Equal((0, 0, null, false), (copy.Visits, copy.Secret, copy.Callback, copy.Enabled));
        Assert.Same(outside.Scene, copy._Lid.Scene);
    }

    [Fact]
    public void Creation_hooks_run_parents_first_then_enable_hooks_before_the_copy_is_returned()
    {
        SceneObject root = new("A") { IsActive = false };
        root.Add<HookRecorder>();
        new SceneObject("B", root.Transform).Add<HookRecorder>();
        SceneObject parent = new("Parent");
        HookRecorder.HookCalls.Clear();

        SceneObject copy = EngineObject.Instantiate(root, parent.Transform);
        // The source is inactive and so is its copy; no hook runs until the copy is activated.
        Assert.Empty(HookRecorder.HookCalls);
        copy.IsActive = true;

        // Both creation hooks come before the first enable hook, and the parent comes first in
        // each group. The creation hook already sees the final parent.
        Assert.Equal(["created A(Clone) in Parent", "created B in A(Clone)", "enabled A(Clone)", "enabled B"], HookRecorder.HookCalls);
    }

    [Fact]
    public void A_copy_can_keep_its_position_in_the_world()
    {
        SceneObject parent = new("Parent");
        parent.Transform.LocalPosition = new Vector3(10f, 0f, 0f);
        parent.Transform.LocalScale = new Vector3(2f);
        SceneObject child = new("Child", parent.Transform);
        child.Transform.LocalPosition = new Vector3(1f, 0f, 0f);

        // The child's world position is 10 + 2 × 1 = 12, which the copy keeps although it has no
        // parent.
        Assert.Equal(new Vector3(12f, 0f, 0f), EngineObject.Instantiate(child, null, keepWorldPlacement: true).Transform.Position);
        // Without the flag the local position is kept, and for an object without a parent that is
        // its world position.
        Assert.Equal(new Vector3(1f, 0f, 0f), EngineObject.Instantiate(child).Transform.Position);
    }

    public sealed class HookRecorder : Component
    {
        public static readonly List<string> HookCalls = [];

        /// <summary>
        /// Needs a parent. The source object A has none, but it stays inactive, so this hook never
        /// runs for it.
        /// </summary>
        protected override void OnCreated() => HookCalls.Add($"created {Name} in {Transform.Parent!.Name}");

        protected override void OnEnabled() => HookCalls.Add("enabled " + Name);
    }
}
