namespace Engine;

/// <summary>A shape that rays and the pointer meet. The layer of its object decides which rays.</summary>
public abstract class Collider : Component
{
    private List<Collider>? inside;

    /// <summary>Lets others pass, and tells the <see cref="ITriggerHandler"/>s on both objects when they enter and leave.</summary>
    [Authored]
    public bool IsTrigger { get; set; }

    /// <summary>The middle of the shape in the object's own coordinates.</summary>
    [Authored]
    public Vector3 Center { get; set; }

    /// <summary>The smallest upright box in the world that holds the shape.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Finds where a ray enters the shape; a ray that begins within it doesn't meet it.</summary>
    public abstract bool Meets(Ray ray, float farthest, out RayHit hit);

    /// <summary>The point of the shape that is nearest to another; the point itself where it lies within.</summary>
    public abstract Vector3 ClosestPoint(Vector3 to);

    /// <summary>Whether two shapes share a point.</summary>
    public bool Overlaps(Collider other) => Bounds.Overlaps(other.Bounds) && ShapeOverlap.Test(this, other);

    protected override void OnLateFrame()
    {
        if (IsTrigger)
        {
            inside ??= [];
            TellLeaving(everyone: false);
            TellEntering(inside);
        }
    }

    private protected override void OnSwitched(bool on)
    {
        if (on)
        {
            Runtime.Current.Colliders.Add(this);
            return;
        }
        Runtime.Current.Colliders.Remove(this);
        TellLeaving(everyone: true);
    }

    private void TellEntering(List<Collider> known)
    {
        IReadOnlyList<Collider> all = Runtime.Current.Colliders.All;
        for (int i = 0; i < all.Count; i++)
        {
            Collider other = all[i];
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
