using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>Web calls that load item definitions.</summary>
public static class ItemService
{
    public const string PARAM_ITEM_ID = "itemId";
    public const string PARAM_ITEMS_REQUEST = "itemRequests";
    public const string GET_ITEM = "GetItem";
    public const string GET_ITEMS = "GetItems";

    /// <summary>Loads an <see cref="ItemData"/>. <see cref="ItemData.Load"/> only does so if it is not cached.</summary>
    public static void Get(int itemId, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mItemStoreURL, GET_ITEM, callback, userData);
        request.AddParam(PARAM_ITEM_ID, itemId);
        ServiceCall<ItemData> call = ServiceCall<ItemData>.Create(request);
        // An empty response means that there is no such item, but a damaged one says nothing about it.
        call.pMustBeReadable = true;
        call.DoGet();
    }

    /// <summary>Loads an <see cref="ArrayOfItemData"/>; the caller has to add the definitions to the cache.</summary>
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
