using Veltrix.Message;

namespace Veltrix.Friends;

// What is said between friends and about them.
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

    /// <summary>What the player is to read about friends.</summary>
    public static List<MessageInfo> pMessageList { get; } = [];

    /// <summary>Where friends wait for the player.</summary>
    public static List<MessageInfo> pInviteMessageList { get; } = [];

    /// <summary>What the friends have posted, newest first.</summary>
    public static List<BuddyStatusMessage> pStatusMessages { get; } = [];

    public static bool pIsStatusReady { get; private set; }

    /// <summary>Fetches what the friends have posted.</summary>
    public static void GetBuddyStatusList() => BuddyService.GetBuddyStatusList(Answer(ServiceEventHandler), null);

    public static void MessagesReceived() => SyncUiStatus();

    /// <summary>The object is told "ForceInviteMessageUpdate" when a friend invites the player.</summary>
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

    /// <summary>Adds a message before those who ask; a group's invitation is there only once.</summary>
    public static void AddMessage(MessageInfo messageInfo)
    {
        if (messageInfo.MessageTypeID == MessageInfoType.GroupInvite
            && pMessageList.Exists(other => other.MessageTypeID == MessageInfoType.GroupInvite && other.FromUserID == messageInfo.FromUserID && other.Data == messageInfo.Data))
        {
            DeleteFromQueue(messageInfo);
            return;
        }
        int place = pMessageList.FindIndex(static other => other.MessageTypeID == (int)BuddyMessageType.APPROVE);
        pMessageList.Insert(place < 0 ? pMessageList.Count : place, messageInfo);
    }

    public static void RemoveMessage(int index) => pMessageList.RemoveAt(index);

    /// <summary>Forgets invitations and those who ask; they are fetched again.</summary>
    public static void ClearMessages()
    {
        int first = pMessageList.FindIndex(static message => message.MessageTypeID is (int)BuddyMessageType.APPROVE or MessageInfoType.GroupInvite);
        if (first >= 0)
        {
            pMessageList.RemoveRange(first, pMessageList.Count - first);
        }
        pInviteMessageList.Clear();
    }

    /// <summary>A friend waits for the player somewhere. An older invitation of the same friend goes, unless it is just being shown: that is the first one.</summary>
    public static void AddInvite(string fromUserID, string fromZone, int type)
    {
        for (int i = 0; i < pInviteMessageList.Count; i++)
        {
            MessageInfo other = pInviteMessageList[i];
            if (other.FromUserID != fromUserID)
            {
                continue;
            }
            if (other.Data == fromZone && other.MessageTypeID == type)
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

    /// <summary>The request of a player is settled; its messages go, unless they are just being read.</summary>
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

    /// <summary>Finds to each post the friend who wrote it; those of others are left out.</summary>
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
