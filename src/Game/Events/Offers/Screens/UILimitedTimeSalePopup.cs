/*
 * Sells a single promo package in its own popup. Init fills in the texts and keeps the popup
 * hidden while the item loads from the store; ShowItem reveals it once the pack's contents have
 * loaded or a short wait is over. From then on, each frame updates the countdown and closes the
 * popup at the end time, except during a purchase. The base class runs the purchase and calls back
 * when it is paid and when its message is closed. Exit raises the static OnExit, on which the list
 * of offers relies to show itself again.
 */
using Brindlemoor.Screens;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the details of one offer and sells it.</summary>
public class UILimitedTimeSalePopup : OfferScreen
{
    private const string mAssetPath = "RS_DATA/pfuilimitedtimesalepopup/PfUILimitedTimeSalePopup";

    private const float MAX_CONTENTS_WAIT_SECONDS = 1f;

    public UILimitedTimeSaleMenu _LimitedTimeSaleMenu;
    public UIWidget _TitleWidget;
    public UIWidget _DescriptionWidget;
    public UIWidget? _OriginalPrice;
    public UIWidget? _DiscountValue;
    public UIWidget? _Timer;
    public UIWidget _IconWidget;
    public UIButton _BuyBtn;
    public UIButton _CloseBtn;
    public UIWidget? _CashCurrencyIcon;
    public UIWidget? _GameCurrencyIcon;
    public LocaleString _LimitedTimeSaleDBText = new("Shall we wrap up “{0}” for {1}?");

    private PromoPackage mPromoPackage;
    private ItemData? mCurrentItem;
    private DateTime mOfferEndTime;
    private string mTimeShown = "";

    /// <summary>Raised once for each requested popup, when it has closed or could not be opened.</summary>
    public static event Action? OnExit;

    public static event Action<PromoPackage, ItemData>? OnPromoPackagePurchased;

    protected override LocaleString pQuestion => _LimitedTimeSaleDBText;

    public static void LoadLimitedTimeSalePopup(PromoPackage promoPackage) =>
        ScreenRequest.For<UILimitedTimeSalePopup>(mAssetPath, popup => popup.Init(promoPackage), onGivenUp: static () => OnExit?.Invoke()).Send();

    /// <summary>Fills the popup, which stays hidden until the item is loaded from the store.</summary>
    public void Init(PromoPackage promoPackage)
    {
        mPromoPackage = promoPackage;
        mOfferEndTime = promoPackage.GetOfferEndTime();
        _TitleWidget.pText = promoPackage.Title.GetLocalizedString();
        _DescriptionWidget.pText = promoPackage.Description.GetLocalizedString();
        pVisible = false;
        SetExclusive();
        LoadItem();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The end time isn't checked before the item is shown, so an offer that expires while
        // loading closes in a frame after that. During a purchase the check is skipped, so the
        // popup doesn't close under the player's confirmation.
        if (mPurchaseInProgress || mCurrentItem is null)
        {
            return;
        }
        if (ServerTime.pCurrentTime >= mOfferEndTime)
        {
            Exit();
            return;
        }
        // The price is refreshed with each change of the time text, which also picks up a sale
        // that has begun or ended meanwhile.
        if (OfferGoods.ShowTimeLeft(_Timer, mOfferEndTime, ref mTimeShown))
        {
            ShowPrice();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _CloseBtn)
        {
            mPromoPackage.OfferShowedToUser();
            Exit();
        }
        else if (widget == _BuyBtn && !mPurchaseInProgress && mCurrentItem is { } item)
        {
            // The run ID is the stored start time of the offer, so a later run of the same package
            // counts as a different occasion.
            Buy(item, mPromoPackage.StoreID, mPromoPackage.pRunID);
        }
    }

    protected override void OnExited() => OnExit?.Invoke();

    /// <summary>
    /// Recorded on payment and not when the message closes, so the stored state doesn't depend on
    /// what the player does next.
    /// </summary>
    protected override void OnPaid(ItemData item) => mPromoPackage.UserPurchasedOffer();

    protected override void OnPurchaseMessageClosed(ItemData item)
    {
        OnPromoPackagePurchased?.Invoke(mPromoPackage, item);
        ShowContents(item, () => RedeemAllRewards(item));
    }

    /// <summary>Called when the player has seen the contents of the pack.</summary>
    private void RedeemAllRewards(ItemData item)
    {
        // A change of the hub's state can close the popup while the contents are on display. Exit
        // comes before GoToCreation, so OnExit is raised before the hub changes state, and a
        // second Exit caused by that change does nothing.
        if (this != null)
        {
            Exit();
            GoToCreation(item, HubState.MAIN);
        }
    }

    private void LoadItem()
    {
        ShowGear(true);
        // Before asking, OfferRetry hides the gear, so a retry has to run the whole method to show
        // it again.
        OfferGoods.Load(mPromoPackage, this, OnItemFromStoreLoaded, onFailed: () => OfferRetry(LoadItem));
    }

    private void OnItemFromStoreLoaded(ItemData? item)
    {
        if (item is null)
        {
            ShowGear(false);
            VlxDebug.LogError($"Store {mPromoPackage.StoreID} doesn't sell the offer {mPromoPackage.ItemID}.");
            Exit();
            return;
        }
        StartRoutine(ShowWithContents(item));
    }

    /// <summary>Waits briefly for the contents of a pack, which would otherwise appear one after another.</summary>
    private IEnumerator ShowWithContents(ItemData item)
    {
        item.LoadBundledItems(null);
        float end = Runtime.Current.Time.UnscaledNow + MAX_CONTENTS_WAIT_SECONDS;
        // The deadline uses unscaled time, so it is reached even if game time is stopped. Contents
        // that are still loading then appear later, in widgets that are already in place.
        yield return Wait.Until(() => item.pLoadBundleItemsState.IsFinal() || Runtime.Current.Time.UnscaledNow >= end);
        ShowGear(false);
        ShowItem(item);
    }

    private void ShowItem(ItemData item)
    {
        // Has to be set before ShowPrice, which reads it unchecked. It also lets OnFrame start its
        // checks and the buy button react.
        mCurrentItem = item;
        pVisible = true;
        ShowPrice();
        _LimitedTimeSaleMenu.ShowContents(item, mPromoPackage.StoreID);
        new StoreItemData(item, mPromoPackage.StoreID) { pWidget = _IconWidget }.LoadResource();
    }

    private void ShowPrice() => OfferGoods.ShowPrice(mCurrentItem!, _BuyBtn, _OriginalPrice, _DiscountValue, _CashCurrencyIcon, _GameCurrencyIcon);
}
