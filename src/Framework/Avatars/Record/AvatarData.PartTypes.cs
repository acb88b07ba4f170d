namespace Veltrix.Avatars;

// What the types of parts mean to items, and where they hang.
public partial class AvatarData
{
    /// <summary>Wings are bought under it, but worn on the hands.</summary>
    private const int WING_CATEGORY = 228;

    private const int NO_PART = 20;

    public static AvatarSettings.AvatarPartSettings pPartSettings => AvatarSettings.pInstance._AvatarPartSettings;

    public static AvatarSettings.BoneSettings pBoneSettings => AvatarSettings.pInstance._BoneSettings;

    public static AvatarSettings.TextureSettings pTextureSettings => AvatarSettings.pInstance._TextureSettings;

    public static AvatarSettings.ShaderSettings pShaderSettings => AvatarSettings.pInstance._ShaderSettings;

    public static AvatarSettings.GeneralSettings pGeneralSettings => AvatarSettings.pInstance._GeneralSettings;

    /// <summary>The category of the items of a part type; 0 without one.</summary>
    public static int GetCategoryID(string partType) => Find(partType)?.Category ?? 0;

    /// <summary>The part type of a category of items; empty without one.</summary>
    public static string GetPartType(int cID) =>
        cID == WING_CATEGORY ? pPartSettings.AVATAR_PART_HAND
        : cID == 0 ? ""
        : Array.Find(AvatarSettings.pInstance.pPartTypes, type => type.Category == cID)?.Name ?? "";

    /// <summary>Where an item is worn: the first of its categories that has a part type counts.</summary>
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

    /// <summary>Whether figures can wear an item. Creatures' clothes have the same categories, but other textures.</summary>
    public static bool CanWear(ItemData item)
    {
        bool hasStyle = item.GetTextureName(pTextureSettings.TEXTURE_TYPE_STYLE).Length > 0;
        return GetItemPartType(item).Length > 0 && (hasStyle || (item.AssetName.Length > 0 && item.Texture is not { Length: > 0 }));
    }

    /// <summary>The number of a part type's place; of a pair that of the left one, unless the right one is asked for.</summary>
    public static int GetPartTypeEnumIdx(string partType, int idx = 0) =>
        partType.Length == 0 ? NO_PART
        : Find(partType) is not { } type ? 0
        : idx == 0 ? type.Slot : type.RightSlot;

    /// <summary>The part type from which another one hangs; empty when it hangs from none.</summary>
    public static string GetParentPartType(string partType) => Find(partType)?.Parent ?? "";

    /// <summary>The same for all parts.</summary>
    public static string GetPartShaderType(string partType) => pShaderSettings.SHADER_DIFFUSE;

    private static AvatarSettings.PartType? Find(string partType) =>
        Array.Find(AvatarSettings.pInstance.pPartTypes, type => type.Name.Equals(partType, StringComparison.OrdinalIgnoreCase));
}
