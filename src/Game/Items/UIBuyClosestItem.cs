using System.Globalization;
using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>
/// Shows how much money is missing for a purchase. Coins can be bought for gems, so it offers the coin pack that covers the gap and a
/// button to all packs; gems can only be won. There is one such pop-up at a time.
/// </summary>
public partial class UIBuyClosestItem : UI
{
    public UIWidget _DescriptionWidget;
    public UIWidget? _TitleWidget;

    /// <summary>Shows the price of the pack.</summary>
    public UIWidget _BuyButton;

    public UIWidget _IconWidget;
    public UIWidget _ViewShopBtn;
    public UIWidget _CloseButton;

    /// <summary>Opens the world map, where gems are won. Shown only while a store is open.</summary>
    public UIWidget? _PlayButton;

    /// <summary>Shown in place of an offer when gems are missing.</summary>
    public UIWidget? _GemsWidget;

    public StoreDataConfig _StoreDataConfig;
    public LocaleString _GemsDescriptionText = new("{0} Gems needed. You have {1} gems only.\n Get Some more?");
    public LocaleString _CoinsDescriptionText = new("{0} Coins needed. You have {1} coins only.\n Get Some more?");
    public LocaleString _GemsTitleText = new("Not Enough Gems");
    public LocaleString _CoinsTitleText = new("Not Enough Coins");
    public UIStoreSyncPopUp _SyncPopup;

    private const string RES_PATH = "PfUIBuyClosestItem";
    private const string COIN_VALUE = "CoinRedemptionValue";

    private static UIBuyClosestItem? mBuyPopup;

    private StoreInfo? mStoreInfo;
    private PurchaseItemData? mWantedPurchase;
    /// <summary>The missing coins. The object also identifies the request for the coin packs.</summary>
    private Shortfall? mShortfall;

    /// <summary>Called once, when the pop-up closes.</summary>
    public Action? OnPopupClosed { get; set; }

    /// <summary>
    /// Opens the pop-up for an item that the player can't afford. For anything else that costs money, such as a training, the caller
    /// passes an item with the same price.
    /// </summary>
    /// <param name="inStoreID">The store in which the pack is bought.</param>
    public static UIBuyClosestItem? ShowByItemData(ItemData inItem, int inQuantity, int inStoreID)
    {
        if (mBuyPopup == null)
        {
            if (ResourceManager.LoadAssetFromResources(RES_PATH, typeof(SceneObject)) is not SceneObject template)
            {
                return null;
            }
            mBuyPopup = Instantiate(template).Get<UIBuyClosestItem>()!;
        }
        else
        {
            // Making it modal again brings it to the front.
            mBuyPopup.RemoveExclusive();
        }
        mBuyPopup.SetExclusive();
        mBuyPopup.SetUpPurchaseItem(inItem, inQuantity, inStoreID);
        return mBuyPopup;
    }

    public void SetUpPurchaseItem(ItemData inItem, int inQuantity, int inStoreID)
    {
        mWantedPurchase = new PurchaseItemData(inItem, inStoreID, inQuantity);
        bool isGems = inItem.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        int ownedAmount = isGems ? Money.pCashCurrency : Money.pGameCurrency;
        int missingAmount = mWantedPurchase.pTotalCost - ownedAmount;
        SetTitleText(isGems);
        _DescriptionWidget.pText = string.Format(
            CultureInfo.InvariantCulture,
            (isGems ? _GemsDescriptionText : _CoinsDescriptionText).GetLocalizedString(),
            GameUtilities.FormatNumber(missingAmount),
            GameUtilities.FormatNumber(ownedAmount));
        mShortfall = null;
        ShowOffer(null);
        _ViewShopBtn.pVisible = !isGems;
        if (_GemsWidget != null)
        {
            _GemsWidget.pVisible = isGems;
        }
        if (_PlayButton != null)
        {
            _PlayButton.pVisible = isGems && UIStoreBrm.Find() != null;
        }
        pVisible = true;
        if (!isGems && missingAmount > 0 && _StoreDataConfig.FindStore(UIStoreBrm.COIN_STORE) is { } store)
        {
            mStoreInfo = store;
            mShortfall = new Shortfall(missingAmount);
            UICursorManager.ShowExclusiveLoadingGear(true);
            new StoreBundledItemLoader().Load(store._IDs, OnStoreLoaded, mShortfall, ItemStoreDataLoader.ANY_AGE);
        }
    }

    public void SetTitleText(bool inGems)
    {
        if (_TitleWidget != null)
        {
            _TitleWidget.pText = (inGems ? _GemsTitleText : _CoinsTitleText).GetLocalizedString();
        }
    }

    /// <summary>Takes the pop-up off the stack of modal screens.</summary>
    public void ExitPopUp() => RemoveExclusive();

    /// <summary>Closes the pop-up and calls <see cref="OnPopupClosed"/>.</summary>
    public void Destroy()
    {
        if (mBuyPopup == this)
        {
            mBuyPopup = null;
        }
        ExitPopUp();
        Action? onClosed = OnPopupClosed;
        OnPopupClosed = null;
        Destroy(Owner);
        onClosed?.Invoke();
    }

    /// <summary>
    /// Offers the smallest pack worth more than the missing coins, or the first one if that isn't worth enough. The store lists the
    /// largest pack first.
    /// </summary>
    public void OnStoreLoaded(List<StoreData>? storeData, object? userData)
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        // The pop-up may have been set up for another item meanwhile.
        if (this == null || mShortfall is null || !ReferenceEquals(userData, mShortfall) || storeData is null)
        {
            return;
        }
        StoreFilter? filter = mStoreInfo!.GetCategory(UIStoreBrm.COIN_CATEGORY)?._Filter;
        ItemData[] packs = [.. storeData.SelectMany(store => filter is null ? [] : StoreFilter.Filter(store._Items, filter) ?? [])];
        if (packs.Length == 0)
        {
            return;
        }
        ItemData chosen = packs[0];
        foreach (ItemData pack in packs)
        {
            int value = pack.GetAttribute(COIN_VALUE, 0);
            if (value > mShortfall.Coins && value < chosen.GetAttribute(COIN_VALUE, 0))
            {
                chosen = pack;
            }
        }
        ShowOffer(chosen);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        UIStore.OnStoreClosed += OnStoreClosed;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UIStore.OnStoreClosed -= OnStoreClosed;
        if (ReferenceEquals(mBuyPopup, this))
        {
            mBuyPopup = null;
        }
    }

    private void ShowOffer(ItemData? pack)
    {
        _BuyButton.pVisible = _IconWidget.pVisible = pack is not null;
        _BuyButton.pData = null;
        if (pack is not null)
        {
            _BuyButton.pText = GameUtilities.FormatNumber(pack.FinalCashCost);
            _IconWidget.pText = GameUtilities.FormatNumber(pack.GetAttribute(COIN_VALUE, 0));
            var offer = new StoreItemData(pack, mWantedPurchase!._StoreID) { PurchaseStoreType = StoreMenuItemData.StoreType.GameStore, pWidget = _IconWidget };
            _BuyButton.pData = offer;
            offer.LoadResource();
        }
    }

    private sealed record Shortfall(int Coins);
}
