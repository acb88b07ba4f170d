using System.Linq;

namespace Veltrix.Avatars;

/// <summary>Dresses one part of a figure like an item.</summary>
public class AvatarPartChanger
{
    /// <summary>The type of the part.</summary>
    public string _PrtTypeName = "";

    /// <summary>Models are only tried on: the record keeps what was worn before.</summary>
    public bool _SaveDefault;

    public int[] _DefaultStoreIDs = [];

    /// <summary>Sets one side of a part to a model "place/bundle/asset", or to none by "NULL".</summary>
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

    /// <summary>Takes over what an item has for a face.</summary>
    public void ApplyPreset(AvatarData.InstanceInfo instanceInfo, ItemData itemData)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.TextureSettings textures = AvatarData.pTextureSettings;
        AvatarSettings.GeneralSettings slots = AvatarData.pGeneralSettings;
        Set(types.AVATAR_PART_EYES, textures.TEXTURE_TYPE_EYES_OPEN, slots.OPEN_INDEX);
        Set(types.AVATAR_PART_EYES, textures.TEXTURE_TYPE_EYES_CLOSED, slots.CLOSED_INDEX);
        Set(types.AVATAR_PART_MOUTH, textures.TEXTURE_TYPE_MOUTH_OPEN, slots.OPEN_INDEX);
        // A mouth that has only one look keeps it.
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

    /// <summary>Notes what the item tells about the part.</summary>
    public void ApplyAttributes(AvatarData.InstanceInfo instanceInfo, ItemData itemData) => AvatarData.SetAttributes(instanceInfo, _PrtTypeName, itemData.Attribute);

    /// <summary>Puts an item on, an outfit with all that belongs to it. The figure shows it when it is dressed next.</summary>
    public void ApplySelection(AvatarData.InstanceInfo instanceInfo, string resName, ItemData itemData)
    {
        if (itemData.IsGroup())
        {
            AvatarData.SetGroupPart(instanceInfo, itemData.ItemID);
            ApplyAttributes(instanceInfo, itemData);
            return;
        }
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        bool isHead = IsFor(types.AVATAR_PART_HEAD);
        if (isHead || IsFor(
            types.AVATAR_PART_LEGS, types.AVATAR_PART_FEET, types.AVATAR_PART_TOP, types.AVATAR_PART_HAIR, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK,
            types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_BACK))
        {
            ApplyGeometry(instanceInfo, resName, itemData);
        }
        if (isHead || IsFor(types.AVATAR_PART_EYES, types.AVATAR_PART_MOUTH, types.AVATAR_PART_SKIN))
        {
            ApplyPreset(instanceInfo, itemData);
        }
        ApplyAttributes(instanceInfo, itemData);
        if (IsFor(types.AVATAR_PART_BACK))
        {
            UpdatePartShader(types.AVATAR_PART_BACK);
        }
    }

    /// <summary>Has the look that a store shows put on the player's figure again.</summary>
    public void UpdatePartShader(string part)
    {
        if (CustomAvatarState.mCurrentInstance is { } look)
        {
            look.mIsDirty = true;
        }
    }

    protected static bool IsRemoved(string resName) => resName.Equals(AvatarDataPart.REMOVED, StringComparison.OrdinalIgnoreCase);

    protected bool IsFor(params ReadOnlySpan<string> types) => types.Contains(_PrtTypeName);
}
