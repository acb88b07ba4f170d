namespace Veltrix.Avatars;

// Finds the parts and the name below a figure.
public partial class AvatarData
{
    private static readonly string[] DisplayNamePaths = ["HolletAvatar/DisplayName", "Sprite/DisplayName", "DisplayName"];

    /// <summary>Returns the path of the bone that carries a part; empty for the figure itself. For pairs, index 0 is the left one.</summary>
    public static string GetParentBone(string partType, int index = 0) => FindPartType(GetPartInstanceName(partType, index))?.Bone ?? "";

    /// <summary>Returns the name of a part's object. For pairs, index 0 is the left one.</summary>
    public static string GetPartInstanceName(string partType, int index) =>
        FindPartType(partType)?.Sides is not { } sides ? partType
        : index == 0 ? sides.Left
        : sides.Right;

    /// <summary>Returns the object of a part that a figure wears, or null.</summary>
    public static SceneObject? GetPartObject(Transform rootNode, string partType, int idx) =>
        GetPartInstance(rootNode, GetParentBone(partType, idx), GetPartInstanceName(partType, idx));

    public static SceneObject? GetPartInstance(Transform inAvatar, string inParent, string inName)
    {
        Transform? part = FindBone(inAvatar, inParent.Length == 0 ? inName : $"{inParent}/{inName}");
        return part == null ? null : part.Owner;
    }

    /// <summary>Returns the object that shows the name above a figure, or null.</summary>
    public static SceneObject? GetDisplayNameObj(SceneObject inAvatar)
    {
        foreach (string path in DisplayNamePaths)
        {
            Transform? nameObject = inAvatar.Transform.Find(path);
            if (nameObject != null)
            {
                return nameObject.Owner;
            }
        }
        return null;
    }

    public static Vector3 GetDisplayNameLocalPosition(SceneObject inAvatar)
    {
        SceneObject? nameObject = GetDisplayNameObj(inAvatar);
        return nameObject == null ? Vector3.Zero : nameObject.Transform.LocalPosition;
    }

    public static void SetDisplayNameLocalPosition(SceneObject inAvatar, Vector3 offset)
    {
        SceneObject? nameObject = GetDisplayNameObj(inAvatar);
        if (nameObject != null)
        {
            nameObject.Transform.LocalPosition = offset;
        }
    }

    /// <summary>Finds an object by its path below a figure. During a glide, the body is below an additional object.</summary>
    private static Transform? FindBone(Transform figure, string path)
    {
        Transform? found = figure.Find(path);
        return found == null ? figure.Find($"{AvatarController.GLIDE_ROOT}/{path}") : found;
    }
}
