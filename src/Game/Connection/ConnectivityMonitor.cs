namespace Brindlemoor.GameFlow;

/// <summary>Checks every few seconds whether the device is online, and calls the registered handlers, or tells the player if there are none.</summary>
public partial class ConnectivityMonitor : Component
{
    /// <summary>Scenes in which the connection isn't checked.</summary>
    public List<string> _ScenesToIgnore = ["Startup", "LoginDM"];

    /// <summary>Seconds between two checks.</summary>
    public float _ConnectionTimeout = 5f;

    /// <summary>Developers can set this to false to make the device count as offline.</summary>
    public bool _InternetOn = true;

    /// <summary>Whether the next check reports the connection even if it hasn't changed.</summary>
    private static bool mCheckingForConnectivity;
    private static Action? OnConnectedHandlers;
    private static Action? OnDisconnectedHandlers;

    /// <summary>Seconds since the last check.</summary>
    private float mCurrentTime;
    private bool mIsConnected = true;
    private bool mNoConnectionAtStartup = true;
    private bool mEnableCheck = true;
    private NetRequest? mProbe;

    public static ConnectivityMonitor? pInstance { get; private set; }

    private bool pIsOnline => Utilities.IsConnectedToWWW() && _InternetOn;

    /// <summary>Makes the next check report the connection even if it hasn't changed.</summary>
    public static void ForceCheck() => mCheckingForConnectivity = true;

    public static void AddConnectionHandler(Action handler) => OnConnectedHandlers += handler;

    public static void AddDisconnectionHandler(Action handler) => OnDisconnectedHandlers += handler;

    public static void RemoveConnectionHandler(Action handler)
    {
        OnConnectedHandlers -= handler;
        ForceCheck();
    }

    public static void RemoveDisconnectionHandler(Action handler)
    {
        OnDisconnectedHandlers -= handler;
        ForceCheck();
    }

    protected override void OnCreated()
    {
        if (pInstance != null)
        {
            Destroy(Owner);
            return;
        }
        pInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        mCurrentTime = _ConnectionTimeout;
        PrefetchManager.pOnPermissionAccepted += ForceCheck;
        LoginManager.pOnMessageShown += ForceCheck;
        ResourceManager.LoadLevelCompleted += OnLevelReady;
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(pInstance, this))
        {
            PrefetchManager.pOnPermissionAccepted -= ForceCheck;
            LoginManager.pOnMessageShown -= ForceCheck;
            ResourceManager.LoadLevelCompleted -= OnLevelReady;
        }
    }

    protected override void OnStarted() => mIsConnected = Utilities.IsConnectedToWWW();

    protected override void OnSceneLoaded(string sceneName)
    {
        // Set to the opposite of the real state, so that the next check reports it.
        mIsConnected = !pIsOnline;
        mWasLoading = false;
        mEnableCheck = !_ScenesToIgnore.Exists(scene => string.Equals(scene, ResourceManager.pCurrentLevel, StringComparison.OrdinalIgnoreCase));
        mCheckingForConnectivity |= mEnableCheck;
    }

    protected override void OnFrame()
    {
        // While the player logs out, a message would replace the loading gear, which blocks the input. The title screen, which comes
        // next, checks the connection itself.
        if (!mEnableCheck || WWWAsync.pInstance.pIsLoggingOut)
        {
            return;
        }
        mCurrentTime += Runtime.Current.Time.Delta;
        // While the dialog is open, the connection is checked every second, so that the player can soon go on.
        if (mCurrentTime < (pIsConnectionDialogOpen ? 1f : _ConnectionTimeout) || ProbeServer())
        {
            return;
        }
        mCurrentTime = 0f;
        bool isOnline = pIsOnline;
        if (isOnline != mIsConnected || mCheckingForConnectivity)
        {
            Report(isOnline);
            mIsConnected = isOnline;
        }
        else if (!isOnline && ResourceManager.pLevelLoadingScreen && !pIsReLoginOffered)
        {
            LoadingScreenError();
        }
        mNoConnectionAtStartup &= !isOnline;
    }

    /// <summary>
    /// After a failed request, sends a test request to the content server, because the connection may be back. Returns true while
    /// waiting for the response, for a few seconds at most.
    /// </summary>
    private bool ProbeServer()
    {
        if (!Utilities.ConnectedToInternet && ProductConfig.pInstance?.ContentServerURL is { } server)
        {
            if (mProbe is null)
            {
                mProbe = NetRequest.Get(server.TrimEnd('/'));
                mProbe.Send();
            }
            if (!mProbe.IsDone && mCurrentTime < 2f * _ConnectionTimeout)
            {
                return true;
            }
            Utilities.ConnectedToInternet = mProbe.IsDone && mProbe.Error.Length == 0;
        }
        mProbe?.Dispose();
        mProbe = null;
        return false;
    }

    private void Report(bool isOnline)
    {
        if (!isOnline)
        {
            if (OnDisconnectedHandlers is { } disconnected)
            {
                // These handlers are called at every check while the device is offline.
                mCheckingForConnectivity = true;
                disconnected();
            }
            else
            {
                OnConnectionUnavailable();
            }
        }
        else if (OnConnectedHandlers is { } connected)
        {
            mCheckingForConnectivity = false;
            connected();
        }
        else
        {
            OnConnectionAvailable();
        }
    }
}
