using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Sends a new password to a player who has forgotten the old one.</summary>
public class UIPasswordRecover : AccountScreen
{
    public UIEditBox _TxtEmail;
    public UIEditBox _TxtUserName;
    public UIButton _BtnSubmit;
    public UIButton _BtnClose;

    /// <summary>{0} is replaced with the user folder, where a server on this device saves its emails.</summary>
    public LocaleString _PasswodRecoverSuccess = new("Your new password has been emailed to you.");
    public LocaleString _PasswodRecoverFailed = new("The Email id provided is not registered. Check the email id entered and try again.");

    public override void OnDBClose() => pState = WidgetState.INTERACTIVE;

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        _TxtEmail.pText = "";
        _TxtUserName.pText = "";
    }

    protected override void OnFrame() => _BtnSubmit.pState = UsableIf(_TxtEmail.pText.Length > 0 && _TxtUserName.pText.Length > 0);

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnSubmit)
        {
            Submit(_TxtEmail.pText.Trim());
        }
        else if (widget == _BtnClose)
        {
            UILoginRegisterCommon.pInstance!.ShowLogin();
        }
    }

    private void Submit(string email)
    {
        if (Utilities.IsValidEmail(email))
        {
            BeginWaiting();
            LoginManager.pInstance!.RecoverPassword(email, _TxtUserName.pText, this, RecoverPasswordServiceResponse);
        }
        else
        {
            ShowMessage(MembershipUserStatus.InvalidEmail);
        }
    }

    private void RecoverPasswordServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        pState = WidgetState.INTERACTIVE;
        ShowMessage((response._Status ? _PasswodRecoverSuccess : _PasswodRecoverFailed).GetLocalizedString()
            .Replace("{0}", Runtime.Current.UserFolder.Root, StringComparison.Ordinal));
    }
}
