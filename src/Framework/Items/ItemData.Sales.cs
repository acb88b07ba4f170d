using System.Xml.Serialization;
using Veltrix.Store;

namespace Veltrix.Items;

// The item's price. The server uses the same rules, with its own clock.
public partial class ItemData
{
    private bool mSetSaleCheat;

    /// <summary>The sales that the stores have added, including past and future ones.</summary>
    [XmlIgnore]
    public List<ItemsInStoreDataSale>? SaleList { get; private set; }

    /// <summary>How popular the item is in its store: the higher, the more popular; -1 if it is not one of the store's popular items.</summary>
    [XmlIgnore]
    public int PopularRank { get; set; } = -1;

    public bool pIsPopular => PopularRank > 0;

    public string pSaleIcon => GetCurrentSale()?.mIcon ?? "";

    /// <summary>The price in coins.</summary>
    public int FinalCost => ApplyDiscount(Cost, GetCurrentSale());

    /// <summary>The price in gems.</summary>
    public int FinalCashCost => ApplyDiscount(CashCost, GetCurrentSale());

    /// <summary>Adds a sale, unless it was added before. Once a developer has added a sale, only such sales are accepted.</summary>
    public void AddSale(ItemsInStoreDataSale? isale, bool isCheat = false)
    {
        if (isale is null || (mSetSaleCheat && !isCheat))
        {
            return;
        }
        mSetSaleCheat = isCheat;
        SaleList ??= [];
        if (isCheat || !SaleList.Exists(sale => sale.PriceChangeId == isale.PriceChangeId))
        {
            SaleList.Add(isale);
        }
    }

    public bool IsOnSale() => GetCurrentSale() is not null;

    /// <summary>Returns all current sales combined, or null if there are none.</summary>
    public ItemSale? GetCurrentSale() => SaleList is { Count: > 0 } ? GetCurrentSale(ServerTime.pCurrentTime) : null;

    public ItemSale? GetCurrentSale(DateTime now)
    {
        ItemSale? current = null;
        foreach (ItemsInStoreDataSale sale in SaleList ?? [])
        {
            if (!sale.IsOutdated(now))
            {
                current ??= new ItemSale();
                current.mModifier = Math.Min(1f, current.mModifier * (1f - sale.Modifier));
                current.mIcon = sale.Icon;
                current.LimitEndDate(sale.EndDate);
            }
        }
        current?.LimitEndDate(GetAvailability(now)?.EndDate);
        return current;
    }

    /// <summary>The price in the currency with which the item is bought.</summary>
    public int GetFinalCost() => IsBoughtWithGems() ? FinalCashCost : FinalCost;

    public int GetFinalCost(DateTime now) => ApplyDiscount(IsBoughtWithGems() ? CashCost : Cost, GetCurrentSale(now));

    /// <summary>One of <see cref="ItemPurchaseType"/>.</summary>
    public int GetPurchaseType() => IsBoughtWithGems() ? ItemPurchaseType.CashCurrency : ItemPurchaseType.GameCurrency;

    public bool IsFree() => GetFinalCost() < 1;

    private static int ApplyDiscount(int cost, ItemSale? sale) =>
        sale is null ? cost : (int)MathF.Round(sale.mModifier * cost, MidpointRounding.AwayFromZero);

    private bool IsBoughtWithGems() => CashCost >= 1;

    /// <summary>Several sales combined.</summary>
    public class ItemSale
    {
        /// <summary>Factor by which the price is multiplied, from 0 to 1.</summary>
        public float mModifier = 1f;

        public DateTime mEndDate = DateTime.MaxValue;
        public string mIcon = "";

        internal void LimitEndDate(DateTime? date) => mEndDate = date < mEndDate ? date.Value : mEndDate;
    }
}
