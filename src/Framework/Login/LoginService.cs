/*
 * Logs parents, children and guests in and out, checks credentials and lists a parent's children.
 * The public methods collect their values, Request creates the call with the API key and the
 * callback, and Encrypt and Sign protect the values where a call uses them. A parent's login
 * yields the token that GetChildList and LoginChild take. The class stores nothing itself: key,
 * secret and player token come from WebService and the subscription from ProductSettings at the
 * time of the call, so these must be set beforehand.
 */
namespace Veltrix.Accounts;

/// <summary>Web calls to the account server. Names, passwords and ids are sent encrypted.</summary>
public static partial class LoginService
{
    /// <summary>
    /// These are the server's method names; Request appends them to a base URL, so they have to
    /// match the server exactly.
    /// </summary>
    public const string LOGIN_PARENT = "LoginParent";
    public const string LOGIN_CHILD = "LoginChild";
    public const string LOGIN_GUEST = "LoginGuest";
    public const string LOGIN_LINKED_EXTERNAL = "LoginLinkedExternalUser";
    public const string AUTHENTICATE_USER = "AuthenticateUser";
    public const string GET_CHILD_LIST = "GetChildList";
    public const string SET_USER_LOGOFF = "SetUserLogoff";

    public const string PARAM_PARENT_LOGIN_DATA = "parentLoginData";
    public const string PARAM_GUEST_LOGIN_DATA = "guestLoginData";
    public const string PARAM_EXTERNAL_LOGIN_REQUEST = "externalLoginData";
    public const string PARAM_USERNAME = "username";
    public const string PARAM_PASSWORD = "password";
    public const string PARAM_USER_ID = "userID";
    public const string PARAM_CHILD_USER_ID = "childUserID";
    public const string PARAM_PARENT_API_TOKEN = "parentApiToken";
    public const string PARAM_LOCALE = "locale";

    /// <param name="onWrongToken">Called instead of the callback if the server doesn't know the token.</param>
    public static void GetChildList(string parentApiToken, ServiceEventHandler callback, object? userData, Action? onWrongToken = null)
    {
        ServiceRequest request = Request(WebService.mMembershipURL, GET_CHILD_LIST, callback, userData);
        request.AddParam(WebService.PARAM_API_TOKEN, parentApiToken);
        var call = ServiceCall<ChildListInfo>.Create(request);
        // Without onWrongToken the delegate set by Request stays, and the callback itself has to
        // deal with a refused token.
        if (onWrongToken is not null)
        {
            // Replaces the caller's callback with a wrapper, which must happen before the call
            // starts. The flag is read when an event arrives, not now, because it can only be
            // known after the server has answered. The wrapper runs once for each event, so
            // onWrongToken should tolerate being called again.
            request._EventDelegate = (type, serviceEvent, progress, result, data) =>
            {
                if (request.pHasWrongToken)
                {
                    onWrongToken();
                }
                else
                {
                    callback(type, serviceEvent, progress, result, data);
                }
            };
        }
        // An unreadable response must not be taken for an empty list, because a parent without children gets a new child.
        call.pMustBeReadable = true;
        call.DoGet();
    }

    /// <summary>Logs in a child of a parent; the result is the child's token.</summary>
    public static void LoginChild(string parentToken, string childUserID, string locale, ServiceEventHandler callback, object? userData)
    {
        // Kept in a variable because the signature and the parameter need the same encrypted text.
        string? secretID = Encrypt(childUserID);
        ServiceRequest request = Request(WebService.mAuthenticationURL, LOGIN_CHILD, callback, userData);
        request.AddParam(PARAM_PARENT_API_TOKEN, parentToken);
        // The order is encrypted id, then locale, with nothing between them: "abc" and "en-US" are
        // signed as "abcen-US". Swapping them or signing the plain id would give a hash that
        // doesn't fit the values sent.
        Sign(request, parentToken, secretID + locale);
        request.AddParam(PARAM_CHILD_USER_ID, secretID);
        request.AddParam(PARAM_LOCALE, locale);
        ServiceCall<string>.Create(request, ServiceCallType.CHILDDATA).DoGet();
    }

    /// <summary>
    /// Logs in with a name and password or a Facebook account. Ids that can't be read become null
    /// instead of failing: a facebookID of "123" is sent as the number 123, while null or "abc"
    /// gives no id. The same holds for a childUserID that is not a GUID.
    /// </summary>
    public static void LoginParent(
        string username,
        string password,
        string? facebookID,
        string facebookAccessToken,
        string childUserID,
        string locale,
        ServiceEventHandler callback,
        UserPolicy? userPolicy,
        object? userData) =>
        LoginParent(
            new ParentLoginData
            {
                UserName = username,
                Password = password,
                Locale = locale,
                ChildUserID = ParseID(childUserID),
                FaceBookUserId = long.TryParse(facebookID, System.Globalization.CultureInfo.InvariantCulture, out long id) ? id : null,
                FacebookAccessToken = facebookAccessToken,
                UserPolicy = userPolicy,
            },
            callback,
            userData);

    /// <summary>Logs in with an account of another provider.</summary>
    public static void LoginParent(
        string userName,
        string password,
        string userID,
        string userKey,
        ExternalAuthProvider provider,
        string childUserID,
        string locale,
        ServiceEventHandler callback,
        UserPolicy? userPolicy,
        object? userData) =>
        LoginParent(
            new ParentLoginData
            {
                UserName = userName,
                Password = password,
                Locale = locale,
                ChildUserID = ParseID(childUserID),
                FacebookAccessToken = "",
                ExternalAuthProvider = provider,
                ExternalUserID = userID,
                ExternalAuthData = Utilities.SerializeToString(new ExternalAuthData { AccessToken = userKey }),
                UserPolicy = userPolicy,
            },
            callback,
            userData);

    /// <summary>
    /// Logs in with the provider's account alone. The name and password stay empty, and the ten
    /// arguments select the overload above, which wraps userKey as the access token.
    /// </summary>
    public static void LoginParent(
        string userID,
        string userKey,
        ExternalAuthProvider provider,
        string childUserID,
        string locale,
        ServiceEventHandler callback,
        UserPolicy? userPolicy,
        object? userData) =>
        LoginParent("", "", userID, userKey, provider, childUserID, locale, callback, userPolicy, userData);

    /// <summary>
    /// Yields the same ParentLoginInfo as a parent's login, so a callback can read both kinds of
    /// response alike.
    /// </summary>
    public static void LoginGuest(string appName, string userName, string locale, ServiceEventHandler callback, UserPolicy? userPolicy, object? userData)
    {
        var data = new GuestLoginData
        {
            UserName = userName,
            Locale = locale,
            SubscriptionID = pSubscriptionID,
            UserPolicy = userPolicy,
        };
        ServiceRequest request = Request(WebService.mAuthenticationV3URL, LOGIN_GUEST, callback, userData);
        request.AddParam(WebService.PARAM_APP_NAME, appName);
        // The record passes through ProcessSendObject before it is encrypted. The return type of
        // that method decides which Encrypt runs: a string is encrypted as it is, anything else is
        // serialized first.
        request.AddParam(PARAM_GUEST_LOGIN_DATA, Encrypt(Utilities.ProcessSendObject(data)));
        ServiceCall<ParentLoginInfo>.Create(request, ServiceCallType.DECRYPT).DoGet();
    }

    /// <summary>
    /// The name and password belong to the external system, while the token is the player's, so
    /// WebService must already hold the token of the account concerned.
    /// </summary>
    public static void LoginLinkedExternalUser(
        string userName, string password, ExternalSystemsType externalSystem, ServiceEventHandler callback, object? userData)
    {
        var data = new ExternalLoginRequest { UserName = userName, Password = password, ExternalSystems = externalSystem };
        ServiceRequest request = Request(WebService.mAuthenticationV3URL, LOGIN_LINKED_EXTERNAL, callback, userData);
        request.AddParam(WebService.PARAM_API_TOKEN, WebService.pUserToken);
        request.AddParam(PARAM_EXTERNAL_LOGIN_REQUEST, Encrypt(data));
        ServiceCall<LinkedExternalUserInfo>.Create(request, ServiceCallType.DECRYPT).DoGet();
    }

    /// <summary>Checks a name and a password without logging in; the result is whether they are right.</summary>
    public static void AuthenticateUser(string username, string password, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = Request(WebService.mAuthenticationV3URL, AUTHENTICATE_USER, callback, userData);
        // Name and password are two separate parameters, each encrypted as bare text without being
        // serialized.
        request.AddParam(PARAM_USERNAME, Encrypt(username));
        request.AddParam(PARAM_PASSWORD, Encrypt(password));
        ServiceCall<bool>.Create(request).DoGet();
    }

    /// <summary>
    /// Logs off the user whose token WebService holds at this moment, so call it before that token
    /// is cleared or replaced.
    /// </summary>
    public static void LogOffParent(ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = Request(WebService.mContentURL, SET_USER_LOGOFF, callback, userData);
        request.AddParam(WebService.PARAM_API_TOKEN, WebService.pUserToken);
        ServiceCall<object>.Create(request, ServiceCallType.NORESULT).DoSet();
    }

    /// <summary>
    /// Throws if ProductSettings has no instance yet; LoginGuest and RegisterGuest therefore need
    /// the settings to be loaded.
    /// </summary>
    private static int pSubscriptionID => ProductSettings.pInstance!._SubscriptionID;

    /// <summary>
    /// The public overloads all end here, so a change to how a parent's login is sent belongs in
    /// this method.
    /// </summary>
    private static void LoginParent(ParentLoginData data, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = Request(WebService.mAuthenticationV3URL, LOGIN_PARENT, callback, userData);
        request.AddParam(PARAM_PARENT_LOGIN_DATA, Encrypt(data));
        ServiceCall<ParentLoginInfo>.Create(request, ServiceCallType.DECRYPT).DoGet();
    }

    /// <summary>
    /// Creates the request for each call of this class. Base URL and method are joined without a
    /// separator, so the base has to end with its own slash. The request is marked confidential
    /// whatever it carries.
    /// </summary>
    private static ServiceRequest Request(string baseURL, string method, ServiceEventHandler callback, object? userData)
    {
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = baseURL + method, _IsConfidential = true };
        request.AddParam(WebService.PARAM_API_KEY, WebService.pAPIKey);
        return request;
    }

    /// <summary>Adds a signature of the token and the most important values, exactly as they are sent.</summary>
    private static void Sign(ServiceRequest request, string token, string? values)
    {
        // Read once, because the time that is sent and the time in the hash must be equal. The
        // invariant culture keeps the digits independent of the player's language.
        string ticks = WebService.Ticks.ToString(System.Globalization.CultureInfo.InvariantCulture);
        request.AddParam(WebService.PARAM_TICKS, ticks);
        // The order is part of the agreement with the server: ticks "100", token "T" and values
        // "V" give the hash of "100", the secret and "TV". Null values add nothing.
        request.AddParam(WebService.PARAM_SIGNATURE, Utilities.GetMd5Hash(ticks + WebService.pSecret + token + values));
    }

    /// <summary>
    /// Uses the same secret as the signature, so replacing it affects both.
    /// </summary>
    private static string? Encrypt(string text) => TripleDES.EncryptUnicode(text, WebService.pSecret);

    /// <summary>
    /// The overload is chosen by the declared type: a string kept in a variable of type object
    /// would come here and be serialized before encryption.
    /// </summary>
    private static string? Encrypt(object record) => Encrypt(Utilities.SerializeToString(record));

    /// <summary>
    /// A text that is not a GUID, such as an empty one, gives null, so a parent can log in without
    /// naming a child.
    /// </summary>
    private static Guid? ParseID(string userID) => Guid.TryParse(userID, out Guid id) ? id : null;
}
