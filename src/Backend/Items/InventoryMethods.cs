using Backend.Accounts;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>Reads inventories, and takes what the game tells of its player's own one.</summary>
internal sealed class InventoryMethods(Catalogue catalogue, BackendOptions options)
{
    /// <summary>The most units of an item that the game can have found at once.</summary>
    private const int MostFound = 100;

    public void AddTo(ServiceRoutes routes)
    {
        Add("GetCommonInventory", call => Load(call, call.User!.Value), Proof.Token);
        Add("GetCommonInventoryByUserID", call => Load(call, call.GetUser("userId")), Proof.Token);
        Add("SetCommonInventory", call => call.AnswerWhole(() => Change(call)));
        Add("SetCommonInventoryAttribute", call => WebAnswer.Xml(SetAttributes(call)));
        Add("UseInventory", call => WebAnswer.Xml(Use(call)));

        void Add(string name, Func<WebCall, WebAnswer> answer, Proof demands = Proof.Signature) =>
            routes.Add(new WebMethod(ServiceFamily.Content, name, answer) { Demands = demands });
    }

    private WebAnswer Load(WebCall call, Guid user) =>
        WebAnswer.Xml(new Inventory(call.State, user, call.GetNumber("ContainerId")).Load(catalogue));

    private CommonInventoryResponse? Change(WebCall call)
    {
        Inventory inventory = call.GetInventory(call.GetNumber("ContainerId"));
        var lines = new List<CommonInventoryResponseItem>();
        CommonInventoryRequest[] changes = call.GetRecord<CommonInventoryRequest[]>("commonInventoryRequestXml");
        List<List<int>> eggs = FindEggs(changes);
        foreach (CommonInventoryRequest change in changes)
        {
            if (change.Quantity > 0 && (CanHaveFound(change) || Hatches(change, eggs)))
            {
                lines.AddRange(inventory.Add(change.ItemID!.Value, change.Quantity).Select(static given =>
                    new CommonInventoryResponseItem { ItemID = given.ItemId, CommonInventoryID = given.EntryId }));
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
        && change.Quantity <= MostFound
        && (options.GrantsEverything || catalogue.RuleOf(id).ClientGrant);

    /// <summary>Whom the eggs offer that a call hands in, egg by egg.</summary>
    private List<List<int>> FindEggs(CommonInventoryRequest[] changes) =>
    [
        .. changes.Where(static change => change.Quantity is < 0 and >= -MostFound && change.ItemID is not null)
            .SelectMany(change => Enumerable.Repeat(catalogue.Find(change.ItemID!.Value)?.GetUserSelectionItems(), -change.Quantity))
            .OfType<List<int>>(),
    ];

    /// <summary>Each egg gives one of those whom it offers.</summary>
    private static bool Hatches(CommonInventoryRequest change, List<List<int>> eggs) =>
        change.Quantity == 1 && eggs.Find(egg => egg.Contains(change.ItemID ?? 0)) is { } egg && eggs.Remove(egg);

    /// <summary>Takes away what a change names; false when there is too little. What is gone has no line in the answer: the game would fill up its uses.</summary>
    internal static bool Remove(Inventory inventory, CommonInventoryRequest change) => change switch
    {
        { Quantity: 0 } => true,
        { Quantity: < -Ledger.Most } => false,
        { CommonInventoryID: { } id } => inventory.Find(id) is { } entry && (change.ItemID ?? entry.ItemId) == entry.ItemId && inventory.Take(entry, -change.Quantity),
        _ => change.ItemID is { } item && inventory.TakeItem(item, -change.Quantity),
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
