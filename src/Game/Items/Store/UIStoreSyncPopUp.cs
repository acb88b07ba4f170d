using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Buys what the player can pay for, and shows what came of it.</summary>
public partial class UIStoreSyncPopUp : UIPopup
{
    /// <summary>What is said of certain items; the last entry that fits counts.</summary>
    public PurchaseConfirmationData[] _PurchaseConfirmationData = [];

    /// <summary>For whoever opens what was bought, and so shows it.</summary>
    public bool _ClosesWhenBought;

    public UIWidget? _Progress;
    public UIButton? _BtnContinue;
    public UIWidget? _TxtSyncStatus;

    private List<CommonInventoryResponseItem> mLastReceivedItems = [];
    private PurchaseItemData mPurchase;
    private PurchaseItemData? mAskedLater;
    private bool mIsRepeated;
    private bool mIsPurchaseSuccess;

    /// <summary>Nobody knows yet what came of the purchase.</summary>
    private bool pIsOpen => CommonInventoryData.pInstance.pIsInDoubt && mPurchase.pIsUnanswered;

    /// <summary>The player has seen how the purchase ended.</summary>
    public event Action<bool, List<CommonInventoryResponseItem>>? OnPopUpSyncUIClosed;

    public event Action<List<CommonInventoryResponseItem>>? OnPurchaseDone;

    public virtual void PurchaseItem(PurchaseItemData currentPurchaseItem)
    {
        ItemData item = currentPurchaseItem._ItemData;
        mPurchase = currentPurchaseItem;
        mIsRepeated = currentPurchaseItem.pIsUnanswered;
        mIsPurchaseSuccess = false;
        mLastReceivedItems = [];
        pVisible = true;
        ShowWorking(true);
        ShowOffer(item);
        SetStatus(StoreText.GetTextByID("Purchase Initial Status"));
        int currency = item.GetPurchaseType();
        CommonInventoryDataInstance? parent = ParentData.pInstance?.pInventory;
        if (!item.HasAttribute("Parent"))
        {
            CommonInventoryData.pInstance.AddPurchaseItem(item.ItemID, currentPurchaseItem._Quantity);
            CommonInventoryData.pInstance.DoPurchase(currency, currentPurchaseItem._StoreID, OnPurchased, currentPurchaseItem.pOccasion, isToldLater: true);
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
            : StoreText.GetTextByID(mIsRepeated ? "Purchase Repeated" : "Purchase Success"));
        ShowWorking(false);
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

    /// <summary>For whoever has gone on without an answer: the purchase is sent once more when the services are back, so that the player sees what came of it.</summary>
    public void AskLater(Action<PurchaseItemData> pay)
    {
        if (pIsOpen && mPurchase != mAskedLater)
        {
            mAskedLater = mPurchase;
            StartRoutine(AskWhenKnown(mPurchase, pay));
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

    private void OnPurchased(CommonInventoryResponse? answer)
    {
        if (this == null)
        {
            return;
        }
        if (answer is not { Success: true })
        {
            EndPurchase(success: false, "");
            if (answer is null && pIsOpen)
            {
                SetStatus(StoreText.GetTextByID("Purchase Unanswered"));
                StartRoutine(AskAgain(mPurchase));
            }
            return;
        }
        mLastReceivedItems.AddRange(answer.CommonInventoryIDs ?? []);
        OnPurchaseDone?.Invoke(mLastReceivedItems);
        if (_ClosesWhenBought)
        {
            CloseSyncUI(isPurchaseSuccess: true);
            return;
        }
        // Its own text would announce somebody new.
        PurchaseConfirmationData? special = mIsRepeated ? null : Array.FindLast(
            _PurchaseConfirmationData,
            entry => entry._ItemID == mPurchase._ItemData.ItemID || (entry._CategoryID > 0 && mPurchase._ItemData.HasCategory(entry._CategoryID)));
        EndPurchase(success: true, special?._Text.GetLocalizedString() ?? "");
    }

    /// <summary>Whoever stays learns what came of it when the services answer again.</summary>
    private IEnumerator AskAgain(PurchaseItemData purchase)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        int price = purchase.pTotalCost;
        yield return Wait.Until(() => !inventory.pIsInDoubt || !pVisible);
        // When a sale has ended meanwhile, only the player can say whether to go on.
        if (pVisible && purchase.pIsUnanswered && purchase.pTotalCost <= price)
        {
            PurchaseItem(purchase);
        }
    }

    private IEnumerator AskWhenKnown(PurchaseItemData purchase, Action<PurchaseItemData> pay)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        UI? front = _GlobalExclusiveUI;
        int price = purchase.pTotalCost;
        yield return Wait.Until(() => !inventory.pIsInDoubt && _GlobalExclusiveUI == front);
        // The player may have bought it again meanwhile.
        if (purchase.pIsUnanswered && purchase.pTotalCost <= price)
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

    private void ShowWorking(bool isWorking)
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
