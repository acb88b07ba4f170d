/*
 * Sends requests for one store or for several at once to the item store's URL. Both methods return
 * nothing; the result reaches the callback as the type given to ServiceCall, along with the
 * caller's user data.
 */
namespace Veltrix.Store;

/// <summary>Requests stores and their items from the server.</summary>
public static class StoreService
{
    public const string PARAM_GET_STORE_REQUEST = "getStoreRequest";
    public const string PARAM_STORE_ID = "storeId";
    public const string GET_STORE = "GetStore";
    public const string GET_ITEMS_IN_STORE = "GetItemsInStore";

    /// <summary>The callback receives a <see cref="GetStoreResponse"/>.</summary>
    public static void GetStore(int[] storeIDs, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mItemStoreURL, GET_STORE, callback, userData);
        // All IDs travel in one request object, sent as a single parameter. Popular items are
        // requested too, since StoreData takes the items' ranks from them.
        request.AddParam(PARAM_GET_STORE_REQUEST, Utilities.ProcessSendObject(new GetStoreRequest { StoreIDs = storeIDs, GetPopularItems = true }));
        ServiceCall<GetStoreResponse>.Create(request).DoGet();
    }

    /// <summary>The callback receives an <see cref="ItemsInStoreData"/>.</summary>
    public static void GetItemsInStoreData(int storeId, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mItemStoreURL, GET_ITEMS_IN_STORE, callback, userData);
        // The ID is sent as a plain parameter, without an option for popular items.
        request.AddParam(PARAM_STORE_ID, storeId);
        ServiceCall<ItemsInStoreData>.Create(request).DoGet();
    }
}
