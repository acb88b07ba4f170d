using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>The state of a friendship. The web services use the numbers.</summary>
public enum BuddyStatus
{
    /// <summary>The server has sent no status.</summary>
    [XmlEnum("0")]
    Unknown,

    /// <summary>The player sent a friend request that is not answered yet.</summary>
    [XmlEnum("1")]
    PendingApprovalFromOther,

    /// <summary>The other player sent a friend request that the player has not answered yet.</summary>
    [XmlEnum("2")]
    PendingApprovalFromSelf,

    [XmlEnum("3")]
    Approved,

    [XmlEnum("4")]
    BlockedByOther,

    [XmlEnum("5")]
    BlockedBySelf,

    [XmlEnum("6")]
    BlockedByBoth,
}

/// <summary>An entry of the player's friends list: a friend, a friend request or a blocked player.</summary>
[XmlRoot(nameof(Buddy))]
public class Buddy
{
    public string UserID = "";
    public string DisplayName = "";
    public BuddyStatus Status;

    /// <summary>
    /// When the player became a friend, sent or received the request, or was blocked; as the server last sent it. Changes that the game
    /// makes to the list don't update it.
    /// </summary>
    public DateTime CreateDate;

    public bool Online;
    public bool OnMobile;

    /// <summary>Whether this is a best friend; those are listed first.</summary>
    public bool BestBuddy;

    /// <summary>Whether this is a friend, and not a friend request or a blocked player. An entry without a status counts as a friend.</summary>
    public bool pIsFriend => Status is BuddyStatus.Approved or BuddyStatus.Unknown;
}

/// <summary>The server and room in which a friend is playing.</summary>
[XmlRoot(nameof(BuddyLocation))]
public class BuddyLocation
{
    public string? UserID;
    public string? Server;
    public string? Zone;
    public string? Room;
    public int MultiplayerID;
    public string? ServerVersion;
    public string? AppName;
}

/// <summary>The result of trying to join a friend. The web services use the numbers.</summary>
public enum JoinBuddyResultType
{
    [XmlEnum("0")]
    JoinSuccess,

    [XmlEnum("1")]
    JoinFailedHandled,

    [XmlEnum("2")]
    JoinFailedCommon,

    [XmlEnum("3")]
    JoinFailedBuddyLeft,
}

/// <summary>The kinds of messages between friends, as in <see cref="Message.MessageInfo.MessageTypeID"/>.</summary>
public enum BuddyMessageType
{
    FACEOFF_INVITE = -5,
    REFUSAL = -2,
    INVITE = -1,
    APPROVE = 5,
    PRIVATE_PARTY_INVITE = 6,
}

/// <summary>A friend and a message that the friend posted.</summary>
public class BuddyStatusMessage
{
    public Buddy Buddy = new();
    public Message.Message StatusMessage = new();
}

/// <summary>A friend request that the player approves, while the server is being called.</summary>
public class BuddyData
{
    public string _UserID = "";

    /// <summary>Whether the other player used the player's friend code and so becomes a best friend.</summary>
    public bool _AddFromBFFCode;
}
