using Veltrix.Achievement;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>Data of a widget in a store's grid.</summary>
public class StoreWidgetUserData(string? tn, string? sn) : BundleItemData(tn, sn)
{
    /// <summary>Store type of the menu entry in which the widget is shown.</summary>
    public StoreMenuItemData.StoreType PurchaseStoreType { get; set; }
}

/// <summary>Data of a store item's widget. The item's icon is part of the program or is loaded from a bundle.</summary>
public partial class StoreItemData(ItemData itemData, int storeID) : StoreWidgetUserData(GetBundlePath(itemData.IconName), GetVoicePath(itemData.Rollover))
{
    private const string LOADING = "Loading";

    public ItemData _ItemData { get; } = itemData;

    public int _StoreID { get; } = storeID;

    /// <summary>The icon on the widget; until the item's own is loaded, that of the template.</summary>
    public Sprite? pPicture => pWidget == null ? null : pWidget is UIButton button && button._IconGraphic != null ? button.pIconSprite : pWidget.pSprite;

    /// <summary>Whether the player cannot buy the item yet; set by the store's item list.</summary>
    public bool pIsLocked { get; set; }

    /// <summary>Shows a picture as the icon of a button, or as the background of another widget.</summary>
    public static void ShowPicture(UIWidget? widget, Sprite? picture)
    {
        if (widget is UIButton button && button._IconGraphic != null)
        {
            button.pIconSprite = picture;
        }
        else if (widget != null && widget._Background != null)
        {
            widget.pSprite = picture;
        }
    }

    public override void LoadResource()
    {
        ShowLoadingItem(inShow: true);
        base.LoadResource();
        if (pIsReady)
        {
            OnAllDownloaded();
        }
    }

    public override void ShowLoadingItem(bool inShow)
    {
        UIWidget? loadingWidget = pWidget == null ? null : pWidget.FindWidget(LOADING);
        if (loadingWidget != null)
        {
            loadingWidget.pVisible = inShow;
        }
    }

    /// <summary>Returns the ID of the item that the player must own first, or -1 if there is none or the player owns it.</summary>
    public int GetPrereqItemIfNotInInventory()
    {
        int requiredItemID = _ItemData.GetIDFromRelationship("Prereq");
        return requiredItemID == 0 || IsOwned(requiredItemID) ? -1 : requiredItemID;
    }

    /// <summary>Whether the player or the parent owns an item, as far as their data is loaded.</summary>
    internal static bool IsOwned(int itemID) =>
        (ParentData.pIsReady && ParentData.pInstance!.HasItem(itemID))
            || (CommonInventoryData.pIsReady && CommonInventoryData.pInstance.FindItem(itemID) is not null);

    /// <summary>Shows the icon and enables the widget, unless it has been destroyed.</summary>
    protected override void OnAllDownloaded()
    {
        if (pWidget == null)
        {
            return;
        }
        ShowLoadingItem(inShow: false);
        string icon = _ItemData.IconName;
        Sprite? picture = icon.Length > 0 && GetBundlePath(icon) is null ? Runtime.Current.Assets.LoadBuiltIn<Sprite>(icon) : null;
        if (picture != null)
        {
            ShowPicture(pWidget, picture);
        }
        base.OnAllDownloaded();
        pWidget.pState = WidgetState.INTERACTIVE;
    }

    /// <summary>On a button, replaces only the icon and keeps the background.</summary>
    protected override void ShowTexture(UIWidget widget, Texture texture)
    {
        if (widget is UIButton button && button._IconGraphic is ImageElement)
        {
            button.pIconSprite = ToSprite(texture);
        }
        else
        {
            base.ShowTexture(widget, texture);
        }
    }

    private static string? GetBundlePath(string icon) => icon.Contains('/', StringComparison.Ordinal) ? icon : null;

    private static string GetVoicePath(ItemDataRollover? rollover) => rollover is null ? "" : rollover.Bundle + "/" + rollover.DialogName;
}
