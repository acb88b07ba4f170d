/*
 * Sends the requests that read, create, change and release pets, and defines the XML content that
 * they exchange. A public method picks the base URL, the method name and the parameters;
 * NewRequest turns them into a request and limits the callback to the current user. Reads then go
 * through DoGet, which insists on a readable response, while Set and the requests with items are
 * signed before they are sent. Creating and changing a pet with items first serialises a
 * RaisedPetRequest and then wraps that text in a signed request. Results arrive only through the
 * callback, as no method here returns them.
 */
using System.Globalization;
using System.Xml.Serialization;

namespace Veltrix.Pet;

/// <summary>Requests about pets. Responses for a player who has logged out in the meantime are ignored.</summary>
public static class PetService
{
    /// <summary>
    /// The values are what the server sees, not the names of the constants: GetSelectedRaisedPet,
    /// for example, appends its value to the base URL. Keep their exact spelling, such as the
    /// lower-case "user" in GetAllActivePetsByuserId, even if a constant is renamed.
    /// </summary>
    public const string GET_CURRENT_PET = "GetCurrentPet";
    public const string SET_CURRENT_PET = "SetCurrentPet";
    public const string DEL_CURRENT_PET = "DelCurrentPet";
    public const string GET_ADOPTED_PET = "GetAdoptedPet";
    public const string SET_ADOPTED_PET = "SetAdoptedPet";
    public const string SET_SELECTED_PET = "SetSelectedPet";
    public const string GET_ACTIVE_RAISED_PET = "GetActiveRaisedPet";
    public const string GET_UNSELECTED_PETS_BY_TYPES = "GetUnselectedPetByTypes";
    public const string GET_ALL_ACTIVE_PETS_BY_USER_ID = "GetAllActivePetsByuserId";
    /// <summary>
    /// The server's word for released pets is inactive, so this value differs from the constant's
    /// name; GetReleasedPet uses it.
    /// </summary>
    public const string GET_RELEASED_RAISED_PET = "GetInactiveRaisedPet";
    public const string CREATE_RAISED_PET = "CreateRaisedPet";
    public const string GET_SELECTED_RAISED_PET = "GetSelectedRaisedPet";
    public const string CREATE_PET = "CreatePet";
    public const string SET_RAISED_PET_INACTIVE = "SetRaisedPetInactive";
    /// <summary>
    /// Differs from the constant's name too: the request saves a pet's data through SetRaisedPet
    /// and doesn't select or activate anything by itself.
    /// </summary>
    public const string SET_ACTIVE_RAISED_PET = "SetRaisedPet";
    public const string GET_SELECTED_RAISED_PET_BY_TYPE = "GetSelectedPetByType";

    public const string PARAM_USER_ID = "userID";
    public const string mPetTypeID = "petTypeID";
    public const string mPetTypeIDs = "petTypeIDs";
    public const string mActive = "active";
    public const string mIsActive = "isActive";
    public const string mRequest = "request";
    public const string mContentXML = "contentXML";
    public const string mRaisedPetID = "raisedPetID";
    public const string mUnselectOtherPets = "unselectOtherPets";

    /// <summary>Gets the pet that follows the user, as the first of a list.</summary>
    public static void GetCurrentPetData(ServiceEventHandler? callback, object? userData) =>
        Get<PetData>(WebService.mContentURL, GET_CURRENT_PET, callback, userData);

    /// <summary>
    /// The record travels as serialised text in a single parameter, and the response is read as a
    /// bool.
    /// </summary>
    public static void SetCurrentPetData(PetData data, ServiceEventHandler? callback, object? userData) =>
        Set<bool>(WebService.mContentURL, SET_CURRENT_PET, callback, userData, (mContentXML, Utilities.ProcessSendObject(data)));

    public static void DeleteCurrentPetData(ServiceEventHandler? callback, object? userData) =>
        Set<bool>(WebService.mContentURL, DEL_CURRENT_PET, callback, userData);

    public static void GetAdoptedPetData(ServiceEventHandler? callback, object? userData) =>
        Get<PetData>(WebService.mContentURL, GET_ADOPTED_PET, callback, userData);

    public static void SetAdoptedPetData(PetData data, ServiceEventHandler? callback, object? userData) =>
        Set<bool>(WebService.mContentURL, SET_ADOPTED_PET, callback, userData, (mContentXML, Utilities.ProcessSendObject(data)));

    /// <summary>
    /// Only the ID is sent, so the pet must already exist on the server. The flag is passed on as
    /// it is; nothing here updates local pets to match.
    /// </summary>
    public static void SetSelectedPet(int raisedPetID, bool unselectOtherPets, ServiceEventHandler? callback, object? userData) =>
        Set<bool>(WebService.mContentURL, SET_SELECTED_PET, callback, userData, (mRaisedPetID, raisedPetID), (mUnselectOtherPets, unselectOtherPets));

    /// <summary>Gets a user's pets of one type, without those that were released.</summary>
    public static void GetActivePet(string userID, int petTypeID, ServiceEventHandler? callback, object? userData) =>
        Get<RaisedPetData[]>(WebService.mContentURL, GET_ACTIVE_RAISED_PET, callback, userData, (PetService.mPetTypeID, petTypeID), (PARAM_USER_ID, userID));

    /// <summary>
    /// Sends the types as one comma-separated text, so 5 and 12 become "5,12"; the invariant
    /// culture keeps the digits and signs independent of the player's language. An empty array
    /// gives an empty text, and a null array throws before anything is sent.
    /// </summary>
    public static void GetUnselectedPetsByTypes(string userID, int[] petTypeIDs, ServiceEventHandler? callback, object? userData) => Get<RaisedPetData[]>(
        WebService.mContentURL,
        GET_UNSELECTED_PETS_BY_TYPES,
        callback,
        userData,
        (PARAM_USER_ID, userID),
        (mPetTypeIDs, string.Join(',', Array.ConvertAll(petTypeIDs, static type => type.ToString(CultureInfo.InvariantCulture)))));

    /// <summary>
    /// Goes to the V2 address, unlike the other requests here that return lists of pets, so the
    /// base URL can't be swapped for theirs.
    /// </summary>
    public static void GetAllActivePetsByuserId(string userID, bool active, ServiceEventHandler? callback, object? userData) =>
        Get<RaisedPetData[]>(WebService.mContentV2URL, GET_ALL_ACTIVE_PETS_BY_USER_ID, callback, userData, (PARAM_USER_ID, userID), (mActive, active));

    /// <summary>
    /// Sends the same parameters as GetActivePet and reads the same type of response; the method
    /// name alone decides which pets come back.
    /// </summary>
    public static void GetReleasedPet(string userID, int petTypeID, ServiceEventHandler? callback, object? userData) =>
        Get<RaisedPetData[]>(WebService.mContentURL, GET_RELEASED_RAISED_PET, callback, userData, (PetService.mPetTypeID, petTypeID), (PARAM_USER_ID, userID));

    /// <summary>Creates a pet of which only the type is known. If the request is repeated, it creates a second one.</summary>
    public static void CreateRaisedPet(int petTypeID, bool selectPet, bool unselectOtherPets, ServiceEventHandler? callback, object? userData)
    {
        // Fills in just these three fields. The product group, the items and the pet's data stay
        // null, in contrast to the content made by SerializeCreation.
        var content = new RaisedPetRequest { PetTypeID = petTypeID, SetAsSelectedPet = selectPet, UnSelectOtherPets = unselectOtherPets };
        ServiceRequest request = NewRequest(WebService.mContentV2URL, CREATE_RAISED_PET, callback, userData, (mRequest, Utilities.SerializeToString(content)));
        ServiceCall<RaisedPetData>.Create(request).DoSet();
    }

    /// <summary>Creates a pet from its data and uses up the items that it hatches from: both or neither.</summary>
    public static void CreatePet(
        int petTypeID,
        bool selectPet,
        bool unselectOtherPets,
        RaisedPetData data,
        CommonInventoryRequest[]? items,
        ServiceEventHandler? callback,
        object? userData) =>
        ServiceCall<CreatePetResponse>
            .Create(NewCreationRequest(SerializeCreation(petTypeID, selectPet, unselectOtherPets, data, items), callback, userData))
            .DoSet();

    /// <summary>Gets the pets that a user has selected, or the others.</summary>
    public static void GetSelectedRaisedPet(string userID, bool selected, ServiceEventHandler? callback, object? userData)
    {
        // Built without NewRequest, so the callback has to be limited to the current user here. A
        // null callback stays null instead of being wrapped.
        var request = new ServiceRequest
        {
            _Type = GET_SELECTED_RAISED_PET,
            _URL = WebService.mContentURL + GET_SELECTED_RAISED_PET,
            _EventDelegate = callback is null ? null : UserSession.LimitToCurrentUser(callback),
            _UserData = userData,
        };
        request.AddParam(PARAM_USER_ID, userID);
        request.AddParam(mIsActive, selected);
        DoGet<RaisedPetData[]>(request);
    }

    /// <summary>Releases a pet.</summary>
    public static void SetRaisedPetInactive(int petID, ServiceEventHandler? callback, object? userData) =>
        Set<bool>(WebService.mContentURL, SET_RAISED_PET_INACTIVE, callback, userData, (mRaisedPetID, petID));

    /// <summary>Saves a pet and uses up items: both or neither.</summary>
    public static void SetRaisedPet(RaisedPetData data, CommonInventoryRequest[]? items, ServiceEventHandler? callback, object? userData) =>
        ServiceCall<SetRaisedPetResponse>.Create(NewChangeRequest(SerializeChange(data, items), callback, userData)).DoSet();

    public static void GetSelectedRaisedPetByType(string userID, int petTypeID, bool selected, ServiceEventHandler? callback, object? userData) =>
        Get<RaisedPetData[]>(
            WebService.mContentURL,
            GET_SELECTED_RAISED_PET_BY_TYPE,
            callback,
            userData,
            (PARAM_USER_ID, userID),
            (PetService.mPetTypeID, petTypeID),
            (mIsActive, selected));

    /// <summary>Returns the content of the request sent by <see cref="CreatePet"/>.</summary>
    internal static string SerializeCreation(int petTypeID, bool selectPet, bool unselectOtherPets, RaisedPetData data, CommonInventoryRequest[]? items) =>
        Utilities.ProcessSendObject(new RaisedPetRequest
        {
            PetTypeID = petTypeID,
            SetAsSelectedPet = selectPet,
            UnSelectOtherPets = unselectOtherPets,
            ProductGroupID = ProductConfig.pProductGroupID,
            CommonInventoryRequests = items,
            RaisedPetData = data,
        });

    /// <summary>
    /// Takes finished content, so that serialising and sending can happen at different times.
    /// Changes made to the pet's data after SerializeCreation has run are therefore not in the
    /// request.
    /// </summary>
    internal static ServiceRequest NewCreationRequest(string content, ServiceEventHandler? callback = null, object? userData = null) =>
        NewSignedRequest(WebService.mContentV2URL, CREATE_PET, callback, userData, (mRequest, content));

    /// <summary>Returns the content of the request sent by <see cref="SetRaisedPet"/>.</summary>
    internal static string SerializeChange(RaisedPetData data, CommonInventoryRequest[]? items) =>
        Utilities.ProcessSendObject(new RaisedPetRequest { CommonInventoryRequests = items, RaisedPetData = data });

    /// <summary>
    /// Counterpart of NewCreationRequest for saving a pet. It goes to the V3 address, while
    /// creation goes to V2, so the two can't share one base URL.
    /// </summary>
    internal static ServiceRequest NewChangeRequest(string content, ServiceEventHandler? callback = null, object? userData = null) =>
        NewSignedRequest(WebService.mContentV3URL, SET_ACTIVE_RAISED_PET, callback, userData, (mRequest, content));

    /// <summary>
    /// T is the type that the response is read as: a single PetData or an array of RaisedPetData,
    /// depending on the server method.
    /// </summary>
    private static void Get<T>(
        string baseURL, string method, ServiceEventHandler? callback, object? userData, params ReadOnlySpan<(string Name, object Value)> fields) =>
        DoGet<T>(NewRequest(baseURL, method, callback, userData, fields));

    /// <summary>Treats an unreadable response as an error, so that it isn't mistaken for a user without pets.</summary>
    private static void DoGet<T>(ServiceRequest request)
    {
        // The flag has to be set before DoGet starts the call, or it would come too late to affect
        // how the response is handled.
        var call = ServiceCall<T>.Create(request);
        call.pMustBeReadable = true;
        call.DoGet();
    }

    /// <summary>
    /// For writes whose parameters are plain fields. It differs from Get in that the request is
    /// signed and that an unreadable response isn't singled out as an error.
    /// </summary>
    private static void Set<T>(
        string baseURL, string method, ServiceEventHandler? callback, object? userData, params ReadOnlySpan<(string Name, object Value)> fields) =>
        ServiceCall<T>.Create(NewSignedRequest(baseURL, method, callback, userData, fields)).DoSet();

    private static ServiceRequest NewSignedRequest(
        string baseURL, string method, ServiceEventHandler? callback, object? userData, params ReadOnlySpan<(string Name, object Value)> fields)
    {
        // The parameters must be complete before signing; one that is added to the returned
        // request would not have been there when it was signed.
        ServiceRequest request = NewRequest(baseURL, method, callback, userData, fields);
        WebService.Sign(request);
        return request;
    }

    private static ServiceRequest NewRequest(
        string baseURL, string method, ServiceEventHandler? callback, object? userData, params ReadOnlySpan<(string Name, object Value)> fields)
    {
        // Wrapping the callback here is what makes responses for a player who has logged out go
        // unheard. A null callback is passed on as null, for callers that don't need the result.
        ServiceRequest request = WebService.NewRequest(baseURL, method, callback is null ? null : UserSession.LimitToCurrentUser(callback), userData);
        foreach ((string name, object value) in fields)
        {
            request.AddParam(name, value);
        }
        return request;
    }
}

/// <summary>
/// Shared by plain creation, creation with items, and saving, each of which fills in different
/// fields. The short element names are the format agreed with the server, so the C# names may
/// change but these may not. Nullable fields tell "not set" from false or 0; PetTypeID can't, so it
/// is 0 when a pet is saved, and the pet is then described by its data alone.
/// </summary>
[XmlRoot("RPR")]
public class RaisedPetRequest
{
    [XmlElement("ptid")]
    public int PetTypeID;

    [XmlElement("uid")]
    public Guid? UserID;

    [XmlElement("SASP")]
    public bool? SetAsSelectedPet;

    [XmlElement("USOP")]
    public bool? UnSelectOtherPets;

    [XmlElement("pgid")]
    public int? ProductGroupID;

    /// <summary>The part of the inventory that the items are taken from.</summary>
    [XmlElement("cid")]
    public int? ContainerId;

    /// <summary>The items that are used up.</summary>
    [XmlElement("cir")]
    public CommonInventoryRequest[]? CommonInventoryRequests;

    /// <summary>
    /// Null when CreateRaisedPet asks for a pet of which just the type is given; otherwise the full
    /// record to create or save.
    /// </summary>
    [XmlElement("rpd")]
    public RaisedPetData? RaisedPetData;
}

[XmlRoot("CPR")]
public class CreatePetResponse
{
    /// <summary>The new pet; null if nothing was created.</summary>
    [XmlElement("rpd")]
    public RaisedPetData? RaisedPetData;

    /// <summary>
    /// Uses the same element name as the items in the request, but holds one response object and
    /// not an array of requests.
    /// </summary>
    [XmlElement("cir")]
    public CommonInventoryResponse? UserCommonInventoryResponse;
}

/// <summary>
/// The root element takes its name from the class, so renaming the class changes the XML that can
/// be read.
/// </summary>
[XmlRoot(nameof(SetRaisedPetResponse))]
public class SetRaisedPetResponse
{
    /// <summary>
    /// Without an attribute, the field's own name is the element name, and the same goes for the
    /// result below.
    /// </summary>
    public string? ErrorMessage;

    /// <summary>
    /// Starts as Failure so that a response without this element isn't taken for a success. The
    /// enum has no member for 0, so without this value the field would hold an undefined result.
    /// </summary>
    public RaisedPetSetResult RaisedPetSetResult = RaisedPetSetResult.Failure;

    [XmlElement("cir")]
    public CommonInventoryResponse? UserCommonInventoryResponse;
}

/// <summary>
/// The XML carries the numbers as text, so "4" is read as InvalidPetName. The attributes and the
/// numeric values are separate and have to be kept in step; XmlSerializer can't read a number that
/// has no member here.
/// </summary>
public enum RaisedPetSetResult
{
    [XmlEnum("1")]
    Success = 1,

    [XmlEnum("2")]
    Failure = 2,

    [XmlEnum("3")]
    Invalid = 3,

    [XmlEnum("4")]
    InvalidPetName = 4,
}
