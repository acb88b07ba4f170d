namespace Brindlemoor.Events;

/// <summary>Opens the login screens above the hub if they were requested.</summary>
public class UserNotifyLoginPopup : UserNotifyBrm
{
    public SceneObject? _LoginPopup;

    /// <summary>Whether the login screens are shown the next time the player enters the hub.</summary>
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
