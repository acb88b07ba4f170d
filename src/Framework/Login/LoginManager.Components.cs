using Veltrix.Profile;
using Veltrix.Ui;

namespace Veltrix.Accounts;

// Loads the logged-in user's data, waits until it is complete, and then loads the player's scene.
public partial class LoginManager
{
    /// <summary>Seconds until the player is offered another try; longer than any call takes to fail.</summary>
    private const float MAX_WAIT_SECONDS = 60f;

    /// <summary>Whether the player's scene is to be loaded when everything is ready.</summary>
    private bool mGoToGame;
    private float mWaitingSince;

    /// <summary>Raised when loading the user's data has begun.</summary>
    public event Action? OnLoginInitDone;

    /// <summary>Loads again what has failed to load.</summary>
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
        ReloadRewardedAmounts();
        string launchScene = LaunchSettings.Get(LaunchSettings.FirstScene);
        string scene = launchScene.Length > 0 ? launchScene : UserState.GetSavedScene() ?? "";
        ResourceManager.LoadLevel(CanReturnTo(scene) ? scene : pFirstLevel);
    }

    /// <summary>Whether the saved scene can be loaded. An update may have removed it, and the login scene itself would lead nowhere.</summary>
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
            // Most players start there, so its bundle is loaded at the same time as the data.
            ResourceManager.PreloadLevel(pFirstLevel, null);
        }
    }

    /// <summary>Shows a message with a retry button if something has failed to load or takes too long.</summary>
    private void WatchComponents()
    {
        if (!mGoToGame || (!HasComponentFailed() && Runtime.Current.Time.UnscaledNow - mWaitingSince < MAX_WAIT_SECONDS))
        {
            return;
        }
        mGoToGame = false;
        ShowWaiting(false);
        UIGenericDB? dialog = ShowMessageDialog(
            GetConnectivityErrorMessage(ConnectivityError.SERVER_ERROR) ?? "", _NoNetworkTitleMsg.GetLocalizedString(), nameof(OnRetryComponents), Owner);
        if (dialog != null)
        {
            dialog._BtnOK!.pText = _RetryText.GetLocalizedString();
        }
    }

    private static bool HasComponentFailed() => UserInfo.pHasFailed || UserState.pHasFailed || CommonInventoryData.pHasFailed || Money.pHasFailed;
}
