/*
 * Forwards one call to UserService and builds the other, for the message queue, itself. Neither
 * returns a result: the callback and inUserData go along with the request.
 */
namespace Veltrix.Accounts;

/// <summary>The calls that are made with the parent account's token.</summary>
public static partial class TempServices
{
    public const string GET_USER_MESSAGE_QUEUE = "GetUserMessageQueue";
    public const string GET_USERINFO_BY_TOKEN = "GetUserInfoByApiToken";

    private const string mShowOldMessages = "showOldMessages";
    private const string mShowDeletedMessages = "showDeletedMessages";

    public static void GetUserInfoByApiToken(ServiceEventHandler? inCallback, object? inUserData) =>
        UserService.GetUserInfoByApiToken(inCallback, inUserData);

    public static void GetUserMessageQueue(bool showOld, bool showDeleted, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mMessagingURL, GET_USER_MESSAGE_QUEUE, inCallback, inUserData);
        // Both flags are sent even when false, and have to be added before DoGet starts the call.
        request.AddParam(mShowOldMessages, showOld);
        request.AddParam(mShowDeletedMessages, showDeleted);
        ServiceCall<Message.ArrayOfMessageInfo>.Create(request).DoGet();
    }
}
