using Raylib_cs;

namespace Desktop;

/// <summary>
/// Uploads the vertices of a frame's triangles to the graphics card. Several buffers are used in turn, so that the card can still
/// read the last frame while the next one is written.
/// </summary>
internal sealed unsafe class VertexStream
{
    // OpenGL's numbers for the types of vertex attributes.
    private const int BytesType = 0x1401;
    private const int FloatType = 0x1406;

    /// <summary>The vertex buffers, each with its vertex array (Layout) and its capacity in vertices.</summary>
    private readonly (uint Layout, uint Buffer, int Capacity)[] buffers = new (uint, uint, int)[4];
    private Vertex[] allVertices = new Vertex[4096];
    private int count;
    private int currentBuffer;

    /// <summary>
    /// Adds the triangles of a pass and returns the index of their first vertex. Every triangle gets three vertices of its own, so <see
    /// cref="DrawCall.FirstIndex"/> can be added to the result.
    /// </summary>
    public int Add(DrawPass pass)
    {
        int first = count;
        ReadOnlySpan<int> indices = pass.Indices;
        ReadOnlySpan<Vertex> vertices = pass.Vertices;
        if (allVertices.Length < count + indices.Length)
        {
            Array.Resize(ref allVertices, Math.Max(count + indices.Length, allVertices.Length * 2));
        }
        Span<Vertex> target = allVertices.AsSpan(count, indices.Length);
        for (int i = 0; i < indices.Length; i++)
        {
            target[i] = vertices[indices[i]];
        }
        count += indices.Length;
        return first;
    }

    /// <summary>Uploads the added vertices and selects them for drawing.</summary>
    public void Upload()
    {
        currentBuffer = (currentBuffer + 1) % buffers.Length;
        if (buffers[currentBuffer].Capacity < count || buffers[currentBuffer].Buffer == 0)
        {
            buffers[currentBuffer] = CreateBuffer(buffers[currentBuffer]);
        }
        Rlgl.EnableVertexArray(buffers[currentBuffer].Layout);
        fixed (Vertex* data = allVertices)
        {
            Rlgl.UpdateVertexBuffer(buffers[currentBuffer].Buffer, data, count * sizeof(Vertex), 0);
        }
        count = 0;
    }

    /// <summary>Selects the uploaded vertices again, after something else was drawn.</summary>
    public void Bind() => Rlgl.EnableVertexArray(buffers[currentBuffer].Layout);

    private (uint Layout, uint Buffer, int Capacity) CreateBuffer((uint Layout, uint Buffer, int Capacity) old)
    {
        if (old.Buffer != 0)
        {
            Rlgl.UnloadVertexBuffer(old.Buffer);
            Rlgl.UnloadVertexArray(old.Layout);
        }
        uint layout = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(layout);
        uint buffer = Rlgl.LoadVertexBuffer(null, allVertices.Length * sizeof(Vertex), true);
        Rlgl.SetVertexAttribute(0, 3, FloatType, false, sizeof(Vertex), 0);
        Rlgl.SetVertexAttribute(1, 2, FloatType, false, sizeof(Vertex), sizeof(Vector3));
        Rlgl.SetVertexAttribute(2, 4, BytesType, true, sizeof(Vertex), sizeof(Vector3) + sizeof(Vector2));
        for (uint i = 0; i < 3; i++)
        {
            Rlgl.EnableVertexAttribute(i);
        }
        return (layout, buffer, allVertices.Length);
    }
}
