/*
 * Holds the user's items in a static list that starts empty and is filled from the character table
 * by the first GetCharacters call. FindItem and RemoveItem read the same list, so they find
 * nothing before that call or after Reset.
 */
using System.Linq;
using Brindlemoor.GameFlow;

namespace Brindlemoor.Items;

/// <summary>What the signed-in user owns. Until the shops open, that is one card of each hero.</summary>
public static class CommonInventoryData
{
    private static readonly List<UserItemData> Entries = [];

    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset() => Entries.Clear();

    public static UserItemData? FindItem(int itemId) => Entries.Find(entry => entry.Item.ItemID == itemId);

    public static bool RemoveItem(int itemId, int quantity)
    {
        UserItemData? entry = FindItem(itemId);
        if (entry is null || entry.Quantity < quantity)
        {
            return false;
        }
        entry.Quantity -= quantity;
        if (entry.Quantity == 0)
        {
            Entries.Remove(entry);
        }
        return true;
    }

    public static IEnumerable<UserItemData> GetCharacters()
    {
        // An empty list counts as not yet filled. If the table isn't there yet, nothing is added
        // and a later call tries again.
        if (Entries.Count == 0 && DataManager.pInstance != null && DataManager.pInstance._CharacterStatData != null)
        {
            Entries.AddRange(DataManager.pInstance._CharacterStatData.dataArray
                .Where(row => row is { _ItemID: > 0, _EnableCodex: true })
                .Select(row => new UserItemData { Quantity = 1, Item = new ItemData { ItemID = row._ItemID } }));
        }
        // This is the live list: using up an entry with RemoveItem while looping over it makes the
        // loop throw.
        return Entries;
    }
}

/// <summary>Loads the item stores.</summary>
public static class StoreLoader
{
    public static void Reset()
    {
    }
}
