/*
 * Lets the player choose a quantity for one item and passes the purchase on to the store.
 * SetItemData must supply the item before clicks have any effect here, and Init the store before
 * the buy button works. Each change of quantity goes through Refresh, which redraws the texts and
 * decides which of the two quantity buttons can be pressed.
 */
using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Asks the player how many of an item to buy.</summary>
public class UIStoreBuyPopUp : UIPopup
{
    public UIWidget? _ItemName;
    public UIWidget? _Quantity;
    public UIWidget? _TotalPrice;
    public UIButton? _QuantityPlus;
    public UIButton? _QuantityMinus;
    public UIButton? _BtnBuy;

    private UIStore? mStoreUI;
    private StoreItemData? mItemData;
    private int mItemQuantity = 1;

    public void Init(UIStore store) => mStoreUI = store;

    public void SetItemData(StoreItemData item, int qty)
    {
        (mItemData, mItemQuantity) = (item, qty);
        Refresh();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (mItemData is null)
        {
            return;
        }
        if (widget == _QuantityPlus || (widget == _QuantityMinus && mItemQuantity > 1))
        {
            mItemQuantity += widget == _QuantityPlus ? 1 : -1;
            Refresh();
        }
        else if (widget == _BtnBuy && mStoreUI != null)
        {
            pVisible = false;
            mStoreUI.BuyCurrentItem(mItemData, mItemQuantity);
        }
    }

    private void Refresh()
    {
        // Needs the item to be set; both callers ensure this.
        ItemData item = mItemData!._ItemData;
        int owned = CommonInventoryData.pInstance.GetQuantity(item.ItemID);
        SetText(_ItemName, item.ItemName);
        SetText(_Quantity, mItemQuantity.ToString(CultureInfo.InvariantCulture));
        if (_TotalPrice != null)
        {
            UIStoreCategoryItemsMenuBrm.ShowPrice(_TotalPrice, item, mItemQuantity);
        }
        // A maximum below 1 means no limit. With a maximum of 5 and 2 owned, plus works at
        // quantity 2, since 2 + 2 < 5, and is disabled at 3.
        SetEnabled(_QuantityPlus, item.InventoryMax < 1 || owned + mItemQuantity < item.InventoryMax);
        SetEnabled(_QuantityMinus, mItemQuantity > 1);
    }

    private static void SetEnabled(UIWidget? widget, bool isEnabled)
    {
        if (widget != null)
        {
            widget.pState = isEnabled ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }
}
