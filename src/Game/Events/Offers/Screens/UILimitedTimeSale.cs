using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Entry for one offer in the list of running offers.</summary>
public class UILimitedTimeSale : UIWidget
{
    public UILimitedTimeSaleMenu _LimitedTimeSaleMenu;
    public UIWidget _TitleWidget;
    public UIWidget? _OriginalPrice;
    public UIWidget? _DiscountValue;
    public UIWidget? _Timer;
    public UIButton _BuyBtn;
    public UIButton _InfoBtn;
    public UIWidget? _CashCurrencyIcon;
    public UIWidget? _GameCurrencyIcon;
    public UIWidget? _LoadingGear;

    private DateTime mOfferEndTime;
    private string mTimeShown = "";

    /// <summary>Raised in every frame after the offer has ended, until the entry is removed. Also raised if the store doesn't sell the item.</summary>
    public event Action<UILimitedTimeSale>? OnOfferTimeExpired;

    public PromoPackage pPackage => (PromoPackage)pData!;

    /// <summary>Null until it is loaded from the store.</summary>
    public ItemData? pCurrentItem { get; private set; }

    public int pCurrentStoreID => pPackage.StoreID;

    /// <param name="onGivenUp">Called if the store can't be loaded and the player doesn't want to retry.</param>
    public void Init(Action onGivenUp)
    {
        mOfferEndTime = pPackage.GetOfferEndTime();
        _TitleWidget.pText = pPackage.Title.GetLocalizedString();
        _BuyBtn.pVisible = false;
        SetVisible(_OriginalPrice, false);
        SetVisible(_DiscountValue, false);
        SetVisible(_LoadingGear, true);
        OfferGoods.Load(pPackage, this, OnItemFromStoreLoaded, onFailed: () => OfferGoods.OfferRetry(this, () => Init(onGivenUp), onGivenUp));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ServerTime.pCurrentTime >= mOfferEndTime)
        {
            OnOfferTimeExpired?.Invoke(this);
            return;
        }
        if (OfferGoods.ShowTimeLeft(_Timer, mOfferEndTime, ref mTimeShown))
        {
            ShowPrice();
        }
    }

    private void OnItemFromStoreLoaded(ItemData? item)
    {
        SetVisible(_LoadingGear, false);
        if (item is null)
        {
            VlxDebug.LogError($"Store {pCurrentStoreID} doesn't sell the offer {pPackage.ItemID}.");
            mOfferEndTime = DateTime.MinValue;
            return;
        }
        pCurrentItem = item;
        _BuyBtn.pVisible = true;
        ShowPrice();
        _LimitedTimeSaleMenu.ShowContents(item, pCurrentStoreID);
    }

    /// <summary>Updates the price, because sales can begin and end while the list is open.</summary>
    private void ShowPrice()
    {
        if (pCurrentItem is { } item)
        {
            OfferGoods.ShowPrice(item, _BuyBtn, _OriginalPrice, _DiscountValue, _CashCurrencyIcon, _GameCurrencyIcon);
        }
    }
}
