using Veltrix.Message;

namespace Veltrix.Friends;

// Messages from friends and about them.
public partial class BuddyList
{
    private const string MESSAGE_SCREEN = "PfUiBuddyMessage";
    private const string INVITE_WATCHER = "PfCheckBuddyInviteMessages";
    private const string INVITE_MESSAGE = "ForceInviteMessageUpdate";
    private const string mRefusalMessage = "[[Line1]]=[[{{BuddyUserName}} is not accepting friend requests.]]";
    private const int mRefusalMessageID = 6016;

    private static readonly BuddyStatusComparer mBSC = new();
    private static readonly List<SceneObject> mInviteMessageListeners = [];

    private static ArrayOfMessage? mStatusMessages;

    /// <summary>Messages about friends that the player should see.</summary>
    public static List<MessageInfo> pMessageList { get; } = [];

    /// <summary>Invitations to join a friend.</summary>
    public static List<MessageInfo> pInviteMessageList { get; } = [];

    /// <summary>The friends' posts, newest first.</summary>
    public static List<BuddyStatusMessage> pStatusMessages { get; } = [];

    public static bool pIsStatusReady { get; private set; }

    /// <summary>Loads the friends' posts.</summary>
    public static void GetBuddyStatusList() => BuddyService.GetBuddyStatusList(LimitToSession(ServiceEventHandler), null);

    public static void MessagesReceived() => SyncUiStatus();

    /// <summary>Adds an object that receives "ForceInviteMessageUpdate" when a friend invites the player.</summary>
    public static void AddInviteMessageListener(SceneObject? listener)
    {
        if (listener != null && !mInviteMessageListeners.Contains(listener))
        {
            mInviteMessageListeners.Add(listener);
        }
    }

    public static void RemoveInviteMessageListener(SceneObject listener) => mInviteMessageListeners.Remove(listener);

    public static void AddRefusal(string fromUserID)
    {
        AddMessage(new MessageInfo
        {
            FromUserID = fromUserID,
            MemberMessage = StringTable.GetStringData(mRefusalMessageID, mRefusalMessage),
            MessageTypeID = (int)BuddyMessageType.REFUSAL,
        });
        MessagesReceived();
    }

    /// <summary>Inserts a message before the friend requests; a group's invitation is only added once.</summary>
    public static void AddMessage(MessageInfo messageInfo)
    {
        if (messageInfo.MessageTypeID == MessageInfoType.GroupInvite
            && pMessageList.Exists(message =>
                message.MessageTypeID == MessageInfoType.GroupInvite && message.FromUserID == messageInfo.FromUserID && message.Data == messageInfo.Data))
        {
            DeleteFromQueue(messageInfo);
            return;
        }
        int index = pMessageList.FindIndex(static message => message.MessageTypeID == (int)BuddyMessageType.APPROVE);
        pMessageList.Insert(index < 0 ? pMessageList.Count : index, messageInfo);
    }

    public static void RemoveMessage(int index) => pMessageList.RemoveAt(index);

    /// <summary>Removes invitations and friend requests; they are loaded again.</summary>
    public static void ClearMessages()
    {
        int first = pMessageList.FindIndex(static message => message.MessageTypeID is (int)BuddyMessageType.APPROVE or MessageInfoType.GroupInvite);
        if (first >= 0)
        {
            pMessageList.RemoveRange(first, pMessageList.Count - first);
        }
        pInviteMessageList.Clear();
    }

    /// <summary>
    /// Adds an invitation to join a friend. It replaces an older one from the same friend, unless that is the first in the list,
    /// which may be on the screen.
    /// </summary>
    public static void AddInvite(string fromUserID, string fromZone, int type)
    {
        for (int i = 0; i < pInviteMessageList.Count; i++)
        {
            MessageInfo message = pInviteMessageList[i];
            if (message.FromUserID != fromUserID)
            {
                continue;
            }
            if (message.Data == fromZone && message.MessageTypeID == type)
            {
                return;
            }
            if (i > 0)
            {
                pInviteMessageList.RemoveAt(i);
                break;
            }
        }
        pInviteMessageList.Add(new MessageInfo { FromUserID = fromUserID, Data = fromZone, MessageTypeID = type });
        SceneObject? watcher = Finder.ByName(INVITE_WATCHER);
        if (watcher != null)
        {
            watcher.Send(INVITE_MESSAGE);
        }
        foreach (SceneObject listener in mInviteMessageListeners.ToArray())
        {
            if (listener != null)
            {
                listener.Send(INVITE_MESSAGE);
            }
        }
    }

    /// <summary>Removes the messages of a player whose friend request is settled, unless the message screen is open.</summary>
    public static void RemoveApproval(string fromUserID)
    {
        if (Finder.ByName(MESSAGE_SCREEN) != null)
        {
            return;
        }
        foreach (MessageInfo message in pMessageList.FindAll(message => message.FromUserID == fromUserID))
        {
            DeleteFromQueue(message);
            pMessageList.Remove(message);
            MessagesReceived();
        }
    }

    /// <summary>Finds the friend who wrote each post; posts by other players are left out.</summary>
    public static void SyncBuddyStatus(bool isNew)
    {
        pIsStatusReady = true;
        pStatusMessages.Clear();
        foreach (Message.Message message in mStatusMessages?.Messages ?? [])
        {
            if (message.Creator is { } creator && Find(creator) is { } buddy)
            {
                pStatusMessages.Add(new BuddyStatusMessage { Buddy = buddy, StatusMessage = message });
            }
        }
        pStatusMessages.Sort(mBSC);
    }

    private static void DeleteFromQueue(MessageInfo message)
    {
        if (message.UserMessageQueueID is { } id)
        {
            BuddyService.SaveMessage(id, isNew: false, isDeleted: true, null, null);
        }
    }
}
