namespace Veltrix.Avatars;

// Maps part types to item categories, slots and parent parts.
public partial class AvatarData
{
    /// <summary>Category of wings, which are worn on the hands.</summary>
    private const int WING_CATEGORY = 228;

    private const int NO_PART = 20;

    public static AvatarSettings.AvatarPartSettings pPartSettings => AvatarSettings.pInstance._AvatarPartSettings;

    public static AvatarSettings.BoneSettings pBoneSettings => AvatarSettings.pInstance._BoneSettings;

    public static AvatarSettings.TextureSettings pTextureSettings => AvatarSettings.pInstance._TextureSettings;

    public static AvatarSettings.ShaderSettings pShaderSettings => AvatarSettings.pInstance._ShaderSettings;

    public static AvatarSettings.GeneralSettings pGeneralSettings => AvatarSettings.pInstance._GeneralSettings;

    /// <summary>Returns the item category of a part type, or 0 if there is none.</summary>
    public static int GetCategoryID(string partType) => FindPartType(partType)?.Category ?? 0;

    /// <summary>Returns the part type of an item category, or an empty string.</summary>
    public static string GetPartType(int cID) =>
        cID == WING_CATEGORY ? pPartSettings.AVATAR_PART_HAND
        : cID == 0 ? ""
        : Array.Find(AvatarSettings.pInstance.pPartTypes, type => type.Category == cID)?.Name ?? "";

    /// <summary>Returns the part type of an item: that of its first category that has one.</summary>
    public static string GetItemPartType(ItemData? item)
    {
        foreach (ItemDataCategory category in item?.Category ?? [])
        {
            if (GetPartType(category.CategoryId) is { Length: > 0 } type)
            {
                return type;
            }
        }
        return "";
    }

    /// <summary>Whether figures can wear an item. Clothes for creatures have the same categories, but other textures.</summary>
    public static bool CanWear(ItemData item)
    {
        bool hasStyle = item.GetTextureName(pTextureSettings.TEXTURE_TYPE_STYLE).Length > 0;
        return GetItemPartType(item).Length > 0 && (hasStyle || (item.AssetName.Length > 0 && item.Texture is not { Length: > 0 }));
    }

    /// <summary>Returns the slot number of a part type. For pairs, index 0 is the left one.</summary>
    public static int GetPartTypeEnumIdx(string partType, int idx = 0) =>
        partType.Length == 0 ? NO_PART
        : FindPartType(partType) is not { } type ? 0
        : idx == 0 ? type.Slot : type.RightSlot;

    /// <summary>Returns the type of the part that another part is attached to, or an empty string.</summary>
    public static string GetParentPartType(string partType) => FindPartType(partType)?.Parent ?? "";

    /// <summary>Returns the same shader for all parts.</summary>
    public static string GetPartShaderType(string partType) => pShaderSettings.SHADER_DIFFUSE;

    private static AvatarSettings.PartType? FindPartType(string partType) =>
        Array.Find(AvatarSettings.pInstance.pPartTypes, type => type.Name.Equals(partType, StringComparison.OrdinalIgnoreCase));
}
