using System.Xml.Serialization;

namespace Veltrix.Message;

/// <summary>How a message was written: chosen from phrases, or with allowed words only.</summary>
public enum MessageLevel
{
    Canned = 1,
    WhiteList = 2,
}

public enum MessageType
{
    Chat = 1,
    Post = 2,
    News = 3,
}

/// <summary>A message that a user wrote for others.</summary>
[XmlRoot(nameof(Message))]
public class Message
{
    public int? MessageID;

    /// <summary>The author's user id.</summary>
    public string? Creator;

    public MessageLevel MessageLevel = MessageLevel.Canned;
    public MessageType MessageType = MessageType.Post;
    public string? Content;
    public int? ReplyToMessageID;
    public DateTime CreateTime;
    public DateTime? UpdateDate;
    public int ConversationID;
    public string? DisplayAttribute;
}

[XmlRoot(nameof(ArrayOfMessage))]
public class ArrayOfMessage
{
    [XmlElement(nameof(Message))]
    public Message[]? Messages;
}
