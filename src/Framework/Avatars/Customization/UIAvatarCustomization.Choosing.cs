/*
 * Turns the player's choices on the dressing screen into changes of the look and the avatar data.
 * Selecting a body part switches the open tab; selecting an item stores it as pending, and
 * PutOnPendingItem passes it to SelectItem at once or, while parts are loading, in a later frame.
 * SelectItem takes off an earlier outfit, gives the item's textures to the look and has the
 * matching tab apply the rest. Colours go to the look without waiting. Items and colours both set
 * mModified, without which leaving the screen saves nothing.
 */
using Veltrix.Ui;

namespace Veltrix.Avatars;

// Handles the player's choices.
public partial class UIAvatarCustomization
{
    /// <summary>
    /// Null until a body part is selected, and again if the selected part has no tab; item choices
    /// are ignored meanwhile.
    /// </summary>
    private AvatarPartTab? mCurrentTab;

    /// <summary>Whether the last choice was an outfit.</summary>
    private bool mUpdatedManyParts;

    /// <summary>An item that was chosen while the figure was still putting on another one.</summary>
    private (string PartType, AvatarItemData Item)? mPendingItem;

    /// <summary>Returns the textures that an item has for a part.</summary>
    public static CustomizationItemData GetCustomizationItemData(string inPartName, ItemData inItemData)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.TextureSettings textures = AvatarData.pTextureSettings;
        string[] rightParts =
            [types.AVATAR_PART_FOOT_RIGHT, types.AVATAR_PART_HAND_RIGHT, types.AVATAR_PART_WRISTBAND_RIGHT, types.AVATAR_PART_SHOULDERPAD_RIGHT];
        // Only right-hand sides ask for the second texture. If the item has none, the length check
        // below falls back to the style texture, so both sides then look the same.
        string rightTexture = rightParts.Contains(inPartName) ? inItemData.GetTextureName(textures.TEXTURE_TYPE_STYLER) : "";
        bool isEyes = inPartName == types.AVATAR_PART_EYES;
        return new CustomizationItemData
        {
            _PartName = inPartName,
            _MainTexture = isEyes ? "" : rightTexture.Length > 0 ? rightTexture : inItemData.GetTextureName(textures.TEXTURE_TYPE_STYLE),
            _EyeTexture = isEyes ? inItemData.GetTextureName(textures.TEXTURE_TYPE_EYES_OPEN) : "",
            _HighlightTexture = inItemData.GetTextureName(textures.TEXTURE_TYPE_HIGHLIGHT),
            _MaskTexture = inItemData.GetTextureName(textures.TEXTURE_TYPE_MASK),
            _DecalTexture = inItemData.GetTextureName(TEXTURE_TYPE_DECAL),
        };
    }

    /// <summary>Puts an item on the figure.</summary>
    public void SelectItem(string partType, AvatarItemData? itemData)
    {
        if (itemData is null)
        {
            return;
        }
        AvatarCustomization customization = pAvatarCustomization;
        // Must come before the new item is applied, because taking the outfit off reads the look
        // from the avatar data again and would wipe out textures set earlier.
        if (mUpdatedManyParts)
        {
            mUpdatedManyParts = false;
            TakeOutfitOff();
        }
        ItemData item = itemData._ItemData;
        mUpdatedManyParts = customization.ApplyItems(item, restoreBeforeApply: true, null);
        // The look gets the textures; the tab puts the model into the avatar data.
        foreach (string part in GetVisibleParts(partType, item))
        {
            // Each side gets its own call, so that the right one can have its own texture; ApplyTo
            // on the undivided type would give both sides the same one.
            ApplyCustomizationItem(GetCustomizationItemData(part, item));
        }
        // Another tab may be open by now.
        FindTab(partType)?.ApplySelection(itemData);
    }

    public void ApplyCustomizationItem(CustomizationItemData item)
    {
        if (pCustomAvatar is { } look)
        {
            item.ApplyTo(look);
            AvatarData.pInstanceInfo.pChangeCount++;
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (widget == null)
        {
            return;
        }
        if (widget.pData is PartCategory category)
        {
            // The old tab closes first, because closing also calls UseTail with that tab's own
            // type; the tab that opens must have the last word.
            mCurrentTab?.OnSelected(false, this);
            mCurrentTab = FindTab(category._PartName);
            mCurrentTab?.OnSelected(true, this);
            _ItemsMenu._CurrentSelectedTab = mCurrentTab;
            _ItemsMenu.SetCategoryFromPart(category._PartName);
        }
        else if (widget.pData is AvatarItemData item && mCurrentTab is not null)
        {
            mModified = true;
            // The part type is kept with the item because the tab may change before it is put on.
            // A newer choice replaces one that is still waiting.
            mPendingItem = (mCurrentTab._PrtTypeName, item);
            PutOnPendingItem();
        }
    }

    /// <summary>Returns the body parts on which an item is visible.</summary>
    private static string[] GetVisibleParts(string partType, ItemData item)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        bool isPair = !string.IsNullOrEmpty(item.Geometry2);
        // Shoes with a second model give left and right foot, without one only the left. Wing
        // items count as hand items, and the "NULL" model gives no parts, so no textures are
        // applied.
        return partType == types.AVATAR_PART_WRISTBAND ? [types.AVATAR_PART_WRISTBAND_LEFT, types.AVATAR_PART_WRISTBAND_RIGHT]
            : partType == types.AVATAR_PART_SHOULDERPAD ? [types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT]
            : partType == types.AVATAR_PART_FEET ? isPair ? [types.AVATAR_PART_FOOT_LEFT, types.AVATAR_PART_FOOT_RIGHT] : [types.AVATAR_PART_FOOT_LEFT]
            : partType != types.AVATAR_PART_HAND && partType != types.AVATAR_PART_WING ? [partType]
            : item.AssetName.Equals(AvatarDataPart.REMOVED, StringComparison.OrdinalIgnoreCase) ? []
            : isPair ? [types.AVATAR_PART_HAND_LEFT, types.AVATAR_PART_HAND_RIGHT]
            : [types.AVATAR_PART_HAND_LEFT];
    }

    private void OnItemsListed(int number) => mCurrentTab?.OnItemReady(number, this);

    private void OnColorSelected(Color color)
    {
        if (pCustomAvatar is not { } look)
        {
            return;
        }
        mSelectedColorButton.pColor = color;
        AvatarSettings.CustomAvatarSettings settings = CustomAvatarState.pCustomAvatarSettings;
        // OnClick stores only the eye, hair or skin button, so whatever is left here is skin.
        int colorIndex = mSelectedColorButton == _EyeColorButton ? settings.EYECOLOR_INDEX
            : mSelectedColorButton == _HairColorButton ? settings.HAIRCOLOR_INDEX
            : settings.SKINCOLOR_INDEX;
        look.SetColor(colorIndex, color);
        AvatarData.pInstanceInfo.pChangeCount++;
        mModified = true;
    }

    private void ShowColors()
    {
        if (pCustomAvatar is { } look)
        {
            AvatarSettings.CustomAvatarSettings settings = CustomAvatarState.pCustomAvatarSettings;
            _EyeColorButton.pColor = look.mColors[settings.EYECOLOR_INDEX];
            _HairColorButton.pColor = look.mColors[settings.HAIRCOLOR_INDEX];
            _SkinColorButton.pColor = look.mColors[settings.SKINCOLOR_INDEX];
        }
    }

    /// <summary>Puts on the item that was chosen last, as soon as the figure can be changed.</summary>
    private void PutOnPendingItem()
    {
        if (mPendingItem is var (partType, item) && !pAvatarCustomization.pIsLoading)
        {
            // Cleared so that the next frame doesn't put the item on again and a waiting OnClose
            // can go ahead.
            mPendingItem = null;
            SelectItem(partType, item);
        }
    }

    /// <summary>Removes the last outfit. The colours stay, because they are not part of it.</summary>
    private void TakeOutfitOff()
    {
        // Copied into a new array because RestoreAvatar refills the same look object. Without a
        // look the array is empty, so the loop below never touches the null look.
        Color[] colors = [.. pCustomAvatar?.mColors ?? []];
        pAvatarCustomization.RestoreAvatar(restoreAllTextures: false, isDirty: false);
        for (int i = 0; i < colors.Length; i++)
        {
            pCustomAvatar!.SetColor(i, colors[i]);
        }
    }
}
