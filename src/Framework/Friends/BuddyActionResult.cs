using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>The result of trying to add a friend. The web services use the numbers.</summary>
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

    /// <summary>The state of the friendship after the action.</summary>
    public BuddyStatus Status;

    public string? BuddyUserID;
}

[XmlRoot(nameof(ArrayOfBuddyActionResult), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfBuddyActionResult
{
    [XmlElement(nameof(BuddyActionResult))]
    public BuddyActionResult[]? BuddyActionResult;
}
