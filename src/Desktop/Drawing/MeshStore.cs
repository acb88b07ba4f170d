using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>Copies meshes to the graphics card when they are first drawn.</summary>
internal sealed unsafe class MeshStore
{
    /// <summary>The library counts corners in 16 bits.</summary>
    private const int MostCorners = 65535;
    private const int BytesType = 0x1401;
    private const int FloatType = 0x1406;

    private readonly ConcurrentQueue<MeshCopy.Piece> freed = new();

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Corner(Vector3 Position, Vector2 Uv, uint Color, Vector3 Normal, uint Mask);

    /// <summary>The pieces of a mesh, ready to be drawn.</summary>
    public ReadOnlySpan<MeshCopy.Piece> Ready(SolidMesh mesh)
    {
        if (mesh.DisplayCopy is not MeshCopy copy)
        {
            copy = new MeshCopy(freed);
            mesh.DisplayCopy = copy;
            copy.Hold(Upload(mesh));
        }
        return copy.Pieces;
    }

    /// <summary>Gives back the memory of meshes that are used no longer.</summary>
    public void FreeReleased()
    {
        while (freed.TryDequeue(out MeshCopy.Piece piece))
        {
            Rlgl.UnloadVertexArray(piece.Layout);
            foreach (uint buffer in (ReadOnlySpan<uint>)[piece.Corners, piece.Order, piece.Bones])
            {
                if (buffer != 0)
                {
                    Rlgl.UnloadVertexBuffer(buffer);
                }
            }
        }
    }

    private static MeshCopy.Piece[] Upload(SolidMesh mesh)
    {
        List<MeshCopy.Piece> pieces = [];
        int[] numbers = new int[mesh.Corners.Length];
        List<int> corners = [];
        List<ushort> order = [];
        for (int part = 0; part < mesh.Parts.Length; part++)
        {
            ReadOnlySpan<int> triangles = mesh.Triangles.AsSpan(mesh.Parts[part].First, mesh.Parts[part].Count);
            for (int i = 0; i < triangles.Length; i++)
            {
                if (i % 3 == 0 && corners.Count > MostCorners - 3)
                {
                    Finish(part);
                }
                ref int number = ref numbers[triangles[i]];
                if (number == 0)
                {
                    corners.Add(triangles[i]);
                    number = corners.Count;
                }
                order.Add((ushort)(number - 1));
            }
            Finish(part);
        }
        Rlgl.DisableVertexArray();
        return [.. pieces];

        void Finish(int part)
        {
            if (order.Count > 0)
            {
                pieces.Add(Send(mesh, part, CollectionsMarshal.AsSpan(corners), CollectionsMarshal.AsSpan(order)));
            }
            corners.ForEach(corner => numbers[corner] = 0);
            corners.Clear();
            order.Clear();
        }
    }

    private static MeshCopy.Piece Send(SolidMesh mesh, int part, ReadOnlySpan<int> corners, ReadOnlySpan<ushort> order)
    {
        var sent = new Corner[corners.Length];
        for (int i = 0; i < sent.Length; i++)
        {
            int from = corners[i];
            sent[i] = new Corner(mesh.Corners[from], mesh.Uvs[from], mesh.Colors?[from] ?? uint.MaxValue, mesh.Normals[from], mesh.Masks?[from] ?? 0);
        }
        uint layout = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(layout);
        uint cornerBuffer = Load(sent);
        Attribute(0, 3, FloatType, 0);
        Attribute(1, 2, FloatType, 12);
        Attribute(2, 4, BytesType, 20);
        Attribute(3, 3, FloatType, 24);
        Attribute(6, 4, BytesType, 36);
        uint boneBuffer = 0;
        if (mesh.Skin is { } skin)
        {
            var shares = new BoneShares[corners.Length];
            for (int i = 0; i < shares.Length; i++)
            {
                shares[i] = skin.Shares[corners[i]];
            }
            boneBuffer = Load(shares);
            Rlgl.SetVertexAttribute(4, 4, BytesType, false, sizeof(BoneShares), 0);
            Rlgl.SetVertexAttribute(5, 4, BytesType, true, sizeof(BoneShares), sizeof(uint));
            Rlgl.EnableVertexAttribute(4);
            Rlgl.EnableVertexAttribute(5);
        }
        fixed (ushort* data = order)
        {
            return new MeshCopy.Piece(part, order.Length, layout, cornerBuffer, Rlgl.LoadVertexBufferElement(data, order.Length * sizeof(ushort), false), boneBuffer);
        }
    }

    private static void Attribute(uint index, int size, int type, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, type == BytesType, sizeof(Corner), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    private static uint Load<T>(T[] values) where T : unmanaged
    {
        fixed (T* data = values)
        {
            return Rlgl.LoadVertexBuffer(data, values.Length * sizeof(T), false);
        }
    }
}
