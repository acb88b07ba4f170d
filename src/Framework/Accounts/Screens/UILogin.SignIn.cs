/*
 * Chooses how a player gets in: a stored token first, then remembered user details, then
 * registration or a guest login. Login only starts the chosen way; the answers to the token and
 * guest calls come later, through the two response callbacks. With neither token nor saved user,
 * _EnableSilentLogin decides between the register screen and a guest login. Both routes to the
 * guest login, direct or by way of the age question, meet in LoginAsGuest.
 */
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
        else if (!manager._EnableSilentLogin)
        {
            pContainer.pVisible = true;
            pContainer.ShowUI(pContainer._UIRegister, showBackButton: true, enableTabs: true);
        }
        else
        {
            pContainer.HideAll();
            // Any stored value but 0 skips the age question; on 0 the guest login waits until the
            // popup reports back.
            if (Runtime.Current.Store.GetInt(LoginManager.GUEST_AGE_CHECK) != 0)
            {
                LoginAsGuest();
            }
            else if (_AgePopup != null)
            {
                UIAgePopup question = Instantiate(_AgePopup).Get<UIAgePopup>()!;
                question._MessageObject = Owner;
                // The popup gets its target as an object and a method name, so renaming
                // OnAgePopupDone stays in step through nameof.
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
        // Comes before the status check, so that a refused login ends the waiting as well.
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
