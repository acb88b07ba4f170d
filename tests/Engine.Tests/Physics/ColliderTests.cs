using System.Globalization;

namespace Engine.Tests.Physics;

public sealed class ColliderTests : IDisposable
{
    private readonly World world = new();

    private ColliderSet Colliders => world.Game.Colliders;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Rays_hit_rotated_and_scaled_shapes_by_distance_and_layer()
    {
        BoxCollider floor = World.Add<BoxCollider>("Floor", new Vector3(0f, -1f, 0f));
        floor.Transform.LocalScale = new Vector3(20f, 2f, 20f);
        SphereCollider ball = World.Add<SphereCollider>("Ball", new Vector3(3f, 4f, 0f));
        ball.Owner.Layer = 8;
        ball.Transform.LocalScale = new Vector3(2f, 2f, 2f);

        Assert.True(Colliders.CastDown(new Vector3(3f, 10f, 0f), out RayHit hit));
        Assert.Equal((ball, 5f), (hit.Collider, hit.Distance));
        Assert.True(Colliders.CastDown(new Vector3(3f, 10f, 0f), out hit, layers: ~(1 << 8)));
        Assert.Equal((floor, new Vector3(3f, 0f, 0f), Vector3.UnitY), (hit.Collider, hit.Point, hit.Normal));
        Assert.False(Colliders.CastDown(new Vector3(0f, 10f, 0f), out _, farthest: 9f));
        Assert.False(Colliders.CastDown(new Vector3(30f, 10f, 0f), out _));
        List<RayHit> allHits = [];
        Colliders.CastAll(new Ray(new Vector3(3f, 10f, 0f), -Vector3.UnitY), allHits);
        Assert.Equal([ball, floor], allHits.Select(h => h.Collider));

        floor.Transform.LocalScale = new Vector3(2f, 2f, 2f);
        floor.Transform.LocalEulerAngles = new Vector3(0f, 0f, 45f);
        Assert.True(Colliders.CastDown(new Vector3(0.2f, 10f, 0f), out hit));
        Assert.Equal(-1f + MathF.Sqrt(2f) - 0.2f, hit.Point.Y, 0.001f);
        Assert.Equal(MathF.Sqrt(0.5f), hit.Normal.X, 0.001f);
    }

    [Fact]
    public void Both_objects_are_notified_when_one_enters_or_leaves_a_trigger()
    {
        BoxCollider zone = World.Add<BoxCollider>("Zone", Vector3.Zero);
        zone.IsTrigger = true;
        zone.Size = new Vector3(2f, 2f, 2f);
        BoxCollider walker = World.Add<BoxCollider>("Walker", new Vector3(5f, 0f, 0f));
        walker.Transform.LocalEulerAngles = new Vector3(0f, 45f, 0f);
        List<string> events = [];
        zone.Owner.Add<TriggerRecorder>().Events = events;
        walker.Owner.Add<TriggerRecorder>().Events = events;
        foreach (float x in new[] { 1.8f, 1.6f, 1.5f, 1.8f, 0f })
        {
            walker.Transform.Position = new Vector3(x, 0f, 0f);
            world.Game.Step(0.02f);
            events.Add(x.ToString(CultureInfo.InvariantCulture));
        }
        EngineObject.Destroy(walker.Owner);
        world.Game.Step(0.02f);
        Assert.Equal(
            [
                "1.8", "Zone + Walker", "Walker + Zone", "1.6", "1.5", "Zone - Walker", "Walker - Zone",
                "1.8", "Zone + Walker", "Walker + Zone", "0", "Zone - Walker",
            ],
            events);
    }

    private sealed class TriggerRecorder : Component, ITriggerHandler
    {
        public List<string> Events = [];

        public void OnTriggerEntered(Collider other) => Events.Add($"{Name} + {other.Name}");

        public void OnTriggerLeft(Collider other) => Events.Add($"{Name} - {other.Name}");
    }
}
