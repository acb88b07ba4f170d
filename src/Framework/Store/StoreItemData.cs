using Veltrix.Achievement;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>Something on a widget of a store's grid.</summary>
public class StoreWidgetUserData(string? tn, string? sn) : BundleItemData(tn, sn)
{
    /// <summary>The type of the menu entry under which it is shown.</summary>
    public StoreMenuItemData.StoreType PurchaseStoreType { get; set; }
}

/// <summary>An item of a store on its widget. Its picture ships with the program, or comes in a bundle.</summary>
public partial class StoreItemData(ItemData itemData, int storeID) : StoreWidgetUserData(InBundle(itemData.IconName), VoiceOf(itemData.Rollover))
{
    private const string LOADING = "Loading";

    public ItemData _ItemData { get; } = itemData;

    public int _StoreID { get; } = storeID;

    /// <summary>The picture on the widget; that of its template as long as the item has none.</summary>
    public Sprite? pPicture => pWidget == null ? null : pWidget is UIButton button && button._IconGraphic != null ? button.pIconSprite : pWidget.pSprite;

    /// <summary>The player can't buy it yet, as the store's list has found out.</summary>
    public bool pIsLocked { get; set; }

    /// <summary>Shows a picture on a widget that has a place for it.</summary>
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
        UIWidget? sign = pWidget == null ? null : pWidget.FindWidget(LOADING);
        if (sign != null)
        {
            sign.pVisible = inShow;
        }
    }

    /// <summary>The item that must be owned before this one, unless it is; -1 for none.</summary>
    public int GetPrereqItemIfNotInInventory()
    {
        int needed = _ItemData.GetIDFromRelationship("Prereq");
        return needed == 0 || IsOwned(needed) ? -1 : needed;
    }

    /// <summary>Whether the player or the parent has an item, as far as that is known.</summary>
    internal static bool IsOwned(int itemID) =>
        (ParentData.pIsReady && ParentData.pInstance!.HasItem(itemID)) || (CommonInventoryData.pIsReady && CommonInventoryData.pInstance.FindItem(itemID) is not null);

    /// <summary>A widget that has gone doesn't wait any more.</summary>
    protected override void OnAllDownloaded()
    {
        if (pWidget == null)
        {
            return;
        }
        ShowLoadingItem(inShow: false);
        string icon = _ItemData.IconName;
        Sprite? picture = icon.Length > 0 && InBundle(icon) is null ? Runtime.Current.Assets.Load<Sprite>(icon) : null;
        if (picture != null)
        {
            ShowPicture(pWidget, picture);
        }
        base.OnAllDownloaded();
        pWidget.pState = WidgetState.INTERACTIVE;
    }

    /// <summary>A button keeps its face.</summary>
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

    private static string? InBundle(string icon) => icon.Contains('/', StringComparison.Ordinal) ? icon : null;

    private static string VoiceOf(ItemDataRollover? rollover) => rollover is null ? "" : rollover.Bundle + "/" + rollover.DialogName;
}
