/*
 * Translates part types into object names and bone paths, and finds the objects there below a
 * figure. GetPartObject joins the steps: GetPartInstanceName picks the side of a pair,
 * GetParentBone picks the bone for that name, and GetPartInstance searches the joined path through
 * FindBone. The display name has its own fixed paths and bypasses FindBone. Names and bones are
 * read from pPartSettings and pBoneSettings on each call, and a failed search gives null.
 */
namespace Veltrix.Avatars;

/// <content>Where parts and names hang below a figure.</content>
public partial class AvatarData
{
    /// <summary>
    /// Tried in this order; the first path that exists wins, even if a later one exists too.
    /// </summary>
    private static readonly string[] DisplayNamePaths = ["HolletAvatar/DisplayName", "Sprite/DisplayName", "DisplayName"];

    /// <summary>The path of the bone that carries a part; empty for the figure itself. Of a pair, 0 is the left one.</summary>
    public static string GetParentBone(string partType, int index = 0)
    {
        (AvatarSettings.AvatarPartSettings types, AvatarSettings.BoneSettings bones) = (pPartSettings, pBoneSettings);
        // A pair must become one side first, because the chain below knows only the sides. The
        // hand type with index 1 becomes AVATAR_PART_HAND_RIGHT and so gives
        // HANDRIGHT_PARENT_BONE.
        string name = GetPartInstanceName(partType, index);
        // An empty name is answered first, so that it can't match a setting that is empty. A type
        // that matches nothing also ends with an empty path, and its part is then sought directly
        // below the figure.
        return name.Length == 0 ? ""
            : Is(types.AVATAR_PART_LEGS) ? bones.LEGS_PARENT_BONE
            : Is(types.AVATAR_PART_FOOT_LEFT) ? bones.FOOTL_PARENT_BONE
            : Is(types.AVATAR_PART_FOOT_RIGHT) ? bones.FOOTR_PARENT_BONE
            : Is(types.AVATAR_PART_WRISTBAND_LEFT) ? bones.WRISTBANDL_PARENT_BONE
            : Is(types.AVATAR_PART_WRISTBAND_RIGHT) ? bones.WRISTBANDR_PARENT_BONE
            : Is(types.AVATAR_PART_HAND_LEFT) ? bones.HANDLEFT_PARENT_BONE
            : Is(types.AVATAR_PART_HAND_RIGHT) ? bones.HANDRIGHT_PARENT_BONE
            : Is(types.AVATAR_PART_TOP) ? bones.TOP_PARENT_BONE
            : Is(types.AVATAR_PART_HEAD) ? bones.HEAD_PARENT_BONE
            : Is(types.AVATAR_PART_HAIR) ? bones.HAIR_PARENT_BONE
            : Is(types.AVATAR_PART_HAT) || Is(types.AVATAR_PART_FACEMASK) ? bones.HAT_PARENT_BONE
            : Is(types.AVATAR_PART_WING) ? bones.WING_PARENT_BONE
            : Is(types.AVATAR_PART_TAIL) ? bones.TAIL_PARENT_BONE
            : Is(types.AVATAR_PART_HAND_PROP_RIGHT) ? bones.HAND_PROP_RIGHT_BONE
            : Is(types.AVATAR_PART_SHOULDERPAD_LEFT) ? bones.SHOULDERPADLEFT_PARENT_BONE
            : Is(types.AVATAR_PART_SHOULDERPAD_RIGHT) ? bones.SHOULDERPADRIGHT_PARENT_BONE
            : Is(types.AVATAR_PART_BACK) ? bones.BACK_PARENT_BONE
            : "";

        bool Is(string type) => name.Equals(type, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>The name of a part's object. Of a pair, 0 is the left one.</summary>
    public static string GetPartInstanceName(string partType, int index)
    {
        AvatarSettings.AvatarPartSettings types = pPartSettings;
        // The index matters only for the four pair types, where any value but 0 means right. A
        // type that already names a side, or is no pair, comes back unchanged in the caller's
        // spelling, whatever the index.
        return Is(types.AVATAR_PART_FEET) ? Side(types.AVATAR_PART_FOOT_LEFT, types.AVATAR_PART_FOOT_RIGHT)
            : Is(types.AVATAR_PART_WRISTBAND) ? Side(types.AVATAR_PART_WRISTBAND_LEFT, types.AVATAR_PART_WRISTBAND_RIGHT)
            : Is(types.AVATAR_PART_HAND) ? Side(types.AVATAR_PART_HAND_LEFT, types.AVATAR_PART_HAND_RIGHT)
            : Is(types.AVATAR_PART_SHOULDERPAD) ? Side(types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT)
            : partType;

        bool Is(string type) => partType.Equals(type, StringComparison.OrdinalIgnoreCase);

        string Side(string left, string right) => index == 0 ? left : right;
    }

    /// <summary>The object of a part that a figure wears; none when it wears none.</summary>
    public static SceneObject? GetPartObject(Transform rootNode, string partType, int idx) =>
        GetPartInstance(rootNode, GetParentBone(partType, idx), GetPartInstanceName(partType, idx));

    public static SceneObject? GetPartInstance(Transform inAvatar, string inParent, string inName)
    {
        // Without a parent the name stands alone, so that the path doesn't start with a slash.
        // Parent "A/B" and name "C" give "A/B/C".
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

    /// <summary>
    /// Gives zero both for a figure without a name plate and for a plate that sits at its parent's
    /// origin; call GetDisplayNameObj to tell them apart.
    /// </summary>
    public static Vector3 GetDisplayNameLocalPosition(SceneObject inAvatar)
    {
        SceneObject? plate = GetDisplayNameObj(inAvatar);
        return plate == null ? Vector3.Zero : plate.Transform.LocalPosition;
    }

    /// <summary>
    /// Does nothing if the figure has no plate. The offset is relative to the plate's parent, which
    /// depends on the path that matched.
    /// </summary>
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
        // The normal place comes first; only if nothing is there is the same path tried below
        // GLIDE_ROOT. Callers can therefore pass one path whether the figure glides or not, and
        // get null if both searches fail.
        Transform? found = figure.Find(path);
        return found == null ? figure.Find($"{AvatarController.GLIDE_ROOT}/{path}") : found;
    }
}
