namespace Engine;

// The figure moves in short steps, and after each step it is pushed out of the obstacles that it overlaps. This also frees it from
// objects that have moved into it.
public sealed partial class CapsuleMover
{
    /// <summary>A surface whose normal points up by less than this is a wall; if it points down by more than this, it is a ceiling.</summary>
    private const float MinGroundNormalY = 0.4f;

    /// <summary>Distance at which the ground below the figure counts as touched, because a figure at rest hardly presses down.</summary>
    private const float GroundGap = 0.03f;

    /// <summary>How far behind the edge of an obstacle its top is probed for a step, and the radius of the ball that is used for it.</summary>
    private const float ProbeDepth = 0.05f;
    private const float ProbeRadius = 0.01f;

    private const float Tolerance = 1e-5f;
    private const int MaxSteps = 1000;
    private const int MaxPushes = 16;

    private readonly List<Obstacle> obstacles = [];

    /// <summary>Returns how far the figure can move, and adds everything that it touches to a list.</summary>
    private Vector3 Slide(Vector3 movement, List<MoverContact> touched)
    {
        Piece figure = Shape;
        float length = movement.Length();
        Vector3 direction = length > 0f ? movement / length : -Vector3.UnitY;
        // Steps of half a radius can't pass through anything, and no figure needs a thousand of them in a frame.
        float maxStepLength = Math.Max(figure.Radius, 0.01f) / 2f;
        int steps = Math.Clamp((int)MathF.Ceiling(length / maxStepLength), 1, MaxSteps);
        Vector3 step = direction * Math.Min(length / steps, maxStepLength);
        Vector3 offset = Vector3.Zero;
        for (int i = 0; i < steps; i++)
        {
            Vector3 previousOffset = offset;
            offset += step;
            Piece ahead = figure.MovedBy(offset);
            Vector3 margin = new(StepHeight + step.Length() + ProbeDepth);
            Runtime.Current.Colliders.FindObstacles(new Bounds(ahead.Bounds.Min - margin, ahead.Bounds.Max + margin), Transform, obstacles);
            if (PushlessLayers != 0)
            {
                RemovePushlessObstacles(figure.MovedBy(previousOffset));
            }
            if (obstacles.Count > 0)
            {
                offset = ResolveOverlaps(figure, previousOffset, offset, direction, touched);
            }
        }
        if (movement.Y <= 0f)
        {
            AddGroundContacts(figure.MovedBy(offset), direction, touched);
        }
        obstacles.Clear();
        return offset;
    }

    /// <summary>Removes obstacles that have moved into the figure and are on layers that may not push it.</summary>
    private void RemovePushlessObstacles(in Piece figure)
    {
        for (int i = obstacles.Count - 1; i >= 0; i--)
        {
            if ((PushlessLayers & (1 << obstacles[i].Collider.Owner.Layer)) != 0
                && figure.Touches(obstacles[i].Piece, 0f, out PieceContact contact)
                && contact.Gap < -ProbeRadius)
            {
                obstacles.RemoveAt(i);
            }
        }
    }

    /// <summary>Pushes the figure out of the obstacles, the deepest first. If there is no room, it stays where it was before.</summary>
    private Vector3 ResolveOverlaps(in Piece figure, Vector3 previousOffset, Vector3 offset, Vector3 direction, List<MoverContact> touched)
    {
        // Measured from the earlier position: falling during a long frame must not let the figure climb higher steps.
        float maxStepY = figure.Bounds.Min.Y + Math.Max(previousOffset.Y, offset.Y) + StepHeight;
        for (int i = 0; i < MaxPushes; i++)
        {
            Piece movedFigure = figure.MovedBy(offset);
            if (!FindDeepestContact(movedFigure, out Collider? collider, out PieceContact contact))
            {
                return offset;
            }
            Vector3 push = Push(movedFigure, contact, maxStepY, direction.Y > 0f, canLift: i >= MaxPushes / 2, out Vector3 normal);
            offset += push;
            AddContact(collider!, normal, direction, touched);
        }
        FindDeepestContact(figure.MovedBy(offset), out _, out PieceContact remaining);
        FindDeepestContact(figure.MovedBy(previousOffset), out _, out PieceContact earlier);
        return remaining.Gap < -ProbeRadius && remaining.Gap < earlier.Gap ? previousOffset : offset;
    }

    private bool FindDeepestContact(in Piece figure, out Collider? collider, out PieceContact deepest)
    {
        collider = null;
        deepest = default;
        foreach (Obstacle obstacle in obstacles)
        {
            if (figure.Touches(obstacle.Piece, 0f, out PieceContact contact) && contact.Gap < Math.Min(deepest.Gap, -Tolerance))
            {
                deepest = contact;
                collider = obstacle.Collider;
            }
        }
        return collider is not null;
    }

    /// <summary>Returns the movement out of an obstacle, and the direction in which its surface faces.</summary>
    private Vector3 Push(in Piece figure, in PieceContact contact, float maxStepY, bool isRising, bool canLift, out Vector3 normal)
    {
        normal = contact.Normal;
        float depth = -contact.Gap;
        float minWalkableNormalY = Math.Max(0.1f, MathF.Cos(float.DegreesToRadians(SlopeLimit)));
        if (normal.Y >= minWalkableNormalY)
        {
            // Straight up: along the normal, a figure at rest would creep downhill.
            return new Vector3(0f, depth / normal.Y, 0f);
        }
        if (!isRising && FindStep(figure, contact, maxStepY, minWalkableNormalY, out float lift, out Vector3 topNormal))
        {
            normal = topNormal;
            return new Vector3(0f, lift, 0f);
        }
        // Surfaces that are too steep stop the figure like a wall and don't lift it. It is only lifted if several pushes haven't
        // freed it, for example from between two such surfaces.
        var horizontalNormal = new Vector3(normal.X, 0f, normal.Z);
        float horizontalLengthSquared = horizontalNormal.LengthSquared();
        return canLift || horizontalLengthSquared < 0.1f || (isRising && normal.Y < 0f) ? normal * depth : horizontalNormal * (depth / horizontalLengthSquared);
    }

    /// <summary>Probes whether an obstacle is a step with walkable ground on top, and how far the figure has to rise to climb it.</summary>
    private bool FindStep(in Piece figure, in PieceContact contact, float maxStepY, float minWalkableNormalY, out float lift, out Vector3 topNormal)
    {
        lift = 0f;
        topNormal = default;
        Bounds bounds = figure.Bounds;
        var ahead = new Vector3(-contact.Normal.X, 0f, -contact.Normal.Z);
        if (contact.Point.Y > maxStepY + Tolerance || ahead.LengthSquared() < 1e-6f)
        {
            return false;
        }
        Vector3 probeStart = contact.Point + (Vector3.Normalize(ahead) * ProbeDepth);
        probeStart.Y = maxStepY + (2f * ProbeRadius);
        float nearest = probeStart.Y - contact.Point.Y;
        bool isFound = false;
        foreach (Obstacle obstacle in obstacles)
        {
            if (Vector3.Distance(obstacle.Piece.ClosestPoint(probeStart), probeStart) <= ProbeRadius)
            {
                return false;
            }
            if (obstacle.Piece.SweepBall(probeStart, -Vector3.UnitY, nearest, ProbeRadius, out float distance, out Vector3 normal))
            {
                nearest = distance;
                topNormal = normal;
                isFound = true;
            }
        }
        if (!isFound || topNormal.Y < minWalkableNormalY)
        {
            return false;
        }
        // The figure's lower end is round, so the farther the edge is from its axis, the less it has to rise.
        float height = probeStart.Y - nearest - ProbeRadius;
        Vector3 center = bounds.Center;
        float edgeDistanceSquared = new Vector2(contact.Point.X - center.X, contact.Point.Z - center.Z).LengthSquared();
        float centerAboveEdge = MathF.Sqrt(Math.Max(0f, (figure.Radius * figure.Radius) - edgeDistanceSquared));
        lift = height + centerAboveEdge - (bounds.Min.Y + figure.Radius);
        return lift > 0f;
    }

    /// <summary>Adds the ground just below the figure to the contacts, once for each collider.</summary>
    private void AddGroundContacts(in Piece figure, Vector3 direction, List<MoverContact> touched)
    {
        for (int i = 0; i < obstacles.Count;)
        {
            Collider collider = obstacles[i].Collider;
            PieceContact nearest = new(default, GroundGap, default);
            for (; i < obstacles.Count && ReferenceEquals(obstacles[i].Collider, collider); i++)
            {
                if (figure.Touches(obstacles[i].Piece, GroundGap, out PieceContact contact) && contact.Gap < nearest.Gap && contact.Normal.Y > MinGroundNormalY)
                {
                    nearest = contact;
                }
            }
            if (nearest.Normal != default && !StandsOn(collider, touched))
            {
                AddContact(collider, nearest.Normal, direction, touched);
            }
        }
    }

    private static bool StandsOn(Collider collider, List<MoverContact> touched)
    {
        foreach (MoverContact contact in touched)
        {
            if (ReferenceEquals(contact.Collider, collider) && contact.Normal.Y > MinGroundNormalY)
            {
                return true;
            }
        }
        return false;
    }

    private static void AddContact(Collider collider, Vector3 normal, Vector3 direction, List<MoverContact> touched)
    {
        foreach (MoverContact contact in touched)
        {
            if (ReferenceEquals(contact.Collider, collider) && Vector3.Dot(contact.Normal, normal) > 0.99f)
            {
                return;
            }
        }
        touched.Add(new MoverContact(collider, normal, direction, collider.Owner.GetAbove<Body>()));
    }
}
