using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>Asks the item store what items are.</summary>
public static class ItemService
{
    public const string PARAM_ITEM_ID = "itemId";
    public const string PARAM_ITEMS_REQUEST = "itemRequests";
    public const string GET_ITEM = "GetItem";
    public const string GET_ITEMS = "GetItems";

    /// <summary>The answer is an <see cref="ItemData"/>. <see cref="ItemData.Load"/> asks only for what is not known.</summary>
    public static void Get(int itemId, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mItemStoreURL, GET_ITEM, callback, userData);
        request.AddParam(PARAM_ITEM_ID, itemId);
        ServiceCall<ItemData>.Create(request).DoGet();
    }

    /// <summary>The answer is an <see cref="ArrayOfItemData"/>; who asks puts the definitions into the cache.</summary>
    public static void GetItems(int productGroupID, List<int> itemIDs, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mItemStoreURL, GET_ITEMS, callback, userData);
        request.AddParam(PARAM_ITEMS_REQUEST, Utilities.ProcessSendObject(new GetItemRequest { ProductGroupID = productGroupID, ItemIDs = itemIDs }));
        ServiceCall<ArrayOfItemData>.Create(request).DoGet();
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
