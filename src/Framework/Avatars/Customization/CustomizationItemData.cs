namespace Veltrix.Avatars;

/// <summary>The textures that an item has for a part, by their paths.</summary>
public class CustomizationItemData
{
    public string _PartName = "";
    public string _MainTexture = "";
    public string _HighlightTexture = "";
    public string _MaskTexture = "";
    public string _EyeTexture = "";
    public string _DecalTexture = "";

    /// <summary>The texture of a type as items name it; empty for any other.</summary>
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

    /// <summary>Gives them to a look. Eyes and what is painted on the skin lie on the head.</summary>
    public void ApplyTo(CustomAvatarState look)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.CustomAvatarSettings settings = CustomAvatarState.pCustomAvatarSettings;
        string head = types.AVATAR_PART_HEAD;
        if (_PartName == types.AVATAR_PART_SCAR)
        {
            look.SetTextureData(head, settings.DECAL1, _MainTexture);
        }
        else if (_PartName == types.AVATAR_PART_FACE_DECAL)
        {
            look.SetTextureData(head, settings.DECAL2, _MainTexture);
        }
        else if (_PartName == types.AVATAR_PART_EYES)
        {
            look.SetTextureData(head, settings.DETAILEYES, _EyeTexture);
            look.SetTextureData(head, settings.EYEMASK, _MaskTexture);
        }
        else if (_PartName != head)
        {
            look.SetTextureData(_PartName, settings.DETAIL, _MainTexture);
            if (AvatarData.GetPartInstanceName(_PartName, 0) is var left && left != _PartName)
            {
                look.SetTextureData(left, settings.DETAIL, _MainTexture);
                look.SetTextureData(AvatarData.GetPartInstanceName(_PartName, 1), settings.DETAIL, _MainTexture);
            }
        }
        if (_PartName == types.AVATAR_PART_HAIR)
        {
            look.SetTextureData(_PartName, settings.MASK, _MaskTexture);
            look.SetTextureData(_PartName, settings.HIGHLIGHT, _HighlightTexture);
        }
    }
}
