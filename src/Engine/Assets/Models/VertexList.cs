/*
 * Gathers the vertices of all parts of a mesh into common arrays, mirrored to the engine's
 * coordinates, for ModelReader to build a SolidMesh from. The constructor fills everything but the
 * bone weights. Those come from ReadBoneWeights, which needs a skin's numbering and is called for
 * skinned meshes only; it visits the parts in the same order, so that its result matches the
 * arrays vertex by vertex.
 */
using System.IO;
using System.Linq;
using SharpGLTF.Schema2;

namespace Engine;

/// <summary>The vertices of a model's mesh, those of all its parts one after the other.</summary>
internal sealed class VertexList
{
    private readonly Mesh mesh;

    public VertexList(Mesh mesh)
    {
        this.mesh = mesh;
        int count = mesh.Primitives.Sum(static part => part.GetVertexAccessor("POSITION")?.Count ?? 0);
        Positions = new Vector3[count];
        Normals = new Vector3[count];
        Uvs = new Vector2[count];
        Parts = new MeshPart[mesh.Primitives.Count];
        List<int> triangles = [];
        // Number of vertices in the parts already read. It is added to the part's own indices,
        // which begin at zero, and tells Read where to write.
        int first = 0;
        for (int i = 0; i < Parts.Length; i++)
        {
            MeshPrimitive part = mesh.Primitives[i];
            int start = triangles.Count;
            foreach ((int a, int b, int c) in part.GetTriangleIndices())
            {
                triangles.AddRange([first + a, first + b, first + c]);
            }
            // Start and length count indices, not triangles: if the first part has 2 triangles,
            // the second one starts at 6.
            Parts[i] = new MeshPart(start, triangles.Count - start);
            first += Read(part, first);
        }
        Triangles = [.. triangles];
        // Vertices of a part without colours get 255 in all four bytes, those without masks get 0.
        // This applies only if another part has the accessor; otherwise the whole array is null.
        Colors = ReadColors("COLOR_0", missing: uint.MaxValue);
        Masks = ReadColors("COLOR_1", missing: 0);
    }

    public Vector3[] Positions { get; }

    public Vector3[] Normals { get; }

    public Vector2[] Uvs { get; }

    public uint[]? Colors { get; }

    public uint[]? Masks { get; }

    public int[] Triangles { get; }

    public MeshPart[] Parts { get; }

    /// <summary>
    /// Returns the bone weights of all vertices. <paramref name="getBoneIndex"/> converts the index of a joint in the skin to that of a bone.
    /// </summary>
    public BoneWeights[] ReadBoneWeights(Func<int, int> getBoneIndex)
    {
        List<BoneWeights> packedWeights = [];
        foreach (MeshPrimitive part in mesh.Primitives)
        {
            IList<Vector4> joints = RequireAccessor(part, "JOINTS_0").AsVector4Array();
            IList<Vector4> weights = RequireAccessor(part, "WEIGHTS_0").AsVector4Array();
            for (int i = 0; i < joints.Count; i++)
            {
                packedWeights.Add(ToBoneWeights(joints[i], weights[i], getBoneIndex));
            }
        }
        return [.. packedWeights];
    }

    private static BoneWeights ToBoneWeights(Vector4 joints, Vector4 weights, Func<int, int> getBoneIndex)
    {
        float sum = Vector4.Dot(weights, Vector4.One);
        uint bones = 0;
        uint packedWeights = 0;
        // What is left of 255 after rounding; it can also be negative. Weights of 5, 1, 1 and 0
        // have the sum 7 and give 182, 36, 36 and 0, which leaves 1, so the first weight becomes
        // 183.
        int remainder = 255;
        int heaviest = 0;
        for (int i = 0; i < 4; i++)
        {
            // Of equal weights, the first one stays the heaviest.
            heaviest = weights[i] > weights[heaviest] ? i : heaviest;
            int weightByte = (int)MathF.Round(255f * weights[i] / sum);
            if (weightByte > 0)
            {
                // Slot i takes the same eight bits in both numbers, so a bone index must stay
                // below 256 or it would run into the next slot. Joints whose weight rounds to zero
                // are not asked for, which keeps them out of ModelReader's list of used bones.
                bones |= (uint)getBoneIndex((int)joints[i]) << (i * 8);
                packedWeights |= (uint)weightByte << (i * 8);
                remainder -= weightByte;
            }
        }
        // Rounding errors go to the largest weight, so that the sum is exactly 255.
        return new BoneWeights(bones, (uint)(packedWeights + ((long)remainder << (heaviest * 8))));
    }

    /// <summary>Reads the vertices of a part into the lists and returns their number.</summary>
    private int Read(MeshPrimitive part, int first)
    {
        IList<Vector3> positions = RequireAccessor(part, "POSITION").AsVector3Array();
        IList<Vector3> normals = RequireAccessor(part, "NORMAL").AsVector3Array();
        IList<Vector2>? uvs = part.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
        for (int i = 0; i < positions.Count; i++)
        {
            Positions[first + i] = ModelReader.MirrorVector(positions[i]);
            Normals[first + i] = ModelReader.MirrorVector(normals[i]);
            // Texture coordinates are optional, unlike positions and normals, and become zero if
            // the part has none.
            Uvs[first + i] = uvs?[i] ?? Vector2.Zero;
        }
        return positions.Count;
    }

    /// <summary>Returns the colours of all vertices as bytes, or null if no part has any.</summary>
    private uint[]? ReadColors(string name, uint missing)
    {
        if (!mesh.Primitives.Any(part => part.GetVertexAccessor(name) is not null))
        {
            return null;
        }
        List<uint> bytes = [];
        foreach (MeshPrimitive part in mesh.Primitives)
        {
            bytes.AddRange(part.GetVertexAccessor(name) is { } colors
                ? colors.AsColorArray(1f).Select(static color => new Color(color.X, color.Y, color.Z, color.W).ToRgba32())
                : Enumerable.Repeat(missing, RequireAccessor(part, "POSITION").Count));
        }
        return [.. bytes];
    }

    private Accessor RequireAccessor(MeshPrimitive part, string name) =>
        part.GetVertexAccessor(name) ?? throw new InvalidDataException($"The mesh \"{mesh.Name}\" has no {name} for its vertices.");
}
