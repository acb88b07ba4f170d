using Backend.Services;
using Backend.State;

namespace Backend.Items;

/// <summary>Brings all that has to do with items and money.</summary>
internal sealed class ItemModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        Ledger.Prepare(routes.State);
        Ledger.Learn(routes.State, CatalogueTables.ReadUses(routes.Options));
        var catalogue = new Catalogue(routes.Options);
        new StoreMethods(catalogue).AddTo(routes);
        new InventoryMethods(catalogue, routes.Options).AddTo(routes);
        new WalletMethods(routes.Options).AddTo(routes);
        new TradeMethods(catalogue, routes.Options.Random).AddTo(routes);
    }
}
