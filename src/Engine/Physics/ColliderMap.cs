namespace Engine;

/// <summary>Knows where all colliders lie: those that rest are in a tree, those that have moved lately in a list.</summary>
internal sealed class ColliderMap
{
    private const int MostMoved = 16;

    private static readonly Bounds Nowhere = new(new Vector3(float.PositiveInfinity), new Vector3(float.PositiveInfinity));

    private readonly BoundsTree tree = new();
    private readonly List<Collider?> resting = [];
    private readonly List<Collider> moved = [];
    private Bounds[] boxes = [];
    private Collider[] sorted = [];
    private bool isStale;

    public void Add(Collider collider)
    {
        collider.Spot = new MapSpot { Place = moved.Count };
        moved.Add(collider);
        isStale = true;
    }

    public void Remove(Collider collider)
    {
        if (collider.Spot.Rests)
        {
            resting[collider.Spot.Place] = null;
            return;
        }
        int place = collider.Spot.Place;
        moved[place] = moved[^1];
        moved[place].Spot.Place = place;
        moved.RemoveAt(moved.Count - 1);
    }

    /// <summary>A collider has moved or got another shape; where it lies is found out when somebody asks.</summary>
    public void NoteMove(Collider collider)
    {
        if (!collider.Spot.IsKnown)
        {
            return;
        }
        collider.Spot.IsKnown = false;
        isStale = true;
        if (collider.Spot.Rests)
        {
            resting[collider.Spot.Place] = null;
            collider.Spot.Rests = false;
            collider.Spot.Place = moved.Count;
            moved.Add(collider);
        }
    }

    /// <summary>All colliders that a ray may meet; a margin makes it thick.</summary>
    public RayWalk Along(Vector3 origin, Vector3 direction, float margin = 0f)
    {
        Refresh();
        return new RayWalk(this, origin, direction, margin);
    }

    /// <summary>All colliders that may reach into an area.</summary>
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
        while (walk.Next(out int place))
        {
            if (resting[place] is { } collider && collider.Spot.Box.Overlaps(area))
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
            if (!collider.Spot.IsKnown)
            {
                collider.Spot.Box = BoxOf(collider);
                collider.Spot.IsKnown = true;
            }
        }
        if (moved.Count > MostMoved + (resting.Count / 4))
        {
            Rebuild();
        }
    }

    private void Rebuild()
    {
        int count = 0;
        int most = resting.Count + moved.Count;
        if (boxes.Length < most)
        {
            boxes = new Bounds[most * 2];
            sorted = new Collider[most * 2];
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
                collider.Spot.Place = nowhere;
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
            sorted[number].Spot.Rests = true;
            sorted[number].Spot.Place = resting.Count;
            resting.Add(sorted[number]);
        }
        Array.Clear(sorted, 0, count);
    }

    /// <summary>What is scaled to nothing is met by nothing, as is what lies at no real place.</summary>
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

        /// <summary>The next collider within a distance, which may shrink from call to call.</summary>
        public bool Next(float farthest, out Collider collider)
        {
            while (next < map.moved.Count)
            {
                collider = map.moved[next++];
                float distance = ray.Enter(collider.Spot.Box.Min, collider.Spot.Box.Max);
                if (distance <= farthest && !float.IsPositiveInfinity(distance))
                {
                    return true;
                }
            }
            while (walk.Next(farthest, out int place))
            {
                if (map.resting[place] is { } found)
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

/// <summary>What a <see cref="ColliderMap"/> knows of a collider.</summary>
internal struct MapSpot
{
    public Bounds Box;
    public int Place;
    public bool Rests;
    public bool IsKnown;
}
