using System.Linq;

namespace Veltrix.Pet;

/// <summary>Requests that create a pet and use up its egg. They are stored until there is a response, so that no egg is lost or hatches twice.</summary>
public sealed class NewPets() : OutboxKind<string, CreatePetResponse>("newPets")
{
    public static NewPets Kind { get; } = new();

    protected override string pFamilyURL => WebService.mContentV2URL;

    /// <summary>Requests a new pet, or waits for the same request if it was sent before. The callback gets null if there is no response yet.</summary>
    internal static void RequestPet(string description, Action<RaisedPetData?> onResponse) =>
        (Kind.pCalls.FirstOrDefault(call => call.pContent == description) ?? Kind.Add(description)).SendFirst(response => onResponse(response?.RaisedPetData));

    protected override ServiceRequest CreateRequest(string content) => PetService.NewCreationRequest(content);

    protected override SendTime GetSendTime(string content) => CommonInventoryData.pIsReady ? SendTime.NOW : SendTime.LATER;

    protected override void OnResponse(string content, CreatePetResponse response, bool isRepeated)
    {
        RaisedPetRequest? request = Utilities.DeserializeFromXml<RaisedPetRequest>(content);
        RaisedPetData.AddNewPet(response.RaisedPetData, request?.PetTypeID ?? 0);
        if (response.RaisedPetData is not null)
        {
            PetChanges.RemoveUsedItems(request?.CommonInventoryRequests, isRepeated);
        }
    }
}

/// <summary>Requests that save a pet and use up items for it.</summary>
public sealed class PetChanges() : OutboxKind<string, SetRaisedPetResponse>("petChanges")
{
    /// <summary>The pets of the requests from this session, by the content of the request.</summary>
    private readonly Dictionary<string, RaisedPetData> mPets = [];

    public static PetChanges Kind { get; } = new();

    protected override string pFamilyURL => WebService.mContentV3URL;

    internal static void Send(string change, RaisedPetData pet)
    {
        Kind.mPets[change] = pet;
        Kind.Add(change).SendFirst(response =>
        {
            if (response is null)
            {
                pet.OnUnanswered();
            }
        });
    }

    /// <summary>Returns how many of an item are used up by requests without a response.</summary>
    internal static int CountUsedItems(int itemID) =>
        Kind.pCalls.Sum(call => CountUsedItems(Utilities.DeserializeFromXml<RaisedPetRequest>(call.pContent)?.CommonInventoryRequests, itemID));

    internal static int CountUsedItems(CommonInventoryRequest[]? items, int itemID) =>
        (items ?? []).Where(item => item.ItemID == itemID).Sum(static item => -item.Quantity);

    /// <summary>Applies the changes from an earlier session that the server hasn't confirmed yet to a loaded pet.</summary>
    internal static void ApplyPendingChanges(RaisedPetData pet)
    {
        // Sorted by the time of signing, so that the newest change is applied last.
        foreach (Call call in Kind.pCalls.OrderBy(static call => call.SignedCall?.Fields.GetValueOrDefault(WebService.PARAM_TICKS), StringComparer.Ordinal))
        {
            if (Utilities.DeserializeFromXml<RaisedPetRequest>(call.pContent)?.RaisedPetData is { } change && change.RaisedPetID == pet.RaisedPetID)
            {
                pet.Merge(change);
            }
        }
    }

    /// <summary>Removes items that the server has used up from the local inventory.</summary>
    internal static void RemoveUsedItems(CommonInventoryRequest[]? items, bool isRepeated)
    {
        if (items is null || !CommonInventoryData.pIsReady)
        {
            return;
        }
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        if (isRepeated)
        {
            // The inventory may have been loaded after the first attempt, and may lack the items already.
            inventory.Reload();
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

    protected override ServiceRequest CreateRequest(string content) => PetService.NewChangeRequest(content);

    protected override SendTime GetSendTime(string content) => CommonInventoryData.pIsReady ? SendTime.NOW : SendTime.LATER;

    protected override void OnResponse(string content, SetRaisedPetResponse response, bool isRepeated)
    {
        RaisedPetRequest? request = Utilities.DeserializeFromXml<RaisedPetRequest>(content);
        bool isSaved = response.RaisedPetSetResult == RaisedPetSetResult.Success;
        if (isSaved)
        {
            RemoveUsedItems(request?.CommonInventoryRequests, isRepeated);
        }
        if (mPets.Remove(content, out RaisedPetData? pet))
        {
            pet.SetPetEventHandler(PetService.SET_ACTIVE_RAISED_PET, ServiceEvent.COMPLETE, 1f, response, false);
        }
        else if (request?.RaisedPetData is { } change && RaisedPetData.GetByID(change.RaisedPetID) is { } loadedPet)
        {
            loadedPet.UpdateConfirmedName(change.Name, response, request.CommonInventoryRequests);
            // This older change may have overwritten newer ones that were saved before it.
            loadedPet.SaveAllValues();
        }
    }

    protected internal override void Reset()
    {
        base.Reset();
        mPets.Clear();
    }
}
