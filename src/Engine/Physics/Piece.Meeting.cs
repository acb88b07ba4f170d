namespace Engine;

// How pieces meet: where they lie, and while one of them moves.
internal readonly partial struct Piece
{
    private const int MostSteps = 32;

    /// <summary>Finds whether another piece is as near as a distance, and what lies between.</summary>
    public bool Meets(in Piece other, float within, out PieceContact contact)
    {
        if (form == Form.Round)
        {
            return MeetsAsLine(other, within, out contact);
        }
        if (other.form == Form.Round)
        {
            bool isMet = other.MeetsAsLine(this, within, out contact);
            contact = contact with { Normal = -contact.Normal, Point = contact.Point + (contact.Normal * contact.Gap) };
            return isMet;
        }
        return MeetsAsHull(other, within, out contact);
    }

    /// <summary>Finds where a ball first touches the piece on its way; one that touches it from the start doesn't meet it.</summary>
    public bool MeetsBall(Vector3 from, Vector3 direction, float farthest, float radius, out float distance, out Vector3 normal)
    {
        // How far the ball is from a convex piece changes along its way as a curve that bends upwards. So each step along the
        // curve's tangent ends before the piece or at it.
        distance = 0f;
        float reach = radius + Radius;
        Vector3 at = from;
        Vector3 away = at - NearestInCore(at);
        float apart = away.Length();
        normal = default;
        if (apart <= reach)
        {
            return false;
        }
        for (int i = 0; i < MostSteps; i++)
        {
            normal = away / apart;
            float approach = -Vector3.Dot(direction, normal);
            if (approach <= 1e-6f)
            {
                return false;
            }
            distance += (apart - reach) / approach;
            if (distance > farthest)
            {
                return false;
            }
            at = from + (direction * distance);
            away = at - NearestInCore(at);
            apart = away.Length();
            if (apart - reach <= 1e-6f * (1f + distance))
            {
                break;
            }
        }
        normal = apart > 0f && reach > 0f ? away / apart : normal;
        return true;
    }

    private bool MeetsAsLine(in Piece other, float within, out PieceContact contact)
    {
        Vector3 at = NearestOnLine(other);
        Vector3 core = other.NearestInCore(at);
        Vector3 away = at - core;
        float apart = away.Length();
        float reach = Radius + other.Radius;
        if (apart > reach + within)
        {
            contact = default;
            return false;
        }
        Vector3 normal;
        if (apart > 1e-5f)
        {
            normal = away / apart;
        }
        else
        {
            other.WayOut(a, b, out normal, out apart);
        }
        contact = new PieceContact(normal, apart - reach, core + (normal * other.Radius));
        return true;
    }

    /// <summary>The point of the own line that is nearest to another piece.</summary>
    private Vector3 NearestOnLine(in Piece other)
    {
        Vector3 way = b - a;
        float length = way.Length();
        if (length == 0f)
        {
            return a;
        }
        // The way to a convex piece gets shorter up to the nearest point, and longer from there on. Beside a wall it stays
        // the same, and the first end will do.
        float slack = 1e-4f * length;
        if (Vector3.Dot(a - other.NearestInCore(a), way) >= -slack)
        {
            return a;
        }
        if (Vector3.Dot(b - other.NearestInCore(b), way) <= slack)
        {
            return b;
        }
        float low = 0f;
        float high = 1f;
        for (int i = 0; i < 18; i++)
        {
            float middle = (low + high) / 2f;
            Vector3 at = a + (way * middle);
            if (Vector3.Dot(at - other.NearestInCore(at), way) < 0f)
            {
                low = middle;
            }
            else
            {
                high = middle;
            }
        }
        return a + (way * high);
    }

    /// <summary>The shortest way on which a line that pierces the core leaves it. Its distance counts as less than nothing.</summary>
    private void WayOut(Vector3 from, Vector3 to, out Vector3 normal, out float distance)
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
                // Towards the upper end, so that whoever sank into the ground comes up again.
                normal = Face;
                normal = Vector3.Dot(normal, from.Y > to.Y ? from - to : to - from) < 0f ? -normal : normal;
                distance = Math.Min(0f, Math.Min(Vector3.Dot(from - a, normal), Vector3.Dot(to - a, normal)));
                break;
            default:
                normal = Unit(Vector3.Cross(b - a, to - from), Vector3.UnitX);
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

    private static Vector3 Unit(Vector3 way, Vector3 otherwise)
    {
        float length = way.Length();
        return length > 1e-9f ? way / length : otherwise;
    }
}

/// <summary>How one piece lies to another: the direction from the other one, the room between them (less than 0 where they overlap), and the other's nearest point.</summary>
internal readonly record struct PieceContact(Vector3 Normal, float Gap, Vector3 Point);
