using Raylib_cs;

namespace Desktop;

/// <summary>
/// Brings the corners of a frame's triangles to the graphics card. Several buffers take turns, so that the card can still
/// read the last frame while the next is written.
/// </summary>
internal sealed unsafe class VertexStream
{
    private const int BytesType = 0x1401;
    private const int FloatType = 0x1406;

    private readonly (uint Layout, uint Buffer, int Capacity)[] turns = new (uint, uint, int)[4];
    private Vertex[] corners = new Vertex[4096];
    private int count;
    private int turn;

    /// <summary>Writes out the corners of a pass's triangles and tells where they begin.</summary>
    public int Add(DrawPass pass)
    {
        int first = count;
        ReadOnlySpan<int> indices = pass.Indices;
        ReadOnlySpan<Vertex> vertices = pass.Vertices;
        if (corners.Length < count + indices.Length)
        {
            Array.Resize(ref corners, Math.Max(count + indices.Length, corners.Length * 2));
        }
        Span<Vertex> room = corners.AsSpan(count, indices.Length);
        for (int i = 0; i < indices.Length; i++)
        {
            room[i] = vertices[indices[i]];
        }
        count += indices.Length;
        return first;
    }

    /// <summary>Sends what was added and makes it the source of the triangles drawn next.</summary>
    public void Send()
    {
        turn = (turn + 1) % turns.Length;
        if (turns[turn].Capacity < count || turns[turn].Buffer == 0)
        {
            turns[turn] = Make(turns[turn]);
        }
        Rlgl.EnableVertexArray(turns[turn].Layout);
        fixed (Vertex* data = corners)
        {
            Rlgl.UpdateVertexBuffer(turns[turn].Buffer, data, count * sizeof(Vertex), 0);
        }
        count = 0;
    }

    /// <summary>Makes what was sent the source of the triangles again, after others have drawn.</summary>
    public void Take() => Rlgl.EnableVertexArray(turns[turn].Layout);

    private (uint Layout, uint Buffer, int Capacity) Make((uint Layout, uint Buffer, int Capacity) old)
    {
        if (old.Buffer != 0)
        {
            Rlgl.UnloadVertexBuffer(old.Buffer);
            Rlgl.UnloadVertexArray(old.Layout);
        }
        uint layout = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(layout);
        uint buffer = Rlgl.LoadVertexBuffer(null, corners.Length * sizeof(Vertex), true);
        Rlgl.SetVertexAttribute(0, 3, FloatType, false, sizeof(Vertex), 0);
        Rlgl.SetVertexAttribute(1, 2, FloatType, false, sizeof(Vertex), sizeof(Vector3));
        Rlgl.SetVertexAttribute(2, 4, BytesType, true, sizeof(Vertex), sizeof(Vector3) + sizeof(Vector2));
        for (uint i = 0; i < 3; i++)
        {
            Rlgl.EnableVertexAttribute(i);
        }
        return (layout, buffer, corners.Length);
    }
}
