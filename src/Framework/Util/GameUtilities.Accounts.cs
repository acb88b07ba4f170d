namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Told when the player signs out; true when everything of the account is to be forgotten.</summary>
    public static Action<bool>? OnLogout;

    /// <summary>Set by the game: forgets what it holds of the player who signs out.</summary>
    public static Action? ForgetGameData;

    /// <summary>Set by the game: removes its managers that outlive their scene, before the game begins anew.</summary>
    public static Action? EndGame;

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
        UserInfo.Reset();
        UserState.Reset();
        GamePairData.Reset();
        PlayerPairData.Reset();
        PairData.Reset();
        UserRankData.Reset();
        CommonInventoryData.Reset();
        Money.Reset();
        ParentData.Reset();
        UserProductMap.Reset();
        UserProfile.Reset();
        ForgetGameData?.Invoke();
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance.Reset();
        }
        TokenMonitor.pCheckToken = false;
        AvAvatar.Destroy();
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
        EndGame?.Invoke();
    }

    public static void ResetGuestAccountData()
    {
        LoginManager.pRewardForRegistering = false;
        LoginManager.pShowRegistrationPage = false;
    }
}
