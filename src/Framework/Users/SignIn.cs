namespace Veltrix.Accounts;

/// <summary>Stands for one user's time in the game. Calls carry it along: an answer that comes after the log-out is not the next user's.</summary>
internal sealed class SignIn
{
    /// <summary>Lets a handler hear only the answers that are for the user who is signed in now.</summary>
    public static ServiceEventHandler Own(ServiceEventHandler handler)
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
