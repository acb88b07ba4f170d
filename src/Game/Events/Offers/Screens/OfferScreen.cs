using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// A screen above all others that sells what is offered only for a time. It asks at the price that is shown, and an offer is
/// paid once. It closes when the player goes to another place.
/// </summary>
public abstract class OfferScreen : UI
{
    private const string DIALOG = "PfUiGenericDB";

    private static readonly LocaleString GemsText = new("{0} gems");
    private static readonly LocaleString CoinsText = new("{0} coins");
    private static readonly LocaleString AskAgainText = new("The shop hasn't answered yet. Shall we ask for {0} again? You pay only once.");
    private static readonly LocaleString SaleOverText = new("The sale is over");

    public StoreDataConfig _StoreDataConfig;

    /// <summary>Pays; a sign that only leads to an offer has none.</summary>
    public UIStoreSyncPopUp? _SyncPopup;

    private PurchaseItemData? mPurchase;
    private int mPriceAsked;
    private bool mHasExited;
    private bool mHasGear;

    /// <summary>Asks whether to buy {0} for {1}.</summary>
    protected abstract LocaleString pQuestion { get; }

    /// <summary>The player is buying, or sees what has come of it: until then offers stay as they are, whatever the clock says.</summary>
    protected bool mPurchaseInProgress { get; set; }

    /// <summary>The dialog's yes.</summary>
    public void Purchase()
    {
        if (mPurchase is not { } purchase || _SyncPopup == null)
        {
            return;
        }
        if (purchase.pTotalCost > mPriceAsked)
        {
            // A sale has ended while the question stood.
            Buy(purchase._ItemData, purchase._StoreID, purchase.pOccasion, SaleOverText.GetLocalizedString());
            return;
        }
        Pay(purchase);
    }

    /// <summary>The dialog's no.</summary>
    public void No() => EndPurchase();

    /// <summary>Closes the screen, whatever the reason. Who waits for it hears of it once.</summary>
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

    /// <summary>The gear turns while the player can't do anything here.</summary>
    protected void ShowGear(bool show)
    {
        if (show || mHasGear)
        {
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
        mHasGear = show;
    }

    /// <summary>Something did not come.</summary>
    protected void AskAgain(Action retry)
    {
        ShowGear(false);
        OfferGoods.AskAgain(this, retry, Exit);
    }

    protected abstract void OnExited();

    /// <summary>It is paid.</summary>
    protected abstract void OnPaid(ItemData item);

    /// <summary>The player has read that it is paid.</summary>
    protected abstract void OnBought(ItemData item);

    /// <param name="occasion">Tells this offer of an item from later ones.</param>
    protected void Buy(ItemData item, int storeID, string occasion, string title = "")
    {
        mPurchaseInProgress = true;
        // What a pack holds is told by its contents, when it is bought.
        item.LoadBundledItems(null);
        mPurchase = new PurchaseItemData(item, storeID, 1) { pOccasion = occasion };
        mPriceAsked = mPurchase.pTotalCost;
        if (mPurchase.HasEnoughCurrency(out _) || mPurchase.pIsUnanswered)
        {
            bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
            string price = string.Format(CultureInfo.InvariantCulture, (isGems ? GemsText : CoinsText).GetLocalizedString(), GameUtilities.FormatNumber(mPriceAsked));
            string question = string.Format(CultureInfo.InvariantCulture, (mPurchase.pIsUnanswered ? AskAgainText : pQuestion).GetLocalizedString(), item.ItemName, price);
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

    /// <summary>Shows what was in the pack, in place of this screen.</summary>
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

    /// <summary>Who has bought an egg goes on to hatch it, where there is a place for that.</summary>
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
            StateManager.pInstance.OnStateChanged += OnPlaceChanged;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ShowGear(false);
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnPlaceChanged;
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

    private void OnPlaceChanged(HubState state, List<object?> parameters) => Exit();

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
            OnBought(mPurchase!._ItemData);
        }
        else
        {
            mPurchaseInProgress = false;
            // What is paid must not stand here with its price.
            _SyncPopup.AskLater(purchase =>
            {
                if (mPurchase == purchase)
                {
                    Pay(purchase);
                }
            });
        }
    }
}
