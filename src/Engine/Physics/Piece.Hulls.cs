namespace Engine;

// Contacts between boxes and triangles.
internal readonly partial struct Piece
{
    /// <summary>
    /// Finds the contact with the separating axis test: two convex pieces are apart exactly if they are apart along a face normal of
    /// one, or along the cross product of an edge of each.
    /// </summary>
    private bool TouchesAsHull(in Piece other, float maxGap, out PieceContact contact)
    {
        Span<Vector3> edges = stackalloc Vector3[3];
        Span<Vector3> otherEdges = stackalloc Vector3[3];
        GetEdges(edges);
        other.GetEdges(otherEdges);
        Vector3 normal = Vector3.UnitY;
        float gap = float.NegativeInfinity;
        bool isTouching = TestSides(other, edges, ref normal, ref gap, maxGap) && other.TestSides(this, otherEdges, ref normal, ref gap, maxGap, isOther: true);
        for (int i = 0; isTouching && i < 9; i++)
        {
            isTouching = TestDirection(other, Vector3.Cross(edges[i / 3], otherEdges[i % 3]), ref normal, ref gap, maxGap);
        }
        contact = isTouching ? new PieceContact(normal, gap, other.FindNearestInCore(a)) : default;
        return isTouching;
    }

    private void GetEdges(Span<Vector3> edges)
    {
        edges[0] = form == Form.Box ? b : b - a;
        edges[1] = form == Form.Box ? c : c - b;
        edges[2] = form == Form.Box ? d : a - c;
    }

    /// <summary>
    /// Tests the directions of this piece's sides. <paramref name="isOther"/> says that this is the second piece of the contact,
    /// whose normal always points towards the first.
    /// </summary>
    private bool TestSides(in Piece other, ReadOnlySpan<Vector3> edges, ref Vector3 normal, ref float gap, float maxGap, bool isOther = false)
    {
        // For a box, the cross product of two edges gives the direction of the third, even if that has no length.
        Vector3 face = Vector3.Cross(edges[0], edges[1]);
        for (int i = 0; i < 3; i++)
        {
            Vector3 side = form == Form.Box ? Vector3.Cross(edges[i], edges[(i + 1) % 3]) : Vector3.Cross(face, edges[i]);
            if (!(isOther ? other.TestDirection(this, side, ref normal, ref gap, maxGap) : TestDirection(other, side, ref normal, ref gap, maxGap)))
            {
                return false;
            }
        }
        return form == Form.Box
            || (isOther ? other.TestDirection(this, face, ref normal, ref gap, maxGap) : TestDirection(other, face, ref normal, ref gap, maxGap));
    }

    /// <summary>
    /// Measures the gap between the pieces along a direction; returns false if it is too large. Remembers the direction with the
    /// largest gap.
    /// </summary>
    private bool TestDirection(in Piece other, Vector3 direction, ref Vector3 normal, ref float gap, float maxGap)
    {
        float length = direction.Length();
        if (length < 1e-9f)
        {
            return true;
        }
        direction /= length;
        (float from, float to) = GetExtent(direction);
        (float otherFrom, float otherTo) = other.GetExtent(direction);
        float above = from - otherTo;
        float below = otherFrom - to;
        float directionGap = Math.Max(above, below);
        // A nearly equal gap belongs to the same direction, found again from two edges.
        if (directionGap > gap + 1e-5f)
        {
            gap = directionGap;
            normal = above >= below ? direction : -direction;
        }
        return directionGap <= maxGap + 1e-4f;
    }

    private (float From, float To) GetExtent(Vector3 direction)
    {
        float first = Vector3.Dot(a, direction);
        if (form == Form.Box)
        {
            float halfExtent = Math.Abs(Vector3.Dot(b, direction)) + Math.Abs(Vector3.Dot(c, direction)) + Math.Abs(Vector3.Dot(d, direction));
            return (first - halfExtent, first + halfExtent);
        }
        float second = Vector3.Dot(b, direction);
        float third = Vector3.Dot(c, direction);
        return (Math.Min(first, Math.Min(second, third)), Math.Max(first, Math.Max(second, third)));
    }
}
