/*
 * Adds prices, sale badges, timers, drop rates and star ratings to the cards that the base menu
 * builds. CreateWidget fills a card once, while OnFrame calls ShowOffer again for items with
 * sales. For summons, UpdateTemplateItem must run before the items are loaded, because it sets the
 * template for new cards and the category that decides about ratings. ShowPrice is static and also
 * serves the pop-up that asks for a quantity.
 */
using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>
/// Menu with the item cards of the game's stores, including prices and sales. The widgets in a card are found by their names. The
/// summons store has a separate card for each of its two kinds.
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
    private long mLastSecond;

    /// <summary>Shows the price of one or more items in the children of a widget, with a coin or a gem beside it.</summary>
    public static void ShowPrice(UIWidget widget, ItemData item, int count = 1)
    {
        bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        SetVisible(widget.FindWidget("IcoGem"), isGems);
        SetVisible(widget.FindWidget("IcoCurrency"), !isGems);
        // Shows the total, not the unit price: 3 items at 250 are formatted as 750.
        SetText(widget.FindWidget("TxtPrice"), GameUtilities.FormatNumber(count * item.GetFinalCost()));
    }

    /// <summary>Chooses the card for a kind of summons.</summary>
    public void UpdateTemplateItem(StoreMenuItemData? inCategory)
    {
        mSummonCategory = inCategory;
        // A null category, as passed while another store is open, selects the regular card and
        // leaves new cards without a rating.
        bool isPremium = inCategory?._Name == PREMIUM;
        SetText(_TitleWidget, (isPremium ? _PremiumSummonText : _RegularSummonText).GetLocalizedString());
        _Template = isPremium ? _PremiumSummonTemplate : _RegularSummonTemplate;
    }

    /// <summary>Updates the offers every second, because sales begin and end while the player browses.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (!ServerTime.IsUpdateDue(ref mLastSecond))
        {
            return;
        }
        foreach (UIWidget card in pChildWidgets)
        {
            // Cards whose item has no sales in its list keep what CreateWidget showed.
            if (card.pData is StoreItemData { _ItemData.SaleList.Count: > 0 } data)
            {
                ShowOffer(card, data);
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // Clicks on the drop rate stop here, so they don't reach the base menu and select the
        // item.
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
        UIWidget? buyButton = card.FindWidget("BuyBtn");
        if (buyButton != null)
        {
            // The base OnClick reads the data of the clicked widget, so this button selects the
            // item just as the card does.
            buyButton.pData = storeItemData;
        }
        ShowOffer(card, storeItemData);
        UIWidget? dropRateButton = card.FindWidget(DROP_RATE);
        if (dropRateButton != null)
        {
            dropRateButton.pData = storeItemData;
            dropRateButton.pText = _LootboxDropRateText.GetLocalizedString();
            dropRateButton.pVisible = item.IsPrizeItem();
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
        // For other store types the price is left as the card has it.
        if (data.PurchaseStoreType == StoreMenuItemData.StoreType.GameStore)
        {
            ShowPrice(card, data._ItemData);
        }
        ItemData.ItemSale? sale = data._ItemData.GetCurrentSale();
        UIWidget? badge = card.FindWidget("Sale");
        // A modifier of 0.75 gives (1 - 0.75) * 100, so "25% Off". Without a sale, or with a
        // modifier of 1 or more, the badge is hidden.
        SetVisible(badge, sale is { mModifier: < 1f });
        SetText(badge, string.Create(CultureInfo.InvariantCulture, $"{MathF.Round((1f - (sale?.mModifier ?? 1f)) * 100f)}% Off"));
        // The maximum date stands for an offer without an end; the last argument below is then
        // false.
        DateTime end = sale?.mEndDate ?? DateTime.MaxValue;
        SetText(card.FindWidget("ExtraChanceTimer"), ServerTime.FormatTimeLeft(end), end != DateTime.MaxValue);
    }

    private static void ShowRating(UIWidget card, float rating)
    {
        for (int i = 1; i <= STARS; i++)
        {
            UIWidget? star = card.FindWidget($"Star_{i}");
            if (star != null && star._Background != null)
            {
                // Star i shows the part of the rating between i - 1 and i. A rating of 3.5 fills
                // stars 1 to 3, half of star 4 (3.5 - 3) and nothing of star 5.
                star._Background.FillAmount = Math.Clamp(rating - (i - 1), 0f, 1f);
            }
        }
    }
}
