using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// Base of the screens that sell limited offers. The player confirms the price that is shown, and pays for an offer only once. The
/// screen closes when the player goes to another part of the hub.
/// </summary>
public abstract class OfferScreen : UI
{
    private const string DIALOG = "PfUiGenericDB";

    private static readonly LocaleString GemsText = new("{0} gems");
    private static readonly LocaleString CoinsText = new("{0} coins");
    private static readonly LocaleString RetryPurchaseText = new("The shop hasn't answered yet. Shall we ask for {0} again? You pay only once.");
    private static readonly LocaleString SaleOverText = new("The sale is over");

    public StoreDataConfig _StoreDataConfig;

    /// <summary>Carries out the payment; null for a sign that only leads to an offer.</summary>
    public UIStoreSyncPopUp? _SyncPopup;

    private PurchaseItemData? mPurchase;
    private bool mHasExited;
    private bool mHasGear;

    /// <summary>Question whether to buy {0} for {1}.</summary>
    protected abstract LocaleString pQuestion { get; }

    /// <summary>Whether the player is buying something or looking at the result. Meanwhile, expired offers stay on the screen.</summary>
    protected bool mPurchaseInProgress { get; set; }

    /// <summary>Called by the dialog when the player confirms.</summary>
    public void Purchase()
    {
        if (mPurchase is not { } purchase || _SyncPopup == null)
        {
            return;
        }
        if (purchase is { pHasPriceRisen: true, pIsUnanswered: false })
        {
            // A sale has ended while the dialog was open, so the player is asked again with the new price.
            Buy(purchase._ItemData, purchase._StoreID, purchase.pOccasion, SaleOverText.GetLocalizedString());
            return;
        }
        Pay(purchase);
    }

    /// <summary>Called by the dialog when the player declines.</summary>
    public void No() => EndPurchase();

    /// <summary>Closes the screen and calls <see cref="OnExited"/>, both only once.</summary>
    public void Exit()
    {
        if (mHasExited)
        {
            return;
        }
        mHasExited = true;
        ShowGear(false);
        Dismiss();
        OnExited();
    }

    /// <summary>Shows or hides the loading gear, which blocks all input.</summary>
    protected void ShowGear(bool show)
    {
        if (show || mHasGear)
        {
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
        mHasGear = show;
    }

    /// <summary>Asks the player whether to retry after something failed to load. Otherwise the screen closes.</summary>
    protected void OfferRetry(Action retry)
    {
        ShowGear(false);
        OfferGoods.OfferRetry(this, retry, Exit);
    }

    protected abstract void OnExited();

    /// <summary>Called when the item is paid.</summary>
    protected abstract void OnPaid(ItemData item);

    /// <summary>Called when the player has closed the message about the purchase.</summary>
    protected abstract void OnPurchaseMessageClosed(ItemData item);

    /// <param name="occasion">Distinguishes this offer of an item from later ones.</param>
    protected void Buy(ItemData item, int storeID, string occasion, string title = "")
    {
        mPurchaseInProgress = true;
        // Starts loading the contents of a pack, which are needed once it is bought.
        item.LoadBundledItems(null);
        mPurchase = new PurchaseItemData(item, storeID, 1) { pOccasion = occasion };
        if (mPurchase.HasEnoughCurrency(out _) || mPurchase.pIsUnanswered)
        {
            bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
            string price = string.Format(
                CultureInfo.InvariantCulture, (isGems ? GemsText : CoinsText).GetLocalizedString(), GameUtilities.FormatNumber(mPurchase.pInitialCost));
            string question = string.Format(
                CultureInfo.InvariantCulture, (mPurchase.pIsUnanswered ? RetryPurchaseText : pQuestion).GetLocalizedString(), item.ItemName, price);
            GameUtilities.DisplayGenericDB(DIALOG, question, title, Owner, null, nameof(Purchase), nameof(No));
            return;
        }
        UIBuyClosestItem? offer = UIBuyClosestItem.ShowByItemData(item, 1, storeID);
        if (offer == null)
        {
            EndPurchase();
        }
        else
        {
            offer.OnPopupClosed += EndPurchase;
        }
    }

    /// <summary>Shows the contents of the pack instead of this screen.</summary>
    protected void ShowContents(ItemData pack, Action then)
    {
        pVisible = false;
        UiRewardDisplay.DisplayRewardDrop(
            display =>
            {
                display.OnOkButtonClicked += then;
                display.AddPackRewards(pack.ItemID);
            },
            container: null,
            allowSell: false,
            onGivenUp: then);
    }

    /// <summary>Opens the creation of a creature if the pack contains an egg. Returns false if it doesn't, or if this hub has no such state.</summary>
    protected static bool GoToCreation(ItemData pack, HubState wayBack)
    {
        StateManager hub = StateManager.pInstance!;
        if (pack.pBundledItems?.Exists(ItemCategory.IsCreationToken) != true || !hub.HasState(HubState.CREATION))
        {
            return false;
        }
        hub.SetState(HubState.CREATION, false, wayBack);
        return true;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged += OnHubStateChanged;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ShowGear(false);
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnHubStateChanged;
        }
    }

    protected void EndPurchase()
    {
        mPurchase = null;
        mPurchaseInProgress = false;
    }

    private void Pay(PurchaseItemData purchase)
    {
        mPurchaseInProgress = true;
        _SyncPopup!.OnPurchaseDone += OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed += OnPopUpSyncUIClosed;
        _SyncPopup.PurchaseItem(purchase);
    }

    private void OnHubStateChanged(HubState state, List<object?> parameters) => Exit();

    private void OnPurchaseDone(List<CommonInventoryResponseItem> items)
    {
        _SyncPopup!.OnPurchaseDone -= OnPurchaseDone;
        OnPaid(mPurchase!._ItemData);
    }

    private void OnPopUpSyncUIClosed(bool success, List<CommonInventoryResponseItem> items)
    {
        _SyncPopup!.OnPurchaseDone -= OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed -= OnPopUpSyncUIClosed;
        if (success)
        {
            OnPurchaseMessageClosed(mPurchase!._ItemData);
        }
        else
        {
            mPurchaseInProgress = false;
            // The payment may have succeeded without a response, and a paid item must not remain on offer here.
            _SyncPopup.RetryLater(purchase =>
            {
                if (mPurchase == purchase)
                {
                    Pay(purchase);
                }
            });
        }
    }
}
