namespace Engine;

/// <summary>Finds colliders by their position. Those that don't move are in a tree, those that have moved lately in a list.</summary>
internal sealed class ColliderMap
{
    private const int MaxMovedColliders = 16;

    private static readonly Bounds Nowhere = new(new Vector3(float.PositiveInfinity), new Vector3(float.PositiveInfinity));

    private readonly BoundsTree tree = new();
    private readonly List<Collider?> resting = [];
    private readonly List<Collider> moved = [];
    private Bounds[] boxes = [];
    private Collider[] sorted = [];
    private bool isStale;

    public void Add(Collider collider)
    {
        collider.Spot = new MapSpot { Index = moved.Count };
        moved.Add(collider);
        isStale = true;
    }

    public void Remove(Collider collider)
    {
        if (collider.Spot.IsResting)
        {
            resting[collider.Spot.Index] = null;
            return;
        }
        int index = collider.Spot.Index;
        moved[index] = moved[^1];
        moved[index].Spot.Index = index;
        moved.RemoveAt(moved.Count - 1);
    }

    /// <summary>Called when a collider has moved or changed its shape. Its new bounds are computed at the next query.</summary>
    public void OnColliderMoved(Collider collider)
    {
        if (!collider.Spot.IsBoxCurrent)
        {
            return;
        }
        collider.Spot.IsBoxCurrent = false;
        isStale = true;
        if (collider.Spot.IsResting)
        {
            resting[collider.Spot.Index] = null;
            collider.Spot.IsResting = false;
            collider.Spot.Index = moved.Count;
            moved.Add(collider);
        }
    }

    /// <summary>Enumerates all colliders that a ray may hit; a margin makes the ray thick.</summary>
    public RayWalk Along(Vector3 origin, Vector3 direction, float margin = 0f)
    {
        Refresh();
        return new RayWalk(this, origin, direction, margin);
    }

    /// <summary>Finds all colliders that may overlap an area.</summary>
    public void Find(in Bounds area, List<Collider> found)
    {
        Refresh();
        found.Clear();
        foreach (Collider collider in moved)
        {
            if (collider.Spot.Box.Overlaps(area))
            {
                found.Add(collider);
            }
        }
        BoundsTree.AreaWalk walk = tree.Within(area);
        while (walk.Next(out int index))
        {
            if (resting[index] is { } collider && collider.Spot.Box.Overlaps(area))
            {
                found.Add(collider);
            }
        }
    }

    private void Refresh()
    {
        if (!isStale)
        {
            return;
        }
        isStale = false;
        foreach (Collider collider in moved)
        {
            if (!collider.Spot.IsBoxCurrent)
            {
                collider.Spot.Box = BoxOf(collider);
                collider.Spot.IsBoxCurrent = true;
            }
        }
        if (moved.Count > MaxMovedColliders + (resting.Count / 4))
        {
            Rebuild();
        }
    }

    private void Rebuild()
    {
        int count = 0;
        int capacity = resting.Count + moved.Count;
        if (boxes.Length < capacity)
        {
            boxes = new Bounds[capacity * 2];
            sorted = new Collider[capacity * 2];
        }
        foreach (Collider? collider in resting)
        {
            if (collider is not null)
            {
                sorted[count++] = collider;
            }
        }
        int nowhere = 0;
        foreach (Collider collider in moved)
        {
            if (collider.Spot.Box != Nowhere)
            {
                sorted[count++] = collider;
            }
            else
            {
                collider.Spot.Index = nowhere;
                moved[nowhere++] = collider;
            }
        }
        moved.RemoveRange(nowhere, moved.Count - nowhere);
        for (int i = 0; i < count; i++)
        {
            boxes[i] = sorted[i].Spot.Box;
        }
        tree.Build(boxes.AsSpan(0, count));
        resting.Clear();
        foreach (int number in tree.Order)
        {
            sorted[number].Spot.IsResting = true;
            sorted[number].Spot.Index = resting.Count;
            resting.Add(sorted[number]);
        }
        Array.Clear(sorted, 0, count);
    }

    /// <summary>Returns the bounds of a collider. If it is scaled to zero or its position isn't finite, they are at infinity, where nothing hits it.</summary>
    private static Bounds BoxOf(Collider collider)
    {
        if (collider.Transform.ToWorld.GetDeterminant() == 0f)
        {
            return Nowhere;
        }
        Bounds bounds = collider.Bounds;
        return float.IsFinite(Vector3.Dot(bounds.Min, Vector3.One) + Vector3.Dot(bounds.Max, Vector3.One)) ? bounds : Nowhere;
    }

    internal ref struct RayWalk
    {
        private readonly ColliderMap map;
        private readonly BoundsTree.ThickRay ray;
        private BoundsTree.RayWalk walk;
        private int next;

        internal RayWalk(ColliderMap map, Vector3 origin, Vector3 direction, float margin)
        {
            this.map = map;
            ray = new BoundsTree.ThickRay(origin, direction, margin);
            walk = map.tree.Along(ray);
        }

        /// <summary>Finds the next collider within a distance, which may shrink from call to call.</summary>
        public bool Next(float farthest, out Collider collider)
        {
            while (next < map.moved.Count)
            {
                collider = map.moved[next++];
                float distance = ray.DistanceTo(collider.Spot.Box.Min, collider.Spot.Box.Max);
                if (distance <= farthest && !float.IsPositiveInfinity(distance))
                {
                    return true;
                }
            }
            while (walk.Next(farthest, out int index))
            {
                if (map.resting[index] is { } found)
                {
                    collider = found;
                    return true;
                }
            }
            collider = null!;
            return false;
        }
    }
}

/// <summary>
/// The data that a <see cref="ColliderMap"/> keeps about a collider: its bounds, whether these are up to date, and its index in the
/// list of resting or of moved colliders.
/// </summary>
internal struct MapSpot
{
    public Bounds Box;
    public int Index;
    public bool IsResting;
    public bool IsBoxCurrent;
}
