namespace Engine;

// The figure goes ahead in short steps, and after each it is pushed out of what it got into. So it also comes free from what
// has moved into it.
public sealed partial class CapsuleMover
{
    /// <summary>A surface that faces up less than this is a wall, and one that faces down more is a ceiling.</summary>
    private const float Steepest = 0.4f;

    /// <summary>Who stands still presses down by so little that the ground counts from here on.</summary>
    private const float GroundGap = 0.03f;

    /// <summary>How far behind its edge a step is felt, and how thick the feeler is.</summary>
    private const float StepDepth = 0.05f;
    private const float FeelerRadius = 0.01f;

    private const float Tolerance = 1e-5f;
    private const int MostSteps = 1000;
    private const int MostPushes = 16;

    private readonly List<Obstacle> obstacles = [];

    /// <summary>Finds the way that is free, and notes what the figure touches on it.</summary>
    private Vector3 Slide(Vector3 by, List<MoverContact> met)
    {
        Piece figure = Shape;
        float length = by.Length();
        Vector3 direction = length > 0f ? by / length : -Vector3.UnitY;
        // Steps of half a radius pass through nothing. Nobody moves by a thousand of them in a frame.
        float longest = Math.Max(figure.Radius, 0.01f) / 2f;
        int steps = Math.Clamp((int)MathF.Ceiling(length / longest), 1, MostSteps);
        Vector3 step = direction * Math.Min(length / steps, longest);
        Vector3 way = Vector3.Zero;
        for (int i = 0; i < steps; i++)
        {
            Vector3 before = way;
            way += step;
            Piece ahead = figure.MovedBy(way);
            Vector3 margin = new(StepHeight + step.Length() + StepDepth);
            Runtime.Current.Colliders.FindObstacles(new Bounds(ahead.Bounds.Min - margin, ahead.Bounds.Max + margin), Transform, obstacles);
            if (PushlessLayers != 0)
            {
                PassThrough(figure.MovedBy(before));
            }
            if (obstacles.Count > 0)
            {
                way = ComeFree(figure, before, way, direction, met);
            }
        }
        if (by.Y <= 0f)
        {
            FeelGround(figure.MovedBy(way), direction, met);
        }
        obstacles.Clear();
        return way;
    }

    /// <summary>Leaves out what has come into the figure, and may not push it.</summary>
    private void PassThrough(in Piece figure)
    {
        for (int i = obstacles.Count - 1; i >= 0; i--)
        {
            if ((PushlessLayers & (1 << obstacles[i].Collider.Owner.Layer)) != 0 && figure.Meets(obstacles[i].Piece, 0f, out PieceContact contact) && contact.Gap < -FeelerRadius)
            {
                obstacles.RemoveAt(i);
            }
        }
    }

    /// <summary>Pushes the figure out of the obstacles, the deepest first; where there is no room it stays where it was before.</summary>
    private Vector3 ComeFree(in Piece figure, Vector3 before, Vector3 way, Vector3 direction, List<MoverContact> met)
    {
        // Counted from where it stood: the fall of a long frame makes no step higher.
        float highest = figure.Bounds.Min.Y + Math.Max(before.Y, way.Y) + StepHeight;
        for (int i = 0; i < MostPushes; i++)
        {
            Piece now = figure.MovedBy(way);
            if (!FindDeepest(now, out Collider? collider, out PieceContact contact))
            {
                return way;
            }
            Vector3 push = Push(now, contact, highest, direction.Y > 0f, isFirm: i >= MostPushes / 2, out Vector3 normal);
            way += push;
            Note(collider!, normal, direction, met);
        }
        FindDeepest(figure.MovedBy(way), out _, out PieceContact left);
        FindDeepest(figure.MovedBy(before), out _, out PieceContact earlier);
        return left.Gap < -FeelerRadius && left.Gap < earlier.Gap ? before : way;
    }

    private bool FindDeepest(in Piece figure, out Collider? collider, out PieceContact deepest)
    {
        collider = null;
        deepest = default;
        foreach (Obstacle obstacle in obstacles)
        {
            if (figure.Meets(obstacle.Piece, 0f, out PieceContact contact) && contact.Gap < Math.Min(deepest.Gap, -Tolerance))
            {
                deepest = contact;
                collider = obstacle.Collider;
            }
        }
        return collider is not null;
    }

    /// <summary>The way out of an obstacle, and the direction in which its surface faces for the figure.</summary>
    private Vector3 Push(in Piece figure, in PieceContact contact, float highest, bool rises, bool isFirm, out Vector3 normal)
    {
        normal = contact.Normal;
        float depth = -contact.Gap;
        float walkable = Math.Max(0.1f, MathF.Cos(float.DegreesToRadians(SlopeLimit)));
        if (normal.Y >= walkable)
        {
            // Straight up: along the normal a figure at rest would creep downhill.
            return new Vector3(0f, depth / normal.Y, 0f);
        }
        if (!rises && FindStep(figure, contact, highest, walkable, out float lift, out Vector3 top))
        {
            normal = top;
            return new Vector3(0f, lift, 0f);
        }
        // What is too steep stops like a wall, and lifts nobody. Only between two such slopes the figure has to go up.
        var flat = new Vector3(normal.X, 0f, normal.Z);
        float part = flat.LengthSquared();
        return isFirm || part < 0.1f || (rises && normal.Y < 0f) ? normal * depth : flat * (depth / part);
    }

    /// <summary>Feels whether an obstacle is a step with ground on it, and by how much the figure has to rise for it.</summary>
    private bool FindStep(in Piece figure, in PieceContact contact, float highest, float walkable, out float lift, out Vector3 top)
    {
        lift = 0f;
        top = default;
        Bounds bounds = figure.Bounds;
        var ahead = new Vector3(-contact.Normal.X, 0f, -contact.Normal.Z);
        if (contact.Point.Y > highest + Tolerance || ahead.LengthSquared() < 1e-6f)
        {
            return false;
        }
        Vector3 from = contact.Point + (Vector3.Normalize(ahead) * StepDepth);
        from.Y = highest + (2f * FeelerRadius);
        float nearest = from.Y - contact.Point.Y;
        bool isFound = false;
        foreach (Obstacle obstacle in obstacles)
        {
            if (Vector3.Distance(obstacle.Piece.ClosestPoint(from), from) <= FeelerRadius)
            {
                return false;
            }
            if (obstacle.Piece.MeetsBall(from, -Vector3.UnitY, nearest, FeelerRadius, out float distance, out Vector3 normal))
            {
                nearest = distance;
                top = normal;
                isFound = true;
            }
        }
        if (!isFound || top.Y < walkable)
        {
            return false;
        }
        // The round end rolls over the edge.
        float height = from.Y - nearest - FeelerRadius;
        Vector3 middle = bounds.Center;
        float beside = new Vector2(contact.Point.X - middle.X, contact.Point.Z - middle.Z).LengthSquared();
        float above = MathF.Sqrt(Math.Max(0f, (figure.Radius * figure.Radius) - beside));
        lift = height + above - (bounds.Min.Y + figure.Radius);
        return lift > 0f;
    }

    /// <summary>Notes the ground just below the figure, once for each collider.</summary>
    private void FeelGround(in Piece figure, Vector3 direction, List<MoverContact> met)
    {
        for (int i = 0; i < obstacles.Count;)
        {
            Collider collider = obstacles[i].Collider;
            PieceContact nearest = new(default, GroundGap, default);
            for (; i < obstacles.Count && ReferenceEquals(obstacles[i].Collider, collider); i++)
            {
                if (figure.Meets(obstacles[i].Piece, GroundGap, out PieceContact contact) && contact.Gap < nearest.Gap && contact.Normal.Y > Steepest)
                {
                    nearest = contact;
                }
            }
            if (nearest.Normal != default && !StandsOn(collider, met))
            {
                Note(collider, nearest.Normal, direction, met);
            }
        }
    }

    private static bool StandsOn(Collider collider, List<MoverContact> met)
    {
        foreach (MoverContact contact in met)
        {
            if (ReferenceEquals(contact.Collider, collider) && contact.Normal.Y > Steepest)
            {
                return true;
            }
        }
        return false;
    }

    private static void Note(Collider collider, Vector3 normal, Vector3 direction, List<MoverContact> met)
    {
        foreach (MoverContact contact in met)
        {
            if (ReferenceEquals(contact.Collider, collider) && Vector3.Dot(contact.Normal, normal) > 0.99f)
            {
                return;
            }
        }
        met.Add(new MoverContact(collider, normal, direction, collider.Owner.GetAbove<Body>()));
    }
}
