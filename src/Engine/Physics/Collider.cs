namespace Engine;

/// <summary>A shape that rays and the pointer can hit. The layer of its object decides which rays do.</summary>
public abstract class Collider : Component
{
    private List<Collider>? collidersInside;
    private List<Collider>? nearbyColliders;
    private Action? onMoved;

    /// <summary>
    /// Whether others can pass through the collider. The <see cref="ITriggerHandler"/>s on both objects are called when they enter,
    /// stay and leave.
    /// </summary>
    [Authored]
    public bool IsTrigger { get; set; }

    /// <summary>Centre of the shape in local coordinates.</summary>
    [Authored]
    public Vector3 Center
    {
        get;
        set => Reshape(ref field, value);
    }

    /// <summary>The axis-aligned bounds of the shape in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Finds where a ray enters the shape. A ray that begins inside the shape doesn't hit it.</summary>
    public abstract bool Intersects(Ray ray, float farthest, out RayHit hit);

    /// <summary>Returns the point of the shape that is nearest to another point; if that is inside the shape, the point itself.</summary>
    public virtual Vector3 ClosestPoint(Vector3 to) => Shape.ClosestPoint(to);

    /// <summary>Whether two shapes overlap or touch.</summary>
    public bool Overlaps(Collider other) => Bounds.Overlaps(other.Bounds) && OverlapsExactly(other);

    /// <summary>The data that the <see cref="ColliderMap"/> keeps about the collider.</summary>
    internal ColliderMapEntry MapEntry;

    /// <summary>A number that is higher for colliders that were enabled later.</summary>
    internal int Number { get; set; }

    /// <summary>The shape in world coordinates, if it is a single piece.</summary>
    internal virtual Piece Shape => default;

    /// <summary>Finds where a moving ball first touches the shape. A ball that touches it from the start doesn't hit it.</summary>
    internal virtual bool SweepBall(Vector3 from, Vector3 direction, float farthest, float radius, out RayHit hit)
    {
        bool isHit = Shape.SweepBall(from, direction, farthest, radius, out float distance, out Vector3 normal);
        hit = isHit ? new RayHit(this, from + (direction * distance) - (normal * radius), normal, distance) : default;
        return isHit;
    }

    /// <summary>Adds the pieces of the shape that may overlap an area.</summary>
    internal virtual void AddPieces(in Bounds area, List<Obstacle> pieces) => pieces.Add(new Obstacle(this, Shape));

    internal virtual bool Touches(in Piece piece) => Shape.Touches(piece, 0f, out _);

    private protected virtual bool OverlapsExactly(Collider other) => other.Touches(Shape);

    private protected void Reshape<T>(ref T field, T value)
    {
        field = value;
        MarkReshaped();
    }

    private protected void MarkReshaped() => onMoved?.Invoke();

    protected override void OnLateFrame()
    {
        if (IsTrigger)
        {
            collidersInside ??= [];
            NotifyLeaving(isForAll: false);
            int staying = collidersInside.Count;
            NotifyEntering(collidersInside);
            for (int i = 0; i < staying && i < collidersInside.Count; i++)
            {
                CallHandlers(collidersInside[i], static (handler, collider) => handler.OnTriggerStayed(collider));
            }
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        ColliderSet colliders = Runtime.Current.Colliders;
        if (on)
        {
            onMoved ??= () => Runtime.Current.Colliders.OnColliderMoved(this);
            Transform.Moved += onMoved;
            colliders.Add(this);
            return;
        }
        Transform.Moved -= onMoved;
        onMoved = null;
        colliders.Remove(this);
        NotifyLeaving(isForAll: true);
    }

    private void NotifyEntering(List<Collider> entered)
    {
        nearbyColliders ??= [];
        Runtime.Current.Colliders.Find(Bounds, nearbyColliders);
        // A handler may disable this trigger; then no other collider enters it.
        for (int i = 0; i < nearbyColliders.Count && IsActiveAndEnabled; i++)
        {
            Collider other = nearbyColliders[i];
            if (!other.IsTrigger && other.IsActiveAndEnabled && !ReferenceEquals(other.Owner, Owner) && !entered.Contains(other) && Overlaps(other))
            {
                entered.Add(other);
                CallHandlers(other, static (handler, collider) => handler.OnTriggerEntered(collider));
            }
        }
    }

    private void NotifyLeaving(bool isForAll)
    {
        // A handler may disable this trigger, which empties the list.
        for (int i = (collidersInside?.Count ?? 0) - 1; i >= 0; i = Math.Min(i, collidersInside.Count) - 1)
        {
            Collider other = collidersInside![i];
            if (isForAll || !other.IsActiveAndEnabled || !Overlaps(other))
            {
                collidersInside.RemoveAt(i);
                CallHandlers(other, static (handler, collider) => handler.OnTriggerLeft(collider));
            }
        }
    }

    private void CallHandlers(Collider other, Action<ITriggerHandler, Collider> call)
    {
        Owner.CallHandlers(other, call);
        other.Owner.CallHandlers(this, call);
    }
}
