using System.Linq;

namespace Veltrix.Items;

// The owned entries by category. An entry is in the list of each of its item's categories.
public partial class CommonInventoryData
{
    /// <summary>Means any category in a search; items without categories are listed under it.</summary>
    public const int NO_CATEGORY = -1;

    /// <summary>The id of an entry that the server has not confirmed.</summary>
    public const int NO_ID = -1;

    private OrderedDictionary<int, List<UserItemData>> mInventory = [];

    private int mAddedCount;

    /// <summary>Increases whenever units are added, so that callers can look for new entries.</summary>
    public int pAddedCount => mAddedCount;

    /// <summary>Returns an item's first entry, or null. Called all the time, so it allocates no memory.</summary>
    public UserItemData? FindItem(int itemID)
    {
        foreach ((_, List<UserItemData> list) in mInventory)
        {
            foreach (UserItemData entry in list)
            {
                if (entry.Item.ItemID == itemID)
                {
                    return entry;
                }
            }
        }
        return null;
    }

    /// <summary>Returns the index of an item's first entry, and the list that contains it; -1 and null if there is none.</summary>
    public int FindItem(int itemID, out List<UserItemData>? list) => Find(entry => entry.Item.ItemID == itemID, out list);

    public int FindItem(int itemID, int categoryID, out List<UserItemData>? list)
    {
        if (categoryID == NO_CATEGORY)
        {
            return FindItem(itemID, out list);
        }
        int index = mInventory.TryGetValue(categoryID, out list) ? list.FindIndex(entry => entry.Item.ItemID == itemID) : -1;
        list = index < 0 ? null : list;
        return index;
    }

    /// <summary>Whether the inventory has this many units of an entry, and the server has confirmed the entry.</summary>
    public bool Contains(UserItemData entry, int quantity) =>
        entry.UserInventoryID > 0 && entry.Quantity >= quantity && FindItemByUserInventoryID(entry.UserInventoryID) == entry;

    public UserItemData? FindItemByUserInventoryID(int userInventoryID) => Find(entry => entry.UserInventoryID == userInventoryID);

    public int FindItemByUserInventoryID(int userInventoryID, out List<UserItemData>? list) =>
        Find(entry => entry.UserInventoryID == userInventoryID, out list);

    public int FindItemIndex(int itemID, int categoryID = NO_CATEGORY) => FindItem(itemID, categoryID, out _);

    /// <summary>Returns the entries of a category; null if there never were any, and an empty array if all were removed.</summary>
    public UserItemData[]? GetItems(int category) => mInventory.TryGetValue(category, out List<UserItemData>? list) ? [.. list] : null;

    /// <summary>Returns the entries of several categories; an entry in two of them is listed twice.</summary>
    public UserItemData[]? GetItems(int[]? categoryList) =>
        categoryList is null or [] ? null : [.. categoryList.SelectMany(category => GetItems(category) ?? [])];

    public int GetQuantity(int itemID) => FindItem(itemID)?.Quantity ?? 0;

    public bool HasCategory(int itemID, int categoryID) => FindItem(itemID)?.Item.HasCategory(categoryID) ?? false;

    public ItemDataCategory[]? GetCategory(int itemID) => FindItem(itemID)?.Item.Category;

    public string GetIcon(int itemID) => FindItem(itemID)?.Item.IconName ?? "";

    /// <summary>Returns an owned item of the category that has the first of these models.</summary>
    public ItemData? GetItemDataFromGeometry(string[]? geometries, int categoryID) =>
        geometries is [var model, ..] ? FindDefinition(categoryID, item => HasModel(item, model)) : null;

    /// <summary>Returns an owned item of the category that has the first of these models and the first of these textures.</summary>
    public ItemData? GetItemDataFromGeometryAndTexture(string[]? geometries, string[]? textures, int categoryID) =>
        geometries is [var model, ..] && textures is [var textureName, ..]
            ? FindDefinition(categoryID, item =>
                HasModel(item, model) && Array.Exists(item.Texture ?? [], texture => texture.TextureName.Contains(textureName, StringComparison.Ordinal)))
            : null;

    /// <summary>Empties the inventory on this device only.</summary>
    public void Clear() => mInventory = [];

    private static bool HasModel(ItemData item, string model) =>
        item.AssetName.Contains(model, StringComparison.Ordinal) || (item.Geometry2?.Contains(model, StringComparison.Ordinal) ?? false);

    private ItemData? FindDefinition(int categoryID, Predicate<ItemData> isMatch) =>
        mInventory.GetValueOrDefault(categoryID)?.Find(entry => isMatch(entry.Item))?.Item;

    private UserItemData? Find(Predicate<UserItemData> isMatch) => Find(isMatch, out List<UserItemData>? list) is >= 0 and var index ? list![index] : null;

    private int Find(Predicate<UserItemData> isMatch, out List<UserItemData>? list)
    {
        foreach (List<UserItemData> candidate in mInventory.Values)
        {
            int index = candidate.FindIndex(isMatch);
            if (index >= 0)
            {
                list = candidate;
                return index;
            }
        }
        list = null;
        return -1;
    }

    private void AddToCategories(UserItemData entry)
    {
        mAddedCount++;
        foreach (int category in GetCategories(entry))
        {
            if (!mInventory.TryGetValue(category, out List<UserItemData>? list))
            {
                list = [];
                mInventory.Add(category, list);
            }
            list.Add(entry);
        }
    }

    private void RemoveFromCategories(UserItemData entry)
    {
        foreach (int category in GetCategories(entry))
        {
            mInventory.GetValueOrDefault(category)?.Remove(entry);
        }
    }

    private static IEnumerable<int> GetCategories(UserItemData entry) => entry.Item.Category?.Select(static category => category.CategoryId) ?? [NO_CATEGORY];
}
