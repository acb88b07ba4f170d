using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>The data for creating a parent account with its children.</summary>
public class ParentRegistrationData
{
    public string? Email;
    public string? FirstName;
    public string? LastName;
    public string? Password;
    public string? Locale;
    public DateTime BirthDate;
    public bool ReceivesEmail;
    public int SubscriptionID;

    [XmlElement("ChildList")]
    public ChildRegistrationData[] ChildList = [];

    public Guid? FromApiKey;
    public Guid? ToApiKey;
    public Guid? ApiToken;
    public bool? HasAcquisitionSource;
    public long? FaceBookUserId;
    public string? FacebookAccessToken;
    public int? FavouriteTeamID;
    public Guid? GroupID;
    public bool? SendActivationEmail;
    public bool? AutoActivate;
    public bool? SendWelcomeEmail;
    public bool? IsAnonymous;
    public bool? RequiredLogin;
    public bool? LinkUserToFaceBook;
    public string? ClientIP;
    public ExternalAuthProvider? ExternalAuthProvider;
    public string? ExternalUserID;
    public string? ExternalAuthData;
    public UserPolicy? UserPolicy;
}

/// <summary>The data for creating a child account.</summary>
public class ChildRegistrationData
{
    public int? Age;
    public DateTime BirthDate;

    /// <summary>The name with which the child logs in.</summary>
    public string? ChildName;

    /// <summary>"Boy", "Girl" or empty.</summary>
    public string? Gender;

    /// <summary>Name of this device's guest account, whose progress the new account can take over.</summary>
    public string? GuestUserName;

    /// <summary>Whether to take over the guest's progress.</summary>
    public bool? IsGuest;

    public string? Password;
    public bool? IsSuggestAvatarName;
    public bool? MultiplayerEnabled;
    public bool? isGenerateAvatar;
    public string? Locale;

    [XmlElement("Lock")]
    public bool? isLocked;

    public int Grade;
}
