namespace Veltrix.Message;

/// <summary>Web calls for the messages in users' queues.</summary>
public static class MessageService
{
    public const string GET_USER_MESSAGE_QUEUE = "GetUserMessageQueue";
    public const string SAVE_MESSAGE = "SaveMessage";
    public const string SEND_MESSAGE = "SendMessage";
    public const string PARAM_USER_MESSAGE_QUEUEID = "userMessageQueueID";
    public const string PARAM_IS_NEW = "isNew";
    public const string PARAM_IS_DELETED = "isDeleted";

    public static void GetUserMessageQueue(bool showOldMessages, bool showDeletedMessages, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest(GET_USER_MESSAGE_QUEUE, callback, userData);
        request.AddParam("showOldMessages", showOldMessages);
        request.AddParam("showDeletedMessages", showDeletedMessages);
        ServiceCall<ArrayOfMessageInfo>.Create(request).DoGet();
    }

    /// <summary>Saves on the server whether a message is new or deleted.</summary>
    public static void SaveMessage(int userMessageQueueID, bool isNew, bool isDeleted, ServiceEventHandler? callback, object? userData) =>
        ServiceCall<bool>.Create(NewSaveRequest(userMessageQueueID, isNew, isDeleted, callback, userData)).DoGet();

    /// <summary>Creates the request of <see cref="SaveMessage"/>, for callers that store it until the server has responded.</summary>
    public static ServiceRequest NewSaveRequest(
        int userMessageQueueID, bool isNew, bool isDeleted, ServiceEventHandler? callback = null, object? userData = null)
    {
        ServiceRequest request = NewRequest(SAVE_MESSAGE, callback, userData);
        request.AddParam(PARAM_USER_MESSAGE_QUEUEID, userMessageQueueID);
        request.AddParam(PARAM_IS_NEW, isNew);
        request.AddParam(PARAM_IS_DELETED, isDeleted);
        WebService.Sign(request);
        return request;
    }

    /// <summary>Sends a predefined message to another user; <paramref name="data"/> has the values for its placeholders.</summary>
    public static void SendMessage(int messageID, string toUserID, string data, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest(SEND_MESSAGE, callback, userData);
        request.AddParam("data", data);
        request.AddParam("messageID", messageID);
        request.AddParam("toUser", toUserID);
        WebService.Sign(request, toUserID, messageID, data);
        ServiceCall<bool>.Create(request).DoGet();
    }

    private static ServiceRequest NewRequest(string method, ServiceEventHandler? callback, object? userData) =>
        WebService.NewRequest(WebService.mMessagingURL, method, callback, userData);
}
