using System.Linq;

namespace Veltrix.Items;

// What is owned now, by category. An entry stands in the list of each of its item's categories.
public partial class CommonInventoryData
{
    /// <summary>Names any category in a search; items without categories are listed under it.</summary>
    public const int NO_CATEGORY = -1;

    /// <summary>The id of an entry that the server has not confirmed.</summary>
    public const int NO_ID = -1;

    private OrderedDictionary<int, List<UserItemData>> mInventory = [];

    private int mArrivals;

    /// <summary>Grows with all that comes, for those who look for newcomers.</summary>
    public int pArrivals => mArrivals;

    /// <summary>Asked for as long as the game runs, so it makes nothing.</summary>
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

    /// <summary>Gives the entry's place in a list, and the list; -1 without one.</summary>
    public int FindItem(int itemID, out List<UserItemData>? list) => Find(entry => entry.Item.ItemID == itemID, out list);

    public int FindItem(int itemID, int categoryID, out List<UserItemData>? list)
    {
        if (categoryID == NO_CATEGORY)
        {
            return FindItem(itemID, out list);
        }
        int at = mInventory.TryGetValue(categoryID, out list) ? list.FindIndex(entry => entry.Item.ItemID == itemID) : -1;
        list = at < 0 ? null : list;
        return at;
    }

    /// <summary>Whether so many units of an entry are here, and the server knows it.</summary>
    public bool Holds(UserItemData entry, int quantity) => entry.UserInventoryID > 0 && entry.Quantity >= quantity && FindItemByUserInventoryID(entry.UserInventoryID) == entry;

    public UserItemData? FindItemByUserInventoryID(int userInventoryID) => Find(entry => entry.UserInventoryID == userInventoryID);

    public int FindItemByUserInventoryID(int userInventoryID, out List<UserItemData>? list) => Find(entry => entry.UserInventoryID == userInventoryID, out list);

    public int FindItemIndex(int itemID, int categoryID = NO_CATEGORY) => FindItem(itemID, categoryID, out _);

    /// <summary>The entries of a category; none when there never was any, and an empty list when the last one has gone.</summary>
    public UserItemData[]? GetItems(int category) => mInventory.TryGetValue(category, out List<UserItemData>? list) ? [.. list] : null;

    /// <summary>The entries of several categories; one that is in two of them comes twice.</summary>
    public UserItemData[]? GetItems(int[]? categoryList) => categoryList is null or [] ? null : [.. categoryList.SelectMany(category => GetItems(category) ?? [])];

    public int GetQuantity(int itemID) => FindItem(itemID)?.Quantity ?? 0;

    public bool HasCategory(int itemID, int categoryID) => FindItem(itemID)?.Item.HasCategory(categoryID) ?? false;

    public ItemDataCategory[]? GetCategory(int itemID) => FindItem(itemID)?.Item.Category;

    public string GetIcon(int itemID) => FindItem(itemID)?.Item.IconName ?? "";

    /// <summary>The owned item of a category that has the first of some models.</summary>
    public ItemData? GetItemDataFromGeometry(string[]? geometries, int categoryID) =>
        geometries is [var model, ..] ? FindDefinition(categoryID, item => HasModel(item, model)) : null;

    /// <summary>The owned item of a category that has the first of some models and the first of some textures.</summary>
    public ItemData? GetItemDataFromGeometryAndTexture(string[]? geometries, string[]? textures, int categoryID) =>
        geometries is [var model, ..] && textures is [var look, ..]
            ? FindDefinition(categoryID, item => HasModel(item, model) && Array.Exists(item.Texture ?? [], texture => texture.TextureName.Contains(look, StringComparison.Ordinal)))
            : null;

    /// <summary>Empties the inventory here; the server doesn't hear of it.</summary>
    public void Clear() => mInventory = [];

    private static bool HasModel(ItemData item, string model) =>
        item.AssetName.Contains(model, StringComparison.Ordinal) || (item.Geometry2?.Contains(model, StringComparison.Ordinal) ?? false);

    private ItemData? FindDefinition(int categoryID, Predicate<ItemData> isWanted) =>
        mInventory.GetValueOrDefault(categoryID)?.Find(entry => isWanted(entry.Item))?.Item;

    private UserItemData? Find(Predicate<UserItemData> isWanted) => Find(isWanted, out List<UserItemData>? list) is >= 0 and var at ? list![at] : null;

    private int Find(Predicate<UserItemData> isWanted, out List<UserItemData>? list)
    {
        foreach (List<UserItemData> candidate in mInventory.Values)
        {
            int at = candidate.FindIndex(isWanted);
            if (at >= 0)
            {
                list = candidate;
                return at;
            }
        }
        list = null;
        return -1;
    }

    private void File(UserItemData entry)
    {
        mArrivals++;
        foreach (int category in CategoriesOf(entry))
        {
            if (!mInventory.TryGetValue(category, out List<UserItemData>? list))
            {
                list = [];
                mInventory.Add(category, list);
            }
            list.Add(entry);
        }
    }

    private void Unfile(UserItemData entry)
    {
        foreach (int category in CategoriesOf(entry))
        {
            mInventory.GetValueOrDefault(category)?.Remove(entry);
        }
    }

    private static IEnumerable<int> CategoriesOf(UserItemData entry) => entry.Item.Category?.Select(static category => category.CategoryId) ?? [NO_CATEGORY];
}
