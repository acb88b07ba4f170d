/*
 * Registers the web methods for pets and turns their requests into calls on PetStore, which keeps
 * a pet as a record plus columns for owner, selection and release. AddTo creates the tables and
 * loads the name rules that Create and Change use later. The raised pets are listed through
 * GetPets, which filters one user's pets. Create and Change each run in a transaction where
 * ConsumeItems takes the request's items, so returning false undoes both the items and the pet.
 * The current and adopted lists are stored apart, by user and name.
 */
using System.Globalization;
using Backend.Accounts;
using Backend.Items;
using Backend.Services;
using Backend.State;
using Veltrix.Items;
using Veltrix.Pet;
using Veltrix.Web;

namespace Backend.Pets;

/// <summary>Creates, lists and changes pets. Everybody may see them; only the owner may change them.</summary>
internal sealed class PetModule : IServiceModule
{
    /// <summary>
    /// Part of the key under which PetStore saves a list, so with a changed value the lists already
    /// stored would no longer be found.
    /// </summary>
    private const string CurrentList = "current";
    private const string AdoptedList = "adopted";

    /// <summary>
    /// Replaced in AddTo by the rules from the options; IsAllowed reads the field at each call and
    /// so uses the loaded ones.
    /// </summary>
    private NameRules names = new();

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.CreateTables(routes.State);
        Ledger.CreateTables(routes.State);
        PetStore.CreateTables(routes.State);
        names = NameRules.Read(routes.Options);

        AddLists(routes);
        // Returns only the pet, and an empty body if creation failed, whereas the next method
        // returns the whole response with its success flag.
        Add(
            ServiceFamily.ContentV2,
            PetService.CREATE_RAISED_PET,
            call => Create(call).RaisedPetData is { } pet ? ServiceResponse.Xml(pet) : new ServiceResponse(),
            AuthenticationKind.Token);
        Add(ServiceFamily.ContentV2, PetService.CREATE_PET, call => ServiceResponse.Xml(Create(call)));
        Add(ServiceFamily.ContentV3, PetService.SET_ACTIVE_RAISED_PET, call => ServiceResponse.Xml(Change(call)));
        Add(ServiceFamily.Content, PetService.SET_SELECTED_PET, static call => ServiceResponse.Xml(PetStore.Select(
            call.State, call.User!.Value, call.GetNumber(PetService.mRaisedPetID), call.GetFlag(PetService.mUnselectOtherPets))));
        // Releasing keeps the row but also clears its selection, so the pet moves from the active
        // lists to the released one.
        Add(ServiceFamily.Content, PetService.SET_RAISED_PET_INACTIVE, static call =>
            ServiceResponse.Xml(PetStore.Release(call.State, call.User!.Value, call.GetNumber(PetService.mRaisedPetID))));

        Add(ServiceFamily.Content, PetService.GET_CURRENT_PET, static call => FindList(call, CurrentList), AuthenticationKind.Token);
        Add(ServiceFamily.Content, PetService.SET_CURRENT_PET, static call => SaveList(call, CurrentList));
        // Answers true even if there was no list to delete.
        Add(ServiceFamily.Content, PetService.DEL_CURRENT_PET, static call =>
        {
            PetStore.DeleteList(call.State, call.User!.Value, CurrentList);
            return ServiceResponse.Xml(true);
        });
        Add(ServiceFamily.Content, PetService.GET_ADOPTED_PET, static call => FindList(call, AdoptedList), AuthenticationKind.Token);
        Add(ServiceFamily.Content, PetService.SET_ADOPTED_PET, static call => SaveList(call, AdoptedList));

        // A method that names no authentication kind demands a signature; those that accept a
        // token say so.
        void Add(ServiceFamily family, string name, Func<WebCall, ServiceResponse> handler, AuthenticationKind demands = AuthenticationKind.Signature) =>
            routes.Add(new WebMethod(family, name, demands, handler));
    }

    private static void AddLists(ServiceRoutes routes)
    {
        Add(ServiceFamily.Content, PetService.GET_ACTIVE_RAISED_PET, static call => GetPets(call, GetPetTypes(call, PetService.mPetTypeID), isReleased: false));
        Add(ServiceFamily.Content, PetService.GET_RELEASED_RAISED_PET, static call =>
            GetPets(call, GetPetTypes(call, PetService.mPetTypeID), isReleased: true));
        Add(ServiceFamily.Content, PetService.GET_UNSELECTED_PETS_BY_TYPES, static call =>
            GetPets(call, GetPetTypes(call, PetService.mPetTypeIDs), isReleased: false, isSelected: false));
        Add(ServiceFamily.Content, PetService.GET_SELECTED_RAISED_PET_BY_TYPE, static call =>
            GetPets(call, GetPetTypes(call, PetService.mPetTypeID), isReleased: false, call.GetFlag(PetService.mIsActive)));
        // The flag is inverted: active = true asks for pets that are not released. Null instead of
        // types means pets of every type.
        Add(ServiceFamily.ContentV2, PetService.GET_ALL_ACTIVE_PETS_BY_USER_ID, static call => GetPets(call, null, !call.GetFlag(PetService.mActive)));

        // This method needs no token, so the response must not contain entries of the owner's inventory.
        routes.Add(new WebMethod(ServiceFamily.Content, PetService.GET_SELECTED_RAISED_PET, AuthenticationKind.None, static call =>
        {
            RaisedPetData[] pets = GetPets(call, null, isReleased: false, call.GetFlag(PetService.mIsActive));
            // Clears the fields only in the objects for this response; nothing is saved
            // afterwards.
            foreach (RaisedPetAccessory accessory in pets.SelectMany(static pet => pet.Accessories ?? []))
            {
                accessory.UserInventoryCommonID = null;
                accessory.UserItemData = null;
            }
            return ServiceResponse.Xml(pets);
        }) { TakesAnyKey = true });

        void Add(ServiceFamily family, string name, Func<WebCall, RaisedPetData[]> list) =>
            routes.Add(new WebMethod(family, name, AuthenticationKind.Token, call => ServiceResponse.Xml(list(call))));
    }

    /// <summary>Returns a user's pets of some types, or of all types.</summary>
    private static RaisedPetData[] GetPets(WebCall call, int[]? petTypes, bool isReleased, bool? isSelected = null) =>
    [
        .. PetStore.GetPets(call.State, call.GetUser(PetService.PARAM_USER_ID))
            .Where(pet => petTypes?.Contains(pet.PetTypeID) != false && pet.IsReleased == isReleased && (isSelected ?? pet.IsSelected) == pet.IsSelected),
    ];

    /// <summary>
    /// Reads a comma-separated list and skips empty parts: "1,,3" gives 1 and 3, but "1,x" is
    /// rejected as a bad request. An empty field gives an empty array, which matches no pet, unlike
    /// null in GetPets.
    /// </summary>
    private static int[] GetPetTypes(WebCall call, string field) => Array.ConvertAll(
        call.Get(field).Split(',', StringSplitOptions.RemoveEmptyEntries),
        kind => int.TryParse(kind, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new BadRequestException($"the field \"{field}\" is not a list of pet types"));

    /// <summary>
    /// The body is empty if no list is stored or its record yields no data.
    /// </summary>
    private static ServiceResponse FindList(WebCall call, string name) =>
        PetStore.FindList(call.State, call.User!.Value, name) is { } pets ? ServiceResponse.Xml(pets) : new ServiceResponse();

    /// <summary>
    /// Replaces the whole stored list of that name; nothing is merged.
    /// </summary>
    private static ServiceResponse SaveList(WebCall call, string name)
    {
        PetStore.SaveList(call.State, call.User!.Value, name, call.GetRecord<PetData>(PetService.mContentXML));
        return ServiceResponse.Xml(true);
    }

    /// <summary>
    /// Removes the request's items from the caller's inventory. Returns false if one is missing or would be added; the caller then
    /// undoes the request.
    /// </summary>
    private static bool ConsumeItems(WebCall call, RaisedPetRequest request)
    {
        Inventory inventory = call.GetInventory(request.ContainerId ?? Ledger.MainContainer);
        // A removal has a negative quantity. The check stops at the first failure, when earlier
        // items are already gone: with -1 and then 2, the first is removed and the second refused.
        // Callers must therefore run this in a transaction. Without any items it succeeds.
        return Array.TrueForAll(request.CommonInventoryRequests ?? [], item => item.Quantity <= 0 && InventoryMethods.Remove(inventory, item));
    }

    /// <summary>Creates a pet and removes the items from which it hatches: both, or neither.</summary>
    private CreatePetResponse Create(WebCall call)
    {
        RaisedPetRequest request = call.GetRecord<RaisedPetRequest>(PetService.mRequest);
        RaisedPetData pet = request.RaisedPetData ?? new RaisedPetData();
        bool isCreated = call.State.InTransaction(() =>
        {
            if (!ConsumeItems(call, request))
            {
                return false;
            }
            // The owner comes from the authenticated call and replaces whatever the request's pet
            // contained.
            pet.UserID = call.User!.Value;
            pet.PetTypeID = request.PetTypeID;
            // A refused name is dropped and the pet is still created, whereas Change rejects the
            // whole request.
            pet.Name = IsAllowed(pet.Name) ? pet.Name : null;
            // Fills in a growth state only if the request has none; it copies the pet type, which
            // must be set by now.
            pet.GrowthState ??= new RaisedPetGrowthState
            {
                GrowthStateID = (int)RaisedPetStage.EGGINHAND,
                Name = nameof(RaisedPetStage.EGGINHAND),
                PetTypeID = pet.PetTypeID,
                Order = (int)RaisedPetStage.EGGINHAND,
            };
            pet.CreateDate = pet.UpdateDate = call.Clock.GetUtcNow().UtcDateTime;
            // Assigns the entity ID and the pet's ID, which Select needs below, and stores the row
            // as neither selected nor released.
            PetStore.Add(call.State, pet);
            pet.IsReleased = false;
            // Selection lives in the row's column, so it is set after the insert and copied into
            // the response. A missing flag counts as false.
            pet.IsSelected = request.SetAsSelectedPet == true && PetStore.Select(call.State, pet.UserID, pet.RaisedPetID, request.UnSelectOtherPets == true);
            return true;
        });
        return new CreatePetResponse
        {
            RaisedPetData = isCreated ? pet : null,
            UserCommonInventoryResponse = new CommonInventoryResponse { Success = isCreated },
        };
    }

    /// <summary>Updates a pet with the data in the request and removes the items that this costs: both, or neither.</summary>
    private SetRaisedPetResponse Change(WebCall call)
    {
        RaisedPetRequest request = call.GetRecord<RaisedPetRequest>(PetService.mRequest);
        var response = new SetRaisedPetResponse();
        bool isDone = call.State.InTransaction(() =>
        {
            // Find looks only among the caller's pets. Items are consumed last, once the pet is
            // known to exist.
            if (request.RaisedPetData is not { } change
                || PetStore.Find(call.State, call.User!.Value, change.RaisedPetID) is not { } pet
                || !ConsumeItems(call, request))
            {
                return false;
            }
            // Only a changed name is checked, so a pet whose present name the rules refuse can
            // still be updated.
            if (change.Name != pet.Name && !IsAllowed(change.Name))
            {
                // The result is kept outside the transaction and so still reaches the game after
                // the items are restored.
                response.RaisedPetSetResult = RaisedPetSetResult.InvalidPetName;
                return false;
            }
            pet.Merge(change);
            pet.UpdateDate = call.Clock.GetUtcNow().UtcDateTime;
            // Writes only the record. Selection and release are read from their own columns, so
            // this method can't change them.
            PetStore.Save(call.State, pet);
            response.RaisedPetSetResult = RaisedPetSetResult.Success;
            return true;
        });
        response.UserCommonInventoryResponse = new CommonInventoryResponse { Success = isDone };
        return response;
    }

    /// <summary>Whether a pet may have a name; an empty one is allowed.</summary>
    private bool IsAllowed(string? name) => string.IsNullOrEmpty(name) || names.Check(name) == NameValidationResult.Ok;
}
