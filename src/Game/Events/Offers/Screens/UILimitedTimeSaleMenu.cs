using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows side by side what a pack holds.</summary>
public class UILimitedTimeSaleMenu : UIWidget
{
    /// <summary>The row; its children follow a layout.</summary>
    public UIWidget? _Items;
    public UILimitedTimeSaleMenuItem? _Template;

    /// <summary>In the order of the pack; a receipt is nothing that the player wants to see.</summary>
    public void ShowContents(ItemData pack, int storeID)
    {
        if (_Items == null || _Template == null)
        {
            return;
        }
        _Items.ClearChildren();
        List<int> contents = pack.GetBundledItems() ?? [pack.ItemID];
        contents.RemoveAll(static id => DataManager.pInstance._DealConfigs.Exists(deal => deal.PuchaseReceiptItemID == id));
        foreach (int id in contents)
        {
            var widget = (UILimitedTimeSaleMenuItem)_Template.Duplicate();
            _Items.AddWidget(widget);
            widget.Owner.IsActive = true;
            ItemData.Load(id, (_, item, _) =>
            {
                if (widget != null && item is not null)
                {
                    widget.Show(new StoreItemData(item, storeID) { PurchaseStoreType = StoreMenuItemData.StoreType.GameStore }, pack.GetRelationshipItemQuantity(id));
                }
            });
        }
        Fit(contents.Count);
    }

    /// <summary>Many things are shown smaller, so that all have their place.</summary>
    private void Fit(int count)
    {
        float room = _Items!.pRectTransform.Size.X;
        float spacing = _Items.TryGet(out RowLayout? row) ? row.Spacing : 0f;
        float needed = (count * (_Template!.pRectTransform.Size.X + spacing)) - spacing;
        _Items.pLocalScale = Vector3.One * Math.Min(1f, room / Math.Max(needed, 1f));
    }
}

/// <summary>One thing in a pack, and how much of it.</summary>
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
        int worth = Brindlemoor.Items.ItemCategory.CountBattleTokens(item, quantity) is > 0 and var tokens ? tokens
            : item.IsVCash() ? quantity * item.GetVCashValue()
            : item.IsCoin() ? quantity * item.GetCoinValue()
            : quantity;
        SetText(_Quantity, GameUtilities.FormatNumber(worth), worth > 1);
    }
}
