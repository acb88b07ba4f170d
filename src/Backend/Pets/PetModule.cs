using System.Globalization;
using Backend.Accounts;
using Backend.Items;
using Backend.Services;
using Backend.State;
using Veltrix.Items;
using Veltrix.Pet;
using Veltrix.Web;

namespace Backend.Pets;

/// <summary>Makes, shows and changes pets. Everybody may see them; only the owner changes them.</summary>
internal sealed class PetModule : IServiceModule
{
    private const string Current = "current";
    private const string Adopted = "adopted";

    private NameRules names = new();

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.Prepare(routes.State);
        Ledger.Prepare(routes.State);
        PetStore.Prepare(routes.State);
        names = NameRules.Read(routes.Options);

        AddLists(routes);
        Add(ServiceFamily.ContentV2, PetService.CREATE_RAISED_PET, call => Create(call).RaisedPetData is { } pet ? WebAnswer.Xml(pet) : new WebAnswer(), Proof.Token);
        Add(ServiceFamily.ContentV2, PetService.CREATE_PET, call => WebAnswer.Xml(Create(call)));
        Add(ServiceFamily.ContentV3, PetService.SET_ACTIVE_RAISED_PET, call => WebAnswer.Xml(Change(call)));
        Add(ServiceFamily.Content, PetService.SET_SELECTED_PET, static call =>
            WebAnswer.Xml(PetStore.Select(call.State, call.User!.Value, call.GetNumber(PetService.mRaisedPetID), call.GetFlag(PetService.mUnselectOtherPets))));
        Add(ServiceFamily.Content, PetService.SET_RAISED_PET_INACTIVE, static call =>
            WebAnswer.Xml(PetStore.Release(call.State, call.User!.Value, call.GetNumber(PetService.mRaisedPetID))));

        Add(ServiceFamily.Content, PetService.GET_CURRENT_PET, static call => FindList(call, Current), Proof.Token);
        Add(ServiceFamily.Content, PetService.SET_CURRENT_PET, static call => SaveList(call, Current));
        Add(ServiceFamily.Content, PetService.DEL_CURRENT_PET, static call =>
        {
            PetStore.DropList(call.State, call.User!.Value, Current);
            return WebAnswer.Xml(true);
        });
        Add(ServiceFamily.Content, PetService.GET_ADOPTED_PET, static call => FindList(call, Adopted), Proof.Token);
        Add(ServiceFamily.Content, PetService.SET_ADOPTED_PET, static call => SaveList(call, Adopted));

        void Add(ServiceFamily family, string name, Func<WebCall, WebAnswer> answer, Proof demands = Proof.Signature) =>
            routes.Add(new WebMethod(family, name, answer) { Demands = demands });
    }

    private static void AddLists(ServiceRoutes routes)
    {
        Add(ServiceFamily.Content, PetService.GET_ACTIVE_RAISED_PET, static call => List(call, GetKinds(call, PetService.mPetTypeID), isReleased: false));
        Add(ServiceFamily.Content, PetService.GET_RELEASED_RAISED_PET, static call => List(call, GetKinds(call, PetService.mPetTypeID), isReleased: true));
        Add(ServiceFamily.Content, PetService.GET_UNSELECTED_PETS_BY_TYPES, static call => List(call, GetKinds(call, PetService.mPetTypeIDs), isReleased: false, isSelected: false));
        Add(ServiceFamily.Content, PetService.GET_SELECTED_RAISED_PET_BY_TYPE, static call =>
            List(call, GetKinds(call, PetService.mPetTypeID), isReleased: false, call.GetFlag(PetService.mIsActive)));
        Add(ServiceFamily.ContentV2, PetService.GET_ALL_ACTIVE_PETS_BY_USER_ID, static call => List(call, null, !call.GetFlag(PetService.mActive)));

        // Whoever asks has proven nothing, so the answer names no entry of the owner's inventory.
        routes.Add(new WebMethod(ServiceFamily.Content, PetService.GET_SELECTED_RAISED_PET, static call =>
        {
            RaisedPetData[] pets = List(call, null, isReleased: false, call.GetFlag(PetService.mIsActive));
            foreach (RaisedPetAccessory accessory in pets.SelectMany(static pet => pet.Accessories ?? []))
            {
                accessory.UserInventoryCommonID = null;
                accessory.UserItemData = null;
            }
            return WebAnswer.Xml(pets);
        }) { Demands = Proof.None, TakesAnyKey = true });

        void Add(ServiceFamily family, string name, Func<WebCall, RaisedPetData[]> list) =>
            routes.Add(new WebMethod(family, name, call => WebAnswer.Xml(list(call))) { Demands = Proof.Token });
    }

    /// <summary>A user's pets of some kinds, or of all.</summary>
    private static RaisedPetData[] List(WebCall call, int[]? kinds, bool isReleased, bool? isSelected = null) =>
    [
        .. PetStore.Of(call.State, call.GetUser(PetService.PARAM_USER_ID))
            .Where(pet => kinds?.Contains(pet.PetTypeID) != false && pet.IsReleased == isReleased && (isSelected ?? pet.IsSelected) == pet.IsSelected),
    ];

    private static int[] GetKinds(WebCall call, string field) => Array.ConvertAll(
        call.Get(field).Split(',', StringSplitOptions.RemoveEmptyEntries),
        kind => int.TryParse(kind, CultureInfo.InvariantCulture, out int number) ? number : throw new BadCallException($"the field \"{field}\" names no kinds of pets"));

    private static WebAnswer FindList(WebCall call, string name) => PetStore.FindList(call.State, call.User!.Value, name) is { } pets ? WebAnswer.Xml(pets) : new WebAnswer();

    private static WebAnswer SaveList(WebCall call, string name)
    {
        PetStore.SaveList(call.State, call.User!.Value, name, call.GetRecord<PetData>(PetService.mContentXML));
        return WebAnswer.Xml(true);
    }

    /// <summary>Takes items out of the caller's inventory; false, and the call is undone, when one is missing. Pets bring none.</summary>
    private static bool UseUp(WebCall call, RaisedPetRequest request)
    {
        Inventory inventory = call.GetInventory(request.ContainerId ?? Ledger.MainContainer);
        return Array.TrueForAll(request.CommonInventoryRequests ?? [], item => item.Quantity <= 0 && InventoryMethods.Remove(inventory, item));
    }

    /// <summary>Makes a pet, and uses up what it hatches from: both, or neither.</summary>
    private CreatePetResponse Create(WebCall call)
    {
        RaisedPetRequest request = call.GetRecord<RaisedPetRequest>(PetService.mRequest);
        RaisedPetData pet = request.RaisedPetData ?? new RaisedPetData();
        bool isMade = call.State.InTransaction(() =>
        {
            if (!UseUp(call, request))
            {
                return false;
            }
            pet.UserID = call.User!.Value;
            pet.PetTypeID = request.PetTypeID;
            pet.Name = IsAllowed(pet.Name) ? pet.Name : null;
            pet.GrowthState ??= new RaisedPetGrowthState { GrowthStateID = (int)RaisedPetStage.EGGINHAND, Name = nameof(RaisedPetStage.EGGINHAND), PetTypeID = pet.PetTypeID, Order = (int)RaisedPetStage.EGGINHAND };
            pet.CreateDate = pet.UpdateDate = call.Clock.GetUtcNow().UtcDateTime;
            PetStore.Add(call.State, pet);
            pet.IsReleased = false;
            pet.IsSelected = request.SetAsSelectedPet == true && PetStore.Select(call.State, pet.UserID, pet.RaisedPetID, request.UnSelectOtherPets == true);
            return true;
        });
        return new CreatePetResponse { RaisedPetData = isMade ? pet : null, UserCommonInventoryResponse = new CommonInventoryResponse { Success = isMade } };
    }

    /// <summary>Changes what the call has of a pet, and uses up items: both, or neither.</summary>
    private SetRaisedPetResponse Change(WebCall call)
    {
        RaisedPetRequest request = call.GetRecord<RaisedPetRequest>(PetService.mRequest);
        var answer = new SetRaisedPetResponse();
        bool isDone = call.State.InTransaction(() =>
        {
            if (request.RaisedPetData is not { } change || PetStore.Find(call.State, call.User!.Value, change.RaisedPetID) is not { } pet || !UseUp(call, request))
            {
                return false;
            }
            if (change.Name != pet.Name && !IsAllowed(change.Name))
            {
                answer.RaisedPetSetResult = RaisedPetSetResult.InvalidPetName;
                return false;
            }
            pet.Merge(change);
            pet.UpdateDate = call.Clock.GetUtcNow().UtcDateTime;
            PetStore.Save(call.State, pet);
            answer.RaisedPetSetResult = RaisedPetSetResult.Success;
            return true;
        });
        answer.UserCommonInventoryResponse = new CommonInventoryResponse { Success = isDone };
        return answer;
    }

    /// <summary>A pet may also have no name.</summary>
    private bool IsAllowed(string? name) => string.IsNullOrEmpty(name) || names.Check(name) == NameValidationResult.Ok;
}
