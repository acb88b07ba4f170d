/*
 * Checks when triggers report other colliders and when shapes overlap or can be hit at all. The
 * trigger tests put a TriggerRecorder on the zone's object, move the zone and advance the game,
 * which makes the recorder add one character per call: + for entered, = for stayed, - for left.
 * The resulting string is compared as a whole, so missing, extra and misplaced calls all show. The
 * other tests query the colliders directly, without advancing a frame.
 */
namespace Engine.Tests.Physics;

public sealed class TriggerTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>A ball of radius 0.5 moves along x through a shape that reaches from -1 to 1.</summary>
    [Theory]
    [InlineData("Box")]
    [InlineData("Ball")]
    [InlineData("Capsule")]
    [InlineData("Mover")]
    [InlineData("Mesh")]
    public void A_trigger_detects_every_shape(string shape)
    {
        Collider shapeCollider = shape switch
        {
            "Box" => World.AddBox(shape, default, new Vector3(2f, 1f, 1f)),
            "Ball" => World.Add<SphereCollider>(shape),
            "Capsule" => World.Add<CapsuleCollider>(shape, eulerAngles: new Vector3(0f, 0f, 90f)),
            "Mover" => World.Add<CapsuleMover>(shape),
            _ => World.AddTriangles(shape, new Vector3(-1f, 0f, -1f), new Vector3(1f, 0f, 0f), new Vector3(-1f, 0f, 1f)),
        };
        // The ball and the mover need twice their default size to reach from -1 to 1; the other
        // shapes already do.
        shapeCollider.Transform.LocalScale = shape is "Ball" or "Mover" ? new Vector3(2f) : Vector3.One;
        SphereCollider zone = World.Add<SphereCollider>("Zone", new Vector3(5f, 0f, 0f));
        zone.IsTrigger = true;
        TriggerRecorder recorder = zone.Owner.Add<TriggerRecorder>();
        // Contact begins at a distance of 1 + 0.5 = 1.5, so 1.55 is just outside and 1.45 just
        // inside, on both sides.
        foreach (float x in new[] { 1.55f, 1.45f, 0f, -1.45f, -1.55f })
        {
            zone.Transform.Position = new Vector3(x, 0f, 0f);
            world.Game.Advance(0.02f);
            // Separates the frames. The first adds nothing but this space, so the expected text
            // begins with one.
            recorder.Calls += ' ';
        }
        Assert.Equal(" + = = - ", recorder.Calls);
    }

    [Fact]
    public void Meshes_overlap_only_where_their_triangles_do()
    {
        Vector3[] corners = [new(-1f, 0f, -1f), new(1f, 0f, 0f), new(-1f, 0f, 1f)];
        MeshCollider a = World.AddTriangles("A", corners);
        MeshCollider b = World.AddTriangles("B", corners);
        // Stands B upright in the plane x = 0, where it cuts through the flat A.
        b.Transform.EulerAngles = new Vector3(0f, 0f, 90f);
        Assert.True(a.Overlaps(b));
        // Their bounding boxes still overlap.
        b.Transform.Position = new Vector3(0.9f, 0f, 0.8f);
        // At x = 0.9, A is only 0.1 wide around z = 0, while B crosses its plane from z = 0.3 to
        // 1.3.
        Assert.False(a.Overlaps(b));
        b.Transform.EulerAngles = new Vector3(0f, 180f, 0f);
        // Now both lie in the same plane, with parallel edges 0.25 apart along z, so a test of the
        // planes alone can't tell them apart.
        Assert.False(a.Overlaps(b));
    }

    [Fact]
    public void Colliders_with_zero_scale_are_not_hit()
    {
        var parent = new SceneObject("Parent").Transform;
        foreach (Collider collider in new Collider[]
        {
            World.AddBox("Box", default, Vector3.One),
            World.Add<SphereCollider>("Ball"),
            World.Add<CapsuleCollider>("Capsule"),
        })
        {
            collider.Transform.SetParent(parent);
        }
        var ray = new Ray(new Vector3(0f, 5f, 0f), -Vector3.UnitY);
        Assert.True(world.Game.Colliders.Cast(ray, out _));
        // Shrinks all three shapes to a point through their parent. Neither a ray through that
        // point nor a ball swept over it may hit, and restoring the scale must bring the hits
        // back.
        parent.LocalScale = Vector3.Zero;
        Assert.False(world.Game.Colliders.Cast(ray, out _));
        Assert.False(world.Game.Colliders.SweepBall(ray.Origin, 1f, default, out _));
        parent.LocalScale = Vector3.One;
        Assert.True(world.Game.Colliders.Cast(ray, out _));
    }

    /// <summary>
    /// The zone covers both A and B. Disabled at the first entry, it never reports the second box
    /// but still reports leaving the first; disabled at the first exit, it still reports the
    /// second.
    /// </summary>
    [Theory]
    [InlineData('+', "+-")]
    [InlineData('-', "++--")]
    public void A_handler_can_disable_the_trigger(char disablesAt, string expectedCalls)
    {
        World.AddBox("A", default, Vector3.One);
        World.AddBox("B", default, Vector3.One);
        SphereCollider zone = World.Add<SphereCollider>("Zone");
        zone.IsTrigger = true;
        TriggerRecorder recorder = zone.Owner.Add<TriggerRecorder>();
        recorder.DisablesAt = disablesAt;
        world.Game.Advance(0.02f);
        zone.Transform.Position = new Vector3(5f, 0f, 0f);
        world.Game.Advance(0.02f);
        Assert.Equal(expectedCalls, recorder.Calls);
        Assert.Empty(world.Log);
    }

    private sealed class TriggerRecorder : Component, ITriggerHandler
    {
        public string Calls = "";
        public char DisablesAt;

        public void OnTriggerEntered(Collider other) => Record('+');

        public void OnTriggerStayed(Collider other) => Record('=');

        public void OnTriggerLeft(Collider other) => Record('-');

        private void Record(char call)
        {
            Calls += call;
            // Can only switch the collider off, never on again. Unless a test sets DisablesAt, it
            // matches none of the recorded characters.
            Get<Collider>()!.Enabled &= call != DisablesAt;
        }
    }
}
