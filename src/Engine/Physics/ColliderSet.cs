using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>All enabled colliders, and raycasts against them.</summary>
public sealed class ColliderSet
{
    private readonly ColliderMap map = new();
    private readonly ConditionalWeakTable<SolidMesh, MeshSurface> surfaces = [];
    private readonly List<Collider> nearbyColliders = [];
    private int lastNumber;

    /// <summary>Finds the nearest collider that a ray hits. The mask has a bit for each layer that counts.</summary>
    public bool Cast(Ray ray, out RayHit nearest, float farthest = float.PositiveInfinity, int layers = -1)
    {
        nearest = default;
        ColliderMap.RayWalk walk = map.WalkAlong(ray.Origin, ray.Direction);
        while (walk.TryGetNext(farthest, out Collider collider))
        {
            if (IsOnLayers(collider, layers) && collider.Intersects(ray, farthest, out RayHit hit) && IsNearer(hit, nearest))
            {
                nearest = hit;
                farthest = hit.Distance;
            }
        }
        return nearest.Collider is not null;
    }

    /// <summary>Fills a list with all colliders that a ray hits, the nearest first.</summary>
    public void CastAll(Ray ray, List<RayHit> hits, float farthest = float.PositiveInfinity, int layers = -1)
    {
        hits.Clear();
        ColliderMap.RayWalk walk = map.WalkAlong(ray.Origin, ray.Direction);
        while (walk.TryGetNext(farthest, out Collider collider))
        {
            if (IsOnLayers(collider, layers) && collider.Intersects(ray, farthest, out RayHit hit))
            {
                hits.Add(hit);
            }
        }
        hits.Sort(static (a, b) => a.Distance != b.Distance ? a.Distance.CompareTo(b.Distance) : a.Collider.Number.CompareTo(b.Collider.Number));
    }

    /// <summary>Finds the nearest collider straight below a point.</summary>
    public bool CastDown(Vector3 from, out RayHit ground, float farthest = float.PositiveInfinity, int layers = -1) =>
        Cast(new Ray(from, -Vector3.UnitY), out ground, farthest, layers);

    /// <summary>
    /// Finds what a ball hits first when it moves from one point to another, except for what it touches at the start. The hit has the
    /// point of contact and the distance that the ball has moved.
    /// </summary>
    public bool SweepBall(Vector3 from, float radius, Vector3 to, out RayHit hit, int layers = -1)
    {
        hit = default;
        float farthest = Vector3.Distance(from, to);
        if (!(farthest > 0f) || !float.IsFinite(farthest))
        {
            return false;
        }
        Vector3 direction = (to - from) / farthest;
        ColliderMap.RayWalk walk = map.WalkAlong(from, direction, radius);
        while (walk.TryGetNext(farthest, out Collider collider))
        {
            if (IsOnLayers(collider, layers) && collider.SweepBall(from, direction, farthest, radius, out RayHit ballHit) && IsNearer(ballHit, hit))
            {
                hit = ballHit;
                farthest = ballHit.Distance;
            }
        }
        return hit.Collider is not null;
    }

    internal void Add(Collider collider)
    {
        collider.Number = ++lastNumber;
        map.Add(collider);
    }

    internal void Remove(Collider collider) => map.Remove(collider);

    internal void OnColliderMoved(Collider collider) => map.OnColliderMoved(collider);

    /// <summary>Fills a list with the colliders that may overlap an area, in the order in which they were added.</summary>
    internal void Find(in Bounds area, List<Collider> found)
    {
        map.Find(area, found);
        found.Sort(static (a, b) => a.Number.CompareTo(b.Number));
    }

    /// <summary>
    /// Fills a list with all pieces in an area that block a moving object, except for the colliders of that object and of all objects
    /// below it.
    /// </summary>
    internal void FindObstacles(in Bounds area, Transform mover, List<Obstacle> obstacles)
    {
        obstacles.Clear();
        map.Find(area, nearbyColliders);
        foreach (Collider collider in nearbyColliders)
        {
            if (!collider.IsTrigger && collider.IsActiveAndEnabled && !collider.Transform.IsSameOrBelow(mover))
            {
                collider.AddPieces(area, obstacles);
            }
        }
        nearbyColliders.Clear();
    }

    /// <summary>Finds the nearest collider straight below a point, among those that the function accepts.</summary>
    internal bool CastDown(Vector3 from, float farthest, Func<Collider, bool> filter, out RayHit ground)
    {
        ground = default;
        var ray = new Ray(from, -Vector3.UnitY);
        ColliderMap.RayWalk walk = map.WalkAlong(ray.Origin, ray.Direction);
        while (walk.TryGetNext(farthest, out Collider collider))
        {
            if (collider.Intersects(ray, farthest, out RayHit hit) && IsNearer(hit, ground) && filter(collider))
            {
                ground = hit;
                farthest = hit.Distance;
            }
        }
        return ground.Collider is not null;
    }

    /// <summary>Whether a shape touches any of the colliders that the function accepts.</summary>
    internal bool IsBlocked(in Piece piece, Func<Collider, bool> filter)
    {
        map.Find(piece.Bounds, nearbyColliders);
        bool isBlocked = false;
        for (int i = 0; i < nearbyColliders.Count && !isBlocked; i++)
        {
            isBlocked = nearbyColliders[i].Touches(piece) && filter(nearbyColliders[i]);
        }
        nearbyColliders.Clear();
        return isBlocked;
    }

    internal MeshSurface GetSurface(SolidMesh mesh) => surfaces.GetValue(mesh, static m => new MeshSurface(m));

    /// <summary>Whether a hit is nearer than another. At the same distance, the collider that was added later counts.</summary>
    private static bool IsNearer(in RayHit hit, in RayHit other) =>
        other.Collider is null || hit.Distance < other.Distance || (hit.Distance == other.Distance && hit.Collider.Number > other.Collider.Number);

    private static bool IsOnLayers(Collider collider, int layers) => (layers & (1 << collider.Owner.Layer)) != 0 && collider.IsActiveAndEnabled;
}

/// <summary>A piece of a collider that blocks movement.</summary>
internal readonly record struct Obstacle(Collider Collider, Piece Piece);
