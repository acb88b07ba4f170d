/*
 * Decides by the kinds of the two colliders: a sphere is measured from its centre to the nearest
 * point of the other one, and two boxes get a separating axis test. Other pairs count as
 * overlapping without being measured. The box test tries up to 15 directions with IsParted and
 * stops at the first that parts the boxes.
 */
namespace Engine;

/// <summary>Tells whether two colliders share a point.</summary>
internal static class ShapeOverlap
{
    public static bool Test(Collider a, Collider b) => (a, b) switch
    {
        (SphereCollider sphere, _) => Reaches(sphere, b),
        (_, SphereCollider sphere) => Reaches(sphere, a),
        (BoxCollider box, BoxCollider other) => AreBoxesJoined(box, other),
        _ => true,
    };

    private static bool Reaches(SphereCollider sphere, Collider other)
    {
        Vector3 center = sphere.WorldCenter;
        // Just touching counts as overlap.
        return Vector3.Distance(other.ClosestPoint(center), center) <= sphere.WorldRadius;
    }

    /// <summary>Two boxes are apart exactly when some side of one, or some direction across an edge of each, parts them.</summary>
    private static bool AreBoxesJoined(BoxCollider a, BoxCollider b)
    {
        Span<Vector3> sidesOfA = stackalloc Vector3[3];
        Span<Vector3> sidesOfB = stackalloc Vector3[3];
        for (int i = 0; i < 3; i++)
        {
            sidesOfA[i] = BoxCollider.HalfAxis(a.Transform.ToWorld, a.Size, i);
            sidesOfB[i] = BoxCollider.HalfAxis(b.Transform.ToWorld, b.Size, i);
        }
        Vector3 between = b.Transform.TransformPoint(b.Center) - a.Transform.TransformPoint(a.Center);
        for (int i = 0; i < 3; i++)
        {
            // Across two sides of one box lies its third, also where that has no length.
            if (IsParted(Vector3.Cross(sidesOfA[i], sidesOfA[(i + 1) % 3]), between, sidesOfA, sidesOfB)
                || IsParted(Vector3.Cross(sidesOfB[i], sidesOfB[(i + 1) % 3]), between, sidesOfA, sidesOfB))
            {
                return false;
            }
            for (int j = 0; j < 3; j++)
            {
                if (IsParted(Vector3.Cross(sidesOfA[i], sidesOfB[j]), between, sidesOfA, sidesOfB))
                {
                    return false;
                }
            }
        }
        return true;
    }

    private static bool IsParted(Vector3 direction, Vector3 between, ReadOnlySpan<Vector3> sidesOfA, ReadOnlySpan<Vector3> sidesOfB)
    {
        float length = direction.Length();
        // Parallel edges have a cross product near zero, which can't be normalised. It parts
        // nothing, so the other directions decide.
        if (length < 1e-6f)
        {
            return false;
        }
        direction /= length;
        float reach = 0f;
        for (int i = 0; i < 3; i++)
        {
            reach += Math.Abs(Vector3.Dot(direction, sidesOfA[i])) + Math.Abs(Vector3.Dot(direction, sidesOfB[i]));
        }
        // If each box reaches 0.5 along the direction, reach is 1: centres 1.2 apart are parted,
        // while centres exactly 1 apart still count as joined, with a small margin for rounding.
        return Math.Abs(Vector3.Dot(direction, between)) > reach + 1e-4f;
    }
}
