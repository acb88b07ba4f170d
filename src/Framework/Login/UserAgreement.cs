namespace Veltrix.Accounts;

/// <summary>
/// Part of every login: if the server doesn't know that the player has accepted the terms, asks the player, and repeats the login
/// with the answer.
/// </summary>
public class UserAgreement
{
    private Action<UserPolicy?>? mOnAccepted;
    private ServiceEventHandler? mCallback;

    /// <summary>Whether the next login asks the player, whatever the server's response is.</summary>
    public bool pTestUserPolicy { get; set; } = true;

    /// <summary>Logs in as the guest of this device.</summary>
    public void CheckUserAgreement(string appName, string userName, string locale, ServiceEventHandler callback, object? userData) =>
        Begin(policy => LoginService.LoginGuest(appName, userName, locale, ServiceLoginEventHandler, policy, userData), callback);

    /// <summary>Signs a parent in.</summary>
    public void CheckUserAgreement(string username, string password, string childUserID, string locale, ServiceEventHandler callback, object? userData) =>
        Begin(policy => LoginService.LoginParent(username, password, null, "", childUserID, locale, ServiceLoginEventHandler, policy, userData), callback);

    private void Begin(Action<UserPolicy?> login, ServiceEventHandler callback)
    {
        mOnAccepted = login;
        mCallback = callback;
        login(null);
    }

    private void ServiceLoginEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || inType is not (LoginService.LOGIN_GUEST or LoginService.LOGIN_PARENT))
        {
            return;
        }
        LoginManager.ShowWaiting(false);
        if (inObject is ParentLoginInfo loginInfo && (pTestUserPolicy || loginInfo.Status == MembershipUserStatus.UserPolicyNotAccepted))
        {
            ShowUserTerms();
        }
        else
        {
            mCallback?.Invoke(inType, inEvent, inProgress, inObject, inUserData);
        }
    }

    private void ShowUserTerms()
    {
        pTestUserPolicy = false;
        var template = (SceneObject)ResourceManager.LoadAssetFromResources("PfUiUserAgreement", typeof(SceneObject))!;
        EngineObject.Instantiate(template).Get<UIUserAgreement>()!.AddAction(LoginOnUserAcceptance);
    }

    private void LoginOnUserAcceptance()
    {
        LoginManager.ShowWaiting(true);
        mOnAccepted!(new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true });
    }
}
