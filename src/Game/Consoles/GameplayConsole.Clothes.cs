/*
 * Finishes the "Unlock AllCustomization" command once the store data has arrived. OnStoreLoaded
 * collects the items of the customization categories and passes them to Gift.Give, which adds them
 * in batches and ends by calling ReportResult.
 */
using System.Linq;
using Brindlemoor.Creatures;
using Veltrix.Store;

namespace Brindlemoor.Consoles;

public partial class GameplayConsole
{
    private sealed partial class ProgressCommand
    {
        /// <summary>Gives the player all clothes for creatures that the stores sell.</summary>
        private void OnStoreLoaded(List<StoreData>? stores, object? userData)
        {
            // Checked here although the command checked the manager before loading, because it may
            // have changed while the stores were loading.
            if (stores is null || !CommonInventoryData.pIsReady || CustomizationManager.pInstance == null)
            {
                ReportResult(isDone: false);
                return;
            }
            int[] categories = [.. CustomizationManager.pInstance._CustomizationCategories.Select(static category => category._Id).Where(static id => id > 0)];
            IEnumerable<ItemData> clothes =
                stores.SelectMany(store => categories.SelectMany(category => StoreFilter.Filter(store._Items, new StoreFilter(category)) ?? []));
            // With no matching clothes, Give reports success at once.
            Gift.Give(
                CommonInventoryData.pInstance!,
                [.. clothes.Select(static item => new Gift(item.ItemID, 1))],
                entry => WriteLine(entry.Item.ItemName + "added"),
                ReportResult);
        }

        private void ReportResult(bool isDone) => WriteLine(isDone ? "All Customization items added" : Gift.FAILED);
    }
}
