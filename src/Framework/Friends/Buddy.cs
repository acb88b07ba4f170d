using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>How a friendship stands. The services know it by the numbers.</summary>
public enum BuddyStatus
{
    [XmlEnum("0")]
    Unknown,

    /// <summary>The player has asked, and waits.</summary>
    [XmlEnum("1")]
    PendingApprovalFromOther,

    /// <summary>The other player has asked, and waits.</summary>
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

/// <summary>Another player whom the player knows.</summary>
[XmlRoot(nameof(Buddy))]
public class Buddy
{
    public string UserID = "";
    public string DisplayName = "";
    public BuddyStatus Status;

    /// <summary>When it began.</summary>
    public DateTime CreateDate;

    public bool Online;
    public bool OnMobile;

    /// <summary>Stands before the others.</summary>
    public bool BestBuddy;

    /// <summary>Requests and blocked players are in the list, too.</summary>
    public bool pIsFriend => Status is BuddyStatus.Approved or BuddyStatus.Unknown;
}

/// <summary>Where a friend plays.</summary>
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

/// <summary>How it ended when the player wanted to join a friend. The services know it by the numbers.</summary>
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

/// <summary>The kinds of messages between friends, as <see cref="Message.MessageInfo.MessageTypeID"/> has them.</summary>
public enum BuddyMessageType
{
    FACEOFF_INVITE = -5,
    REFUSAL = -2,
    INVITE = -1,
    APPROVE = 5,
    PRIVATE_PARTY_INVITE = 6,
}

/// <summary>A friend with what it last posted.</summary>
public class BuddyStatusMessage
{
    public Buddy Buddy = new();
    public Message.Message StatusMessage = new();
}

/// <summary>Whom the player approves.</summary>
public class BuddyData
{
    public string _UserID = "";

    /// <summary>The other one had the player's friend code, and becomes a best friend.</summary>
    public bool _AddFromBFFCode;
}
