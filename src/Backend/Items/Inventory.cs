using System.Globalization;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>An entry of an inventory.</summary>
internal sealed record InventoryEntry(int Id, int ItemId, int Quantity, int Uses);

/// <summary>The items of a user in one container. Entries of other users can't be accessed.</summary>
internal sealed class Inventory(StateStore state, Guid user, int container)
{
    private readonly string owner = user.ToString();

    /// <summary>Returns all entries with their item definitions, oldest first. Items that are no longer in the catalogue are left out.</summary>
    public CommonInventoryData Load(Catalogue catalogue)
    {
        ILookup<int, Pair> attributes = state.Query(
            $"SELECT entry, key, value, stamp FROM inventoryAttribute JOIN inventory ON id = entry WHERE user = {owner} AND container = {container}",
            static row =>
                (Entry: row.GetInt32(0), Pair: new Pair { PairKey = row.GetString(1), PairValue = row.GetString(2), UpdateDate = ReadDate(row.GetInt64(3)) }))
            .ToLookup(static row => row.Entry, static row => row.Pair);
        return new CommonInventoryData
        {
            UserID = user,
            Item = [.. from entry in GetEntries()
                       let item = catalogue.Find(entry.ItemId)
                       where item is not null
                       select new UserItemData
                       {
                           UserInventoryID = entry.Id,
                           Quantity = entry.Quantity,
                           Uses = entry.Uses,
                           Item = item,
                           UserItemAttributes = attributes.Contains(entry.Id) ? new PairData { Pairs = [.. attributes[entry.Id]] } : null,
                       }],
        };
    }

    /// <summary>Finds an entry of the user in any container.</summary>
    public InventoryEntry? Find(int entryId) =>
        Read($"SELECT id, item, quantity, uses FROM inventory WHERE id = {entryId} AND user = {owner}").FirstOrDefault();

    public int GetQuantity(int itemId) =>
        state.QueryValue<int>(
            $"SELECT coalesce(min(sum(quantity), {Ledger.MaxAmount}), 0) FROM inventory WHERE user = {owner} AND container = {container} AND item = {itemId}");

    /// <summary>Adds units of an item. Items with limited uses get an entry, and a line in the result, for each unit.</summary>
    public IReadOnlyList<GivenItem> Add(int itemId, int quantity) => Ledger.AddUnits(state, user, container, new ItemAmount(itemId, quantity));

    /// <summary>Removes units of an item, oldest entries first. Returns false if there are too few; the existing ones are removed all the same.</summary>
    public bool RemoveItem(int itemId, int quantity)
    {
        foreach (InventoryEntry entry in Read(
            $"SELECT id, item, quantity, uses FROM inventory WHERE user = {owner} AND container = {container} AND item = {itemId} ORDER BY id"))
        {
            int taken = Math.Min(quantity, entry.Quantity);
            TryRemove(entry, taken);
            quantity -= taken;
            if (quantity == 0)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Removes units from an entry. Returns false, and removes nothing, if there are too few.</summary>
    public bool TryRemove(InventoryEntry entry, int quantity)
    {
        if (quantity < entry.Quantity)
        {
            state.Execute($"UPDATE inventory SET quantity = quantity - {quantity} WHERE id = {entry.Id}");
        }
        else if (quantity == entry.Quantity)
        {
            state.Execute($"DELETE FROM inventory WHERE id = {entry.Id}");
        }
        return quantity <= entry.Quantity;
    }

    /// <summary>Uses one unit of an entry the given number of times, and removes it after its last use. Returns false if too few uses are left.</summary>
    public bool Use(InventoryEntry entry, int times)
    {
        if (times < entry.Uses)
        {
            state.Execute($"UPDATE inventory SET uses = uses - {times} WHERE id = {entry.Id}");
            return true;
        }
        // An item without a number of uses, such as a potion, can be used once.
        if (times > Math.Max(1, entry.Uses))
        {
            return false;
        }
        return TryRemove(entry, 1);
    }

    public string? GetAttribute(InventoryEntry entry, string key) =>
        state.QueryValue<string>($"SELECT value FROM inventoryAttribute WHERE entry = {entry.Id} AND key = {key}");

    /// <summary>Stores the box from which a new entry came. The first attributes that the game sets replace this.</summary>
    public void SetOrigin(int entryId, int box) =>
        state.Execute($"INSERT INTO inventoryAttribute VALUES ({entryId}, {UserItemData.DRAWN_FROM}, {box.ToString(CultureInfo.InvariantCulture)}, {0L})");

    /// <summary>Replaces all attributes of an entry.</summary>
    public void SetAttributes(InventoryEntry entry, PairData attributes)
    {
        state.Execute($"DELETE FROM inventoryAttribute WHERE entry = {entry.Id}");
        foreach (Pair pair in attributes.Pairs ?? [])
        {
            state.Execute($"INSERT OR REPLACE INTO inventoryAttribute VALUES ({entry.Id}, {pair.PairKey}, {pair.PairValue}, {pair.UpdateDate.ToBinary()})");
        }
    }

    /// <summary>Converts a stored date. A damaged one becomes the earliest date.</summary>
    private static DateTime ReadDate(long stamp)
    {
        try
        {
            return DateTime.FromBinary(stamp);
        }
        catch (ArgumentException)
        {
            return default;
        }
    }

    private List<InventoryEntry> GetEntries() =>
        Read($"SELECT id, item, quantity, uses FROM inventory WHERE user = {owner} AND container = {container} ORDER BY id");

    private List<InventoryEntry> Read(FormattableString sql) =>
        state.Query(sql, static row => new InventoryEntry(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3)));
}
