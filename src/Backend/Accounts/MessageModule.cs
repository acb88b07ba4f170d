/*
 * Registers the web methods that list a user's messages, change their flags and send new ones.
 * MessageQueue does the storing; this class decides who may change a message and what may be sent.
 * Send builds each message from a template in the "Messages" table, which AddTo reads once.
 */
using Backend.Content;
using Backend.Services;
using Veltrix.Message;

namespace Backend.Accounts;

/// <summary>Delivers the messages that wait for a user, and accepts new ones.</summary>
internal sealed class MessageModule : IServiceModule
{
    /// <summary>
    /// Empty until AddTo has read the table; with no templates, Send refuses every message.
    /// </summary>
    private ArrayOfMessageInfo templates = new();

    public void AddTo(ServiceRoutes routes)
    {
        MessageQueue.CreateTables(routes.State);
        templates = ServerTable.Read<ArrayOfMessageInfo>(routes.Options, "Messages");
        routes.Add(new WebMethod(ServiceFamily.Messaging, "GetUserMessageQueue", AuthenticationKind.Token, static call =>
            ServiceResponse.Xml(MessageQueue.GetMessages(call.State, call.User!.Value, call.GetFlag("showOldMessages"), call.GetFlag("showDeletedMessages")))));
        routes.Add(new WebMethod(ServiceFamily.Messaging, "SaveMessage", static call =>
        {
            int message = call.GetNumber("userMessageQueueID");
            // The game also updates the messages of the player's parent.
            bool isOwn = MessageQueue.FindOwner(call.State, message) is { } owner && AccountAccess.AreOneFamily(call.State, owner, call.User!.Value);
            // An unknown message has no owner, so it is treated like one of another family:
            // nothing changes and the answer is false.
            if (isOwn)
            {
                // Both flags are written each time, so a request that only marks a message as read
                // must also repeat its deleted state.
                MessageQueue.SetFlags(call.State, message, call.GetFlag("isNew"), call.GetFlag("isDeleted"));
            }
            return ServiceResponse.Xml(isOwn);
        }));
        routes.Add(new WebMethod(ServiceFamily.Messaging, "SendMessage", call => ServiceResponse.Xml(Send(call)))
        {
            SignedFields = ["toUser", "messageID", "data"],
        });
    }

    /// <summary>Sends one of the predefined messages. The player's own text only fills its placeholders.</summary>
    private bool Send(WebCall call)
    {
        Guid receiver = call.GetUser("toUser");
        int messageId = call.GetNumber("messageID");
        // An unknown template or receiver gives false before anything is stored.
        if (Array.Find(templates.MessageInfo ?? [], message => message.MessageID == messageId) is not { } template
            || !AccountAccess.IsKnown(call.State, receiver))
        {
            return false;
        }
        // The sender comes from the login and the texts from the template; only Data comes from
        // the request. The queue id is left out, because the database assigns it and GetMessages
        // fills it in.
        MessageQueue.Add(call.State, receiver, new MessageInfo
        {
            FromUserID = call.User!.Value.ToString(),
            MessageID = template.MessageID,
            MessageTypeID = template.MessageTypeID,
            MessageTypeName = template.MessageTypeName,
            MemberMessage = template.MemberMessage,
            NonMemberMessage = template.NonMemberMessage,
            Data = call.Get("data"),
        });
        return true;
    }
}
