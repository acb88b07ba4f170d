using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>The result of sending an invitation email.</summary>
public enum MailingResult
{
    Sent = 0,
    InvalidEmailAddress = 1,
    CannotParseAuthorizationKey = 2,

    /// <summary>Sent, but this address had been invited before.</summary>
    SentNoReward = 3,

    GenericError = 99,
}

public enum EmailType
{
    [XmlEnum("1")]
    SocialBox = 1,
}

/// <summary>The results of the player's invitations.</summary>
[XmlRoot(nameof(InviteData))]
public class InviteData
{
    /// <summary>Whether the name filter allows the player's name; if not, nothing was sent.</summary>
    [XmlElement("NameFilterResponse")]
    public bool FilterNameResponse;

    [XmlElement("FriendInfo")]
    public InviteFriendResult[]? InviteFriendResult;
}

[XmlRoot(nameof(InviteFriendResult))]
public class InviteFriendResult
{
    public string? Email;
    public MailingResult MailingResult;
}

[XmlRoot(nameof(FriendInviteRequest))]
public class FriendInviteRequest
{
    public string? InviterName;
    public string[]? FriendEmailIDs;
    public string? UserID;
    public int? ProductGroupID;
    public int? ProductID;
    public string? GroupID;
    public string? Secret;
    public EmailType? EmailType;
}

[XmlRoot(nameof(InviteProcessRequest))]
public class InviteProcessRequest
{
    public Guid InviterID { get; set; }

    public Guid? GroupID { get; set; }

    public string? InviteeEmail { get; set; }
}
