using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>The data that every login sends.</summary>
public class LoginData
{
    public string? UserName;
    public string? Password;
    public string? Locale;
}

public class ParentLoginData : LoginData
{
    public Guid? ChildUserID;
    public long? FaceBookUserId;
    public string? FacebookAccessToken;
    public int? LoginDuration;
    public string? LoginHash;
    public string? ClientIP;
    public ExternalAuthProvider? ExternalAuthProvider;
    public string? ExternalUserID;

    /// <summary>The XML of an <see cref="Accounts.ExternalAuthData"/>.</summary>
    public string? ExternalAuthData;

    public UserPolicy? UserPolicy;
}

public class GuestLoginData : LoginData
{
    public int SubscriptionID;
    public UserPolicy? UserPolicy;
}

/// <summary>What the user has agreed to.</summary>
public class UserPolicy
{
    public bool? TermsAndConditions;
    public bool? PrivacyPolicy;
}

public class ExternalAuthData
{
    public string? AccessToken;
}

public enum ExternalAuthProvider
{
    [XmlEnum("1")]
    Facebook = 1,

    [XmlEnum("2")]
    VK = 2,

    [XmlEnum("3")]
    Kongregate = 3,
}

/// <summary>A request to log in with an account in another system.</summary>
public class ExternalLoginRequest
{
    public string? UserName;
    public string? Password;
    public ExternalSystemsType ExternalSystems;
}

public enum ExternalSystemsType
{
    /// <summary>The product family's own website.</summary>
    [XmlEnum("1")]
    WumblesSystem,
}

/// <summary>A request to change a parent's name or password.</summary>
[XmlRoot("UPD")]
public class UpdateParentRequest
{
    [XmlElement("UN")]
    public string? UserName;

    [XmlElement("NUN")]
    public string? NewUserName;

    [XmlElement("CP")]
    public string? CurrentPassword;

    [XmlElement("NP")]
    public string? NewPassword;

    [XmlElement("FN")]
    public string? FirstName;

    [XmlElement("LN")]
    public string? LastName;

    public string? Gender;
    public string? Locale;

    [XmlElement("UI")]
    public string? UserId;
}

/// <summary>A request to send the activation email for a new account again.</summary>
public class ActivationReminderRequest
{
    public string? Email;
    public string? Pwd;
}

public enum ActivationReminderResponse
{
    [XmlEnum("1")]
    ACTIVATION_REMINDER_SENT = 1,

    [XmlEnum("2")]
    ACCOUNT_ALREADY_ACTIVATED = 2,

    [XmlEnum("3")]
    ACCOUNT_DELETED = 3,

    [XmlEnum("4")]
    NOT_YET_TIME_TO_REMIND = 4,

    [XmlEnum("5")]
    ACCOUNT_ACTIVATION_DENIED = 5,

    [XmlEnum("6")]
    EMAIL_AUTHORIZATION_FAILED = 6,

    [XmlEnum("7")]
    EMAIL_NOT_MATCHED = 7,

    [XmlEnum("8")]
    SUPER_PARENT_CREATION_FAILED = 8,

    [XmlEnum("255")]
    ERROR = 255,
}
