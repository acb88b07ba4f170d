namespace Brindlemoor.GameFlow;

/// <summary>Looks every few seconds whether the device is online, and tells whoever wants to know, or else the player.</summary>
public partial class ConnectivityMonitor : Component
{
    /// <summary>Scenes in which nothing is checked.</summary>
    public List<string> _ScenesToIgnore = ["Startup", "LoginDM"];

    /// <summary>Seconds between two checks.</summary>
    public float _ConnectionTimeout = 5f;

    /// <summary>Off, the device counts as offline; for developers.</summary>
    public bool _InternetOn = true;

    private static bool mCheckingForConnectivity;
    private static Action? OnConnectedHandlers;
    private static Action? OnDisconnectedHandlers;

    private float mCurrentTime;
    private bool mIsConnected = true;
    private bool mNoConnectionAtStartup = true;
    private bool mEnableCheck = true;
    private NetRequest? mTest;

    public static ConnectivityMonitor? pInstance { get; private set; }

    private bool pIsOnline => Utilities.IsConnectedToWWW() && _InternetOn;

    /// <summary>Lets the next check report how things stand, changed or not.</summary>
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
        Runtime.Current.Scenes.Keep(Owner);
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
        // The opposite of what is so: the next check then reports it anew.
        mIsConnected = !pIsOnline;
        mWasLoading = false;
        mEnableCheck = !_ScenesToIgnore.Exists(scene => string.Equals(scene, ResourceManager.pCurrentLevel, StringComparison.OrdinalIgnoreCase));
        mCheckingForConnectivity |= mEnableCheck;
    }

    protected override void OnFrame()
    {
        // A message would take the place of the gear that keeps whoever leaves from playing on. The title has its own check.
        if (!mEnableCheck || WWWAsync.pInstance.pIsPlayerLeaving)
        {
            return;
        }
        mCurrentTime += Runtime.Current.Time.Delta;
        // Whoever reads of it wants to go on at once when it is back.
        if (mCurrentTime < (pIsConnectionDialogUp ? 1f : _ConnectionTimeout) || IsAsking())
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
    /// Where a call has failed, asks the content server whether it is there, and waits some seconds for the answer: the
    /// connection may have come back meanwhile.
    /// </summary>
    private bool IsAsking()
    {
        if (!Utilities.ConnectedToInternet && ProductConfig.pInstance?.ContentServerURL is { } server)
        {
            if (mTest is null)
            {
                mTest = NetRequest.Get(server.TrimEnd('/'));
                mTest.Send();
            }
            if (!mTest.IsDone && mCurrentTime < 2f * _ConnectionTimeout)
            {
                return true;
            }
            Utilities.ConnectedToInternet = mTest.IsDone && mTest.Error.Length == 0;
        }
        mTest?.Dispose();
        mTest = null;
        return false;
    }

    private void Report(bool isOnline)
    {
        if (!isOnline)
        {
            if (OnDisconnectedHandlers is { } disconnected)
            {
                // They hear of it at every check, as long as it lasts.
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
