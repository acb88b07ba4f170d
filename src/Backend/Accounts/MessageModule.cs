using Backend.Content;
using Backend.Services;
using Veltrix.Message;

namespace Backend.Accounts;

/// <summary>Gives users the messages that wait for them, and takes new ones.</summary>
internal sealed class MessageModule : IServiceModule
{
    private ArrayOfMessageInfo templates = new();

    public void AddTo(ServiceRoutes routes)
    {
        MessageQueue.Prepare(routes.State);
        templates = ServerTable.Read<ArrayOfMessageInfo>(routes.Options, "Messages");
        routes.Add(new WebMethod(ServiceFamily.Messaging, "GetUserMessageQueue", static call =>
            WebAnswer.Xml(MessageQueue.Of(call.State, call.User!.Value, call.GetFlag("showOldMessages"), call.GetFlag("showDeletedMessages")))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Messaging, "SaveMessage", static call =>
        {
            int message = call.GetNumber("userMessageQueueID");
            // The game saves its parent's messages, too.
            bool isOwn = MessageQueue.OwnerOf(call.State, message) is { } owner && AccountAccess.AreOneFamily(call.State, owner, call.User!.Value);
            if (isOwn)
            {
                MessageQueue.Mark(call.State, message, call.GetFlag("isNew"), call.GetFlag("isDeleted"));
            }
            return WebAnswer.Xml(isOwn);
        }));
        routes.Add(new WebMethod(ServiceFamily.Messaging, "SendMessage", call => WebAnswer.Xml(Send(call))) { SignedFields = ["toUser", "messageID", "data"] });
    }

    /// <summary>Players choose among given texts; what they add fills the gaps.</summary>
    private bool Send(WebCall call)
    {
        Guid receiver = call.GetUser("toUser");
        int wanted = call.GetNumber("messageID");
        if (Array.Find(templates.MessageInfo ?? [], message => message.MessageID == wanted) is not { } template || !AccountAccess.IsKnown(call.State, receiver))
        {
            return false;
        }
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
