using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Something to wear on its widget.</summary>
public class AvatarItemData(UIAvatarItemsMenu menu, ItemData item, int quantity, int userInventoryID) : StoreItemData(item, NO_ID)
{
    private const int NO_ID = -1;

    private readonly UIAvatarItemsMenu mAvatarItemsMenu = menu;

    /// <summary>The item's model.</summary>
    public string _PrefResName { get; } = item.AssetName;

    /// <summary>The item's first texture; empty without one.</summary>
    public string _TextResName { get; } = item.Texture is [var first, ..] ? first.TextureName : "";

    /// <summary>How many the player has.</summary>
    public int _Quantity { get; } = quantity;

    public int _ItemID => _ItemData.ItemID;

    /// <summary>The player's entry; -1 for something that a shop has.</summary>
    public int _UserInventoryID { get; } = userInventoryID;

    /// <summary>Whether the player's figure has it on. An outfit is worn as its parts.</summary>
    public bool IsWorn()
    {
        string type = UIAvatarItemsMenu.ItemInfo.GetItemPartType(_ItemData);
        if (_ItemData.IsGroup() || CustomAvatarState.mCurrentInstance is not { } look)
        {
            return false;
        }
        if (_PrefResName.Length == 0)
        {
            var own = new CustomAvatarState();
            UIAvatarCustomization.GetCustomizationItemData(type, _ItemData).ApplyTo(own);
            return look.Includes(own);
        }
        string worn = AvatarData.PartHasGeo(type) ? AvatarData.DATA_LOCATION_PREFIX + AvatarData.FindPart(type)!.Geometries![0] : AvatarDataPart.REMOVED;
        return worn.Equals(_PrefResName, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Nothing can be chosen before it is seen.</summary>
    public override void ShowLoadingItem(bool inShow)
    {
        if (pWidget is UIAvatarItemWidget shown)
        {
            shown.pIsLoading = shown.pIsLocked = inShow;
        }
    }

    public void SetPixelPerfect(bool inPixelPerfect) => mMakePixelPerfect = inPixelPerfect;

    protected override void OnAllDownloaded()
    {
        base.OnAllDownloaded();
        if (pWidget is UIAvatarItemWidget shown)
        {
            shown.pQuantityText = _Quantity.ToString(CultureInfo.InvariantCulture);
            shown.pIsQuantityVisible = _Quantity > 1 && !mAvatarItemsMenu._MultiInstance;
        }
        if (mAvatarItemsMenu != null)
        {
            mAvatarItemsMenu.OnItemLoaded(this);
        }
    }
}
