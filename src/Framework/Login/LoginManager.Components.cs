using Veltrix.Profile;
using Veltrix.Ui;

namespace Veltrix.Accounts;

// Starts what belongs to the signed-in user, waits until all is there, and goes to the player's scene.
public partial class LoginManager
{
    /// <summary>Longer than any call may take to fail.</summary>
    private const float LONGEST_WAIT = 60f;

    private bool mGoToGame;
    private float mWaitingSince;

    /// <summary>Raised when what belongs to the user has been started.</summary>
    public event Action? OnLoginInitDone;

    /// <summary>Starts again what did not arrive.</summary>
    public void OnRetryComponents()
    {
        StartComponents();
        mGoToGame = true;
    }

    protected virtual void InitComponents()
    {
        StartComponents();
        OnLoginInitDone?.Invoke();
        mGoToGame = true;
    }

    private string pFirstLevel => _FirstTimeUserStartLevel.Length > 0 ? _FirstTimeUserStartLevel : _StartLevel;

    protected virtual bool CheckComponentInitCompletion() =>
        mGoToGame
        && UserInfo.pIsReady
        && TokenMonitor.pHaveCheckedToken
        && UserState.pIsReady
        && ServerTime.pIsReady
        && LocaleData.pIsReady
        && CommonInventoryData.pIsReady
        && Money.pIsReady
        && GameDataConfig.pIsReady
        && ParentData.pIsReady
        && (mPrefetchDone || PrefetchManager.pInstance == null)
        && mAchievementSuccessful;

    protected virtual void GoToGame()
    {
        mGoToGame = false;
        ShowWaiting(false);
        string wanted = LaunchSettings.Get(LaunchSettings.FirstScene);
        string saved = wanted.Length > 0 ? wanted : UserState.GetSavedScene() ?? "";
        ResourceManager.LoadLevel(CanReturnTo(saved) ? saved : pFirstLevel);
    }

    /// <summary>An update can have taken a scene away; and who stood before the title wants to go on.</summary>
    private static bool CanReturnTo(string scene) => scene != ResourceManager.pCurrentLevel && ResourceManager.HasLevel(scene);

    private void StartComponents()
    {
        ShowWaiting(true);
        mWaitingSince = Runtime.Current.Time.UnscaledNow;
        UserInfo.Init();
        UserState.Init();
        ServerTime.Init(false);
        LocaleData.Init();
        GameDataConfig.Init();
        CommonInventoryData.Init();
        UserProfile.Init();
        Money.Init();
        ParentData.Init();
        if (ResourceManager.pCurrentLevel != pFirstLevel)
        {
            // Most players go there. Its bundle comes beside the answers.
            ResourceManager.PreloadLevel(pFirstLevel, null);
        }
    }

    /// <summary>Nobody waits for what will not come: the player is told, and can have it fetched again.</summary>
    private void WatchComponents()
    {
        if (!mGoToGame || (!HasComponentFailed() && Runtime.Current.Time.UnscaledNow - mWaitingSince < LONGEST_WAIT))
        {
            return;
        }
        mGoToGame = false;
        ShowWaiting(false);
        UIGenericDB? dialog = ShowMessageDialog(GetConnectivityErrorMessage(ConnectivityError.SERVER_ERROR) ?? "", _NoNetworkTitleMsg.GetLocalizedString(), nameof(OnRetryComponents), Owner);
        if (dialog != null)
        {
            dialog._BtnOK!.pText = _RetryText.GetLocalizedString();
        }
    }

    private static bool HasComponentFailed() => UserInfo.pHasFailed || UserState.pHasFailed || CommonInventoryData.pHasFailed || Money.pHasFailed;
}
