namespace Engine;

/// <summary>
/// A triangle mesh with normals and texture coordinates. The vertices of a triangle run counter-clockwise when seen from its front. A
/// mesh never changes, because the display keeps a copy of it.
/// </summary>
public sealed partial class SolidMesh : EngineObject
{
    private Bounds? bounds;

    public SolidMesh(Vector3[] positions, Vector3[] normals, Vector2[] uvs, int[] triangles)
    {
        Positions = positions;
        Normals = normals;
        Uvs = uvs;
        Triangles = triangles;
        Parts = [new MeshPart(0, triangles.Length)];
    }

    public Vector3[] Positions { get; }

    public Vector3[] Normals { get; }

    /// <summary>Texture coordinates, y down.</summary>
    public Vector2[] Uvs { get; }

    public int[] Triangles { get; }

    /// <summary>A colour for each vertex as RGBA bytes; null if all are white.</summary>
    public uint[]? Colors { get; init; }

    /// <summary>For each vertex how much of a pet coat's first, second and third colour it takes, as red, green and blue; null if it takes none.</summary>
    public uint[]? Masks { get; init; }

    /// <summary>The ranges of triangles that each have their own material.</summary>
    public MeshPart[] Parts { get; init; }

    /// <summary>The bones that deform the mesh; null for a rigid mesh.</summary>
    public MeshSkin? Skin { get; init; }

    /// <summary>The axis-aligned bounds of the mesh in its own coordinates.</summary>
    public Bounds Bounds => bounds ??= Bounds.FromPoints(Positions);

    /// <summary>The display's copy of the mesh.</summary>
    public IDisposable? DisplayCopy { get; set; }

    private protected override void OnReleased() => DisplayCopy?.Dispose();
}

/// <summary>A range of a mesh's triangles: the index of its first entry in <see cref="SolidMesh.Triangles"/>, and the number of entries.</summary>
public readonly record struct MeshPart(int First, int Count);

/// <summary>Binds a mesh to bones by their names, so that it fits every figure that has such bones.</summary>
public sealed class MeshSkin(string[] bones, Matrix4x4[] toBones, BoneWeights[] weights)
{
    /// <summary>Maximum number of bones for one mesh; the display supports no more.</summary>
    public const int MaxBones = 60;

    private Bounds[]? boneBounds;

    /// <summary>The bones' paths, beginning with the topmost bone: "Hips/Spine/Head".</summary>
    public string[] Bones { get; } = bones;

    /// <summary>For each bone the matrix from the mesh in its rest pose to the bone's coordinates.</summary>
    public Matrix4x4[] ToBones { get; } = toBones;

    /// <summary>The bones that move each vertex.</summary>
    public BoneWeights[] Weights { get; } = weights;

    /// <summary>Returns for each bone the bounds of all vertices that it moves, in the coordinates of the mesh in its rest pose.</summary>
    internal Bounds[] GetBoneBounds(Vector3[] positions)
    {
        if (boneBounds is null)
        {
            boneBounds = new Bounds[Bones.Length];
            bool[] isMeasured = new bool[Bones.Length];
            for (int i = 0; i < positions.Length; i++)
            {
                for (int slot = 0; slot < 4; slot++)
                {
                    int bone = Weights[i].GetBone(slot);
                    if (Weights[i].GetWeight(slot) > 0)
                    {
                        var vertexBounds = new Bounds(positions[i], positions[i]);
                        boneBounds[bone] = isMeasured[bone] ? boneBounds[bone].Union(vertexBounds) : vertexBounds;
                        isMeasured[bone] = true;
                    }
                }
            }
        }
        return boneBounds;
    }
}

/// <summary>The indices of up to four bones, one byte each, and their weights, which add up to 255.</summary>
public readonly record struct BoneWeights(uint Bones, uint Weights)
{
    public int GetBone(int slot) => (int)(Bones >> (slot * 8)) & 0xFF;

    public int GetWeight(int slot) => (int)(Weights >> (slot * 8)) & 0xFF;
}
