namespace Veltrix.Accounts;

// Recovering and changing a password.
public partial class LoginManager
{
    public void RecoverPassword(string email, string userName, object? userData, Callback callback)
    {
        mCallback = callback;
        LoginService.RecoverPassword(email, userName, RecoverPasswordServiceResponse, userData);
    }

    /// <summary>Changes the password of the parent who is logged in.</summary>
    public void UpdateParent(string currentPassword, string newPassword, Callback callback)
    {
        mCallback = callback;
        // The new password from an earlier change whose response was lost.
        string? pendingPassword = Runtime.Current.Store.Has(REM_WANTED_PASSWORD) ? LoadEncrypted(REM_WANTED_PASSWORD) : null;
        StoreEncrypted(REM_WANTED_PASSWORD, newPassword);
        LoginService.UpdateParentData(
            pParentInfo?.ApiToken ?? "", GetUserID(), pUserName, currentPassword, newPassword, UpdateParentServiceResponse, pendingPassword);
    }

    private void RecoverPasswordServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.ERROR)
        {
            DoCallback(false, GetConnectivityErrorMessage(ConnectivityError.LOGIN_SCENE));
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            DoCallback(inObject is MembershipUserStatus.Success, "");
        }
    }

    private void UpdateParentServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inType != LoginService.UPDATE_PARENT)
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            DoCallback(false, GetConnectivityErrorMessage(ConnectivityError.LOGIN_SCENE));
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            MembershipUserStatus status = inObject as MembershipUserStatus? ?? MembershipUserStatus.ProviderError;
            if (inObject is MembershipUserStatus and not MembershipUserStatus.Success && inUserData is string pendingPassword)
            {
                // The password from the earlier change may be the valid one, which would explain the refusal.
                StoreEncrypted(REM_WANTED_PASSWORD, pendingPassword);
            }
            else if (inObject is MembershipUserStatus)
            {
                Runtime.Current.Store.Remove(REM_WANTED_PASSWORD);
            }
            DoCallback(status == MembershipUserStatus.Success, GetMessageByUserStatus(status));
        }
    }
}
