namespace Engine;

/// <summary>Cuts a sector out of a rectangle, like the area that the hand of a clock sweeps.</summary>
internal static class RadialFill
{
    /// <summary>Adds the sector that begins at an angle; angles are in degrees, clockwise from the top.</summary>
    public static void Add(GraphicMesh mesh, Rect area, Rect uv, Color color, float start, float sweep)
    {
        uint tint = color.ToRgba32();
        int center = AddCorner(mesh, area, uv, tint, Vector2.Zero);
        int last = AddCorner(mesh, area, uv, tint, GetEdgePoint(start));
        float end = start + sweep;
        // The sector also needs the rectangle's corners within it; they are at 45, 135, 225 and 315 degrees.
        for (float corner = (MathF.Floor((start - 45f) / 90f) * 90f) + 135f; corner < end; corner += 90f)
        {
            last = AddTriangle(mesh, center, last, AddCorner(mesh, area, uv, tint, GetEdgePoint(corner)));
        }
        AddTriangle(mesh, center, last, AddCorner(mesh, area, uv, tint, GetEdgePoint(end)));
    }

    private static int AddTriangle(GraphicMesh mesh, int center, int from, int to)
    {
        mesh.AddTriangle(center, from, to);
        return to;
    }

    /// <summary>Returns the point where the hand of a clock, at this angle, meets the edge of the square from -1 to 1.</summary>
    private static Vector2 GetEdgePoint(float angle)
    {
        (float x, float y) = MathF.SinCos(angle * (MathF.PI / 180f));
        return new Vector2(x, y) / Math.Max(MathF.Abs(x), MathF.Abs(y));
    }

    private static int AddCorner(GraphicMesh mesh, Rect area, Rect uv, uint color, Vector2 point)
    {
        Vector2 fraction = (point + Vector2.One) / 2f;
        mesh.AddVertex(area.Min + (fraction * area.Size), new Vector2(uv.X + (fraction.X * uv.Width), uv.Top - (fraction.Y * uv.Height)), color);
        return mesh.VertexCount - 1;
    }
}
