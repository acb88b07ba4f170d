namespace Engine;

/// <summary>
/// Shows a mesh that bends with bones. The mesh names its bones; the renderer finds them when it first shows it, and again
/// when it is given another mesh or hung elsewhere.
/// </summary>
public sealed class SkinRenderer : MeshRenderer
{
    private (SolidMesh? Mesh, Transform? Below, Transform? Parent) bound;
    private Transform[]? found;
    private Matrix4x4[] places = [];

    public SkinRenderer() => Mesh = null;

    /// <summary>The object below which the bones lie; none: the nearest one above the renderer that has them.</summary>
    [Authored]
    public Transform? Bones { get; set; }

    /// <summary>A bone that the mesh needs and the figure lacks; none also where there is no figure at all, as with clothes that nobody wears yet.</summary>
    public string? MissingBone => Mesh is { Skin: { } skin } && Find(skin.Bones, out string missing) is null && missing != skin.Bones[0] ? missing : null;

    public override Bounds Bounds
    {
        get
        {
            if (Mesh is not { Skin: { } skin } || !HasBones(skin))
            {
                return Mesh is { Skin: null } ? base.Bounds : new Bounds(Transform.Position, Transform.Position);
            }
            Bounds all = default;
            for (int i = 0; i < places.Length; i++)
            {
                places[i] = skin.ToBones[i] * found![i].ToWorld;
                Bounds part = skin.Reaches(Mesh.Corners)[i].Placed(places[i]);
                all = i == 0 ? part : all.With(part);
            }
            return all;
        }
    }

    /// <summary>The bones were placed when the bounds were asked for, as the camera did just before.</summary>
    private protected override int AddPlaces(DrawPass pass) => Mesh!.Skin is null ? base.AddPlaces(pass) : pass.AddPlaces(places);

    private bool HasBones(MeshSkin skin)
    {
        if (bound != (Mesh, Bones, Transform.Parent) || (found is not null && Array.Exists(found, static bone => bone.IsDestroyed)))
        {
            bound = (Mesh, Bones, Transform.Parent);
            found = Find(skin.Bones, out string missing);
            places = new Matrix4x4[found?.Length ?? 0];
            if (found is null)
            {
                EngineLog.Error($"{this} can't show its mesh: there is no bone \"{missing}\".", this);
            }
        }
        return found is not null;
    }

    /// <summary>All bones that a mesh names, or none, with the name of one that is missing.</summary>
    private Transform[]? Find(string[] names, out string missing)
    {
        missing = names[0];
        Transform? holder = Bones != null ? HolderOf(names[0], Bones!) : null;
        // Its own figure goes before another one that hangs on it, such as a rider.
        for (Transform? above = Transform.Parent; Bones == null && holder is null && above is not null; above = above.Parent)
        {
            holder = above.Find(names[0]) is null ? null : above;
        }
        for (Transform? above = Transform.Parent; Bones == null && holder is null && above is not null; above = above.Parent)
        {
            holder = HolderOf(names[0], above);
        }
        if (holder is null)
        {
            return null;
        }
        var bones = new Transform[names.Length];
        for (int i = 0; i < bones.Length; i++)
        {
            missing = names[i];
            if (holder.Find(names[i]) is not { } bone)
            {
                return null;
            }
            bones[i] = bone;
        }
        return bones;
    }

    /// <summary>The object from which a way leads to a bone: the given one, or one below it.</summary>
    private static Transform? HolderOf(string bone, Transform top)
    {
        if (top.Find(bone) is not null)
        {
            return top;
        }
        for (int i = 0; i < top.ChildCount; i++)
        {
            if (HolderOf(bone, top.ChildAt(i)) is { } holder)
            {
                return holder;
            }
        }
        return null;
    }
}
