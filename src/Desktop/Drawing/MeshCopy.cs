using System.Collections.Concurrent;

namespace Desktop;

/// <summary>The buffers of a mesh on the graphics card. Their IDs are put into a queue to be freed, because only the drawing thread may do that.</summary>
internal sealed class MeshCopy(ConcurrentQueue<MeshCopy.Piece> piecesToFree) : IDisposable
{
    /// <summary>Triangles of one part of a mesh, no more than 16-bit indices can address, with the IDs of their vertex array and buffers.</summary>
    public readonly record struct Piece(int Part, int IndexCount, uint VertexArray, uint VertexBuffer, uint IndexBuffer, uint BoneBuffer);

    private Piece[] pieces = [];

    ~MeshCopy() => Free();

    public ReadOnlySpan<Piece> Pieces => pieces;

    public void SetPieces(Piece[] newPieces) => pieces = newPieces;

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        Array.ForEach(pieces, piecesToFree.Enqueue);
        pieces = [];
    }
}
