/*
 * Lists the running promo packages and sells them from the list. LoadLimitedTimeSales creates an
 * entry for each, which loads its own store item and reports when it has expired. A purchase
 * remembers its entry and runs through the base class, while the info button hides the list and
 * opens a UILimitedTimeSalePopup. Both set mPurchaseInProgress, which blocks further clicks on
 * entries and the removal of expired ones. ShowAgain ends that state and drops bought offers;
 * removing the last entry closes the screen.
 */
using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Screen with all running offers.</summary>
public class UILimitedTimeSales : OfferScreen
{
    private const string mAssetPath = "RS_DATA/pfuilimitedtimesales/PfUILimitedTimeSales";

    public UIMenu _LimitedTimeSalesmenu;

    /// <summary>Shown if there are no offers.</summary>
    public UIWidget? _NothingWidget;
    public LocaleString _LimitedTimeSaleDBText = new("Shall we wrap up “{0}” for {1}?");

    private UILimitedTimeSale? mLimitedSalePurchased;

    /// <summary>Raised when the list has closed or could not be opened.</summary>
    public static event Action? OnExit;

    public static event Action<PromoPackage, ItemData>? OnPromoPackagePurchased;

    protected override LocaleString pQuestion => _LimitedTimeSaleDBText;

    public static void Show() =>
        ScreenRequest.For<UILimitedTimeSales>(mAssetPath, static list => list.LoadLimitedTimeSales(), onGivenUp: static () => OnExit?.Invoke()).Send();

    public void LoadLimitedTimeSales()
    {
        SetExclusive();
        _LimitedTimeSalesmenu.ClearChildren();
        foreach (PromoPackage package in DailyBonusAndPromo.pInstance?.GetActivePromoPackageOffers() ?? [])
        {
            var entry = (UILimitedTimeSale)_LimitedTimeSalesmenu.AddWidget(package.pKey)!;
            entry.OnOfferTimeExpired += OnOfferTimeExpired;
            entry.pData = package;
            // Init reads the package from pData, so that is set first. Giving up on the store of
            // one entry closes the whole list.
            entry.Init(onGivenUp: Exit);
        }
        SetVisible(_NothingWidget, _LimitedTimeSalesmenu.pChildWidgets.Count == 0);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Exit();
        }
        else if (!mPurchaseInProgress && widget.pParentWidget is UILimitedTimeSale entry)
        {
            if (widget == entry._InfoBtn)
            {
                ShowInfo(entry.pPackage);
            }
            else if (widget == entry._BuyBtn && entry.pCurrentItem is { } item)
            {
                // The callbacks of the purchase receive just the item, so the entry is kept to
                // tell them which package was paid.
                mLimitedSalePurchased = entry;
                Buy(item, entry.pCurrentStoreID, entry.pPackage.pRunID);
            }
        }
    }

    protected override void OnExited() => OnExit?.Invoke();

    protected override void OnPaid(ItemData item) => mLimitedSalePurchased!.pPackage.UserPurchasedOffer();

    protected override void OnPurchaseMessageClosed(ItemData item)
    {
        OnPromoPackagePurchased?.Invoke(mLimitedSalePurchased!.pPackage, item);
        ShowContents(item, () => RedeemAllRewards(item));
    }

    /// <summary>Called when the player has seen the contents of the pack.</summary>
    private void RedeemAllRewards(ItemData item)
    {
        // If the creation opens, the change of the hub's state closes this list, so it is shown
        // again only if there is nothing to create.
        if (this != null && !GoToCreation(item, HubState.MAIN))
        {
            ShowAgain();
        }
    }

    /// <summary>Removes an expired offer, unless the player is buying something or looking at an offer.</summary>
    private void OnOfferTimeExpired(UILimitedTimeSale entry)
    {
        // An event ignored here isn't lost: the entry raises it again in the next frame, until it
        // is removed.
        if (!mPurchaseInProgress)
        {
            Remove(entry);
        }
    }

    private void Remove(UILimitedTimeSale entry)
    {
        _LimitedTimeSalesmenu.RemoveWidget(entry);
        if (_LimitedTimeSalesmenu.pChildWidgets.Count == 0)
        {
            Exit();
        }
    }

    private void ShowInfo(PromoPackage package)
    {
        // Nothing is bought yet, but the flag keeps expired entries in the list while the popup
        // covers it.
        mPurchaseInProgress = true;
        pVisible = false;
        // OnExit is static and is also raised if the popup can't be opened, so the list doesn't
        // stay hidden. The handler removes itself on its first call, or it would react to later
        // popups too.
        UILimitedTimeSalePopup.OnExit += OnLimitedTimeSalePopUpClosed;
        UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(package);
    }

    private void OnLimitedTimeSalePopUpClosed()
    {
        UILimitedTimeSalePopup.OnExit -= OnLimitedTimeSalePopUpClosed;
        if (this != null)
        {
            ShowAgain();
        }
    }

    /// <summary>Shows the list again, without offers that were bought.</summary>
    private void ShowAgain()
    {
        EndPurchase();
        pVisible = true;
        // Remove changes the menu's children, so the loop runs over a copy.
        foreach (UILimitedTimeSale entry in _LimitedTimeSalesmenu.pChildWidgets.OfType<UILimitedTimeSale>().ToArray())
        {
            // The pattern also matches null, so an entry whose stored state is missing or
            // unreadable is removed like a bought one.
            if (entry.pPackage.GetOfferDetails() is not { mOfferPurchased: false })
            {
                Remove(entry);
            }
        }
    }
}
