namespace Veltrix.Items;

/// <summary>What an item is.</summary>
public class ItemData
{
    private static readonly Dictionary<int, ItemData> Cache = [];

    public int ItemID;
    public int CategoryID;

    /// <summary>The items that come out when this one is opened.</summary>
    public List<int> Prizes = [];

    /// <summary>What else is known of the item, such as what it turns into.</summary>
    public ItemAttribute[]? Attribute;

    public static bool IsCached(int itemId) => Cache.ContainsKey(itemId);

    public static void AddToCache(ItemData item) => Cache[item.ItemID] = item;

    public bool IsPrizeItem() => Prizes.Count > 0;

    public List<int> GetPrizes() => Prizes;

    public bool HasAttribute(string attribute) => Find(attribute) is not null;

    public string GetAttribute(string attribute, string defaultValue) => Find(attribute)?.Value ?? defaultValue;

    private ItemAttribute? Find(string attribute) => Array.Find(Attribute ?? [], entry => entry.Key == attribute);
}

/// <summary>A named text of an item.</summary>
public class ItemAttribute
{
    public string Key = "";
    public string Value = "";
}

/// <summary>An answer with items.</summary>
public class ArrayOfItemData
{
    public ItemData[] Items = [];
}

/// <summary>Asks what items are. Until the shop's list is served, an item is known by its number only.</summary>
public static class ItemService
{
    private const string GET_ITEMS = "GetItems";

    public static void GetItems(int productGroupId, List<int> itemIds, ServiceEventHandler callback, object? userData)
    {
        var answer = new ArrayOfItemData { Items = [.. itemIds.ConvertAll(id => new ItemData { ItemID = id })] };
        callback(GET_ITEMS, ServiceEvent.COMPLETE, 1f, answer, userData);
    }
}
