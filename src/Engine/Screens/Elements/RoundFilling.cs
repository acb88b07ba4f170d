namespace Engine;

/// <summary>Cuts a sector out of a rectangle, as the hand of a clock sweeps it.</summary>
internal static class RoundFilling
{
    /// <summary>Adds the part between two angles; 0 is at the top, and they grow clockwise.</summary>
    public static void Add(GraphicMesh mesh, Rect area, Rect uv, Color color, float start, float sweep)
    {
        uint tint = color.ToRgba32();
        int center = AddCorner(mesh, area, uv, tint, Vector2.Zero);
        int last = AddCorner(mesh, area, uv, tint, Edge(start));
        float end = start + sweep;
        // The rectangle's corners lie at 45, 135, 225 and 315 degrees.
        for (float corner = (MathF.Floor((start - 45f) / 90f) * 90f) + 135f; corner < end; corner += 90f)
        {
            last = Join(mesh, center, last, AddCorner(mesh, area, uv, tint, Edge(corner)));
        }
        Join(mesh, center, last, AddCorner(mesh, area, uv, tint, Edge(end)));
    }

    private static int Join(GraphicMesh mesh, int center, int from, int to)
    {
        mesh.AddTriangle(center, from, to);
        return to;
    }

    /// <summary>Where a hand meets the edge of the square from -1 to 1.</summary>
    private static Vector2 Edge(float angle)
    {
        (float x, float y) = MathF.SinCos(angle * (MathF.PI / 180f));
        return new Vector2(x, y) / Math.Max(MathF.Abs(x), MathF.Abs(y));
    }

    private static int AddCorner(GraphicMesh mesh, Rect area, Rect uv, uint color, Vector2 place)
    {
        Vector2 share = (place + Vector2.One) / 2f;
        mesh.AddVertex(area.Min + (share * area.Size), new Vector2(uv.X + (share.X * uv.Width), uv.Top - (share.Y * uv.Height)), color);
        return mesh.VertexCount - 1;
    }
}
