using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>
/// Checks at intervals whether the player is still logged in; if not, shows a message and returns to the login. Also updates the
/// server time after a pause, and reloads the scene after a long one.
/// </summary>
public partial class TokenMonitor : VlxBehaviour
{
    public float _TokenCheckSeconds = 120f;
    public LocaleString _LoginFromOtherLocationText = new("You have been logged out because you have signed in from another computer or device.");
    public LocaleString _TokenExpiredText = new("[Review] Token expired, tap to reconnect");
    public LocaleString _ErrorMessage = new("[Review] Token Validation Failed");

    /// <summary>Seconds in the background after which the scene is reloaded.</summary>
    private const float mOnPauseReloadingThreshold = 15f;

    private static TokenMonitor? mInstance;
    private static float mLastCheckTime;
    /// <summary>Whether the token is checked at intervals; false while the message about a lost login is due or open.</summary>
    private static bool mMonitorToken = true;
    private static bool mRefreshServerTime;
    private static bool mReloadSceneAllowed = true;
    private static DateTimeOffset mTimeWhenItWasMinimized;

    private UIGenericDB? mUIGenericDB;
    private string mLogOutReason = "";

    /// <summary>Raised with the result of each check that the server has answered.</summary>
    public static event Action<ApiTokenStatus>? OnTokenStatus;

    /// <summary>Whether checks call the server; otherwise every check passes at once.</summary>
    public static bool pCheckToken { get; set; }

    /// <summary>Whether the last check passed.</summary>
    public static bool pHaveCheckedToken { get; set; }

    /// <summary>Whether the current scene may be reloaded after a long pause.</summary>
    public static bool pReloadSceneAllowed
    {
        get => mReloadSceneAllowed;
        set
        {
            mReloadSceneAllowed = value;
            mTimeWhenItWasMinimized = Runtime.Current.Time.UtcNow;
        }
    }

    public static void CheckToken()
    {
        if (pCheckToken)
        {
            WebService.IsValidApiToken(ServiceEventHandler, WebService.pUserToken);
        }
        else
        {
            pHaveCheckedToken = true;
        }
    }

    /// <summary>Checks now and restarts the interval.</summary>
    public static void ForceCheckToken()
    {
        pHaveCheckedToken = false;
        CheckToken();
        mLastCheckTime = Runtime.Current.Time.RealSecondsSinceStart;
    }

    /// <summary>Called when the player has closed the message about the lost login.</summary>
    public void OnOK()
    {
        CloseDialog();
        ResourceManager.DestroyLoadScreen();
        mMonitorToken = true;
        GameUtilities.LogOutAndReload(false);
    }

    protected override void OnCreated()
    {
        if (mInstance != null)
        {
            Destroy(Owner);
            return;
        }
        mInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
    }

    protected override void OnStarted()
    {
        mMonitorToken = true;
        mLastCheckTime = Runtime.Current.Time.RealSecondsSinceStart;
    }

    protected override void OnFrame()
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        if (mMonitorToken && ProductConfig.pIsReady && now - mLastCheckTime > _TokenCheckSeconds)
        {
            CheckToken();
            mLastCheckTime = now;
        }
        if (!mMonitorToken)
        {
            UpdateLoggedOutDialog();
        }
        if (mRefreshServerTime && Utilities.IsConnectedToWWW())
        {
            mRefreshServerTime = false;
            ServerTime.Init(true);
        }
    }

    protected override void OnPaused(bool paused)
    {
        if (paused)
        {
            mTimeWhenItWasMinimized = Runtime.Current.Time.UtcNow;
            return;
        }
        mRefreshServerTime |= ServerTime.pIsReady;
        if (ResourceManager.pForceDisableLevelReload)
        {
            ResourceManager.pForceDisableLevelReload = false;
            return;
        }
        bool canReload = mReloadSceneAllowed && GameDataConfig.CanReloadOnMinimize();
        if (canReload && (Runtime.Current.Time.UtcNow - mTimeWhenItWasMinimized).TotalSeconds > mOnPauseReloadingThreshold)
        {
            ResourceManager.LoadLevel(ResourceManager.pCurrentLevel);
        }
    }

    private static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || inUserData as string != WebService.pUserToken)
        {
            // The response belongs to an earlier login.
            return;
        }
        if (inEvent == ServiceEvent.ERROR || inObject is not ApiTokenStatus status || !Enum.IsDefined(status))
        {
            VlxDebug.LogError(
                inEvent == ServiceEvent.ERROR ? "WEB SERVICE CALL IS_VALID_TOKEN FAILED!!!" : "WEB SERVICE CALL IS_VALID_TOKEN RETURNED NO DATA!!!", 0);
            // The last check passed, so the player is probably still logged in. Closing the message would sign the player out.
            if (!pHaveCheckedToken)
            {
                ShowValidationFailed();
            }
            return;
        }
        OnTokenStatus?.Invoke(status);
        pHaveCheckedToken = status == ApiTokenStatus.TokenValid;
        if (!pHaveCheckedToken && mInstance != null)
        {
            mMonitorToken = false;
            bool isElsewhere = status == ApiTokenStatus.UserLoggedInFromAnotherLocation;
            VlxDebug.Log(isElsewhere ? "Logged in from another location" : "---- Token Expired -----");
            LocaleString reason = isElsewhere ? mInstance._LoginFromOtherLocationText : mInstance._TokenExpiredText;
            mInstance.mLogOutReason = reason.GetLocalizedString();
            mInstance.ShowLoggedOut();
        }
    }

    private static void ShowValidationFailed()
    {
        UIErrorHandler? dialog = UIErrorHandler.ShowErrorUI(UIErrorHandler.ErrorMessageType.VALIDATE_TOKEN_FAILED);
        if (dialog != null && mInstance != null)
        {
            dialog.SetText(mInstance._ErrorMessage.GetLocalizedString());
        }
    }

    private void CloseDialog()
    {
        if (mUIGenericDB != null)
        {
            Destroy(mUIGenericDB.Owner);
        }
        mUIGenericDB = null;
    }

    /// <summary>Shows the message again in the next scene, if the player has not closed it yet.</summary>
    private void UpdateLoggedOutDialog()
    {
        if (!pCheckToken)
        {
            // The player has logged out in another way.
            CloseDialog();
            mMonitorToken = true;
        }
        else if (mUIGenericDB == null && !ResourceManager.pLevelLoading)
        {
            ShowLoggedOut();
        }
    }

    private void ShowLoggedOut()
    {
        UICursorManager.SetCursor("Arrow", true);
        CloseDialog();
        mUIGenericDB = GameUtilities.DisplayGenericDB("PfUIGenericDB", mLogOutReason, "", Owner, "OnOK", destroyOnClick: false);
    }
}
