using Backend.Services;
using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Items;

/// <summary>The web methods that return items and stores.</summary>
internal sealed class StoreMethods(Catalogue catalogue)
{
    public void AddTo(ServiceRoutes routes)
    {
        // For an unknown item the body is empty.
        Add("GetItem", call => catalogue.Find(call.GetNumber("itemId")) is { } item ? ServiceResponse.Xml(item) : new ServiceResponse());
        Add("GetItems", call => ServiceResponse.Xml(new ArrayOfItemData
        {
            Items = [.. call.GetRecord<GetItemRequest>("itemRequests").ItemIDs.Distinct().Select(catalogue.Find).OfType<ItemData>()],
        }));
        // The game waits for every store that it has requested, so unknown ones are returned, too.
        Add("GetStore", call => ServiceResponse.Xml(new GetStoreResponse
        {
            Stores = [.. (call.GetRecord<GetStoreRequest>("getStoreRequest").StoreIDs ?? []).Distinct().Select(id => catalogue.FindStore(id, GetUtcNow(call)))],
        }));
        Add("GetItemsInStore", call => ServiceResponse.Xml(catalogue.FindStore(call.GetNumber("storeId"), GetUtcNow(call))));

        void Add(string name, Func<WebCall, ServiceResponse> handler) =>
            routes.Add(new WebMethod(ServiceFamily.ItemStore, name, AuthenticationKind.None, handler));
    }

    private static DateTime GetUtcNow(WebCall call) => call.Clock.GetUtcNow().UtcDateTime;
}
