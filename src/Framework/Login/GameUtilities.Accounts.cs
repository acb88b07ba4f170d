using System.Linq;

namespace Veltrix.Util;

public static partial class GameUtilities
{
    private const float LONGEST_SAVING = 10f;

    /// <summary>Told when the player signs out; true when everything of the account is to be forgotten.</summary>
    public static Action<bool>? OnLogout;

    /// <summary>Forgets the signed-in player, in the order in which the holders depend on each other.</summary>
    public static void Logout(bool fullReset = true, bool deleteCredential = true)
    {
        OnLogout?.Invoke(fullReset);
        if (!fullReset)
        {
            return;
        }
        WWWAsync.pInstance.pIsPlayerLeaving = false;
        if (deleteCredential)
        {
            LoginManager.DeleteUserCredentials();
        }
        LoginManager.ForgetPlayer();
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

    /// <summary>
    /// Sends what the player has done and the server does not know yet, and then goes on; after some seconds in any case.
    /// It comes before each log-out. What could not be sent waits on the device until the player is back.
    /// </summary>
    public static void SendUnsaved(Action then)
    {
        // What was used up or won stays on the device until it is answered. Asking for an inventory that is not there would load it.
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.Save();
        }
        // What fails now is kept, and the button of a message would lead out a second time.
        WWWAsync.pInstance.pIsPlayerLeaving = true;
        string player = WebService.pUserToken;
        bool hasEnded = false;
        PairData.SaveAll(_ => End());
        if (!hasEnded)
        {
            LoginManager.ShowWaiting(true);
            CoroutineRunner.RunCoroutine(GiveUpLater());
        }

        // Whoever was told to leave twice may have gone, and somebody else come, who may be leaving in turn.
        bool IsAwaited() => !hasEnded && WWWAsync.pInstance.pIsPlayerLeaving && WebService.pUserToken == player;

        void End()
        {
            if (IsAwaited())
            {
                hasEnded = true;
                LoginManager.ShowWaiting(false);
                PairData.KeepUnsent();
                then();
            }
        }

        IEnumerator GiveUpLater()
        {
            yield return Wait.UnscaledSeconds(LONGEST_SAVING);
            if (IsAwaited())
            {
                EngineLog.Error("What was still to be saved has not reached the server in time");
                End();
            }
        }
    }

    /// <summary>Signs out and goes to the login scene.</summary>
    public static void LoadLoginLevel(bool showRegstration = false, bool deleteCredential = true) => LeaveGame(showRegstration, deleteCredential, null);

    /// <summary>Goes through the login scene, which signs the player in again without asking.</summary>
    public static void LogOutAndReload(bool deleteCredential = false)
    {
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance._EnableSilentLogin = true;
        }
        LeaveGame(showRegistration: false, deleteCredential, EndSubjects);
    }

    /// <summary>Removes what outlives its scene, so that the next game begins anew.</summary>
    internal static void EndSubjects()
    {
        foreach (Subject subject in pSubjects)
        {
            subject.End?.Invoke();
        }
    }

    public static void ResetGuestAccountData()
    {
        LoginManager.pRewardForRegistering = 0;
        LoginManager.pShowRegistrationPage = false;
    }

    private static void LeaveGame(bool showRegistration, bool deleteCredential, Action? then)
    {
        string login = GameConfig.pLoginScene;
        SendUnsaved(() => CoroutineRunner.RunCoroutine(Leave()));

        IEnumerator Leave()
        {
            // A change of scenes can't be turned round, and the scene that comes needs its player.
            do
            {
                yield return Wait.EndOfFrame;
            }
            while (Runtime.Current.Scenes.IsChanging || (ResourceManager.pLevelLoading && ResourceManager.pLevelToLoad != login));
            if (login.Length > 0 && !ResourceManager.pLevelLoading)
            {
                // The place ends while its player is still there, with all that it had under way.
                ResourceManager.LoadLevel(login);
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
