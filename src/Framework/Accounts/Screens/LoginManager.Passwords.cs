namespace Veltrix.Accounts;

// Helps who has forgotten a password, and changes it.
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
        Remember(REM_WANTED_PASSWORD, newPassword);
        LoginService.UpdateParentData(pParentInfo?.ApiToken ?? "", GetUserID(), pUserName, currentPassword, newPassword, UpdateParentServiceResponse, null);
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
            if (inObject is MembershipUserStatus)
            {
                Runtime.Current.Store.Remove(REM_WANTED_PASSWORD);
            }
            MembershipUserStatus status = inObject as MembershipUserStatus? ?? MembershipUserStatus.ProviderError;
            DoCallback(status == MembershipUserStatus.Success, GetMessageByUserStatus(status));
        }
    }
}
