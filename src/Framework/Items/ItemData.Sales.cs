using System.Xml.Serialization;
using Veltrix.Store;

namespace Veltrix.Items;

// What the item costs. The server charges by the same rules, with its own clock.
public partial class ItemData
{
    private bool mSetSaleCheat;

    /// <summary>The sales that the stores have attached; those of other times are among them.</summary>
    [XmlIgnore]
    public List<ItemsInStoreDataSale>? SaleList { get; private set; }

    /// <summary>The place among what sells best in a store; -1 for none.</summary>
    [XmlIgnore]
    public int PopularRank { get; set; } = -1;

    public bool pIsPopular => PopularRank > 0;

    public string pSaleIcon => GetCurrentSale()?.mIcon ?? "";

    /// <summary>The price in coins.</summary>
    public int FinalCost => Reduce(Cost, GetCurrentSale());

    /// <summary>The price in gems.</summary>
    public int FinalCashCost => Reduce(CashCost, GetCurrentSale());

    /// <summary>Attaches a sale once. After a developer's own sale only such sales are taken.</summary>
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

    /// <summary>All current sales as one; none when there is none.</summary>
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
                current.EndBy(sale.EndDate);
            }
        }
        current?.EndBy(GetAvailability(now)?.EndDate);
        return current;
    }

    /// <summary>The price in the currency with which the item is bought.</summary>
    public int GetFinalCost() => IsBoughtWithGems() ? FinalCashCost : FinalCost;

    public int GetFinalCost(DateTime now) => Reduce(IsBoughtWithGems() ? CashCost : Cost, GetCurrentSale(now));

    /// <summary>One of <see cref="ItemPurchaseType"/>.</summary>
    public int GetPurchaseType() => IsBoughtWithGems() ? ItemPurchaseType.CashCurrency : ItemPurchaseType.GameCurrency;

    public bool IsFree() => GetFinalCost() < 1;

    private static int Reduce(int cost, ItemSale? sale) =>
        sale is null ? cost : (int)MathF.Round(sale.mModifier * cost, MidpointRounding.AwayFromZero);

    private bool IsBoughtWithGems() => CashCost >= 1;

    /// <summary>What several sales come to.</summary>
    public class ItemSale
    {
        /// <summary>The part of the price that is left.</summary>
        public float mModifier = 1f;

        public DateTime mEndDate = DateTime.MaxValue;
        public string mIcon = "";

        internal void EndBy(DateTime? date) => mEndDate = date < mEndDate ? date.Value : mEndDate;
    }
}
