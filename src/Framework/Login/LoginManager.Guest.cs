namespace Veltrix.Accounts;

// The guest account of this device: players who start without an account use it, and find their progress again.
public partial class LoginManager
{
    internal const string GUEST_ACCOUNT_CREATED = "GUEST_ACCOUNT_CREATED";
    internal const string IS_GUEST_ACCOUNT_SYNCED = "IS_GUEST_ACCOUNT_SYNCED";
    internal const string GUEST_AGE_CHECK = "GUEST_AGE_CHECK";
    internal const string GUEST_AGE_OVER_17 = "GUEST_AGE_OVER_17";

    private const string GUEST = "Guest";

    /// <summary>False while this device has a guest whose progress a registration could take over.</summary>
    public static bool CheckGuestAccountSynchedStatus =>
        Runtime.Current.Store.GetInt(GUEST_ACCOUNT_CREATED) != 1 || Runtime.Current.Store.GetInt(IS_GUEST_ACCOUNT_SYNCED) == 1;

    /// <summary>Logs in as the guest of this device, once the player has accepted the terms.</summary>
    public void LoginGuest(string appName, string playerName, Callback callback, UserPolicy? userPolicy = null)
    {
        mCallback = callback;
        pLoginAsGuest = false;
        mUserAgreement.CheckUserAgreement(appName, playerName, pLocale, GuestLoginServiceResponse, this);
    }

    private void GuestLoginServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            ReportConnectionFailure(ConnectivityError.LOGIN_SCENE);
            return;
        }
        if (inObject is not ParentLoginInfo parent)
        {
            EngineLog.Error("pParentInfo is Null");
            ReportConnectionFailure(ConnectivityError.SERVER_ERROR);
            return;
        }
        if (parent.Status != MembershipUserStatus.Success)
        {
            _EnableSilentLogin = false;
            DoCallback(false, GetMessageByUserStatus(parent.Status));
            return;
        }
        if (parent.ChildList is not [{ ApiToken.Length: > 0 } child, ..])
        {
            ReportConnectionFailure(ConnectivityError.SERVER_ERROR);
            return;
        }
        pParentInfo = parent;
        // A player who left an account to play as a guest is still a guest after the next start.
        DeleteUserCredentials();
        Runtime.Current.Store.SetInt(GUEST_ACCOUNT_CREATED, 1);
        Runtime.Current.Store.SetInt(IS_GUEST_ACCOUNT_SYNCED, 0);
        pLoginAsGuest = true;
        DoCallback(true, "");
        mCallback = null;
        SwitchToChild(child.ApiToken, child.UserID);
    }
}
