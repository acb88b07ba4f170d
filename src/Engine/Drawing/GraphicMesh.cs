namespace Engine;

/// <summary>Collects the triangles of one graphic in the coordinates of its element.</summary>
public sealed class GraphicMesh
{
    private readonly List<Vertex> vertices = [];
    private readonly List<int> indices = [];

    public int VertexCount => vertices.Count;

    public ReadOnlySpan<Vertex> Vertices => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(vertices);

    public ReadOnlySpan<int> Indices => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(indices);

    public void Clear()
    {
        vertices.Clear();
        indices.Clear();
    }

    public void AddVertex(Vector2 position, Vector2 uv, Color color) => vertices.Add(new Vertex(new Vector3(position, 0f), uv, color.ToRgba32()));

    public void AddTriangle(int a, int b, int c)
    {
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// <summary>Adds an upright rectangle. The texture coordinates lie with y down, as in <see cref="Sprite.Uv"/>.</summary>
    public void AddRect(Rect area, Rect uv, Color color)
    {
        int first = vertices.Count;
        AddVertex(area.Min, new Vector2(uv.X, uv.Top), color);
        AddVertex(new Vector2(area.X, area.Top), new Vector2(uv.X, uv.Y), color);
        AddVertex(area.Max, new Vector2(uv.Right, uv.Y), color);
        AddVertex(new Vector2(area.Right, area.Y), new Vector2(uv.Right, uv.Top), color);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }
}
