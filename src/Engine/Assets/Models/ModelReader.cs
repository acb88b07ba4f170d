/*
 * Turns the bytes of a .glb file into a ModelFile: a tree of nodes with meshes and materials, and
 * the clips. The static Read parses the file and hands it to a new reader, whose own Read picks
 * the scene, settles the root, walks the nodes recursively and reads the clips last. The
 * dictionaries hold what was already converted, by its index in the file, so that nodes share
 * meshes, materials and textures. Bones and clips refer to nodes by the paths from GetPath, which
 * depend on the root, so it must be set before any node is read.
 */
using System.IO;
using System.Linq;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Engine;

/// <summary>
/// Reads a model from a .glb file. These files use right-handed coordinates, so positions are mirrored from left to right. This also
/// gives the triangles the winding order that the engine expects.
/// </summary>
internal sealed class ModelReader
{
    private readonly ModelRoot file;
    private readonly IDisplay? display;
    private readonly Dictionary<int, Texture> textures = [];
    private readonly Dictionary<int, Material> materials = [];
    /// <summary>
    /// The skin belongs to the key because the bones and bind matrices are stored in the mesh: the
    /// same mesh under two skins gives two results.
    /// </summary>
    private readonly Dictionary<(int Mesh, int Skin), SolidMesh> meshes = [];
    private readonly Dictionary<int, string> names = [];
    private Node? root;

    private ModelReader(ModelRoot file, IDisplay? display)
    {
        this.file = file;
        this.display = display;
    }

    /// <summary>Reads a file on any thread. Throws an <see cref="InvalidDataException"/> that says what is wrong with it.</summary>
    public static ModelFile Read(byte[] file, IDisplay? display)
    {
        try
        {
            return new ModelReader(ModelRoot.ParseGLB(file, new ReadSettings { Validation = ValidationMode.Strict }), display).Read();
        }
        // The type of the parser's exception depends on where the file is damaged.
        catch (Exception failure) when (failure is not InvalidDataException)
        {
            // Callers need to handle one type of exception only; the parser's own stays available
            // as the inner one.
            throw new InvalidDataException(failure.Message, failure);
        }
    }

    /// <summary>Converts a position or direction to the engine's coordinates.</summary>
    public static Vector3 MirrorVector(Vector3 vector) => vector with { X = -vector.X };

    /// <summary>
    /// Mirroring X keeps turns about the X axis and reverses those about Y and Z. A quarter turn
    /// about Y that took Z to X now takes Z to -X, which is where the mirrored X lies.
    /// </summary>
    public static Quaternion MirrorRotation(Quaternion rotation) => new(rotation.X, -rotation.Y, -rotation.Z, rotation.W);

    /// <summary>
    /// Mirrors on both sides, because the matrix now receives mirrored vectors and must also return
    /// mirrored ones. A translation of (2, 0, 0) becomes (-2, 0, 0).
    /// </summary>
    private static Matrix4x4 MirrorMatrix(Matrix4x4 matrix)
    {
        Matrix4x4 mirror = Matrix4x4.CreateScale(-1f, 1f, 1f);
        return mirror * matrix * mirror;
    }

    private ModelFile Read()
    {
        SharpGLTF.Schema2.Scene scene = file.DefaultScene
            ?? file.LogicalScenes.FirstOrDefault()
            ?? throw new InvalidDataException("The file contains no scene.");
        Node[] topNodes = [.. scene.VisualChildren];
        // A single object at the top is the model itself.
        root = topNodes.Length == 1 && !topNodes[0].IsSkinJoint ? topNodes[0] : null;
        // With several objects at the top, or a single one that is a bone, a nameless object is
        // put above them. The paths then begin with the names of the top nodes, and a bone at the
        // top doesn't end up with an empty path.
        ModelNode modelRoot = root is null
            ? new ModelNode("", Vector3.Zero, Quaternion.Identity, Vector3.One, null, [], Array.ConvertAll(topNodes, Read))
            : Read(root);
        return new ModelFile(modelRoot, file.LogicalAnimations.Select(animation => ClipReader.Read(animation, GetPath)).ToList());
    }

    private ModelNode Read(Node node)
    {
        SharpGLTF.Transforms.AffineTransform transform = node.LocalTransform.GetDecomposed();
        // The scale is taken over unmirrored, since a factor along X is the same in both
        // directions. There is one material per primitive, in the order in which VertexList makes
        // the parts.
        return new ModelNode(
            GetName(node),
            MirrorVector(transform.Translation),
            MirrorRotation(transform.Rotation),
            transform.Scale,
            node.Mesh is { } mesh ? Read(mesh, node.Skin) : null,
            node.Mesh?.Primitives.Select(part => GetMaterial(part.Material)).ToArray() ?? [],
            node.VisualChildren.Select(Read).ToArray());
    }

    private string GetName(Node node)
    {
        if (!names.TryGetValue(node.LogicalIndex, out string? name))
        {
            // A slash separates the steps of a path, so a node called "Arm/L" becomes "Arm_L";
            // otherwise it would look like two nodes.
            name = string.IsNullOrEmpty(node.Name) ? $"Node{node.LogicalIndex}" : node.Name.Replace('/', '_');
            names.Add(node.LogicalIndex, name);
        }
        return name;
    }

    /// <summary>Returns the path to a node from the model's own object.</summary>
    private string GetPath(Node node) =>
        node == root ? "" : node.VisualParent is { } parent && parent != root ? GetPath(parent) + "/" + GetName(node) : GetName(node);

    private SolidMesh Read(Mesh mesh, Skin? skin)
    {
        (int, int) key = (mesh.LogicalIndex, skin?.LogicalIndex ?? -1);
        // An index of -1 stands for no skin, as real ones begin at zero.
        if (!meshes.TryGetValue(key, out SolidMesh? result))
        {
            var vertices = new VertexList(mesh);
            result = new SolidMesh(vertices.Positions, vertices.Normals, vertices.Uvs, vertices.Triangles)
            {
                Name = mesh.Name ?? "",
                Colors = vertices.Colors,
                Masks = vertices.Masks,
                Parts = vertices.Parts,
                Skin = skin is null ? null : ReadSkin(mesh, skin, vertices),
            };
            if (skin is null)
            {
                // The mesh may be a surface to walk on, so its triangles are sorted here, in the background.
                Runtime.CurrentOrNull?.Colliders.GetSurface(result);
            }
            meshes.Add(key, result);
        }
        return result;
    }

    /// <summary>Collects the bones that move the mesh, without those that don't.</summary>
    private MeshSkin ReadSkin(Mesh mesh, Skin skin, VertexList vertices)
    {
        // A joint's place in this list is its bone index, given at its first use: joints 7, 2, 7
        // become bones 0, 1, 0. The paths and matrices below are built from the same list, so
        // their order must not change.
        List<int> usedJoints = [];
        BoneWeights[] boneWeights = vertices.ReadBoneWeights(joint =>
        {
            int boneIndex = usedJoints.IndexOf(joint);
            if (boneIndex < 0)
            {
                boneIndex = usedJoints.Count;
                usedJoints.Add(joint < skin.JointsCount
                    ? joint
                    : throw new InvalidDataException($"The mesh \"{mesh.Name}\" uses a bone that its skin doesn't have."));
            }
            return boneIndex;
        });
        // Checked only after all vertices are read, so that the message can tell the full number
        // of bones.
        if (usedJoints.Count > MeshSkin.MaxBones)
        {
            throw new InvalidDataException(
                $"The mesh \"{mesh.Name}\" uses {usedJoints.Count} bones; at most {MeshSkin.MaxBones} are possible. Split it into several meshes.");
        }
        string[] bones = usedJoints.Select(joint => GetPath(skin.GetJoint(joint).Joint)).ToArray();
        // Whole paths are compared, so "L/Hand" and "R/Hand" may both exist, but two siblings with
        // the same name may not: their paths couldn't tell them apart.
        if (bones.Distinct().Count() < bones.Length)
        {
            throw new InvalidDataException($"Two bones of the mesh \"{mesh.Name}\" have the same name: {string.Join(", ", bones)}.");
        }
        return new MeshSkin(bones, usedJoints.Select(joint => MirrorMatrix(skin.GetJoint(joint).InverseBindMatrix)).ToArray(), boneWeights);
    }

    private Material GetMaterial(SharpGLTF.Schema2.Material? source)
    {
        // All parts without a material share one entry under -1, a nameless Material with its
        // initial values.
        int key = source?.LogicalIndex ?? -1;
        if (!materials.TryGetValue(key, out Material? result))
        {
            result = new Material { Name = source?.Name ?? "" };
            if (source is not null)
            {
                Fill(result, source);
            }
            materials.Add(key, result);
        }
        return result;
    }

    /// <summary>
    /// Sets a material's values. Further ones are in its "extras": "shader" is the name of a shader, the others have the names that
    /// this shader uses.
    /// </summary>
    private void Fill(Material material, SharpGLTF.Schema2.Material source)
    {
        if (source.FindChannel("BaseColor") is { } baseColor)
        {
            Vector4 color = baseColor.Color;
            material.Color = new Color(color.X, color.Y, color.Z, color.W);
            material.Texture = baseColor.Texture?.PrimaryImage is { } picture ? GetTexture(picture) : null;
        }
        // Alpha modes other than BLEND, including MASK, end up as opaque.
        material.Blend = source.Alpha == AlphaMode.BLEND ? BlendMode.Normal : BlendMode.Opaque;
        foreach ((string name, JsonNode? value) in source.Extras as JsonObject ?? [])
        {
            // Every value goes through its text, so a JSON number and a string with the same
            // digits mean the same. Colours are tried before numbers, so a text that can be read
            // as both counts as a colour.
            string text = value?.ToString() ?? "";
            if (name == "shader")
            {
                material.Shader = text;
            }
            else if (Color.TryParse(text, out Color color))
            {
                material.GetOrAddValue(name).Color = color;
            }
            else
            {
                material.GetOrAddValue(name).Number = ValueParser.TryParseNumber(text, out float number)
                    ? number
                    : throw new InvalidDataException(
                        $"The material \"{source.Name}\" has \"{text}\" for {name}; it takes a number or a colour such as #4A2C1A.");
            }
        }
    }

    private Texture GetTexture(Image source)
    {
        if (!textures.TryGetValue(source.LogicalIndex, out Texture? texture))
        {
            byte[] packed = source.Content.Content.ToArray();
            var picture = Picture.Read(packed, display);
            // The lambda holds on to the packed bytes, so the pixels can be decoded from them when
            // it is called.
            texture = new Texture(display is null ? picture : picture.PrepareFor(display, 0f), source.Name ?? "", () => Picture.Decode(packed).Pixels)
            {
                Repeats = true,
            };
            textures.Add(source.LogicalIndex, texture);
        }
        return texture;
    }
}
