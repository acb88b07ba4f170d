/*
 * Builds and sends the web requests that read and change the positions of items in a user's room.
 * Get adds its parameters and sends at once, whereas Set leaves the building to NewChangeRequest
 * and only sends the result. A change that is sent directly and one that a caller stores first
 * therefore have the same parameters and are signed the same way.
 */
namespace Veltrix.Room;

/// <summary>Requests about the items in users' rooms.</summary>
public static class UserItemPositionService
{
    public const string GET_USER_ROOM_ITEM_POSITIONS = "GetUserRoomItemPositions";
    public const string SET_USER_ROOM_ITEM_POSITIONS = "SetUserRoomItemPositions";

    /// <summary>
    /// These names go into the request exactly as written, and their casing is not uniform: userId,
    /// but roomID.
    /// </summary>
    public const string PARAM_USER_ID = "userId";
    public const string PARAM_ROOM_ID = "roomID";
    public const string PARAM_CREATE_XML = "createXML";
    public const string PARAM_UPDATE_XML = "updateXML";
    public const string PARAM_REMOVE_XML = "removeXML";

    /// <summary>The response is a <see cref="UserItemPositionList"/>.</summary>
    public static void Get(string userID, string roomID, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_USER_ROOM_ITEM_POSITIONS, callback, userData);
        request.AddParam(PARAM_USER_ID, userID);
        request.AddParam(PARAM_ROOM_ID, roomID);
        ServiceCall<UserItemPositionList>.Create(request).DoGet();
    }

    /// <summary>Sends changes, which the server applies completely or not at all; the response is a <see cref="UserItemPositionSetResponse"/>.</summary>
    public static void Set(
        string roomID,
        UserItemPositionSetRequest[] createList,
        UserItemPositionSetRequest[] updateList,
        int[] removeList,
        ServiceEventHandler callback,
        object? userData) =>
        ServiceCall<UserItemPositionSetResponse>.Create(NewChangeRequest(roomID, createList, updateList, removeList, callback, userData)).DoSet();

    /// <summary>Creates a request with changes, for callers that store it until there is a response.</summary>
    internal static ServiceRequest NewChangeRequest(
        string roomID,
        UserItemPositionSetRequest[] createList,
        UserItemPositionSetRequest[] updateList,
        int[] removeList,
        ServiceEventHandler? callback = null,
        object? userData = null)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, SET_USER_ROOM_ITEM_POSITIONS, callback, userData);
        // The three lists are separate parameters, so a single request can create, update and
        // remove items together.
        request.AddParam(PARAM_CREATE_XML, Utilities.ProcessSendObject(createList));
        request.AddParam(PARAM_UPDATE_XML, Utilities.ProcessSendObject(updateList));
        request.AddParam(PARAM_REMOVE_XML, Utilities.ProcessSendObject(removeList));
        request.AddParam(PARAM_ROOM_ID, roomID);
        // Signing follows the last parameter; add new parameters above this line, so that they are
        // in the request when it is signed.
        WebService.Sign(request);
        return request;
    }
}
