/*
 * Builds requests for the account service, attaches their parameters and sends them through a
 * ServiceCall typed by the expected result. Results reach the caller only through the callback,
 * together with the user data it passed in.
 */
namespace Veltrix.Accounts;

/// <summary>Requests for a user's account record, saved data and tutorials.</summary>
public static partial class UserService
{
    public const string GET_USERINFO_BY_TOKEN = "GetUserInfoByApiToken";
    public const string GET_FRIEND_CODE = "GetFriendCode";
    private const string PARAM_CONTENT_XML = "contentXML";
    private const string PARAM_USER_ID = "userId";

    /// <summary>Requests the record of the user to whom the current token belongs.</summary>
    public static void GetUserInfoByApiToken(ServiceEventHandler? callback, object? userData) =>
        ServiceCall<UserInfo>.Create(WebService.NewRequest(WebService.mAuthenticationURL, GET_USERINFO_BY_TOKEN, callback, userData)).DoGet();

    public static void GetFriendCode(string userID, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = NewRequest(GET_FRIEND_CODE, inCallback, inUserData);
        request.AddParam(PARAM_USER_ID, userID);
        ServiceCall<string>.Create(request).DoGet();
    }

    /// <summary>
    /// Targets the content URL; the account record is requested from the authentication URL
    /// instead, and so bypasses this helper.
    /// </summary>
    private static ServiceRequest NewRequest(string method, ServiceEventHandler? callback, object? userData) =>
        WebService.NewRequest(WebService.mContentURL, method, callback, userData);

    /// <summary>
    /// Signs and sends in one step, so the caller must add its parameters beforehand. The response
    /// is read as a bool.
    /// </summary>
    private static void SendSigned(ServiceRequest request)
    {
        WebService.Sign(request);
        ServiceCall<bool>.Create(request).DoSet();
    }
}
