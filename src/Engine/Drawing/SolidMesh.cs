namespace Engine;

/// <summary>
/// The surface of a thing in the world: corners with their directions and texture places, and triangles between them. The
/// corners of a triangle run counter-clockwise for whoever sees its front. A mesh never changes: the display keeps a copy.
/// </summary>
public sealed partial class SolidMesh : EngineObject
{
    private Bounds? bounds;

    public SolidMesh(Vector3[] corners, Vector3[] normals, Vector2[] uvs, int[] triangles)
    {
        Corners = corners;
        Normals = normals;
        Uvs = uvs;
        Triangles = triangles;
        Parts = [new MeshPart(0, triangles.Length)];
    }

    public Vector3[] Corners { get; }

    public Vector3[] Normals { get; }

    /// <summary>Places in the texture, y down.</summary>
    public Vector2[] Uvs { get; }

    public int[] Triangles { get; }

    /// <summary>A colour for each corner, as bytes; none where all are white.</summary>
    public uint[]? Colors { get; init; }

    /// <summary>For each corner how much of a coat's first, second and third colour it takes, as red, green and blue; none where none takes any.</summary>
    public uint[]? Masks { get; init; }

    /// <summary>The runs of triangles that take a material each.</summary>
    public MeshPart[] Parts { get; init; }

    /// <summary>The bones that bend the mesh; none where it is stiff.</summary>
    public MeshSkin? Skin { get; init; }

    /// <summary>The smallest upright box that holds the mesh, in its own coordinates.</summary>
    public Bounds Bounds => bounds ??= Bounds.Around(Corners);

    /// <summary>What the display keeps for this mesh.</summary>
    public IDisposable? DisplayCopy { get; set; }

    private protected override void OnReleased() => DisplayCopy?.Dispose();
}

/// <summary>A run of a mesh's triangles: the first of its corner numbers, and how many there are.</summary>
public readonly record struct MeshPart(int First, int Count);

/// <summary>How a mesh hangs on bones. It names them, and so fits every figure with such bones.</summary>
public sealed class MeshSkin(string[] bones, Matrix4x4[] toBones, BoneShares[] shares)
{
    /// <summary>The display takes no more for a mesh.</summary>
    public const int MostBones = 60;

    private Bounds[]? reaches;

    /// <summary>The ways to the bones from the object that holds the uppermost: "Hips/Spine/Head".</summary>
    public string[] Bones { get; } = bones;

    /// <summary>The way from the mesh at rest to the coordinates of each bone.</summary>
    public Matrix4x4[] ToBones { get; } = toBones;

    /// <summary>For each corner the bones that move it.</summary>
    public BoneShares[] Shares { get; } = shares;

    /// <summary>For each bone the smallest box, in the coordinates of the mesh at rest, that holds all corners which it moves.</summary>
    internal Bounds[] Reaches(Vector3[] corners)
    {
        if (reaches is null)
        {
            reaches = new Bounds[Bones.Length];
            bool[] isMeasured = new bool[Bones.Length];
            for (int i = 0; i < corners.Length; i++)
            {
                for (int place = 0; place < 4; place++)
                {
                    int bone = Shares[i].BoneAt(place);
                    if (Shares[i].ShareAt(place) > 0)
                    {
                        var corner = new Bounds(corners[i], corners[i]);
                        reaches[bone] = isMeasured[bone] ? reaches[bone].With(corner) : corner;
                        isMeasured[bone] = true;
                    }
                }
            }
        }
        return reaches;
    }
}

/// <summary>The numbers of up to four bones, a byte each, and how much each of them counts; together that is 255.</summary>
public readonly record struct BoneShares(uint Bones, uint Shares)
{
    public int BoneAt(int place) => (int)(Bones >> (place * 8)) & 0xFF;

    public int ShareAt(int place) => (int)(Shares >> (place * 8)) & 0xFF;
}
