using System.IO;
using System.Linq;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Engine;

/// <summary>
/// Reads a model from a .glb file. These are right-handed: places are mirrored from left to right, which also turns the
/// triangles to the side that the engine expects.
/// </summary>
internal sealed class ModelReader
{
    private readonly ModelRoot file;
    private readonly IDisplay? display;
    private readonly Dictionary<int, Texture> textures = [];
    private readonly Dictionary<int, Material> materials = [];
    private readonly Dictionary<(int Mesh, int Skin), SolidMesh> meshes = [];
    private readonly Dictionary<int, string> names = [];
    private Node? root;

    private ModelReader(ModelRoot file, IDisplay? display)
    {
        this.file = file;
        this.display = display;
    }

    /// <summary>Reads a file on any thread; throws an <see cref="InvalidDataException"/> that says what is wrong with it.</summary>
    public static ModelFile Read(byte[] file, IDisplay? display)
    {
        try
        {
            return new ModelReader(ModelRoot.ParseGLB(file, new ReadSettings { Validation = ValidationMode.Strict }), display).Read();
        }
        // What the file's parser throws depends on where the damage lies.
        catch (Exception failure) when (failure is not InvalidDataException)
        {
            throw new InvalidDataException(failure.Message, failure);
        }
    }

    /// <summary>A place as the engine counts it.</summary>
    public static Vector3 Place(Vector3 place) => place with { X = -place.X };

    public static Quaternion Turn(Quaternion turn) => new(turn.X, -turn.Y, -turn.Z, turn.W);

    private static Matrix4x4 Way(Matrix4x4 way)
    {
        Matrix4x4 mirror = Matrix4x4.CreateScale(-1f, 1f, 1f);
        return mirror * way * mirror;
    }

    private ModelFile Read()
    {
        SharpGLTF.Schema2.Scene scene = file.DefaultScene ?? file.LogicalScenes.FirstOrDefault() ?? throw new InvalidDataException("It holds no scene.");
        Node[] tops = [.. scene.VisualChildren];
        // A single object at the top is the model itself.
        root = tops.Length == 1 && !tops[0].IsSkinJoint ? tops[0] : null;
        ModelNode top = root is null ? new ModelNode("", Vector3.Zero, Quaternion.Identity, Vector3.One, null, [], Array.ConvertAll(tops, Read)) : Read(root);
        return new ModelFile(top, file.LogicalAnimations.Select(animation => ClipReader.Read(animation, PathOf)).ToList());
    }

    private ModelNode Read(Node node)
    {
        SharpGLTF.Transforms.AffineTransform place = node.LocalTransform.GetDecomposed();
        return new ModelNode(
            NameOf(node),
            Place(place.Translation),
            Turn(place.Rotation),
            place.Scale,
            node.Mesh is { } mesh ? Read(mesh, node.Skin) : null,
            node.Mesh?.Primitives.Select(part => MaterialOf(part.Material)).ToArray() ?? [],
            node.VisualChildren.Select(Read).ToArray());
    }

    private string NameOf(Node node)
    {
        if (!names.TryGetValue(node.LogicalIndex, out string? name))
        {
            name = string.IsNullOrEmpty(node.Name) ? $"Node{node.LogicalIndex}" : node.Name.Replace('/', '_');
            names.Add(node.LogicalIndex, name);
        }
        return name;
    }

    /// <summary>The way from the model's own object.</summary>
    private string PathOf(Node node) =>
        node == root ? "" : node.VisualParent is { } above && above != root ? PathOf(above) + "/" + NameOf(node) : NameOf(node);

    private SolidMesh Read(Mesh mesh, Skin? skin)
    {
        (int, int) key = (mesh.LogicalIndex, skin?.LogicalIndex ?? -1);
        if (!meshes.TryGetValue(key, out SolidMesh? read))
        {
            var corners = new CornerList(mesh);
            read = new SolidMesh(corners.Places, corners.Normals, corners.Uvs, corners.Triangles)
            {
                Name = mesh.Name ?? "",
                Colors = corners.Colors,
                Masks = corners.Masks,
                Parts = corners.Parts,
                Skin = skin is null ? null : Bind(mesh, skin, corners),
            };
            if (skin is null)
            {
                // What may be walked on: its triangles are sorted here, beside the frames.
                Runtime.CurrentOrNone?.Colliders.SurfaceOf(read);
            }
            meshes.Add(key, read);
        }
        return read;
    }

    /// <summary>Names the bones that move the mesh; those that don't are left out.</summary>
    private MeshSkin Bind(Mesh mesh, Skin skin, CornerList corners)
    {
        List<int> used = [];
        BoneShares[] shares = corners.Shares(joint =>
        {
            int place = used.IndexOf(joint);
            if (place < 0)
            {
                place = used.Count;
                used.Add(joint < skin.JointsCount ? joint : throw new InvalidDataException($"The mesh \"{mesh.Name}\" names a bone that its skin lacks."));
            }
            return place;
        });
        if (used.Count > MeshSkin.MostBones)
        {
            throw new InvalidDataException($"The mesh \"{mesh.Name}\" hangs on {used.Count} bones; {MeshSkin.MostBones} are possible. Cut it into several.");
        }
        string[] bones = used.Select(joint => PathOf(skin.GetJoint(joint).Joint)).ToArray();
        if (bones.Distinct().Count() < bones.Length)
        {
            throw new InvalidDataException($"Two bones of the mesh \"{mesh.Name}\" have the same name: {string.Join(", ", bones)}.");
        }
        return new MeshSkin(bones, used.Select(joint => Way(skin.GetJoint(joint).InverseBindMatrix)).ToArray(), shares);
    }

    private Material MaterialOf(SharpGLTF.Schema2.Material? source)
    {
        int key = source?.LogicalIndex ?? -1;
        if (!materials.TryGetValue(key, out Material? read))
        {
            read = new Material { Name = source?.Name ?? "" };
            if (source is not null)
            {
                Fill(read, source);
            }
            materials.Add(key, read);
        }
        return read;
    }

    /// <summary>Further values stand in the material's "extras": "shader" with the name of a shader, all others by the names that it knows.</summary>
    private void Fill(Material material, SharpGLTF.Schema2.Material source)
    {
        if (source.FindChannel("BaseColor") is { } paint)
        {
            Vector4 color = paint.Color;
            material.Color = new Color(color.X, color.Y, color.Z, color.W);
            material.Texture = paint.Texture?.PrimaryImage is { } picture ? TextureOf(picture) : null;
        }
        material.Blend = source.Alpha == AlphaMode.BLEND ? BlendMode.Normal : BlendMode.Opaque;
        foreach ((string name, JsonNode? value) in source.Extras as JsonObject ?? [])
        {
            string text = value?.ToString() ?? "";
            if (name == "shader")
            {
                material.Shader = text;
            }
            else if (Color.TryParse(text, out Color color))
            {
                material.Value(name).Color = color;
            }
            else
            {
                material.Value(name).Number = PlainText.TryNumber(text, out float number)
                    ? number
                    : throw new InvalidDataException($"The material \"{source.Name}\" has \"{text}\" for {name}; it takes a number or a colour such as #4A2C1A.");
            }
        }
    }

    private Texture TextureOf(Image source)
    {
        if (!textures.TryGetValue(source.LogicalIndex, out Texture? texture))
        {
            byte[] packed = source.Content.Content.ToArray();
            var picture = Picture.Read(packed, display);
            texture = new Texture(display is null ? picture : picture.For(display, 0f), source.Name ?? "", () => Picture.Decode(packed).Pixels) { Repeats = true };
            textures.Add(source.LogicalIndex, texture);
        }
        return texture;
    }
}
