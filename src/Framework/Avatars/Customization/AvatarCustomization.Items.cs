using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Called when all items of an outfit are loaded and shown.</summary>
public delegate void OnAllItemsDownloaded();

// Applies items to the figure's look. Their models are loaded with the avatar data.
public partial class AvatarCustomization
{
    private int mItemsToDownload;
    private OnAllItemsDownloaded? mOnItemsDownloaded;

    /// <summary>The figure that is putting on an outfit. Nothing is shown until it is ready.</summary>
    private AvatarData.InstanceInfo? mInstanceInfo;

    /// <summary>Number of the current outfit; items of earlier outfits are ignored.</summary>
    private int mOutfitNumber;

    /// <summary>Loads the items of an outfit. Returns false if the item is not an outfit.</summary>
    /// <param name="inItemData">The chosen item.</param>
    /// <param name="restoreBeforeApply">Whether the previous choice is written to the avatar data first.</param>
    /// <param name="onItemsDownload">Called once when the outfit is shown.</param>
    public bool ApplyItems(ItemData inItemData, bool restoreBeforeApply, OnAllItemsDownloaded? onItemsDownload)
    {
        if (inItemData.GetGroupItems() is not { } members)
        {
            return false;
        }
        if (restoreBeforeApply)
        {
            mCustomAvatar?.ToAvatarData(AvatarData.pInstanceInfo);
        }
        // Set on the player's own figure, because the copy is destroyed later.
        SceneObject? ownFigure = mPrevAvatar != null ? mPrevAvatar : AvAvatar.pObject;
        if (inItemData.HasCategory(AvatarData.GetCategoryID(AvatarData.pPartSettings.AVATAR_PART_WING))
            && ownFigure != null
            && ownFigure.TryGet(out AvatarController? controller))
        {
            controller.SetLastEquippedFlightSuit(inItemData);
        }
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
        mOnItemsDownloaded = onItemsDownload;
        mItemsToDownload = members.Count;
        mOutfitNumber++;
        members.ForEach(member => ItemData.Load(member, OnItemDataReady, mOutfitNumber));
        if (mCustomAvatar is not null)
        {
            mCustomAvatar.mIsDirty = true;
        }
        return true;
    }

    /// <summary>Applies a loaded item. One that could not be loaded is left out.</summary>
    public void OnItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
    {
        if (inUserData is int outfit && outfit != mOutfitNumber)
        {
            return;
        }
        if (dataItem is not null)
        {
            ApplyItem(dataItem, AvatarData.GetItemPartType(dataItem));
        }
        if (--mItemsToDownload == 0)
        {
            UICursorManager.SetCursor("Arrow", showHideSystemCursor: true);
        }
    }

    /// <summary>Puts an outfit on a figure, and shows it when all of it is loaded.</summary>
    public void UpdateGroupPart(AvatarData.InstanceInfo instanceInfo, ItemData itemData, OnAllItemsDownloaded? onItemsDownload)
    {
        mInstanceInfo = instanceInfo;
        AvatarData.SetGroupPart(instanceInfo, itemData.ItemID);
        ApplyItem(itemData, onItemsDownload);
    }

    public void ApplyItem(ItemData inItemData, OnAllItemsDownloaded? onItemsDownload)
    {
        ApplyItem(inItemData, AvatarData.GetItemPartType(inItemData));
        ApplyItems(inItemData, restoreBeforeApply: false, onItemsDownload);
    }

    /// <summary>Applies an item's textures to a part.</summary>
    public virtual void ApplyItem(ItemData inItem, string partName)
    {
        if (mCustomAvatar is null)
        {
            return;
        }
        AvatarSettings.TextureSettings textures = AvatarData.pTextureSettings;
        string style = inItem.GetTextureName(textures.TEXTURE_TYPE_STYLE);
        new CustomizationItemData
        {
            _PartName = partName,
            _MainTexture = style,
            _EyeTexture = style,
            _MaskTexture = inItem.GetTextureName(textures.TEXTURE_TYPE_MASK),
            _HighlightTexture = inItem.GetTextureName(textures.TEXTURE_TYPE_HIGHLIGHT),
        }.ApplyTo(mCustomAvatar);
    }
}
