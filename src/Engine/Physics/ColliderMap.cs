namespace Engine;

/// <summary>Finds colliders by their position. Those that don't move are in a tree, those that have moved lately in a list.</summary>
internal sealed class ColliderMap
{
    private const int MaxMovedColliders = 16;

    private static readonly Bounds InfiniteBounds = new(new Vector3(float.PositiveInfinity), new Vector3(float.PositiveInfinity));

    private readonly BoundsTree tree = new();
    private readonly List<Collider?> resting = [];
    private readonly List<Collider> moved = [];
    private Bounds[] boxes = [];
    private Collider[] sorted = [];
    private bool isStale;

    public void Add(Collider collider)
    {
        collider.MapEntry = new ColliderMapEntry { Index = moved.Count };
        moved.Add(collider);
        isStale = true;
    }

    public void Remove(Collider collider)
    {
        if (collider.MapEntry.IsResting)
        {
            resting[collider.MapEntry.Index] = null;
            return;
        }
        int index = collider.MapEntry.Index;
        moved[index] = moved[^1];
        moved[index].MapEntry.Index = index;
        moved.RemoveAt(moved.Count - 1);
    }

    /// <summary>Called when a collider has moved or changed its shape. Its new bounds are computed at the next query.</summary>
    public void OnColliderMoved(Collider collider)
    {
        if (!collider.MapEntry.IsBoxCurrent)
        {
            return;
        }
        collider.MapEntry.IsBoxCurrent = false;
        isStale = true;
        if (collider.MapEntry.IsResting)
        {
            resting[collider.MapEntry.Index] = null;
            collider.MapEntry.IsResting = false;
            collider.MapEntry.Index = moved.Count;
            moved.Add(collider);
        }
    }

    /// <summary>Enumerates all colliders that a ray may hit; a margin makes the ray thick.</summary>
    public RayWalk WalkAlong(Vector3 origin, Vector3 direction, float margin = 0f)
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
            if (collider.MapEntry.Box.Overlaps(area))
            {
                found.Add(collider);
            }
        }
        BoundsTree.AreaWalk walk = tree.WalkWithin(area);
        while (walk.TryGetNext(out int index))
        {
            if (resting[index] is { } collider && collider.MapEntry.Box.Overlaps(area))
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
            if (!collider.MapEntry.IsBoxCurrent)
            {
                collider.MapEntry.Box = ComputeBox(collider);
                collider.MapEntry.IsBoxCurrent = true;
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
        // Infinite bounds would spoil the tree, so colliders that nothing can hit stay in the list.
        int unreachableCount = 0;
        foreach (Collider collider in moved)
        {
            if (collider.MapEntry.Box != InfiniteBounds)
            {
                sorted[count++] = collider;
            }
            else
            {
                collider.MapEntry.Index = unreachableCount;
                moved[unreachableCount++] = collider;
            }
        }
        moved.RemoveRange(unreachableCount, moved.Count - unreachableCount);
        for (int i = 0; i < count; i++)
        {
            boxes[i] = sorted[i].MapEntry.Box;
        }
        tree.Build(boxes.AsSpan(0, count));
        resting.Clear();
        foreach (int number in tree.Order)
        {
            sorted[number].MapEntry.IsResting = true;
            sorted[number].MapEntry.Index = resting.Count;
            resting.Add(sorted[number]);
        }
        Array.Clear(sorted, 0, count);
    }

    /// <summary>Returns the bounds of a collider. If it is scaled to zero or its position isn't finite, they are at infinity, where nothing hits it.</summary>
    private static Bounds ComputeBox(Collider collider)
    {
        if (collider.Transform.ToWorld.GetDeterminant() == 0f)
        {
            return InfiniteBounds;
        }
        Bounds bounds = collider.Bounds;
        return float.IsFinite(Vector3.Dot(bounds.Min, Vector3.One) + Vector3.Dot(bounds.Max, Vector3.One)) ? bounds : InfiniteBounds;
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
            walk = map.tree.WalkAlong(ray);
        }

        /// <summary>Finds the next collider within a distance, which may shrink from call to call.</summary>
        public bool TryGetNext(float farthest, out Collider collider)
        {
            while (next < map.moved.Count)
            {
                collider = map.moved[next++];
                float distance = ray.DistanceTo(collider.MapEntry.Box.Min, collider.MapEntry.Box.Max);
                if (distance <= farthest && !float.IsPositiveInfinity(distance))
                {
                    return true;
                }
            }
            while (walk.TryGetNext(farthest, out int index))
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
internal struct ColliderMapEntry
{
    public Bounds Box;
    public int Index;
    public bool IsResting;
    public bool IsBoxCurrent;
}
