namespace Engine;

/// <summary>The contents of a model's file, prepared on any thread: its objects with their meshes, and the clips that animate them.</summary>
internal sealed record ModelFile(ModelNode Top, List<MotionClip> Clips)
{
    /// <summary>Creates the model's objects as a template. All copies share the meshes, materials and clips.</summary>
    public SceneObject Create(string name, Transform? parent)
    {
        SceneObject made = Create(Top, parent);
        made.Name = name;
        if (Clips.Count > 0)
        {
            ((ClipPlayer)made.AddWithoutHooks(typeof(ClipPlayer))).Clips = [.. Clips];
        }
        return made;
    }

    private static SceneObject Create(ModelNode node, Transform? parent)
    {
        var made = new SceneObject(node.Name, parent, isElement: false, isTemplate: true);
        made.Transform.LocalPosition = node.Position;
        made.Transform.LocalRotation = node.Rotation;
        made.Transform.LocalScale = node.Scale;
        if (node.Mesh is { } mesh)
        {
            var shown = (MeshRenderer)made.AddWithoutHooks(mesh.Skin is null ? typeof(MeshRenderer) : typeof(SkinRenderer));
            shown.Mesh = mesh;
            shown.Materials = [.. node.Materials];
        }
        foreach (ModelNode child in node.Children)
        {
            Create(child, made.Transform);
        }
        return made;
    }
}

/// <summary>An object of a model.</summary>
internal sealed record ModelNode(string Name, Vector3 Position, Quaternion Rotation, Vector3 Scale, SolidMesh? Mesh, IReadOnlyList<Material> Materials, IReadOnlyList<ModelNode> Children);
