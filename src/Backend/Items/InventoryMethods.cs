using Backend.Accounts;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>The web methods for inventories. The game may read everyone's, but change only its own player's.</summary>
internal sealed class InventoryMethods(Catalogue catalogue, BackendOptions options)
{
    /// <summary>The maximum number of units of an item that the game may report as found at once.</summary>
    private const int MaxFoundUnits = 100;

    public void AddTo(ServiceRoutes routes)
    {
        Add("GetCommonInventory", call => Load(call, call.User!.Value), AuthenticationKind.Token);
        Add("GetCommonInventoryByUserID", call => Load(call, call.GetUser("userId")), AuthenticationKind.Token);
        Add("SetCommonInventory", call => call.ExecuteInTransaction(() => Change(call)));
        Add("SetCommonInventoryAttribute", call => ServiceResponse.Xml(SetAttributes(call)));
        Add("UseInventory", call => ServiceResponse.Xml(Use(call)));

        void Add(string name, Func<WebCall, ServiceResponse> handler, AuthenticationKind demands = AuthenticationKind.Signature) =>
            routes.Add(new WebMethod(ServiceFamily.Content, name, demands, handler));
    }

    private ServiceResponse Load(WebCall call, Guid user) =>
        ServiceResponse.Xml(new Inventory(call.State, user, call.GetNumber("ContainerId")).Load(catalogue));

    private CommonInventoryResponse? Change(WebCall call)
    {
        Inventory inventory = call.GetInventory(call.GetNumber("ContainerId"));
        var lines = new List<CommonInventoryResponseItem>();
        CommonInventoryRequest[] changes = call.GetRecord<CommonInventoryRequest[]>("commonInventoryRequestXml");
        List<List<int>> eggChoices = GetEggChoices(changes);
        foreach (CommonInventoryRequest change in changes)
        {
            if (change.Quantity > 0 && (CanHaveFound(change) || TryUseEgg(change, eggChoices)))
            {
                lines.AddRange(inventory.Add(change.ItemID!.Value, change.Quantity).Select(static addedItem =>
                    new CommonInventoryResponseItem { ItemID = addedItem.ItemId, CommonInventoryID = addedItem.EntryId }));
            }
            else if (change.Quantity > 0 || !Remove(inventory, change))
            {
                return null;
            }
        }
        return new CommonInventoryResponse { Success = true, CommonInventoryIDs = [.. lines] };
    }

    private bool CanHaveFound(CommonInventoryRequest change) =>
        change.ItemID is { } id
        && catalogue.Find(id) is not null
        && change.Quantity <= MaxFoundUnits
        && (options.GrantsEverything || catalogue.GetRule(id).ClientGrant);

    /// <summary>Returns, for each egg that the request removes, the items among which the player can choose.</summary>
    private List<List<int>> GetEggChoices(CommonInventoryRequest[] changes) =>
    [
        .. changes.Where(static change => change.Quantity is < 0 and >= -MaxFoundUnits && change.ItemID is not null)
            .SelectMany(change => Enumerable.Repeat(catalogue.Find(change.ItemID!.Value)?.GetUserSelectionItems(), -change.Quantity))
            .OfType<List<int>>(),
    ];

    /// <summary>Removes the first egg that offers the item, because each gives only one. Returns false if none does.</summary>
    private static bool TryUseEgg(CommonInventoryRequest change, List<List<int>> eggChoices) =>
        change.Quantity == 1 && eggChoices.Find(egg => egg.Contains(change.ItemID ?? 0)) is { } egg && eggChoices.Remove(egg);

    /// <summary>
    /// Removes the units that a change names; returns false if there are too few. Removed units get no line in the response, because
    /// the game would restore their uses.
    /// </summary>
    internal static bool Remove(Inventory inventory, CommonInventoryRequest change) => change switch
    {
        { Quantity: 0 } => true,
        { Quantity: < -Ledger.MaxAmount } => false,
        { CommonInventoryID: { } id } => inventory.Find(id) is { } entry
            && (change.ItemID ?? entry.ItemId) == entry.ItemId
            && inventory.TryRemove(entry, -change.Quantity),
        _ => change.ItemID is { } item && inventory.RemoveItem(item, -change.Quantity),
    };

    private static bool SetAttributes(WebCall call)
    {
        Inventory inventory = call.GetInventory();
        if (inventory.Find(call.GetNumber("commonInventoryID")) is not { } entry)
        {
            return false;
        }
        inventory.SetAttributes(entry, call.GetRecord<PairData>("pairxml"));
        return true;
    }

    private static bool Use(WebCall call)
    {
        Inventory inventory = call.GetInventory();
        int times = call.GetNumber("numberOfUses");
        return times > 0 && inventory.Find(call.GetNumber("userInventoryId")) is { } entry && inventory.Use(entry, times);
    }
}
