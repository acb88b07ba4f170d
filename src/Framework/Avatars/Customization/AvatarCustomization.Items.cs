using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>All that belongs to an outfit has come.</summary>
public delegate void OnAllItemsDownloaded();

// How items change what the figure looks like. Their models come with the record.
public partial class AvatarCustomization
{
    private int mItemsToDownload;
    private OnAllItemsDownloaded? mOnItemsDownloaded;

    /// <summary>The figure that puts on an outfit; nothing is shown before it has.</summary>
    private AvatarData.InstanceInfo? mInstanceInfo;

    /// <summary>Counts the outfits: what belongs to an earlier one doesn't count any more.</summary>
    private int mOutfit;

    /// <summary>Fetches what belongs to an outfit. The answer is whether the item is one.</summary>
    /// <param name="inItemData">What was chosen.</param>
    /// <param name="restoreBeforeApply">Notes in the record what was chosen before.</param>
    /// <param name="onItemsDownload">Called once when the outfit is seen.</param>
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
        // The copy would forget it.
        SceneObject? own = mPrevAvatar != null ? mPrevAvatar : AvAvatar.pObject;
        if (inItemData.HasCategory(AvatarData.GetCategoryID(AvatarData.pPartSettings.AVATAR_PART_WING)) && own != null && own.TryGet(out AvatarController? controller))
        {
            controller.SetLastEquippedFlightSuit(inItemData);
        }
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
        mOnItemsDownloaded = onItemsDownload;
        mItemsToDownload = members.Count;
        mOutfit++;
        members.ForEach(member => ItemData.Load(member, OnItemDataReady, mOutfit));
        if (mCustomAvatar is not null)
        {
            mCustomAvatar.mIsDirty = true;
        }
        return true;
    }

    /// <summary>One that didn't come is left out.</summary>
    public void OnItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
    {
        if (inUserData is int outfit && outfit != mOutfit)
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

    /// <summary>Puts an outfit on a figure, and shows it when all of it is there.</summary>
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

    /// <summary>Takes over an item's textures for a part.</summary>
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
