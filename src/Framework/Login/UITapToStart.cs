using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>The "tap to start" part of the title; a tap starts the download of what the game needs.</summary>
public class UITapToStart : UI
{
    /// <summary>The full-screen button, with which a tap anywhere starts the game.</summary>
    public SceneObject? _TapAnywhere;

    /// <summary>The buttons that replace <see cref="_TapAnywhere"/> after a log-out, so that no tap starts a guest's game by mistake.</summary>
    public SceneObject? _AfterLogOut;

    /// <summary>Opens the login screens.</summary>
    public UIWidget? _BtnLogin;

    protected override void OnStarted()
    {
        base.OnStarted();
        ShowButtons();
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        ShowButtons();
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

    private void ShowButtons()
    {
        SetActive(_TapAnywhere, !LoginManager.pHasLoggedOut);
        SetActive(_AfterLogOut, LoginManager.pHasLoggedOut);
    }
}
