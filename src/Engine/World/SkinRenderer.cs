namespace Engine;

/// <summary>
/// Shows a mesh that is deformed by bones. The mesh names its bones; the renderer looks them up when it is first shown, and again
/// when its mesh or its parent changes.
/// </summary>
public sealed class SkinRenderer : MeshRenderer
{
    private (SolidMesh? Mesh, Transform? Below, Transform? Parent) boundFor;
    private Transform[]? boneTransforms;
    private Matrix4x4[] matrices = [];

    public SkinRenderer() => Mesh = null;

    /// <summary>The object below which the bones are searched; if null, the nearest object above the renderer that has them.</summary>
    [Authored]
    public Transform? Bones { get; set; }

    /// <summary>
    /// The name of a bone that the mesh needs and the figure lacks. Null if there is none, or no figure at all, as for clothes that
    /// no figure wears yet.
    /// </summary>
    public string? MissingBone => Mesh is { Skin: { } skin } && FindBones(skin.Bones, out string missing) is null && missing != skin.Bones[0] ? missing : null;

    public override Bounds Bounds
    {
        get
        {
            if (Mesh is not { Skin: { } skin } || !BindBones(skin))
            {
                return Mesh is { Skin: null } ? base.Bounds : new Bounds(Transform.Position, Transform.Position);
            }
            Bounds all = default;
            for (int i = 0; i < matrices.Length; i++)
            {
                matrices[i] = skin.ToBones[i] * boneTransforms![i].ToWorld;
                Bounds part = skin.GetBoneBounds(Mesh.Positions)[i].Transform(matrices[i]);
                all = i == 0 ? part : all.Union(part);
            }
            return all;
        }
    }

    /// <summary>Adds the matrices that were computed when the camera read the bounds just before.</summary>
    private protected override int AddMatrices(DrawPass pass) => Mesh!.Skin is null ? base.AddMatrices(pass) : pass.AddMatrices(matrices);

    private bool BindBones(MeshSkin skin)
    {
        if (boundFor != (Mesh, Bones, Transform.Parent) || (boneTransforms is not null && Array.Exists(boneTransforms, static bone => bone.IsDestroyed)))
        {
            boundFor = (Mesh, Bones, Transform.Parent);
            boneTransforms = FindBones(skin.Bones, out string missing);
            matrices = new Matrix4x4[boneTransforms?.Length ?? 0];
            if (boneTransforms is null)
            {
                EngineLog.Error($"{this} can't show its mesh: there is no bone \"{missing}\".", this);
            }
        }
        return boneTransforms is not null;
    }

    /// <summary>Returns all bones that a mesh names; null if one is missing, with its name.</summary>
    private Transform[]? FindBones(string[] names, out string missing)
    {
        missing = names[0];
        Transform? boneRoot = Bones != null ? FindBoneRoot(names[0], Bones!) : null;
        // Search the renderer's own figure before others that are attached to it, such as a rider.
        for (Transform? ancestor = Transform.Parent; Bones == null && boneRoot is null && ancestor is not null; ancestor = ancestor.Parent)
        {
            boneRoot = ancestor.Find(names[0]) is null ? null : ancestor;
        }
        for (Transform? ancestor = Transform.Parent; Bones == null && boneRoot is null && ancestor is not null; ancestor = ancestor.Parent)
        {
            boneRoot = FindBoneRoot(names[0], ancestor);
        }
        if (boneRoot is null)
        {
            return null;
        }
        var bones = new Transform[names.Length];
        for (int i = 0; i < bones.Length; i++)
        {
            missing = names[i];
            if (boneRoot.Find(names[i]) is not { } bone)
            {
                return null;
            }
            bones[i] = bone;
        }
        return bones;
    }

    /// <summary>Returns the object from which a bone's path begins, either the given one or one below it; null if there is none.</summary>
    private static Transform? FindBoneRoot(string bone, Transform top)
    {
        if (top.Find(bone) is not null)
        {
            return top;
        }
        for (int i = 0; i < top.ChildCount; i++)
        {
            if (FindBoneRoot(bone, top.ChildAt(i)) is { } boneRoot)
            {
                return boneRoot;
            }
        }
        return null;
    }
}
