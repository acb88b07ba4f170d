using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>What a user owns, as the server sends it.</summary>
[XmlRoot("CI")]
public partial class CommonInventoryData
{
    [XmlElement("uid")]
    public Guid UserID;

    [XmlElement("i")]
    public UserItemData[] Item = [];
}

/// <summary>What the signed-in user owns.</summary>
public partial class CommonInventoryData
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

    public static List<UserItemData>? GetItems(int categoryId) =>
        Entries.FindAll(entry => entry.Item.HasCategory(categoryId)) is { Count: > 0 } found ? found : null;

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

    /// <summary>The entries with items of these numbers, in the order in which the user got them.</summary>
    public static List<UserItemData> FindItems(IReadOnlySet<int> itemIds) => Entries.FindAll(entry => itemIds.Contains(entry.Item.ItemID));
}
