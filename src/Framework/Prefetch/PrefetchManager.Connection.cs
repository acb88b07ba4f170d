using Veltrix.Ui;

namespace Veltrix.Product;

public partial class PrefetchManager
{
    private const string PERMISSION_GRANTED = "PermissionGranted";

    public float _NetworkCheckTime = 1f;
    public LocaleString _OfflineFailedText = new("You lost your Internet connection! Please connect to the Internet to continue downloading.");
    public LocaleString _OnlineFailedText = new("You couldn't connect to the Quellaran servers. Please try to connect again later.");
    public LocaleString _PrefetchPermissionText = new("");

    /// <summary>Colour of the area behind the error dialog.</summary>
    public Color _MaskColor = new(0.5f, 0.5f, 0.5f, 0.5f);

    private readonly List<SceneObject> mPermissionNotifyList = [];
    private UIGenericDB? mErrorDB;
    private bool mIsNetworkLost;
    private float mNetworkCheckTimer;

    /// <summary>Raised when the player allows the download.</summary>
    public static event Action? pOnPermissionAccepted;

    /// <summary>Whether the content comes from this machine, so that downloading it costs the player neither time nor money.</summary>
    private static bool pIsLocalServer => Uri.TryCreate(ProductConfig.pInstance?.GetDataURL(""), UriKind.Absolute, out Uri? server) && server.IsLoopback;

    /// <summary>Asks the player for permission to download; returns false if that isn't necessary.</summary>
    public virtual bool CanShowPermissionDB(SceneObject messageObject)
    {
        if (Runtime.Current.Store.Has(PERMISSION_GRANTED) || mState != PrefetchState.WAIT_FOR_START || pTotalBundlesSize <= 0f || pIsLocalServer)
        {
            return false;
        }
        UICursorManager.SetCursor("Arrow", true);
        AddToPermissionNotifyList(messageObject);
        string size = MathF.Ceiling(pTotalBundlesSize / 1024f).ToString(System.Globalization.CultureInfo.InvariantCulture);
        string text = _PrefetchPermissionText.GetLocalizedString().Replace("[Size]", size, StringComparison.Ordinal);
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text, null, Owner, null, nameof(OnPermissionAccepted), nameof(OnPermissionRejected));
        return true;
    }

    /// <summary>Adds an object that is notified of the player's answer.</summary>
    public void AddToPermissionNotifyList(SceneObject messageObject)
    {
        if (!mPermissionNotifyList.Contains(messageObject))
        {
            mPermissionNotifyList.Add(messageObject);
        }
    }

    public void OnPermissionAccepted()
    {
        Runtime.Current.Store.SetInt(PERMISSION_GRANTED, 1);
        pOnPermissionAccepted?.Invoke();
        NotifyPermissionListeners("OnPrefetchPermissionAccepted");
    }

    public void OnPermissionRejected() => NotifyPermissionListeners("OnPrefetchPermissionRejected");

    /// <summary>Tries to continue after an error. If the servers can't be reached, a test request finds out whether they are back.</summary>
    public void OnRetry()
    {
        OnDBClose();
        if (mHasFailed)
        {
            StartRoutine(TestConnection());
        }
    }

    /// <summary>Closes the error dialog and continues the download, if there is a connection.</summary>
    public void OnDBClose()
    {
        if (!Utilities.IsConnectedToWWW())
        {
            return;
        }
        CloseErrorDB();
        bool hadFailed = mHasFailed;
        mIsNetworkLost = false;
        mHasFailed = false;
        if (hadFailed)
        {
            DownloadBundles();
        }
    }

    /// <summary>Sends a test request to the content server, and continues the download if it responds.</summary>
    public IEnumerator TestConnection()
    {
        if (ProductConfig.pInstance is null)
        {
            yield break;
        }
        using NetRequest request = NetRequest.Get(ProductConfig.pInstance.ContentServerURL!.TrimEnd('/'));
        request.Send();
        while (!request.IsDone)
        {
            yield return null;
        }
        Utilities.ConnectedToInternet = request.Error.Length == 0;
        if (Utilities.ConnectedToInternet && mHasFailed)
        {
            OnDBClose();
        }
    }

    private void NotifyPermissionListeners(string message)
    {
        foreach (SceneObject listener in mPermissionNotifyList.ToArray())
        {
            if (listener != null)
            {
                listener.Send(message);
            }
        }
    }

    private void ShowErrorDB()
    {
        if (!mHasFailed || !pVisible || mErrorDB != null)
        {
            return;
        }
        bool isOnline = Utilities.IsConnectedToWWW();
        mIsNetworkLost = !isOnline;
        mErrorDB = GameUtilities.DisplayGenericDB(
            "PfUIGenericDB", (isOnline ? _OnlineFailedText : _OfflineFailedText).GetLocalizedString(), null, Owner, nameof(OnRetry), destroyOnClick: false);
        if (mErrorDB != null)
        {
            mErrorDB.SetExclusive(_MaskColor);
            Runtime.Current.Scenes.KeepOnSceneChange(mErrorDB.Owner);
        }
    }

    private void CloseErrorDB()
    {
        if (mErrorDB != null)
        {
            mErrorDB.RemoveExclusive();
            mErrorDB.Destroy();
        }
        mErrorDB = null;
    }

    /// <summary>Stops when the connection is lost, and continues when it is back. Returns whether downloads are possible now.</summary>
    private bool UpdateConnection()
    {
        bool isOnline = Utilities.IsConnectedToWWW();
        if (mErrorDB != null)
        {
            if (!isOnline && !mIsNetworkLost)
            {
                mIsNetworkLost = true;
                mErrorDB.SetText(_OfflineFailedText.GetLocalizedString(), false);
            }
            return false;
        }
        if (mState == PrefetchState.WAIT && isOnline)
        {
            ContinueAfterReconnect();
        }
        if (isOnline || pDownloadBundleCount == 0 || mState < PrefetchState.WAIT_FOR_START)
        {
            return isOnline;
        }
        mState = PrefetchState.WAIT;
        if (!mHasFailed)
        {
            mBundles.MarkLoadingAsMissing();
            WWWAsync.KillAsyncLoads();
            mHasFailed = true;
            ShowErrorDB();
        }
        return false;
    }

    /// <summary>Continues when the connection is back. If the player hasn't started the download yet, it still waits for that.</summary>
    private void ContinueAfterReconnect()
    {
        if (mHasBegun)
        {
            OnDBClose();
        }
        else
        {
            mHasFailed = false;
            mState = PrefetchState.WAIT_FOR_START;
        }
    }

    private void UpdateMobileDataMessage(float seconds)
    {
        mNetworkCheckTimer -= seconds;
        if (mNetworkCheckTimer <= 0f)
        {
            mNetworkCheckTimer = _NetworkCheckTime;
            Show(mNetworkMessage, Runtime.Current.Device.Internet == Reachability.MobileData);
        }
    }
}
