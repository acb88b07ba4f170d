using Veltrix.Message;

namespace Veltrix.Accounts;

/// <summary>Web calls for the parent's data. They send the current token, so the caller has to set the parent's token first.</summary>
public static partial class TempServices
{
    public const string GET_USER_MESSAGE_QUEUE = MessageService.GET_USER_MESSAGE_QUEUE;
    public const string GET_USERINFO_BY_TOKEN = "GetUserInfoByApiToken";

    public static void GetUserInfoByApiToken(ServiceEventHandler? inCallback, object? inUserData) =>
        UserService.GetUserInfoByApiToken(inCallback, inUserData);

    public static void GetUserMessageQueue(bool showOld, bool showDeleted, ServiceEventHandler? inCallback, object? inUserData) =>
        MessageService.GetUserMessageQueue(showOld, showDeleted, inCallback, inUserData);
}
