using System.Linq;

namespace Veltrix.Util;

public static partial class GameUtilities
{
    private const float MAX_SAVE_SECONDS = 10f;

    /// <summary>Called when the player logs out, with whether all data of the account is cleared.</summary>
    public static Action<bool>? OnLogout;

    /// <summary>
    /// Clears the player's data, as the last step of a log-out; screens call <see cref="LogOutAndReload"/> instead. If <paramref
    /// name="fullReset"/> is false, only calls <see cref="OnLogout"/>.
    /// </summary>
    public static void Logout(bool fullReset = true, bool deleteCredential = true)
    {
        OnLogout?.Invoke(fullReset);
        if (!fullReset)
        {
            return;
        }
        WWWAsync.pInstance.pIsLoggingOut = false;
        if (deleteCredential)
        {
            LoginManager.DeleteUserCredentials();
        }
        LoginManager.ForgetPlayer();
        ProductConfig.pToken = "";
        foreach (DataLifecycle lifecycle in pDataLifecycles.Where(entry => entry.Forget is not null).OrderBy(entry => entry.ForgetOrder))
        {
            lifecycle.Forget!();
        }
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance.Reset();
        }
        TokenMonitor.pCheckToken = false;
        // Only now, because the wallet's last save above still needed the old account's token.
        WebService.SetToken("");
    }

    /// <summary>
    /// Sends what the server doesn't know yet, and then calls <paramref name="then"/>, after 10 seconds at the latest. Called before
    /// each log-out. What could not be sent stays on the device until the player logs in again.
    /// </summary>
    public static void SendUnsaved(Action then)
    {
        // Nothing waits for the inventory's changes, because they stay on the device until the server has responded. Without the
        // check, pInstance would start to load a missing inventory.
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.Save();
        }
        // Failed calls are kept, so no error message is needed; its button would start a second log-out.
        WWWAsync.pInstance.pIsLoggingOut = true;
        string userToken = WebService.pUserToken;
        bool hasEnded = false;
        PairData.SaveAll(_ => End());
        if (!hasEnded)
        {
            LoginManager.ShowWaiting(true);
            CoroutineRunner.RunCoroutine(EndAfterTimeout());
        }

        // Whether this log-out is still running. If it was started twice, the other call may have finished it, and another player
        // may even have logged in since.
        bool IsAwaited() => !hasEnded && WWWAsync.pInstance.pIsLoggingOut && WebService.pUserToken == userToken;

        void End()
        {
            if (IsAwaited())
            {
                hasEnded = true;
                LoginManager.ShowWaiting(false);
                PairData.StoreUnsent();
                then();
            }
        }

        IEnumerator EndAfterTimeout()
        {
            yield return Wait.UnscaledSeconds(MAX_SAVE_SECONDS);
            if (IsAwaited())
            {
                EngineLog.Error("Log-out: not all unsaved changes were sent in time");
                End();
            }
        }
    }

    /// <summary>Logs out and loads the login scene.</summary>
    public static void LoadLoginLevel(bool showRegstration = false, bool deleteCredential = true) => LeaveGame(showRegstration, deleteCredential, null);

    /// <summary>Logs out and shows the title. A tap there logs the same player in again, or this device's guest if the credentials are deleted.</summary>
    public static void LogOutAndReload(bool deleteCredential = false)
    {
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance._EnableSilentLogin = true;
        }
        LeaveGame(showRegistration: false, deleteCredential, RemoveLastingObjects);
    }

    /// <summary>Removes objects that outlive their scene, so that the next game starts without them.</summary>
    internal static void RemoveLastingObjects()
    {
        foreach (DataLifecycle lifecycle in pDataLifecycles)
        {
            lifecycle.End?.Invoke();
        }
    }

    public static void ResetGuestAccountData()
    {
        LoginManager.pRewardForRegistering = 0;
        LoginManager.pShowRegistrationPage = false;
    }

    private static void LeaveGame(bool showRegistration, bool deleteCredential, Action? then)
    {
        string loginScene = GameConfig.pLoginScene;
        SendUnsaved(() => CoroutineRunner.RunCoroutine(Leave()));

        IEnumerator Leave()
        {
            // A change of scene can't be cancelled, and the new scene needs its player.
            do
            {
                yield return Wait.EndOfFrame;
            }
            while (Runtime.Current.Scenes.IsChanging || (ResourceManager.pLevelLoading && ResourceManager.pLevelToLoad != loginScene));
            if (loginScene.Length > 0 && !ResourceManager.pLevelLoading)
            {
                // The old scene ends while its player is still logged in, so that unfinished work can complete.
                ResourceManager.LoadLevel(loginScene);
                yield return null;
            }
            Logout(fullReset: true, deleteCredential);
            PrefetchManager.Kill();
            Ui.UICursorManager.ShowExclusiveLoadingGear(false);
            LoginManager.pShowRegistrationPage = showRegistration;
            then?.Invoke();
        }
    }
}
