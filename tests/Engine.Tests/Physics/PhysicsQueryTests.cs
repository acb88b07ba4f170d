/*
 * Fills a game with random shapes and checks ray casts, ball sweeps and closest points against
 * simple geometry written out here. MakeTriangles supplies 300 triangles twice: as world corners
 * for the plain search and as one mesh collider under a transformed parent for the engine.
 * DistanceAlong and Distance, which both rely on IsWithin, give the expected values for one
 * triangle, and the tests take the minimum over all. A last test compares the collider set with
 * each shape's own Intersects while the shapes keep changing. The fixed seed makes every run
 * repeatable, but the values depend on the order in which random numbers are drawn.
 */
namespace Engine.Tests.Physics;

/// <summary>Compares the results of physics queries among many shapes with a plain search through all of them.</summary>
public sealed class PhysicsQueryTests : IDisposable
{
    private readonly World world = new();
    private readonly Random random = new(5);

    private ColliderSet Colliders => world.Game.Colliders;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Rays_hit_the_nearest_triangle()
    {
        Vector3[] corners = MakeTriangles(out _);
        int hits = 0;
        for (int i = 0; i < 2000; i++)
        {
            var ray = new Ray(RandomPoint(8f), Vector3.Normalize(RandomPoint(1f)));
            float nearest = float.PositiveInfinity;
            for (int t = 0; t < corners.Length; t += 3)
            {
                // Misses count as infinity, so the minimum stays infinite only if the ray misses
                // all triangles.
                nearest = Math.Min(nearest, DistanceAlong(ray, corners[t], corners[t + 1], corners[t + 2]));
            }
            bool isHit = Colliders.Cast(ray, out RayHit hit);
            Assert.Equal(float.IsFinite(nearest), isHit);
            if (isHit)
            {
                hits++;
                Assert.Equal(nearest, hit.Distance, 1e-3f);
                // The normal must face the ray's origin whichever side of the triangle is hit.
                Assert.True(Vector3.Dot(hit.Normal, ray.Direction) <= 0f);
            }
        }
        // Guards the test itself: with nearly all hits or nearly all misses it would prove little.
        Assert.InRange(hits, 200, 1800);
    }

    [Fact]
    public void Moving_balls_stop_at_the_first_triangle()
    {
        Vector3[] corners = MakeTriangles(out MeshCollider collider);
        int hits = 0;
        for (int i = 0; i < 300; i++)
        {
            Vector3 start = RandomPoint(8f);
            Vector3 end = RandomPoint(8f);
            float radius = 0.05f + (0.4f * random.NextSingle());
            // A ball that touches a triangle at the start has no first contact to compare, so it
            // is left out.
            if (DistanceToTriangles(start) <= radius + 0.01f)
            {
                continue;
            }
            bool isHit = Colliders.SweepBall(start, radius, end, out RayHit hit);
            float length = Vector3.Distance(start, end);
            float free = isHit ? hit.Distance : length;
            // Checks the free part of the way every 5 cm: an earlier triangle that the sweep had
            // missed would come closer than the radius here.
            for (float distanceSoFar = 0f; distanceSoFar < free; distanceSoFar += 0.05f)
            {
                Assert.True(DistanceToTriangles(Vector3.Lerp(start, end, distanceSoFar / length)) > radius - 1e-3f);
            }
            if (isHit)
            {
                hits++;
                Vector3 stop = Vector3.Lerp(start, end, hit.Distance / length);
                // At the stop the ball just touches: its centre is one radius from the nearest
                // triangle and from the reported point, and the normal points from that point to
                // the centre.
                Assert.Equal(radius, DistanceToTriangles(stop), 1e-3f);
                Assert.Equal(radius, Vector3.Distance(stop, hit.Point), 1e-3f);
                Assert.Equal(1f, Vector3.Dot(hit.Normal, Vector3.Normalize(stop - hit.Point)), 1e-2f);
            }
        }
        Assert.InRange(hits, 50, 280);

        float DistanceToTriangles(Vector3 point)
        {
            float nearestDistance = float.PositiveInfinity;
            for (int t = 0; t < corners.Length; t += 3)
            {
                nearestDistance = Math.Min(nearestDistance, Distance(point, corners[t], corners[t + 1], corners[t + 2]));
            }
            // Also checks ClosestPoint on each call, so the sweep test covers that query for every
            // point it visits.
            Assert.Equal(nearestDistance, Vector3.Distance(point, collider.ClosestPoint(point)), 1e-3f);
            return nearestDistance;
        }
    }

    [Fact]
    public void Rays_hit_shapes_that_move_change_and_disappear()
    {
        List<Collider> shapes = [];
        List<RayHit> allHits = [];
        for (int round = 0; round < 400; round++)
        {
            // One shape is added per round for the first 60 rounds; the remaining rounds only
            // change those that exist.
            if (shapes.Count < 60)
            {
                shapes.Add((round % 4) switch
                {
                    0 => World.Add<SphereCollider>("Ball"),
                    1 => World.Add<CapsuleCollider>("Capsule"),
                    2 => World.AddTriangles("Triangle", RandomPoint(1f), RandomPoint(1f), RandomPoint(1f)),
                    _ => World.Add<BoxCollider>("Box"),
                });
                shapes[^1].Transform.Position = RandomPoint(5f);
            }
            Collider changed = shapes[random.Next(shapes.Count)];
            // Changes are made directly before the query, with no frame in between, so the
            // collider set must notice them by itself.
            changed.Transform.Position = RandomPoint(5f);
            changed.Transform.EulerAngles = RandomPoint(180f);
            changed.Transform.LocalScale = new Vector3(0.5f + random.NextSingle());
            changed = shapes[random.Next(shapes.Count)];
            changed.Center = RandomPoint(1f);
            if (round % 7 == 0)
            {
                changed.Enabled = !changed.Enabled;
            }
            if (round % 11 == 0)
            {
                // The first shape becomes a parent of others, so moving it later moves them too,
                // without a change to their own transforms. It can't be its own parent and is
                // detached instead.
                changed.Transform.SetParent(shapes[0] == changed ? null : shapes[0].Transform);
            }
            var ray = new Ray(RandomPoint(6f), Vector3.Normalize(RandomPoint(1f)));
            List<Collider> expected = [.. shapes
                .Where(s => s.IsActiveAndEnabled && s.Intersects(ray, float.PositiveInfinity, out _))
                .OrderBy(s => s.Intersects(ray, float.PositiveInfinity, out RayHit hit) ? hit.Distance : 0f)];
            // The list is reused, and the exact comparison requires that hits of the previous
            // round are gone and that the new ones are sorted by distance.
            Colliders.CastAll(ray, allHits);
            Assert.Equal(expected, allHits.Select(static h => h.Collider));
            Assert.Equal(expected.FirstOrDefault(), Colliders.Cast(ray, out RayHit nearest) ? nearest.Collider : null);
        }
    }

    private Vector3[] MakeTriangles(out MeshCollider collider)
    {
        Vector3[] corners = new Vector3[3 * 300];
        for (int i = 0; i < corners.Length; i++)
        {
            // The first corner of a triangle lies anywhere, the other two near it: for i = 7, 7 %
            // 3 is 1 and the corner is placed around corners[6]. This keeps the triangles small.
            corners[i] = i % 3 == 0 ? RandomPoint(5f) : corners[i - (i % 3)] + RandomPoint(1.5f);
        }
        // The same triangles in the coordinates of a rotated and stretched object.
        var parent = new SceneObject("Heap").Transform;
        parent.Position = new Vector3(3f, -2f, 1f);
        parent.EulerAngles = new Vector3(20f, 130f, 50f);
        parent.LocalScale = new Vector3(2f, 0.5f, 1.3f);
        collider = World.AddTriangles("Triangles", [.. corners.Select(parent.InverseTransformPoint)]);
        // The corners are already in the parent's coordinates, so the child must take on the
        // parent's placement. Keeping its world placement would leave the mesh away from the
        // returned corners.
        collider.Transform.SetParent(parent, keepWorldPlacement: false);
        return corners;
    }

    /// <summary>
    /// Each coordinate lies between -reach and reach, so points fill a cube, not a ball.
    /// </summary>
    private Vector3 RandomPoint(float reach) => new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2f * reach;

    /// <summary>Returns the distance at which a ray hits a triangle, or infinity if it misses.</summary>
    private static float DistanceAlong(Ray ray, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 normal = Vector3.Cross(b - a, c - a);
        // The normal's length cancels out in the division. A ray parallel to the plane gives an
        // infinity or NaN here, and the method then returns infinity in either case.
        float distance = Vector3.Dot(a - ray.Origin, normal) / Vector3.Dot(ray.Direction, normal);
        return distance >= 0f && IsWithin(ray.At(distance), normal, a, b, c) ? distance : float.PositiveInfinity;
    }

    private static float Distance(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        // Over the triangle's area the distance to its plane counts, elsewhere that to the nearest
        // edge.
        return IsWithin(point, normal, a, b, c) ? Math.Abs(Vector3.Dot(point - a, normal)) : Math.Min(ToEdge(a, b), Math.Min(ToEdge(b, c), ToEdge(c, a)));

        // The clamp keeps the nearest point on the edge: for an edge from x = 0 to 2 and a point
        // at x = 3, 6 / 4 = 1.5 becomes 1, which is the end.
        float ToEdge(Vector3 start, Vector3 end) =>
            Vector3.Distance(
                point, Vector3.Lerp(start, end, Math.Clamp(Vector3.Dot(point - start, end - start) / Vector3.DistanceSquared(start, end), 0f, 1f)));
    }

    /// <summary>
    /// The point must lie on the inner side of all three edges, borders included. Its height above
    /// the plane has no effect, so it needn't be projected first; the normal must come from the
    /// same corner order, but its length doesn't matter.
    /// </summary>
    private static bool IsWithin(Vector3 point, Vector3 normal, Vector3 a, Vector3 b, Vector3 c) =>
        Vector3.Dot(Vector3.Cross(b - a, point - a), normal) >= 0f
        && Vector3.Dot(Vector3.Cross(c - b, point - b), normal) >= 0f
        && Vector3.Dot(Vector3.Cross(a - c, point - c), normal) >= 0f;
}
