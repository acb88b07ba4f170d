using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Buys an item and shows the progress and the result of the purchase.</summary>
public partial class UIStoreSyncPopUp : UIPopup
{
    /// <summary>Success messages for certain items or categories; the last match is used.</summary>
    public PurchaseConfirmationData[] _PurchaseConfirmationData = [];

    /// <summary>Whether the pop-up closes as soon as the purchase succeeds, for screens that show the bought items themselves.</summary>
    public bool _ClosesWhenBought;

    public UIWidget? _Progress;
    public UIButton? _BtnContinue;
    public UIWidget? _TxtSyncStatus;

    private List<CommonInventoryResponseItem> mLastReceivedItems = [];
    private PurchaseItemData mPurchase;
    /// <summary>The last purchase that <see cref="RetryLater"/> repeats; each is repeated only once.</summary>
    private PurchaseItemData? mRetriedPurchase;
    private bool mIsRetry;
    private bool mIsPurchaseSuccess;

    /// <summary>Whether it is still unknown if the purchase was carried out.</summary>
    private bool pIsResultUnknown => CommonInventoryData.pInstance.pIsReloadPending && mPurchase.pIsUnanswered;

    /// <summary>Raised when the pop-up closes, with the success of the purchase and the received items.</summary>
    public event Action<bool, List<CommonInventoryResponseItem>>? OnPopUpSyncUIClosed;

    public event Action<List<CommonInventoryResponseItem>>? OnPurchaseDone;

    public virtual void PurchaseItem(PurchaseItemData currentPurchaseItem)
    {
        ItemData item = currentPurchaseItem._ItemData;
        mPurchase = currentPurchaseItem;
        mIsRetry = currentPurchaseItem.pIsUnanswered;
        mIsPurchaseSuccess = false;
        mLastReceivedItems = [];
        pVisible = true;
        ShowProgress(true);
        ShowOffer(item);
        SetStatus(StoreText.GetTextByID("Purchase Initial Status"));
        int currency = item.GetPurchaseType();
        CommonInventoryDataInstance? parent = ParentData.pInstance?.pInventory;
        if (!item.HasAttribute("Parent"))
        {
            CommonInventoryData.pInstance.AddPurchaseItem(item.ItemID, currentPurchaseItem._Quantity);
            CommonInventoryData.pInstance.DoPurchase(
                currency,
                currentPurchaseItem._StoreID,
                OnPurchased,
                currentPurchaseItem.pOccasion,
                hasLongRetryWindow: true,
                maxCost: currentPurchaseItem.pInitialCost);
        }
        else if (parent is { pData: not null })
        {
            parent.AddPurchaseItem(item.ItemID, currentPurchaseItem._Quantity);
            parent.DoPurchase(currency, currentPurchaseItem._StoreID, OnPurchased);
        }
        else
        {
            EndPurchase(success: false, "");
        }
    }

    public virtual void EndPurchase(bool success, string inPurchaseConfirmationMsg)
    {
        mIsPurchaseSuccess = success;
        SetStatus(!success ? StoreText.GetTextByID("Purchase Failed")
            : inPurchaseConfirmationMsg.Length > 0 ? inPurchaseConfirmationMsg
            : StoreText.GetTextByID(mIsRetry ? "Purchase Repeated" : "Purchase Success"));
        ShowProgress(false);
        if (success)
        {
            ShowReceived(mLastReceivedItems);
        }
    }

    public virtual void CloseSyncUI(bool isPurchaseSuccess)
    {
        pVisible = false;
        OnPopUpSyncUIClosed?.Invoke(isPurchaseSuccess, mLastReceivedItems);
    }

    /// <summary>Repeats an unanswered purchase once the server responds again, so that a player who has closed the pop-up still sees the result.</summary>
    public void RetryLater(Action<PurchaseItemData> pay)
    {
        if (pIsResultUnknown && mPurchase != mRetriedPurchase)
        {
            mRetriedPurchase = mPurchase;
            StartRoutine(RetryAfterReload(mPurchase, pay));
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnContinue)
        {
            CloseSyncUI(mIsPurchaseSuccess);
        }
    }

    private void OnPurchased(CommonInventoryResponse? response)
    {
        if (this == null)
        {
            return;
        }
        if (response is not { Success: true })
        {
            EndPurchase(success: false, "");
            if (response is null && pIsResultUnknown)
            {
                SetStatus(StoreText.GetTextByID("Purchase Unanswered"));
                StartRoutine(RetryWhileOpen(mPurchase));
            }
            else if (mPurchase is { pHasPriceRisen: true, pIsUnanswered: false })
            {
                SetStatus(StoreText.GetTextByID("Purchase Too Late"));
            }
            return;
        }
        mLastReceivedItems.AddRange(response.CommonInventoryIDs ?? []);
        OnPurchaseDone?.Invoke(mLastReceivedItems);
        if (_ClosesWhenBought)
        {
            CloseSyncUI(isPurchaseSuccess: true);
            return;
        }
        // The item's own message announces something new, so it isn't used for a repeated purchase.
        PurchaseConfirmationData? customMessage = mIsRetry ? null : Array.FindLast(
            _PurchaseConfirmationData,
            entry => entry._ItemID == mPurchase._ItemData.ItemID || (entry._CategoryID > 0 && mPurchase._ItemData.HasCategory(entry._CategoryID)));
        EndPurchase(success: true, customMessage?._Text.GetLocalizedString() ?? "");
    }

    /// <summary>Repeats an unanswered purchase once the server responds again, if the pop-up is still open.</summary>
    private IEnumerator RetryWhileOpen(PurchaseItemData purchase)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        yield return Wait.Until(() => !inventory.pIsReloadPending || !pVisible);
        if (pVisible && purchase.pIsUnanswered)
        {
            // If it was paid, the server only repeats its response.
            PurchaseItem(purchase);
        }
    }

    private IEnumerator RetryAfterReload(PurchaseItemData purchase, Action<PurchaseItemData> pay)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        UI? exclusiveUI = _GlobalExclusiveUI;
        yield return Wait.Until(() => !inventory.pIsReloadPending && _GlobalExclusiveUI == exclusiveUI);
        // The player may have bought it again meanwhile.
        if (purchase.pIsUnanswered)
        {
            pay(purchase);
        }
    }

    private void SetStatus(string? text)
    {
        if (_TxtSyncStatus != null)
        {
            _TxtSyncStatus.pText = text ?? "";
        }
    }

    private void ShowProgress(bool isWorking)
    {
        if (_Progress != null)
        {
            _Progress.pVisible = isWorking;
        }
        if (_BtnContinue != null)
        {
            _BtnContinue.pVisible = !isWorking;
        }
    }

    public class PurchaseConfirmationData
    {
        public int _CategoryID;
        public int _ItemID;
        public LocaleString _Text = new();
    }
}
