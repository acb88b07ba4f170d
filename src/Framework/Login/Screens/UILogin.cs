using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>The login form. It also signs the player in automatically at the start, if possible.</summary>
public partial class UILogin : AccountScreen
{
    public UIButton _BtnLogin;
    public UIButton _BtnLoginAsGuest;
    public UIButton _BtnForgotPassword;
    public UIButton _BtnClose;

    /// <summary>Has no effect: the credentials are always stored.</summary>
    public UIToggleButton? _BtnRememberMe;

    /// <summary>A player's name or an email address.</summary>
    public UIEditBox _TxtEmail;

    public UIEditBox _TxtPassword;

    /// <summary>Prefab of the screen that asks for a guest's age before the first game.</summary>
    public SceneObject? _AgePopup;

    private static UILoginRegisterCommon pContainer => UILoginRegisterCommon.pInstance!;

    private bool pIsShown => pVisibleInHierarchy || pContainer.pVisibleInHierarchy;

    /// <summary>Called after a message: a failed automatic login starts over; otherwise the player can try again.</summary>
    public override void OnDBClose()
    {
        if (LoginManager.pInstance!._EnableSilentLogin && !pIsShown)
        {
            GameUtilities.LogOutAndReload(deleteCredential: true);
        }
        else
        {
            Reopen();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Over a running game the player is a guest already.
        _BtnLoginAsGuest.pVisible = LoginPopup.pInstance == null;
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (newVisible)
        {
            SetUserCredentials();
        }
        else
        {
            _TxtEmail.pText = "";
            _TxtPassword.pText = "";
        }
    }

    /// <summary>Hides the close button while the tabs are shown, because they have a back button.</summary>
    protected override void OnFrame() => _BtnClose.pVisible = !pContainer.pVisibleInHierarchy;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnLogin)
        {
            mCanChooseChild = true;
            OnLoginButtonClicked();
        }
        else if (widget == _BtnLoginAsGuest)
        {
            LoginAsGuest();
        }
        else if (widget == _BtnForgotPassword)
        {
            pContainer.pVisible = true;
            pContainer.ShowUI(pContainer._UIPasswordRecover, showBackButton: false, enableTabs: false);
        }
        else if (widget == _BackButton || widget == _BtnClose)
        {
            pContainer.pVisible = true;
            ClosePopup();
        }
    }

    private void OnLoginButtonClicked()
    {
        if (string.IsNullOrWhiteSpace(_TxtEmail.pText))
        {
            ShowMessage(MembershipUserStatus.InvalidUserName, callsOnDBClose: false);
        }
        else if (_TxtPassword.pText.Length == 0)
        {
            ShowMessage(MembershipUserStatus.BlankPassword, callsOnDBClose: false);
        }
        else
        {
            LoginManager.pUserName = _TxtEmail.pText.Trim();
            LoginManager.pPassword = _TxtPassword.pText;
            DoLogin();
            BeginWaiting();
            pContainer.pState = WidgetState.DISABLED;
        }
    }

    /// <summary>Fills the form with the stored credentials.</summary>
    private void SetUserCredentials()
    {
        bool isSaved = LoginManager.pInstance != null && LoginManager.pInstance.IsUserInfoSaved();
        _TxtEmail.pText = isSaved ? LoginManager.pUserName : "";
        _TxtPassword.pText = isSaved ? LoginManager.pPassword : "";
        if (_BtnRememberMe != null)
        {
            _BtnRememberMe.pChecked = true;
        }
    }

    /// <summary>Lets the player try again; if no screen is shown, from the title.</summary>
    private void Reopen()
    {
        pState = WidgetState.INTERACTIVE;
        pContainer.pState = WidgetState.INTERACTIVE;
        pContainer._UIRegister.pState = WidgetState.INTERACTIVE;
        if (!pIsShown)
        {
            LoginManager.pInstance!.ReturnToTitle();
        }
    }
}
