using Veltrix.Ui;

namespace Veltrix.Accounts;

// Signs the player in again while the message stays open: first the parent, then the child who was playing. The game itself never
// starts this; it returns to the login instead.
public partial class TokenMonitor
{
    public LocaleString _FBLoginErrorText = new("An error occurred.  Try Again?");

    /// <summary>Handles the responses of the login service.</summary>
    public void ServiceLoginEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        switch (inType)
        {
            case LoginService.LOGIN_PARENT when inObject is ParentLoginInfo { Status: MembershipUserStatus.Success } parent:
                ProductConfig.pToken = parent.ApiToken;
                LoginService.LoginChild(
                    parent.ApiToken, UserInfo.pInstance?.UserID ?? "", NeedsLocale() ? Utilities.GetLocaleLanguage() : "", ServiceLoginEventHandler, null);
                break;
            case LoginService.LOGIN_CHILD when inObject is string { Length: > 0 } token:
                CloseDialog();
                WebService.SetToken(token);
                mMonitorToken = true;
                UICursorManager.SetCursor("Arrow", true);
                break;
            case LoginService.LOGIN_PARENT or LoginService.LOGIN_CHILD:
                ShowError();
                break;
        }
    }

    /// <summary>Shows an error and lets the player use the dialog again.</summary>
    public void ShowError()
    {
        UICursorManager.SetCursor("Arrow", true);
        if (mUIGenericDB != null)
        {
            mUIGenericDB.pState = WidgetState.INTERACTIVE;
            mUIGenericDB.SetTextByID(_FBLoginErrorText._ID, _FBLoginErrorText._Text, interactive: true);
        }
    }

    private static bool NeedsLocale() => ProductConfig.pSocialApp || Platform.IsMobile;
}
