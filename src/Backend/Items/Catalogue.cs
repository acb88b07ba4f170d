using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Items;

/// <summary>What there is to own and to buy, and for how much.</summary>
internal sealed class Catalogue
{
    /// <summary>Who sees a price has so long to confirm it after the sale has ended.</summary>
    private static readonly TimeSpan saleGrace = TimeSpan.FromMinutes(1);

    private static readonly ItemRule noRule = new();

    private readonly Lazy<CatalogueTables> tables;

    /// <summary>Reads the tables beside the start of the services; who asks earlier waits.</summary>
    public Catalogue(BackendOptions options)
    {
        tables = new Lazy<CatalogueTables>(() => new CatalogueTables(options));
        // A failure comes up again where the tables are asked for.
        Task.Run(() => tables.Value);
    }

    /// <summary>The highest level that a character can reach.</summary>
    public int MostLevel => tables.Value.MostLevel;

    public ItemData? Find(int itemId) => tables.Value.Items.GetValueOrDefault(itemId);

    public ItemRule RuleOf(int itemId) => tables.Value.Rules.GetValueOrDefault(itemId) ?? noRule;

    /// <summary>A store with all that it sells, its sales of now and the next ones; an unknown store is empty.</summary>
    public ItemsInStoreData FindStore(int storeId, DateTime now)
    {
        ItemsInStoreData? store = Array.Find(tables.Value.Stores, store => store.ID == storeId);
        return new ItemsInStoreData
        {
            ID = storeId,
            StoreName = store?.StoreName,
            Description = store?.Description,
            Items = [.. (store?.Items ?? []).Select(entry => Find(entry.ItemID)).OfType<ItemData>()],
            SalesAtStore = [.. SalesAt(storeId, now)],
            PopularItems = store?.PopularItems,
        };
    }

    /// <summary>
    /// What an item costs now, in the currency of its own. The game also buys from stores other than the one it names; that
    /// one comes first, as its sales are what the player saw. None when nobody sells the item, or not now.
    /// </summary>
    public int? FindPrice(ItemData item, int storeId, DateTime now)
    {
        ItemsInStoreData? seller = tables.Value.Stores.Where(Sells).MaxBy(store => store.ID == storeId);
        if (seller is null || (item.Availability is not null && item.GetAvailability(now) is null))
        {
            return null;
        }
        var offer = new ItemData { Cost = item.Cost, CashCost = item.CashCost };
        foreach (ItemsInStoreDataSale sale in SalesAt(seller.ID ?? 0, now - saleGrace).Where(sale => Concerns(sale, item)))
        {
            offer.AddSale(sale);
        }
        return Math.Min(offer.GetFinalCost(now), offer.GetFinalCost(now - saleGrace));

        bool Sells(ItemsInStoreData store) => Array.Exists(store.Items ?? [], entry => entry.ItemID == item.ItemID);
    }

    private static bool Concerns(ItemsInStoreDataSale sale, ItemData item) =>
        Array.IndexOf(sale.ItemIDs ?? [], item.ItemID) >= 0 || Array.Exists(item.Category ?? [], category => sale.HasCategory(category.CategoryId));

    private IEnumerable<ItemsInStoreDataSale> SalesAt(int storeId, DateTime now) =>
        tables.Value.Sales.Where(sale => sale.StoreID == storeId).SelectMany(sale => sale.At(now));
}
