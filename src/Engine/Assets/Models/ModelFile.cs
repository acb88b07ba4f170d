namespace Engine;

/// <summary>The contents of a model's file, prepared on any thread: its objects with their meshes, and the clips that animate them.</summary>
internal sealed record ModelFile(ModelNode Root, List<MotionClip> Clips)
{
    /// <summary>Creates the model's objects as a template. All copies share the meshes, materials and clips.</summary>
    public SceneObject Create(string name, Transform? parent)
    {
        SceneObject newObject = Create(Root, parent);
        newObject.Name = name;
        if (Clips.Count > 0)
        {
            ((ClipPlayer)newObject.AddWithoutHooks(typeof(ClipPlayer))).Clips = [.. Clips];
        }
        return newObject;
    }

    private static SceneObject Create(ModelNode node, Transform? parent)
    {
        var newObject = new SceneObject(node.Name, parent, isElement: false, isTemplate: true);
        newObject.Transform.LocalPosition = node.Position;
        newObject.Transform.LocalRotation = node.Rotation;
        newObject.Transform.LocalScale = node.Scale;
        if (node.Mesh is { } mesh)
        {
            var renderer = (MeshRenderer)newObject.AddWithoutHooks(mesh.Skin is null ? typeof(MeshRenderer) : typeof(SkinRenderer));
            renderer.Mesh = mesh;
            renderer.Materials = [.. node.Materials];
        }
        foreach (ModelNode child in node.Children)
        {
            Create(child, newObject.Transform);
        }
        return newObject;
    }
}

/// <summary>An object of a model.</summary>
internal sealed record ModelNode(
    string Name, Vector3 Position, Quaternion Rotation, Vector3 Scale, SolidMesh? Mesh, IReadOnlyList<Material> Materials, IReadOnlyList<ModelNode> Children);
