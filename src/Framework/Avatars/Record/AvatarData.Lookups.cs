namespace Veltrix.Avatars;

// Where parts and names hang below a figure.
public partial class AvatarData
{
    private static readonly string[] DisplayNamePaths = ["HolletAvatar/DisplayName", "Sprite/DisplayName", "DisplayName"];

    /// <summary>The path of the bone that carries a part; empty for the figure itself. Of a pair, 0 is the left one.</summary>
    public static string GetParentBone(string partType, int index = 0) => Find(GetPartInstanceName(partType, index))?.Bone ?? "";

    /// <summary>The name of a part's object. Of a pair, 0 is the left one.</summary>
    public static string GetPartInstanceName(string partType, int index) =>
        Find(partType)?.Sides is not { } sides ? partType
        : index == 0 ? sides.Left
        : sides.Right;

    /// <summary>The object of a part that a figure wears; none when it wears none.</summary>
    public static SceneObject? GetPartObject(Transform rootNode, string partType, int idx) =>
        GetPartInstance(rootNode, GetParentBone(partType, idx), GetPartInstanceName(partType, idx));

    public static SceneObject? GetPartInstance(Transform inAvatar, string inParent, string inName)
    {
        Transform? part = FindBone(inAvatar, inParent.Length == 0 ? inName : $"{inParent}/{inName}");
        return part == null ? null : part.Owner;
    }

    /// <summary>What bears the name above a figure.</summary>
    public static SceneObject? GetDisplayNameObj(SceneObject inAvatar)
    {
        foreach (string path in DisplayNamePaths)
        {
            Transform? plate = inAvatar.Transform.Find(path);
            if (plate != null)
            {
                return plate.Owner;
            }
        }
        return null;
    }

    public static Vector3 GetDisplayNameLocalPosition(SceneObject inAvatar)
    {
        SceneObject? plate = GetDisplayNameObj(inAvatar);
        return plate == null ? Vector3.Zero : plate.Transform.LocalPosition;
    }

    public static void SetDisplayNameLocalPosition(SceneObject inAvatar, Vector3 offset)
    {
        SceneObject? plate = GetDisplayNameObj(inAvatar);
        if (plate != null)
        {
            plate.Transform.LocalPosition = offset;
        }
    }

    /// <summary>Something by its path below a figure. While that glides, its body hangs on what it leans with.</summary>
    private static Transform? FindBone(Transform figure, string path)
    {
        Transform? found = figure.Find(path);
        return found == null ? figure.Find($"{AvatarController.GLIDE_ROOT}/{path}") : found;
    }
}
