using System.Collections.Concurrent;

namespace Desktop;

/// <summary>What the graphics card holds of a mesh. Its numbers wait in a queue for the drawing thread, which alone may free them.</summary>
internal sealed class MeshCopy(ConcurrentQueue<MeshCopy.Piece> freed) : IDisposable
{
    /// <summary>Triangles of one part, as many as their corners can be counted in 16 bits; the numbers of their layout and buffers.</summary>
    public readonly record struct Piece(int Part, int IndexCount, uint Layout, uint Corners, uint Order, uint Bones);

    private Piece[] pieces = [];

    ~MeshCopy() => Free();

    public ReadOnlySpan<Piece> Pieces => pieces;

    public void Hold(Piece[] made) => pieces = made;

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        Array.ForEach(pieces, freed.Enqueue);
        pieces = [];
    }
}
