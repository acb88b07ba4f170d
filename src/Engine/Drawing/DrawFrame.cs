namespace Engine;

/// <summary>One corner of what is drawn: world position, texture coordinates (y down) and colour as RGBA bytes.</summary>
public readonly record struct Vertex(Vector3 Position, Vector2 Uv, uint Color);

public enum BlendMode : byte
{
    Normal,
    Additive,
    Opaque,
}

/// <summary>A run of triangles that share texture, blending and clipping, or a part of a kept mesh. The clip is in world units of the pass.</summary>
public readonly record struct DrawCall(Texture? Texture, BlendMode Blend, Rect? Clip, int FirstIndex, int IndexCount)
{
    /// <summary>The mesh that is drawn in place of a run of triangles.</summary>
    public MeshCall? Kept { get; init; }
}

/// <summary>
/// A part of a mesh that the display keeps: how it is painted, the colour that this is multiplied with, and where its places
/// begin among those of the pass. A mesh with bones has one for each of them, any other a single one.
/// </summary>
public readonly record struct MeshCall(SolidMesh Mesh, int Part, SurfaceLook Look, Color Color, int FirstPlace);

/// <summary>What one camera, or the overlay canvases, show.</summary>
public sealed class DrawPass
{
    private Vertex[] vertices = new Vertex[1024];
    private int[] indices = new int[1536];
    private Matrix4x4[] places = new Matrix4x4[16];
    private readonly List<DrawCall> calls = [];

    /// <summary>From the world to the unit cube, row vectors, y up.</summary>
    public Matrix4x4 ViewProjection { get; set; }

    /// <summary>Where the pass is seen from; the last number is 1, or 0 where all is seen from one direction, which the others then tell.</summary>
    public Vector4 Eye { get; set; }

    /// <summary>How the camera is turned; what faces it is turned alike.</summary>
    public Quaternion Turn { get; set; } = Quaternion.Identity;

    /// <summary>The part of the target that the pass covers, in canvas units from the lower left.</summary>
    public Rect Viewport { get; set; }

    /// <summary>Where the pass is drawn to; none for the window.</summary>
    public Texture? Target { get; set; }

    public Color? ClearColor { get; set; }

    /// <summary>Opaque triangles hide what lies behind them, whatever the order; for cameras that show solid meshes.</summary>
    public bool UsesDepth { get; set; }

    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, VertexCount);

    public ReadOnlySpan<int> Indices => indices.AsSpan(0, IndexCount);

    /// <summary>Where the kept meshes lie: ways from their coordinates into the world.</summary>
    public ReadOnlySpan<Matrix4x4> Places => places.AsSpan(0, PlaceCount);

    public IReadOnlyList<DrawCall> Calls => calls;

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public int PlaceCount { get; private set; }

    public void Clear()
    {
        PlaceCount = 0;
        VertexCount = 0;
        IndexCount = 0;
        calls.Clear();
    }

    /// <summary>Adds places for kept meshes, and tells where they begin.</summary>
    public int AddPlaces(ReadOnlySpan<Matrix4x4> added)
    {
        int first = PlaceCount;
        PlaceCount += added.Length;
        Grow(ref places, PlaceCount);
        added.CopyTo(places.AsSpan(first));
        return first;
    }

    /// <summary>Adds a part of a mesh that the display keeps.</summary>
    public void Add(in MeshCall mesh) => calls.Add(new DrawCall(mesh.Look.Texture, mesh.Look.Blend, null, 0, 0) { Kept = mesh });

    /// <summary>Adds a mesh, joining it to the last call where that has the same texture, blending and clip. Indices are relative to the first new vertex.</summary>
    public void Append(ReadOnlySpan<Vertex> mesh, ReadOnlySpan<int> meshIndices, Texture? texture, BlendMode blend, Rect? clip) =>
        mesh.CopyTo(Open(mesh.Length, meshIndices, texture, blend, clip));

    /// <summary>Adds a mesh whose corners the caller writes into the room that it is given; see <see cref="Append(ReadOnlySpan{Vertex}, ReadOnlySpan{int}, Texture?, BlendMode, Rect?)"/>.</summary>
    public Span<Vertex> Open(int meshVertices, ReadOnlySpan<int> meshIndices, Texture? texture, BlendMode blend, Rect? clip)
    {
        int first = VertexCount;
        Add(meshVertices, meshIndices);
        if (meshIndices.IsEmpty)
        {
            return vertices.AsSpan(first, meshVertices);
        }
        int firstIndex = IndexCount - meshIndices.Length;
        if (calls.Count > 0 && calls[^1] is { Kept: null } last && ReferenceEquals(last.Texture, texture) && last.Blend == blend && last.Clip == clip)
        {
            calls[^1] = last with { IndexCount = last.IndexCount + meshIndices.Length };
        }
        else
        {
            calls.Add(new DrawCall(texture, blend, clip, firstIndex, meshIndices.Length));
        }
        return vertices.AsSpan(first, meshVertices);
    }

    /// <summary>Whether something would be drawn with a texture that was destroyed since.</summary>
    internal bool HasLostTexture()
    {
        foreach (DrawCall call in calls)
        {
            if (call.Texture is { IsDestroyed: true })
            {
                return true;
            }
        }
        return false;
    }

    private void Add(int meshVertices, ReadOnlySpan<int> meshIndices)
    {
        Grow(ref vertices, VertexCount + meshVertices);
        Grow(ref indices, IndexCount + meshIndices.Length);
        Span<int> room = indices.AsSpan(IndexCount, meshIndices.Length);
        for (int i = 0; i < room.Length; i++)
        {
            room[i] = meshIndices[i] + VertexCount;
        }
        VertexCount += meshVertices;
        IndexCount += meshIndices.Length;
    }

    private static void Grow<T>(ref T[] array, int needed)
    {
        if (array.Length < needed)
        {
            Array.Resize(ref array, Math.Max(needed, array.Length * 2));
        }
    }
}

/// <summary>All passes of a frame in the order of drawing. The passes are kept and filled anew every frame.</summary>
public sealed class DrawFrame
{
    private readonly List<DrawPass> passes = [];
    private readonly List<DrawPass> own = [];
    private int ownUsed;

    public int PassCount => passes.Count;

    public DrawPass this[int index] => passes[index];

    public void Clear()
    {
        passes.Clear();
        ownUsed = 0;
    }

    /// <summary>Adds an empty pass to be filled.</summary>
    public DrawPass AddPass()
    {
        if (ownUsed == own.Count)
        {
            own.Add(new DrawPass());
        }
        DrawPass pass = own[ownUsed++];
        pass.Clear();
        pass.Target = null;
        pass.ClearColor = null;
        pass.UsesDepth = false;
        passes.Add(pass);
        return pass;
    }

    /// <summary>Adds a pass that somebody else keeps and that still holds.</summary>
    public void Add(DrawPass pass) => passes.Add(pass);
}
