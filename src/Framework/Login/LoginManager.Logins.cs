namespace Veltrix.Accounts;

// Logging in parents and children.
public partial class LoginManager
{
    internal const string LAST_LOGIN_CHILD = "LastLoginChild";

    private Callback? mCallback;
    private bool mTokenLogin;

    /// <summary>
    /// Signs a parent in, by name or email address, once the terms are accepted. <paramref name="locale"/> and <paramref
    /// name="userPolicy"/> have no effect.
    /// </summary>
    public void LoginParent(string username, string password, string childUserID, string locale, Callback callback, UserPolicy? userPolicy = null)
    {
        mCallback = callback;
        mUserAgreement.CheckUserAgreement(username, password, childUserID, pLocale, ParentLoginServiceResponse, this);
    }

    /// <summary>Checks a name and a password without logging in.</summary>
    public void AuthenticateUser(string username, string password, object? userData, Callback callback)
    {
        mCallback = callback;
        LoginService.AuthenticateUser(username, password, AuthenticateServiceResponse, userData);
    }

    /// <summary>Loads the children of the logged-in parent.</summary>
    public void GetChildList(Callback callback)
    {
        mCallback = callback;
        mTokenLogin = false;
        LoginService.GetChildList(pParentInfo?.ApiToken ?? "", ChildListServiceResponse, this);
    }

    /// <summary>Logs in with the token that was given when the game was started.</summary>
    public void LoginWithToken(Callback callback)
    {
        mCallback = callback;
        mTokenLogin = true;
        WebService.SetToken(ProductConfig.pToken);
        LoginService.GetChildList(ProductConfig.pToken, ChildListServiceResponse, this, DropToken);
    }

    public void LoginChild(string parentToken, string childUserID, string locale, object? userData, Callback callback)
    {
        mCallback = callback;
        pChildID = childUserID;
        StoreLastPlayer(childUserID);
        LoginService.LoginChild(parentToken, childUserID, locale, ChildLoginServiceResponse, userData as string ?? childUserID);
    }

    /// <summary>Stores which of the parent's children plays on this device.</summary>
    private static void StoreLastPlayer(string childID) => Runtime.Current.Store.SetText(LAST_LOGIN_CHILD + pParentInfo?.UserID, childID);

    private void DoCallback(bool status, string? message)
    {
        EngineLog.Info($"Web service retuned status is:  {status}      {message}");
        mCallback?.Invoke(new LoginServiceResponse { _Status = status, _Message = message });
    }

    /// <summary>Reports that a login did not reach the server. Automatic login is turned off, so that the player decides what to do.</summary>
    private void ReportConnectionFailure(ConnectivityError location)
    {
        _EnableSilentLogin = false;
        DoCallback(false, GetConnectivityErrorMessage(location));
    }

    private void ParentLoginServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            ReportConnectionFailure(ConnectivityError.LOGIN_SCENE);
        }
        else if (inObject is not ParentLoginInfo parent)
        {
            EngineLog.Error("pParentInfo is Null");
            ReportConnectionFailure(ConnectivityError.SERVER_ERROR);
        }
        else if (parent.Status == MembershipUserStatus.InvalidPassword && TryUnconfirmedPassword())
        {
            ShowWaiting(true);
            LoginParent(pUserName, pPassword, "", "", mCallback!);
        }
        else if (parent.Status != MembershipUserStatus.Success)
        {
            // If the account is locked after wrong guesses, the stored password may still be right.
            _EnableSilentLogin &= parent.Status != MembershipUserStatus.LoginAttemptsTooMany;
            DoCallback(false, GetMessageByUserStatus(parent.Status));
        }
        else
        {
            ShowWaiting(true);
            GameUtilities.SendUnsaved(() => CoroutineRunner.RunCoroutine(SwitchToParent(parent)));
        }
    }

    /// <summary>Logs out the previous player and continues as this parent. The credentials are stored at once, in case the game is closed now.</summary>
    private IEnumerator SwitchToParent(ParentLoginInfo parent)
    {
        LoginPopup? popup = LoginPopup.pInstance;
        if (popup != null)
        {
            yield return popup.LeaveGame();
        }
        _EnableSilentLogin = true;
        (string name, string password) = (pUserName, pPassword);
        GameUtilities.Logout(fullReset: true, deleteCredential: false);
        if (popup != null)
        {
            popup.DestroyStateManager();
        }
        (pUserName, pPassword) = (name, password);
        SaveUserCredentials();
        pParentInfo = parent;
        DoCallback(true, "");
    }

    private void AuthenticateServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            DoCallback(false, GetConnectivityErrorMessage(ConnectivityError.LOGIN_SCENE));
        }
        else if (inObject is true)
        {
            DoCallback(true, "");
        }
        else
        {
            // The account exists, but has another password.
            DoCallback(false, GetMessageByUserStatus(MembershipUserStatus.DuplicateEmail));
        }
    }

    private void ChildListServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            ReportConnectionFailure(ConnectivityError.SERVER_ERROR);
        }
        else if (!mTokenLogin)
        {
            DoCallback(inObject is ChildListInfo, "");
        }
        else if (inObject is ChildListInfo { ChildInfo: [{ Length: > 0 } first, ..] })
        {
            string childID = first.Split(',')[0];
            LoginService.LoginChild(ProductConfig.pToken, childID, pLocale, ChildLoginServiceResponse, childID);
        }
        else
        {
            DropToken();
        }
    }

    /// <summary>Drops a token that no player has; the next tap on the title starts without it.</summary>
    private void DropToken()
    {
        ProductConfig.pToken = "";
        DoCallback(false, "");
        ReturnToTitle();
    }

    private void ChildLoginServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            ReportConnectionFailure(ConnectivityError.LOGIN_SCENE);
        }
        else if (inObject is not string { Length: > 0 } token)
        {
            UserInfo.Reset();
            ReportConnectionFailure(ConnectivityError.SERVER_ERROR);
        }
        else
        {
            SwitchToChild(token, inUserData as string ?? "");
        }
    }

    /// <summary>Continues as the child, in whose name all further calls are made.</summary>
    private void SwitchToChild(string token, string childID)
    {
        ProductConfig.pToken = token;
        WebService.SetToken(token);
        TokenMonitor.pHaveCheckedToken = true;
        TokenMonitor.pCheckToken = true;
        pChildID = childID;
        DoCallback(true, "");
        InitComponents();
    }
}
