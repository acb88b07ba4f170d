using System.Linq;
using Veltrix.Pet;
using Veltrix.Store;

namespace Brindlemoor.Sanctuary;

/// <summary>The items for a pet: those that the player owns, and those that the pets' store sells.</summary>
internal sealed class PetItems
{
    public const int STORE = 93, FOOD = 383, TOYS = 381;

    private const string TOY = "Toy";

    private ItemData[] mStoreItems = [];

    /// <summary>Whether the last load of the store has failed; false while it is loading.</summary>
    public bool pIsStoreMissing { get; private set; }

    /// <summary>Loads the items that the store sells. Until then, or if that fails, only the player's own items are available.</summary>
    public void Load(Action onLoaded)
    {
        pIsStoreMissing = false;
        ItemStoreDataLoader.Load(
            STORE,
            store =>
            {
                mStoreItems = store?._Items ?? [];
                pIsStoreMissing = store is null;
                onLoaded();
            },
            ItemStoreDataLoader.ANY_AGE);
    }

    /// <summary>Returns how many units the player has left, without those that the pet has just eaten and that are still in the inventory.</summary>
    public static int Count(ItemData item) =>
        CommonInventoryData.pIsReady ? Math.Max(0, CommonInventoryData.pInstance.GetQuantity(item.ItemID) - RaisedPetData.CountReservedItems(item.ItemID)) : 0;

    /// <summary>Returns all items of a category, the player's own first.</summary>
    public ItemData[] Find(int category)
    {
        IEnumerable<ItemData> owned = CommonInventoryData.pIsReady
            ? (CommonInventoryData.pInstance.GetItems(category) ?? []).Select(static entry => entry.Item)
            : [];
        return [.. owned.Concat(mStoreItems.Where(item => item.HasCategory(category))).DistinctBy(static item => item.ItemID)];
    }

    public ItemData? FindToy(PetToyType toy) => Array.Find(Find(TOYS), item => item.GetAttribute(TOY, "") == toy.ToString());
}
