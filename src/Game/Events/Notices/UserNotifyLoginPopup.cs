namespace Brindlemoor.Events;

/// <summary>Opens the login screens above the hub, when somebody has asked for them.</summary>
public class UserNotifyLoginPopup : UserNotifyBrm
{
    public SceneObject? _LoginPopup;

    /// <summary>Asks for the login screens at the next arrival.</summary>
    public static bool pShowLoginPopup { get; set; }

    protected override void OnWaitBeginImpl()
    {
        if (!pShowLoginPopup || _LoginPopup == null || LoginManager.pInstance == null)
        {
            OnWaitEnd();
            return;
        }
        pShowLoginPopup = false;
        LoginManager.pInstance._EnableSilentLogin = false;
        Open(() => Instantiate(_LoginPopup), static end => LoginPopup.OnExit += end, static end => LoginPopup.OnExit -= end);
    }
}
