/*
 * Handles the account part of the settings: registering, logging out, changing the password and
 * linking. ShowAccount sets the widgets from the login state, and OnAccountClick sends each button
 * to its dialog or popup. The login and linking popups hide the settings while they are open, and
 * their closing handlers show them again. Dialogs and the login popup call back by method name,
 * the linking popup through events.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

// The account: a guest can register, other players can log out and change their password.
public partial class UIGameSettings
{
    public UIButton _BtnRegister;
    public UIButton _BtnLogout;
    public UIButton _BtnChangePassword;

    /// <summary>Links the account to an account on the website.</summary>
    public UIButton _BtnWumbleLink;

    /// <summary>Shows the linked account.</summary>
    public UIWidget _WumbleUserName;

    public SceneObject _LoginPopup;
    public SceneObject _AccountLinkingPopUp;
    public LocaleString _LogOutTitle = new("LogOut");
    public LocaleString _LogOutMessage = new("Are you sure want to logout?");
    public LocaleString _RegisterInBattleMessage = new("If you register or log in now, you lose your progress in this battle. Do you want to leave it?");
    public LocaleString _LinkingRequiresRegistrationMessage = new("Only a registered account can be linked. Do you want to register now?");
    public LocaleString _LinkingRegisterNow = new("Ok");
    public LocaleString _LinkingRegisterLater = new("Later");

    /// <summary>
    /// Set only while the linking popup is open; needed to unsubscribe from it afterwards.
    /// </summary>
    private UIAccountLinking? mAccountLinking;

    /// <summary>Opens the login screens. The settings are shown again when these close.</summary>
    public void Register()
    {
        pVisible = false;
        if (LoginManager.pInstance != null)
        {
            // While a game is running, the player must not be logged in automatically.
            LoginManager.pInstance._EnableSilentLogin = false;
        }
        LoginPopup popup = Instantiate(_LoginPopup).Get<LoginPopup>()!;
        // The popup gets the object and the method's name instead of a delegate; nameof keeps the
        // two in step when the method is renamed.
        popup._MessageObject = Owner;
        popup._MessageName = nameof(OnLoginClosed);
    }

    public void OnLoginClosed() => pVisible = true;

    /// <summary>Opens the registration. In a battle the player is asked first, because a new account starts in the forest.</summary>
    public void AskToRegister()
    {
        if (IsInBattle)
        {
            Confirm(_GiveUpTitle, _RegisterInBattleMessage, nameof(Register));
        }
        else
        {
            Register();
        }
    }

    private void ShowAccount()
    {
        // Guests see only the register button; everybody else sees logout and password instead.
        _BtnRegister.pVisible = LoginManager.pLoginAsGuest;
        _BtnLogout.pVisible = !LoginManager.pLoginAsGuest;
        _BtnChangePassword.pVisible = _BtnLogout.pVisible;
        bool isLinked = LoginManager.pInstance != null && LoginManager.pInstance.IsAccountLinked;
        // The linked user data is read only after the check that a link exists; null stands for no
        // link.
        ShowLink(isLinked ? LoginManager.pParentInfo!.LinkedExternalUserData!.UsersLastName : null);
    }

    private void ShowLink(string? account)
    {
        // The link button and the account name exclude each other: exactly one of them is visible.
        _BtnWumbleLink.pVisible = account is null;
        _WumbleUserName.pVisible = account is not null;
        _WumbleUserName.pText = account ?? "";
    }

    private void OnAccountClick(UIWidget widget)
    {
        if (widget == _BtnRegister)
        {
            AskToRegister();
        }
        else if (widget == _BtnLogout)
        {
            // Logging out during a battle also gives up the battle, so the question is a different
            // one.
            Confirm(_LogOutTitle, IsInBattle ? _GiveUpMessage : _LogOutMessage, nameof(LogOut));
        }
        else if (widget == _BtnChangePassword)
        {
            ScreenRequest.For<UIChangePassword>(UIChangePassword._AssetPath, static _ => { }, onGivenUp: RetryDialog.JustClose).Send();
        }
        else if (widget == _BtnWumbleLink && LoginManager.pLoginAsGuest)
        {
            // A guest has nothing to link yet and is offered registration first. Agreeing runs
            // AskToRegister, which asks once more during a battle.
            UIGenericDB? dialog = GameUtilities.DisplayGenericDB(
                "PfUIGenericDB", _LinkingRequiresRegistrationMessage.GetLocalizedString(), null, Owner, null, nameof(AskToRegister), "Later");
            if (dialog != null)
            {
                dialog._BtnYes!.pText = _LinkingRegisterNow.GetLocalizedString();
                dialog._BtnNo!.pText = _LinkingRegisterLater.GetLocalizedString();
            }
        }
        else if (widget == _BtnWumbleLink)
        {
            // Reached only by players who are not guests, because the branch above takes those.
            pVisible = false;
            mAccountLinking = Instantiate(_AccountLinkingPopUp).Get<UIAccountLinking>()!;
            mAccountLinking.OnExit += OnAccountLinkingClose;
            mAccountLinking.OnAccountLinked += OnAccountLinked;
        }
    }

    private void OnAccountLinked(string name)
    {
        // The name comes with the event, so the widgets change at once without reading the login
        // state again.
        ShowLink(name);
        OnAccountLinkingClose();
    }

    private void OnAccountLinkingClose()
    {
        pVisible = true;
        // Both ways out of the popup end here. Unsubscribing and clearing the field make a second
        // call harmless: it only shows the settings again.
        if (mAccountLinking != null)
        {
            mAccountLinking.OnExit -= OnAccountLinkingClose;
            mAccountLinking.OnAccountLinked -= OnAccountLinked;
            mAccountLinking = null;
        }
    }
}
