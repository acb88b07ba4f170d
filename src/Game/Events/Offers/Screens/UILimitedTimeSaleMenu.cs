/*
 * Fills a row with one widget per item of a pack, each cloned from a template. ShowContents clears
 * the row, adds the widgets at once and starts loading their items; when an item arrives, its
 * widget works out the amount to display. The row is scaled by the number of widgets, without
 * waiting for the loads.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the contents of a pack side by side.</summary>
public class UILimitedTimeSaleMenu : UIWidget
{
    /// <summary>Parent of the items; its layout arranges them.</summary>
    public UIWidget? _Items;
    public UILimitedTimeSaleMenuItem? _Template;

    /// <summary>Shows the items in the order of the pack, without receipts.</summary>
    public void ShowContents(ItemData pack, int storeID)
    {
        if (_Items == null || _Template == null)
        {
            return;
        }
        _Items.ClearChildren();
        // Without a list of bundled items, the item itself is the only content.
        List<int> contents = pack.GetBundledItems() ?? [pack.ItemID];
        contents.RemoveAll(static id => DataManager.pInstance._DealConfigs.Exists(deal => deal.PuchaseReceiptItemID == id));
        foreach (int id in contents)
        {
            var widget = (UILimitedTimeSaleMenuItem)_Template.Duplicate();
            _Items.AddWidget(widget);
            widget.Owner.IsActive = true;
            // The widget is already in the row, so the order doesn't depend on which item loads
            // first. It may be gone when the item arrives.
            ItemData.Load(id, (_, item, _) =>
            {
                if (widget != null && item is not null)
                {
                    widget.Show(
                        new StoreItemData(item, storeID) { PurchaseStoreType = StoreMenuItemData.StoreType.GameStore }, pack.GetRelationshipItemQuantity(id));
                }
            });
        }
        Fit(contents.Count);
    }

    /// <summary>Scales the items down if there are too many for the row.</summary>
    private void Fit(int count)
    {
        float availableWidth = _Items!.pRectTransform.Size.X;
        float spacing = _Items.TryGet(out RowLayout? row) ? row.Spacing : 0f;
        // Three items of width 100 with spacing 10 need 3 * 110 - 10 = 320, so a row of width 240
        // is scaled to 0.75. With no items the result is zero or less, which the minimum of 1
        // below keeps out of the division.
        float neededWidth = (count * (_Template!.pRectTransform.Size.X + spacing)) - spacing;
        _Items.pLocalScale = Vector3.One * Math.Min(1f, availableWidth / Math.Max(neededWidth, 1f));
    }
}

/// <summary>One item in a pack, with its quantity.</summary>
public class UILimitedTimeSaleMenuItem : UIWidget
{
    public UIWidget? _Quantity;

    public void Show(StoreItemData data, int? quantity)
    {
        Name = data._ItemData.ItemName;
        pData = data;
        SetDetails(quantity);
        data.pWidget = this;
        data.LoadResource();
    }

    public void SetDetails(int? inQuantity)
    {
        ItemData item = ((StoreItemData)pData!)._ItemData;
        int quantity = inQuantity ?? 1;
        if (_Text != null)
        {
            pText = item.ItemName;
        }
        // Currency counts by its value: two items worth 50 coins each give 100. An amount of 1 is
        // not displayed.
        int amount = Brindlemoor.Items.ItemCategory.CountBattleTokens(item, quantity) is > 0 and var tokens ? tokens
            : item.IsVCash() ? quantity * item.GetVCashValue()
            : item.IsCoin() ? quantity * item.GetCoinValue()
            : quantity;
        SetText(_Quantity, GameUtilities.FormatNumber(amount), amount > 1);
    }
}
