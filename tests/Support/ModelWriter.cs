/*
 * Builds a skinned test model in memory and serialises it as binary glTF. Column creates the bone
 * nodes first, has Tube generate the mesh, then binds the skin, adds the clip and sets up the
 * material. Tube collects vertex data in parallel lists with one entry per vertex, and hands them
 * to Add and View, which turn them into accessors and buffer views of the same model. Tube also
 * creates the model's first material, so it has to run before Column looks that material up.
 */
using System.Linq;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Support;

/// <summary>Creates models for tests: a vertical column with a chain of bones, each of height 1, and a clip that bends it.</summary>
public static class ModelWriter
{
    /// <summary>
    /// Returns a binary glTF file. The bones are named "Bone0", "Bone1" and so on, the mesh "Body". The clip "Bow" rotates each bone
    /// about the z axis by <paramref name="bow"/> degrees.
    /// </summary>
    public static byte[] Column(int bones = 3, int ringsPerBone = 8, int columns = 16, float bow = 30f, byte[]? picture = null, string? extras = null)
    {
        var model = ModelRoot.CreateModel();
        SharpGLTF.Schema2.Scene scene = model.UseScene("Scene");
        var joints = new Node[bones];
        for (int i = 0; i < bones; i++)
        {
            // Each bone is a child of the one before it and sits 1 above it, so bone 2 stands at
            // height 2. The root stays at 0.
            joints[i] = i == 0 ? scene.CreateNode("Bone0") : joints[i - 1].CreateNode($"Bone{i}");
            joints[i].LocalTransform = Matrix4x4.CreateTranslation(0f, i == 0 ? 0f : 1f, 0f);
        }
        Node body = scene.CreateNode("Body");
        body.Mesh = Tube(model, bones, ringsPerBone, columns);
        body.Skin = model.CreateSkin("Skin");
        // The bind pose comes from the joints' current transforms, so they must be in place by
        // now. The order of the array gives the indices that Tube writes to JOINTS_0.
        body.Skin.BindJoints(joints);

        Animation clip = model.CreateAnimation("Bow");
        foreach (Node joint in joints)
        {
            // Makes 25 keys from 0 to 1 second. With a bow of 30, key 12 lies at 0.5 seconds and
            // turns by 15 degrees. Rotations are relative to the parent, so they add up along the
            // chain: the third bone ends at 90 degrees.
            Dictionary<float, Quaternion> rotations = Enumerable.Range(0, 25).ToDictionary(
                static key => key / 24f, key => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(bow * key / 24f)));
            clip.CreateRotationChannel(joint, rotations);
        }
        SharpGLTF.Schema2.Material material = model.LogicalMaterials[0];
        material.InitializePBRMetallicRoughness();
        material.Extras = extras is null ? null : JsonNode.Parse(extras);
        if (picture is not null)
        {
            Image image = model.CreateImage();
            image.Content = new MemoryImage(picture);
            material.FindChannel("BaseColor")!.Value.SetTexture(0, image);
        }
        // A binary glTF file holds a single binary chunk, so the separate buffers must be joined.
        model.MergeBuffers();
        return [.. model.WriteGLB()];
    }

    private static Mesh Tube(ModelRoot model, int bones, int ringsPerBone, int columns)
    {
        List<Vector3> positions = [];
        List<Vector3> normals = [];
        List<Vector2> uvs = [];
        List<uint> colors = [];
        List<Vector4> joints = [];
        List<Vector4> weights = [];
        List<uint> triangles = [];
        int rings = bones * ringsPerBone;
        for (int ring = 0; ring <= rings; ring++)
        {
            float height = (float)ring / ringsPerBone;
            // The topmost ring has a height equal to the number of bones, so it is clamped to the
            // last bone. With 8 rings per bone, ring 8 (height 1) is shared equally by bones 1 and
            // 0, ring 10 gives bone 0 a quarter, and ring 12 nothing.
            int bone = Math.Min((int)height, bones - 1);
            // Halfway between two joints, a vertex belongs to one bone alone.
            float previousBoneWeight = bone > 0 ? Math.Max(0f, 0.5f - (height - bone)) : 0f;
            // The last column repeats the position of the first with a u of 1 instead of 0.
            // Without it, the texture would run backwards across the seam.
            for (int column = 0; column <= columns; column++)
            {
                (float x, float z) = MathF.SinCos(MathF.Tau * column / columns);
                positions.Add(new Vector3(x * 0.3f, height, z * 0.3f));
                normals.Add(new Vector3(x, 0f, z));
                uvs.Add(new Vector2((float)column / columns, 1f - ((float)ring / rings)));
                colors.Add((bone % 2 == 0 ? Color.White : Color.Red).ToRgba32());
                // The root has no previous bone; it names itself a second time, with weight 0.
                joints.Add(new Vector4(bone, Math.Max(0, bone - 1), 0f, 0f));
                weights.Add(new Vector4(1f - previousBoneWeight, previousBoneWeight, 0f, 0f));
                // The last ring and the last column only close the grid, so no quad starts there.
                if (ring < rings && column < columns)
                {
                    // A ring has one vertex more than it has columns. With 16 columns, ring 1 and
                    // column 2 give first = 19 and above = 36, and the triangles 19, 20, 36 and
                    // 20, 37, 36, which are counterclockwise seen from outside.
                    uint first = (uint)((ring * (columns + 1)) + column);
                    uint above = first + (uint)columns + 1;
                    triangles.AddRange([first, first + 1, above, first + 1, above + 1, above]);
                }
            }
        }
        Mesh mesh = model.CreateMesh("Body");
        MeshPrimitive part = mesh.CreatePrimitive();
        part.Material = model.CreateMaterial("Coat");
        Add(part, "POSITION", positions, DimensionType.VEC3, EncodingType.FLOAT);
        Add(part, "NORMAL", normals, DimensionType.VEC3, EncodingType.FLOAT);
        Add(part, "TEXCOORD_0", uvs, DimensionType.VEC2, EncodingType.FLOAT);
        Add(part, "COLOR_0", colors, DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, isNormalized: true);
        Add(
            part,
            "COLOR_1",
            [.. colors.Select((_, i) => Color.Lerp(Color.Red, Color.Green, 2f * i / colors.Count).ToRgba32())],
            DimensionType.VEC4,
            EncodingType.UNSIGNED_BYTE,
            isNormalized: true);
        // Packs the indices into the four bytes of a uint, lowest byte first: bones 2 and 1 become
        // 258, or the bytes 2, 1, 0, 0. An index must therefore fit into a byte.
        Add(part, "JOINTS_0", [.. joints.Select(static joint => (uint)joint.X | ((uint)joint.Y << 8))], DimensionType.VEC4, EncodingType.UNSIGNED_BYTE);
        Add(part, "WEIGHTS_0", weights, DimensionType.VEC4, EncodingType.FLOAT);
        Accessor indexAccessor = model.CreateAccessor();
        indexAccessor.SetIndexData(View(model, triangles, BufferMode.ELEMENT_ARRAY_BUFFER), 0, triangles.Count, IndexEncodingType.UNSIGNED_INT);
        part.SetIndexAccessor(indexAccessor);
        return mesh;
    }

    /// <summary>
    /// The size of T must match the size and type given here, since the list's raw memory becomes
    /// the vertex data: a uint for four bytes, a Vector4 for four floats.
    /// </summary>
    private static void Add<T>(
        MeshPrimitive part, string name, List<T> values, DimensionType size, EncodingType type, bool isNormalized = false) where T : struct
    {
        ModelRoot model = part.LogicalParent.LogicalParent;
        Accessor accessor = model.CreateAccessor();
        accessor.SetVertexData(View(model, values, BufferMode.ARRAY_BUFFER), 0, values.Count, new AttributeFormat(size, type, isNormalized));
        part.SetVertexAccessor(name, accessor);
    }

    private static BufferView View<T>(ModelRoot model, List<T> values, BufferMode mode) where T : struct =>
        model.UseBufferView(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(values)).ToArray(), 0, null, 0, mode);
}
