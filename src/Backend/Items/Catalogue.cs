using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Items;

/// <summary>All items and stores, with their current prices.</summary>
internal sealed class Catalogue
{
    /// <summary>How long a sale's price stays valid after the end of the sale, for players who have already seen it.</summary>
    private static readonly TimeSpan saleGracePeriod = TimeSpan.FromMinutes(1);

    private static readonly ItemRule noRule = new();

    private readonly Lazy<CatalogueTables> tables;

    /// <summary>Starts reading the tables in the background. The first access waits until they are read.</summary>
    public Catalogue(BackendOptions options)
    {
        tables = new Lazy<CatalogueTables>(() => new CatalogueTables(options));
        // An exception is thrown again at the first access to the tables.
        Task.Run(() => tables.Value);
    }

    /// <summary>The highest level that a character can reach.</summary>
    public int MaxLevel => tables.Value.MaxLevel;

    public ItemData? Find(int itemId) => tables.Value.Items.GetValueOrDefault(itemId);

    public ItemRule GetRule(int itemId) => tables.Value.Rules.GetValueOrDefault(itemId) ?? noRule;

    /// <summary>Returns a store with all its items, the current sales and the next ones. An unknown store is empty.</summary>
    public ItemsInStoreData FindStore(int storeId, DateTime now)
    {
        ItemsInStoreData? store = Array.Find(tables.Value.Stores, store => store.ID == storeId);
        return new ItemsInStoreData
        {
            ID = storeId,
            StoreName = store?.StoreName,
            Description = store?.Description,
            Items = [.. (store?.Items ?? []).Select(entry => Find(entry.ItemID)).OfType<ItemData>()],
            SalesAtStore = [.. GetSales(storeId, now)],
            PopularItems = store?.PopularItems,
        };
    }

    /// <summary>
    /// Returns an item's current price in its own currency, or null if no store sells it now. The game also buys from stores other
    /// than the one it names; the named one is preferred, because the player saw its sales.
    /// </summary>
    public int? FindPrice(ItemData item, int storeId, DateTime now)
    {
        ItemsInStoreData? seller = tables.Value.Stores.Where(Sells).MaxBy(store => store.ID == storeId);
        if (seller is null || (item.Availability is not null && item.GetAvailability(now) is null))
        {
            return null;
        }
        var offer = new ItemData { Cost = item.Cost, CashCost = item.CashCost };
        foreach (ItemsInStoreDataSale sale in GetSales(seller.ID ?? 0, now - saleGracePeriod).Where(sale => AppliesTo(sale, item)))
        {
            offer.AddSale(sale);
        }
        return Math.Min(offer.GetFinalCost(now), offer.GetFinalCost(now - saleGracePeriod));

        bool Sells(ItemsInStoreData store) => Array.Exists(store.Items ?? [], entry => entry.ItemID == item.ItemID);
    }

    private static bool AppliesTo(ItemsInStoreDataSale sale, ItemData item) =>
        Array.IndexOf(sale.ItemIDs ?? [], item.ItemID) >= 0 || Array.Exists(item.Category ?? [], category => sale.HasCategory(category.CategoryId));

    private IEnumerable<ItemsInStoreDataSale> GetSales(int storeId, DateTime now) =>
        tables.Value.Sales.Where(sale => sale.StoreID == storeId).SelectMany(sale => sale.GetSales(now));
}
