namespace Engine;

/// <summary>A shape that rays and the pointer meet. The layer of its object decides which rays.</summary>
public abstract class Collider : Component
{
    private List<Collider>? inside;
    private List<Collider>? near;
    private Action? onMoved;

    /// <summary>Lets others pass, and tells the <see cref="ITriggerHandler"/>s on both objects while they are within.</summary>
    [Authored]
    public bool IsTrigger { get; set; }

    /// <summary>The middle of the shape in the object's own coordinates.</summary>
    [Authored]
    public Vector3 Center
    {
        get;
        set => Reshape(ref field, value);
    }

    /// <summary>The smallest upright box in the world that holds the shape.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Finds where a ray enters the shape; a ray that begins within it doesn't meet it.</summary>
    public abstract bool Meets(Ray ray, float farthest, out RayHit hit);

    /// <summary>The point of the shape that is nearest to another; the point itself where it lies within.</summary>
    public virtual Vector3 ClosestPoint(Vector3 to) => Shape.ClosestPoint(to);

    /// <summary>Whether two shapes share a point.</summary>
    public bool Overlaps(Collider other) => Bounds.Overlaps(other.Bounds) && Joins(other);

    /// <summary>What the <see cref="ColliderMap"/> knows of the collider.</summary>
    internal MapSpot Spot;

    /// <summary>Counts up with every collider that begins to work.</summary>
    internal int Number { get; set; }

    /// <summary>The shape in the world where it is a single piece.</summary>
    internal virtual Piece Shape => default;

    /// <summary>Finds where a ball first touches the shape on its way; one that touches it from the start doesn't meet it.</summary>
    internal virtual bool MeetsBall(Vector3 from, Vector3 direction, float farthest, float radius, out RayHit hit)
    {
        bool isMet = Shape.MeetsBall(from, direction, farthest, radius, out float distance, out Vector3 normal);
        hit = isMet ? new RayHit(this, from + (direction * distance) - (normal * radius), normal, distance) : default;
        return isMet;
    }

    /// <summary>Adds the pieces of the shape that may reach into an area.</summary>
    internal virtual void AddPieces(in Bounds area, List<Obstacle> pieces) => pieces.Add(new Obstacle(this, Shape));

    internal virtual bool Touches(in Piece piece) => Shape.Meets(piece, 0f, out _);

    private protected virtual bool Joins(Collider other) => other.Touches(Shape);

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
            inside ??= [];
            TellLeaving(everyone: false);
            int staying = inside.Count;
            TellEntering(inside);
            for (int i = 0; i < staying && i < inside.Count; i++)
            {
                Tell(inside[i], static (handler, met) => handler.OnTriggerStayed(met));
            }
        }
    }

    private protected override void OnSwitched(bool on)
    {
        ColliderSet all = Runtime.Current.Colliders;
        if (on)
        {
            onMoved ??= () => Runtime.Current.Colliders.NoteMove(this);
            Transform.Moved += onMoved;
            all.Add(this);
            return;
        }
        Transform.Moved -= onMoved;
        onMoved = null;
        all.Remove(this);
        TellLeaving(everyone: true);
    }

    private void TellEntering(List<Collider> known)
    {
        near ??= [];
        Runtime.Current.Colliders.Find(Bounds, near);
        for (int i = 0; i < near.Count; i++)
        {
            Collider other = near[i];
            if (!other.IsTrigger && other.IsActiveAndEnabled && !ReferenceEquals(other.Owner, Owner) && !known.Contains(other) && Overlaps(other))
            {
                known.Add(other);
                Tell(other, static (handler, met) => handler.OnTriggerEntered(met));
            }
        }
    }

    private void TellLeaving(bool everyone)
    {
        for (int i = (inside?.Count ?? 0) - 1; i >= 0; i--)
        {
            Collider other = inside![i];
            if (everyone || !other.IsActiveAndEnabled || !Overlaps(other))
            {
                inside.RemoveAt(i);
                Tell(other, static (handler, left) => handler.OnTriggerLeft(left));
            }
        }
    }

    private void Tell(Collider other, Action<ITriggerHandler, Collider> call)
    {
        Owner.Send(other, call);
        other.Owner.Send(this, call);
    }
}
