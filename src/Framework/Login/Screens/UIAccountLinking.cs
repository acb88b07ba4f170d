using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Links the parent's account to an account on the product family's website.</summary>
public class UIAccountLinking : UI
{
    public UIEditBox _TxtUserName;
    public UIEditBox _TxtPassword;
    public UIButton _BtnSubmit;
    public UIButton? _BtnRegister;
    public UIButton? _BtnLater;
    public LocaleString _InvalidUserNamePassword = new("The user name or the password is wrong.");
    public LocaleString _AccountAlreadyLinked = new("This account is linked to another player already.");

    /// <summary>Raised when the player leaves without linking.</summary>
    public event Action? OnExit;

    /// <summary>Raised with the name of the linked account.</summary>
    public event Action<string>? OnAccountLinked;

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
    }

    protected override void OnFrame()
    {
        bool isFilledIn = _TxtUserName.pText.Length > 0 && _TxtPassword.pText.Length > 0;
        _BtnSubmit.pState = isFilledIn ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnSubmit)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            LoginService.LoginLinkedExternalUser(_TxtUserName.pText, _TxtPassword.pText, ExternalSystemsType.WumblesSystem, OnResponse, null);
        }
        else if (widget == _BackButton)
        {
            OnExit?.Invoke();
            Destroy(Owner);
        }
    }

    private void OnResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (this == null)
        {
            return;
        }
        var account = inObject as LinkedExternalUserInfo;
        if (account is { LoginStatus: MembershipUserStatus.Success, IsAccountLinked: true })
        {
            LoginManager.pParentInfo?.LinkedExternalUserData = account;
            OnAccountLinked?.Invoke(account.UsersLastName ?? "");
            Destroy(Owner);
            return;
        }
        string? text = account?.LoginStatus switch
        {
            MembershipUserStatus.InvalidUserName or MembershipUserStatus.InvalidPassword or MembershipUserStatus.InvalidApiToken =>
                _InvalidUserNamePassword.GetLocalizedString(),
            MembershipUserStatus.ExistingVlxUser => _AccountAlreadyLinked.GetLocalizedString(),
            MembershipUserStatus.LoginAttemptsTooMany => LoginManager.pInstance!.GetMessageByUserStatus(MembershipUserStatus.LoginAttemptsTooMany),
            _ => null,
        };
        if (text is null)
        {
            VlxDebug.LogError("LoginLinkedExternalUser failed");
            text = LoginManager.pInstance == null ? null : LoginManager.pInstance.GetConnectivityErrorMessage(ConnectivityError.SERVER_ERROR);
        }
        ShowMessage(text);
    }

    /// <summary>Shows a message; the screen stays open for another try.</summary>
    private void ShowMessage(string? text) => GameUtilities.DisplayGenericDB("PfUIGenericDB", text ?? "", null, Owner, "OnOk");
}
