namespace Engine.Tests.Physics;

/// <summary>Compares the results of physics queries among many shapes with a plain search through all of them.</summary>
public sealed class HeapTests : IDisposable
{
    private readonly World world = new();
    private readonly Random random = new(5);

    private ColliderSet Colliders => world.Game.Colliders;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Rays_meet_the_nearest_triangle_of_a_heap()
    {
        Vector3[] corners = MakeHeap(out _);
        int hits = 0;
        for (int i = 0; i < 2000; i++)
        {
            var ray = new Ray(Point(8f), Vector3.Normalize(Point(1f)));
            float nearest = float.PositiveInfinity;
            for (int t = 0; t < corners.Length; t += 3)
            {
                nearest = Math.Min(nearest, DistanceAlong(ray, corners[t], corners[t + 1], corners[t + 2]));
            }
            bool isHit = Colliders.Cast(ray, out RayHit hit);
            Assert.Equal(float.IsFinite(nearest), isHit);
            if (isHit)
            {
                hits++;
                Assert.Equal(nearest, hit.Distance, 1e-3f);
                Assert.True(Vector3.Dot(hit.Normal, ray.Direction) <= 0f);
            }
        }
        Assert.InRange(hits, 200, 1800);
    }

    [Fact]
    public void Balls_stop_at_the_first_triangle_of_a_heap()
    {
        Vector3[] corners = MakeHeap(out MeshCollider heap);
        int hits = 0;
        for (int i = 0; i < 300; i++)
        {
            Vector3 start = Point(8f);
            Vector3 end = Point(8f);
            float radius = 0.05f + (0.4f * random.NextSingle());
            if (DistanceToHeap(start) <= radius + 0.01f)
            {
                continue;
            }
            bool isHit = Colliders.SweepBall(start, radius, end, out RayHit hit);
            float length = Vector3.Distance(start, end);
            float free = isHit ? hit.Distance : length;
            for (float distanceSoFar = 0f; distanceSoFar < free; distanceSoFar += 0.05f)
            {
                Assert.True(DistanceToHeap(Vector3.Lerp(start, end, distanceSoFar / length)) > radius - 1e-3f);
            }
            if (isHit)
            {
                hits++;
                Vector3 stop = Vector3.Lerp(start, end, hit.Distance / length);
                Assert.Equal(radius, DistanceToHeap(stop), 1e-3f);
                Assert.Equal(radius, Vector3.Distance(stop, hit.Point), 1e-3f);
                Assert.Equal(1f, Vector3.Dot(hit.Normal, Vector3.Normalize(stop - hit.Point)), 1e-2f);
            }
        }
        Assert.InRange(hits, 50, 280);

        float DistanceToHeap(Vector3 point)
        {
            float nearestDistance = float.PositiveInfinity;
            for (int t = 0; t < corners.Length; t += 3)
            {
                nearestDistance = Math.Min(nearestDistance, Distance(point, corners[t], corners[t + 1], corners[t + 2]));
            }
            Assert.Equal(nearestDistance, Vector3.Distance(point, heap.ClosestPoint(point)), 1e-3f);
            return nearestDistance;
        }
    }

    [Fact]
    public void Shapes_are_found_where_they_are_while_they_move_change_and_go()
    {
        List<Collider> shapes = [];
        List<RayHit> allHits = [];
        for (int round = 0; round < 400; round++)
        {
            if (shapes.Count < 60)
            {
                shapes.Add((round % 4) switch
                {
                    0 => World.Place<SphereCollider>("Ball"),
                    1 => World.Place<CapsuleCollider>("Capsule"),
                    2 => World.Triangles("Triangle", Point(1f), Point(1f), Point(1f)),
                    _ => World.Place<BoxCollider>("Box"),
                });
                shapes[^1].Transform.Position = Point(5f);
            }
            Collider changed = shapes[random.Next(shapes.Count)];
            changed.Transform.Position = Point(5f);
            changed.Transform.EulerAngles = Point(180f);
            changed.Transform.LocalScale = new Vector3(0.5f + random.NextSingle());
            changed = shapes[random.Next(shapes.Count)];
            changed.Center = Point(1f);
            if (round % 7 == 0)
            {
                changed.Enabled = !changed.Enabled;
            }
            if (round % 11 == 0)
            {
                changed.Transform.SetParent(shapes[0] == changed ? null : shapes[0].Transform);
            }
            var ray = new Ray(Point(6f), Vector3.Normalize(Point(1f)));
            List<Collider> expected = [.. shapes
                .Where(s => s.IsActiveAndEnabled && s.Intersects(ray, float.PositiveInfinity, out _))
                .OrderBy(s => s.Intersects(ray, float.PositiveInfinity, out RayHit hit) ? hit.Distance : 0f)];
            Colliders.CastAll(ray, allHits);
            Assert.Equal(expected, allHits.Select(static h => h.Collider));
            Assert.Equal(expected.FirstOrDefault(), Colliders.Cast(ray, out RayHit nearest) ? nearest.Collider : null);
        }
    }

    private Vector3[] MakeHeap(out MeshCollider heap)
    {
        Vector3[] corners = new Vector3[3 * 300];
        for (int i = 0; i < corners.Length; i++)
        {
            corners[i] = i % 3 == 0 ? Point(5f) : corners[i - (i % 3)] + Point(1.5f);
        }
        // The same triangles in the coordinates of a rotated and stretched object.
        var heapTransform = new SceneObject("Heap").Transform;
        heapTransform.Position = new Vector3(3f, -2f, 1f);
        heapTransform.EulerAngles = new Vector3(20f, 130f, 50f);
        heapTransform.LocalScale = new Vector3(2f, 0.5f, 1.3f);
        heap = World.Triangles("Triangles", [.. corners.Select(heapTransform.InverseTransformPoint)]);
        heap.Transform.SetParent(heapTransform, keepWorldPlacement: false);
        return corners;
    }

    private Vector3 Point(float reach) => new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2f * reach;

    /// <summary>Returns the distance at which a ray hits a triangle, or infinity if it misses.</summary>
    private static float DistanceAlong(Ray ray, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 normal = Vector3.Cross(b - a, c - a);
        float distance = Vector3.Dot(a - ray.Origin, normal) / Vector3.Dot(ray.Direction, normal);
        return distance >= 0f && IsWithin(ray.At(distance), normal, a, b, c) ? distance : float.PositiveInfinity;
    }

    private static float Distance(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        return IsWithin(point, normal, a, b, c) ? Math.Abs(Vector3.Dot(point - a, normal)) : Math.Min(ToEdge(a, b), Math.Min(ToEdge(b, c), ToEdge(c, a)));

        float ToEdge(Vector3 start, Vector3 end) =>
            Vector3.Distance(point, Vector3.Lerp(start, end, Math.Clamp(Vector3.Dot(point - start, end - start) / Vector3.DistanceSquared(start, end), 0f, 1f)));
    }

    private static bool IsWithin(Vector3 point, Vector3 normal, Vector3 a, Vector3 b, Vector3 c) =>
        Vector3.Dot(Vector3.Cross(b - a, point - a), normal) >= 0f
        && Vector3.Dot(Vector3.Cross(c - b, point - b), normal) >= 0f
        && Vector3.Dot(Vector3.Cross(a - c, point - c), normal) >= 0f;
}
