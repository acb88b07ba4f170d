using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Collects the triangles of one graphic in the coordinates of its element.</summary>
public sealed class GraphicMesh
{
    private readonly List<Vertex> vertices = [];
    private readonly List<int> indices = [];
    private Vector2 min = new(float.PositiveInfinity);
    private Vector2 max = new(float.NegativeInfinity);

    public int VertexCount => vertices.Count;

    public ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(indices);

    public void Clear()
    {
        vertices.Clear();
        indices.Clear();
        min = new Vector2(float.PositiveInfinity);
        max = new Vector2(float.NegativeInfinity);
    }

    /// <summary>Adds a vertex with its colour as RGBA bytes; see <see cref="Color.ToRgba32"/>.</summary>
    public void AddVertex(Vector2 position, Vector2 uv, uint color)
    {
        min = Vector2.Min(min, position);
        max = Vector2.Max(max, position);
        vertices.Add(new Vertex(new Vector3(position, 0f), uv, color));
    }

    public void AddTriangle(int a, int b, int c)
    {
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// <summary>Adds an axis-aligned rectangle. In the texture coordinates y points down, as in <see cref="Sprite.Uv"/>.</summary>
    public void AddRect(Rect area, Rect uv, Color color) => AddRect(area, uv, color.ToRgba32());

    public void AddRect(Rect area, Rect uv, uint color) =>
        AddQuad(area.Min, new Vector2(area.X, area.Top), area.Max, new Vector2(area.Right, area.Y), uv, color);

    /// <summary>Adds a rectangle that may be rotated or slanted, by its corners.</summary>
    public void AddQuad(Vector2 lowerLeft, Vector2 upperLeft, Vector2 upperRight, Vector2 lowerRight, Rect uv, uint color)
    {
        int first = vertices.Count;
        AddVertex(lowerLeft, new Vector2(uv.X, uv.Top), color);
        AddVertex(upperLeft, new Vector2(uv.X, uv.Y), color);
        AddVertex(upperRight, new Vector2(uv.Right, uv.Y), color);
        AddVertex(lowerRight, new Vector2(uv.Right, uv.Top), color);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }

    /// <summary>Returns the axis-aligned bounds of the mesh in the world.</summary>
    internal Rect CalculateBounds(in Matrix4x4 toWorld)
    {
        if (vertices.Count == 0)
        {
            return default;
        }
        var a = Vector2.Transform(min, toWorld);
        var b = Vector2.Transform(max, toWorld);
        Vector2 low = Vector2.Min(a, b);
        Vector2 high = Vector2.Max(a, b);
        if (toWorld.M12 != 0f || toWorld.M21 != 0f)
        {
            var c = Vector2.Transform(new Vector2(min.X, max.Y), toWorld);
            var d = Vector2.Transform(new Vector2(max.X, min.Y), toWorld);
            low = Vector2.Min(low, Vector2.Min(c, d));
            high = Vector2.Max(high, Vector2.Max(c, d));
        }
        return Rect.FromCorners(low, high);
    }

    /// <summary>Writes the vertices in world coordinates and multiplies their opacity.</summary>
    internal void CopyTo(Span<Vertex> target, in Matrix4x4 toWorld, float alpha) => CopyTo(target, toWorld, Color.White.WithAlpha(alpha));

    /// <summary>Writes the vertices in world coordinates and multiplies their colours.</summary>
    internal void CopyTo(Span<Vertex> target, in Matrix4x4 toWorld, Color tint)
    {
        var right = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13);
        var up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23);
        Vector3 origin = toWorld.Translation;
        bool isTinted = tint != Color.White;
        ReadOnlySpan<Vertex> source = Vertices;
        for (int i = 0; i < source.Length; i++)
        {
            ref readonly Vertex vertex = ref source[i];
            uint color = isTinted ? (Color.FromRgba32(vertex.Color) * tint).ToRgba32() : vertex.Color;
            target[i] = new Vertex(origin + (right * vertex.Position.X) + (up * vertex.Position.Y), vertex.Uv, color);
        }
    }
}
