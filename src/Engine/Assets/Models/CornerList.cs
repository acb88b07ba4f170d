/*
 * Flattens a mesh of several parts into arrays with one entry per corner, plus one index list for
 * the triangles of all parts. The constructor does this in a single pass over the primitives and
 * reads colours and masks afterwards. Shares walks the same primitives in the same order when it
 * is called, so its entries line up with the other arrays. A part that lacks a required accessor
 * ends the work with an InvalidDataException from Need.
 */
using System.IO;
using System.Linq;
using SharpGLTF.Schema2;

namespace Engine;

/// <summary>The corners of a model's mesh, those of all its parts one after the other.</summary>
internal sealed class CornerList
{
    private readonly Mesh mesh;

    public CornerList(Mesh mesh)
    {
        this.mesh = mesh;
        // A part without positions counts as zero here, so that the sum itself doesn't fail; the
        // refusal is left to Read.
        int count = mesh.Primitives.Sum(static part => part.GetVertexAccessor("POSITION")?.Count ?? 0);
        Places = new Vector3[count];
        Normals = new Vector3[count];
        Uvs = new Vector2[count];
        Parts = new MeshPart[mesh.Primitives.Count];
        List<int> triangles = [];
        int first = 0;
        for (int i = 0; i < Parts.Length; i++)
        {
            MeshPrimitive part = mesh.Primitives[i];
            int start = triangles.Count;
            foreach ((int a, int b, int c) in part.GetTriangleIndices())
            {
                // Indices in a part begin at zero, so they are moved by the number of corners
                // before it: after a part of 4 corners, the triangle 0, 1, 2 becomes 4, 5, 6.
                triangles.AddRange([first + a, first + b, first + c]);
            }
            Parts[i] = new MeshPart(start, triangles.Count - start);
            // Advances only now, because the triangles above and Read itself need the part's own
            // first corner.
            first += Read(part, first);
        }
        Triangles = [.. triangles];
        Colors = Bytes("COLOR_0", missing: uint.MaxValue);
        Masks = Bytes("COLOR_1", missing: 0);
    }

    public Vector3[] Places { get; }

    public Vector3[] Normals { get; }

    public Vector2[] Uvs { get; }

    public uint[]? Colors { get; }

    public uint[]? Masks { get; }

    public int[] Triangles { get; }

    public MeshPart[] Parts { get; }

    /// <summary>How the bones share the corners, in numbers that the caller gives to the skin's joints.</summary>
    public BoneShares[] Shares(Func<int, int> numberOf)
    {
        List<BoneShares> shares = [];
        foreach (MeshPrimitive part in mesh.Primitives)
        {
            IList<Vector4> joints = Need(part, "JOINTS_0").AsVector4Array();
            IList<Vector4> weights = Need(part, "WEIGHTS_0").AsVector4Array();
            for (int i = 0; i < joints.Count; i++)
            {
                shares.Add(Share(joints[i], weights[i], numberOf));
            }
        }
        return [.. shares];
    }

    private static BoneShares Share(Vector4 joints, Vector4 weights, Func<int, int> numberOf)
    {
        float sum = Vector4.Dot(weights, Vector4.One);
        uint bones = 0;
        uint shares = 0;
        // Starts with the whole 255 and loses each rounded share. Weights of 0.5 and 0.5 both
        // round from 127.5 to 128, which leaves -1; the first joint then ends at 127 and the sum
        // stays 255.
        int left = 255;
        int heaviest = 0;
        for (int i = 0; i < 4; i++)
        {
            heaviest = weights[i] > weights[heaviest] ? i : heaviest;
            int share = (int)MathF.Round(255f * weights[i] / sum);
            // A joint whose share rounds to zero is not passed to numberOf, so this corner doesn't
            // cause it to get a number.
            if (share > 0)
            {
                bones |= (uint)numberOf((int)joints[i]) << (i * 8);
                shares |= (uint)share << (i * 8);
                left -= share;
            }
        }
        // Rounding may leave a little over; the heaviest takes it.
        return new BoneShares(bones, (uint)(shares + ((long)left << (heaviest * 8))));
    }

    /// <summary>Reads the corners of a part to their places in the lists, and answers how many there are.</summary>
    private int Read(MeshPrimitive part, int first)
    {
        IList<Vector3> places = Need(part, "POSITION").AsVector3Array();
        IList<Vector3> normals = Need(part, "NORMAL").AsVector3Array();
        IList<Vector2>? uvs = part.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
        for (int i = 0; i < places.Count; i++)
        {
            Places[first + i] = ModelReader.Place(places[i]);
            Normals[first + i] = ModelReader.Place(normals[i]);
            Uvs[first + i] = uvs?[i] ?? Vector2.Zero;
        }
        return places.Count;
    }

    /// <summary>Colours of all corners as bytes; none where no part has them.</summary>
    private uint[]? Bytes(string name, uint missing)
    {
        if (!mesh.Primitives.Any(part => part.GetVertexAccessor(name) is not null))
        {
            return null;
        }
        List<uint> bytes = [];
        foreach (MeshPrimitive part in mesh.Primitives)
        {
            // A part without this colour still adds one value per corner; otherwise the colours of
            // later parts would move to the wrong corners.
            bytes.AddRange(part.GetVertexAccessor(name) is { } colors
                ? colors.AsColorArray(1f).Select(static color => new Color(color.X, color.Y, color.Z, color.W).ToRgba32())
                : Enumerable.Repeat(missing, Need(part, "POSITION").Count));
        }
        return [.. bytes];
    }

    private Accessor Need(MeshPrimitive part, string name) =>
        part.GetVertexAccessor(name) ?? throw new InvalidDataException($"The mesh \"{mesh.Name}\" has no {name} for its corners.");
}
