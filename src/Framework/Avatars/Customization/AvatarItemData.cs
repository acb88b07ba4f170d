using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Data of a widget that shows a wearable item.</summary>
public class AvatarItemData(UIAvatarItemsMenu menu, ItemData item, int quantity, int userInventoryID) : StoreItemData(item, NO_ID)
{
    private const int NO_ID = -1;

    private readonly UIAvatarItemsMenu mAvatarItemsMenu = menu;

    /// <summary>Path of the item's model.</summary>
    public string _PrefResName { get; } = item.AssetName;

    /// <summary>Name of the item's first texture; empty if it has none.</summary>
    public string _TextResName { get; } = item.Texture is [var first, ..] ? first.TextureName : "";

    /// <summary>How many of the item the player has.</summary>
    public int _Quantity { get; } = quantity;

    public int _ItemID => _ItemData.ItemID;

    /// <summary>ID of the player's inventory entry; -1 for an item in a shop.</summary>
    public int _UserInventoryID { get; } = userInventoryID;

    /// <summary>Whether the player's figure wears the item. Always false for an outfit, which is worn as single parts.</summary>
    public bool IsWorn()
    {
        string type = UIAvatarItemsMenu.ItemInfo.GetItemPartType(_ItemData);
        if (_ItemData.IsGroup() || CustomAvatarState.mCurrentInstance is not { } look)
        {
            return false;
        }
        if (_PrefResName.Length == 0)
        {
            var itemLook = new CustomAvatarState();
            UIAvatarCustomization.GetCustomizationItemData(type, _ItemData).ApplyTo(itemLook);
            return look.Includes(itemLook);
        }
        string wornModel = AvatarData.PartHasGeo(type) ? AvatarData.DATA_LOCATION_PREFIX + AvatarData.FindPart(type)!.Geometries![0] : AvatarDataPart.REMOVED;
        return wornModel.Equals(_PrefResName, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Locks the item until its picture is loaded.</summary>
    public override void ShowLoadingItem(bool inShow)
    {
        if (pWidget is UIAvatarItemWidget itemWidget)
        {
            itemWidget.pIsLoading = itemWidget.pIsLocked = inShow;
        }
    }

    public void SetPixelPerfect(bool inPixelPerfect) => mMakePixelPerfect = inPixelPerfect;

    protected override void OnAllDownloaded()
    {
        base.OnAllDownloaded();
        if (pWidget is UIAvatarItemWidget itemWidget)
        {
            itemWidget.pQuantityText = _Quantity.ToString(CultureInfo.InvariantCulture);
            itemWidget.pIsQuantityVisible = _Quantity > 1 && !mAvatarItemsMenu._MultiInstance;
        }
        if (mAvatarItemsMenu != null)
        {
            mAvatarItemsMenu.OnItemLoaded(this);
        }
    }
}
