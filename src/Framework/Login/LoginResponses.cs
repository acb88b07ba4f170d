using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>An account in the response to a login.</summary>
public class UserLoginInfo
{
    public string? UserName;
    public string? FirstName;
    public string? LastName;
    public string? Email;
    public string ApiToken = "";
    public string UserID = "";
}

/// <summary>The response to a parent's or a guest's login.</summary>
public class ParentLoginInfo : UserLoginInfo
{
    [XmlElement("LoginStatus")]
    public MembershipUserStatus Status;

    /// <summary>The parent's children, each with its own token. The first one plays unless another is chosen.</summary>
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
    /// <summary>One text for each child: the user id, a comma and further data.</summary>
    [XmlElement("string")]
    public string[] ChildInfo = [];
}

/// <summary>The response to a registration.</summary>
public class RegistrationResult
{
    public MembershipUserStatus Status;
    public string? ApiToken;
    public string? ParentLoginInfo;
    public string? UserID;
    public SuggestionResult? Suggestions;
}

/// <summary>Available names, if the chosen one is taken.</summary>
public class SuggestionResult
{
    [XmlElement("Suggestion")]
    public string[] Suggestion = [];
}
