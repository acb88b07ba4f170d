using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>A user's data in another system.</summary>
public class ExternalUserInfo : UserInfo
{
    public int FavoriteTeamID;
    public bool Migrated;
    public Guid? MigratedUserID;
    public string? Password;
    public string? Email;
    public string? ParentEmail;
    public UserChatSetting? UserChatSetting;
    public string? ExternalUserID;
}

/// <summary>An account in another system that is linked to this one.</summary>
public class LinkedExternalUserInfo : ExternalUserInfo
{
    /// <summary>
    /// The linked account's name, as shown to the player. Its XML element has the same name as that of the inherited <see
    /// cref="UserInfo.Username"/>, but another namespace.
    /// </summary>
    [XmlElement("Username")]
    public string? UsersLastName;

    public MembershipUserStatus LoginStatus;
    public bool? IsAccountLinked;
}

/// <summary>A user's chat permissions.</summary>
[XmlRoot("CUS")]
public class UserChatSetting
{
    [XmlElement("UID")]
    public Guid UserID;

    [XmlElement("EOC")]
    public bool EnableOpenChat;

    [XmlElement("EBC")]
    public bool EnableBuddyChat;

    [XmlElement("EPC")]
    public bool EnablePersonalChat;

    [XmlElement("ICB")]
    public bool IsChatBanned;

    [XmlElement("IMA")]
    public bool IsModerationApplied;

    [XmlElement("CAS")]
    public AuthorizationStatus AuthorizationStatus;

    [XmlElement("CMD")]
    public ChatModeration? Moderation;

    [XmlElement("UGI")]
    public List<string> UserGroupIds = [];
}

public enum AuthorizationStatus
{
    [XmlEnum("0")]
    NONE,

    [XmlEnum("1")]
    REQUESTED,

    [XmlEnum("2")]
    ALLOWED,

    [XmlEnum("3")]
    DENIED,

    [XmlEnum("4")]
    EXPIRED,

    [XmlEnum("5")]
    VALIDATION_FAILED,
}

/// <summary>A moderator's decision about a user's chat.</summary>
public class ChatModeration
{
    /// <summary>The user who reported this one.</summary>
    public Guid ReportUserID;

    public string? Action;
    public int Duration;
    public string? Message;
    public DateTime? StartDate;
    public DateTime? EndDate;
    public bool BanChat;
    public int? ActionPriority;
}
