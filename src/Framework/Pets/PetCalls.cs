using System.Linq;

namespace Veltrix.Pet;

/// <summary>New pets, and what they hatch from. Their calls are kept until they are answered, so no egg is lost and none hatches twice.</summary>
public sealed class NewPets() : OutboxKind<string, CreatePetResponse>("newPets")
{
    public static NewPets Kind { get; } = new();

    protected override string pFamilyURL => WebService.mContentV2URL;

    /// <summary>Asks for a pet, or for one that was asked for before. The callback gets none when it does not come now.</summary>
    internal static void Fetch(string description, Action<RaisedPetData?> then) =>
        (Kind.pCalls.FirstOrDefault(call => call.pContent == description) ?? Kind.Add(description)).Ask(answer => then(answer?.RaisedPetData));

    protected override ServiceRequest Write(string content) => PetService.NewCreation(content);

    protected override Turn GetTurn(string content) => CommonInventoryData.pIsReady ? Turn.NOW : Turn.LATER;

    protected override void OnAnswered(string content, CreatePetResponse answer, bool isRepeated)
    {
        RaisedPetRequest? request = Utilities.DeserializeFromXml<RaisedPetRequest>(content);
        RaisedPetData.TakeNewPet(answer.RaisedPetData, request?.PetTypeID ?? 0);
        if (answer.RaisedPetData is not null)
        {
            PetChanges.UseUp(request?.CommonInventoryRequests, isRepeated);
        }
    }
}

/// <summary>Savings of pets that use something up.</summary>
public sealed class PetChanges() : OutboxKind<string, SetRaisedPetResponse>("petChanges")
{
    /// <summary>The pets of this game's savings.</summary>
    private readonly Dictionary<string, RaisedPetData> mPets = [];

    public static PetChanges Kind { get; } = new();

    protected override string pFamilyURL => WebService.mContentV3URL;

    internal static void Send(string change, RaisedPetData pet)
    {
        Kind.mPets[change] = pet;
        Kind.Add(change).Ask(answer =>
        {
            if (answer is null)
            {
                pet.OnUnanswered();
            }
        });
    }

    /// <summary>How many of an item the open calls use up.</summary>
    internal static int CountItems(int itemID) =>
        Kind.pCalls.Sum(call => CountItems(Utilities.DeserializeFromXml<RaisedPetRequest>(call.pContent)?.CommonInventoryRequests, itemID));

    internal static int CountItems(CommonInventoryRequest[]? items, int itemID) => (items ?? []).Where(item => item.ItemID == itemID).Sum(static item => -item.Quantity);

    /// <summary>Gives a pet that was loaded what the services have yet to hear of it from an earlier game.</summary>
    internal static void Complete(RaisedPetData pet)
    {
        // What was signed last is the newest.
        foreach (Call call in Kind.pCalls.OrderBy(static call => call.Kept?.Fields.GetValueOrDefault(WebService.PARAM_TICKS), StringComparer.Ordinal))
        {
            if (Utilities.DeserializeFromXml<RaisedPetRequest>(call.pContent)?.RaisedPetData is { } change && change.RaisedPetID == pet.RaisedPetID)
            {
                pet.Merge(change);
            }
        }
    }

    /// <summary>Takes out of the inventory what the services have taken.</summary>
    internal static void UseUp(CommonInventoryRequest[]? items, bool isRepeated)
    {
        if (items is null || !CommonInventoryData.pIsReady)
        {
            return;
        }
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        if (isRepeated)
        {
            // What was read since the first sending may lack them already.
            inventory.ReadAgain();
            return;
        }
        foreach (CommonInventoryRequest item in items)
        {
            UserItemData? entry = item.CommonInventoryID is { } id ? inventory.FindItemByUserInventoryID(id) : inventory.FindItem(item.ItemID ?? 0);
            if (entry is not null)
            {
                inventory.RemoveItem(entry, -item.Quantity);
            }
        }
    }

    protected override ServiceRequest Write(string content) => PetService.NewChange(content);

    protected override Turn GetTurn(string content) => CommonInventoryData.pIsReady ? Turn.NOW : Turn.LATER;

    protected override void OnAnswered(string content, SetRaisedPetResponse answer, bool isRepeated)
    {
        RaisedPetRequest? request = Utilities.DeserializeFromXml<RaisedPetRequest>(content);
        bool isSaved = answer.RaisedPetSetResult == RaisedPetSetResult.Success;
        if (isSaved)
        {
            UseUp(request?.CommonInventoryRequests, isRepeated);
        }
        if (mPets.Remove(content, out RaisedPetData? pet))
        {
            pet.SetPetEventHandler(PetService.SET_ACTIVE_RAISED_PET, ServiceEvent.COMPLETE, 1f, answer, false);
        }
        else if (request?.RaisedPetData is { } change && RaisedPetData.GetByID(change.RaisedPetID) is { } loaded)
        {
            loaded.SettleName(change.Name, answer, request.CommonInventoryRequests);
            // What has become of the pet since was perhaps saved before this.
            loaded.SaveWhole();
        }
    }

    protected internal override void Reset()
    {
        base.Reset();
        mPets.Clear();
    }
}
