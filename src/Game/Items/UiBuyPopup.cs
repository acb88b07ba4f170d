using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>A pop-up that sells a single store item outside the store.</summary>
public class UiBuyPopup : UI
{
    public LocaleString _PurchaseText = new();
    public LocaleString _FailedText = new("That didn't work. Please try again in a moment.");
    public LocaleString _FailedTitleText = new("");

    /// <summary>Shown if the server didn't respond, so that it isn't known whether the purchase worked.</summary>
    public LocaleString _UnansweredText = new("The shop hasn't answered. If you have paid, your purchase will be here when the connection is back.");

    /// <summary>Shown after a retry of an unanswered purchase, which is charged and delivered only once.</summary>
    public LocaleString _RepeatedText = new("It's yours, and you paid only once!");
    public UIWidget? _PurchaseTextWidget;
    public UIButton _BuyWidget;

    /// <summary>An extra button, or a label with the number of units in the pack.</summary>
    public UIWidget? _CustomWidget;

    public UIWidget? _CostWidget;
    public UIWidget? _CooldownWidget;

    /// <summary>Shows the item's picture.</summary>
    public UIWidget? _IconWidget;

    private const string RES_PATH = "PfUiBuyPopup";
    private const string SKIP_TICKETS = "PfUiSkipTicketDB";
    private const string DIALOG = "PfUIGenericDB";

    private ItemData? mItemData;
    private int mQuantity = -1;
    private int mStoreID = -1;
    private int mTotal;
    private string mQuestion = "";
    private bool mIsRetry;
    private double mSecondsLeft;
    private OnPurchaseDone? mCallback;
    private OnCustomButtonClicked? mOnCustomButtonClicked;

    /// <summary>The dialog that asks the player to confirm the purchase.</summary>
    private UIGenericDB? mQuestionDialog;

    /// <summary>Receives the bought inventory entries, or null if the purchase failed.</summary>
    public delegate void OnPurchaseDone(bool success, List<CommonInventoryResponseItem>? responseList);

    public delegate void OnCustomButtonClicked();

    public override bool pIsDialog => true;

    /// <param name="purchaseText">The question to the player; {0} is replaced by the total price and {1} by the quantity.</param>
    public static UiBuyPopup? Show(ItemData inItem, int inQuantity, int inStoreID, LocaleString purchaseText, OnPurchaseDone? callback)
    {
        UiBuyPopup? popup = Open(RES_PATH, inQuantity, inStoreID, callback);
        if (popup != null)
        {
            popup._PurchaseText = purchaseText;
            popup.SetItem(inItem);
            SetText(popup._PurchaseTextWidget, popup.mQuestion);
        }
        return popup;
    }

    public static UiBuyPopup? Show(int inItemID, int inQuantity, int inStoreID, string purchaseText, OnPurchaseDone? callback)
    {
        UiBuyPopup? popup = Open(SKIP_TICKETS, inQuantity, inStoreID, callback);
        if (popup != null)
        {
            SetText(popup._PurchaseTextWidget, purchaseText);
            popup.UpdateBuyButton();
            popup.FetchItem(inItemID);
        }
        return popup;
    }

    public void SetBuyButtonText(LocaleString buyButtonText) => SetBuyButtonText(buyButtonText.GetLocalizedString());

    public void SetBuyButtonText(string buyButtonText) => _BuyWidget.pText = buyButtonText;

    public void ShowCustomButton(string buttonText, OnCustomButtonClicked callback)
    {
        mOnCustomButtonClicked = callback;
        if (_CustomWidget != null)
        {
            _CustomWidget.Owner.IsActive = true;
            _CustomWidget.pText = buttonText;
            _CustomWidget.pVisible = true;
        }
    }

    /// <summary>Shows the seconds until the item can be bought again; 0 enables the buy button.</summary>
    public void UpdateCooldown(double inTimer)
    {
        mSecondsLeft = inTimer;
        if (_CooldownWidget != null)
        {
            _CooldownWidget.pVisible = inTimer > 0;
            _CooldownWidget.pText = inTimer > 0 ? GameUtilities.GetTimerString(inTimer, true, true, true) : "";
        }
        UpdateBuyButton();
    }

    /// <summary>Closes the pop-up and its question because the player no longer needs the item.</summary>
    public void Withdraw()
    {
        if (mQuestionDialog != null)
        {
            mQuestionDialog.Dismiss();
        }
        Dismiss();
    }

    /// <summary>Buys the item after the player has confirmed, or asks again if the price has risen.</summary>
    public void OnPurchase()
    {
        if (mItemData is null || mQuantity < 1)
        {
            OnPurchaseComplete(new CommonInventoryResponse());
            return;
        }
        int shownTotal = mTotal;
        SetItem(mItemData);
        if (mTotal > shownTotal)
        {
            // A sale has ended while the question was open.
            Ask();
            return;
        }
        mIsRetry = new PurchaseItemData(mItemData, mStoreID, mQuantity).pIsUnanswered;
        UICursorManager.ShowExclusiveLoadingGear(true);
        CommonInventoryData.pInstance.AddPurchaseItem(mItemData.ItemID, mQuantity);
        CommonInventoryData.pInstance.DoPurchase(mItemData.GetPurchaseType(), mStoreID, OnPurchaseComplete, maxCost: mTotal);
    }

    /// <summary>Shows the pop-up again after the player has declined, or has returned from getting more money.</summary>
    public void OnPurchaseCancel()
    {
        if (this != null)
        {
            pVisible = true;
            pState = WidgetState.INTERACTIVE;
            SetExclusive();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Dismiss();
        }
        else if (widget == _CustomWidget && mOnCustomButtonClicked is not null)
        {
            mOnCustomButtonClicked();
            Dismiss();
        }
        else if (widget == _BuyWidget && mItemData is not null)
        {
            // A sale may have ended since the price was shown.
            SetItem(mItemData);
            Ask();
        }
    }

    private static UiBuyPopup? Open(string templateName, int quantity, int storeID, OnPurchaseDone? callback)
    {
        if (ResourceManager.LoadAssetFromResources(templateName, typeof(SceneObject)) is not SceneObject template)
        {
            return null;
        }
        UiBuyPopup popup = Instantiate(template).Get<UiBuyPopup>()!;
        (popup.mQuantity, popup.mStoreID, popup.mCallback) = (quantity, storeID, callback);
        popup.UpdateCooldown(0);
        popup.SetExclusive();
        return popup;
    }

    /// <summary>Loads the store first, because only the store's data includes sales.</summary>
    private void FetchItem(int itemID) => ItemStoreDataLoader.Load(mStoreID, _ => ItemData.Load(itemID, OnItemDataReady), ItemStoreDataLoader.ANY_AGE);

    private void OnItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
    {
        if (this == null)
        {
            return;
        }
        if (dataItem is null)
        {
            Screens.RetryDialog.Ask(() => FetchItem(itemID), () => Dismiss());
            return;
        }
        SetItem(dataItem);
        if (_CustomWidget != null && dataItem.Relationship is [var content, ..])
        {
            _CustomWidget.pText = "x" + content.Quantity.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Sets the item to sell and shows its price after sales.</summary>
    private void SetItem(ItemData item)
    {
        mItemData = ItemStoreDataLoader.GetItem(item.ItemID, mStoreID) ?? item;
        // Loaded now, so that the contents of a pack can be used as soon as it is bought.
        mItemData.LoadBundledItems(null);
        mTotal = new PurchaseItemData(mItemData, mStoreID, mQuantity).pTotalCost;
        mQuestion = string.Format(CultureInfo.InvariantCulture, _PurchaseText.GetLocalizedString(), GameUtilities.FormatNumber(mTotal), mQuantity);
        if (_CostWidget != null)
        {
            UIStoreCategoryItemsMenuBrm.ShowPrice(_CostWidget, mItemData);
            _CostWidget.pText = GameUtilities.FormatNumber(mTotal);
        }
        if (_IconWidget != null)
        {
            new StoreItemData(mItemData, mStoreID) { pWidget = _IconWidget }.LoadResource();
        }
        UpdateBuyButton();
    }

    private void UpdateBuyButton() => _BuyWidget.pState = mItemData is not null && mSecondsLeft <= 0 ? WidgetState.INTERACTIVE : WidgetState.DISABLED;

    private void Ask()
    {
        ItemData item = mItemData!;
        var purchase = new PurchaseItemData(item, mStoreID, mQuantity);
        if (purchase.pIsUnanswered || purchase.HasEnoughCurrency(out _))
        {
            pState = WidgetState.NOT_INTERACTIVE;
            mQuestionDialog = GameUtilities.DisplayGenericDB(DIALOG, mQuestion, "", Owner, null, nameof(OnPurchase), nameof(OnPurchaseCancel));
            return;
        }
        UIBuyClosestItem? offer = UIBuyClosestItem.ShowByItemData(item, mQuantity, mStoreID);
        if (offer != null)
        {
            offer.OnPopupClosed += OnPurchaseCancel;
            RemoveExclusive();
            pVisible = false;
        }
    }

    private void OnPurchaseComplete(CommonInventoryResponse? response)
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (this != null)
        {
            Dismiss();
        }
        if (response is { Success: true })
        {
            if (mIsRetry)
            {
                GameUtilities.ShowMessage(_RepeatedText.GetLocalizedString());
            }
            mCallback?.Invoke(success: true, [.. response.CommonInventoryIDs ?? []]);
        }
        else
        {
            (LocaleString text, string title) = response is null ? (_UnansweredText, "") : (_FailedText, _FailedTitleText.GetLocalizedString());
            GameUtilities.ShowMessage(text.GetLocalizedString(), title);
            mCallback?.Invoke(success: false, null);
        }
    }
}
