/*
 * Builds and starts the web calls about friends, their posts and invitations. Each method puts its
 * parameters into a request, chooses the type of the result, and starts the call with DoGet or
 * DoSet; the result arrives later through the callback. Calls that act on another player, and the
 * location and email calls, are signed through CreateSignedCall, while plain loads go straight to
 * ServiceCall. Nothing is kept here between calls: applying a result to the local list is left to
 * the callback, as in BuddyList.
 */
using Veltrix.Message;

namespace Veltrix.Friends;

/// <summary>Web calls about friends.</summary>
public static class BuddyService
{
    /// <summary>
    /// These names serve twice: they go into the request as the method, and BuddyList compares them
    /// with inType to tell the responses apart. Use the constants on both sides.
    /// </summary>
    public const string GET_BUDDY_LIST = "GetBuddyList";
    public const string GET_BUDDY_LIST_BY_USER = "GetBuddyListByUser";
    public const string GET_FRIEND_CODE = UserService.GET_FRIEND_CODE;
    public const string ADD_BUDDY = "AddBuddy";
    public const string ADD_BUDDY_BY_FRIEND_CODE = "AddBuddyByFriendCode";
    public const string ADD_ONE_WAY_BUDDY = "AddOneWayBuddy";
    public const string APPROVE_BUDDY = "ApproveBuddy";
    public const string BLOCK_BUDDY = "BlockBuddy";
    public const string GET_BUDDY_LOCATION = "GetBuddyLocation";
    public const string INVITE_BUDDY = "InviteBuddy";
    public const string REMOVE_BUDDY = "RemoveBuddy";
    public const string UPDATE_BEST_BUDDY = "UpdateBestBuddy";
    public const string GET_DISPLAYNAME_BY_USER_ID = "GetDisplayNameByUserID";
    public const string SAVE_MESSAGE = MessageService.SAVE_MESSAGE;
    public const string GET_BUDDY_STATUS_LIST = "GetBuddyStatusList";
    public const string SEND_FRIEND_INVITE = "SendFriendInvite";

    /// <summary>
    /// A player's ID goes by different names: buddyUserID when acting on a friend, userId when
    /// asking for a display name, childID when loading another player's list. They are not
    /// interchangeable.
    /// </summary>
    public const string PARAM_BEST_BUDDY = "bestBuddy";
    public const string PARAM_BUDDY_USERID = "buddyUserID";
    public const string PARAM_BUDDY_USERIDS = "buddyUserIDs";
    public const string PARAM_FRIEND_CODE = "friendCode";
    public const string PARAM_USERID = "userId";
    public const string PARAM_CHILDID = "childID";
    public const string PARAM_USER_MESSAGE_QUEUEID = MessageService.PARAM_USER_MESSAGE_QUEUEID;
    public const string PARAM_IS_NEW = MessageService.PARAM_IS_NEW;
    public const string PARAM_IS_DELETED = MessageService.PARAM_IS_DELETED;
    public const string PARAM_FIRST_NAME_INVITER = "firstNameInviter";

    // The server expects this misspelt name.
    public const string PARAM_FRIEND_EMAILIDS = "friendEmailds";

    /// <summary>
    /// Names no player, unlike GetBuddyListByUser. BuddyList casts the result to its own type, so
    /// the type argument has to match.
    /// </summary>
    public static void GetBuddyList(ServiceEventHandler? callback, object? userData) =>
        ServiceCall<BuddyList>.Create(NewRequest(GET_BUDDY_LIST, callback, userData)).DoGet();

    /// <summary>Loads another player's friends.</summary>
    public static void GetBuddyListByUser(string userID, ServiceEventHandler? callback, object? userData) =>
        ServiceCall<BuddyList>.Create(NewRequest(GET_BUDDY_LIST_BY_USER, callback, userData, (PARAM_CHILDID, userID))).DoGet();

    public static void GetFriendCode(string userID, ServiceEventHandler? callback, object? userData) => UserService.GetFriendCode(userID, callback, userData);

    /// <summary>
    /// The display name isn't sent. BuddyList passes it as userData, so that it is at hand when the
    /// response comes.
    /// </summary>
    public static void AddBuddy(string userID, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<BuddyActionResult>(NewRequest(ADD_BUDDY, callback, userData, (PARAM_BUDDY_USERID, userID))).DoSet();

    /// <summary>
    /// The caller knows only the code; the player's ID comes back in the BuddyActionResult.
    /// </summary>
    public static void AddBuddyByFriendCode(string code, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<BuddyActionResult>(NewRequest(ADD_BUDDY_BY_FRIEND_CODE, callback, userData, (PARAM_FRIEND_CODE, code))).DoSet();

    /// <summary>Adds players who don't have to agree.</summary>
    public static void AddOneWayBuddy(Guid[] userIDs, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<ArrayOfBuddyActionResult>(
            NewRequest(ADD_ONE_WAY_BUDDY, callback, userData, (PARAM_BUDDY_USERIDS, Utilities.ProcessSendObject(userIDs)))).DoGet();

    /// <summary>
    /// The bool tells whether the server agreed. Whether the player came by a friend code isn't
    /// sent; BuddyList keeps that in userData.
    /// </summary>
    public static void ApproveBuddy(string userID, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<bool>(NewRequest(APPROVE_BUDDY, callback, userData, (PARAM_BUDDY_USERID, userID))).DoSet();

    /// <summary>
    /// One call serves to end a friendship, refuse a request or withdraw one; only the ID is sent.
    /// </summary>
    public static void RemoveBuddy(string userID, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<bool>(NewRequest(REMOVE_BUDDY, callback, userData, (PARAM_BUDDY_USERID, userID))).DoSet();

    public static void BlockBuddy(string userID, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<bool>(NewRequest(BLOCK_BUDDY, callback, userData, (PARAM_BUDDY_USERID, userID))).DoGet();

    /// <summary>Invites a friend to join the player.</summary>
    public static void InviteBuddy(string userID, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<bool>(NewRequest(INVITE_BUDDY, callback, userData, (PARAM_BUDDY_USERID, userID))).DoSet();

    /// <summary>
    /// The result type matters to the caller: BuddyList takes anything but a BuddyLocation as a
    /// failed join.
    /// </summary>
    public static void GetBuddyLocation(string userID, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<BuddyLocation>(NewRequest(GET_BUDDY_LOCATION, callback, userData, (PARAM_BUDDY_USERID, userID))).DoGet();

    /// <summary>
    /// The flag gives the wanted state, true to set and false to clear, so repeating a call doesn't
    /// toggle it. BuddyList.Apply has no case for this name.
    /// </summary>
    public static void UpdateBestBuddy(string userID, bool bestBuddy, ServiceEventHandler? callback, object? userData) =>
        CreateSignedCall<bool>(NewRequest(UPDATE_BEST_BUDDY, callback, userData, (PARAM_BUDDY_USERID, userID), (PARAM_BEST_BUDDY, bestBuddy))).DoSet();

    public static void GetDisplayNameByUserID(string userID, ServiceEventHandler? callback, object? userData) =>
        ServiceCall<string>.Create(NewRequest(GET_DISPLAYNAME_BY_USER_ID, callback, userData, (PARAM_USERID, userID))).DoGet();

    /// <summary>
    /// BuddyList deletes a message from the queue with isNew false and isDeleted true, and passes
    /// no callback because it doesn't wait for the result.
    /// </summary>
    public static void SaveMessage(int userMessageQueueID, bool isNew, bool isDeleted, ServiceEventHandler? callback, object? userData) =>
        MessageService.SaveMessage(userMessageQueueID, isNew, isDeleted, callback, userData);

    /// <summary>Loads the friends' posts.</summary>
    public static void GetBuddyStatusList(ServiceEventHandler? callback, object? userData) =>
        ServiceCall<ArrayOfMessage>.Create(WebService.NewRequest(WebService.mMessageURL, GET_BUDDY_STATUS_LIST, callback, userData)).DoGet();

    /// <summary>Sends email invitations to people who don't play yet.</summary>
    public static void SendFriendInvite(string inviter, string[] emailIDs, ServiceEventHandler? callback, object? userData)
    {
        // Built by hand for the same reason: invitations have a URL of their own. Both parameters
        // are added before the request is signed.
        ServiceRequest request = WebService.NewRequest(WebService.mInviteV2URL, SEND_FRIEND_INVITE, callback, userData);
        request.AddParam(PARAM_FIRST_NAME_INVITER, inviter);
        request.AddParam(PARAM_FRIEND_EMAILIDS, Utilities.ProcessSendObject(emailIDs));
        CreateSignedCall<InviteData>(request).DoGet();
    }

    /// <summary>
    /// Starts a request to the content service and adds the fields in the given order. Without
    /// fields the span is empty and the loop adds nothing, as for GetBuddyList.
    /// </summary>
    private static ServiceRequest NewRequest(
        string method, ServiceEventHandler? callback, object? userData, params ReadOnlySpan<(string Name, object Value)> fields)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, method, callback, userData);
        foreach ((string name, object value) in fields)
        {
            request.AddParam(name, value);
        }
        return request;
    }

    /// <summary>
    /// Signs the request as it stands, so add every parameter before calling this. T is the type in
    /// which the callback expects the result.
    /// </summary>
    private static ServiceCall<T> CreateSignedCall<T>(ServiceRequest request)
    {
        WebService.Sign(request);
        return ServiceCall<T>.Create(request);
    }
}
