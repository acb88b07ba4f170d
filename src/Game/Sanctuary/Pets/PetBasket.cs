using System.Linq;
using Veltrix.Pet;
using Veltrix.Store;

namespace Brindlemoor.Sanctuary;

/// <summary>What a pet can be given: what the player owns, and what the pets' store sells.</summary>
internal sealed class PetBasket
{
    public const int STORE = 93, FOOD = 383, TOYS = 381;

    private const string TOY = "Toy";

    private ItemData[] mSold = [];

    /// <summary>Asks for what is sold. Until that has come, and if it doesn't, there is what the player owns.</summary>
    public void Load(Action whenLoaded) => ItemStoreDataLoader.Load(
        STORE,
        store =>
        {
            mSold = store?._Items ?? [];
            whenLoaded();
        },
        ItemStoreDataLoader.ANY_AGE);

    /// <summary>How many the pet can still be given; what it has eaten lately may not have left the inventory yet.</summary>
    public static int Count(ItemData item) =>
        CommonInventoryData.pIsReady ? Math.Max(0, CommonInventoryData.pInstance.GetQuantity(item.ItemID) - RaisedPetData.CountPromised(item.ItemID)) : 0;

    /// <summary>All of a category, what the player owns first.</summary>
    public ItemData[] Find(int category)
    {
        IEnumerable<ItemData> owned = CommonInventoryData.pIsReady ? (CommonInventoryData.pInstance.GetItems(category) ?? []).Select(static entry => entry.Item) : [];
        return [.. owned.Concat(mSold.Where(item => item.HasCategory(category))).DistinctBy(static item => item.ItemID)];
    }

    public ItemData? FindToy(PetToyType toy) => Array.Find(Find(TOYS), item => item.GetAttribute(TOY, "") == toy.ToString());
}
