using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>All colliders that are at work, and the rays that are cast at them.</summary>
public sealed class ColliderSet
{
    private readonly ColliderMap map = new();
    private readonly ConditionalWeakTable<SolidMesh, MeshSurface> surfaces = [];
    private readonly List<Collider> near = [];
    private int added;

    /// <summary>Finds the nearest collider on a ray. The mask has a bit for each layer that counts.</summary>
    public bool Cast(Ray ray, out RayHit nearest, float farthest = float.PositiveInfinity, int layers = -1)
    {
        nearest = default;
        ColliderMap.RayWalk walk = map.Along(ray.Origin, ray.Direction);
        while (walk.Next(farthest, out Collider collider))
        {
            if (IsOn(collider, layers) && collider.Meets(ray, farthest, out RayHit hit) && IsBefore(hit, nearest))
            {
                nearest = hit;
                farthest = hit.Distance;
            }
        }
        return nearest.Collider is not null;
    }

    /// <summary>Fills a list with all colliders on a ray, the nearest first.</summary>
    public void CastAll(Ray ray, List<RayHit> hits, float farthest = float.PositiveInfinity, int layers = -1)
    {
        hits.Clear();
        ColliderMap.RayWalk walk = map.Along(ray.Origin, ray.Direction);
        while (walk.Next(farthest, out Collider collider))
        {
            if (IsOn(collider, layers) && collider.Meets(ray, farthest, out RayHit hit))
            {
                hits.Add(hit);
            }
        }
        hits.Sort(static (a, b) => a.Distance != b.Distance ? a.Distance.CompareTo(b.Distance) : a.Collider.Number.CompareTo(b.Collider.Number));
    }

    /// <summary>Finds what lies straight below a point.</summary>
    public bool CastDown(Vector3 from, out RayHit ground, float farthest = float.PositiveInfinity, int layers = -1) =>
        Cast(new Ray(from, -Vector3.UnitY), out ground, farthest, layers);

    /// <summary>
    /// Finds what a ball meets first on its way from one point to another; it doesn't meet what it touches at the start. The hit
    /// has the point of contact, and how far the ball got.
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
        ColliderMap.RayWalk walk = map.Along(from, direction, radius);
        while (walk.Next(farthest, out Collider collider))
        {
            if (IsOn(collider, layers) && collider.MeetsBall(from, direction, farthest, radius, out RayHit met) && IsBefore(met, hit))
            {
                hit = met;
                farthest = met.Distance;
            }
        }
        return hit.Collider is not null;
    }

    internal void Add(Collider collider)
    {
        collider.Number = ++added;
        map.Add(collider);
    }

    internal void Remove(Collider collider) => map.Remove(collider);

    internal void NoteMove(Collider collider) => map.NoteMove(collider);

    /// <summary>Fills a list with the colliders that may reach into an area, the first added first.</summary>
    internal void Find(in Bounds area, List<Collider> found)
    {
        map.Find(area, found);
        found.Sort(static (a, b) => a.Number.CompareTo(b.Number));
    }

    /// <summary>Fills a list with the pieces in an area that stop what moves, except for those of an object and of what hangs below it.</summary>
    internal void FindObstacles(in Bounds area, Transform mover, List<Obstacle> obstacles)
    {
        obstacles.Clear();
        map.Find(area, near);
        foreach (Collider collider in near)
        {
            if (!collider.IsTrigger && collider.IsActiveAndEnabled && !collider.Transform.IsBelow(mover))
            {
                collider.AddPieces(area, obstacles);
            }
        }
        near.Clear();
    }

    /// <summary>Finds what lies straight below a point among the colliders that count.</summary>
    internal bool CastDown(Vector3 from, float farthest, Func<Collider, bool> counts, out RayHit ground)
    {
        ground = default;
        var ray = new Ray(from, -Vector3.UnitY);
        ColliderMap.RayWalk walk = map.Along(ray.Origin, ray.Direction);
        while (walk.Next(farthest, out Collider collider))
        {
            if (collider.Meets(ray, farthest, out RayHit hit) && IsBefore(hit, ground) && counts(collider))
            {
                ground = hit;
                farthest = hit.Distance;
            }
        }
        return ground.Collider is not null;
    }

    /// <summary>Whether a shape touches any of the colliders that count.</summary>
    internal bool IsBlocked(in Piece piece, Func<Collider, bool> counts)
    {
        map.Find(piece.Bounds, near);
        bool isBlocked = false;
        for (int i = 0; i < near.Count && !isBlocked; i++)
        {
            isBlocked = near[i].Touches(piece) && counts(near[i]);
        }
        near.Clear();
        return isBlocked;
    }

    internal MeshSurface SurfaceOf(SolidMesh mesh) => surfaces.GetValue(mesh, static m => new MeshSurface(m));

    /// <summary>Of two hits at the same distance, the collider that was added later counts.</summary>
    private static bool IsBefore(in RayHit hit, in RayHit other) =>
        other.Collider is null || hit.Distance < other.Distance || (hit.Distance == other.Distance && hit.Collider.Number > other.Collider.Number);

    private static bool IsOn(Collider collider, int layers) => (layers & (1 << collider.Owner.Layer)) != 0 && collider.IsActiveAndEnabled;
}

/// <summary>A piece of a collider that is in the way.</summary>
internal readonly record struct Obstacle(Collider Collider, Piece Piece);
