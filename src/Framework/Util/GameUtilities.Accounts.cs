using System.Linq;

namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Told when the player signs out; true when everything of the account is to be forgotten.</summary>
    public static Action<bool>? OnLogout;

    /// <summary>The game's table of all that it holds; set by the game when it starts.</summary>
    public static IReadOnlyList<Subject> pSubjects { get; set; } = [];

    /// <summary>Forgets the signed-in player, in the order in which the holders depend on each other.</summary>
    public static void Logout(bool fullReset = true, bool deleteCredential = true)
    {
        OnLogout?.Invoke(fullReset);
        if (!fullReset)
        {
            return;
        }
        if (deleteCredential)
        {
            Runtime.Current.Store.Remove("REM_USER_NAME");
            Runtime.Current.Store.Remove("REM_PASSWORD");
        }
        LoginManager.pParentInfo = null;
        ProductConfig.pToken = "";
        foreach (Subject subject in pSubjects.Where(entry => entry.Forget is not null).OrderBy(entry => entry.ForgetOrder))
        {
            subject.Forget!();
        }
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance.Reset();
        }
        TokenMonitor.pCheckToken = false;
        // Only now: the wallet's last save above still had to be signed with the old account's token.
        WebService.SetToken("");
    }

    /// <summary>Signs out and goes to the login scene.</summary>
    public static void LoadLoginLevel(bool showRegstration = false, bool deleteCredential = true)
    {
        Logout(fullReset: true, deleteCredential);
        PrefetchManager.Kill();
        Ui.UICursorManager.ShowExclusiveLoadingGear(false);
        LoginManager.pShowRegistrationPage = showRegstration;
        if (GameConfig.GetKeyData("LoginScene") is { } scene)
        {
            ResourceManager.LoadLevel(scene);
        }
    }

    /// <summary>Goes through the login scene, which signs the player in again without asking.</summary>
    public static void LogOutAndReload(bool deleteCredential = false)
    {
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance.EnableSilentLogin = true;
        }
        LoadLoginLevel(showRegstration: false, deleteCredential);
        foreach (Subject subject in pSubjects)
        {
            subject.End?.Invoke();
        }
    }

    public static void ResetGuestAccountData()
    {
        LoginManager.pRewardForRegistering = false;
        LoginManager.pShowRegistrationPage = false;
    }
}
