/*
 * Sets up the ledger first, creating its tables and then storing the item uses read from the
 * options, and afterwards registers the store, inventory, wallet and trade methods on the same
 * routes.
 */
using Backend.Services;
using Backend.State;

namespace Backend.Items;

/// <summary>Adds all web methods for items and money.</summary>
internal sealed class ItemModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        Ledger.CreateTables(routes.State);
        Ledger.SetItemUses(routes.State, CatalogueTables.ReadUses(routes.Options));
        new StoreMethods(routes.Catalogue).AddTo(routes);
        new InventoryMethods(routes.Catalogue, routes.Options).AddTo(routes);
        new WalletMethods(routes.Options).AddTo(routes);
        new TradeMethods(routes.Catalogue, routes.Options.Random).AddTo(routes);
    }
}
