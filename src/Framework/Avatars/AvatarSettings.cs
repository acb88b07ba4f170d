/*
 * Gives the program one shared set of figure settings and derives the table of part types from it.
 * The first read of pInstance loads the settings asset, or falls back to the values written in the
 * code, and keeps the result. The first read of pPartTypes then combines that object's part names
 * and bone paths into records, which are kept as well. Settings must therefore be changed before
 * the table is read, or the table will not show them.
 */
namespace Veltrix.Avatars;

/// <summary>Settings for building figures: the names of parts, bones, textures and materials, and the default look of each gender.</summary>
public partial class AvatarSettings : DesignAsset
{
    public string _AvatarName = "Avatar";
    public string _SpriteName = "Sprite";
    public string _MainRootName = "Main_Root";
    /// <summary>
    /// Each group starts with an instance, so a settings object made without an asset has no null
    /// groups.
    /// </summary>
    public BoneSettings _BoneSettings = new();
    public TextureSettings _TextureSettings = new();
    public ShaderSettings _ShaderSettings = new();
    public AvatarPartSettings _AvatarPartSettings = new();
    public GeneralSettings _GeneralSettings = new();
    /// <summary>
    /// Both genders use the same class but separate objects, so a change to one leaves the other as
    /// it is.
    /// </summary>
    public DefaultSettings _MaleSettings = new();
    public DefaultSettings _FemaleSettings = new();
    public CustomAvatarSettings _CustomAvatarSettings = new();

    private static AvatarSettings? mInstance;

    /// <summary>
    /// Belongs to this settings object and is null until pPartTypes is first read.
    /// </summary>
    private PartType[]? mPartTypes;

    public static AvatarSettings pInstance
    {
        get
        {
            if (mInstance == null)
            {
                // The asset is looked up by the name of this class, so renaming the class also
                // changes which asset is loaded. The cast gives null if the result has another
                // type, which leads to the fallback below.
                mInstance = ResourceManager.LoadAssetFromResources(nameof(AvatarSettings), typeof(AvatarSettings)) as AvatarSettings;
                if (mInstance == null)
                {
                    // The fallback is kept like a loaded asset, so the load is not tried again
                    // while it is held.
                    mInstance = new AvatarSettings();
                }
            }
            return mInstance;
        }
    }

    /// <summary>
    /// Callers receive the kept array itself and not a copy, so a replaced element would be seen by
    /// all of them.
    /// </summary>
    internal PartType[] pPartTypes => mPartTypes ??= ListPartTypes(_AvatarPartSettings, _BoneSettings);

    /// <summary>
    /// Takes names and paths from the settings, and categories and slots from fixed numbers. The
    /// names of legs and torso are used both for their own entries and as the parent of others, so
    /// a renamed torso stays the parent of the head.
    /// </summary>
    private static PartType[] ListPartTypes(AvatarPartSettings names, BoneSettings bones)
    {
        (string legs, string torso) = (names.AVATAR_PART_LEGS, names.AVATAR_PART_TOP);
        // A single part repeats its slot, as Head does with 4 and 4. A pair spans two: Feet has 1
        // and 2, FootL has 1 and 1, FootR has 2 and 2. Sides have category 0, and the pair holds
        // the real one, such as 14 for Feet. Neither number is a unique key: Scar, Face_Decal and
        // Back share slot 0 with Legs.
        return
        [
            new(legs, 13, 0, 0, "", bones.LEGS_PARENT_BONE),
            new(names.AVATAR_PART_FEET, 14, 1, 2, legs) { Sides = (names.AVATAR_PART_FOOT_LEFT, names.AVATAR_PART_FOOT_RIGHT) },
            new(torso, 12, 3, 3, legs, bones.TOP_PARENT_BONE),
            new(names.AVATAR_PART_HEAD, 15, 4, 4, torso, bones.HEAD_PARENT_BONE),
            new(names.AVATAR_PART_HAIR, 18, 5, 5, torso, bones.HAIR_PARENT_BONE),
            new(names.AVATAR_PART_HAT, 19, 6, 6, torso, bones.HAT_PARENT_BONE),
            new(names.AVATAR_PART_EYES, 16, 7, 7, ""),
            new(names.AVATAR_PART_MOUTH, 17, 8, 8, ""),
            new(names.AVATAR_PART_SKIN, 20, 9, 9, ""),
            new(names.AVATAR_PART_SCAR, 420, 0, 0, ""),
            new(names.AVATAR_PART_FACE_DECAL, 421, 0, 0, ""),
            new(names.AVATAR_PART_FACEMASK, 434, 19, 19, torso, bones.HAT_PARENT_BONE),
            new(names.AVATAR_PART_FOOT_LEFT, 0, 1, 1, legs, bones.FOOTL_PARENT_BONE),
            new(names.AVATAR_PART_FOOT_RIGHT, 0, 2, 2, legs, bones.FOOTR_PARENT_BONE),
            new(names.AVATAR_PART_WRISTBAND, 410, 13, 14, torso) { Sides = (names.AVATAR_PART_WRISTBAND_LEFT, names.AVATAR_PART_WRISTBAND_RIGHT) },
            new(names.AVATAR_PART_WRISTBAND_LEFT, 0, 13, 13, torso, bones.WRISTBANDL_PARENT_BONE),
            new(names.AVATAR_PART_WRISTBAND_RIGHT, 0, 14, 14, torso, bones.WRISTBANDR_PARENT_BONE),
            new(names.AVATAR_PART_HAND, 464, 15, 16, torso) { Sides = (names.AVATAR_PART_HAND_LEFT, names.AVATAR_PART_HAND_RIGHT) },
            new(names.AVATAR_PART_HAND_LEFT, 0, 15, 15, torso, bones.HANDLEFT_PARENT_BONE),
            new(names.AVATAR_PART_HAND_RIGHT, 0, 16, 16, torso, bones.HANDRIGHT_PARENT_BONE),
            new(names.AVATAR_PART_SHOULDERPAD, 418, 17, 18, torso) { Sides = (names.AVATAR_PART_SHOULDERPAD_LEFT, names.AVATAR_PART_SHOULDERPAD_RIGHT) },
            new(names.AVATAR_PART_SHOULDERPAD_LEFT, 0, 17, 17, torso, bones.SHOULDERPADLEFT_PARENT_BONE),
            new(names.AVATAR_PART_SHOULDERPAD_RIGHT, 0, 18, 18, torso, bones.SHOULDERPADRIGHT_PARENT_BONE),
            new(names.AVATAR_PART_TAIL, 234, 11, 11, "", bones.TAIL_PARENT_BONE),
            new(names.AVATAR_PART_WING, 228, 10, 10, torso, bones.WING_PARENT_BONE),
            new(names.AVATAR_PART_HAND_PROP_RIGHT, 387, 12, 12, torso, bones.HAND_PROP_RIGHT_BONE),
            new(names.AVATAR_PART_BACK, 491, 0, 0, torso, bones.BACK_PARENT_BONE),
        ];
    }

    /// <summary>
    /// A part of the body: the category of its items, its slot, the slot of the right one of a pair, its parent part, and the path of
    /// the bone that carries it.
    /// </summary>
    internal sealed record PartType(string Name, int Category, int Slot, int RightSlot, string Parent, string Bone = "")
    {
        /// <summary>Names of the left and right part of a pair; null for single parts.</summary>
        public (string Left, string Right)? Sides { get; init; }
    }
}
