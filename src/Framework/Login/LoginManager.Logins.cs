namespace Veltrix.Accounts;

// Parents and children sign in.
public partial class LoginManager
{
    private const string LAST_LOGIN_CHILD = "LastLoginChild";

    private Callback? mCallback;
    private bool mTokenLogin;

    /// <summary>Signs a parent in, by name or e-mail address, once it has agreed to the rules. Locale and policy are asked for here.</summary>
    public void LoginParent(string username, string password, string childUserID, string locale, Callback callback, UserPolicy? userPolicy = null)
    {
        mCallback = callback;
        mUserAgreement.CheckUserAgreement(username, password, childUserID, pLocale, ParentLoginServiceResponse, this);
    }

    /// <summary>Checks a name and a password without signing in.</summary>
    public void AuthenticateUser(string username, string password, object? userData, Callback callback)
    {
        mCallback = callback;
        LoginService.AuthenticateUser(username, password, AuthenticateServiceResponse, userData);
    }

    /// <summary>Asks for the children of the parent who is signed in.</summary>
    public void GetChildList(Callback callback)
    {
        mCallback = callback;
        mTokenLogin = false;
        LoginService.GetChildList(pParentInfo?.ApiToken ?? "", ChildListServiceResponse, this);
    }

    /// <summary>Signs in with the token that came with the start of the game.</summary>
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
        RememberPlayer(childUserID);
        LoginService.LoginChild(parentToken, childUserID, locale, ChildLoginServiceResponse, userData as string ?? childUserID);
    }

    /// <summary>Notes which child of the parent goes on playing on this device.</summary>
    private static void RememberPlayer(string childID) => Runtime.Current.Store.SetText(LAST_LOGIN_CHILD + pParentInfo?.UserID, childID);

    private void DoCallback(bool status, string? message)
    {
        EngineLog.Info($"Web service retuned status is:  {status}      {message}");
        mCallback?.Invoke(new LoginServiceResponse { _Status = status, _Message = message });
    }

    /// <summary>Reports that a login did not reach the server: from now on the player decides.</summary>
    private void FailConnection(ConnectivityError place)
    {
        _EnableSilentLogin = false;
        DoCallback(false, GetConnectivityErrorMessage(place));
    }

    private void ParentLoginServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            FailConnection(ConnectivityError.LOGIN_SCENE);
        }
        else if (inObject is not ParentLoginInfo parent)
        {
            EngineLog.Error("pParentInfo is Null");
            FailConnection(ConnectivityError.SERVER_ERROR);
        }
        else if (parent.Status == MembershipUserStatus.InvalidPassword && TurnToWantedPassword())
        {
            ShowWaiting(true);
            LoginParent(pUserName, pPassword, "", "", mCallback!);
        }
        else if (parent.Status != MembershipUserStatus.Success)
        {
            // An account that rests after wrong guesses says nothing against the remembered password.
            _EnableSilentLogin &= parent.Status != MembershipUserStatus.LoginAttemptsTooMany;
            DoCallback(false, GetMessageByUserStatus(parent.Status));
        }
        else
        {
            ShowWaiting(true);
            GameUtilities.SendUnsaved(() => CoroutineRunner.RunCoroutine(EnterParent(parent)));
        }
    }

    /// <summary>Takes leave of who played before, and goes on as this parent, who is remembered: also if the game is killed right now.</summary>
    private IEnumerator EnterParent(ParentLoginInfo parent)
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
            // Known, but not with this password.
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
            FailConnection(ConnectivityError.SERVER_ERROR);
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

    /// <summary>Nobody plays with this token: the next tap on the title begins without it.</summary>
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
            FailConnection(ConnectivityError.LOGIN_SCENE);
        }
        else if (inObject is not string { Length: > 0 } token)
        {
            UserInfo.Reset();
            FailConnection(ConnectivityError.SERVER_ERROR);
        }
        else
        {
            EnterChild(token, inUserData as string ?? "");
        }
    }

    /// <summary>From here on all calls are the child's.</summary>
    private void EnterChild(string token, string childID)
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
