using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>The title's invitation to tap: the tap begins the download of what the game needs.</summary>
public class UITapToStart : UI
{
    /// <summary>For who has logged out: leads to the login screens, where a tap begins the game of a guest.</summary>
    public UIWidget? _BtnLogin;

    protected override void OnStarted()
    {
        base.OnStarted();
        ShowLogin();
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        ShowLogin();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _BtnLogin && widget.Name != "TapToStart")
        {
            return;
        }
        if (widget == _BtnLogin && LoginManager.pInstance != null)
        {
            LoginManager.pInstance._EnableSilentLogin = false;
        }
        pVisible = false;
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance.ShowPrefetchPermissionDB();
        }
    }

    private void ShowLogin() => SetVisible(_BtnLogin, LoginManager.pHasLoggedOut);
}
