namespace Engine;

/// <summary>
/// Lets its object fall, slide and come to rest, as the colliders on it and below it allow. It never turns. It moves after the
/// game's frame hooks.
/// </summary>
[FrameOrder(100)]
public sealed class Body : Component
{
    private const float Gravity = 9.81f;
    private const float Friction = 0.6f;
    private const int MostSteps = 100;
    private const int MostPushes = 8;

    private readonly List<Collider> colliders = [];
    private readonly List<Obstacle> own = [];
    private readonly List<Obstacle> obstacles = [];

    /// <summary>Units a second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>The game alone moves the object.</summary>
    [Authored]
    public bool IsKinematic { get; set; }

    protected override void OnFrame()
    {
        float seconds = Runtime.Current.Time.Delta;
        if (IsKinematic || seconds <= 0f)
        {
            return;
        }
        Velocity -= new Vector3(0f, Gravity * seconds, 0f);
        if (!float.IsFinite(Velocity.LengthSquared()))
        {
            Velocity = Vector3.Zero;
            return;
        }
        own.Clear();
        Owner.CollectBelow(colliders);
        foreach (Collider collider in colliders)
        {
            if (!collider.IsTrigger && collider.IsActiveAndEnabled)
            {
                own.Add(new Obstacle(collider, collider is MeshCollider ? Piece.Box(collider.Bounds) : collider.Shape));
            }
        }
        colliders.Clear();
        Vector3 way = Slide(seconds);
        if (way.LengthSquared() > 1e-12f)
        {
            Transform.Position += way;
        }
    }

    private Vector3 Slide(float seconds)
    {
        if (own.Count == 0)
        {
            return Velocity * seconds;
        }
        Bounds bounds = own[0].Piece.Bounds;
        float thinnest = float.PositiveInfinity;
        foreach (Obstacle part in own)
        {
            Bounds one = part.Piece.Bounds;
            bounds = new Bounds(Vector3.Min(bounds.Min, one.Min), Vector3.Max(bounds.Max, one.Max));
            thinnest = Math.Min(thinnest, Math.Min(one.Size.X, Math.Min(one.Size.Y, one.Size.Z)));
        }
        int steps = Math.Clamp((int)MathF.Ceiling(Velocity.Length() * seconds / Math.Max(thinnest / 4f, 0.01f)), 1, MostSteps);
        Vector3 way = Vector3.Zero;
        for (int i = 0; i < steps; i++)
        {
            Vector3 step = Velocity * (seconds / steps);
            way += step;
            Vector3 margin = new(step.Length() + 0.01f);
            Runtime.Current.Colliders.FindObstacles(new Bounds(bounds.Min + way - margin, bounds.Max + way + margin), Transform, obstacles);
            for (int push = 0; push < MostPushes && FindDeepest(way, out PieceContact contact); push++)
            {
                way += Rebound(contact);
            }
        }
        return way;
    }

    private bool FindDeepest(Vector3 way, out PieceContact deepest)
    {
        deepest = new PieceContact(default, -1e-5f, default);
        foreach (Obstacle part in own)
        {
            Piece piece = part.Piece.MovedBy(way);
            foreach (Obstacle obstacle in obstacles)
            {
                if (piece.Meets(obstacle.Piece, 0f, out PieceContact contact) && contact.Gap < deepest.Gap)
                {
                    deepest = contact;
                }
            }
        }
        return deepest.Normal != default;
    }

    /// <summary>Takes away the speed into a surface, and what friction costs along it; gives the way out.</summary>
    private Vector3 Rebound(in PieceContact contact)
    {
        Vector3 normal = contact.Normal;
        float into = -Vector3.Dot(Velocity, normal);
        if (into > 0f)
        {
            Vector3 along = Velocity + (normal * into);
            float speed = along.Length();
            Velocity = speed > Friction * into ? along * (1f - (Friction * into / speed)) : Vector3.Zero;
        }
        // Where friction holds it, it must not creep downhill.
        bool isHeld = normal.Y > 0f && new Vector2(normal.X, normal.Z).Length() < Friction * normal.Y;
        return isHeld ? new Vector3(0f, -contact.Gap / normal.Y, 0f) : normal * -contact.Gap;
    }
}
