using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>A user's account record.</summary>
[XmlRoot("UserInfo", Namespace = XmlNamespaces.SERVICE)]
[XmlType(Namespace = XmlNamespaces.SERVICE)]
public partial class UserInfo
{
    public string? MembershipID;

    /// <summary>A GUID as lower-case text.</summary>
    public string UserID = "";

    /// <summary>ID of the parent account, if this is a child's account.</summary>
    public string ParentUserID = "";

    public string? Username;
    public string? FirstName;
    public bool MultiplayerEnabled;
    public DateTime? BirthDate;
    public Gender? GenderID;

    /// <summary>In years.</summary>
    public int? Age;

    public string? Partner;

    [XmlElement("lid")]
    public string? Locale;

    [XmlElement("oce")]
    public bool OpenChatEnabled;

    public bool IsApproved;
    public DateTime? RegistrationDate;

    [XmlElement("FBID")]
    public long? FacebookUserID;

    public DateTime? CreationDate;
}

public enum Gender
{
    [XmlEnum("0")]
    Unknown,

    [XmlEnum("1")]
    Male,

    [XmlEnum("2")]
    Female,
}
