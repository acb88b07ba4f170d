using System.Globalization;
using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// Screen that sells the deal of the day, which is the item that its store has on sale now. The log in the shop uses this class too,
/// with little more than the button that opens the full screen.
/// </summary>
public class UIStoreDailyDeals : OfferScreen
{
    private const string STORE = "Deals";
    private const string CONFIG_KEY = "dailydeals";

    public UIStoreDailyDealsMenu _DailyDealsMenu;
    public UIWidget? _TitleWidget;
    public UIWidget? _NameWidget;
    public UIWidget? _DescriptionWidget;
    public UIWidget? _IconWidget;
    public UIButton? _BuyBtn;
    public UIWidget? _OriginalPrice;
    public UIWidget? _CashCurrencyIcon;
    public UIWidget? _GameCurrencyIcon;
    public UIButton? _InfoBtn;

    /// <summary>Shown if the player has already bought the deal.</summary>
    public UIWidget? _SoldWidget;

    public UIButton? _CloseBtn;
    public LocaleString _TitleText = new("Deal of the day");
    public LocaleString _DailyDealDBText = new("Shall we wrap up “{0}” for {1}?");
    public LocaleString _AlreadyPurchasedText = new("You have this one already. The next deal comes tomorrow!");

    private ItemData? mCurrentItem;
    private DateTime mDealEnd;

    protected override LocaleString pQuestion => _DailyDealDBText;

    private StoreInfo _StoreData => _StoreDataConfig.FindStore(STORE)!;

    private int mCurrentStoreID => _StoreData._IDs[0];

    /// <summary>Whether the player can still buy the deal. False if the player has its receipt, or has bought it as the latest daily deal.</summary>
    public bool CanBuyDailyDeal() => mCurrentItem is { } deal
        && !DataManager.pInstance.IsDealAlreadyPurchased(deal.ItemID)
        && GamePairData.pPairData?.GetStringValue(DataManager.DAILYDEALS_PURCHASED_ITEM, "0") != deal.ItemID.ToString(CultureInfo.InvariantCulture);

    protected override void OnStarted()
    {
        base.OnStarted();
        SetText(_TitleWidget, _TitleText.GetLocalizedString());
        LoadDeal();
    }

    /// <summary>Loads the next deal when the current one has ended.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (mCurrentItem is not null && !mPurchaseInProgress && ServerTime.pCurrentTime > mDealEnd)
        {
            LoadDeal();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _CloseBtn)
        {
            Exit();
        }
        else if (widget == _InfoBtn)
        {
            OpenLargeScreen();
        }
        else if (widget == _BuyBtn && !mPurchaseInProgress && mCurrentItem is { } deal)
        {
            if (CanBuyDailyDeal())
            {
                Buy(deal, mCurrentStoreID, mDealEnd.ToString(Utilities.pEnglish));
            }
            else
            {
                GameUtilities.ShowMessage(_AlreadyPurchasedText.GetLocalizedString());
            }
        }
    }

    protected override void OnExited()
    {
    }

    protected override void OnPaid(ItemData item)
    {
        GamePairData.pPairData?.SetValueAndSave(DataManager.DAILYDEALS_PURCHASED_ITEM, item.ItemID.ToString(CultureInfo.InvariantCulture));
        // The log in the shop has to be updated too.
        Array.ForEach(Finder.AllOfType<UIStoreDailyDeals>(), static deals => deals.UpdateSoldState());
    }

    protected override void OnPurchaseMessageClosed(ItemData item)
    {
        Exit();
        GoToCreation(item, HubState.STORE);
    }

    private static void OpenLargeScreen()
    {
        string? path = GameConfig.GetKeyData(CONFIG_KEY);
        if (path?.Split('/').Length == 3)
        {
            ScreenRequest.For<UIStoreDailyDeals>(path, static deals => deals.SetExclusive(), onGivenUp: RetryDialog.JustClose).Send();
        }
        else
        {
            VlxDebug.LogError($"GameConfig: {CONFIG_KEY} must be a path \"folder/bundle/asset\", not \"{path}\".");
        }
    }

    private void LoadDeal()
    {
        mCurrentItem = null;
        pState = WidgetState.DISABLED;
        ShowGear(_BuyBtn != null);
        OfferGoods.Load(_StoreData._IDs, ChooseDeal, this, ShowDeal, OnFailed);
    }

    private void OnFailed()
    {
        if (_BuyBtn == null)
        {
            // The sign is not important enough to ask the player whether to retry.
            Exit();
        }
        else
        {
            OfferRetry(LoadDeal);
        }
    }

    private ItemData? ChooseDeal(List<StoreData> stores) => stores
        .SelectMany(store => StoreFilter.Filter(store._Items, _StoreData.GetDefaultFilter()) ?? [])
        .LastOrDefault(static item => !item.IsOutdated());

    private void ShowDeal(ItemData? deal)
    {
        ShowGear(false);
        if (deal is null)
        {
            Exit();
            return;
        }
        mCurrentItem = deal;
        mDealEnd = deal.GetCurrentSale()?.mEndDate ?? DateTime.MaxValue;
        pState = WidgetState.INTERACTIVE;
        SetText(_NameWidget, deal.ItemName);
        SetText(_DescriptionWidget, deal.Description);
        if (_BuyBtn != null)
        {
            OfferGoods.ShowPrice(deal, _BuyBtn, _OriginalPrice, discount: null, _CashCurrencyIcon, _GameCurrencyIcon);
        }
        if (_IconWidget != null)
        {
            new StoreItemData(deal, mCurrentStoreID) { pWidget = _IconWidget }.LoadResource();
        }
        _DailyDealsMenu.SetDeal(deal, mCurrentStoreID);
        UpdateSoldState();
    }

    /// <summary>Shows whether the player has already bought the deal.</summary>
    private void UpdateSoldState()
    {
        bool isSold = !CanBuyDailyDeal();
        SetVisible(_SoldWidget, isSold);
        if (isSold)
        {
            SetVisible(_DailyDealsMenu._TxtDiscount, visible: false);
        }
        if (_BuyBtn != null)
        {
            _BuyBtn.Get<Selectable>()!.LooksDisabled = isSold;
        }
    }
}
