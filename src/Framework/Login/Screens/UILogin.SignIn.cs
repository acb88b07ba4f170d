namespace Veltrix.Accounts;

// Logins without the form: with a token, with stored credentials, or as a guest.
public partial class UILogin
{
    /// <summary>Signs the player in at the start of the game, or shows the screen that has to be filled in first.</summary>
    public void Login()
    {
        LoginManager? manager = LoginManager.pInstance;
        if (manager == null)
        {
            return;
        }
        if (ProductConfig.pToken.Length > 0)
        {
            manager.LoginWithToken(OnTokenLoginResponse);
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
        else if (LoginManager.LoadPendingRegistration() is { } pendingRegistration)
        {
            pContainer.HideAll();
            BeginWaiting();
            (LoginManager.pUserName, LoginManager.pPassword) = pendingRegistration;
            manager.LoginParent(pendingRegistration.Name, pendingRegistration.Password, "", "", OnPendingRegistrationResponse);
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
                UIAgePopup popup = Instantiate(_AgePopup).Get<UIAgePopup>()!;
                popup._MessageObject = Owner;
                popup._MessageObjectName = nameof(OnAgePopupDone);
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

    /// <summary>
    /// Continues after a login with a registration whose response was lost: if the account exists, it is the player's; otherwise the
    /// guest plays on.
    /// </summary>
    private void OnPendingRegistrationResponse(LoginServiceResponse response)
    {
        if (response._Status)
        {
            LoginManager.EndRegistration();
        }
        else if (LoginManager.pInstance!._EnableSilentLogin)
        {
            // The server has responded: there is no account with this name and password.
            LoginManager.DeletePendingRegistration();
            Login();
            return;
        }
        ParentLoginServiceResponse(response);
    }

    /// <summary>Shows an error. A token without a player has no message and leads back to the title.</summary>
    private void OnTokenLoginResponse(LoginServiceResponse response)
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
