namespace Veltrix.Avatars;

/// <summary>Paths of the textures that an item has for a part.</summary>
public class CustomizationItemData
{
    public string _PartName = "";
    public string _MainTexture = "";
    public string _HighlightTexture = "";
    public string _MaskTexture = "";
    public string _EyeTexture = "";
    public string _DecalTexture = "";

    /// <summary>Returns the texture of a given type; empty for an unknown type.</summary>
    public string GetTextureName(string typeName)
    {
        AvatarSettings.TextureSettings types = AvatarData.pTextureSettings;
        return typeName == types.TEXTURE_TYPE_STYLE || typeName == types.TEXTURE_TYPE_STYLER ? _MainTexture
            : typeName == types.TEXTURE_TYPE_EYES_OPEN ? _EyeTexture
            : typeName == types.TEXTURE_TYPE_HIGHLIGHT ? _HighlightTexture
            : typeName == types.TEXTURE_TYPE_MASK ? _MaskTexture
            : typeName == UIAvatarCustomization.TEXTURE_TYPE_DECAL ? _DecalTexture
            : "";
    }

    /// <summary>Applies the textures to a look; those of a pair to both sides.</summary>
    public void ApplyTo(CustomAvatarState look)
    {
        look.SetTextures(_PartName, GetTextureName);
        if (AvatarData.GetPartInstanceName(_PartName, 0) is var left && left != _PartName)
        {
            look.SetTextures(left, GetTextureName);
            look.SetTextures(AvatarData.GetPartInstanceName(_PartName, 1), GetTextureName);
        }
    }
}
