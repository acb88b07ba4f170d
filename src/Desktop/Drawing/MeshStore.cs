/*
 * Turns a mesh into pieces in graphics memory when GetPieces first sees it, and keeps them in the
 * mesh's DisplayCopy, so that later calls only return them. Upload splits each part into pieces
 * small enough for 16-bit indices, and UploadPiece makes the vertex array and buffers of one
 * piece. Each MeshCopy receives the shared queue piecesToFree, which FreeReleased empties. Both
 * public methods can call OpenGL, so they belong on the thread that owns its context.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>Copies meshes to the graphics card when they are first drawn.</summary>
internal sealed unsafe class MeshStore
{
    /// <summary>The most vertices in a piece, because the library uses 16-bit indices.</summary>
    private const int MaxVertices = 65535;
    // OpenGL's numbers for the types of vertex attributes.
    private const int BytesType = 0x1401;
    private const int FloatType = 0x1406;

    private readonly ConcurrentQueue<MeshCopy.Piece> piecesToFree = new();

    /// <summary>
    /// The layout is fixed because UploadPiece passes byte offsets to the card: Position 0, Uv 12,
    /// Color 20, Normal 24, Mask 36, 40 bytes in all. A changed field needs changed offsets there.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct MeshVertex(Vector3 Position, Vector2 Uv, uint Color, Vector3 Normal, uint Mask);

    /// <summary>Returns the pieces of a mesh, after copying it to the graphics card if necessary.</summary>
    public ReadOnlySpan<MeshCopy.Piece> GetPieces(SolidMesh mesh)
    {
        if (mesh.DisplayCopy is not MeshCopy copy)
        {
            copy = new MeshCopy(piecesToFree);
            mesh.DisplayCopy = copy;
            copy.SetPieces(Upload(mesh));
        }
        return copy.Pieces;
    }

    /// <summary>Frees the graphics memory of meshes that are no longer used.</summary>
    public void FreeReleased()
    {
        while (piecesToFree.TryDequeue(out MeshCopy.Piece piece))
        {
            Rlgl.UnloadVertexArray(piece.VertexArray);
            foreach (uint buffer in (ReadOnlySpan<uint>)[piece.VertexBuffer, piece.IndexBuffer, piece.BoneBuffer])
            {
                // UploadPiece leaves the bone buffer at 0 for a mesh without a skin.
                if (buffer != 0)
                {
                    Rlgl.UnloadVertexBuffer(buffer);
                }
            }
        }
    }

    /// <summary>
    /// Numbers vertices anew in each piece, in order of first use, so a vertex shared by triangles
    /// is stored once per piece. Corners 7, 9, 4, 4, 9, 2 give the vertices 7, 9, 4, 2 and the
    /// indices 0, 1, 2, 2, 1, 3.
    /// </summary>
    private static MeshCopy.Piece[] Upload(SolidMesh mesh)
    {
        List<MeshCopy.Piece> pieces = [];
        // The number of each vertex in the current piece, counted from 1; 0 if it isn't in the piece yet.
        int[] numbersInPiece = new int[mesh.Positions.Length];
        List<int> pieceVertices = [];
        List<ushort> indices = [];
        for (int part = 0; part < mesh.Parts.Length; part++)
        {
            ReadOnlySpan<int> triangles = mesh.Triangles.AsSpan(mesh.Parts[part].First, mesh.Parts[part].Count);
            for (int i = 0; i < triangles.Length; i++)
            {
                // Tested only at a triangle's first corner, so no triangle is split. With 65532
                // vertices, three more still fit and the highest index is 65534.
                if (i % 3 == 0 && pieceVertices.Count > MaxVertices - 3)
                {
                    FinishPiece(part);
                }
                ref int numberInPiece = ref numbersInPiece[triangles[i]];
                if (numberInPiece == 0)
                {
                    pieceVertices.Add(triangles[i]);
                    numberInPiece = pieceVertices.Count;
                }
                indices.Add((ushort)(numberInPiece - 1));
            }
            // A piece carries a single part number, so it ends with its part even if it has room
            // left.
            FinishPiece(part);
        }
        Rlgl.DisableVertexArray();
        return [.. pieces];

        void FinishPiece(int part)
        {
            if (indices.Count > 0)
            {
                pieces.Add(UploadPiece(mesh, part, CollectionsMarshal.AsSpan(pieceVertices), CollectionsMarshal.AsSpan(indices)));
            }
            // Resets just the entries that this piece used, which must happen before the list of
            // them is cleared.
            pieceVertices.ForEach(vertex => numbersInPiece[vertex] = 0);
            pieceVertices.Clear();
            indices.Clear();
        }
    }

    private static MeshCopy.Piece UploadPiece(SolidMesh mesh, int part, ReadOnlySpan<int> pieceVertices, ReadOnlySpan<ushort> indices)
    {
        var vertices = new MeshVertex[pieceVertices.Length];
        for (int i = 0; i < vertices.Length; i++)
        {
            int source = pieceVertices[i];
            vertices[i] = new MeshVertex(
                mesh.Positions[source], mesh.Uvs[source], mesh.Colors?[source] ?? uint.MaxValue, mesh.Normals[source], mesh.Masks?[source] ?? 0);
        }
        uint vertexArray = Rlgl.LoadVertexArray();
        // The bound vertex array records the attributes and the index buffer set up below, so it
        // must be bound first.
        Rlgl.EnableVertexArray(vertexArray);
        uint vertexBuffer = UploadBuffer(vertices);
        // Locations as in the shader of MeshProgram, offsets as in MeshVertex.
        SetAttribute(0, 3, FloatType, 0);
        SetAttribute(1, 2, FloatType, 12);
        SetAttribute(2, 4, BytesType, 20);
        SetAttribute(3, 3, FloatType, 24);
        SetAttribute(6, 4, BytesType, 36);
        uint boneBuffer = 0;
        if (mesh.Skin is { } skin)
        {
            var weights = new BoneWeights[pieceVertices.Length];
            for (int i = 0; i < weights.Length; i++)
            {
                weights[i] = skin.Weights[pieceVertices[i]];
            }
            // An attribute reads from the buffer bound last, so the weights are uploaded only
            // after the MeshVertex attributes are set.
            boneBuffer = UploadBuffer(weights);
            // The first four bytes reach the shader as whole numbers (3 as 3.0), the next four
            // scaled to 0 to 1 (255 as 1.0).
            Rlgl.SetVertexAttribute(4, 4, BytesType, false, sizeof(BoneWeights), 0);
            Rlgl.SetVertexAttribute(5, 4, BytesType, true, sizeof(BoneWeights), sizeof(uint));
            Rlgl.EnableVertexAttribute(4);
            Rlgl.EnableVertexAttribute(5);
        }
        fixed (ushort* data = indices)
        {
            return new MeshCopy.Piece(
                part, indices.Length, vertexArray, vertexBuffer, Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false), boneBuffer);
        }
    }

    private static void SetAttribute(uint index, int size, int type, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, type == BytesType, sizeof(MeshVertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    private static uint UploadBuffer<T>(T[] values) where T : unmanaged
    {
        fixed (T* data = values)
        {
            return Rlgl.LoadVertexBuffer(data, values.Length * sizeof(T), false);
        }
    }
}
