using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>One account of a login's answer.</summary>
public class UserLoginInfo
{
    public string? UserName;
    public string? FirstName;
    public string? LastName;
    public string? Email;
    public string ApiToken = "";
    public string UserID = "";
}

/// <summary>The answer to a parent's or a guest's login.</summary>
public class ParentLoginInfo : UserLoginInfo
{
    [XmlElement("LoginStatus")]
    public MembershipUserStatus Status;

    /// <summary>The parent's children, each with its own token. The first one plays when nobody chooses.</summary>
    [XmlElement("ChildList")]
    public UserLoginInfo[] ChildList = [];

    public bool? SendActivationReminder;
    public bool? UnAuthorized;

    [XmlElement("LinkedExternalUserInfo")]
    public LinkedExternalUserInfo? LinkedExternalUserData;
}

[XmlRoot("ArrayOfString", Namespace = XmlNamespaces.ACCOUNTS)]
public class ChildListInfo
{
    /// <summary>One text for each child: its user id, and what follows after a comma.</summary>
    [XmlElement("string")]
    public string[] ChildInfo = [];
}

/// <summary>The answer to a registration.</summary>
public class RegistrationResult
{
    public MembershipUserStatus Status;
    public string? ApiToken;
    public string? ParentLoginInfo;
    public string? UserID;
    public SuggestionResult? Suggestions;
}

/// <summary>Names that are free where the chosen one is not.</summary>
public class SuggestionResult
{
    [XmlElement("Suggestion")]
    public string[] Suggestion = [];
}
