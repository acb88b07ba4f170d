namespace Engine;

/// <summary>All colliders that are at work, and the rays that are cast at them.</summary>
public sealed class ColliderSet
{
    private readonly List<Collider> colliders = [];

    public IReadOnlyList<Collider> All => colliders;

    /// <summary>Finds the nearest collider on a ray. The mask has a bit for each layer that counts.</summary>
    public bool Cast(Ray ray, out RayHit nearest, float farthest = float.PositiveInfinity, int layers = -1)
    {
        nearest = default;
        bool found = false;
        foreach (Collider collider in colliders)
        {
            if (IsOn(collider, layers) && collider.Meets(ray, farthest, out RayHit hit))
            {
                nearest = hit;
                farthest = hit.Distance;
                found = true;
            }
        }
        return found;
    }

    /// <summary>Fills a list with all colliders on a ray, the nearest first.</summary>
    public void CastAll(Ray ray, List<RayHit> hits, float farthest = float.PositiveInfinity, int layers = -1)
    {
        hits.Clear();
        foreach (Collider collider in colliders)
        {
            if (IsOn(collider, layers) && collider.Meets(ray, farthest, out RayHit hit))
            {
                hits.Add(hit);
            }
        }
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    /// <summary>Finds what lies straight below a point.</summary>
    public bool CastDown(Vector3 from, out RayHit ground, float farthest = float.PositiveInfinity, int layers = -1) =>
        Cast(new Ray(from, -Vector3.UnitY), out ground, farthest, layers);

    internal void Add(Collider collider) => colliders.Add(collider);

    internal void Remove(Collider collider) => colliders.Remove(collider);

    private static bool IsOn(Collider collider, int layers) => (layers & (1 << collider.Owner.Layer)) != 0 && collider.IsActiveAndEnabled;
}
