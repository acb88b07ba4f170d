using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class ConnectivityMonitor
{
    private const int STARTUP_PRIORITY = 10;
    private const int PRIORITY = 1;

    /// <summary>Whoever sees the same screen or gear for so many seconds may be stuck there.</summary>
    private const float LONGEST_SILENCE = 60f;

    public LocaleString _NoNetworkText = new("Could not connect to internet. Please check your connection and try again.");
    public LocaleString _NetworkCheckText = new("Checking Connection....");
    public LocaleString _ReLoginText = new("Unable to load data! Please login again.");
    public LocaleString _NoConnectionAtStartupText = new("You need Internet Connection to play!");

    private AvatarState? mCachedState;
    private UIErrorHandler? mErrorDB;
    private UI? mBusyWith;
    private float mBusySince;

    /// <summary>The last check found a load under way. Most end by themselves, also without a connection.</summary>
    private bool mWasLoading;

    /// <summary>Whether the dialog is up that leads back to the login; it can have gone with its scene.</summary>
    private bool pIsReLoginOffered => mErrorDB != null && mErrorDB.pErrorMessageType == UIErrorHandler.ErrorMessageType.PREFETCH_ERROR;

    private bool pIsConnectionDialogUp => mErrorDB != null && mErrorDB.pErrorMessageType == UIErrorHandler.ErrorMessageType.CONNECTION_UNAVAILABLE;

    /// <summary>Tells the player that there is no connection, and offers to try again.</summary>
    public UIErrorHandler? OnConnectionUnavailable()
    {
        VlxDebug.LogWarning("No internet connection available!");
        if (PrefetchManager.pInstance != null && PrefetchManager.pInstance.pVisible)
        {
            // The download before the game tells of it itself.
            return mErrorDB;
        }
        bool hasJustBegun = ResourceManager.pLevelLoadingScreen && !mWasLoading;
        mWasLoading = ResourceManager.pLevelLoadingScreen;
        if (mErrorDB == null && (hasJustBegun || IsPlayerBusy()))
        {
            // Whoever is free again hears how things stand then.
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
        if (pIsConnectionDialogUp)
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

    /// <summary>Whether the player reads a message, most likely about the connection, or is in the middle of something that tells of it.</summary>
    private bool IsPlayerBusy()
    {
        UI? screen = UI._GlobalExclusiveUI;
        if (screen != mBusyWith)
        {
            mBusyWith = screen;
            mBusySince = Runtime.Current.Time.UnscaledNow;
        }
        return screen is UIGenericDB
            || (screen != null && screen is not UIErrorHandler && !ResourceManager.pLevelLoadingScreen && Runtime.Current.Time.UnscaledNow < mBusySince + LONGEST_SILENCE);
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

    /// <summary>The dialog gives way to another error.</summary>
    public void OnMsgExit()
    {
        CloseDialog();
        WakeAvatar();
    }

    /// <summary>Leaves a load that does not end for the login scene.</summary>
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
            // It may still be on its way to the scene that did not come; the hub brings a new one.
            StateManager.DestroyInstance();
        }
    }

    private void OnConnectionAvailable()
    {
        mCheckingForConnectivity = false;
        mBusyWith = null;
        WakeAvatar();
        if (!pIsConnectionDialogUp)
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

    /// <summary>Offers to sign in again while a load can't go on; the prefetch reports such errors itself.</summary>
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

    /// <summary>The scene has come after all: nobody has to sign in again for it.</summary>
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

    /// <summary>Whoever has gone on meanwhile, as in a new scene, stays as they are.</summary>
    private void WakeAvatar()
    {
        if (mCachedState is { } state && AvAvatar.pState == AvatarState.PAUSED)
        {
            AvAvatar.pState = state;
        }
        mCachedState = null;
    }
}
