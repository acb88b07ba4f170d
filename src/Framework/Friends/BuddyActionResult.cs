using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>How it ended when the player wanted to add a friend. The services know it by the numbers.</summary>
public enum BuddyActionResultType
{
    [XmlEnum("0")]
    Unknown,

    [XmlEnum("1")]
    Success,

    [XmlEnum("2")]
    BuddyListFull,

    [XmlEnum("3")]
    FriendBuddyListFull,

    [XmlEnum("4")]
    AlreadyInList,

    [XmlEnum("5")]
    InvalidFriendCode,

    [XmlEnum("6")]
    CannotAddSelf,
}

[XmlRoot(nameof(BuddyActionResult))]
public class BuddyActionResult
{
    public BuddyActionResultType Result;

    /// <summary>How the friendship stands now.</summary>
    public BuddyStatus Status;

    public string? BuddyUserID;
}

[XmlRoot(nameof(ArrayOfBuddyActionResult), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfBuddyActionResult
{
    [XmlElement(nameof(BuddyActionResult))]
    public BuddyActionResult[]? BuddyActionResult;
}
