using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>
/// The cards of the game's stores, with prices and sales. What a card shows is told by the names of its widgets; the store
/// of summons has a card for each of its two kinds.
/// </summary>
public class UIStoreCategoryItemsMenuBrm : UIStoreCategoryItemsMenu
{
    public LocaleString _PremiumSummonText = new("Premium Summons");
    public LocaleString _RegularSummonText = new("Regular Summons");
    public LocaleString _LootboxDropRateText = new("Lootbox Drop Rate");
    public UIWidget? _TitleWidget;
    public UIWidget? _PremiumSummonTemplate;
    public UIWidget? _RegularSummonTemplate;

    private const string PREMIUM = "Premium";
    private const string DROP_RATE = "DropRateText";
    private const int STARS = 5;

    private StoreMenuItemData? mSummonCategory;
    private float mSinceUpdate;

    /// <summary>Shows what one or more of an item cost below a widget: the price, and the coin or the gem beside it.</summary>
    public static void ShowPrice(UIWidget widget, ItemData item, int count = 1)
    {
        bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        SetVisible(widget.FindWidget("IcoGem"), isGems);
        SetVisible(widget.FindWidget("IcoCurrency"), !isGems);
        SetText(widget.FindWidget("TxtPrice"), GameUtilities.FormatNumber(count * item.GetFinalCost()));
    }

    /// <summary>Takes the card for a kind of summons.</summary>
    public void UpdateTemplateItem(StoreMenuItemData? inCategory)
    {
        mSummonCategory = inCategory;
        bool isPremium = inCategory?._Name == PREMIUM;
        SetText(_TitleWidget, (isPremium ? _PremiumSummonText : _RegularSummonText).GetLocalizedString());
        _Template = isPremium ? _PremiumSummonTemplate : _RegularSummonTemplate;
    }

    /// <summary>Sales begin and end while the player browses.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        mSinceUpdate += Runtime.Current.Time.Delta;
        if (mSinceUpdate < 1f)
        {
            return;
        }
        mSinceUpdate = 0f;
        foreach (UIWidget card in pChildWidgets)
        {
            if (card.pData is StoreItemData { _ItemData.SaleList.Count: > 0 } data)
            {
                ShowOffer(card, data);
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget.Name != DROP_RATE)
        {
            base.OnClick(widget, eventData);
        }
        else if (widget.pData is StoreItemData item && item._ItemData.IsPrizeItem())
        {
            UIDropRateInfoDB.Show(item._ItemData);
        }
    }

    protected override UIWidget? CreateWidget(StoreItemData storeItemData)
    {
        UIWidget? card = base.CreateWidget(storeItemData);
        if (card == null)
        {
            return null;
        }
        ItemData item = storeItemData._ItemData;
        SetText(card.FindWidget("Description"), item.Description);
        UIWidget? buy = card.FindWidget("BuyBtn");
        if (buy != null)
        {
            buy.pData = storeItemData;
        }
        ShowOffer(card, storeItemData);
        UIWidget? rates = card.FindWidget(DROP_RATE);
        if (rates != null)
        {
            rates.pData = storeItemData;
            rates.pText = _LootboxDropRateText.GetLocalizedString();
            rates.pVisible = item.IsPrizeItem();
        }
        int coins = item.GetAttribute("CoinRedemptionValue", 0);
        SetVisible(card.FindWidget("Amount"), coins > 0);
        SetText(card.FindWidget("Amount"), GameUtilities.FormatNumber(coins));
        if (mSummonCategory?._Name == PREMIUM)
        {
            ShowRating(card, item.GetAttribute("Rating", 0f));
        }
        return card;
    }

    private static void ShowOffer(UIWidget card, StoreItemData data)
    {
        if (data.PurchaseStoreType == StoreMenuItemData.StoreType.GameStore)
        {
            ShowPrice(card, data._ItemData);
        }
        ItemData.ItemSale? sale = data._ItemData.GetCurrentSale();
        UIWidget? badge = card.FindWidget("Sale");
        SetVisible(badge, sale is { mModifier: < 1f });
        SetText(badge, string.Create(CultureInfo.InvariantCulture, $"-{MathF.Round((1f - (sale?.mModifier ?? 1f)) * 100f)}%"));
        UIWidget? timer = card.FindWidget("ExtraChanceTimer");
        DateTime end = sale?.mEndDate ?? DateTime.MaxValue;
        SetVisible(timer, end != DateTime.MaxValue);
        SetText(timer, ServerTime.GetTimeLeft(end));
    }

    private static void ShowRating(UIWidget card, float rating)
    {
        for (int i = 1; i <= STARS; i++)
        {
            UIWidget? star = card.FindWidget($"Star_{i}");
            if (star != null && star._Background != null)
            {
                star._Background.FillAmount = Math.Clamp(rating - (i - 1), 0f, 1f);
            }
        }
    }
}
