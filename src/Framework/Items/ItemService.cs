using System.Xml.Serialization;

namespace Veltrix.Items;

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

public class GetItemRequest
{
    public int ProductGroupID;

    [XmlElement("ItemIDs")]
    public List<int> ItemIDs = [];
}

[XmlRoot("ItemList")]
public class ArrayOfItemData
{
    [XmlElement("Items")]
    public ItemData[] Items = [];
}
