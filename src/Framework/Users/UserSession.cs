namespace Veltrix.Accounts;

/// <summary>
/// Identifies one user's session. A class with player data passes its current session along with its requests, and creates a new one
/// at the log-out. So it recognises late responses to the previous user's requests, and ignores them.
/// </summary>
public sealed class UserSession
{
    /// <summary>Wraps a handler so that it only receives responses for the user who sent the request, and only while that user is logged in.</summary>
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
