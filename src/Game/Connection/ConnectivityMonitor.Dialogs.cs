using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class ConnectivityMonitor
{
    private const int STARTUP_PRIORITY = 10;
    private const int PRIORITY = 1;

    /// <summary>Seconds after which a player who still sees the same screen may be stuck there, and is told about the connection anyway.</summary>
    private const float MAX_BUSY_SECONDS = 60f;

    public LocaleString _NoNetworkText = new("Could not connect to internet. Please check your connection and try again.");
    public LocaleString _NetworkCheckText = new("Checking Connection....");
    public LocaleString _ReLoginText = new("Unable to load data! Please login again.");
    public LocaleString _NoConnectionAtStartupText = new("You need Internet Connection to play!");

    private AvatarState? mCachedState;
    private UIErrorHandler? mErrorDB;
    private UI? mBusyScreen;
    private float mBusySince;

    /// <summary>Whether a scene was loading at the last check. Most loads end by themselves, even without a connection.</summary>
    private bool mWasLoading;

    /// <summary>Whether the dialog that leads back to the login is open; false if it was destroyed with its scene.</summary>
    private bool pIsReLoginOffered => mErrorDB != null && mErrorDB.pErrorMessageType == UIErrorHandler.ErrorMessageType.PREFETCH_ERROR;

    private bool pIsConnectionDialogOpen => mErrorDB != null && mErrorDB.pErrorMessageType == UIErrorHandler.ErrorMessageType.CONNECTION_UNAVAILABLE;

    /// <summary>Tells the player that there is no connection and offers a retry. While the player is busy, this waits for a later check.</summary>
    public UIErrorHandler? OnConnectionUnavailable()
    {
        VlxDebug.LogWarning("No internet connection available!");
        if (PrefetchManager.pInstance != null && PrefetchManager.pInstance.pVisible)
        {
            // The prefetch screen reports the lost connection itself.
            return mErrorDB;
        }
        bool hasLoadJustBegun = ResourceManager.pLevelLoadingScreen && !mWasLoading;
        mWasLoading = ResourceManager.pLevelLoadingScreen;
        if (mErrorDB == null && (hasLoadJustBegun || IsPlayerBusy()))
        {
            // Makes the next check report again, in case the player is no longer busy then.
            mCheckingForConnectivity = true;
            return null;
        }
        mCheckingForConnectivity = false;
        if (ResourceManager.pLevelLoadingScreen && !pIsReLoginOffered)
        {
            LoadingScreenError();
        }
        if (mErrorDB == null)
        {
            mErrorDB = UIErrorHandler.ShowErrorUI(UIErrorHandler.ErrorMessageType.CONNECTION_UNAVAILABLE, mNoConnectionAtStartup ? STARTUP_PRIORITY : PRIORITY);
        }
        if (pIsConnectionDialogOpen)
        {
            if (mCachedState is null)
            {
                mCachedState = AvAvatar.pState;
                AvAvatar.pState = AvatarState.PAUSED;
            }
            mErrorDB!.SetButtonVisibility(true);
            mErrorDB.pOnUIErrorActionEventHandler = OnRetry;
            mErrorDB.pOnUIErrorExitEventHandler = OnMsgExit;
            mErrorDB.SetText((mNoConnectionAtStartup ? _NoConnectionAtStartupText : _NoNetworkText).GetLocalizedString());
        }
        return mErrorDB;
    }

    /// <summary>Whether the player reads a message or uses another exclusive screen, which should not be interrupted yet.</summary>
    private bool IsPlayerBusy()
    {
        UI? screen = UI._GlobalExclusiveUI;
        if (screen != mBusyScreen)
        {
            mBusyScreen = screen;
            mBusySince = Runtime.Current.Time.UnscaledNow;
        }
        return screen is UIGenericDB
            || (screen != null
                && screen is not UIErrorHandler
                && !ResourceManager.pLevelLoadingScreen
                && Runtime.Current.Time.UnscaledNow < mBusySince + MAX_BUSY_SECONDS);
    }

    public void OnRetry()
    {
        if (mErrorDB != null)
        {
            mErrorDB.SetButtonVisibility(false);
            mErrorDB.SetText(_NetworkCheckText.GetLocalizedString());
            mErrorDB.pOnUIErrorActionEventHandler = null;
        }
        ForceCheck();
    }

    /// <summary>Closes the dialog when another error replaces it.</summary>
    public void OnMsgExit()
    {
        CloseDialog();
        RestoreAvatarState();
    }

    /// <summary>Gives up a load that doesn't end and opens the login scene.</summary>
    public void ForceLogin()
    {
        CloseDialog();
        ResourceManager.DestroyLoadScreen();
        if (Platform.IsMobile || Platform.IsWSA)
        {
            StartRoutine(LoadLoginScene());
        }

        static IEnumerator LoadLoginScene()
        {
            while (ResourceManager.pLevelLoading)
            {
                yield return null;
            }
            GameUtilities.LoadLoginLevel(showRegstration: false, deleteCredential: false);
            // The state manager may still be waiting for the scene that never loaded; the hub creates a new one.
            StateManager.DestroyInstance();
        }
    }

    private void OnConnectionAvailable()
    {
        mCheckingForConnectivity = false;
        mBusyScreen = null;
        RestoreAvatarState();
        if (!pIsConnectionDialogOpen)
        {
            return;
        }
        CloseDialog();
        bool isTyping = UILoginRegisterCommon.pInstance != null && UILoginRegisterCommon.pInstance.pIsInUse;
        if (ResourceManager.pCurrentLevel == GameConfig.pLoginScene && !isTyping)
        {
            GameUtilities.LogOutAndReload(deleteCredential: false);
        }
    }

    /// <summary>Offers to log in again when a load can't continue. During the prefetch nothing is shown, because it reports such errors itself.</summary>
    private void LoadingScreenError()
    {
        if (PrefetchManager.pInstance != null)
        {
            return;
        }
        UIErrorHandler? dialog = UIErrorHandler.ShowErrorUI(UIErrorHandler.ErrorMessageType.PREFETCH_ERROR);
        if (dialog != null)
        {
            mErrorDB = dialog;
            dialog.SetText(_ReLoginText.GetLocalizedString());
            dialog.pOnUIErrorActionEventHandler = ForceLogin;
        }
    }

    /// <summary>Closes the offer to log in again, because the scene has loaded after all.</summary>
    private void OnLevelReady(string level)
    {
        if (pIsReLoginOffered)
        {
            CloseDialog();
        }
    }

    private void CloseDialog()
    {
        if (mErrorDB != null)
        {
            mErrorDB.ExitDB();
        }
        mErrorDB = null;
    }

    /// <summary>Restores the avatar's state from before the dialog, unless it is no longer paused, for example in a new scene.</summary>
    private void RestoreAvatarState()
    {
        if (mCachedState is { } state && AvAvatar.pState == AvatarState.PAUSED)
        {
            AvAvatar.pState = state;
        }
        mCachedState = null;
    }
}
