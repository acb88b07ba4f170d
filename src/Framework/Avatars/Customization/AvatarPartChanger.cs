using System.Linq;

namespace Veltrix.Avatars;

/// <summary>Applies items to one part of a figure.</summary>
public class AvatarPartChanger
{
    /// <summary>The type of the part.</summary>
    public string _PrtTypeName = "";

    /// <summary>Whether models are only tried on, so that the avatar data keeps the previous ones.</summary>
    public bool _SaveDefault;

    public int[] _DefaultStoreIDs = [];

    /// <summary>Sets the model of one side of a part, as "folder/bundle/asset"; "NULL" removes it.</summary>
    public void ApplyGeomWIndex(AvatarData.InstanceInfo instanceInfo, string resName, int idx)
    {
        string? model = IsRemoved(resName) ? AvatarDataPart.REMOVED : resName.Split('/') is [_, var bundle, var asset] ? $"{bundle}/{asset}" : null;
        if (model is null)
        {
            return;
        }
        if (_SaveDefault)
        {
            AvatarData.SetGeometrySaveDefault(instanceInfo, _PrtTypeName, model, idx);
        }
        else
        {
            AvatarData.SetGeometry(instanceInfo, _PrtTypeName, model, idx);
        }
    }

    public void ApplyGeometry(AvatarData.InstanceInfo instanceInfo, string resName, ItemData itemData)
    {
        ApplyGeomWIndex(instanceInfo, resName, 0);
        if (!string.IsNullOrEmpty(itemData.Geometry2))
        {
            ApplyGeomWIndex(instanceInfo, itemData.Geometry2, 1);
        }
    }

    /// <summary>Applies an item's textures for eyes, mouth and skin.</summary>
    public void ApplyPreset(AvatarData.InstanceInfo instanceInfo, ItemData itemData)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.TextureSettings textures = AvatarData.pTextureSettings;
        AvatarSettings.GeneralSettings slots = AvatarData.pGeneralSettings;
        Set(types.AVATAR_PART_EYES, textures.TEXTURE_TYPE_EYES_OPEN, slots.OPEN_INDEX);
        Set(types.AVATAR_PART_EYES, textures.TEXTURE_TYPE_EYES_CLOSED, slots.CLOSED_INDEX);
        Set(types.AVATAR_PART_MOUTH, textures.TEXTURE_TYPE_MOUTH_OPEN, slots.OPEN_INDEX);
        // A mouth with only one texture uses it for both states.
        Set(types.AVATAR_PART_MOUTH, textures.TEXTURE_TYPE_MOUTH_OPEN, slots.CLOSED_INDEX);
        Set(types.AVATAR_PART_MOUTH, textures.TEXTURE_TYPE_MOUTH_CLOSED, slots.CLOSED_INDEX);
        Set(types.AVATAR_PART_SKIN, textures.TEXTURE_TYPE_SKIN, slots.PRIMARY_INDEX);

        void Set(string part, string type, int slot)
        {
            if (itemData.GetTextureNameNoPath(type) is { Length: > 0 } texture)
            {
                AvatarData.SetStyleTexture(instanceInfo, part, texture, slot);
            }
        }
    }

    /// <summary>Stores the item's attributes in the part.</summary>
    public void ApplyAttributes(AvatarData.InstanceInfo instanceInfo, ItemData itemData) =>
        AvatarData.SetAttributes(instanceInfo, _PrtTypeName, itemData.Attribute);

    /// <summary>Applies an item, or all items of an outfit, to the avatar data. The figure shows it when it is dressed next.</summary>
    public void ApplySelection(AvatarData.InstanceInfo instanceInfo, string resName, ItemData itemData)
    {
        if (itemData.IsGroup())
        {
            AvatarData.SetGroupPart(instanceInfo, itemData.ItemID);
            ApplyAttributes(instanceInfo, itemData);
            return;
        }
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        bool isHead = IsPartType(types.AVATAR_PART_HEAD);
        if (isHead || IsPartType(
            types.AVATAR_PART_LEGS, types.AVATAR_PART_FEET, types.AVATAR_PART_TOP, types.AVATAR_PART_HAIR, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK,
            types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_BACK))
        {
            ApplyGeometry(instanceInfo, resName, itemData);
        }
        if (isHead || IsPartType(types.AVATAR_PART_EYES, types.AVATAR_PART_MOUTH, types.AVATAR_PART_SKIN))
        {
            ApplyPreset(instanceInfo, itemData);
        }
        ApplyAttributes(instanceInfo, itemData);
        if (IsPartType(types.AVATAR_PART_BACK))
        {
            UpdatePartShader(types.AVATAR_PART_BACK);
        }
    }

    /// <summary>Marks the look that is being edited as changed, so that the figure shows it again. The part has no effect.</summary>
    public void UpdatePartShader(string part)
    {
        if (CustomAvatarState.mCurrentInstance is { } look)
        {
            look.mIsDirty = true;
        }
    }

    protected static bool IsRemoved(string resName) => resName.Equals(AvatarDataPart.REMOVED, StringComparison.OrdinalIgnoreCase);

    protected bool IsPartType(params ReadOnlySpan<string> types) => types.Contains(_PrtTypeName);
}
