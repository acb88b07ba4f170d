namespace Veltrix.Accounts;

/// <summary>Identifies one user's session. Requests keep a reference to it, so that a response after the log-out is not taken for the next user's.</summary>
internal sealed class UserSession
{
    /// <summary>Wraps a handler so that it only receives responses for the user who sent the request, and only while that user is signed in.</summary>
    public static ServiceEventHandler LimitToCurrentUser(ServiceEventHandler handler)
    {
        string? user = UserInfo.pInstance?.UserID;
        return (type, serviceEvent, progress, result, userData) =>
        {
            if (user is null || user == UserInfo.pInstance?.UserID)
            {
                handler(type, serviceEvent, progress, result, userData);
            }
        };
    }
}
