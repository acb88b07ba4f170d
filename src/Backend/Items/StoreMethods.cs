using Backend.Services;
using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Items;

/// <summary>Tells what items are, and what the stores sell.</summary>
internal sealed class StoreMethods(Catalogue catalogue)
{
    public void AddTo(ServiceRoutes routes)
    {
        // An item that doesn't exist is answered by nothing.
        Add("GetItem", call => catalogue.Find(call.GetNumber("itemId")) is { } item ? WebAnswer.Xml(item) : new WebAnswer());
        Add("GetItems", call => WebAnswer.Xml(new ArrayOfItemData
        {
            Items = [.. call.GetRecord<GetItemRequest>("itemRequests").ItemIDs.Distinct().Select(catalogue.Find).OfType<ItemData>()],
        }));
        // The game waits for each store that it has named, so unknown ones are answered, too.
        Add("GetStore", call => WebAnswer.Xml(new GetStoreResponse
        {
            Stores = [.. (call.GetRecord<GetStoreRequest>("getStoreRequest").StoreIDs ?? []).Distinct().Select(id => catalogue.FindStore(id, Now(call)))],
        }));
        Add("GetItemsInStore", call => WebAnswer.Xml(catalogue.FindStore(call.GetNumber("storeId"), Now(call))));

        void Add(string name, Func<WebCall, WebAnswer> answer) =>
            routes.Add(new WebMethod(ServiceFamily.ItemStore, name, answer) { Demands = Proof.None });
    }

    private static DateTime Now(WebCall call) => call.Clock.GetUtcNow().UtcDateTime;
}
