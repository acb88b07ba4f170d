using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>
/// Checks at intervals whether the player is still signed in. When not, it says so and leads back to the login. It also
/// brings the server's time up to date after a pause and loads the scene again after a long one.
/// </summary>
public partial class TokenMonitor : VlxBehaviour
{
    public float _TokenCheckSeconds = 120f;
    public LocaleString _LoginFromOtherLocationText = new("You have been logged out because you have signed in from another computer or device.");
    public LocaleString _TokenExpiredText = new("[Review] Token expired, tap to reconnect");
    public LocaleString _ErrorMessage = new("[Review] Token Validation Failed");

    private const float mOnPauseReloadingThreshold = 15f;

    private static TokenMonitor? mInstance;
    private static float mLastCheckTime;
    private static bool mMonitorToken = true;
    private static bool mRefreshServerTime;
    private static bool mReloadSceneAllowed = true;
    private static DateTimeOffset mTimeWhenItWasMinimized;

    private UIGenericDB? mUIGenericDB;
    private string mWhySignedOut = "";

    /// <summary>Tells the status of each check that was answered.</summary>
    public static event Action<ApiTokenStatus>? OnTokenStatus;

    /// <summary>Whether checks ask the server; otherwise every check passes at once.</summary>
    public static bool pCheckToken { get; set; }

    /// <summary>Whether the last check passed.</summary>
    public static bool pHaveCheckedToken { get; set; }

    /// <summary>Whether a long pause may load the current scene again.</summary>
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

    /// <summary>Checks now and counts the interval from here.</summary>
    public static void ForceCheckToken()
    {
        pHaveCheckedToken = false;
        CheckToken();
        mLastCheckTime = Runtime.Current.Time.SinceStart;
    }

    /// <summary>The player has read that the sign-in is over.</summary>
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
        Runtime.Current.Scenes.Keep(Owner);
    }

    protected override void OnStarted()
    {
        mMonitorToken = true;
        mLastCheckTime = Runtime.Current.Time.SinceStart;
    }

    protected override void OnFrame()
    {
        float now = Runtime.Current.Time.SinceStart;
        if (mMonitorToken && ProductConfig.pIsReady && now - mLastCheckTime > _TokenCheckSeconds)
        {
            CheckToken();
            mLastCheckTime = now;
        }
        if (!mMonitorToken)
        {
            WaitForOK();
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
        bool mayReload = mReloadSceneAllowed && GameDataConfig.CanReloadOnMinimize();
        if (mayReload && (Runtime.Current.Time.UtcNow - mTimeWhenItWasMinimized).TotalSeconds > mOnPauseReloadingThreshold)
        {
            ResourceManager.LoadLevel(ResourceManager.pCurrentLevel);
        }
    }

    private static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || inUserData as string != WebService.pUserToken)
        {
            // Of a sign-in that is over, the answer comes too late.
            return;
        }
        if (inEvent == ServiceEvent.ERROR || inObject is not ApiTokenStatus status || !Enum.IsDefined(status))
        {
            VlxDebug.LogError(inEvent == ServiceEvent.ERROR ? "WEB SERVICE CALL IS_VALID_TOKEN FAILED!!!" : "WEB SERVICE CALL IS_VALID_TOKEN RETURNED NO DATA!!!", 0);
            // The last check passed, so the player is most likely still signed in. The message would sign them out.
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
            LocaleString why = isElsewhere ? mInstance._LoginFromOtherLocationText : mInstance._TokenExpiredText;
            mInstance.mWhySignedOut = why.GetLocalizedString();
            mInstance.ShowSignedOut();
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

    /// <summary>The dialog goes with its scene; whoever has not read it yet is shown it in the next one.</summary>
    private void WaitForOK()
    {
        if (!pCheckToken)
        {
            // The player has logged out in another way.
            CloseDialog();
            mMonitorToken = true;
        }
        else if (mUIGenericDB == null && !ResourceManager.pLevelLoading)
        {
            ShowSignedOut();
        }
    }

    private void ShowSignedOut()
    {
        UICursorManager.SetCursor("Arrow", true);
        CloseDialog();
        mUIGenericDB = GameUtilities.DisplayGenericDB("PfUIGenericDB", mWhySignedOut, "", Owner, "OnOK", destroyOnClick: false);
    }
}
