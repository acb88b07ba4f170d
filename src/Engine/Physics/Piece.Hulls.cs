namespace Engine;

// Boxes and triangles among themselves.
internal readonly partial struct Piece
{
    /// <summary>Two such pieces are apart exactly when some side of one, or some direction across an edge of each, parts them.</summary>
    private bool MeetsAsHull(in Piece other, float within, out PieceContact contact)
    {
        Span<Vector3> edges = stackalloc Vector3[3];
        Span<Vector3> otherEdges = stackalloc Vector3[3];
        GetEdges(edges);
        other.GetEdges(otherEdges);
        Vector3 normal = Vector3.UnitY;
        float gap = float.NegativeInfinity;
        bool isMet = TrySides(other, edges, ref normal, ref gap, within) && other.TrySides(this, otherEdges, ref normal, ref gap, within, isOther: true);
        for (int i = 0; isMet && i < 9; i++)
        {
            isMet = Try(other, Vector3.Cross(edges[i / 3], otherEdges[i % 3]), ref normal, ref gap, within);
        }
        contact = isMet ? new PieceContact(normal, gap, other.NearestInCore(a)) : default;
        return isMet;
    }

    private void GetEdges(Span<Vector3> edges)
    {
        edges[0] = form == Form.Box ? b : b - a;
        edges[1] = form == Form.Box ? c : c - b;
        edges[2] = form == Form.Box ? d : a - c;
    }

    private bool TrySides(in Piece other, ReadOnlySpan<Vector3> edges, ref Vector3 normal, ref float gap, float within, bool isOther = false)
    {
        // Across two edges of a box lies its third, also where that has no length.
        Vector3 face = Vector3.Cross(edges[0], edges[1]);
        for (int i = 0; i < 3; i++)
        {
            Vector3 side = form == Form.Box ? Vector3.Cross(edges[i], edges[(i + 1) % 3]) : Vector3.Cross(face, edges[i]);
            if (!(isOther ? other.Try(this, side, ref normal, ref gap, within) : Try(other, side, ref normal, ref gap, within)))
            {
                return false;
            }
        }
        return form == Form.Box || (isOther ? other.Try(this, face, ref normal, ref gap, within) : Try(other, face, ref normal, ref gap, within));
    }

    /// <summary>Looks how far the pieces are apart in one direction; false when that is too far. Keeps the direction in which they are farthest apart.</summary>
    private bool Try(in Piece other, Vector3 direction, ref Vector3 normal, ref float gap, float within)
    {
        float length = direction.Length();
        if (length < 1e-9f)
        {
            return true;
        }
        direction /= length;
        (float from, float to) = Extent(direction);
        (float otherFrom, float otherTo) = other.Extent(direction);
        float above = from - otherTo;
        float below = otherFrom - to;
        float apart = Math.Max(above, below);
        // What nearly equals an earlier one is the same, found again across two edges.
        if (apart > gap + 1e-5f)
        {
            gap = apart;
            normal = above >= below ? direction : -direction;
        }
        return apart <= within + 1e-4f;
    }

    private (float From, float To) Extent(Vector3 direction)
    {
        float first = Vector3.Dot(a, direction);
        if (form == Form.Box)
        {
            float reach = Math.Abs(Vector3.Dot(b, direction)) + Math.Abs(Vector3.Dot(c, direction)) + Math.Abs(Vector3.Dot(d, direction));
            return (first - reach, first + reach);
        }
        float second = Vector3.Dot(b, direction);
        float third = Vector3.Dot(c, direction);
        return (Math.Min(first, Math.Min(second, third)), Math.Max(first, Math.Max(second, third)));
    }
}
