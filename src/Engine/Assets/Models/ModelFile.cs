namespace Engine;

/// <summary>What a model's file holds, made ready on any thread: its object with all below it and their meshes, and clips that move them.</summary>
internal sealed record ModelFile(ModelNode Top, List<MotionClip> Clips)
{
    /// <summary>Makes the model's objects without life. Meshes, materials and clips are shared by all that are made.</summary>
    public SceneObject Make(string name, Transform? parent)
    {
        SceneObject made = Make(Top, parent);
        made.Name = name;
        if (Clips.Count > 0)
        {
            ((ClipPlayer)made.AddUnborn(typeof(ClipPlayer))).Clips = [.. Clips];
        }
        return made;
    }

    private static SceneObject Make(ModelNode node, Transform? parent)
    {
        var made = new SceneObject(node.Name, parent, isElement: false, isTemplate: true);
        made.Transform.LocalPosition = node.Position;
        made.Transform.LocalRotation = node.Rotation;
        made.Transform.LocalScale = node.Scale;
        if (node.Mesh is { } mesh)
        {
            var shown = (MeshRenderer)made.AddUnborn(mesh.Skin is null ? typeof(MeshRenderer) : typeof(SkinRenderer));
            shown.Mesh = mesh;
            shown.Materials = [.. node.Materials];
        }
        foreach (ModelNode child in node.Children)
        {
            Make(child, made.Transform);
        }
        return made;
    }
}

/// <summary>An object of a model.</summary>
internal sealed record ModelNode(string Name, Vector3 Position, Quaternion Rotation, Vector3 Scale, SolidMesh? Mesh, IReadOnlyList<Material> Materials, IReadOnlyList<ModelNode> Children);
