using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Changes the password of the parent who is logged in.</summary>
public class UIChangePassword : AccountScreen
{
    public UIEditBox _TxtOldPassword;
    public UIEditBox _TxtNewPassword;
    public UIEditBox _TxtConfirmPassword;
    public UIButton _BtnSubmit;
    public UIButton _BtnClose;
    public LocaleString _ChangePasswordSuccess = new("[Review] Your password is changed!");
    public LocaleString _ChangePasswordFailed = new("[Review] Failed!.Try again.");
    public Color _CorrectText = CorrectColor;
    public Color _InvalidText = InvalidColor;

    /// <summary>Path of the bundle asset with this screen.</summary>
    public static string _AssetPath { get; set; } = "RS_DATA/pfuichangepassword/pfuichangepassword";

    public override void OnDBClose() => Destroy(Owner);

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
    }

    protected override void OnFrame() => _BtnSubmit.pState = UsableIf(
        IsFilledIn(_TxtOldPassword) && IsFilledIn(_TxtNewPassword) && IsConfirmed());

    protected override void OnValueChanged(UIEditBox editBox, string text)
    {
        base.OnValueChanged(editBox, text);
        foreach (UIEditBox box in (ReadOnlySpan<UIEditBox>)[_TxtOldPassword, _TxtNewPassword, _TxtConfirmPassword])
        {
            ShowValidity(box, box == _TxtConfirmPassword ? IsConfirmed() : IsFilledIn(box), _CorrectText, _InvalidText);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnSubmit)
        {
            BeginWaiting();
            LoginManager.pInstance!.UpdateParent(_TxtOldPassword.pText, _TxtNewPassword.pText, UpdateParentServiceResponse);
        }
        else if (widget == _BtnClose)
        {
            Destroy(Owner);
        }
    }

    private bool IsConfirmed() => IsFilledIn(_TxtConfirmPassword) && _TxtNewPassword.pText == _TxtConfirmPassword.pText;

    private void UpdateParentServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        pState = WidgetState.INTERACTIVE;
        if (response._Status)
        {
            LoginManager.pPassword = _TxtNewPassword.pText;
            LoginManager.pInstance!.SaveUserCredentials();
        }
        ShowMessage((response._Status ? _ChangePasswordSuccess : _ChangePasswordFailed).GetLocalizedString());
    }
}
