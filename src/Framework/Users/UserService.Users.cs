/*
 * Sends the GET requests for the account record and the friend code. UserInfo compares the service
 * type of a response with these method names, and the user data with its own request object, to
 * recognise its answers.
 */
namespace Veltrix.Accounts;

public static partial class UserService
{
    public const string GET_USERINFO_BY_TOKEN = "GetUserInfoByApiToken";
    public const string GET_FRIEND_CODE = "GetFriendCode";

    /// <summary>The record of the user to whom the current token belongs.</summary>
    public static void GetUserInfoByApiToken(ServiceEventHandler? callback, object? userData) =>
        ServiceCall<UserInfo>.Create(WebService.NewRequest(WebService.mAuthenticationURL, GET_USERINFO_BY_TOKEN, callback, userData)).DoGet();

    /// <summary>
    /// UserInfo passes an empty ID while no record is loaded.
    /// </summary>
    public static void GetFriendCode(string userID, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = NewRequest(GET_FRIEND_CODE, inCallback, inUserData);
        request.AddParam(PARAM_USER_ID, userID);
        ServiceCall<string>.Create(request).DoGet();
    }
}
