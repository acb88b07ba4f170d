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
        new StoreMethods(routes.Catalogue).AddTo(routes);
        new InventoryMethods(routes.Catalogue, routes.Options).AddTo(routes);
        new WalletMethods(routes.Options).AddTo(routes);
        new TradeMethods(routes.Catalogue, routes.Options.Random).AddTo(routes);
    }
}
