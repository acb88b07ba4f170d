namespace Veltrix.Avatars;

/// <summary>What figures are made of: the names of parts, bones, textures and materials, and what each gender begins with.</summary>
public partial class AvatarSettings : DesignAsset
{
    public string _AvatarName = "Avatar";
    public string _SpriteName = "Sprite";
    public string _MainRootName = "Main_Root";
    public BoneSettings _BoneSettings = new();
    public TextureSettings _TextureSettings = new();
    public ShaderSettings _ShaderSettings = new();
    public AvatarPartSettings _AvatarPartSettings = new();
    public GeneralSettings _GeneralSettings = new();
    public DefaultSettings _MaleSettings = new();
    public DefaultSettings _FemaleSettings = new();
    public CustomAvatarSettings _CustomAvatarSettings = new();

    private static AvatarSettings? mInstance;

    private PartType[]? mPartTypes;

    public static AvatarSettings pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = ResourceManager.LoadAssetFromResources(nameof(AvatarSettings), typeof(AvatarSettings)) as AvatarSettings;
                if (mInstance == null)
                {
                    mInstance = new AvatarSettings();
                }
            }
            return mInstance;
        }
    }

    internal PartType[] pPartTypes => mPartTypes ??= ListPartTypes(_AvatarPartSettings);

    private static PartType[] ListPartTypes(AvatarPartSettings names)
    {
        (string legs, string torso) = (names.AVATAR_PART_LEGS, names.AVATAR_PART_TOP);
        return
        [
            new(legs, 13, 0, 0, ""),
            new(names.AVATAR_PART_FEET, 14, 1, 2, legs),
            new(torso, 12, 3, 3, legs),
            new(names.AVATAR_PART_HEAD, 15, 4, 4, torso),
            new(names.AVATAR_PART_HAIR, 18, 5, 5, torso),
            new(names.AVATAR_PART_HAT, 19, 6, 6, torso),
            new(names.AVATAR_PART_EYES, 16, 7, 7, ""),
            new(names.AVATAR_PART_MOUTH, 17, 8, 8, ""),
            new(names.AVATAR_PART_SKIN, 20, 9, 9, ""),
            new(names.AVATAR_PART_SCAR, 420, 0, 0, ""),
            new(names.AVATAR_PART_FACE_DECAL, 421, 0, 0, ""),
            new(names.AVATAR_PART_FACEMASK, 434, 19, 19, torso),
            new(names.AVATAR_PART_FOOT_LEFT, 0, 1, 1, legs),
            new(names.AVATAR_PART_FOOT_RIGHT, 0, 2, 2, legs),
            new(names.AVATAR_PART_WRISTBAND, 410, 13, 14, torso),
            new(names.AVATAR_PART_WRISTBAND_LEFT, 0, 13, 13, torso),
            new(names.AVATAR_PART_WRISTBAND_RIGHT, 0, 14, 14, torso),
            new(names.AVATAR_PART_HAND, 464, 15, 16, torso),
            new(names.AVATAR_PART_HAND_LEFT, 0, 15, 15, torso),
            new(names.AVATAR_PART_HAND_RIGHT, 0, 16, 16, torso),
            new(names.AVATAR_PART_SHOULDERPAD, 418, 17, 18, torso),
            new(names.AVATAR_PART_SHOULDERPAD_LEFT, 0, 17, 17, torso),
            new(names.AVATAR_PART_SHOULDERPAD_RIGHT, 0, 18, 18, torso),
            new(names.AVATAR_PART_TAIL, 234, 11, 11, ""),
            new(names.AVATAR_PART_WING, 228, 10, 10, torso),
            new(names.AVATAR_PART_HAND_PROP_RIGHT, 387, 12, 12, torso),
            new(names.AVATAR_PART_BACK, 491, 0, 0, torso),
        ];
    }

    /// <summary>A place of the body: the category of its items, its number, that of the right one of a pair, and what it hangs from.</summary>
    internal sealed record PartType(string Name, int Category, int Slot, int RightSlot, string Parent);
}
