namespace Veltrix.Accounts;

// The ways in that need no form: a stored token, who is remembered, a guest.
public partial class UILogin
{
    /// <summary>Signs the player in at the start. What needs an answer first goes on with it.</summary>
    public void Login()
    {
        LoginManager? manager = LoginManager.pInstance;
        if (manager == null)
        {
            return;
        }
        if (ProductConfig.pToken.Length > 0)
        {
            manager.LoginWithToken(TokenLoginServiceResponse);
        }
        else if (manager.IsUserInfoSaved())
        {
            if (manager._EnableSilentLogin)
            {
                pContainer.HideAll();
            }
            else
            {
                pContainer.ShowLogin();
            }
            SetUserCredentials();
            OnLoginButtonClicked();
        }
        else if (!manager._EnableSilentLogin && LoginManager.pHasLoggedOut)
        {
            pContainer.ShowLogin();
        }
        else if (!manager._EnableSilentLogin)
        {
            pContainer.pVisible = true;
            pContainer.ShowUI(pContainer._UIRegister, showBackButton: true, enableTabs: true);
        }
        else if (LoginManager.RecallRegistration() is { } open)
        {
            pContainer.HideAll();
            BeginWaiting();
            (LoginManager.pUserName, LoginManager.pPassword) = open;
            manager.LoginParent(open.Name, open.Password, "", "", OpenRegistrationResponse);
        }
        else
        {
            pContainer.HideAll();
            if (Runtime.Current.Store.GetInt(LoginManager.GUEST_AGE_CHECK) != 0)
            {
                LoginAsGuest();
            }
            else if (_AgePopup != null)
            {
                UIAgePopup question = Instantiate(_AgePopup).Get<UIAgePopup>()!;
                question._MessageObject = Owner;
                question._MessageObjectName = nameof(OnAgePopupDone);
            }
        }
    }

    public void LoginAsGuest()
    {
        BeginWaiting();
        pContainer.pState = Veltrix.Ui.WidgetState.DISABLED;
        LoginManager.pInstance!.LoginGuest(LoginManager.pProductName, LoginManager.pMacAddress, GuestLoginServiceResponse, null);
    }

    public void OnAgePopupDone() => LoginAsGuest();

    /// <summary>A registration whose answer was lost: if the account is there it is the player's, otherwise the guest goes on.</summary>
    private void OpenRegistrationResponse(LoginServiceResponse response)
    {
        if (response._Status)
        {
            LoginManager.EndRegistration();
        }
        else if (LoginManager.pInstance!._EnableSilentLogin)
        {
            // The services have answered: they know nobody of this name and password.
            LoginManager.ForgetRegistration();
            Login();
            return;
        }
        ParentLoginServiceResponse(response);
    }

    /// <summary>A token without a player leads back to the title by itself.</summary>
    private void TokenLoginServiceResponse(LoginServiceResponse response)
    {
        if (!string.IsNullOrEmpty(response._Message))
        {
            ShowMessage(response._Message);
        }
    }

    private void GuestLoginServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (!response._Status)
        {
            ShowMessage(response._Message);
        }
        else if (pChildren is [var player, ..])
        {
            pContainer._UIChildLogin.pCurrentChildData = new ChildData { _Info = player };
        }
    }
}
