using System.Globalization;
using System.Xml.Serialization;

namespace Veltrix.Message;

public enum MessageListType
{
    MessageBoard = 1,
    UserStatus = 2,
    News = 3,
}

public enum MessageResultStatus
{
    PASSED = 0,
    FAILED = 2,
    BLOCKED = 3,
    ChatBanned = 4,
    ChatNotAllowed = 5,
    NoPermission = 6,
}

/// <summary>Which part of a conversation to load: the messages around a certain one, before it or after it.</summary>
public enum ConversationFilter
{
    Centered,
    Backward,
    Forward,
}

public enum CombinedMessageType
{
    NONE = 0,
    ALL = 1,
    MESSAGE_BOARD = 2,
    USER_MESSAGE_QUEUE = 3,
    CHALLENGE = 4,
    ANNOUNCEMENT = 5,
    NEWS = 7,
}

[XmlRoot(nameof(MessageList))]
public class MessageList
{
    public int? ID;
    public string? UserID;
    public MessageListType Type = MessageListType.MessageBoard;
    public int LastMessageID;
    public Message[]? Messages;
}

[XmlRoot(nameof(Conversation))]
public class Conversation
{
    public int ConversationID;
    public Message[]? Messages;
    public bool MoreBackward;
    public bool MoreForeward;
}

/// <summary>A phrase that a user can choose as a message.</summary>
[XmlRoot(nameof(MessagePhrase))]
public class MessagePhrase
{
    public int ID;
    public string? Text;
    public bool Removed;
}

[XmlRoot(nameof(PhraseList))]
public class PhraseList
{
    [XmlElement("Phrase")]
    public MessagePhrase[]? Phrases;
}

/// <summary>Sorts phrases alphabetically, in the order of the user's language.</summary>
public class PhraseListComparer : IComparer<MessagePhrase>
{
    public int Compare(MessagePhrase? x, MessagePhrase? y) => string.Compare(x?.Text, y?.Text, CultureInfo.CurrentCulture, CompareOptions.None);
}

[XmlRoot(nameof(MessageBoardPostResult))]
public class MessageBoardPostResult
{
    public int ErrorID;
    public int? MessageID;
    public DateTime CreateTime;
    public DateTime? UpdateDate;
}

[XmlRoot(nameof(RMFMessageBoardPostResult))]
public class RMFMessageBoardPostResult : MessageBoardPostResult
{
    public string? ResponseID;
    public int MaxResult;
    public MessageResultStatus resultStatus = MessageResultStatus.FAILED;

    /// <summary>The text as other users see it.</summary>
    public string? filteredMessage;

    public string? originalMessage;
}

[XmlRoot(nameof(CombinedListMessage))]
public class CombinedListMessage
{
    /// <summary>One of <see cref="CombinedMessageType"/>.</summary>
    public int MessageType;

    public DateTime MessageDate;

    [XmlElement("Body")]
    public string? MessageBody;
}
