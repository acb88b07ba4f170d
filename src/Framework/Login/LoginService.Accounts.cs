/*
 * Builds and sends the requests that register, change and delete accounts, recover a password and
 * ask for another activation reminder. The methods share one path: Request prepares the call, the
 * parameters are added, and ServiceCall sends it with the type of the expected result. The methods
 * return nothing, so the outcome reaches the caller through the callback. Where a call is signed,
 * the values are made ready first, because the hash has to cover the same text that is sent as a
 * parameter.
 */
namespace Veltrix.Accounts;

// Creates, changes and deletes accounts.
public static partial class LoginService
{
    /// <summary>
    /// Request uses each of these texts twice, as the end of the URL and as the type of the
    /// request, so changing one also changes the address that is called.
    /// </summary>
    public const string REGISTER_PARENT = "RegisterParent";
    public const string REGISTER_CHILD = "RegisterChild";
    public const string RECOVER_PASSWORD = "RecoverPassword";
    public const string UPDATE_PARENT = "UpdateParent";
    public const string DELETE_PROFILE = "DeleteProfile";
    public const string SEND_ACCOUNT_ACTIVATION_REMINDER = "SendAccountActivationReminder";

    public const string PARAM_PARENT_REGISTRATION_DATA = "parentRegistrationData";
    public const string PARAM_CHILD_REGISTRATION_DATA = "childRegistrationData";
    public const string PARAM_EMAIL = "email";
    public const string PARAM_PARENT_DATA = "parentData";
    public const string PARAM_ACTIVATION_REMINDER_REQUEST = "activationReminderRequest";

    /// <summary>
    /// Sends the record as one encrypted parameter and adds nothing to it. The caller has to fill
    /// in fields such as SubscriptionID, as RegisterGuest does before it comes here.
    /// </summary>
    public static void RegisterParent(string appName, ParentRegistrationData parentData, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = Request(WebService.mRegistrationV3URL, REGISTER_PARENT, callback, userData);
        request.AddParam(WebService.PARAM_APP_NAME, appName);
        request.AddParam(PARAM_PARENT_REGISTRATION_DATA, Encrypt(parentData));
        ServiceCall<RegistrationResult>.Create(request, ServiceCallType.DECRYPT).DoSet();
    }

    /// <summary>Registers a parent with a child that takes over the guest's progress.</summary>
    public static void RegisterGuest(
        string appName,
        string guestUserName,
        int age,
        string email,
        string password,
        string childName,
        string culture,
        ServiceEventHandler callback,
        object? userData,
        UserPolicy? userPolicy) =>
        RegisterParent(
            appName,
            new ParentRegistrationData
            {
                Email = email,
                Password = password,
                Locale = culture,
                SubscriptionID = pSubscriptionID,
                UserPolicy = userPolicy,
                ChildList =
                [
                    new ChildRegistrationData { Age = age, ChildName = childName, Password = password, Gender = "" },
                    new ChildRegistrationData { GuestUserName = guestUserName, IsGuest = true },
                ],
            },
            callback,
            userData);

    public static void RegisterChild(string appName, string parentApiToken, ChildRegistrationData childData, ServiceEventHandler callback, object? userData)
    {
        // Encrypted once and kept, because the signature and the parameter below must hold the
        // identical text.
        string? secretData = Encrypt(childData);
        ServiceRequest request = Request(WebService.mRegistrationV4URL, REGISTER_CHILD, callback, userData);
        request.AddParam(WebService.PARAM_APP_NAME, appName);
        request.AddParam(PARAM_PARENT_API_TOKEN, parentApiToken);
        // The hash covers the parent's token and the encrypted child data, but not the app name.
        Sign(request, parentApiToken, secretData);
        request.AddParam(PARAM_CHILD_REGISTRATION_DATA, secretData);
        ServiceCall<RegistrationResult>.Create(request, ServiceCallType.DECRYPT).DoGet();
    }

    public static void RecoverPassword(string email, string username, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = Request(WebService.mAuthenticationV3URL, RECOVER_PASSWORD, callback, userData);
        request.AddParam(PARAM_EMAIL, email);
        request.AddParam(PARAM_USERNAME, username);
        // The status is nullable, so a missing one can be told from the enum's zero value.
        ServiceCall<MembershipUserStatus?>.Create(request).DoGet();
    }

    /// <summary>Changes a password. The server expects this data unencrypted.</summary>
    public static void UpdateParentData(
        string parentApiToken, string userID, string userName, string oldPassword, string newPassword, ServiceEventHandler callback, object? userData)
    {
        // The ids and both passwords travel inside this record; only the parent's token is a
        // parameter of its own.
        var data = new UpdateParentRequest { UserId = userID, UserName = userName, CurrentPassword = oldPassword, NewPassword = newPassword };
        ServiceRequest request = Request(WebService.mMembershipURL, UPDATE_PARENT, callback, userData);
        request.AddParam(WebService.PARAM_API_TOKEN, parentApiToken);
        request.AddParam(PARAM_PARENT_DATA, Utilities.SerializeToXml(data));
        ServiceCall<MembershipUserStatus?>.Create(request).DoGet();
    }

    /// <summary>
    /// Acts with the parent's token from ProductConfig, not the player's from WebService, while
    /// userID names the profile to delete.
    /// </summary>
    public static void DeleteProfile(string userID, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = Request(WebService.mRegistrationV3URL, DELETE_PROFILE, callback, userData);
        request.AddParam(WebService.PARAM_API_TOKEN, ProductConfig.pToken);
        request.AddParam(PARAM_USER_ID, userID);
        // The id is signed as plain text because it is also sent that way; if one of the two were
        // encrypted, the other would have to follow.
        Sign(request, ProductConfig.pToken, userID);
        ServiceCall<DeleteProfileStatus>.Create(request).DoGet();
    }

    public static void SendAccountActivationReminder(string username, string password, ServiceEventHandler callback, object? userData)
    {
        // The user name fills the Email field, so callers have to pass the address of the account
        // here.
        string? secretData = Encrypt(new ActivationReminderRequest { Email = username, Pwd = password });
        ServiceRequest request = Request(WebService.mRegistrationV4URL, SEND_ACCOUNT_ACTIVATION_REMINDER, callback, userData);
        request.AddParam(WebService.PARAM_API_TOKEN, WebService.pUserToken);
        request.AddParam(PARAM_ACTIVATION_REMINDER_REQUEST, secretData);
        // Token and encrypted record are the same values as in the two parameters above;
        // WebService must hold the player's token by now.
        Sign(request, WebService.pUserToken, secretData);
        ServiceCall<ActivationReminderResponse>.Create(request).DoSet();
    }
}
