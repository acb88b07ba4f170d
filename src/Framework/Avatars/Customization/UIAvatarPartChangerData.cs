/*
 * Puts a chosen menu item on the player's own figure. ApplySelection takes a route by the kind of
 * item and by the part type that this object handles, applies the item through the inherited
 * methods, and then lets Show restore the affected parts on the figure. Outfits go to
 * AvatarData.SetGroupPart instead, without a call of Show.
 */
namespace Veltrix.Avatars;

/// <summary>Applies an item that was chosen from a menu to one part of the player's own figure, and shows it.</summary>
public class UIAvatarPartChangerData : AvatarPartChanger
{
    public void ApplyGeom(AvatarItemData uData) => ApplyGeometry(AvatarData.pInstanceInfo, uData._PrefResName, uData._ItemData);

    public void ApplyPreset(AvatarItemData uData) => ApplyPreset(AvatarData.pInstanceInfo, uData._ItemData);

    public void ApplySelection(AvatarItemData? uData)
    {
        if (uData is null)
        {
            return;
        }
        ItemData item = uData._ItemData;
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        // Comes before the checks of the part type, so an outfit is treated the same whichever
        // part this object handles.
        if (item.IsGroup())
        {
            // An outfit with the model "NULL" means no outfit; the previous one is already taken off.
            if (!IsRemoved(item.AssetName))
            {
                AvatarData.SetGroupPart(item.ItemID, saveData: false);
            }
        }
        else if (IsPartType(types.AVATAR_PART_TAIL))
        {
            ApplyGeom(uData);
            Show(types.AVATAR_PART_TAIL);
        }
        else if (IsPartType(types.AVATAR_PART_HEAD))
        {
            ApplySelection(AvatarData.pInstanceInfo, uData._PrefResName, item);
            // A head also refreshes mouth, skin and eyes, while a choice of one of those three
            // refreshes only itself.
            Show(types.AVATAR_PART_HEAD, types.AVATAR_PART_MOUTH, types.AVATAR_PART_SKIN, types.AVATAR_PART_EYES);
        }
        else if (IsPartType(types.AVATAR_PART_EYES, types.AVATAR_PART_MOUTH, types.AVATAR_PART_SKIN))
        {
            ApplySelection(AvatarData.pInstanceInfo, uData._PrefResName, item);
            Show(_PrtTypeName);
        }
        else if (IsPartType(
            types.AVATAR_PART_LEGS, types.AVATAR_PART_FEET, types.AVATAR_PART_TOP, types.AVATAR_PART_HAIR, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK,
            types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_BACK, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_HAND, types.AVATAR_PART_SHOULDERPAD))
        {
            // The saved default has to be restored before the item is applied; in the other order
            // the restored state would come on top of the new choice.
            if (AvatarData.IsDefaultSaved(_PrtTypeName))
            {
                AvatarData.RestoreDefault();
            }
            ApplySelection(AvatarData.pInstanceInfo, uData._PrefResName, item);
            Show(_PrtTypeName);
        }
    }

    private static void Show(params ReadOnlySpan<string> parts)
    {
        foreach (string part in parts)
        {
            AvatarData.RestoreCurrentPartCheckBundle(part);
        }
    }
}
