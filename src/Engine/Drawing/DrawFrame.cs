namespace Engine;

/// <summary>A vertex: world position, texture coordinates (y down) and colour as RGBA bytes.</summary>
public readonly record struct Vertex(Vector3 Position, Vector2 Uv, uint Color);

public enum BlendMode : byte
{
    Normal,
    Additive,
    Opaque,
}

/// <summary>
/// A range of triangles with the same texture, blending and clipping, or a part of a mesh that the display keeps. The clip rectangle
/// is in world units of the pass.
/// </summary>
public readonly record struct DrawCall(Texture? Texture, BlendMode Blend, Rect? Clip, int FirstIndex, int IndexCount)
{
    /// <summary>The kept mesh to draw; null for a range of triangles.</summary>
    public MeshCall? Mesh { get; init; }
}

/// <summary>
/// A part of a mesh that the display keeps: its material, a colour to multiply it with, and the index of its first matrix in <see
/// cref="DrawPass.Matrices"/>. A skinned mesh has one matrix for each bone, any other mesh a single one.
/// </summary>
public readonly record struct MeshCall(SolidMesh Mesh, int Part, SurfaceLook Look, Color Color, int FirstMatrix);

/// <summary>Everything that one camera, or the overlay canvases, draw in a frame.</summary>
public sealed class DrawPass
{
    private Vertex[] vertices = new Vertex[1024];
    private int[] indices = new int[1536];
    private Matrix4x4[] matrices = new Matrix4x4[16];
    private readonly List<DrawCall> calls = [];

    /// <summary>Transforms world coordinates to clip space; for row vectors, y up.</summary>
    public Matrix4x4 ViewProjection { get; set; }

    /// <summary>The viewer's position with w = 1; for an orthographic camera the direction towards the viewer with w = 0.</summary>
    public Vector4 Eye { get; set; }

    /// <summary>The camera's rotation; particles that face the camera use it.</summary>
    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    /// <summary>The part of the target that the pass covers, in canvas units from the lower left.</summary>
    public Rect Viewport { get; set; }

    /// <summary>The texture to draw into; null for the window.</summary>
    public Texture? Target { get; set; }

    public Color? ClearColor { get; set; }

    /// <summary>Whether opaque triangles hide what is behind them, whatever the drawing order; for cameras that show solid meshes.</summary>
    public bool UsesDepth { get; set; }

    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, VertexCount);

    public ReadOnlySpan<int> Indices => indices.AsSpan(0, IndexCount);

    /// <summary>The matrices that transform the kept meshes to world coordinates.</summary>
    public ReadOnlySpan<Matrix4x4> Matrices => matrices.AsSpan(0, MatrixCount);

    public IReadOnlyList<DrawCall> Calls => calls;

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public int MatrixCount { get; private set; }

    public void Clear()
    {
        MatrixCount = 0;
        VertexCount = 0;
        IndexCount = 0;
        calls.Clear();
    }

    /// <summary>Adds matrices for kept meshes; returns the index of the first one.</summary>
    public int AddMatrices(ReadOnlySpan<Matrix4x4> added)
    {
        int first = MatrixCount;
        MatrixCount += added.Length;
        Grow(ref matrices, MatrixCount);
        added.CopyTo(matrices.AsSpan(first));
        return first;
    }

    /// <summary>Adds a part of a mesh that the display keeps.</summary>
    public void Add(in MeshCall mesh) => calls.Add(new DrawCall(mesh.Look.Texture, mesh.Look.Blend, null, 0, 0) { Mesh = mesh });

    /// <summary>
    /// Adds a mesh, and merges it with the last call if that has the same texture, blending and clip. Indices are relative to the
    /// first new vertex.
    /// </summary>
    public void Append(ReadOnlySpan<Vertex> mesh, ReadOnlySpan<int> meshIndices, Texture? texture, BlendMode blend, Rect? clip) =>
        mesh.CopyTo(Reserve(mesh.Length, meshIndices, texture, blend, clip));

    /// <summary>
    /// Adds a mesh whose vertices the caller writes into the returned span; see <see cref="Append(ReadOnlySpan{Vertex},
    /// ReadOnlySpan{int}, Texture?, BlendMode, Rect?)"/>.
    /// </summary>
    public Span<Vertex> Reserve(int meshVertices, ReadOnlySpan<int> meshIndices, Texture? texture, BlendMode blend, Rect? clip)
    {
        int first = VertexCount;
        Add(meshVertices, meshIndices);
        if (meshIndices.IsEmpty)
        {
            return vertices.AsSpan(first, meshVertices);
        }
        int firstIndex = IndexCount - meshIndices.Length;
        if (calls.Count > 0 && calls[^1] is { Mesh: null } last && ReferenceEquals(last.Texture, texture) && last.Blend == blend && last.Clip == clip)
        {
            calls[^1] = last with { IndexCount = last.IndexCount + meshIndices.Length };
        }
        else
        {
            calls.Add(new DrawCall(texture, blend, clip, firstIndex, meshIndices.Length));
        }
        return vertices.AsSpan(first, meshVertices);
    }

    /// <summary>Whether a call uses a texture that has been destroyed since.</summary>
    internal bool HasDestroyedTexture()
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
        Span<int> target = indices.AsSpan(IndexCount, meshIndices.Length);
        for (int i = 0; i < target.Length; i++)
        {
            target[i] = meshIndices[i] + VertexCount;
        }
        VertexCount += meshVertices;
        IndexCount += meshIndices.Length;
    }

    private static void Grow<T>(ref T[] array, int requiredLength)
    {
        if (array.Length < requiredLength)
        {
            Array.Resize(ref array, Math.Max(requiredLength, array.Length * 2));
        }
    }
}

/// <summary>All passes of a frame in drawing order. The pass objects are reused in every frame.</summary>
public sealed class DrawFrame
{
    private readonly List<DrawPass> passes = [];
    private readonly List<DrawPass> ownPasses = [];
    private int usedOwnPasses;

    public int PassCount => passes.Count;

    public DrawPass this[int index] => passes[index];

    public void Clear()
    {
        passes.Clear();
        usedOwnPasses = 0;
    }

    /// <summary>Adds an empty pass for the caller to fill.</summary>
    public DrawPass AddPass()
    {
        if (usedOwnPasses == ownPasses.Count)
        {
            ownPasses.Add(new DrawPass());
        }
        DrawPass pass = ownPasses[usedOwnPasses++];
        pass.Clear();
        pass.Target = null;
        pass.ClearColor = null;
        pass.UsesDepth = false;
        passes.Add(pass);
        return pass;
    }

    /// <summary>Adds a pass that the caller keeps and that is still up to date.</summary>
    public void Add(DrawPass pass) => passes.Add(pass);
}
