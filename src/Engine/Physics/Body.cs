/*
 * Moves an object under gravity and stops it at obstacles. Each frame with positive delta time,
 * unless the body is kinematic, OnFrame updates the velocity and gathers the object's solid
 * colliders as pieces. Slide then advances in short steps, and after each one repeatedly takes the
 * deepest overlap and pushes the body out of it. The pieces keep their positions from the start of
 * the frame; the running movement is only an offset, applied to the transform once at the end.
 */
namespace Engine;

/// <summary>
/// Lets its object fall, slide and come to rest. Its shape consists of the colliders on the object and below it. It never rotates,
/// and it moves after the game's frame hooks.
/// </summary>
[FrameOrder(100)]
public sealed class Body : Component
{
    private const float Gravity = 9.81f;
    private const float Friction = 0.6f;
    private const int MaxSteps = 100;
    private const int MaxPushes = 8;

    /// <summary>
    /// The lists are reused between frames to avoid allocations. CollectBelow appends, so this one
    /// must be emptied after use.
    /// </summary>
    private readonly List<Collider> colliders = [];
    private readonly List<Obstacle> ownPieces = [];
    private readonly List<Obstacle> obstacles = [];

    /// <summary>Velocity in units per second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Whether only the game moves the object.</summary>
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
        // Also catches a finite velocity whose squared length overflows; the body then stops and
        // skips this frame's movement.
        if (!float.IsFinite(Velocity.LengthSquared()))
        {
            Velocity = Vector3.Zero;
            return;
        }
        ownPieces.Clear();
        Owner.CollectBelow(colliders);
        foreach (Collider collider in colliders)
        {
            if (!collider.IsTrigger && collider.IsActiveAndEnabled)
            {
                // A mesh takes part in the body's own shape only as its bounding box.
                ownPieces.Add(new Obstacle(collider, collider is MeshCollider ? Piece.Box(collider.Bounds) : collider.Shape));
            }
        }
        colliders.Clear();
        Vector3 movement = Slide(seconds);
        // Movements up to a millionth of a unit are dropped, so a resting body doesn't mark its
        // transform and children as moved.
        if (movement.LengthSquared() > 1e-12f)
        {
            Transform.Position += movement;
        }
    }

    private Vector3 Slide(float seconds)
    {
        if (ownPieces.Count == 0)
        {
            return Velocity * seconds;
        }
        Bounds bounds = ownPieces[0].Piece.Bounds;
        float minThickness = float.PositiveInfinity;
        foreach (Obstacle ownPiece in ownPieces)
        {
            Bounds pieceBounds = ownPiece.Piece.Bounds;
            bounds = new Bounds(Vector3.Min(bounds.Min, pieceBounds.Min), Vector3.Max(bounds.Max, pieceBounds.Max));
            minThickness = Math.Min(minThickness, Math.Min(pieceBounds.Size.X, Math.Min(pieceBounds.Size.Y, pieceBounds.Size.Z)));
        }
        // A step covers at most a quarter of the thinnest piece, unless MaxSteps caps the count,
        // so that thin obstacles aren't skipped. At 20 units per second, 1/60 s and thickness 1,
        // 0.333 / 0.25 rounds up to 2 steps.
        int steps = Math.Clamp((int)MathF.Ceiling(Velocity.Length() * seconds / Math.Max(minThickness / 4f, 0.01f)), 1, MaxSteps);
        Vector3 movement = Vector3.Zero;
        for (int i = 0; i < steps; i++)
        {
            // Read anew in each step, because contacts change the velocity.
            Vector3 step = Velocity * (seconds / steps);
            movement += step;
            Vector3 margin = new(step.Length() + 0.01f);
            Runtime.Current.Colliders.FindObstacles(new Bounds(bounds.Min + movement - margin, bounds.Max + movement + margin), Transform, obstacles);
            for (int push = 0; push < MaxPushes && FindDeepestContact(movement, out PieceContact contact); push++)
            {
                movement += ResolveContact(contact);
            }
        }
        return movement;
    }

    private bool FindDeepestContact(Vector3 movement, out PieceContact deepest)
    {
        // Overlap is a negative gap. Starting just below zero ignores mere touching, and the
        // default normal means that nothing was found.
        deepest = new PieceContact(default, -1e-5f, default);
        foreach (Obstacle ownPiece in ownPieces)
        {
            Piece piece = ownPiece.Piece.MovedBy(movement);
            foreach (Obstacle obstacle in obstacles)
            {
                if (piece.Touches(obstacle.Piece, 0f, out PieceContact contact) && contact.Gap < deepest.Gap)
                {
                    deepest = contact;
                }
            }
        }
        return deepest.Normal != default;
    }

    /// <summary>Removes the speed into a surface and applies friction along it; returns the movement out of the surface.</summary>
    private Vector3 ResolveContact(in PieceContact contact)
    {
        Vector3 normal = contact.Normal;
        float speedIntoSurface = -Vector3.Dot(Velocity, normal);
        if (speedIntoSurface > 0f)
        {
            Vector3 slidingVelocity = Velocity + (normal * speedIntoSurface);
            float speed = slidingVelocity.Length();
            // With velocity (4, -5, 0) on a level floor, friction takes 0.6 * 5 = 3 from the
            // sliding speed 4 and leaves (1, 0, 0). A sliding speed of 3 or less becomes zero,
            // which also avoids dividing by zero.
            Velocity = speed > Friction * speedIntoSurface ? slidingVelocity * (1f - (Friction * speedIntoSurface / speed)) : Vector3.Zero;
        }
        // Where friction holds the object, push it straight up; along the normal it would creep downhill.
        bool isHeldByFriction = normal.Y > 0f && new Vector2(normal.X, normal.Z).Length() < Friction * normal.Y;
        // Dividing by normal.Y makes the lift clear the whole overlap: for a gap of -0.096 and
        // normal.Y 0.96 it is 0.1.
        return isHeldByFriction ? new Vector3(0f, -contact.Gap / normal.Y, 0f) : normal * -contact.Gap;
    }
}
