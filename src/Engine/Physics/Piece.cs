namespace Engine;

/// <summary>
/// A convex piece of a collider in world coordinates: a box, a triangle, or a line with a radius, which is a capsule or, if its
/// length is 0, a ball. The fields a to d are the centre and the half axes of a box, the corners of a triangle, or the ends of a
/// line.
/// </summary>
internal readonly partial struct Piece
{
    private readonly Form form;
    private readonly Vector3 a;
    private readonly Vector3 b;
    private readonly Vector3 c;
    private readonly Vector3 d;

    private Piece(Form form, Vector3 a, Vector3 b, Vector3 c, Vector3 d, float radius)
    {
        this.form = form;
        this.a = a;
        this.b = b;
        this.c = c;
        this.d = d;
        Radius = radius;
    }

    private enum Form : byte
    {
        Round,
        Box,
        Triangle,
    }

    /// <summary>Radius around the line; 0 for a box or triangle.</summary>
    public float Radius { get; }

    public Bounds Bounds
    {
        get
        {
            Vector3 extents;
            switch (form)
            {
                case Form.Box:
                    extents = Vector3.Abs(b) + Vector3.Abs(c) + Vector3.Abs(d);
                    return new Bounds(a - extents, a + extents);
                case Form.Triangle:
                    return new Bounds(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
                default:
                    extents = new Vector3(Radius);
                    return new Bounds(Vector3.Min(a, b) - extents, Vector3.Max(a, b) + extents);
            }
        }
    }

    public static Piece Line(Vector3 from, Vector3 to, float radius) => new(Form.Round, from, to, default, default, radius);

    /// <summary>Creates a capsule around a point of an object, scaled with the object.</summary>
    public static Piece Capsule(Transform transform, Vector3 center, Vector3 up, float height, float radius)
    {
        Vector3 scale = Vector3.Abs(transform.WorldScale);
        radius = Math.Abs(radius) * Math.Max(scale.X, scale.Z);
        Vector3 half = up * Math.Max(0f, (Math.Abs(height) * scale.Y / 2f) - radius);
        Vector3 middle = transform.TransformPoint(center);
        return Line(middle - half, middle + half, radius);
    }

    /// <summary>Creates a box from its centre and the vectors from there to three of its sides.</summary>
    public static Piece Box(Vector3 middle, Vector3 x, Vector3 y, Vector3 z) => new(Form.Box, middle, x, y, z, 0f);

    public static Piece Box(in Bounds bounds)
    {
        Vector3 half = bounds.Size / 2f;
        return Box(bounds.Center, new Vector3(half.X, 0f, 0f), new Vector3(0f, half.Y, 0f), new Vector3(0f, 0f, half.Z));
    }

    public static Piece Triangle(Vector3 a, Vector3 b, Vector3 c) => new(Form.Triangle, a, b, c, default, 0f);

    /// <summary>The normal of a triangle.</summary>
    public Vector3 TriangleNormal => Normalize(Vector3.Cross(b - a, c - a), Vector3.UnitY);

    public Piece MovedBy(Vector3 offset) =>
        form == Form.Box ? new Piece(form, a + offset, b, c, d, Radius) : new Piece(form, a + offset, b + offset, c + offset, d, Radius);

    /// <summary>Returns the point of the piece that is nearest to another point; if that is inside the piece, the point itself.</summary>
    public Vector3 ClosestPoint(Vector3 to)
    {
        Vector3 core = FindNearestInCore(to);
        Vector3 away = to - core;
        float distance = away.Length();
        return distance <= Radius ? to : core + (away * (Radius / distance));
    }

    /// <summary>Returns the nearest point of the core, which is the piece without its radius.</summary>
    private Vector3 FindNearestInCore(Vector3 to) => form switch
    {
        Form.Box => a + (b * Project(to - a, b, -1f)) + (c * Project(to - a, c, -1f)) + (d * Project(to - a, d, -1f)),
        Form.Triangle => FindNearestInTriangle(to),
        _ => a + ((b - a) * Project(to - a, b - a, 0f)),
    };

    /// <summary>Projects a vector onto an axis; returns the result as a multiple of the axis, limited to the range from a minimum to 1.</summary>
    private static float Project(Vector3 offset, Vector3 axis, float min)
    {
        float length = axis.LengthSquared();
        return length > 0f ? Math.Clamp(Vector3.Dot(offset, axis) / length, min, 1f) : 0f;
    }

    /// <summary>Checks in turn whether a corner, an edge or the inner part is nearest.</summary>
    private Vector3 FindNearestInTriangle(Vector3 to)
    {
        Vector3 ab = b - a;
        Vector3 ac = c - a;
        float abToA = Vector3.Dot(ab, to - a);
        float acToA = Vector3.Dot(ac, to - a);
        if (abToA <= 0f && acToA <= 0f)
        {
            return a;
        }
        float abToB = Vector3.Dot(ab, to - b);
        float acToB = Vector3.Dot(ac, to - b);
        if (abToB >= 0f && acToB <= abToB)
        {
            return b;
        }
        float besideAb = (abToA * acToB) - (abToB * acToA);
        if (besideAb <= 0f && abToA >= 0f && abToB <= 0f && abToA > abToB)
        {
            return a + (ab * (abToA / (abToA - abToB)));
        }
        float abToC = Vector3.Dot(ab, to - c);
        float acToC = Vector3.Dot(ac, to - c);
        if (acToC >= 0f && abToC <= acToC)
        {
            return c;
        }
        float besideAc = (abToC * acToA) - (abToA * acToC);
        if (besideAc <= 0f && acToA >= 0f && acToC <= 0f && acToA > acToC)
        {
            return a + (ac * (acToA / (acToA - acToC)));
        }
        float besideBc = (abToB * acToC) - (abToC * acToB);
        float fromB = acToB - abToB;
        float fromC = abToC - acToC;
        if (besideBc <= 0f && fromB >= 0f && fromC >= 0f && fromB + fromC > 0f)
        {
            return b + ((c - b) * (fromB / (fromB + fromC)));
        }
        float whole = besideAb + besideAc + besideBc;
        return whole > 0f ? a + (ab * (besideAc / whole)) + (ac * (besideAb / whole)) : a;
    }
}
