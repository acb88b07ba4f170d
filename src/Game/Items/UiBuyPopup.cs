using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Offers one item of a store.</summary>
public class UiBuyPopup : UIPopup
{
    private const string TEMPLATE = "PfUiBuyPopup";

    public UIButton _BuyWidget;
    public UIWidget _TxtOffer;
    public UIWidget _TxtTime;

    private int mItemId;
    private int mQuantity;
    private int mStoreId;
    private double mSecondsLeft;
    private bool mIsBuying;
    private ItemData? mItem;
    private Action<bool, List<CommonInventoryResponseItem>>? mOnPurchased;

    public static UiBuyPopup? Show(int itemId, int quantity, int storeId, string text, Action<bool, List<CommonInventoryResponseItem>> onPurchased)
    {
        if (ResourceManager.LoadAssetFromResources(TEMPLATE, typeof(SceneObject)) is not SceneObject template)
        {
            return null;
        }
        UiBuyPopup popup = Instantiate(template).Get<UiBuyPopup>()!;
        (popup.mItemId, popup.mQuantity, popup.mStoreId, popup.mOnPurchased) = (itemId, quantity, storeId, onPurchased);
        popup._TxtOffer.pText = text;
        popup.UpdateCooldown(0);
        popup.SetExclusive();
        ItemData.Load(itemId, popup.OnItem);
        return popup;
    }

    /// <summary>Shows the time until the offer can be taken again; at 0 it can.</summary>
    public void UpdateCooldown(double secondsLeft)
    {
        mSecondsLeft = secondsLeft;
        _TxtTime.pText = secondsLeft > 0 ? GameUtilities.FormatTimeMMSS((float)secondsLeft) : "";
        ShowBuyButton();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BuyWidget && mItem is not null && CommonInventoryData.pInstance is { } inventory)
        {
            mIsBuying = true;
            pState = WidgetState.NOT_INTERACTIVE;
            inventory.AddPurchaseItem(mItemId, mQuantity);
            inventory.DoPurchase(mItem.GetPurchaseType(), mStoreId, OnPurchaseComplete);
        }
        else if (widget == _BackButton)
        {
            Close();
        }
    }

    private void OnItem(int itemID, ItemData? item, object? userData)
    {
        if (this == null || item is null)
        {
            return;
        }
        mItem = item;
        // What a pack holds can be used at once when it is known before.
        item.LoadBundledItems(null);
        string currency = item.GetPurchaseType() == ItemPurchaseType.CashCurrency ? "gems" : "coins";
        _BuyWidget.pText = $"{item.GetFinalCost() * mQuantity} {currency}";
        ShowBuyButton();
    }

    /// <summary>What can't be had or paid for now can't be pressed.</summary>
    private void ShowBuyButton()
    {
        int money = mItem?.GetPurchaseType() == ItemPurchaseType.CashCurrency ? Money.pCashCurrency : Money.pGameCurrency;
        bool canBuy = mItem is not null && !mIsBuying && mSecondsLeft <= 0 && money >= mItem.GetFinalCost() * mQuantity;
        _BuyWidget.pState = canBuy ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
    }

    private void OnPurchaseComplete(CommonInventoryResponse? answer)
    {
        if (answer is { Success: true })
        {
            mOnPurchased?.Invoke(true, [.. answer.CommonInventoryIDs]);
        }
        else
        {
            mOnPurchased?.Invoke(false, []);
        }
        if (this != null)
        {
            Close();
        }
    }

    private void Close()
    {
        RemoveExclusive();
        Destroy(Owner);
    }
}
