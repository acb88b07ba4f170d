using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>The "tap to start" part of the title; a tap starts the download of what the game needs.</summary>
public class UITapToStart : UI
{
    /// <summary>Opens the login screens. Only shown after a log-out, because a tap anywhere else then starts a guest's game.</summary>
    public UIWidget? _BtnLogin;

    protected override void OnStarted()
    {
        base.OnStarted();
        UpdateLoginButton();
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        UpdateLoginButton();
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

    private void UpdateLoginButton() => SetVisible(_BtnLogin, LoginManager.pHasLoggedOut);
}
