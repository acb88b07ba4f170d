using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Registers a parent with a first player, who can take over the progress of this device's guest.</summary>
public class UIRegister : AccountScreen
{
    private const int MIN_PASSWORD_LENGTH = 6;

    public UIEditBox _TxtEmail;
    public UIEditBox _TxtPassword;
    public UIEditBox _TxtPlayerFirstName;
    public UIButton _BtnRegister;
    public UIButton _BtnWhyRegister;
    public UIToggleButton _BtnSync;
    public LocaleString _WhyRegister = new(
        "Registering Zindrel allows you to have up to six different players playing the game "
        + "and allows you to transfer the coins they earned online to our kid-friendly online world.");
    /// <summary>For a guest who wants to keep the progress, but has entered an existing account.</summary>
    public LocaleString _KnownAccountText = new(
        "You have this account already, with a game of its own. Your guest progress stays here: you'll find it again when you log out. Do you want to log in?");

    public LocaleString _KnownAccountLogIn = new("Log in");
    public LocaleString _KnownAccountOther = new("Another name");
    public Color CorrectText = CorrectColor;
    public Color InvalidText = InvalidColor;

    public override void OnDBClose()
    {
        pState = WidgetState.INTERACTIVE;
        UILoginRegisterCommon.pInstance!.pState = WidgetState.INTERACTIVE;
    }

    /// <summary>Logs in with the name and password of the registration.</summary>
    public void LogIn()
    {
        LoginManager.pInstance!.SaveUserCredentials();
        UILoginRegisterCommon.pInstance!._UILogin.DoLogin();
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        _TxtEmail.pText = "";
        _TxtPassword.pText = "";
        _TxtPlayerFirstName.pText = "";
        if (newVisible)
        {
            OfferGuest(_BtnSync);
        }
    }

    protected override void OnFrame() =>
        _BtnRegister.pState = UsableIf(IsFilledIn(_TxtEmail) && IsFilledIn(_TxtPassword) && IsFilledIn(_TxtPlayerFirstName));

    protected override void OnValueChanged(UIEditBox editBox, string text)
    {
        base.OnValueChanged(editBox, text);
        ShowValidity(editBox, IsFilledIn(editBox), CorrectText, InvalidText);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnRegister)
        {
            DoRegistration();
        }
        else if (widget == _BtnWhyRegister)
        {
            ShowMessage(_WhyRegister.GetLocalizedString(), callsOnDBClose: false);
        }
        else if (widget == _BackButton)
        {
            ClosePopup();
        }
    }

    /// <summary>Returns the age according to the age question, or null if it was not asked; 16 stands for everybody under 17.</summary>
    private static int? GetAge()
    {
        DeviceStore store = Runtime.Current.Store;
        return store.GetInt(LoginManager.GUEST_AGE_CHECK) < 1 ? null : store.GetInt(LoginManager.GUEST_AGE_OVER_17) < 1 ? 16 : 17;
    }

    private void DoRegistration()
    {
        string email = _TxtEmail.pText.Trim();
        if (!Utilities.IsValidEmail(email))
        {
            ShowMessage(MembershipUserStatus.InvalidEmail);
        }
        else if (!IsPlayerName(_TxtPlayerFirstName.pText))
        {
            ShowMessage(MembershipUserStatus.InvalidChildUserName);
        }
        else if (_TxtPassword.pText.Length < MIN_PASSWORD_LENGTH)
        {
            ShowMessage(MembershipUserStatus.PasswordLengthMismatch);
        }
        else
        {
            BeginWaiting();
            UILoginRegisterCommon.pInstance!.pState = WidgetState.DISABLED;
            LoginManager.pInstance!.RegisterParent(
                GetAge(),
                LoginManager.pProductName,
                email,
                _TxtPassword.pText,
                _TxtPlayerFirstName.pText,
                "",
                new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true },
                _BtnSync.pChecked,
                ParentRegistrationServiceResponse);
        }
    }

    private void ParentRegistrationServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (!response._Status)
        {
            ShowMessage(response._Message);
        }
        else if (response._HasExistingAccount && _BtnSync.pChecked)
        {
            UIGenericDB dialog = GameUtilities.DisplayGenericDB(
                "PfUIGenericDB", _KnownAccountText.GetLocalizedString(), null, Owner, null, nameof(LogIn), nameof(OnDBClose))!;
            dialog._BtnYes!.pText = _KnownAccountLogIn.GetLocalizedString();
            dialog._BtnNo!.pText = _KnownAccountOther.GetLocalizedString();
        }
        else
        {
            LogIn();
        }
    }
}
