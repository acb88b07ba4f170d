namespace Engine;

// Contacts between pieces, both at rest and while one of them moves.
internal readonly partial struct Piece
{
    private const int MaxSteps = 32;

    /// <summary>Whether another piece is within a distance; if so, also returns how they touch.</summary>
    public bool Touches(in Piece other, float maxGap, out PieceContact contact)
    {
        if (form == Form.Round)
        {
            return TouchesAsLine(other, maxGap, out contact);
        }
        if (other.form == Form.Round)
        {
            bool isTouching = other.TouchesAsLine(this, maxGap, out contact);
            contact = contact with { Normal = -contact.Normal, Point = contact.Point + (contact.Normal * contact.Gap) };
            return isTouching;
        }
        return TouchesAsHull(other, maxGap, out contact);
    }

    /// <summary>Finds where a moving ball first touches the piece. A ball that touches it from the start doesn't hit it.</summary>
    public bool SweepBall(Vector3 from, Vector3 direction, float farthest, float radius, out float distance, out Vector3 normal)
    {
        // While the ball moves, its distance from a convex piece is a convex function. So a step along the function's tangent never
        // goes beyond the first contact.
        distance = 0f;
        float touchDistance = radius + Radius;
        Vector3 point = from;
        Vector3 away = point - FindNearestInCore(point);
        float separation = away.Length();
        normal = default;
        if (separation <= touchDistance)
        {
            return false;
        }
        for (int i = 0; i < MaxSteps; i++)
        {
            normal = away / separation;
            float approach = -Vector3.Dot(direction, normal);
            if (approach <= 1e-6f)
            {
                return false;
            }
            distance += (separation - touchDistance) / approach;
            if (distance > farthest)
            {
                return false;
            }
            point = from + (direction * distance);
            away = point - FindNearestInCore(point);
            separation = away.Length();
            if (separation - touchDistance <= 1e-6f * (1f + distance))
            {
                break;
            }
        }
        normal = separation > 0f && touchDistance > 0f ? away / separation : normal;
        return true;
    }

    private bool TouchesAsLine(in Piece other, float maxGap, out PieceContact contact)
    {
        Vector3 point = FindNearestOnLine(other);
        Vector3 core = other.FindNearestInCore(point);
        Vector3 away = point - core;
        float separation = away.Length();
        float touchDistance = Radius + other.Radius;
        if (separation > touchDistance + maxGap)
        {
            contact = default;
            return false;
        }
        Vector3 normal;
        if (separation > 1e-5f)
        {
            normal = away / separation;
        }
        else
        {
            other.FindPenetration(a, b, out normal, out separation);
        }
        contact = new PieceContact(normal, separation - touchDistance, core + (normal * other.Radius));
        return true;
    }

    /// <summary>Returns the point of this piece's line that is nearest to another piece.</summary>
    private Vector3 FindNearestOnLine(in Piece other)
    {
        Vector3 vector = b - a;
        float length = vector.Length();
        if (length == 0f)
        {
            return a;
        }
        // Along the line, the distance from a convex piece first decreases and then increases, so the nearest point is found by
        // halving. Beside a wall the distance is constant, and the first end will do.
        float tolerance = 1e-4f * length;
        if (Vector3.Dot(a - other.FindNearestInCore(a), vector) >= -tolerance)
        {
            return a;
        }
        if (Vector3.Dot(b - other.FindNearestInCore(b), vector) <= tolerance)
        {
            return b;
        }
        float low = 0f;
        float high = 1f;
        for (int i = 0; i < 18; i++)
        {
            float middle = (low + high) / 2f;
            Vector3 point = a + (vector * middle);
            if (Vector3.Dot(point - other.FindNearestInCore(point), vector) < 0f)
            {
                low = middle;
            }
            else
            {
                high = middle;
            }
        }
        return a + (vector * high);
    }

    /// <summary>Finds the shortest way out of this piece's core for a line that pierces it. The distance is 0 or negative.</summary>
    private void FindPenetration(Vector3 from, Vector3 to, out Vector3 normal, out float distance)
    {
        distance = float.NegativeInfinity;
        normal = Vector3.UnitY;
        switch (form)
        {
            case Form.Box:
                TryAxis(b, ref normal, ref distance, a, from, to);
                TryAxis(c, ref normal, ref distance, a, from, to);
                TryAxis(d, ref normal, ref distance, a, from, to);
                break;
            case Form.Triangle:
                // Towards the line's upper end, so that a figure that has sunk into the ground is pushed up again.
                normal = TriangleNormal;
                normal = Vector3.Dot(normal, from.Y > to.Y ? from - to : to - from) < 0f ? -normal : normal;
                distance = Math.Min(0f, Math.Min(Vector3.Dot(from - a, normal), Vector3.Dot(to - a, normal)));
                break;
            default:
                normal = Normalize(Vector3.Cross(b - a, to - from), Vector3.UnitX);
                distance = 0f;
                break;
        }
        distance = float.IsFinite(distance) ? distance : 0f;

        static void TryAxis(Vector3 axis, ref Vector3 normal, ref float distance, Vector3 middle, Vector3 from, Vector3 to)
        {
            float half = axis.Length();
            if (half == 0f)
            {
                return;
            }
            Vector3 side = axis / half;
            float one = Vector3.Dot(from - middle, side);
            float other = Vector3.Dot(to - middle, side);
            float above = Math.Min(one, other) - half;
            float below = -Math.Max(one, other) - half;
            if (Math.Max(above, below) > distance)
            {
                distance = Math.Max(above, below);
                normal = above >= below ? side : -side;
            }
        }
    }

    private static Vector3 Normalize(Vector3 vector, Vector3 fallback)
    {
        float length = vector.Length();
        return length > 1e-9f ? vector / length : fallback;
    }
}

/// <summary>
/// The contact of a piece with another one: the direction away from the other piece, the gap between them (negative if they overlap)
/// and the other piece's nearest point.
/// </summary>
internal readonly record struct PieceContact(Vector3 Normal, float Gap, Vector3 Point);
