/*
 * Keeps the user's items in one static in-memory list. AddItem is the one place that creates
 * entries, and it merges by item id, so FindItem can stop at the first match. GetCharacters also
 * writes: while no character is in the list, it grants one card of each. Reset therefore makes the
 * next GetCharacters call grant them anew.
 */
using System.Linq;
using Brindlemoor.GameFlow;

namespace Brindlemoor.Items;

/// <summary>What the signed-in user owns. A new player owns one card of each hero.</summary>
public static class CommonInventoryData
{
    private static readonly List<UserItemData> Entries = [];

    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset() => Entries.Clear();

    /// <summary>Forgets the changes that wait to be sent.</summary>
    public static void ClearSaveCache()
    {
    }

    /// <summary>
    /// Returns null instead of an empty list when nothing matches, so callers must check before
    /// looping.
    /// </summary>
    public static List<UserItemData>? GetItems(int categoryId) =>
        Entries.FindAll(entry => entry.Item.CategoryID == categoryId) is { Count: > 0 } found ? found : null;

    public static UserItemData? FindItem(int itemId) => Entries.Find(entry => entry.Item.ItemID == itemId);

    public static void AddItem(int itemId, int quantity)
    {
        if (FindItem(itemId) is { } entry)
        {
            entry.Quantity += quantity;
        }
        else
        {
            Entries.Add(new UserItemData { Quantity = quantity, Item = new ItemData { ItemID = itemId } });
        }
    }

    public static bool RemoveItem(int itemId, int quantity)
    {
        UserItemData? entry = FindItem(itemId);
        // All or nothing: with 5 owned, a request for 7 returns false and leaves 5.
        if (entry is null || entry.Quantity < quantity)
        {
            return false;
        }
        entry.Quantity -= quantity;
        // Drops a used-up entry, so that FindItem returns null for it and not an entry with
        // quantity 0.
        if (entry.Quantity == 0)
        {
            Entries.Remove(entry);
        }
        return true;
    }

    /// <summary>The characters among the items.</summary>
    public static List<UserItemData> GetCharacters()
    {
        if (DataManager.pInstance == null || DataManager.pInstance._CharacterStatData == null)
        {
            return [];
        }
        // The set merges rows that share an item id, so each id is granted once.
        HashSet<int> characters = [.. DataManager.pInstance._CharacterStatData.dataArray.Where(row => row is { _ItemID: > 0, _EnableCodex: true }).Select(row => row._ItemID)];
        if (!Entries.Exists(entry => characters.Contains(entry.Item.ItemID)))
        {
            foreach (int id in characters)
            {
                AddItem(id, 1);
            }
        }
        return Entries.FindAll(entry => characters.Contains(entry.Item.ItemID));
    }
}
