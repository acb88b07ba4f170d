using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Items;

// Adds new units. Their entry ids come from the server, before or after the units are counted here, and the item's definition may
// have to be loaded first.
public partial class CommonInventoryData
{
    /// <summary>Entries that wait for their item's definition.</summary>
    private readonly List<UserItemData> mPendingEntries = [];

    /// <summary>Loads the quantities of entries to which the server has added units, and adds those that are not counted here yet.</summary>
    /// <param name="then">Receives whether that succeeded; if not, the inventory is reloaded until it does.</param>
    public void AddMissingUnits(IReadOnlyCollection<int> entries, Action<bool>? then = null) => CommonInventoryService.GetCommonInventoryData(
        mContainerId,
        CreateHandler(CommonInventoryService.GET_COMMON_INVENTORY, result =>
        {
            var owned = result as CommonInventoryData;
            if (owned is null || mUpdateList.Count + LoadStoredCalls().Count > 0)
            {
                // The server's quantities don't include changes that it hasn't received yet.
                Reload();
            }
            foreach (UserItemData entry in Array.FindAll(owned?.Item ?? [], entry => entries.Contains(entry.UserInventoryID)))
            {
                int missing = entry.Quantity - (FindItemByUserInventoryID(entry.UserInventoryID)?.Quantity ?? 0);
                if (missing > 0)
                {
                    ItemData.AddToCache(entry.Item);
                    AddToEntry(entry.Item.ItemID, entry.UserInventoryID, missing, static _ => { });
                }
            }
            then?.Invoke(owned is not null);
        }),
        null);

    /// <summary>Adds the missing units of all entries in a response.</summary>
    public void AddMissingUnits(CommonInventoryResponse? response, Action<bool>? then = null) =>
        AddMissingUnits(Array.ConvertAll(response?.CommonInventoryIDs ?? [], static line => line.CommonInventoryID), then);

    /// <summary>
    /// Applies the entries in a response to the inventory, and calls <paramref name="then"/> when the definitions of all their items
    /// are loaded.
    /// </summary>
    /// <param name="unitsPerLine">Units that each entry in the response adds: 1, or 0 if they are counted here already.</param>
    private void Apply(CommonInventoryResponse response, int unitsPerLine, Action? then = null)
    {
        CommonInventoryResponseItem[] lines = response.CommonInventoryIDs ?? [];
        int pendingCount = lines.Length + 1;
        foreach (CommonInventoryResponseItem line in lines)
        {
            AddToEntry(line.ItemID, line.CommonInventoryID, unitsPerLine, _ => CountDown());
        }
        CountDown();

        void CountDown()
        {
            if (--pendingCount == 0)
            {
                then?.Invoke();
            }
        }
    }

    /// <summary>Adds units to the entry with this id. A quantity of 0 only gives the id to an entry that was added here before.</summary>
    private void AddToEntry(int itemID, int id, int quantity, Action<UserItemData> then)
    {
        UserItemData? entry = id == NO_ID ? null : FindItemByUserInventoryID(id);
        entry ??= quantity == 0
            ? FindUnconfirmed(itemID) ?? mPendingEntries.Find(expected => expected.Item.ItemID == itemID && expected.UserInventoryID == NO_ID)
            : null;
        if (entry is null)
        {
            AddWhenLoaded(itemID, id, quantity, then);
            return;
        }
        entry.UserInventoryID = id;
        entry.Quantity += quantity;
        mAddedCount += quantity > 0 ? 1 : 0;
        entry.Uses = entry.Item.Uses;
        then(entry);
    }

    /// <summary>Returns an entry that the server has not confirmed yet.</summary>
    private UserItemData? FindUnconfirmed(int itemID) => Find(entry => entry.Item.ItemID == itemID && entry.UserInventoryID == NO_ID);

    /// <summary>
    /// Adds units when their item's definition is loaded. If that fails, the entry is not listed until the inventory is reloaded,
    /// which includes the definitions.
    /// </summary>
    private void AddWhenLoaded(int itemID, int id, int quantity, Action<UserItemData> then)
    {
        var entry = new UserItemData { Item = new ItemData { ItemID = itemID }, UserInventoryID = id, Quantity = quantity };
        mPendingEntries.Add(entry);
        ItemData.Load(itemID, (_, item, _) =>
        {
            mPendingEntries.Remove(entry);
            if (item is null)
            {
                Reload();
            }
            then(item is null ? entry : AddLoadedEntry(entry, item));
        });
    }

    /// <summary>Adds an entry whose definition is loaded now. Returns the entry that holds the units, which may be an existing one.</summary>
    private UserItemData AddLoadedEntry(UserItemData entry, ItemData item)
    {
        entry.Item = item;
        entry.Uses = item.Uses;
        if (item.IsCoin() || item.IsVCash())
        {
            // Coins and gems are counted in the wallet.
            return entry;
        }
        if (item.Uses >= 1)
        {
            for (int remaining = entry.Quantity; remaining > 1; remaining--)
            {
                AddToCategories(new UserItemData { Item = item, Quantity = 1, Uses = item.Uses });
            }
            // An entry on the server is a single unit, even if the response gave only its id.
            entry.Quantity = entry.UserInventoryID == NO_ID ? Math.Min(entry.Quantity, 1) : 1;
        }
        else if (FindItem(item.ItemID) is { } owned)
        {
            owned.Quantity += entry.Quantity;
            owned.UserInventoryID = entry.UserInventoryID == NO_ID ? owned.UserInventoryID : entry.UserInventoryID;
            return owned;
        }
        if (entry.Quantity > 0)
        {
            AddToCategories(entry);
        }
        return entry;
    }
}
